#include "Classes/shop/Purchase.h"

#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/scene/scheduler.h"

using engine::scheduler;

Purchase::Purchase() {
    notify_.addObserver(115, this, &Purchase::end);
}

void Purchase::begin(const std::string& product) {
    constexpr float kUnnoticed = 1; // second
    if (product.empty()) return;
    payment_.ask({this, &Purchase::giveUp},
                 [&] { PlatFormBase::callVoidMethod("handelBuyProduct", "(Ljava/lang/String;)V", product); });
    scheduler().once(kUnnoticed, {this, &Purchase::tellWait});
}

void Purchase::tellWait() {
    if (isUnderWay()) FlyWordView::showFlyWord("VipShopView_Wait");
}

void Purchase::end() {
    SFGameSimulator::sendLocal(LocalMessage::PurchaseEnded);
}

void Purchase::giveUp() {
    FlyWordView::showFlyWord("VipShopView_NoAnswer");
    end();
}
