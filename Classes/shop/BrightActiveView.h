// The activities of the player's server: a list of them, and beside it what the chosen one is about, or what
// can be collected there.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/shop/ActivityWindow.h"
#include "Classes/ui/SFGrideTableView.h"

class TouchableCellBase;

class BrightActiveView : public ActivityWindow {
public:
    static BrightActiveView* create() { return engine::make<BrightActiveView>(); }
    bool init() override;

private:
    void initView() override;
    void initLeftView();
    void initRightView(); // of the chosen one
    void markRewards();
    void cellDidSelected(TouchableCellBase* cell);
    void updateRecharge();
    void receiveRewardResponse(SFActionEvent* event);

    engine::Ref<SFGrideTableView> list_;
    engine::Ref<SFScollArea> area_;
    engine::Ref<Node> page_,
        recharges_;  // these stay: answers to what was collected there may be on their way
    int chosen_ = 0; // an activity's id
};
