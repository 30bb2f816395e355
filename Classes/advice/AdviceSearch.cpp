/*
 * Seeks advice a little at a time as nodes of the running scene, and sends what it finds as
 * LocalMessage::AdviceFound. AdviceSearch drives a FightAdvice until it is ready; goOn() carries
 * one over from a battle that has been left. The classes that search anew build a duel from
 * today's formation first, one from the campaign map's answer and one from the lost duel, and then
 * hand it to the same machinery. Where a search is broken off or can't begin, an empty Counsel
 * goes out, so that listeners stop waiting.
 */
#include "Classes/advice/AdviceSearch.h"

#include "Classes/advice/FightReasons.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/KnownSteps.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ViewNotify.h"
#include "rules/Messages.h"

using namespace engine;

namespace {

// Only goOn() sets this, so end() stops a search carried over from a battle, but not those that
// the screens below have begun.
Weak<AdviceSearch> latest;

// When he has followed a part of the advice: what is still to be done against the same army.
class SearchAnew : public AdviceSearch {
protected:
    // What he reads meanwhile: how it would go now, and why.
    void tellHowItIs(FightDuel duel) {
        // The army is lined up before the lookup, so that the numbers searched for are those of
        // the present army, not of the one in the report.
        duel.armies[0] = fightideas::lineUp(duel, gameWorld()->getModelFormation()->getDefaultFormation());
        const KnownBattles::Tried* const known = KnownBattles::shared()->find(KnownBattles::numbersOf(duel));
        if (!known) return;
        tellPresent({inTen(known->record.getChance()),
                     reasons::findWound({known->army, known->record}, duel.armies[1]).words});
    }
    // Who has nobody left thinks of the men whom he still has to call up.
    void seek(FightDuel duel, FightAdvice::Occasion occasion) {
        FightArmy& own = duel.armies[0];
        own = fightideas::lineUp(duel, gameWorld()->getModelFormation()->getDefaultFormation());
        // With no men at all there would be nothing to fight with, so the ranks are filled to
        // their maximum and the initial number is counted again. If the army is still empty, it
        // has no one to fill, and the search gives up.
        if (own.isDieAll()) {
            for (FightTroop& troop : own.troops) troop.soldiers = troop.maxSoldiers;
            own.initialSoldiers = own.getAliveSoilderNum();
        }
        if (own.isDieAll() || duel.armies[1].isDieAll()) return giveUp();
        auto advice = std::make_shared<FightAdvice>(duel, 0, occasion);
        // From here on isSeeking() is true and update() does the work. The base is named because
        // AdviceAnew has an init() of its own, which hides it.
        AdviceSearch::init(advice);
    }
    // Does nothing once a FightAdvice is at work; that search ends with a message of its own.
    void giveUp() { // nobody waits any longer
        if (isSeeking()) return;
        SFGameSimulator::sendLocal(LocalMessage::AdviceFound, Counsel().toJson(), int(purpose_));
        removeFromParent();
    }
    AdviceFor purpose_ = AdviceFor::Duel;
};

// On the campaign's road its men may have come back meanwhile. Before a battle he first hears of the single
// steps that his castle offers, too.
class AdviceAnew : public SearchAnew {
public:
    static AdviceAnew* create() { return make<AdviceAnew>(FightAdvice::SecondThought); }
    bool init(FightAdvice::Occasion occasion) {
        constexpr float kPatience = 10; // seconds
        occasion_ = occasion;
        purpose_ = occasion == FightAdvice::Beforehand ? AdviceFor::BattleAhead : AdviceFor::Defeat;
        // The observer is in place before the question goes out, so that no answer can be missed.
        // If none fits within kPatience, giveUp() ends the wait.
        notify_.addObserver(messages.campaignMap, this, &AdviceAnew::hear);
        ModelWarpath::askAbout(army_);
        scheduleOnce({static_cast<SearchAnew*>(this), &AdviceAnew::giveUp}, kPatience);
        return true;
    }

    // The single steps count only after the map has answered and only before a battle. KnownSteps
    // is shared, so until then its progress may belong to another search.
    Progress getProgress() const override {
        const bool hasSteps = isHeard_ && occasion_ == FightAdvice::Beforehand;
        return (hasSteps ? KnownSteps::shared()->getProgress() : Progress()) + SearchAnew::getProgress();
    }

private:
    void hear(SFActionEvent* event) {
        const Json::Value& battle = json::member(event->getArgument(1), "battle");
        // Takes the first answer that is about this army and can be read as a duel. Others are
        // passed over while the patience timer runs on.
        if (isHeard_ || json::integer(battle, "about") != army_ || !duel_.init(battle, fightTables())) return;
        isHeard_ = true;
        unschedule({static_cast<SearchAnew*>(this), &AdviceAnew::giveUp});
        tellHowItIs(duel_);
        if (occasion_ != FightAdvice::Beforehand) return seek(duel_, occasion_);
        KnownSteps::shared()->seek(duel_);
        schedule({this, &AdviceAnew::findSteps}, 0);
    }

    // Runs in three stages, one piece a call: goOn() until the steps are known, goOnForMore() for
    // the rest, and then the result. The first step found is told early, and only once. If no step
    // is of help, the full search follows with the same duel.
    void findSteps() {
        KnownSteps* const steps = KnownSteps::shared();
        if (steps->goOn()) {
            if (const auto first = steps->getFirst(); first && !getFirst())
                tellFirst({first->chance, first->name + "\n" + first->price});
            return;
        }
        if (steps->goOnForMore()) return;
        unschedule({this, &AdviceAnew::findSteps});
        if (!steps->isOfHelp()) return seek(duel_, occasion_);
        SFGameSimulator::sendLocal(LocalMessage::AdviceFound, steps->getCounsel().toJson(), int(purpose_));
        removeFromParent();
    }

    // Fixed when the node is made, so hear() goes on comparing with the same army even if the
    // rival changes meanwhile.
    const int army_ = gameWorld()->getModelWarpath()->getRival();
    FightDuel duel_;
    bool isHeard_ = false;
    FightAdvice::Occasion occasion_ = {};
    ViewNotify notify_;
};
REGISTER_SCREEN(AdviceAnew);

// The same class under a second name, for the occasion before a battle; "AdviceAnew" itself stands
// for second thoughts.
const bool registeredAhead =
    screens::add("AdviceAhead", [] { return make<AdviceAnew>(FightAdvice::Beforehand); });

class DuelAdviceAnew : public SearchAnew {
public:
    static DuelAdviceAnew* create() { return make<DuelAdviceAnew>(); }
    bool init() {
        const ModelFormation* const formation = gameWorld()->getModelFormation();
        if (!formation->getLost()) return false;
        tellHowItIs(*formation->getLost());
        seek(*formation->getLost(), FightAdvice::SecondThought);
        return true;
    }
};
REGISTER_SCREEN(DuelAdviceAnew);

} // namespace

void AdviceSearch::goOn(std::shared_ptr<FightAdvice> advice) {
    end();
    latest = make<AdviceSearch>(advice);
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(latest.get());
}

void AdviceSearch::end() {
    if (!latest) return;
    // Read while the node still exists: removing it may free it, and the advice with it.
    const AdviceFor purpose = latest->advice_->getPurpose();
    latest->removeFromParent();
    SFGameSimulator::sendLocal(LocalMessage::AdviceFound, Counsel().toJson(),
                               int(purpose)); // nobody waits any longer
}

bool AdviceSearch::init(std::shared_ptr<FightAdvice> advice) {
    advice_ = std::move(advice);
    scheduleUpdate();
    return true;
}

// Tells the result in the same call in which the advice becomes ready, and then leaves the scene,
// so it is told once.
void AdviceSearch::update(float) {
    advice_->update();
    if (!advice_->isReady()) return;
    tellAdvice(*advice_);
    removeFromParent();
}
