// The food market, a tab of the city's management: food is bought and sold at the day's price, a limited
// amount each day; the black market asks twice as much and knows no limit.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/SFSlider.h"

class SFActionEvent;

class FoodMarketView : public engine::Layer {
public:
    static FoodMarketView* create() { return engine::make<FoodMarketView>(); }
    bool init() override;
    void onEnter() override;

private:
    enum Trade { BlackMarket, Sell, Buy }; // from the bottom up

    void initTopLayer();
    void initSlide(Trade trade);
    void updateTopLayer(); // the market's price and what it still trades today
    void updateSliderLayer();
    int getGain(Trade trade) const; // what the order that is set would bring
    void sliderListener(Trade trade);
    void buttonCallBack(Trade trade);

    void receive_black_buy_resp(SFActionEvent* event) { finish(BlackMarket, event); }
    void receive_food_sell_resp(SFActionEvent* event) { finish(Sell, event); }
    void receive_food_buy_resp(SFActionEvent* event) { finish(Buy, event); }
    void finish(Trade trade, const SFActionEvent* event);

    struct Row {
        engine::Ref<SFMenuItemImage> button;
        engine::Ref<SFSlider> slider; // in hundreds of food
        engine::Ref<engine::Label> highest, given, gained;
        int ordered = 0; // what the last order brings
    };
    Row rows_[3];
    engine::Ref<engine::Label> price_, trend_, food_, foodMax_, traded_, tradedMax_;
    engine::Ref<engine::Sprite> arrow_;
    ViewNotify notify_;
};
