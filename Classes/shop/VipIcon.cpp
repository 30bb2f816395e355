/*
 * Shows one button with two looks, plain or gift, and a picture behind it for the gift. The first
 * look comes from the player's model; later ones come with the local ShowVipBag message, whose
 * status 1 means that a bag waits. A tap opens the VIP window.
 */
#include "Classes/shop/VipIcon.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Layout.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(VipIcon);

namespace {
constexpr ButtonLook kPlain{"vip_recharge.webp", "vip_recharge2.webp"}, kGift{"vipNormal.webp"};
} // namespace

bool VipIcon::init() {
    if (!Layer::init()) return false;
    button_ = button(kPlain, {this, &VipIcon::clickVipIcon});
    const Size size = button_->getContentSize();
    setContentSize(size);
    const Place middle{.at = {size.width / 2, size.height / 2}};
    // Added before the button, at the same place, so that it is drawn behind it.
    marker_ = add(this, picture("vipNormal.webp"), middle);
    add(this, button_.get(), middle);
    notify_.addObserver(LocalMessage::ShowVipBag, this, &VipIcon::receiveVipGiftResponse);
    show(gameWorld()->getModelPlayerInfo()->gethasGift());
    return true;
}

void VipIcon::receiveVipGiftResponse(SFActionEvent* event) {
    show(event->getStatus() == 1);
}

void VipIcon::show(bool hasGift) {
    setLook(button_, hasGift ? kGift : kPlain);
    marker_->setVisible(hasGift);
}

void VipIcon::clickVipIcon() {
    ActiveOption::openOver("Vip_Bag_NewView", SceneOrder::OverWindows);
}
