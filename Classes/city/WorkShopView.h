// The workshop, a tab of the city's management: wares are produced, a few times a day for nothing, and sold
// all at once, at home or overseas.
#pragma once

#include "Classes/city/WareCell.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Routine.h"
#include "Classes/ui/SFCheckBox.h"

class SFActionEvent;

class WorkShopView : public engine::Layer {
public:
    static WorkShopView* create() { return engine::make<WorkShopView>(); }
    bool init() override;
    void onEnter() override;

private:
    void initTopLayer();
    void initBottomLayer();

    void updateWorkShopView(SFActionEvent* event);
    void updateFreeTimesInfo();
    void updateKuCunInfo(); // the stock
    void updateWuJiaInfo(); // the price level
    void updateWareListInfo();
    void updatePurse();
    void updateRepeating();

    void clickWareImage(size_t cell);
    void makeAll(); // all free productions, of the ware that sells best
    void clickSellButton();
    void clickNormalSellEnterButton(int hotWare, double priceLevel);
    void clickSellSeaButton();
    void clickSellSeaEnterButton(int hotWare, double priceLevel);

    void receiveWorkShopGiveResponse(SFActionEvent* event);
    void receiveWorkShopSellResponse(SFActionEvent* event);
    void receiveWorkShopEmptyResponse(SFActionEvent* event); // sold by the server at the end of the day

    void playWorkAnimation(int amount);
    void playChanliangCallBack();
    void playAnimationCallBack();

    engine::Ref<engine::Label> freeCaption_, free_, freeSuffix_, hot_, gold_, silver_, stock_, capacity_,
        price_, verdict_;
    engine::Ref<engine::Sprite> trend_;
    engine::Ref<SFCheckBox> surcharge_;
    engine::Ref<SFMenuItemImage> makeAll_, export_;
    engine::Ref<WareCell> cells_[WorkShopConstant::kWares];
    engine::Ref<engine::Node> work_; // the production that is shown
    int produced_ = 0;
    engine::Ref<Routine> routine_; // makes all that are free
    int made_ = 0;                 // pieces, by it
    bool isNoticeDue_ = true;      // that the free productions are used up
    ViewNotify notify_;
};
