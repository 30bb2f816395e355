#include "Classes/world/MapScreen.h"

#include "Classes/runtime/ActiveOption.h"
#include "engine/scene/director.h"

using namespace engine;

bool MapScreen::init() {
    if (!CCWinForm::init()) return false;
    scheduleUpdate();
    return true;
}

void MapScreen::closeCCWinForm() {
    ActiveOption::openCastleView();
}

bool MapScreen::keyBackClicked() {
    constexpr float kGlance = 0.5f;
    return seen_ < kGlance || CCWinForm::keyBackClicked();
}

void MapScreen::update(float dt) {
    seen_ = director().getKeyTarget() == this ? seen_ + dt : 0;
}
