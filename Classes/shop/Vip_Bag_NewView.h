// The VIP window: how far the player's gold has carried him, and a page for the gift bag of each VIP level.
// The bags of the levels that he has reached are his, once each; he may tell everybody about it.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/shop/VipBagProgressCell.h"
#include "Classes/shop/VipSliderView.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/SFCheckBox.h"
#include "rules/Messages.h"

class Vip_Bag_NewView : public CCWinForm {
public:
    static Vip_Bag_NewView* create() { return engine::make<Vip_Bag_NewView>(); }
    bool init() override;

private:
    void addGround();
    void addButtons();

    // The pages.
    void PreVip() { pages_->turn(-1); }
    void NextVip() { pages_->turn(1); }
    void showPage();
    void refreshShow_VipView(); // he has more gold, or a higher level

    // The bags.
    void getVipInfo();
    void vipinfoResp(SFActionEvent* event);
    bool isWaiting(int level) const;
    void receveGift();
    void getchargegiftResp(SFActionEvent* event);
    void showReceveBtn();
    void markBags();

    void gotoRecharge();

    engine::Ref<VipBagProgressCell> progress_;
    engine::Ref<VipSliderView> pages_;
    engine::Ref<SFMenuItemImage> previous_, next_, help_, receive_, recharge_, moreGold_;
    engine::Ref<SFCheckBox> announce_;
    engine::Ref<engine::Node> invitation_; // for who has no VIP level yet
    std::vector<std::string> waiting_;     // "true" where a level's bag waits, from VIP 1 on
    Answer bag_{messages.claimVipBag};
    ViewNotify notify_;
};
