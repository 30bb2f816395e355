// The pages of the VIP window, one for each VIP level: turned by a finger that drags them, or by the window's
// arrows. A finger turns them from the player's own level on, the arrows from VIP 1.
//
//     pages_ = add(this, VipSliderView::create({this, &Vip_Bag_NewView::showPage}), {.from = Centre});
//     pages_->turn(1);
#pragma once

#include "Classes/shop/VipRewardPage.h"
#include "rules/StoreRules.h"

class VipSliderView : public engine::Node {
public:
    static constexpr int kLast = store::kVipLevels;

    // Begins with the player's own level. Called when another page has come.
    static VipSliderView* create(const engine::Callback& turned) {
        return engine::make<VipSliderView>(turned);
    }
    bool init(const engine::Callback& turned);

    int getcurrStep() const { return step_; } // the VIP level on show
    static int getFirst();                    // VIP 0 is for those who have no higher one
    void turn(int way);                       // on (1) or back (-1), unless a page is just coming
    void showOwnLevel();

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    enum Move { ByFinger = 1, ByArrow }; // also the tag of the page's action
    void showReward(int step);
    void open(int step, Move move);
    void settle(Move move);

    engine::Ref<VipRewardPage> page_;
    engine::Callback turned_;
    int step_ = 0;
    uint64_t finger_ = 0; // the press that the page follows
};
