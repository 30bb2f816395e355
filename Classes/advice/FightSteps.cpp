// Which army comes next on the road, and when there is time to think about it (KnownSteps.h).
#include "Classes/advice/KnownSteps.h"
#include "Classes/advice/NextBattle.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Riddle.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/NextSteps.h"
#include "engine/input/touches.h"
#include "engine/scene/director.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"

#include <utility>

using namespace engine;

namespace {

// Each army goes through look(), which asks about it, hear(), which takes the answer into duel_,
// and seek(), which has KnownSteps work out advice for that duel. work() spends idle time on the
// search, and show() and tell() pass on what came of it. A duel behind a veil must first get past
// riddle_, because seek() does nothing while one is there.
class FightSteps : public NextSteps {
public:
    static FightSteps* create() { return make<FightSteps>(); }
    bool init() {
        notify_.addObserver(messages.campaignMap, this, &FightSteps::hear);
        return true;
    }

    void look() override {
        const int next = findNextOnRoad();
        if (next == army_) return seek();
        // This must come before army_ is set, because forget() puts it back to 0.
        forget();
        army_ = next;
        if (next) ModelWarpath::askAbout(next);
    }

    void forget() override {
        isKnown_ = false;
        army_ = 0;
        unschedule({this, &FightSteps::work});
        tell({});
    }

    void follow(size_t step) override {
        const Step chosen = steps_.at(step); // they may change meanwhile
        gameWorld()->getModelFormation()->remember(lineOf(duel_.armies[1]),
                                                   std::make_shared<const FightDuel>(duel_));
        gameWorld()->getModelWarpath()->setRival(army_);
        hooks::WarpathStrongView::follow(chosen.remedy, chosen.about);
    }

private:
    void hear(SFActionEvent* event) {
        const Json::Value& battle = json::member(event->getArgument(1), "battle");
        // An answer about an army that is no longer the next one is dropped here, before init()
        // can write over duel_.
        if (!army_ || json::integer(battle, "about") != army_ || !duel_.init(battle, fightTables())) return;
        riddle_.reset();
        if (duel_.veil) tell({});
        if (duel_.veil == campaign::kThick) return;
        if (duel_.veil) riddle_.emplace(duel_);
        isKnown_ = true;
        foe_ = duel_.armies[1].name;
        const Fear& fear = duel_.armies[0].fear;
        // A level of 3 against 5 foes names the building, while 5 against 5 gives -1.
        feared_ = fear.level < fear.foes ? fear.building : -1; // more doesn't frighten them
        schedule({this, &FightSteps::work}, 0);
        seek();
    }

    void seek() {
        if (!isKnown_ || riddle_) return;
        KnownSteps::shared()->seek(duel_);
        // Steps for an earlier state are taken away while new ones are sought. If KnownSteps has
        // nothing left to seek, they are shown at once.
        KnownSteps::shared()->isSeeking() ? tell({}) : show();
    }

    // They can wait while he does something else. Afterwards they may not be needed any more.
    void work() {
        const Node* const window = touches().getUppermostWindow();
        const bool isBusy =
            touches().isTouched() || touches().isCurtainDown() || (window && isBehind(window));
        // True only in the one call in which he stops being busy, since exchange() hands back the
        // old value while storing the new one.
        if (std::exchange(isBusy_, isBusy) && !isBusy) {
            if (riddle_ && riddle_->isSolvable()) riddle_.emplace(duel_); // he may have called up men
            return seek();
        }
        if (riddle_) {
            if (isBusy || fightForAMoment([this] { return riddle_->seek(); })) return;
            // The riddle stays in place, so seek() keeps returning early and no steps are shown
            // for this duel.
            if (riddle_->isSolvable()) return; // how is for him to find out
            riddle_.reset();
            duel_.veil = campaign::kOpen;
            seek();
        }
        KnownSteps* const steps = KnownSteps::shared();
        if (!isBusy && steps->isSeeking() && !steps->goOn()) seek();
    }

    void show() {
        const KnownSteps& known = *KnownSteps::shared();
        const auto isSame = [](const Step& one, const Step& other) {
            return one.name == other.name && one.price == other.price && one.chance == other.chance;
        };
        // Only name, price and chance are compared, so a step that differs in anything else
        // doesn't count as new.
        if (chance_ == known.getChance() && std::ranges::equal(steps_, known.getSteps(), isSame)) return;
        chance_ = known.getChance();
        tell(known.getSteps());
    }

    void tell(const std::vector<Step>& steps) {
        // Going from no steps to no steps doesn't call found_, so clearing twice is harmless.
        if (steps.empty() && steps_.empty()) return;
        steps_ = steps;
        found_();
    }

    FightDuel duel_;
    std::optional<Riddle> riddle_;
    bool isKnown_ = false; // who stands there
    bool isBusy_ = false;
    ViewNotify notify_;
};
REGISTER_SCREEN(FightSteps);

} // namespace
