/*
 * Draws the page for one activity, chosen by its id: the offer with its countdown, the first
 * recharge, the gift code field, or plain words. Pages with a description place what follows below
 * the y that addDescription returns, so a longer text pushes it down. A worded activity whose
 * place is found in kEvents also gets a picture, a button or the reason why it is still closed,
 * and a clock if it has hours. Countdowns call back into the page when they run out, which is why
 * event_, time_ and over_ are members.
 */
#include "Classes/shop/BrightActiveRightCell.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/shop/RewardList.h"
#include "Classes/ui/Refusal.h"
#include "rules/ActivityRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/StoreRules.h"

#include <algorithm>
#include <span>

using namespace engine;
using namespace ui;

// What takes place again and again, and the way there.
struct BrightActiveRightCell::Event {
    const char* place; // as the document names it
    int level, step;   // from which on he takes part
    const char* picture;
    std::span<const calendar::Hours> hours;
    const char *begins, *ends; // before the clock
    void (*open)();
};

namespace {

constexpr float kWidth = BrightActiveRightCell::kSize.width, kHeading = 64;
constexpr float kSmaller = 0.8f;  // she stands below a few lines, and behind many
constexpr float kBesideHer = 404; // the middle between her and the event's picture
constexpr Style kWords{.font = "font1", .colour = "color_content", .box = {kWidth - 40, 0}};

// One span, from the end of the arena's last day to 24 o'clock: the first caption goes with the
// countdown to the prizes, the second with the one to midnight.
constexpr calendar::Hours kPrizes[] = {{calendar::InWinter, calendar::arena::kLastDay.end, calendar::at(24)}};

void openHosts() { // they wait at the end of the maps that he has won
    // If the furthest map is 5, map 4 is opened; max keeps a player whose furthest map is 0 on map
    // 0 instead of asking for -1.
    const int front = ModelWarpath::getFurthestMap();
    ActiveOption::openMap(std::max(0, front - 1));
}

// A level of 0 shuts nobody out. The market has no hours, so its two captions are empty and
// showClock doesn't read them.
constexpr BrightActiveRightCell::Event kEvents[] = {
    {"hosts", 0, 0, "activity_hosts.webp", calendar::kEliteHours, "BrightActiveRightCell_Begins",
     "BrightActiveRightCell_Ends", openHosts},
    {"arena", opening::kArena, 0, "activity_arena.webp", kPrizes, "BrightActiveRightCell_Prizes",
     "BrightActiveRightCell_NewYear", ActiveOption::openArenaView},
    {"sieges", 0, opening::kWorld, "activity_1001.webp", calendar::siege::kInvitations,
     "BrightActiveRightCell_Begins", "BrightActiveRightCell_Storm",
     [] {
         constexpr int kCard = 1001;
         ActiveOption::openOver("LargeActivityPage");
         SFGameSimulator::sendLocal(LocalMessage::ShowWarEvent, kCard);
     }},
    {"market", opening::kFoodMarket, 0, "activity_food.webp", {}, "", "", ActiveOption::openFoodMarketView},
};

const BrightActiveRightCell::Event* findEvent(const std::string& place) {
    // The comparison is by content, since the place is a std::string. A place that isn't in the
    // table gives null, and the activity stays plain words.
    const auto* const event = std::ranges::find(kEvents, place, &BrightActiveRightCell::Event::place);
    return event == std::end(kEvents) ? nullptr : event;
}

} // namespace

bool BrightActiveRightCell::init(const ModelBrightActive& activity) {
    setContentSize(kSize);
    // The anchor is the upper left corner, because the view puts the page at the top edge of its
    // scroll area.
    setAnchor(0, 1);
    add(this, label(activity.gettitleSub(), kFormTitle),
        {.at = {0, -kHeading / 2}, .from = UpCentre, .anchor = Centre});
    // LoginDays and Recharges have no case here: the view skips the one and shows a page of
    // another class for the other.
    switch (activity.getid()) {
    case Offer: addOffer(); break;
    case FirstRecharge: addFirstRecharge(activity); break;
    case GiftCode: addGiftCode(activity); break;
    default: addWords(activity);
    }
    return true;
}

// The y returned is counted from the bottom. The top is 540 - 64 = 476 and the text starts at 460;
// a text 100 high ends at 360, which gives 344. The two lines are drawn at 476 and 344.
float BrightActiveRightCell::addDescription(const ModelBrightActive& activity) {
    constexpr float kGap = 16;
    const float top = kSize.height - kHeading;
    const Label* words =
        add(this, label(activity.getdescription(), kWords), {.at = {20, top - kGap}, .anchor = UpLeft});
    const float bottom = words->getBoundingBox().bottom() - kGap;
    for (const float y : {top, bottom})
        add(this, panel("hr_line.png", {kWidth, 2}), {.at = {kWidth / 2, y}, .anchor = Centre});
    return bottom;
}

void BrightActiveRightCell::addWords(const ModelBrightActive& activity) {
    constexpr float kGap = 20;
    add(this, picture("activity_npc.png"), {.from = DownRight, .anchor = DownRight, .z = -1})
        ->setScale(kSmaller);
    const std::string time = text("BrightActiveRightCell_Activity_TimeTitle") + " " + activity.gettime();
    add(this, column({label(time, kWords), label(activity.getreward(), kWords)}, kGap),
        {20, addDescription(activity) - kGap});
    if (const Event* const event = findEvent(activity.getplace())) addEvent(*event);
}

// --- what takes place again and again

void BrightActiveRightCell::addEvent(const Event& event) {
    constexpr float kRoom = 130;
    // Stored before showClock, which reads it now and again whenever a countdown ends.
    event_ = &event;
    add(this, picture(event.picture), {.at = {20, 20}, .anchor = DownLeft})->setScale(0.9f);
    showClock();
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    // The level is looked at first: a player who lacks both level and step is told of the level.
    const bool isGrown = player->getLevel() >= event.level;
    if (!isGrown || player->getGameStep() < event.step)
        add(this,
            label(isGrown ? text("BrightActiveRightCell_OpensWithWorld")
                          : text("BrightActiveRightCell_OpensLater", event.level),
                  {.colour = "red_1", .box = {kRoom, 0}, .align = Align::Centre}),
            {.at = {kBesideHer, 60}, .anchor = Centre});
    else
        add(this, button(kGreenButton, "ActiveView_InsideQuick", {this, &BrightActiveRightCell::goThere}),
            {{kBesideHer, 60}});
}

// Until the next one begins, or this one ends.
void BrightActiveRightCell::showClock() {
    if (event_->hours.empty()) return;
    // The countdown calls this method again at its end, so the old clock is taken away before a
    // new one is built.
    if (time_) time_->removeFromParent();
    const calendar::Hour now = getGameHour();
    // Picks the hours with the fewest seconds to go, and tests just those for being under way.
    // This relies on getSecondsUntil ranking hours that are running before those still to come.
    const auto next = std::ranges::min_element(
        event_->hours, {}, [](const calendar::Hours& hours) { return getSecondsUntil(hours); });
    const bool isOn = next->hold(now);
    time_ = add(this, Node::create(), {.at = {kBesideHer, 0}});
    // For hours from 12 to 14, the clock at 11:00 counts 3600 seconds to the beginning in gold,
    // and at 13:00 it counts 3600 seconds to the end in green.
    add(time_.get(),
        {{label(isOn ? event_->ends : event_->begins, {.font = "font1", .colour = "color_content"}),
          {{0, 168}}},
         {CountDownNode::countDownNode(isOn ? next->getSecondsLeft(now) : getSecondsUntil(*next),
                                       {.size = "size3", .colour = isOn ? "green" : "gold"},
                                       {this, &BrightActiveRightCell::showClock}),
          {.at = {0, 130}, .anchor = Centre}}});
}

void BrightActiveRightCell::goThere() {
    event_->open();
}

// --- gold

// The gold shop gives more in a player's first days.
void BrightActiveRightCell::addOffer() {
    Sprite* offer = add(this, picture("youhui_bg.png"), {{252, 236}});
    offer->setScale(0.9f); // all of it is seen beside her
    add(this, picture("activity_npc.png"), {.from = DownRight, .anchor = DownRight})->setScale(kSmaller);
    // The time left is capped, so a server time before the creation can't give more than the full
    // period. If the period were 1000 seconds and the player created at 5000, a time of 5400 would
    // leave 600, and 4990 would leave 1000 instead of 1010.
    const int64_t created = gameWorld()->getModelPlayerInfo()->getCreate_Time(),
                  now = gameWorld()->getModelGameInfo()->getCurrentServerTime(),
                  left = std::min(created + store::kNewcomerSeconds - now, store::kNewcomerSeconds);
    const bool isOver = !store::isNewcomer(created, now);
    const Place below{.at = {0, 106}, .from = DownCentre, .anchor = Centre};
    // Made even while the offer runs, but hidden, because updateTime needs it when the countdown
    // ends. It shares its place with the countdown, so one of the two is visible at a time.
    over_ =
        add(offer, label("BrightActiveRightCell_ActivityOver", {.size = "size2", .colour = "color4"}), below);
    over_->setVisible(isOver);
    if (isOver) return;
    constexpr Style kTime{.colour = "color1", .outline = "color_black"};
    time_ =
        add(offer,
            line({label("BrightActiveRightCell_OfferLasts", kTime),
                  CountDownNode::countDownNode(int(left), kTime, {this, &BrightActiveRightCell::updateTime})},
                 8),
            below);
    add(offer, button(kRedButton, "AppStoreView_GoldRecharge", {this, &BrightActiveRightCell::gotoVipShop}),
        {.at = {0, 56}, .from = DownCentre});
}

void BrightActiveRightCell::updateTime() {
    over_->setVisible(true);
    time_->setVisible(false);
}

void BrightActiveRightCell::addFirstRecharge(const ModelBrightActive& activity) {
    std::vector<Reward> rewards{{Reward::Gold, activity::kFirstGold},
                                {Reward::Silver, activity::kFirstSilver},
                                {Reward::Food, activity::kFirstFood}};
    for (const int item : activity::kFirstItems) rewards.push_back({Reward::Item, 0, item});

    const float top = addDescription(activity);
    constexpr float kMiddle = 275, kBoard = 0.93f; // so that the whole board is seen beside her
    Sprite* gifts = add(this, picture("first_pay_bg.png"), {{kMiddle, top - 110}});
    gifts->setScale(kBoard);
    add(gifts, rewardPictures(rewards, 420), {.at = {40, 0}, .from = MiddleLeft, .anchor = MiddleLeft});
    add(this, picture("activity_npc.png"), {.from = DownRight, .anchor = DownRight})->setScale(kSmaller);
    // The mark is decided when the page is built; BrightActiveView::updateRecharge builds the page
    // anew so that it appears after a purchase.
    if (gameWorld()->getModelPlayerInfo()->getRechargeGold() > 0)
        add(gifts, picture("receive_first_pay.png"), {.at = {90, -50}, .from = DownLeft});
    add(this, button(kRedButton, "AppStoreView_GoldRecharge", {this, &BrightActiveRightCell::gotoVipShop}),
        {kMiddle, top - 250});
}

void BrightActiveRightCell::gotoVipShop() {
    SFGameSimulator::sendLocal(LocalMessage::OpenGoldShop);
}

// --- gift codes

void BrightActiveRightCell::addGiftCode(const ModelBrightActive& activity) {
    add(this, picture("activity_npc.png"), {.from = DownRight, .anchor = DownRight, .z = -1})
        ->setScale(kSmaller);
    const float middle = kWidth / 2, top = addDescription(activity);
    code_ = field({400, 60}, {.size = "size2", .ground = "bg1.webp", .maxLength = activity::kCodeLength});
    code_->setSmallLetters(true); // on paper they may be large
    add(this, {
                  {code_, {{middle, top - 70}}},
                  {button(kRedButton, "PrizeView_Recieve", {this, &BrightActiveRightCell::getPriBtnDown}),
                   {{middle, top - 160}}},
              });
}

void BrightActiveRightCell::getPriBtnDown() {
    const std::string& code = code_->getString();
    // Empty and malformed codes are turned away here, each with its own words, before a request is
    // made.
    if (code.empty()) return FlyWordView::showFlyWord("PrizeView_InputGiftCode");
    if (!activity::isGiftCode(code)) return FlyWordView::showFlyWord("PrizeView_FormatError");
    // The answer is handled by ActivityWindow::receiveGiftRewardResponse, which observes the same
    // message.
    redeemed_.ask({}, messages.redeemCode, code);
}
