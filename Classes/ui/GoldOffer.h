// Sells gold, wherever in the game the player lacks it: opens the shop over what he looks at, and asks a
// guest before to secure his account. Screens ask for it by a message: LocalMessage::OfferGold after a word
// about what he lacks, as Refusal.h does, or OpenGoldShop.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CCWinForm.h"

class GoldOffer : public engine::Object {
public:
    GoldOffer();

private:
    void gotoVipShop(); // gives him time to read what he lacks
    void gotoVipShopFromThere();
    void gotoVipShop1(); // at once
    void bindAccount();
    void goOnToShop();

    engine::Weak<CCWinForm> poorWindow_; // in which he has read that he lacks gold
    engine::Weak<engine::Node> shop_;    // or what stands before it
    ViewNotify notify_;
};
