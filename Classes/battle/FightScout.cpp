// The scout tries the player's own heroes, as the advice after a defeat does: again and again the one change
// of places that helps most. So the two never say the opposite of each other.
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightIdeas.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Scout.h"
#include "rules/battle/FightTrials.h"

#include <cmath>

using namespace engine;

namespace {

constexpr double kHopeless = 0.2, kLikely = 0.6;
constexpr int kMostChanges = 3;

class FightScout : public Scout {
public:
    static FightScout* create() { return make<FightScout>(); }
    bool init() { return true; }

    void ask(const Json::Value& battle, const Callback& found) override {
        trials_.reset();
        words_.clear();
        found_ = found;
        changes_ = 0;
        matters_ = false;
        unschedule({this, &FightScout::work});
        if (!battle_.init(battle, fightTables()) || own().isDieAll()) return; // nobody to give advice to
        const ModelFormation* const formation = gameWorld()->getModelFormation();
        if (const Places known = formation->getAdvised();
            !known.empty() && formation->getAdvisedAgainst() == battle_.armies[1].name) {
            sayWhoMoves(known); // as he has read after his defeat there
            return found_();
        }
        seek();
        schedule({this, &FightScout::work}, 0);
    }
    const std::string& getWords() const override { return words_; }

private:
    FightArmy& own() { return battle_.armies[0]; }

    void seek() {
        trials_.emplace(fightTables(), battle_, 0, size_t(changes_));
        for (const fightideas::Move& move : fightideas::findMoves(own())) trials_->add(move.army);
    }

    void work() {
        constexpr double kMuchWorse = 0.2;
        if (fightForAMoment([this] { return trials_->fight(); })) return;
        const size_t best = trials_->getBest();
        const FightTrials::Record& now = trials_->getRecord(0);
        for (size_t army = 1; army < trials_->getCount(); ++army)
            matters_ |= trials_->getRecord(army).getScore() < now.getScore() - kMuchWorse;
        expect(now);
        if (trials_->hasBetter()) {
            own() = trials_->getArmy(best);
            expect(trials_->getRecord(best));
            if (++changes_ < kMostChanges) return seek();
        }
        unschedule({this, &FightScout::work});
        conclude();
        found_();
    }

    void expect(const FightTrials::Record& record) {
        chance_ = record.getChance();
        fallen_ = record.fights ? 1 - record.lead / record.fights : 0; // who wins beats all of them
    }

    void conclude() {
        constexpr double kFull = 0.9, kDear = 0.35;
        const Places places = placesOf(own());
        if (chance_ < kHopeless) {
            const bool isFull =
                double(own().getAliveSoilderNum()) >= kFull * double(own().maxArmySoldierNum());
            words_ = text(isFull ? "FightScout_TooStrong" : "FightScout_Ranks");
            return gameWorld()->getModelFormation()->advise({}); // what is known there is about others
        }
        sayWhoMoves(places);
        if (words_.empty() && std::ranges::count_if(places, [](int hero) { return hero >= 0; }) > 1)
            words_ = text(matters_ ? "FightScout_AsYouDo" : "FightScout_AsYouLike");
        if (chance_ > kLikely && fallen_ > kDear)
            words_ += " " + text("FightScout_Dear", int(std::lround(10 * std::min(fallen_, 0.9))));
        gameWorld()->getModelFormation()->advise(places);
    }

    void sayWhoMoves(const Places& places) {
        const std::vector<std::string> moves = movesInWords(places);
        if (moves.empty()) return;
        words_ = moves.size() == 1   ? text("FightScout_One", moves[0])
                 : moves.size() == 2 ? text("FightScout_Two", moves[0], moves[1])
                                     : text("FightScout_More", moves[0]);
    }

    FightDuel battle_;
    std::optional<FightTrials> trials_;
    int changes_ = 0;
    bool matters_ = false;           // he could stand worse
    double chance_ = 0, fallen_ = 0; // how often he wins so, and which part of his men it costs
    Callback found_;
    std::string words_;
};

REGISTER_SCREEN(FightScout);

} // namespace
