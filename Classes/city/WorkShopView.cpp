/*
 * Shows the workshop and turns taps into requests to produce and to sell. onEnter asks the server
 * for the state of the shop, and the observers set in init redraw the parts that an answer
 * mentions. A tap on a ware, a finger that stays on it and the routine behind the make-all button
 * all produce through the same message, so their answers meet in receiveWorkShopGiveResponse.
 * Requests name the hot ware, and sales the price level too; the server may answer that these have
 * changed.
 */
#include "Classes/city/WorkShopView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Repeat.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/SFSwallowsTouchesLayer.h"
#include "Classes/ui/Scenery.h"
#include "engine/actions/action.h"
#include "rules/Messages.h"
#include "rules/TradeRules.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(WorkShopView);

namespace {

constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};
constexpr float kLeft = 50;

ModelWorkShop* shop() {
    return gameWorld()->getModelWorkShop();
}

int playerGold() {
    return gameWorld()->getModelPlayerInfo()->getGold();
}

int64_t stock() {
    int64_t all = 0;
    for (const ModelWare& ware : shop()->getWareList()) all += ware.getRepertoryNum();
    return all;
}

// As it is shown, and as the server wants to hear it.
double shownPriceLevel() {
    // A level of 1.2367 becomes 1.24, with the two decimals that updateWuJiaInfo prints.
    return std::round(shop()->getPriceLevel() * 100) / 100;
}

} // namespace

bool WorkShopView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_workshop.webp"));
    shop(); // hears the answers from now on
    initTopLayer();
    // The cells stand 216 apart, at 71, 287, 503 and 719, and stay hidden until updateWareListInfo
    // has wares for them.
    for (size_t i = 0; i < std::size(cells_); ++i) {
        cells_[i] = add(this, WareCell::getWareCell({this, &WorkShopView::clickWareImage, i}),
                        {71 + 216 * float(i), 160});
        cells_[i]->setVisible(false);
    }
    initBottomLayer();
    notify_.addObserver(messages.workshop, this, &WorkShopView::updateWorkShopView);
    notify_.addObserver(messages.produce, this, &WorkShopView::receiveWorkShopGiveResponse);
    notify_.addObserver(messages.sellWares, this, &WorkShopView::receiveWorkShopSellResponse);
    notify_.addObserver(messages.waresSold, this, &WorkShopView::receiveWorkShopEmptyResponse);
    for (const char* purse : {".playerInfo.gl", ".playerInfo.rg", ".playerInfo.sl"})
        notify_.attention(purse, this, &WorkShopView::updatePurse);
    // Behind this screen's own observers: its end tells of the last answer, too.
    routine_ = Routine::create({messages.produce}, int(answers::Produce::DoneAtBest));
    addChild(routine_.get());
    return true;
}

void WorkShopView::onEnter() {
    Layer::onEnter();
    // With each visit the notice about used up free productions may come once more, and the
    // surcharge starts unticked. updateRepeating depends on that tick and so comes after it.
    isNoticeDue_ = true;
    surcharge_->setIsSelected(false);
    updateRepeating();
    updatePurse();
    // The observers drop most answers while the screen is not running, so the state is asked for
    // again at each entry.
    SFGameSimulator::shared()->sendActionRequest(messages.workshop);
    hooks::GuideMgr::triggerGuideEvent(lesson::WorkshopOpened);
}

// --- what it shows

void WorkShopView::initTopLayer() {
    freeCaption_ = label("WorkShopView_FreeProductTimes", kCaption);
    free_ = label("");
    freeSuffix_ = label("");
    hot_ = label("", {.colour = "gold"});
    gold_ = label("");
    silver_ = label("");
    surcharge_ = SFCheckBox::checkBox(text("WorkShopView_RaiseCritBy2Gold", trade::kLuckPrice));
    surcharge_->setClickCallBack({this, &WorkShopView::updateRepeating});

    add(this,
        table({.columns = {0, 510}, .row = 46},
              {{line({freeCaption_, line({free_, freeSuffix_})}, 8),
                line({label("WorkShopView_Gold", kCaption), gold_, Node::create(),
                      label("WorkShopView_Silver", kCaption), silver_},
                     8)},
               {line({label("WorkShopView_HotSell", kCaption), hot_, label("WorkShopView_SellScale")}, 8),
                surcharge_}}),
        {kLeft, 561});
    makeAll_ =
        add(this, button(kRedButton, "WorkShopView_MakeAll", {this, &WorkShopView::makeAll}), {420, 538});
    makeAll_->setScale(0.8f);
}

void WorkShopView::initBottomLayer() {
    stock_ = label("");
    capacity_ = label("");
    price_ = label("");
    trend_ = picture("arrow_asc.png");
    add(this, line({label("WorkShopView_Stock", kCaption), line({stock_, capacity_})}, 8), {kLeft, 78});
    verdict_ = label("", {.size = "size2"});
    add(this, line({label("WorkShopView_Price", kCaption), price_, trend_, verdict_}, 8), {260, 78});
    export_ =
        add(this,
            button(kRedButton, "WorkShopView_ExportedToOverseas", {this, &WorkShopView::clickSellSeaButton}),
            {645, 78});
    add(this, button(kRedButton, "WorkShopView_SellingGoods", {this, &WorkShopView::clickSellButton}),
        {825, 78});
}

// Redraws by the keys found in the news; a part whose key is missing stays as it was. hid and pl
// refresh the ware cells as well, because the hot ware and the price level enter into each price
// there.
void WorkShopView::updateWorkShopView(SFActionEvent* event) {
    if (!isRunning() || shop()->isNew()) return;
    const Json::Value& news = event->getArgument(0);
    const auto tells = [&](const char* key) { return !json::member(news, key).isNull(); };
    if (tells("ft")) {
        updateFreeTimesInfo();
        updateKuCunInfo();
    }
    if (tells("hid")) hot_->setString(WorkShopConstant::getWaresNameByWaresId(shop()->getHotId()));
    if (tells("wl") || tells("hid") || tells("pl") || tells("alv")) updateWareListInfo();
    if (tells("pl")) updateWuJiaInfo();
    // Comes after the cells have been filled, since the orders for a held finger take the ware's
    // id from them.
    updateRepeating();
}

// While free productions are left it shows their number, such as 3/10. After that the same labels
// show the gold price of the next production, found by how many were paid for already.
void WorkShopView::updateFreeTimesInfo() {
    const bool isFree = shop()->getFreeTimes() > 0;
    const int price = WorkShopConstant::shared()->getWaresGoldByUseGoldNum(shop()->getUseGoldNum());
    freeCaption_->setString(
        text(isFree ? "WorkShopView_FreeProductTimes" : "WorkShopView_EnforceProduceInvest"));
    free_->setString(grouped(isFree ? shop()->getFreeTimes() : price));
    free_->setColor(SFFontManager::shared()->getFontColor(isFree ? "yellow_2" : "color3"));
    freeSuffix_->setString(isFree ? "/10" : text("Common_GoldCoin"));
}

void WorkShopView::updateKuCunInfo() {
    stock_->setString(grouped(stock()));
    capacity_->setString("/" + grouped(trade::getRoom(shop()->getWorkShopLevel())));
}

void WorkShopView::updateWuJiaInfo() {
    price_->setString(formatString("%.2f", shop()->getPriceLevel()));
    trend_->setPicture(shop()->getPriceTrend() ? "arrow_asc.png" : "arrow_des.png");
    // Exactly 1 still counts as a good price.
    const bool isGood = shop()->getPriceLevel() >= 1; // about which it goes up and down
    verdict_->setString(text(isGood ? "WorkShopView_GoodPrice" : "WorkShopView_LowPrice"));
    verdict_->setColor(SFFontManager::shared()->getFontColor(isGood ? "color_green1" : "color2"));
}

// Fills the cells from the left without gaps: a ware with an unknown id is skipped and takes no
// cell. The place of a cell therefore does not tell its ware, which has to be asked with getWare.
// Cells left over are hidden, and clickSellButton relies on that.
void WorkShopView::updateWareListInfo() {
    size_t shown = 0;
    for (const ModelWare& ware : shop()->getWareList()) {
        if (shown == std::size(cells_)) break;
        if (WorkShopConstant::isWare(ware.getId())) cells_[shown++]->updateWareCell(ware);
    }
    for (size_t i = 0; i < std::size(cells_); ++i) cells_[i]->setVisible(i < shown);
}

// Runs at each entry and whenever one of the watched player values changes. The overseas button
// belongs here because it depends on the VIP level.
void WorkShopView::updatePurse() {
    export_->setVisible(gameWorld()->getModelPlayerInfo()->getVipLevel() >= trade::kPassageVipLevel);
    gold_->setString(grouped(playerGold()));
    silver_->setString(grouped(gameWorld()->getModelPlayerInfo()->getSilver()));
}

// As long as they are free, a finger that stays makes one after the other.
void WorkShopView::updateRepeating() {
    // The surcharge ends the free ride even while free productions are left: make-all disappears
    // and the cells get an empty order. An order holds the id of its ware, so it must be renewed
    // when a cell shows another one.
    const bool isFree = shop()->getFreeTimes() > 0 && !surcharge_->getIsSelected();
    makeAll_->setVisible(isFree);
    constexpr int kDoneAtBest = int(answers::Produce::DoneAtBest);
    for (const Ref<WareCell>& cell : cells_)
        repeat(cell->getButton(), isFree ? Order{messages.produce, cell->getWare(), kDoneAtBest} : Order());
}

// --- producing

void WorkShopView::makeAll() {
    const auto& wares = shop()->getWareList();
    // An empty list has no greatest element to take an id from, and a second run must not reset
    // made_ while the first is still counting.
    if (wares.empty() || routine_->isBusy()) return;
    const auto worth = [](const ModelWare& ware) {
        return WareCell::getPrice(ware, 1, shop()->getPriceLevel());
    };
    // Compares the price of a single piece, so the size of the stock has no influence. Of equally
    // dear wares the first in the list wins.
    const int ware = std::ranges::max_element(wares, {}, worth)->getId();
    // receiveWorkShopGiveResponse adds the pieces of each answer to this sum while the routine is
    // busy; the closing call tells the total.
    made_ = 0;
    // One beyond the free ones would cost gold: he has agreed to as many as were free when he tapped,
    // whenever the shop hears of those that are gone.
    routine_->begin(
        [ware, left = shop()->getFreeTimes()]() mutable {
            // With 3 free at the tap, left is 3, 2 and 1 for three requests, and the fourth call
            // finds 0 and stops. If the shop knows of fewer, its own count stops the run earlier.
            if (left-- < 1 || shop()->getFreeTimes() < 1) return false;
            SFGameSimulator::shared()->sendActionRequest(messages.produce, ware, false, shop()->getHotId());
            return true;
        },
        [this, ware] {
            if (made_ > 0)
                FlyWordView::showFlyWord(
                    text("WorkShopView_Made", made_, WorkShopConstant::getWaresNameByWaresId(ware)));
        });
}

void WorkShopView::clickWareImage(size_t cell) {
    // A tap by hand takes over from a run of make-all, which would otherwise go on using the free
    // productions.
    routine_->end();
    const int paid = shop()->getUseGoldNum();
    const bool isLucky = surcharge_->getIsSelected();
    const bool isFree = shop()->getFreeTimes() > 0;
    const int price =
        WorkShopConstant::shared()->getWaresGoldByUseGoldNum(paid) + (isLucky ? trade::kLuckPrice : 0);
    // Gold is compared here only when nothing is free. With a free production and the surcharge
    // ticked the request goes out unchecked, and a lack of gold is dealt with in the answer.
    if (!isFree && playerGold() < price) return refuseForGold("WorkShopView_GoldNotGnough");
    // A count of 0 means that the next production would be the first for gold. That tap brings the
    // notice and sends nothing; the flag is cleared before, so the next tap produces.
    if (!isFree && paid == 0 && isNoticeDue_) {
        isNoticeDue_ = false;
        DialogueView* notice = DialogueView::create();
        notice->addMessage("WorkShopView_FreeTimeUseOut");
        notice->addButtonClose();
        notice->addButtonConfirm();
        return addChild(notice, 10);
    }
    SFGameSimulator::shared()->sendActionRequest(messages.produce, cells_[cell]->getWare(), isLucky,
                                                 shop()->getHotId());
}

void WorkShopView::receiveWorkShopGiveResponse(SFActionEvent* event) {
    using enum answers::Produce;
    const auto answer = event->getAnswer(messages.produce);
    const bool isDone = answer == Done || answer == DoneAtBest;
    const int amount = json::integer(event->getArgument(1));
    // Comes before the test of isRunning, so pieces made by the routine are counted even when the
    // screen is not running. They get no animation of their own.
    if (isDone && routine_->isBusy()) return void(made_ += amount); // told at its end
    if (!isRunning()) return;
    if (isDone) playWorkAnimation(amount);
    // DoneAtBest goes on from here: its pieces have been shown like those of Done, but the player
    // is also told that the quality has reached its limit.
    if (answer == Done) return;
    // Illegal has no text of its own below. With the surcharge ticked and a purse smaller than its
    // price, it is taken for a lack of gold.
    const bool lacksLuck = surcharge_->getIsSelected() && playerGold() < trade::kLuckPrice;
    if (answer == Illegal && lacksLuck) return refuseForGold("WorkShopView_GoldNotGnough");
    showRefusal(answer, {{Changed, "WorkShopView_HotSellChanged"},
                         {NoRoom, "WorkShopView_StockLimit"},
                         {DoneAtBest, "WorkShopView_QualityLimit"}});
}

// Nothing can be tapped until it has ended, but a finger that stays goes on: he sees less of each.
void WorkShopView::playWorkAnimation(int amount) {
    // Kept in a member for playChanliangCallBack, which runs after the frames and takes no
    // argument.
    produced_ = amount;
    const bool isHurried = work_;
    Animation* frames = Animation::create(0.1f);
    // Normally two strikes of two pictures and then the result, five frames in all. If an earlier
    // production is still on view, the loop starts at 2, adds no strikes and leaves the result
    // alone.
    for (int strike = isHurried ? 2 : 0; strike < 2; ++strike) {
        for (const char* name : {"workshop_give_anim1.png", "workshop_give_anim2.png"}) frames->add(name);
    }
    frames->add(formatString("workshop_give_anim3_%d.png", amount));

    // The earlier node has to go before work_ is overwritten, or nothing here could reach it any
    // more to remove it.
    if (work_) work_->removeFromParent();
    work_ = add(this, Node::create(), {.at = adapterGetWindowCenter(), .z = 20});
    // The layer that swallows touches hangs on work_ and so disappears with it at the end.
    if (!isHeld(messages.produce)) add(work_, SFSwallowsTouchesLayer::create());
    Sprite* worker = add(work_, picture("workshop_give_anim1.png"));
    worker->runAction(
        act::sequence(act::animate(frames), act::call({this, &WorkShopView::playChanliangCallBack})));
}

// Second part of the animation: the number of pieces rises by 170 within a second, then
// playAnimationCallBack clears up.
void WorkShopView::playChanliangCallBack() {
    Sprite* amount = add(work_, picture(formatString("font_workshop_give%d.png", produced_)));
    amount->runAction(
        act::sequence(act::moveBy(1, {0, 170}), act::call({this, &WorkShopView::playAnimationCallBack})));
}

void WorkShopView::playAnimationCallBack() {
    work_->removeFromParent();
    // playWorkAnimation takes a work_ that is set for a production still on view, so it must be
    // null again here.
    work_ = nullptr;
}

// --- selling

void WorkShopView::clickSellButton() {
    if (stock() == 0) return FlyWordView::showFlyWord("WorkShopView_NoGoods");
    int64_t total = 0;
    // Hidden cells may still hold the figure of an earlier ware and are left out.
    for (const Ref<WareCell>& cell : cells_) total += cell->isVisible() ? cell->getSell() : 0;
    // Hot ware and price level are taken when the question is put, so the request names the terms
    // the player has read and agreed to, even if news arrives in between.
    DialogueView::ask(this,
                      text("WorkShopView_CurrentPrice") + convertToString(shownPriceLevel()) +
                          text("WorkShopView_SellAllAndReceive") + grouped(total) +
                          text("WorkShopView_ComfirmSellBySilver"),
                      &WorkShopView::clickNormalSellEnterButton, shop()->getHotId(), shownPriceLevel());
}

void WorkShopView::clickNormalSellEnterButton(int hotWare, double priceLevel) {
    SFGameSimulator::shared()->sendActionRequest(messages.sellWares, hotWare, priceLevel, false);
}

void WorkShopView::clickSellSeaButton() {
    if (stock() == 0) return FlyWordView::showFlyWord("WorkShopView_NoGoods");
    int64_t total = 0;
    // The cells hold prices at the home level and are of no use here; each ware is reckoned anew
    // at kForeignLevel.
    for (const ModelWare& ware : shop()->getWareList())
        total += WareCell::getPrice(ware, trade::kForeignLevel);
    DialogueView::ask(this,
                      text("WorkShopView_OverseasTips") + grouped(total) +
                          text("WorkShopView_ComfirmSellBy20Gold", trade::kPassagePrice),
                      &WorkShopView::clickSellSeaEnterButton, shop()->getHotId(), shop()->getPriceLevel());
}

void WorkShopView::clickSellSeaEnterButton(int hotWare, double priceLevel) {
    // Looks at the purse after the confirmation, as gold may have been spent while the question
    // was open.
    if (playerGold() < trade::kPassagePrice) return refuseForGold("WorkShopView_GoldNotGnough");
    SFGameSimulator::shared()->sendActionRequest(messages.sellWares, hotWare, priceLevel, true);
}

void WorkShopView::receiveWorkShopSellResponse(SFActionEvent* event) {
    using enum answers::SellWares;
    if (!isRunning()) return;
    const auto answer = event->getAnswer(messages.sellWares);
    const int detail = json::integer(event->getArgument(1)); // the silver, or the ware
    if (answer == Done) return FlyWordView::playScoreAnimation({{Reward::Silver, detail}});
    // NothingToSell is kept apart because its detail is a ware's id, which the message below turns
    // into a name.
    if (answer != NothingToSell) return showRefusal(answer, {{Changed, "FoodMarketView_PricChanged"}});
    FlyWordView::showFlyWord(text("WorkShopView_No") + WorkShopConstant::getWaresNameByWaresId(detail) +
                             text("WorkShopView_CanSell"));
}

// Tells of a sale that the player did not start, with the silver it brought. A status other than 0
// passes in silence.
void WorkShopView::receiveWorkShopEmptyResponse(SFActionEvent* event) {
    if (!isRunning() || event->getStatus() != 0) return;
    DialogueView* notice = DialogueView::create();
    notice->addMessage(text("WorkShopView_AutoSellAt5", ServerConfigInfo::serverData.getTimeZone()) + " +" +
                       grouped(json::integer(event->getArgument(1))) + text("Common_SilverCoin"));
    notice->addButtonClose();
    notice->addButtonConfirm();
    // Lies above the notice at 10 and the animation at 20.
    addChild(notice, 1000);
}
