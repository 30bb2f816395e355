/*
 * A notice over the darkened scene, which GuideReward shows after taking its own box away. It
 * claims nothing and keeps no state; its one button calls the closeCCWinForm that it inherits.
 */
#include "Classes/quests/GuideRewardWindow.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;
using namespace ui;

void GuideRewardWindow::show() {
    ActiveOption::openOver(make<GuideRewardWindow>(), SceneOrder::Boards);
}

bool GuideRewardWindow::init() {
    if (!CCWinForm::init()) return false;
    setModal(TouchPriority::Results);
    add(this, ColourLayer::create({0, 0, 0}, 127));
    Node* const page = add(this, picture("reward_1.png"), {adapterGetScreenCenter()});
    add(page, button(kCloseButton, {this, &CCWinForm::closeCCWinForm}), {.at = {-10, -10}, .from = UpRight});
    return true;
}
