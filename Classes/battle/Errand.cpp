/*
 * Adds a node to the current scene that waits until no window has been open for a moment, then
 * does one deed and removes itself. The static functions pick the deed and its argument, run()
 * calls it on each tick, and the deed asks isCalled() whether to go ahead.
 */
#include "Classes/battle/Errand.h"

#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/NextSteps.h"
#include "engine/input/touches.h"
#include "engine/scene/director.h"

using namespace engine;

namespace {

void begin(Errand::Deed deed, int whom = 0) {
    // It belongs to the scene current now, so go back first.
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(make<Errand>(deed, whom));
}

} // namespace

void Errand::meetRecruit(int hero) {
    begin(&Errand::visitTavern, hero);
}

void Errand::meetArmy(int army) {
    begin(&Errand::showArmy, army);
}

void Errand::goToFront() {
    begin(&Errand::turnToFront);
}

bool Errand::init(Deed deed, int whom) {
    deed_ = deed;
    whom_ = whom;
    schedule({this, &Errand::run}, 0);
    return true;
}

void Errand::run(float dt) {
    // A lesson cancels the errand for good, even halfway through the wait.
    if (attention::isOnLesson) return removeFromParent(); // it leads him elsewhere
    (this->*deed_)(dt);
}

// Nobody speaks to him any more.
bool Errand::isCalled(float dt) {
    constexpr float kPause = 0.3f; // one window may follow another
    // An open window restarts the count: 0.2 s free, a window, then 0.2 s free gives 0.2, not 0.4.
    waited_ = touches().getUppermostWindow() ? 0 : waited_ + dt;
    return waited_ >= kPause;
}

void Errand::visitTavern(float dt) {
    if (!isCalled(dt)) return;
    removeFromParent();
    hooks::WarpathStrongView::follow(Remedy::Recruit, whom_);
}

void Errand::showArmy(float dt) {
    if (!isCalled(dt)) return;
    removeFromParent();
    SFGameSimulator::sendLocal(LocalMessage::ShowArmy, whom_);
}

void Errand::turnToFront(float dt) {
    if (!isCalled(dt)) return;
    // Removed before sending, so that no later tick repeats the message.
    removeFromParent();
    SFGameSimulator::sendLocal(LocalMessage::TurnToMap, ModelWarpath::getFurthestMap(), true);
}
