/*
 * Draws the online chest from ModelOnlineRewardData: closed with a countdown, or open and shining.
 * updateOnlineRewardIcon() derives the picture from the model alone and the lesson state, so it
 * can run at any time: on entering, after the server's word on the chest, when the countdown ends
 * and when a lesson begins or ends. A tap opens the dialogue, which sends the request; the answer
 * is heard here as well, to show the reward.
 */
#include "Classes/shop/OnlineRewardIcon.h"

#include "Classes/models/OnlineRewardRawMgr.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/shop/OnlineRewardDialogView.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "engine/actions/action.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(OnlineRewardIcon);

namespace {

constexpr ButtonLook kClosed{"onlinereward_close.png"}, kOpen{"onlinereward_open1.png"};

} // namespace

bool OnlineRewardIcon::init() {
    if (!Layer::init()) return false;
    frames().loadSheet("boxopen.plist");
    chest_ = add(this, button(kClosed, {this, &OnlineRewardIcon::clickIconCallBack}), {.anchor = DownLeft});
    giveName(chest_, "chest");
    const Size size = chest_->getContentSize();
    // Has no picture of its own; the animation supplies it while the chest shines.
    opening_ = add(this, Sprite::create(), {.at = {size.width / 2 - 4, size.height / 2 + 7}});
    countdown_ = CountDownNode::countDownNode(
        0, {.size = "size2", .colour = "color_white", .outline = "color_black", .outlineWidth = 2},
        {this, &OnlineRewardIcon::updateOnlineRewardIcon}, CountDownNode::Shortest);
    add(this, countdown_.get(), {.at = {size.width / 2, 10}, .anchor = UpCentre, .z = 1});
    notify_.addObserver(messages.onlineChest, this, &OnlineRewardIcon::receiveOnlineRewardUpdateResponse, //
                        messages.openOnlineChest, this, &OnlineRewardIcon::receiveOnlineRewardRewardResponse);
    // Whether the chest shines depends on the lesson, so a change there has to redraw it.
    attention::lessonChanged.observe({this, &OnlineRewardIcon::updateOnlineRewardIcon});
    return true;
}

void OnlineRewardIcon::onEnter() {
    Layer::onEnter();
    // Shows what the model knows at once; the answer to the request redraws it.
    updateOnlineRewardIcon();
    askForChest();
}

void OnlineRewardIcon::askForChest() { // meanwhile the castle can be used
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.onlineChest);
}

void OnlineRewardIcon::clickIconCallBack() {
    OnlineRewardDialogView::open();
}

void OnlineRewardIcon::receiveOnlineRewardUpdateResponse(SFActionEvent* event) {
    if (event->getAnswer(messages.onlineChest) == answers::OnlineChest::Illegal)
        FlyWordView::showFlyWord("OnlineRewardIcon_IllegalOperation");
    // Runs after a refusal too, so that the icon agrees with the model in either case.
    updateOnlineRewardIcon();
}

void OnlineRewardIcon::updateOnlineRewardIcon() {
    const ModelOnlineRewardData* chest = gameWorld()->getModelOnlineRewardData();
    // Hides the whole layer with all that is in it; the lines below may still set the parts.
    setVisible(chest->isThere());
    const int seconds = chest->getSecondsLeft();
    setLook(chest_, seconds > 0 ? kClosed : kOpen);
    countdown_->setVisible(seconds > 0);
    if (seconds > 0) countdown_->setSecond(seconds);
    // Only the shining is held back during a lesson: the chest itself already looks open.
    const bool shines = seconds == 0 && !attention::isOnLesson; // or it would call him away
    opening_->setVisible(shines);
    // This method runs again and again, and each time would add another loop if the old one
    // weren't stopped.
    opening_->stopAllActions();
    // 22 pictures at 24 a second make a round of about 0.92 seconds.
    if (shines) opening_->runAction(act::loop(Animation::create("boxopen_%d.png", 1, 22, 1.0f / 24)));
}

void OnlineRewardIcon::receiveOnlineRewardRewardResponse(SFActionEvent* event) {
    using enum answers::Claim;
    const auto answer = event->getAnswer(messages.openOnlineChest);
    if (answer == Done) {
        opening_->setVisible(false); // until the server tells of the next one
        // The answer names the opened chest, and its reward is worked out here from the table and
        // the player's level.
        return FlyWordView::playScoreAnimation(
            {OnlineRewardRawMgr::shared()->getReward(json::integer(event->getArgument(1)))});
    }
    // Reached only if the chest wasn't opened; being too early has words of its own.
    showRefusal(answer, {{NotYet, "OnlineRewardIcon_NotTimeReceiveAward"}},
                "OnlineRewardIcon_IllegalOperation");
    askForChest(); // he may have read of another one
}
