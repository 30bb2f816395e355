/*
 * Plays a short animation wherever a tap ends, and holds the question whether to leave the game.
 * The layer merely watches touches, while ExitView is a form of its own that either closes or
 * hands over to the platform.
 */
#include "Classes/ui/ClickEffect.h"

#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "engine/input/touches.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ClickEffect);

bool ClickEffect::init() {
    if (!Layer::init()) return false;
    setTouchEnabled(true);
    return true;
}

void ClickEffect::registerWithTouchDispatcher() {
    touches().addListener(this, TouchPriority::Sparkles);
}

void ClickEffect::ccTouchEnded(Touch* touch) {
    // Whoever scrolls or drags gets no spark.
    if (touch->isDragged()) return;
    Sprite* spark = picture("click_point1.png");
    // Each spark removes itself after its four pictures, or they would pile up in a layer that
    // stays.
    spark->runAction(
        act::sequence(act::animate(Animation::create("click_point%d.png", 1, 4, 0.08f)), act::removeSelf()));
    add(this, spark, {toLocal(touch)});
}

// --- ExitView

void ExitView::ask() {
    scenes()->getPresentScene()->addChild(create(), SceneOrder::OverAll);
}

bool ExitView::init() {
    if (!SFForm::init({400, 240}, {})) return false;
    setTitle("SettingView_ExistGame");
    Node* box = getContainer();
    add(box, label("SettingView_ComfirmQuit", {.font = "font1", .colour = "white_1"}), {200, 128});
    add(box, button(kRedButton, "PayChannelViewWithOC_Comfirm", {this, &ExitView::ExitBtnOnClick}),
        {110, 54});
    add(box, button(kBlueButton, "PayChannelView_Cancle", {this, &CCWinForm::closeCCWinForm}), {290, 54});
    return true;
}

void ExitView::ExitBtnOnClick() {
    // The signature is JNI's for a method without arguments or result, so nothing comes back here
    // to check.
    PlatFormBase::callVoidMethod("destroySDK", "()V", ""); // it ends the application
}
