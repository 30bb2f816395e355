/*
 * Builds and keeps up to date the bar along the top of the screen: the player's name, level and
 * stocks, the calendar, and the buttons to other windows with their badges and marks. The tables
 * kValues and kDoors describe labels and buttons; init makes the nodes from them once, and later
 * calls find most of them again by tag. Changed fields of the player's record lead to showValues,
 * showKingdom or markOffice, while waiting_ holds the counts that showWaiting paints. update
 * watches for the moment when the last window closes and guards the buttons beneath.
 */
#include "Classes/city/PlayerInfoView.h"

#include "Classes/city/CityAction.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGiftBag.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/NextOrders.h"
#include "Classes/models/OwnOffice.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Padlock.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Words.h"
#include "engine/input/touches.h"
#include "rules/CityRules.h"
#include "rules/LotteryRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;
using namespace ui;

namespace {

// The mark of a button has a tag 100 above the button's, so that of Lottery, 29, is 129, and mark
// can take it away without keeping a pointer.
enum Tags {
    Office = 3,
    Online = 20,
    GiftStrip = 28,
    Gift = 31,
    Marks = 100
}; // a button's mark: Marks + its own

// getGameSeason() is the index, so it has to lie between 0 and 3. The first name also serves in
// the layout as the sign for the row where the season's picture goes.
constexpr const char* kSeasons[] = {"chun.webp", "xia.webp", "qiu.webp", "dong.webp"};

constexpr Style kOutlined{
    .size = "size8", .colour = "color_white", .outline = "color_black", .outlineWidth = 1};

// What the bar tells of the player's record; where, stands in "playerInfoView.json".
struct Value {
    enum Kind { Name, Stock, Orders };
    const char* key;
    int tag;
    Kind kind = Stock;
    const char* most = ""; // the field with the room for it
};
// The key is the field in the player's record and also the name of the row in the layout. A stock
// without a field for its room, like "gl", can't be full and keeps its pale colour.
constexpr Value kValues[] = {
    {"nn", 6, Value::Name},
    {"lv", 7, Value::Name},
    {"sl", 10, Value::Stock, "slm"},
    {"gl", 11},
    {"sn", 12, Value::Stock, "snm"},
    {"fd", 13, Value::Stock, "fdm"},
    {"jg", 14},
    {"ww", 15},
    {"jl", 16, Value::Orders},
};

// Half pixels: from the left, and from the foot of a screen of 640.
Point placeOf(const Json::Value& row, size_t column) {
    // With a kWindowHeight of 640 a row with 100 and 300 gives 200 and -40: 200 from the left edge
    // and 40 below the upper one, to which the callers fasten it.
    return {2 * float(json::integer(row, column)), 2 * float(json::integer(row, column + 1)) - kWindowHeight};
}

Json::Value field(const char* key) {
    return gameWorld()->getModelPlayerInfo()->getReference(key);
}

std::string textOf(const Value& value) {
    // The level is of the kind Name, too, but needs a sentence around its number, so it has to be
    // caught before the kind is asked. The string_view makes this a comparison of the characters
    // and not of two pointers.
    if (value.key == std::string_view("lv")) return text("PlayerInfoView_Level", json::integer(field("lv")));
    return value.kind == Value::Name ? json::text(field(value.key))
                                     : grouped(json::integer(field(value.key)));
}

Colour colourOf(const Value& value) {
    constexpr Colour kSome{255, 251, 204}, kFull{163, 255, 59}, kManyOrders{0, 255, 0};
    constexpr int kMany = 51;
    const int amount = json::integer(field(value.key));
    if (value.kind == Value::Name) return {};
    // Up to 50 orders are pale, from 51 on they are green. Stocks turn green when they reach their
    // room, so 2000 of 2000 is full already.
    if (value.kind == Value::Orders) return amount < kMany ? kSome : kManyOrders;
    return *value.most && amount >= json::integer(field(value.most)) ? kFull : kSome;
}

// What a number counts, and a word about it for whoever taps either.
CCSpriteTips* signOf(const std::string& picture, int resource, float wide) {
    CCSpriteTips* const sign = CCSpriteTips::getCCSpriteTips(picture);
    const Size size = sign->getContentSize();
    // A picture 40 wide gets an area of 160 with a factor of 4, of which 136 are left on the
    // screen after the scale of 0.85.
    sign->setContentSize({wide * size.width, size.height}); // the amount beside it belongs to it
    sign->setScale(0.85f);
    sign->setType(CCSpriteTips::Resource, resource);
    return sign;
}

constexpr ButtonLook kMoreOrders{"btn_buyjunling_normal.png", "btn_buyjunling_down.png"},
    kLetter{"playerinfo_email_normal.png", "playerinfo_email_normal_hd.png"}, kBadge{"mai_num_bg.png"};

// Buttons and what they open.
struct Door {
    int tag;
    ButtonLook look;
    Point at;
    Point9 from;
    const char* window;
    int windowTag = Node::kNoTag, z = SceneOrder::Windows;
};
enum Doors {
    Vip = 14,
    OperatorsVip = 24,
    Card = 25,
    LoginDays = 26,
    Lottery = 29,
    NewMails = 32,
    RunningEffects = 33,
    VipBag = 34,
    Events = 36
};
constexpr Point kVipPlace{-41, -35};
constexpr char kVipWindow[] = "Vip_Bag_NewView";
// A badge is a door of its own to the window of the button beneath, so that a tap on the number
// leads there, too: the one for letters, at 360 and -64, lies 14 to the right of its button and 14
// above it. The callback gets the index of the row, so rows can be moved without a change
// elsewhere.
constexpr Door kDoors[] = {
    {Vip,
     {"shop_n.png", "shop_t.png"},
     kVipPlace,
     UpRight,
     kVipWindow,
     Node::kNoTag,
     SceneOrder::OverWindows},
    {VipBag, {"mai_num_bg1.png"}, {-18, -18}, UpRight, kVipWindow, Node::kNoTag, SceneOrder::OverWindows},
    {Events, {"active_icon_1.png"}, {-41, -110}, UpRight, "BrightActiveView"},
    {Card, {"card_icon.png"}, {-121, -110}, UpRight, "CardView"},
    {LoginDays, {"login_reward_Icon.png"}, {-201, -110}, UpRight, "EveryDayRewardList"},
    {8, kLetter, {346, -78}, UpLeft, "MailViewTab", WindowTag::Letters},
    {NewMails, kBadge, {360, -64}, UpLeft, "MailViewTab", WindowTag::Letters},
    {23, {"btn_buff_a.png", "btn_buff_b.png"}, {426, -78}, UpLeft, "BuffPage"},
    {RunningEffects, kBadge, {440, -64}, UpLeft, "BuffPage"},
    {Lottery, {"cj_enhance-A.webp"}, {532, -88}, UpLeft, "ChouJiangView"},
};
constexpr int kUnderCrosses[] = {Vip, VipBag, LoginDays}; // of windows and of buildings

// Runs when the program starts and ties the hook to the function below, so that others can open a
// help topic through the hook. The constant exists for this effect; nothing reads it.
const auto answered = hooks::PlayerInfoView::callHelpView.answer(PlayerInfoView::callHelpView);

bool isCourtOpen() {
    return gameWorld()->getModelPlayerInfo()->getLevel() >= opening::kOffices;
}

} // namespace

PlayerInfoView::PlayerInfoView() = default;

bool PlayerInfoView::init() {
    if (!Layer::init()) return false;
    setContentSize(adapterGetVisibleSize());
    setTouchEnabled(true);
    gameWorld()->getModelLegion()->requesetModelData();
    for (const char* sheet : {"giftAction.plist", "activity_special.plist"}) frames().loadSheet(sheet);

    add(this, picture("lang_top_left.webp"), {.from = UpLeft, .anchor = UpLeft});
    add(this, picture("lang_top_right.webp"), {.from = UpRight, .anchor = UpRight});
    emblem_ = add(this, Sprite::create(), {.at = {6, -5}, .from = UpLeft, .anchor = UpLeft, .z = 1});
    // The emblem has been made without a picture, so this has to follow it.
    showKingdom();
    MenuItem* const office = MenuItem::create({this, &PlayerInfoView::openOffice});
    office->setContentSize({70, 66});
    giveName(add(this, office, {.from = UpLeft, .anchor = UpLeft, .tag = Office, .z = 1}), "office");
    addValues();
    addButtons();
    waiting_.countMails();

    // The room is watched as well as the amount, for a larger store can end the green of a full
    // one although the stock stays the same. Whichever field changes, showValues goes through all
    // of them and lets those blink whose words differ.
    for (const Value& value : kValues) {
        for (const char* key : {value.key, value.most}) {
            if (*key)
                notify_.attention(formatString(".playerInfo.%s", key), this, &PlayerInfoView::showValues);
        }
    }
    notify_.attention(".playerInfo.kid", this, &PlayerInfoView::showKingdom);
    // The fields on which the lock of the emblem and the mark beside it depend. markOffice is
    // called once by hand below for the state at the start.
    for (const char* key : {".playerInfo.lv", ".playerInfo.olv", ".playerInfo.ww", ".playerInfo.ids"})
        notify_.attention(key, this, &PlayerInfoView::markOffice);
    markOffice();
    notify_.addObserver(messages.hour, this, &PlayerInfoView::showTime,                    //
                        messages.buyOrder, this, &PlayerInfoView::reciver_buy_junling,     //
                        messages.gearChanged, this, &PlayerInfoView::receiveGear,          //
                        LocalMessage::ShowLottery, this, &PlayerInfoView::shouwCjIcon,     //
                        LocalMessage::ShowVipBag, this, &PlayerInfoView::showVipBag,       //
                        LocalMessage::GiftsChanged, this, &PlayerInfoView::playgiftAction, //
                        LocalMessage::OfferOrders, this, &PlayerInfoView::buyJunLing);
    // Starts 80 above its place and slides down within half a second; onExit finishes the way if
    // the bar is taken off before.
    setPosition(adapterGetdScnVisibleOrigin() + Point{0, 80});
    runAction(act::moveTo(0.5f, adapterGetdScnVisibleOrigin()));
    return true;
}

void PlayerInfoView::onEnter() {
    Layer::onEnter();
    hasWindow_ = true; // as good as one: the way home from a map lies there, too
    // The tap that led here counts as one just made. Together with hasWindow_ this makes the first
    // frame without a window look as if one had been closed by a finger, and the buttons beneath
    // are guarded.
    touchedAt_ = touches().getTime();
    scheduleUpdate();
    waiting_.ask();
}

void PlayerInfoView::onExit() {
    Layer::onExit();
    setPosition(adapterGetdScnVisibleOrigin()); // also when it was still on its way there
}

// Every window has its closing cross over the way to buy gold, and every building over the day's gift.
// Whoever closes one after the other without haste taps once too often, too, and means neither. The back key
// closes none of them with a finger.
void PlayerInfoView::update(float seconds) {
    constexpr double kMoment = 1.2; // in which he is hasty
    constexpr double kTap = 0.2;    // so long before this frame it was, however slow that is
    // exchange gives the state of the last frame and stores the present one, so the test below
    // lets through just the frame in which the last window has gone.
    const bool hadWindow = std::exchange(hasWindow_, touches().getUppermostWindow() != nullptr);
    // The length of the frame is taken off, since the tap may have come at its beginning. With a
    // tap at 10.0 and a slow frame of 0.4 that ends at 10.5, 0.1 is left, which is less than 0.2
    // and counts as a finger; without the subtraction the 0.5 would pass for the back key.
    if (!hadWindow || hasWindow_ || touches().getTime() - touchedAt_ - seconds >= kTap) return;
    for (const Ref<Node>& button : underCrosses_) touches().surprise(button, kMoment);
}

// A quick tap comes and goes within a frame, so that nobody finds a finger there who only looks now and then.
void PlayerInfoView::registerWithTouchDispatcher() {
    touches().addListener(this, TouchPriority::Sparkles);
}

void PlayerInfoView::ccTouchEnded(Touch*) {
    // When it happened is enough for update; where doesn't matter, so the touch itself isn't
    // looked at.
    touchedAt_ = touches().getTime();
}

// What moves, blinks or waits has ended with the last castle.
void PlayerInfoView::refresh() {
    // Both calls take away what they made before, so refresh can be repeated without doubling
    // anything.
    addSparkles();
    playgiftAction();
    getButton(VipBag)->setVisible(gameWorld()->getModelPlayerInfo()->gethasGift());
    showValues();
    if (gameWorld()->getModelGameInfo()->isModify()) showTime();
}

// --- what is there

void PlayerInfoView::addValues() {
    constexpr float kBesideSign = 48; // left of a column's middle
    const Json::Value layout = FileHelper::loadJson("playerInfoView.json");
    for (const Json::Value& row : json::list<Json::Value>(json::member(layout, "data"))) {
        const Value* value = std::ranges::find(kValues, json::text(row, 0u), &Value::key);
        // The layout may hold rows that the table doesn't know; they are passed over. A value
        // without a row gets no label, which showValues allows for.
        if (value == std::end(kValues)) continue;
        const Point place = placeOf(row, 2);
        Label* shown = label("", kOutlined);
        if (value->kind == Value::Orders)
            addOrders(shown, place + Point{12, 0});
        else if (value->kind == Value::Stock)
            add(this, shown,
                {.at = place - Point{kBesideSign, 0},
                 .from = UpLeft,
                 .anchor = MiddleLeft,
                 .tag = value->tag,
                 .z = 1});
        else
            add(this, shown, {.at = place, .from = UpLeft, .anchor = Centre, .tag = value->tag, .z = 1});
        // settle finds the value by the label's tag, so the label has to be added with its tag
        // before.
        settle(shown);
    }

    // Counts the signs in the order of the layout, and the row of the season doesn't take a
    // number: sign, season, sign give 0, none and 1. addOrders has 6 for itself, which leaves 0 to
    // 5 for these.
    int resource = 0;
    for (const Json::Value& row : json::list<Json::Value>(json::member(layout, "image"))) {
        const std::string name = json::text(row, 2u);
        if (name == kSeasons[0]) {
            // Stays empty until showTime gives it the picture of the season. Without such a row
            // season_ stays null, and showTime tests for that.
            season_ = add(this, Sprite::create(), {.at = placeOf(row, 0), .from = UpLeft});
        } else {
            add(this, signOf(name, resource++, 4),
                {.at = placeOf(row, 0) - Point{20, 0}, .from = UpLeft, .anchor = MiddleLeft});
        }
    }
    year_ = add(this, label("", {.size = "size6", .colour = "color4"}), {.at = {340, -17}, .from = UpLeft});
    clock_ = add(this, label("", kOutlined), {.at = {250, -40}, .from = UpLeft});
}

void PlayerInfoView::addOrders(Label* number, Point place) {
    constexpr int kOrders = 6; // after the resources
    add(this, signOf("tip_orders.png", kOrders, 2.6f), {.at = place, .from = UpLeft, .anchor = MiddleLeft});
    // The tag has to be the one that "jl" has in kValues, or settle and showValues wouldn't find
    // the label's value.
    add(this, number, {.at = place + Point{28, 0}, .from = UpLeft, .anchor = MiddleLeft, .tag = 16});
    giveName(add(this, button(kMoreOrders, {this, &PlayerInfoView::buyJunLing}),
                 {.at = place + Point{86, 0}, .from = UpLeft}),
             "more orders");
}

void PlayerInfoView::addButtons() {
    for (const Door& door : kDoors) {
        // The distance from the start of the table is the index that openWindow uses: the third
        // row hands over 2.
        Node* const opener = add(this, button(door.look, {this, &PlayerInfoView::openWindow, &door - kDoors}),
                                 {.at = door.at, .from = door.from, .tag = door.tag, .z = 1});
        giveName(opener, door.window);
        // Kept by reference for update, which has to reach them at the moment a window closes.
        if (std::ranges::count(kUnderCrosses, door.tag)) underCrosses_.emplace_back(opener);
    }
    add(this, button({"notice_normal.png", "notice_down.png"}, {this, &PlayerInfoView::openNotice}),
        {.at = {386, -78}, .from = UpLeft, .z = 1});
    add(this, button({"Tips-A.png", "Tips-B.png"}, {this, &PlayerInfoView::openHelp}),
        {.at = {466, -78}, .from = UpLeft, .z = 1});
    if (!DataConfig::shared()->getCommunity().empty())
        add(this, button({"community_icon.png"}, {this, &PlayerInfoView::openCommunity}),
            {.at = {-46, -185}, .from = UpRight, .z = 1});
    // This screen and the two below may not exist in a build; create then gives null and the bar
    // does without them. The icon takes the same place as the shop's button, begins hidden and is
    // guarded with the others.
    if (Node* vip = screens::create("VipIcon")) {
        add(this, vip, {.at = kVipPlace, .from = UpRight, .anchor = Centre, .tag = OperatorsVip, .z = 1});
        vip->setVisible(false);
        underCrosses_.emplace_back(vip);
    }
    // Hidden below the level of the lottery; shouwCjIcon brings it out later.
    getButton(Lottery)->setVisible(gameWorld()->getModelPlayerInfo()->getLevel() >= lottery::kLevel);
    if (Node* target = screens::create("MainTargetIcon")) // below the academy, where the map has one
        add(this, target, {.at = {0, -26}, .from = MiddleRight, .anchor = UpRight, .z = 1});
    if (Node* reward = screens::create("OnlineRewardIcon"))
        add(this, reward,
            {.at = {574, -138}, .from = UpLeft, .tag = Online, .z = -1}); // shines below the bar
}

void PlayerInfoView::addSparkles() {
    // The nodes have to leave the bar first: clearing the list alone would drop the references and
    // leave the old sparkles shining.
    for (const Ref<CityAction>& old : sparkles_) old->removeFromParent();
    sparkles_.clear();
    for (const int tag : {Events, Card}) {
        // The card sparkles while it is open, the events until he has looked at them once.
        if (tag == Card ? !isCardOpen_ : hasSeenEvents_) continue;
        CityAction* sparkle = CityAction::getCityActionByCatche("activity_special_1.png");
        sparkle->createReAction(10, 0.1f, "activity_special");
        sparkle->setScale(0.7f);
        sparkle->setTouchPriority(TouchPriority::ButtonLights);
        sparkles_.emplace_back(
            add(this, sparkle, {.at = getButton(tag)->getPosition() + Point{0, 8}, .z = 1}));
    }
}

SFMenuItemImage* PlayerInfoView::getButton(int tag) const {
    return getChildByTag<SFMenuItemImage>(tag);
}

// The badge is a button itself, so at 0 it disappears together with its number.
void PlayerInfoView::setBadge(int tag, int number) {
    getButton(tag)->setVisible(number > 0);
    getButton(tag)->setItemString(number);
}

void PlayerInfoView::mark(int tag, bool isWaiting) { // something free behind a button
    const Node* button = getButton(tag);
    // The old mark goes in either case, so repeated calls leave one at the most. A hidden button
    // gets none, and whoever shows it later has to ask for the marks again.
    removeChildByTag(Marks + tag);
    if (isWaiting && button->isVisible())
        add(this, picture("mai_num_bg1.png"),
            {.at = button->getPosition() + Point{24, 20}, .anchor = Centre, .tag = Marks + tag, .z = 2});
}

// --- who he is and what he owns

void PlayerInfoView::showKingdom() {
    const int kingdom = gameWorld()->getModelPlayerInfo()->getKindomId();
    // Without a kingdom the number is below 0 and there is no seal for it, so the emblem keeps
    // what it had.
    if (kingdom >= 0) emblem_->setPicture(formatString("king_%d.png", kingdom));
    setLocked(emblem_, !isCourtOpen());
}

void PlayerInfoView::showValues() {
    constexpr int kBlink = 1;
    for (const Value& value : kValues) {
        Label* shown = getChildByTag<Label>(value.tag);
        const std::string words = textOf(value);
        if (!shown || words.empty()) continue;
        // A second change during the blinking just replaces the words and starts no new blink.
        // settle reads the field afresh at the end, so the last amount gets its right colour.
        if (shown->getAction(kBlink)) { // its end brings the colour
            shown->setString(words);
            continue;
        }
        // Has to be asked before settle, which writes the new words into the label and would make
        // both sides equal. Name and level change without a blink.
        const bool isNew = value.kind != Value::Name && words != shown->getString();
        settle(shown);
        if (!isNew) continue;
        Action* blink =
            act::sequence(SFBlink::actionWithDuration(0.5f, 15), act::call({this, &PlayerInfoView::settle}));
        blink->setTag(kBlink);
        shown->runAction(blink);
    }
}

void PlayerInfoView::settle(Label* shown) {
    constexpr float kWidest = 140, kColumn = 96; // between the emblem and the season; between two signs
    // Taken without a test for the end, so a label handed in here has to carry a tag from kValues.
    const Value& value = *std::ranges::find(kValues, shown->getTag(), &Value::tag);
    shown->setString(textOf(value));
    shown->setColor(colourOf(value));
    // After the words are set, because the width depends on them.
    fitWidth(shown, value.kind == Value::Name ? kWidest : kColumn);
}

void PlayerInfoView::buyJunLing() {
    constexpr int kQuestion = 18;
    Node* scene = SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
    DialogueView* question = DialogueView::create();
    question->addMessage(text("PlayerInfoView_BuyMilitaryOrder", city::kOrderPrice) + " " +
                         findNextOrders().inWords());
    question->addButtons({this, &PlayerInfoView::sendBuyJunLing});
    // An older question with the same tag goes first, so that two taps leave one question. It
    // hangs on the scene instead of the bar, so that it can lie over the windows.
    scene->removeChildByTag(kQuestion);
    scene->addChild(question, SceneOrder::OverWindows, kQuestion);
}

void PlayerInfoView::sendBuyJunLing() {
    SFGameSimulator::shared()->sendActionRequest(messages.buyOrder);
}

void PlayerInfoView::reciver_buy_junling(SFActionEvent* event) {
    using enum answers::BuyOrder;
    const auto answer = event->getAnswer(messages.buyOrder);
    // The new number of orders isn't set here: it arrives with the field "jl", which showValues
    // watches.
    if (answer == Done) return FlyWordView::showFlyWord("PlayerInfoView_PurchasingSuccess");
    showRefusal(answer,
                {{NoneLeft, "PlayerInfoView_ReachedUpperLimit"},
                 {NoGold, "PlayerInfoView_GoldCcoinShortage"},
                 {NoRoom, "PlayerInfoView_OrderReachedLimit"}},
                "");
}

// --- the calendar

void PlayerInfoView::showTime() { // and again when the minute turns
    constexpr int kMinute = 60;
    const ModelGameInfo* game = gameWorld()->getModelGameInfo();
    year_->setString(game->getYearName(game->getCurrentServerTime()));
    clock_->setString(
        TarroShare::getHourMinuteSecond(game->getCurShowServerTime(), TarroShare::HoursAndMinutes));
    if (season_) season_->setPicture(kSeasons[game->getGameSeason()]);
    waiting_.heedTime();
    // Asks for itself again at the next full minute: at 125 seconds 5 have passed, so 55 are left.
    // On the minute itself the rest is 0 and the wait 60, so the interval can't become 0.
    schedule({this, &PlayerInfoView::showTime}, float(kMinute - game->getCurShowServerTime() % kMinute));
}

// --- what waits for him

void PlayerInfoView::showWaiting() {
    setBadge(NewMails, waiting_.getMails());
    setBadge(RunningEffects, waiting_.getEffects());
    mark(LoginDays, waiting_.isThere(WaitingThings::LoginDay));
    mark(Events, waiting_.isThere(WaitingThings::ActivityTier));
    mark(Lottery, waiting_.isThere(WaitingThings::LotteryDraw));
    mark(Card, waiting_.isThere(WaitingThings::CardGold));
    const bool isCardOpen = waiting_.isCardOpen();
    // Only when the card's state has changed, since addSparkles makes its lights anew and they
    // would start over at each count.
    if (std::exchange(isCardOpen_, isCardOpen) != isCardOpen) addSparkles();
}

// Whatever has brought it to him. In a battle he hears of it when he is back: timers rest until then.
void PlayerInfoView::receiveGear(SFActionEvent* event) {
    const int id = json::integer(event->getArgument(0));
    const ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    // Whether the piece exists has to be known before it is fetched. One that is held already
    // isn't waiting for him.
    if (!gear->isEquipmentExist(id) || gear->getEquipment(id).isHeld()) return;
    // insert says whether the id is new. As ids stay in the set, a piece that is reported again
    // brings no second message.
    if (waitingGear_.insert(id).second) scheduleOnce({this, &PlayerInfoView::tellWhereGearWaits}, 0);
}

void PlayerInfoView::tellWhereGearWaits() {
    constexpr double kHour = 3600;
    const ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    // The set is in order, so its last element is the highest id. It can't be empty, because this
    // is scheduled after an insertion.
    const int latest = *waitingGear_.rbegin();
    // Between the message and this call, a whole battle perhaps, the piece may have gone.
    if (!gear->isEquipmentExist(latest)) return;
    const double left = gear->getEquipment(latest).getDrawDeadLine() -
                        double(gameWorld()->getModelGameInfo()->getCurrentServerTime());
    // Rounded to the nearest hour: 5400 seconds are 1.5 and become 2, while 1700 become 0 and are
    // passed over, like a deadline that lies behind him.
    const int hours = int(std::lround(left / kHour));
    if (hours > 0) FlyWordView::showNews(text("PlayerInfoView_GearWaits", hours));
}

// Called whenever level, prestige or day change, so lock and mark are both worked out anew. One
// mark, with the tag 103, stands for either reason: an office he can rise to or a salary he can
// draw.
void PlayerInfoView::markOffice() {
    removeChildByTag(Marks + Office);
    setLocked(emblem_, !isCourtOpen());
    if (findPromotion() || isSalaryDue())
        add(this, picture("mai_num_bg1.png"),
            {.at = {64, -14}, .from = UpLeft, .anchor = Centre, .tag = Marks + Office, .z = 2});
}

void PlayerInfoView::shouwCjIcon() {
    // Visible first, since mark passes over hidden buttons and the free draw would stay without
    // its sign.
    getButton(Lottery)->setVisible(true);
    showWaiting();
}

void PlayerInfoView::showVipBag(SFActionEvent* event) {
    getButton(VipBag)->setVisible(json::integer(event->getArgument(0)) == 1);
}

void PlayerInfoView::playgiftAction() {
    // The old picture goes before the bag is looked at, so that it disappears with the last gift.
    removeChildByTag(Gift);
    if (gameWorld()->getModelGiftBag()->getitems().empty()) return;
    CityAction* gift = CityAction::getCityActionByCatche("action_gf_1.png");
    gift->createReAction(8, 0.1f, "action_gf");
    gift->setSelectorWithTarget({this, &PlayerInfoView::shouGiftIcons});
    giveName(add(this, gift, {.at = {688, -94}, .from = UpLeft, .tag = Gift}), "gifts");
}

void PlayerInfoView::shouGiftIcons() {
    touches().surprise(getChildByTag(Gift)); // who taps twice wants them once
    // The same button opens and closes the strip: if one is there, this tap takes it away.
    if (getChildByTag(GiftStrip)) return removeChildByTag(GiftStrip);
    Node* const strip = screens::create("GiftBagView");
    if (!strip) return;
    // Below their button, or so far beside it that they hide no sign of the town and no other button.
    constexpr float kLow = 308, kBelow = 648, kFurthest = 340, kStep = 10;
    const Size size = strip->getContentSize();
    // Gathered before the strip is added, so that its own words don't count as hidden.
    const std::vector<Rect> words = wordsIn(scenes()->getCurrentScene());
    const auto countHidden = [&](float left) {
        // The same place that the strip gets below, 308 under the upper edge, but in the
        // coordinates of the screen, in which the words are measured.
        return hiddenBy({toWorld({left, getContentSize().height - kLow}), size}, words);
    };
    // Kept within the right edge: on a bar 960 wide a strip of 400 starts at 560 instead of 648.
    const float nearest = std::min(kBelow, getContentSize().width - size.width);
    float best = nearest, least = countHidden(nearest);
    // Moves left in steps of 10, from 560 to 550 and so on, until nothing is hidden or 340 is
    // passed. A place has to be really better to replace the one found, so among equals the
    // nearest to the button wins.
    for (float left = nearest - kStep; least > 0 && left >= kFurthest; left -= kStep) {
        const float hidden = countHidden(left);
        // Compared with the least so far, so it has to stand before the line that lowers it.
        if (hidden < least) best = left;
        least = std::min(least, hidden);
    }
    add(this, strip, {.at = {best, -kLow}, .from = UpLeft, .tag = GiftStrip, .z = 1});
}

// --- where the buttons lead

void PlayerInfoView::openWindow(ptrdiff_t index) {
    const Door& door = kDoors[index];
    // exchange gives the old value and sets the new one, so the sparkles are made anew at the
    // first opening alone, now without that of the events.
    if (door.tag == Events && !std::exchange(hasSeenEvents_, true)) addSparkles();
    ActiveOption::openOver(door.window, door.z, door.windowTag);
}

void PlayerInfoView::openOffice() {
    ActiveOption::openOfficialView();
}

void PlayerInfoView::openNotice() {
    SFGameSimulator::sendLocal(LocalMessage::ShowNotice);
}

void PlayerInfoView::openCommunity() {
    // The address goes along with the message, and addButtons makes this button only where there
    // is one.
    SFGameSimulator::sendLocal(LocalMessage::OpenCommunity, DataConfig::shared()->getCommunity());
}

void PlayerInfoView::openHelp() {
    constexpr int kTopic = 1019;
    callHelpView(kTopic);
}

void PlayerInfoView::callHelpView(int topic) {
    constexpr int kFirstOfVip = 1020, kLastOfVip = 1029;
    // Both ends belong to the range: 1020 and 1029 go to the help on VIP, 1019, which openHelp
    // asks for, and 1030 to the general one.
    const bool isOfVip = topic >= kFirstOfVip && topic <= kLastOfVip;
    (isOfVip ? hooks::VipHelpList::open : hooks::HelpList::open)(topic);
}
