/*
 * Shows what the next online chest holds and how long it takes, and sends the request to open it.
 * init() makes the nodes empty; updateDialogView() fills them from the model and does so again
 * when the chest or the player's level changes. updateTime() switches between waiting and ready.
 * The window closes itself when there is no known chest or when one has been opened.
 */
#include "Classes/shop/OnlineRewardDialogView.h"

#include "Classes/models/OnlineRewardRawMgr.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/RewardPictures.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(OnlineRewardDialogView);

namespace {

constexpr Point kReward{120, 170}; // the middle of its picture

const ModelOnlineRewardData* nextChest() {
    return gameWorld()->getModelOnlineRewardData();
}

// A chest counts as known if its row has a number that isn't empty.
bool isKnown(int chest) { // to this game: else nobody could say what is in it
    return !OnlineRewardRawMgr::shared()->getOnlineRewardData(chest).getNumber().empty();
}

// Initialising this constant at program start ties open() to the hook; its value isn't read here.
const auto answered = hooks::OnlineRewardIcon::clickIconCallBack.answer(OnlineRewardDialogView::open);

} // namespace

void OnlineRewardDialogView::open() {
    // The same conditions as in updateDialogView(), which would otherwise close the new window
    // straight away.
    if (nextChest()->isThere() && isKnown(nextChest()->getIndex()))
        ActiveOption::openOver("OnlineRewardDialogView");
    else
        FlyWordView::showFlyWord("OnlineRewardIcon_IllegalOperation");
}

bool OnlineRewardDialogView::init() {
    constexpr Style kValue{.colour = "color3"};
    constexpr Size kSize{400, 320};
    if (!initWH(kSize.width, kSize.height)) return false;
    getForm()->setTitle("OnlineRewardDialogView_Title");
    time_ = label("", {.size = "size2", .box = {kSize.width - 40, 0}, .align = Align::Centre});
    // Starts at 0 and gets its seconds from updateTime(). That is also what it calls when time is
    // up, so the button changes without a message from the server.
    countdown_ = CountDownNode::countDownNode(0, kValue, {this, &OnlineRewardDialogView::updateTime},
                                              CountDownNode::Shortest);
    wait_ = line({label("OnlineRewardDialogView_OnlineCountdown", kValue), countdown_}, 8);
    open_ = button(kRedButton, "OnlineRewardDialogView_ReceiveAward",
                   {this, &OnlineRewardDialogView::receiveAward});
    giveName(open_, "open chest");
    const float middle = kSize.width / 2;
    add(getContainer(), {
                            {time_, {.at = {middle, 226}, .anchor = Centre}},
                            {line({amount_ = label("", kValue), kind_ = label("", kValue)}, 8),
                             {.at = kReward + Point{50, 0}, .anchor = MiddleLeft}},
                            {wait_, {.at = {middle, 116}, .anchor = Centre}},
                            {open_, {.at = {middle, 60}}},
                        });
    // Writes to the labels, the countdown and the button, so all of them must have been made by
    // now.
    updateDialogView();
    notify_.addObserver(messages.onlineChest, this, &OnlineRewardDialogView::updateDialogView, //
                        messages.openOnlineChest, this, &OnlineRewardDialogView::close);
    // The amount of the reward depends on the level, see OnlineRewardRawMgr::getReward().
    notify_.attention(".playerInfo.lv", this, &OnlineRewardDialogView::updateDialogView);
    return true;
}

void OnlineRewardDialogView::updateDialogView() {
    // Remembers the chest on display, because receiveAward() asks for this one and not for
    // whatever the model holds by then.
    chest_ = nextChest()->getIndex();
    if (!nextChest()->isThere() || !isKnown(chest_)) return closeCCWinForm();
    const Reward reward = OnlineRewardRawMgr::shared()->getReward(chest_);
    time_->setString(text("OnlineRewardDialogView_AfterTimeReceiveAward",
                          OnlineRewardRawMgr::shared()->getOnlineRewardData(chest_).getTime()));
    // The texts are rewritten in place, but the picture is a new node each time, so the old one
    // has to go first.
    if (picture_) picture_->removeFromParent();
    picture_ = add(getContainer(), pictureOf(reward), {.at = kReward, .anchor = Centre});
    amount_->setString(grouped(reward.amount));
    kind_->setString(reward.name);
    updateTime();
}

void OnlineRewardDialogView::updateTime() {
    const int seconds = nextChest()->getSecondsLeft();
    // With 90 seconds left the line with the countdown is seen and the button isn't ready; at 0
    // the line is hidden and the button is ready.
    wait_->setVisible(seconds > 0);
    if (seconds > 0) countdown_->setSecond(seconds);
    setLook(open_, kRedButton, seconds == 0);
}

void OnlineRewardDialogView::receiveAward() {
    opened_.ask({this, &OnlineRewardDialogView::updateDialogView}, messages.openOnlineChest, chest_);
}

void OnlineRewardDialogView::close(SFActionEvent* event) {
    // After a refusal the window stays open.
    if (event->getStatus() == 0) closeCCWinForm();
}
