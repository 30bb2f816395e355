/*
 * Searches, a slice at a time, for a better order of the player's heroes in a given battle, and
 * for what to tell him about it. seek lines up two armies, the order in use and the one he sees,
 * and schedules work; work runs FreeOrder to its end, then OrderHint, then judges the gain and
 * calls back. forget ends the search at any moment, while the last result stays readable.
 */
#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/FightReasons.h"
#include "Classes/advice/FreeOrder.h"
#include "Classes/advice/OrderHint.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/OrderSeeker.h"

using namespace engine;

namespace {

using Places = ModelFormation::Places;

// One that has these places: the first one, if it does, or the one in use.
int formationWith(const Places& places, int first) {
    const ModelFormation* const model = gameWorld()->getModelFormation();
    // A negative entry is an empty place, which may be closed. If neither candidate fits, the
    // count below starts from 0 and ends at the last formation at the latest.
    const auto has = [&](int formation) {
        for (int place = 0; place < int(places.size()); ++place) {
            if (places[size_t(place)] >= 0 && !model->isOpenIn(formation, place)) return false;
        }
        return model->isOffered(formation);
    };
    for (const int formation : {first, int(model->getDefaultId())}) {
        if (has(formation)) return formation;
    }
    int formation = 0;
    while (formation + 1 < ModelFormation::COUNT && !has(formation)) ++formation;
    return formation;
}

class FightOrderSeeker : public OrderSeeker {
public:
    static FightOrderSeeker* create() { return make<FightOrderSeeker>(); }
    bool init() { return true; }

    void seek(const ModelFormation::Battle& battle, const Places& inUse, const Sight& seen,
              const Callback& found) override {
        // Drops a search still under way, so its callback won't come any more. The early returns
        // below end without a callback, too.
        forget();
        hasFound_ = false;
        if (!battle || battle->veil) return;
        now_ = seen_ = *battle;
        now_.armies[0] = fightideas::lineUp(*battle, inUse);
        seen_.armies[0] = fightideas::lineUp(*battle, seen.places);
        if (now_.armies[0].isDieAll() || seen_.armies[0].isDieAll()) return;
        seenIn_ = seen.formation;
        found_ = found;
        order_.emplace(now_);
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
    void hintAt(const FreeOrder& order) {
        prospect_ = prospectOf(order.getRecord());
        places_ = placesOf(order.getArmy());
        formation_ = formationWith(places_, seenIn_);
        hint_.emplace(seen_, order.getArmy(), formation_ == seenIn_ ? -1 : formation_);
    }

    void work() {
        if (fightForAMoment([this] { return hint_ ? hint_->seek() : order_->seek(); })) return;
        // The hint builds on the finished order, so it is set up here and sought from the next
        // call on.
        if (!hint_) return hintAt(*order_);
        hasFound_ = prospect_.isWorthAWord(prospectOf(hint_->getPresent()));
        if (hasFound_) tellHints();
        // After tellHints, which reads hint_, and before found_, which may call seek again: a
        // forget after that would end the new search.
        forget();
        found_(this);
    }

    void tellHints() {
        hints_ = {reasons::findCause({seen_.armies[0], hint_->getPresent()}, seen_.armies[1]),
                  hint_->getWhom(), hint_->getWhere()};
    }

    std::optional<FreeOrder> order_;
    std::optional<OrderHint> hint_; // once an order is known
    FightDuel now_, seen_;          // as he would fight, and as he sees his army
    int seenIn_ = -1;               // the formation
    bool hasFound_ = false;
    int formation_ = -1;
    Prospect prospect_;
    Places places_;
    Hints hints_;
    Callback found_;
};

REGISTER_SCREEN(FightOrderSeeker);

} // namespace
