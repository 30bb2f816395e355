// The scout tries the player's own heroes, as the advice after a defeat does: first one change, and where
// that isn't enough all his heroes and formations together. As long as nobody has been beaten there he only
// says that there is a way: who stands where is the player's own riddle.
#include "Classes/advice/BestOrder.h"
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/OneChange.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/Scout.h"
#include "Classes/ui/Text.h"
#include "rules/battle/FightTrials.h"

using namespace engine;

namespace {

constexpr int kClose = 4, kSure = 8; // battles won of ten: the last one needs no word

class FightScout : public Scout {
public:
    static FightScout* create() { return make<FightScout>(); }
    bool init() { return true; }

    void read(const Json::Value& report) override {
        trials_.reset();
        words_.clear();
        first_.clear();
        battle_.reset();
        isSeeking_ = false;
        unschedule({this, &FightScout::work});
        unschedule({this, &FightScout::thinkHarder});
        isOrderEnough_ = false;
        beginner_ = 0;
        if (duel_.init(report, fightTables())) battle_ = std::make_shared<const FightDuel>(duel_);
    }

    void ask(const Json::Value& report, const Callback& found) override {
        read(report);
        if (!battle_) return;
        found_ = found;
        const ModelFormation* const formation = gameWorld()->getModelFormation();
        own() = fightideas::lineUp(duel_, formation->getDefaultFormation());
        if (own().isDieAll()) return; // nobody to give advice to
        if (const Places known = formation->getAdvised();
            !known.empty() && formation->getAdvisedAgainst() == duel_.armies[1].name)
            return say(known, formation->getAdvisedFormation()); // as he has read after his defeat there
        if (formation->countMissingHeroes()) return say("FightScout_Heroes");
        sayAtOnce();
        trials_.emplace(duel_);
        schedule({this, &FightScout::work}, 0);
    }
    const std::string& getWords() const override { return words_; }
    bool isSeeking() const override { return isSeeking_; }
    bool isOrderEnough() const override { return isOrderEnough_; }
    int getBeginner() const override { return beginner_; }
    const ModelFormation::Battle& getBattle() const override { return battle_; }

private:
    FightArmy& own() { return duel_.armies[0]; }

    // While he still tries other orders: what a few battles show. Where that is bad he soon says more.
    void sayAtOnce() {
        constexpr int kFew = 20;
        constexpr double kHard = 0.4;
        FightTrials few(fightTables(), duel_, 0);
        for (int i = 0; i < kFew; ++i) few.fight();
        const double chance = few.getRecord(0).getChance();
        isSeeking_ = chance <= kHard;
        if (!isSeeking_) judge(inTen(chance));
        words_ = isSeeking_ ? text("FightScout_Hard") : inTen(chance) < kSure ? first_ : "";
        found_();
    }

    void judge(int chance) {
        first_ = chance >= kSure ? text("FightScout_Easy") : chance >= kClose ? text("FightScout_Close") : "";
    }

    void work() {
        const bool goesOn = fightForAMoment([this] { return trials_->fight(); });
        if (isSeeking_ && isAnyoneSure()) say("FightScout_NotSo");
        if (goesOn) return;
        const Prospect now = prospectOf(trials_->getRecord(0)),
                       other = prospectOf(trials_->getRecord(trials_->getBest()));
        const bool isWorthAWord = other.isWorthAWord(now); // and so is the hint that he can ask for
        const size_t best = isWorthAWord || trials_->hasBetter() ? trials_->getBest() : 0;
        const FightTrials::Record& record = trials_->getRecord(best);
        const int chance = inTen(record.getChance());
        now_ = now.won;
        unschedule({this, &FightScout::work});
        if (chance < kWorthAnOrder && !isThin()) {
            order_.emplace(duel_);
            return schedule({this, &FightScout::thinkHarder}, 0);
        }
        if (best && chance >= kWorthAnOrder) remember({trials_->getArmy(best), record});
        conclude(chance, record.isDraw(), isWorthAWord);
    }

    void thinkHarder() {
        if (fightForAMoment([this] { return order_->seek(); })) return;
        unschedule({this, &FightScout::thinkHarder});
        const FightTrials::Record& known = trials_->getRecord(trials_->getBest());
        const double chance = std::max(order_->getChance(), known.getChance());
        if (inTen(order_->getChance()) >= kWorthAnOrder) remember({order_->getArmy(), order_->getRecord()});
        conclude(inTen(chance), known.isDraw(), inTen(chance) > now_);
    }

    // For whoever asks what would help.
    void remember(const KnownBattles::Tried& found) {
        FightDuel duel = duel_;
        duel.armies[0] = found.army;
        KnownBattles::shared()->keep(KnownBattles::numbersOf(duel), duel.armies[1].name, found,
                                     KnownBattles::Scout);
    }

    // Already after the first battles one change of places may stand out.
    bool isAnyoneSure() const {
        constexpr int kFew = 16;
        constexpr double kSure = 0.9;
        for (size_t move = 1; move < trials_->getCount(); ++move) {
            const FightTrials::Record& record = trials_->getRecord(move);
            if (record.fights >= kFew && record.getChance() >= kSure) return true;
        }
        return false;
    }

    // Those who pay for the victory, since they have learned much less than the others, and can learn now.
    std::string findGreen() {
        constexpr double kFew = 0.4; // of a hero's men come home
        const FightTrials::Record& record = trials_->getRecord(0);
        const int highest = std::ranges::max(own().troops, {}, &FightTroop::level).level;
        std::string names;
        for (size_t place = 0; place < own().troops.size(); ++place) {
            const FightTroop& troop = own().troops[place];
            if (!fightideas::isThere(troop) || 2 * troop.level > highest) continue;
            if (record.fates[0][place].left > kFew * record.fights) continue;
            const ModelHero* const hero = gameWorld()->getModelGeneral()->findHero(troop.gid);
            if (!hero || !canLearn(*hero)) continue;
            const std::string& name = fightideas::nameOf(troop.gid);
            if (!beginner_) beginner_ = troop.gid;
            names = names.empty() ? name : text("Growth_And", names, name);
        }
        return names;
    }

    bool isThin() {
        constexpr double kFull = 0.9;
        return double(own().getAliveSoilderNum()) < kFull * double(own().maxArmySoldierNum());
    }

    // Beside it he reads how often he wins as he stands: both must be true together.
    void conclude(int chance, bool isDraw, bool hasBetter) {
        constexpr int kMuch = 2; // battles of ten
        judge(now_);             // a few battles may have shown another chance
        const bool isMuchBetter = chance >= now_ + kMuch;
        isOrderEnough_ = now_ >= kWorthAnOrder && (isMuchBetter || hasBetter);
        if (now_ >= kWorthAnOrder && isMuchBetter) return say("FightScout_MuchBetter");
        const std::string green = hasBetter || now_ < kWorthAnOrder ? "" : findGreen();
        if (!green.empty()) return say(text("FightScout_Train", green));
        if (now_ >= kSure && !hasBetter) { // his chances say it
            first_.clear();
            return say("");
        }
        if (now_ >= kWorthAnOrder) return say(hasBetter ? "FightScout_Better" : "FightScout_Well");
        if (isThin()) return say("FightScout_Ranks");
        isOrderEnough_ = chance >= kWorthAnOrder;
        if (now_ >= kClose)
            return say(isOrderEnough_ || hasBetter ? "FightScout_CloseNotSo" : "FightScout_CloseAnyhow");
        if (isOrderEnough_) return say("FightScout_NotSo");
        if (!chance) return say(isDraw ? "FightScout_Draw" : "FightScout_TooStrong");
        say(hasBetter ? "FightScout_LuckNotSo" : "FightScout_Luck");
    }

    void say(const ui::Text& words) {
        isSeeking_ = false;
        words_ = first_ + (first_.empty() ? "" : " ") + words.shown;
        found_();
    }

    void say(const Places& places, int formation) {
        isOrderEnough_ = true;
        const std::vector<std::string> moves = movesInWords(places);
        const bool isInUse = formation == gameWorld()->getModelFormation()->getDefaultId();
        words_ = !isInUse            ? orderInWords(places, formation)
                 : moves.size() == 1 ? text("FightScout_One", moves[0])
                 : moves.size() == 2 ? text("FightScout_Two", moves[0], moves[1])
                                     : text("FightScout_More", moves[0]);
        found_();
    }

    FightDuel duel_; // with his heroes as he tries them
    ModelFormation::Battle battle_;
    std::optional<OneChange> trials_;
    std::optional<BestOrder> order_;
    bool isSeeking_ = false, isOrderEnough_ = false;
    int beginner_ = 0;
    int now_ = 0; // battles of ten that he wins as he stands
    Callback found_;
    std::string first_, words_;
};

REGISTER_SCREEN(FightScout);

} // namespace
