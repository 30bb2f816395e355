/*
 * Holding the button schedules startTalk, which asks the voice kit to record for the current room;
 * each way in which the finger leaves ends in letGo, which stops the kit and restores the
 * pictures. The cancel flag in GlobalData marks a recording that is not wanted, so it has to be
 * right before the kit is told to stop.
 */
#include "Classes/social/TalkButtonView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/social/GotyeapiDelegate.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/input/timing.h"
#include "engine/input/touches.h"

using namespace engine;
using namespace ui;
using gotyeapi::GotyeAPI;

bool TalkButtonView::init() {
    constexpr Point kFromCorner{-120, -120};
    if (!Layer::init()) return false;
    setTouchEnabled(true);
    const Point corner =
        adapterGetdScnVisibleOrigin() + Point{adapterGetVisibleSize().width, adapterGetVisibleSize().height};
    normal_ = add(this, picture("btn_record_1.png"), {.at = corner + kFromCorner});
    pressed_ = add(this, picture("btn_record_2.png"), {.at = corner + kFromCorner});
    recording_ = add(this, picture("recording_0001.png"), {.at = adapterGetScreenCenter()});
    pressed_->setVisible(false);
    recording_->setVisible(false);
    notify_.addObserver(LocalMessage::RecordingEnded, this, &TalkButtonView::stopAction);
    return true;
}

void TalkButtonView::registerWithTouchDispatcher() {
    touches().add(this, TouchPriority::TalkButton, true);
}

void TalkButtonView::onExit() {
    // The cancel handler does not look at its touch, so null will do here. It must run before the
    // layer leaves, or a recording would go on without its button.
    if (finger_) ccTouchCancelled(nullptr);
    Layer::onExit();
}

// --- the finger

bool TalkButtonView::ccTouchBegan(Touch* touch) {
    // Zero in finger_ means that nobody holds the button; a second finger is refused until letGo
    // has reset it.
    if (finger_ || !normal_->holds(touch)) return false;
    finger_ = touch->getId();
    hasTried_ = false;
    normal_->setVisible(false);
    pressed_->setVisible(true);
    scheduleOnce({this, &TalkButtonView::startTalk}, timing::kTalk);
    return true;
}

void TalkButtonView::ccTouchMoved(Touch* touch) {
    const bool isOff = !pressed_->holds(touch);
    if (isTalking_) GlobalData::shared()->setcancleTalk(isOff);
    // A start that is still pending is dropped for good, and sliding back does not schedule it
    // again. A running recording goes on, and sliding back takes the cancellation back.
    if (isOff) unschedule({this, &TalkButtonView::startTalk});
}

void TalkButtonView::ccTouchEnded(Touch* touch) {
    // hasTried_ is set even if the kit refused to start, so whoever has read of that failure does
    // not get the hint about holding as well.
    const bool isTap = !hasTried_ && pressed_->holds(touch);
    if (isTap) FlyWordView::showFlyWord("TalkButtonView_Hold");
    letGo();
}

void TalkButtonView::ccTouchCancelled(Touch*) {
    GlobalData::shared()->setcancleTalk(true);
    letGo();
}

void TalkButtonView::letGo() {
    finger_ = 0;
    normal_->setVisible(true);
    pressed_->setVisible(false);
    unschedule({this, &TalkButtonView::startTalk});
    // stopAction clears isTalking_, so the kit comes first. If RecordingEnded arrived while the
    // finger was down, the flag is already false and nothing is stopped twice.
    if (isTalking_) GotyeAPI::getInstance()->stopTalk();
    stopAction();
}

// --- the recording

void TalkButtonView::startTalk() {
    constexpr unsigned kLongest = 10'000; // milliseconds
    hasTried_ = true;
    gotyeapi::GotyeRoom room(GotyeapiDelegate::shared()->get_current_room());
    room.tag = convertToString(gameWorld()->getModelPlayerInfo()->getLevel());
    GlobalData::shared()->setcancleTalk(false); // by now the kit has done with the last one
    isTalking_ =
        GotyeAPI::getInstance()->startTalk(room, gotyeapi::NoChange, false, kLongest) == GotyeAPI::Started;
    if (isTalking_)
        playAction();
    else
        FlyWordView::showFlyWord("TalkButtonView_StartFail");
}

void TalkButtonView::playAction() {
    recording_->setVisible(true);
    recording_->runAction(act::loop(Animation::create("recording_000%d.png", 1, 10, 0.1f)));
}

void TalkButtonView::stopAction() {
    isTalking_ = false;
    recording_->stopAllActions();
    recording_->setVisible(false);
}
