#include "Classes/ui/ClickEffect.h"

#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ClickEffect);

namespace {

// During a battle and while the tutorial shows something there is no way back.
bool isBackBlocked() {
    SFSceneMgr* scenes = SFGameSimulator::shared()->getSceneMgr();
    if (scenes->isSceneNodeExist("fightView") || scenes->isSceneNodeExist("mineFightBattle")) return true;
    constexpr int kGuide = 800, kGuideReward = 810, kGuideArrow = 1800;
    const Node* scene = scenes->getCurrentScene();
    return scene && (scene->getChildByTag(kGuide) || scene->getChildByTag(kGuideReward) ||
                     scene->getChildByTag(kGuideArrow));
}

} // namespace

bool ClickEffect::init() {
    if (!Layer::init()) return false;
    setTouchEnabled(true);
    setKeypadEnabled(true);
    return true;
}

void ClickEffect::registerWithTouchDispatcher() {
    touches().addListener(this, TouchPriority::Sparkles);
}

void ClickEffect::ccTouchEnded(Touch* touch) {
    constexpr float kSteady = 10; // a finger never rests on one point
    if ((touch->getLocation() - touch->getStartLocation()).length() > kSteady) return;
    Sprite* spark = picture("click_point1.png");
    spark->runAction(
        act::sequence(act::animate(Animation::create("click_point%d.png", 1, 4, 0.08f)), act::removeSelf()));
    add(this, spark, {toLocal(touch)});
}

void ClickEffect::keyBackClicked() {
    CCWinForm* window = isBackBlocked() ? nullptr : CCWinForm::uppermost();
    if (!window) return;
    if (!window->getisMainScrene()) return window->closeCCWinForm();
    ExitView* question = ExitView::create();
    addChild(question, 3);
    question->putOnTop();
}

// --- ExitView

bool ExitView::init() {
    if (!SFForm::init({400, 240}, {})) return false;
    Node* box = getContainer();
    add(box, label("SettingView_ComfirmQuit", {.font = "font1", .colour = "white_1"}), {200, 128});
    add(box, button(kRedButton, "PayChannelViewWithOC_Comfirm", {this, &ExitView::ExitBtnOnClick}),
        {110, 54});
    add(box, button(kRedButton, "PayChannelView_Cancle", {this, &CCWinForm::closeCCWinForm}), {290, 54});
    return true;
}

void ExitView::ExitBtnOnClick() {
    PlatFormBase::callVoidMethod("destroySDK", "()V", ""); // it ends the application
}
