// Again and again the one change of places that helps most, as the scout and the advice after a defeat do it.
// All he needs for it stands already: nobody from home, no other formation.
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightIdeas.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/ui/OrderSeeker.h"
#include "rules/battle/FightTrials.h"

using namespace engine;

namespace {

constexpr size_t kMostChanges = 3;

class FightOrderSeeker : public OrderSeeker {
public:
    static FightOrderSeeker* create() { return make<FightOrderSeeker>(); }
    bool init() { return true; }

    void seek(const ModelFormation::Battle& battle, const Places& places, const Callback& found) override {
        forget();
        if (!battle) return;
        duel_ = *battle;
        duel_.armies[0] = fightideas::lineUp(duel_, places);
        if (duel_.armies[0].isDieAll()) return;
        found_ = found;
        changes_ = 0;
        tryMoves();
        schedule({this, &FightOrderSeeker::work}, 0);
    }
    void forget() override {
        trials_.reset();
        unschedule({this, &FightOrderSeeker::work});
    }
    const Places& getPlaces() const override { return places_; }
    int getChance() const override { return chance_; }

private:
    void tryMoves() {
        trials_.emplace(fightTables(), duel_, 0, changes_);
        for (const fightideas::Move& move : fightideas::findMoves(duel_.armies[0])) trials_->add(move.army);
    }

    void work() {
        if (fightForAMoment([this] { return trials_->fight(); })) return;
        if (!changes_) before_ = inTen(trials_->getRecord(0).getChance());
        if (trials_->hasBetter()) {
            const size_t best = trials_->getBest();
            duel_.armies[0] = trials_->getArmy(best);
            chance_ = inTen(trials_->getRecord(best).getChance());
            if (++changes_ < kMostChanges) return tryMoves();
        }
        forget();
        if (!changes_ || chance_ <= before_) return;
        places_ = placesOf(duel_.armies[0]);
        found_(this);
    }

    FightDuel duel_; // with his heroes in the best order so far
    std::optional<FightTrials> trials_;
    size_t changes_ = 0;
    int before_ = 0, chance_ = 0; // battles won of ten
    Places places_;
    Callback found_;
};

REGISTER_SCREEN(FightOrderSeeker);

} // namespace
