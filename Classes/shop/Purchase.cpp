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
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"

using namespace engine;
using namespace ui;

namespace {

// What he had bought in all when he gave an order of which the store has said nothing yet. It may still bring
// that when the game has started again.
std::string orderKey() {
    return player()->settingKey("OPEN_ORDER_");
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

void Purchase::begin(const std::string& product) {
    if (product.empty() || isUnderWay_) return;
    if (settings().getInt(orderKey(), -1) != player()->getRechargeGold()) return order(product);
    DialogueView* const question = DialogueView::create();
    question->addMessage("VipShopView_OrderAgain");
    question->setAnswer(this, &Purchase::order, product);
    question->addButtons();
    ActiveOption::openOver(question, SceneOrder::OverWindows);
}

void Purchase::order(const std::string& product) {
    isUnderWay_ = true;
    settings().setInt(orderKey(), player()->getRechargeGold());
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
