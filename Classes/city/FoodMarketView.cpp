/*
 * Shows the food market as three rows, each with a slider and a button, and sends the player's
 * orders to the server. Entering asks for the market; the answer, like a change in the watched
 * values of the player, runs updateTopLayer, which also renews the limits of the sliders. Moving a
 * slider runs sliderListener, which works out both sides of the trade from the model's price. A
 * button notes the expected gain in its row and sends the order, and finish shows that gain or the
 * reason for a refusal. Trade is the index into both kTrades and rows_.
 */
#include "Classes/city/FoodMarketView.h"

#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Purse.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/SFSpacer.h"
#include "Classes/ui/Scenery.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "rules/TradeRules.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(FoodMarketView);

namespace {

constexpr Style kCaption{.font = "font2", .size = "size2", .colour = "yellow_1"}, kValue{.size = "size2"};
constexpr float kLeft = 50;

struct TradeInfo {
    RequestId request;
    const char *given, *gained, *button;
    ButtonLook look;
    Reward::Kind reward;
    const char *poor, *full; // why it may fail
};
// The order must be that of Trade, because kTrades[trade] picks the entry: black market, selling,
// buying. An entry in another place would send the wrong request for a button.
constexpr TradeInfo kTrades[] = {
    {messages.buyFoodSecretly, "FoodMarketView_SilverCoins", "FoodMarketView_GetForage",
     "FoodMarketView_BlackMarket", kBlueButton, Reward::Food, "Common_SilverNotEnough",
     "FoodMarketView_FoodReachLimitToBuy"},
    {messages.sellFood, "FoodMarketView_SellForage", "FoodMarketView_GetSilverCoins",
     "FoodMarketView_SellForage", kRedButton, Reward::Silver, "FoodMarketView_ForageInadequate",
     "FoodMarketView_FoodReachLimitToSell"},
    {messages.buyFood, "FoodMarketView_SilverCoins", "FoodMarketView_GetForage", "FoodMarketView_BuyForage",
     kRedButton, Reward::Food, "Common_SilverNotEnough", "FoodMarketView_FoodReachLimitToBuy"},
};

double price() {
    return gameWorld()->getModelFoodMarket()->getcurrentPrice();
}

// The fraction of the slider is cut off, not rounded: at 3.9 it stands for 3 units. The shown
// amounts and the order both go through here and so agree.
int foodOf(const SFSlider* slider) {
    return int(slider->getValue()) * trade::kFoodUnit;
}

void show(Label* label, int number) {
    label->setString(grouped(number));
}

} // namespace

bool FoodMarketView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_food.webp"));
    initTopLayer();
    for (const Trade trade : {BlackMarket, Sell, Buy}) initSlide(trade);
    notify_.addObserver(messages.foodMarket, this, &FoodMarketView::updateTopLayer);
    notify_.addObserver(messages.buyFood, this, &FoodMarketView::receive_food_buy_resp);
    notify_.addObserver(messages.sellFood, this, &FoodMarketView::receive_food_sell_resp);
    notify_.addObserver(messages.buyFoodSecretly, this, &FoodMarketView::receive_black_buy_resp);
    notify_.attention(".playerInfo.fd", this, &FoodMarketView::updateTopLayer);
    notify_.attention(".playerInfo.fdm", this, &FoodMarketView::updateTopLayer);
    // Shows what the model already holds, without waiting for the answer to onEnter's request. It
    // writes to the labels and rows, so it must come after both have been made.
    updateTopLayer();
    return true;
}

void FoodMarketView::onEnter() {
    Layer::onEnter();
    SFGameSimulator::shared()->sendActionRequest(messages.foodMarket);
    hooks::GuideMgr::triggerGuideEvent(lesson::FoodMarketOpened);
}

// --- what it shows

void FoodMarketView::initTopLayer() {
    price_ = label("", {.size = "size2", .colour = "gold"});
    arrow_ = picture("arrow_asc.png");
    trend_ = label("FoodMarketView_Rise", {.font = "font2", .size = "size2", .colour = "color7"});
    food_ = label("", kValue);
    foodMax_ = label("", kValue);
    traded_ = label("", {.size = "size2", .colour = "color4"});
    tradedMax_ = label("", kValue);

    add(this,
        line({label("FoodMarketView_FoodPrices", kCaption), price_, arrow_, trend_,
              SFSpacer::horizontalSpacer(10), label("FoodMarketView_ChangeHalfHour", kValue)},
             10),
        {kLeft, 540});
    add(this,
        line(
            {label("FoodMarketView_Food", kCaption), line({food_, foodMax_}), SFSpacer::horizontalSpacer(10),
             label("FoodMarketView_TodayTradingNum", kCaption), line({traded_, tradedMax_}),
             SFSpacer::horizontalSpacer(10),
             label(text("FoodMarketView_MarketTradingReflashBy5", ServerConfigInfo::serverData.getTimeZone()),
                   kValue)},
            10),
        {kLeft, 500});
    add(this, label("FoodMarketView_BlackMarketNoLimit", kValue), startingAt(kLeft, 56));
    add(this, Purse::create(Purse::Beside), Purse::kInTitleBar);
}

void FoodMarketView::initSlide(Trade trade) {
    constexpr float kHeight = 128, kBottom = 86, kPicture = 84, kSlider = 190, kLength = 460, kSecond = 420;
    const TradeInfo& info = kTrades[trade];
    Row& row = rows_[trade];
    row.highest = label(trade::kFoodUnit, kValue);
    row.given = label(0, kValue);
    row.gained = label(0, kValue);
    row.slider = SFSlider::sliderFromFiles("set_slider_b.png", "set_slider_p.png", "food_select.png");
    row.slider->setContentSize({kLength, 40});
    row.slider->setMaximumValue(1);
    row.slider->addTargetWithActionForControlEvents({this, &FoodMarketView::sliderListener, trade},
                                                    SFControl::ValueChanged);

    row.button = button(info.look, info.button, {this, &FoodMarketView::buttonCallBack, trade});
    Node* node = add(this, Node::create(), {0, kBottom + kHeight * float(trade)});
    // The caption for selling is the same text as on its button, so the colon is added here and
    // not in the text.
    const std::string given = text(info.given) + (trade == Sell ? ":" : "");
    add(node, {
                  {rowGround({900, kHeight - 6}, trade), {480, kHeight / 2}},
                  {picture(formatString("trade_%d.png", trade)), {kPicture, kHeight / 2}},
                  {label(trade::kFoodUnit, kValue), {.at = {kSlider - 16, 84}, .anchor = MiddleRight}},
                  {row.slider, {.at = {kSlider, 84}, .anchor = MiddleLeft}},
                  {row.highest, startingAt(kSlider + kLength + 14, 84)},
                  {line({label(given, kCaption), row.given}, 10), {kSlider, 36}},
                  {line({label(info.gained, kCaption), row.gained}, 10), {kSecond, 36}},
                  {row.button, {826, 64}},
              });
}

void FoodMarketView::updateTopLayer() {
    constexpr double kHighest = 2, kLowest = 0.5; // where it always turns
    const ModelFoodMarket* market = gameWorld()->getModelFoodMarket();
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    // The bounds win over the market's trend: at 2 the price is shown as falling even with a
    // rising trend, at 0.5 as rising even with a falling one. At 1.2 the trend alone decides.
    const bool isRising = price() < kHighest && (market->getpriceTrend() || price() <= kLowest);
    if (const std::string now = convertToString(price()); price_->getString() != now) {
        touches().surprise(this); // he agrees only to what he has read
        price_->setString(now);
    }
    price_->setColor(SFFontManager::shared()->getFontColor(isRising ? "gold" : "color_green1"));
    arrow_->setPicture(isRising ? "arrow_asc.png" : "arrow_des.png");
    trend_->setString(text(isRising ? "FoodMarketView_Rise" : "FoodMarketView_Decline"));

    show(food_, player->getFood());
    foodMax_->setString("/" + grouped(player->getFoodMax()));
    // gettradingVolume is what is left of today's amount, not what was used: with 300 left of
    // 1000, the label reads 700/1000.
    show(traded_, market->gettradingVolumeMax() - market->gettradingVolume());
    tradedMax_->setString("/" + grouped(market->gettradingVolumeMax()));
    updateSliderLayer();
}

void FoodMarketView::updateSliderLayer() {
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    const int food = player->getFood(), room = player->getFoodMax() - food;
    const int left = gameWorld()->getModelFoodMarket()->gettradingVolume();
    // One limit for each Trade, in its order. The black market is bound only by the room for food,
    // the other two also by what the market still trades. With food 4200 of 5000 and 500 left they
    // are 800, 500 and 500.
    const int most[] = {room, std::min(food, left), std::min(room, left)};
    for (const Trade trade : {BlackMarket, Sell, Buy}) {
        const int kept = trade == Sell && food < left ? 1 : 0; // a player keeps his last hundred
        setLook(rows_[trade].button, kTrades[trade].look, most[trade] >= trade::kFoodUnit);
        show(rows_[trade].highest, std::max(trade::kFoodUnit, most[trade]));
        // Whole units only, and at least 1 even when room is 0 or negative; the button's look
        // tells that case. With 750 food, 2000 left and units of a hundred, 7 units less the kept
        // one let him sell 600.
        rows_[trade].slider->setMaximumValue(float(std::max(1, most[trade] / trade::kFoodUnit - kept)));
    }
}

// What the player receives: silver at the current price for a sale, the food itself for a
// purchase. The label and the noted order both use it, so they are reckoned the same way.
int FoodMarketView::getGain(Trade trade) const {
    const int food = foodOf(rows_[trade].slider);
    return trade == Sell ? toInt(double(trade::getFoodYield(food, price()))) : food;
}

void FoodMarketView::sliderListener(Trade trade) {
    const int food = foodOf(rows_[trade].slider);
    show(rows_[trade].gained, getGain(trade));
    if (trade == Sell) {
        show(rows_[trade].given, food);
    } else {
        const int cost = toInt(double(trade::getFoodCost(food, price(), trade == BlackMarket)));
        // Too little silver only turns the cost red; the order can still be sent, and CannotPay
        // then brings the refusal in finish.
        const bool isPoor = cost > gameWorld()->getModelPlayerInfo()->getSilver();
        show(rows_[trade].given, cost);
        rows_[trade].given->setColor(SFFontManager::shared()->getFontColor(isPoor ? "red_1" : "yellow_2"));
    }
}

// --- trade

void FoodMarketView::buttonCallBack(Trade trade) {
    if (price() <= 0) return; // not known yet
    Row& row = rows_[trade];
    // Noted now, because by the time the answer comes the slider may have been moved or the price
    // changed.
    row.ordered = getGain(trade);
    SFGameSimulator::shared()->sendActionRequest(kTrades[trade].request, foodOf(row.slider), price());
}

void FoodMarketView::finish(Trade trade, const SFActionEvent* event) {
    using enum answers::TradeFood;
    const TradeInfo& info = kTrades[trade];
    const auto answer = answers::TradeFood(event->getStatus());
    // NoRoom after a sale concerns silver and has a refusal of its own, so it must be taken out
    // before the general list below, which also holds NoRoom.
    if (answer == NoRoom && info.reward == Reward::Silver) {
        refuseForRoom(info.full);
    } else if (answer == Done) {
        FlyWordView::playScoreAnimation({{info.reward, rows_[trade].ordered}});
    } else {
        showRefusal(answer, {{Changed, "FoodMarketView_PricChanged"},
                             {NoneLeft, "FoodMarketView_TtradingFull"},
                             {CannotPay, info.poor},
                             {NoRoom, info.full}});
    }
    // Done or refused, all three sliders go back to one unit.
    for (const Row& row : rows_) row.slider->setValue(1);
}
