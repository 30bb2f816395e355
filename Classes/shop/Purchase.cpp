/*
 * Takes one order at a time from the tap to its end. An order leaves its mark in the settings, the
 * recharged gold and the time, and while that mark holds the next begin asks the player first. It
 * ends when messages.paid arrives or when the waiting calls giveUp; both go through end, which
 * frees the way and tells the other views. The mark outlives giveUp, and hear removes it.
 */
#include "Classes/shop/Purchase.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"

#include <cstdlib>

using namespace engine;
using namespace ui;

namespace {

// What he had bought in all when he gave an order of which the store has said nothing yet. It may still bring
// that when the game has started again.
std::string orderKey() {
    return player()->settingKey("OPEN_ORDER_");
}

// Nobody tells that he has cancelled it, but by the next day it brings nothing any more.
std::string orderTimeKey() {
    return player()->settingKey("OPEN_ORDER_TIME_");
}

// Ordered at 500 in all, it stays open while the total is still 500; once 60 are credited, 560 no
// longer matches. The time counts in both directions, so a clock put back by days does not hold it
// open.
bool isOrderOpen() {
    constexpr int kDay = 24 * 3600;
    return settings().getInt(orderKey(), -1) == player()->getRechargeGold() &&
           std::abs(int(clock::seconds()) - settings().getInt(orderTimeKey())) < kDay;
}

} // namespace

Node* priceTag(const PayChannel& product) {
    const std::string price = store::getPrice(product.getAbout());
    if (store::isFree(price)) return label("VipShopView_Free", {.size = "size12", .colour = "gold"});
    return line({picture("icon_dolor.png"), BitmapLabel::create(price, "txt_9.fnt")}, 4);
}

Purchase::Purchase() {
    notify_.addObserver(messages.paid, this, &Purchase::hear);
}

// isUnderWay_ stays false while the question is open, so declining leaves nothing to undo.
void Purchase::begin(const std::string& product) {
    if (product.empty() || isUnderWay_) return;
    if (!isOrderOpen()) return order(product);
    DialogueView* const question = DialogueView::create();
    question->addMessage("VipShopView_OrderAgain");
    question->setAnswer(this, &Purchase::order, product);
    question->addButtons();
    ActiveOption::openOver(question, SceneOrder::OverWindows);
}

void Purchase::order(const std::string& product) {
    // The mark is written before the store is called, so it is there even if the game ends
    // meanwhile.
    isUnderWay_ = true;
    settings().setInt(orderKey(), player()->getRechargeGold());
    settings().setInt(orderTimeKey(), int(clock::seconds()));
    LoadingMgr::shared()->waitAppStore(text("VipShopView_Wait"), {this, &Purchase::giveUp});
    PlatFormBase::callVoidMethod("handelBuyProduct", "(Ljava/lang/String;)V", product);
}

void Purchase::hear() {
    settings().remove(orderKey());
    end();
}

void Purchase::end() {
    isUnderWay_ = false;
    LoadingMgr::shared()->recvAppStore();
    SFGameSimulator::sendLocal(LocalMessage::PurchaseEnded);
}

void Purchase::giveUp() {
    FlyWordView::showFlyWord("VipShopView_NoAnswer");
    end();
}
