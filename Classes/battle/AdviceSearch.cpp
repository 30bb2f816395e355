/*
 * Keeps an unfinished search for advice going after a battle: a node in the current scene updates
 * it in each frame, tells the advice once it is ready, and removes itself. One such search runs at
 * a time, as a new one ends the one that "latest" still points to. AdviceAnew first asks for the
 * campaign's map, builds a duel from the reply and then searches in the same way.
 */
#include "Classes/battle/AdviceSearch.h"

#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightResult.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ViewNotify.h"
#include "rules/Messages.h"

using namespace engine;

namespace {

Weak<Node> latest;

// When he has followed a part of the advice: what is still to be done against the same army of the campaign.
class AdviceAnew : public Node {
public:
    static AdviceAnew* create() { return make<AdviceAnew>(); }
    bool init() {
        notify_.addObserver(messages.campaignMap, this, &AdviceAnew::hear);
        // Army 3012, for example, asks with 3012 / 1000 - 1 = 2 and its own id.
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.campaignMap, army_ / 1000 - 1,
                                                                   army_);
        return true;
    }
    void update(float) override {
        advice_->update();
        if (!advice_->isReady()) return;
        // Without keys it goes away silently, as nothing is left to advise.
        if (!advice_->getKeys().empty()) tellAdvice(*advice_);
        removeFromParent();
    }

private:
    void hear(SFActionEvent* event) {
        const Json::Value& battle = json::member(event->getArgument(1), "battle");
        FightDuel duel;
        // Other requests for the map are heard here too, so a reply about another army is passed
        // over, and once a search has begun later replies are ignored.
        if (advice_ || json::integer(battle, "army") != army_ || !duel.init(battle, fightTables())) return;
        if (duel.armies[0].isDieAll() || duel.armies[1].isDieAll()) return;
        duel.type = 0; // it takes an order
        advice_ = std::make_unique<FightAdvice>(duel, 0, army_);
        scheduleUpdate();
    }

    const int army_ = GlobalData::shared()->getcurrentArmyId();
    std::unique_ptr<FightAdvice> advice_;
    ViewNotify notify_;
};
REGISTER_SCREEN(AdviceAnew);

} // namespace

void AdviceSearch::goOn(std::unique_ptr<FightAdvice> advice) {
    end();
    latest = make<AdviceSearch>(advice);
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(latest.get());
}

void AdviceSearch::end() {
    // Null once a search has ended by itself, so nobody is told twice.
    if (!latest) return;
    latest->removeFromParent();
    SFGameSimulator::sendLocal(LocalMessage::AdviceFound, "", ""); // nobody waits for it any longer
}

bool AdviceSearch::init(std::unique_ptr<FightAdvice>& advice) {
    advice_ = std::move(advice);
    scheduleUpdate();
    return true;
}

void AdviceSearch::update(float) {
    advice_->update();
    if (!advice_->isReady()) return;
    tellAdvice(*advice_);
    removeFromParent();
}
