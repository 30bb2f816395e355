// All he needs for it stands already: nobody from home, no other formation.
#include "Classes/battle/BestOrder.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightIdeas.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/ui/OrderSeeker.h"

using namespace engine;

namespace {

class FightOrderSeeker : public OrderSeeker {
public:
    static FightOrderSeeker* create() { return make<FightOrderSeeker>(); }
    bool init() { return true; }

    void seek(const ModelFormation::Battle& battle, const Places& places, const Callback& found) override {
        forget();
        if (!battle) return;
        FightDuel duel = *battle;
        duel.armies[0] = fightideas::lineUp(duel, places);
        if (duel.armies[0].isDieAll()) return;
        found_ = found;
        now_.emplace(fightTables(), duel, 0);
        search_.emplace(BestOrder::ofThese(duel));
        schedule({this, &FightOrderSeeker::work}, 0);
    }
    void forget() override {
        now_.reset();
        search_.reset();
        unschedule({this, &FightOrderSeeker::work});
    }
    const Places& getPlaces() const override { return places_; }
    int getChance() const override { return chance_; }

private:
    void work() {
        if (fightForAMoment([this] { return now_->fight() || search_->fight(); })) return;
        chance_ = inTen(search_->getChance());
        places_ = placesOf(search_->getArmy());
        const bool isBetter = chance_ > inTen(now_->getRecord(0).getChance());
        forget();
        if (isBetter) found_(this);
    }

    std::optional<FightTrials> now_; // as he stands
    std::optional<OrderSearch> search_;
    int chance_ = 0; // battles won of ten
    Places places_;
    Callback found_;
};

REGISTER_SCREEN(FightOrderSeeker);

} // namespace
