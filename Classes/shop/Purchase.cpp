#include "Classes/shop/Purchase.h"

#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/FlyWordView.h"

Purchase::Purchase() {
    notify_.addObserver(messages.paid, this, &Purchase::end);
}

void Purchase::begin(const std::string& product) {
    if (product.empty() || isUnderWay_) return;
    isUnderWay_ = true;
    LoadingMgr::shared()->waitAppStore(text("VipShopView_Wait"), {this, &Purchase::giveUp});
    PlatFormBase::callVoidMethod("handelBuyProduct", "(Ljava/lang/String;)V", product);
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
