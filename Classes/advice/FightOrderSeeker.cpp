#include "Classes/advice/BestOrder.h"
#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/FightReasons.h"
#include "Classes/advice/OneChange.h"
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
        changes_.emplace(duel);
        search_.emplace(duel);
        schedule({this, &FightOrderSeeker::work}, 0);
    }
    void forget() override {
        changes_.reset();
        search_.reset();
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
        const auto goesOn = [this] {
            return changes_->fight() || search_->seek() || (hint_ && hint_->seek());
        };
        if (fightForAMoment(goesOn)) return;
        if (!hint_) return choose();
        hints_ = {reasons::findCause({duel_.armies[0], changes_->getRecord(0)}, duel_.armies[1]),
                  hint_->getWhom(), hint_->getWhere()};
        forget();
        found_(this);
    }

    // The patient search ends where he wins often enough; one change may still save men then.
    void choose() {
        const size_t change = changes_->getBest();
        const FightTrials::Record& record = changes_->getRecord(change);
        const bool isSearched = search_->getRecord().getScore() > record.getScore();
        prospect_ = prospectOf(isSearched ? search_->getRecord() : record);
        hasFound_ = prospect_.isWorthAWord(prospectOf(changes_->getRecord(0)));
        if (!hasFound_) {
            forget();
            return found_(this);
        }
        const FightArmy& army = isSearched ? search_->getArmy() : changes_->getArmy(change);
        places_ = placesOf(army);
        formation_ = isSearched ? search_->getFormation() : changes_->getFormation(change);
        hint_.emplace(duel_, army, formation_);
    }

    std::optional<OneChange> changes_;
    std::optional<BestOrder> search_;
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
