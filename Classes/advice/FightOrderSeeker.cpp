#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/FightReasons.h"
#include "Classes/advice/FreeOrder.h"
#include "Classes/advice/OrderHint.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"
#include "Classes/ui/OrderSeeker.h"

using namespace engine;

namespace {

class FightOrderSeeker : public OrderSeeker {
public:
    static FightOrderSeeker* create() { return make<FightOrderSeeker>(); }
    bool init() { return true; }

    void seek(const ModelFormation::Battle& battle, const Places& places, const Callback& found) override {
        forget();
        hasFound_ = false;
        if (!battle) return;
        FightDuel duel = *battle;
        duel.armies[0] = fightideas::lineUp(duel, places);
        if (duel.armies[0].isDieAll()) return;
        found_ = found;
        duel_ = duel;
        order_.emplace(duel);
        schedule({this, &FightOrderSeeker::work}, 0);
    }
    void forget() override {
        order_.reset();
        hint_.reset();
        unschedule({this, &FightOrderSeeker::work});
    }
    bool hasFound() const override { return hasFound_; }
    const Places& getPlaces() const override { return places_; }
    int getFormation() const override { return formation_; }
    const Prospect& getProspect() const override { return prospect_; }
    const Hints& getHints() const override { return hints_; }

private:
    void work() {
        if (fightForAMoment([this] { return hint_ ? hint_->seek() : order_->seek(); })) return;
        if (!hint_) return choose();
        hints_ = {reasons::findCause({duel_.armies[0], order_->getPresent()}, duel_.armies[1]),
                  hint_->getWhom(), hint_->getWhere()};
        forget();
        found_(this);
    }

    void choose() {
        prospect_ = prospectOf(order_->getRecord());
        hasFound_ = prospect_.isWorthAWord(prospectOf(order_->getPresent()));
        if (!hasFound_) {
            forget();
            return found_(this);
        }
        places_ = placesOf(order_->getArmy());
        formation_ = order_->getFormation();
        hint_.emplace(duel_, order_->getArmy(), formation_);
    }

    std::optional<FreeOrder> order_;
    std::optional<OrderHint> hint_; // once it has found one
    FightDuel duel_;
    bool hasFound_ = false;
    int formation_ = -1;
    Prospect prospect_;
    Places places_;
    Hints hints_;
    Callback found_;
};

REGISTER_SCREEN(FightOrderSeeker);

} // namespace
