#include "Classes/battle/AdviceSearch.h"

#include "Classes/battle/FightResult.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"

using namespace engine;

namespace {
Weak<Node> latest;
}

void AdviceSearch::goOn(std::unique_ptr<FightAdvice> advice) {
    end();
    latest = make<AdviceSearch>(advice);
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(latest.get());
}

void AdviceSearch::end() {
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
