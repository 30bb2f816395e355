/*
 * Looks for a better order of the player's heroes, a little in each frame so that the game goes on
 * meanwhile. seek starts the trials of the present order and a search; work drives them, then a
 * hint, and calls the callback only if a better order was found. The getters tell of the last
 * success.
 */
#include "Classes/battle/BestOrder.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightIdeas.h"
#include "Classes/battle/OrderHint.h"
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
        duel_ = duel;
        now_.emplace(fightTables(), duel, 0);
        search_.emplace(duel);
        schedule({this, &FightOrderSeeker::work}, 0);
    }
    void forget() override {
        now_.reset();
        search_.reset();
        hint_.reset();
        unschedule({this, &FightOrderSeeker::work});
    }
    const Places& getPlaces() const override { return places_; }
    int getFormation() const override { return formation_; }
    int getChance() const override { return chance_; }
    const std::string& getHint() const override { return words_; }

private:
    void work() {
        // Each step returns true while it has more to do, so the next begins only when the one
        // before is finished.
        if (fightForAMoment([this] { return now_->fight() || search_->seek() || (hint_ && hint_->seek()); }))
            return;
        chance_ = inTen(search_->getChance());
        // Compared in whole tenths: from 6 to 6 of ten is no gain, and found_ isn't called.
        if (chance_ <= inTen(now_->getRecord(0).getChance())) return forget();
        if (!hint_) return void(hint_.emplace(duel_, search_->getArmy(), search_->getFormation()));
        places_ = placesOf(search_->getArmy());
        formation_ = search_->getFormation();
        words_ = hint_->getWords();
        // Stops before the callback, which may start another search; words_ was taken earlier
        // because hint_ goes here.
        forget();
        found_(this);
    }

    std::optional<FightTrials> now_; // as he stands
    std::optional<BestOrder> search_;
    std::optional<OrderHint> hint_; // once it has found one
    FightDuel duel_;
    int formation_ = -1;
    int chance_ = 0; // battles won of ten
    Places places_;
    std::string words_;
    Callback found_;
};

REGISTER_SCREEN(FightOrderSeeker);

} // namespace
