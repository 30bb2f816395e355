// The store house: all gear that nobody wears, a place for each piece, and what can be done with the chosen
// one. Behind the pieces that fill the places stand those that wait for one; an hourglass says so, and a
// clock how long they will.
#pragma once

#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Layout.h"

#include <set>

class CountDownNode;
class DialogueView;
class EquipmentInfo;
class SFActionEvent;
class SFGridView;
class SFScollArea;

class StoreHouseView : public engine::Layer {
public:
    static StoreHouseView* create() { return engine::make<StoreHouseView>(); }
    bool init() override;
    void onEnter() override;

private:
    void initPlaces();
    void initItemPanel();

    void refreshSoon(); // once a frame, however many messages have come
    void refresh();
    void updateStoreHouseCapacityInfo();
    void updateEquipmentList();
    void updateEquipmentInfo();
    void menuItemCallBack(int item);
    void askWhatBecameOfIt();

    void clickSellItemButton();
    void sellPreciousItemCallBack(int item);
    void sendSellItemRequest(int item);
    struct Plain { // pieces, which are sold all at once
        int count = 0;
        int64_t silver = 0;
    };
    static Plain getPlain();
    void clickDegradeButton();
    void sendBatchSellItemRequest(int64_t silver);
    void clickDrawItemButton();
    void clickBuyLocationButton();
    void sendBuyLocationRequest(int price);

    void receiveSellEquipmentResponse(SFActionEvent* event);
    void receiveDegradeEquipmentResponse(SFActionEvent* event);
    void receiveDrawItemResponse(SFActionEvent* event);
    void receiveEquipmentEnlargeResponse(SFActionEvent* event);

    const ModelEquipmentData* getSelected() const; // nothing once it is gone

    int selected_ = -1;                        // an item
    std::vector<int> ids_;                     // of all in the list
    std::set<std::pair<int, double>> overdue_; // items and deadlines of which the server has been asked
    engine::Weak<DialogueView> question_;

    engine::Ref<engine::Label> used_, capacity_, price_, empty_, sale_, return_;
    engine::Ref<SFScollArea> area_;
    engine::Ref<SFGridView> places_;
    engine::Ref<engine::Node> panel_, wait_;
    engine::Ref<EquipmentInfo> info_;
    engine::Ref<CountDownNode> clock_;
    engine::Ref<SFMenuItemImage> batchSell_, draw_;
    ViewNotify notify_;
};
