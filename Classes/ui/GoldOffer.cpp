#include "Classes/ui/GoldOffer.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/GuestQuestion.h"
#include "engine/scene/scheduler.h"

using namespace engine;

namespace {

Node* scene() {
    return scenes()->getCurrentScene();
}

} // namespace

GoldOffer::GoldOffer() {
    notify_.addObserver(LocalMessage::OfferGold, this, &GoldOffer::gotoVipShop, //
                        LocalMessage::OpenGoldShop, this, &GoldOffer::gotoVipShop1);
}

void GoldOffer::gotoVipShop() {
    poorWindow_ = CCWinForm::uppermost();
    scheduler().once(1, {this, &GoldOffer::gotoVipShopFromThere});
}

void GoldOffer::gotoVipShopFromThere() { // who has gone on to something else isn't held up
    if (poorWindow_ != CCWinForm::uppermost() || (shop_ && shop_->isShown())) return;
    if (!isGuest()) return gotoVipShop1();
    DialogueView* const question = guestQuestion();
    question->setAnswer(this, &GoldOffer::bindAccount);
    scene()->addChild(question, SceneOrder::OverWindows);
    shop_ = question;
}

// Whoever asks for the prices sees them, a guest too.
void GoldOffer::gotoVipShop1() {
    if (!shop_ || !shop_->isShown()) shop_ = ActiveOption::openOver("VipShopView", SceneOrder::OverWindows);
}

void GoldOffer::bindAccount() {
    shop_ = ActiveOption::openOver("AccountViewMgr", SceneOrder::OverWindows);
    scheduler().every(0.2f, {this, &GoldOffer::goOnToShop});
}

// Once his account is secured he still wants gold.
void GoldOffer::goOnToShop() {
    if (shop_ && shop_->isShown()) return;
    scheduler().stop({this, &GoldOffer::goOnToShop});
    if (!isGuest()) gotoVipShop1();
}
