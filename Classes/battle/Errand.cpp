#include "Classes/battle/Errand.h"

#include "Classes/runtime/Attention.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/NextSteps.h"
#include "engine/scene/director.h"
#include "engine/scene/menu.h"

using namespace engine;

namespace {

void begin(int recruit) {
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(make<Errand>(recruit));
}

} // namespace

void Errand::meetRecruit(int hero) {
    begin(hero);
}

void Errand::followAdvice() {
    begin(0);
}

bool Errand::init(int recruit) {
    recruit_ = recruit;
    schedule({this, &Errand::run}, 0);
    return true;
}

void Errand::run(float dt) {
    if (attention::isOnLesson) return removeFromParent(); // it leads him elsewhere
    recruit_ ? meet(dt) : follow(dt);
}

void Errand::meet(float dt) {
    constexpr float kPause = 0.3f; // one window may follow another
    waited_ = touches().getUppermostWindow() ? 0 : waited_ + dt;
    if (waited_ < kPause) return;
    removeFromParent();
    hooks::WarpathStrongView::follow("FightView_Tip_Heroes", recruit_);
}

// The advice opens there by itself, with a button for each step.
void Errand::follow(float dt) {
    constexpr float kPatience = 2;
    auto* const step = dynamic_cast<MenuItem*>(ui::named("next step"));
    waited_ += dt;
    if (!step && waited_ < kPatience) return;
    removeFromParent();
    if (step) step->activate();
}
