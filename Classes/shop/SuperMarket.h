// The market, a tab of its window: goods that work for a while, chests, and gear, all for gold.
#pragma once

#include "Classes/shop/GoodsPage.h"
#include "rules/Messages.h"

class SuperMarket : public GoodsPage {
public:
    static SuperMarket* create() { return engine::make<SuperMarket>(); }
    SuperMarket() : GoodsPage(messages.goods) {}
    bool init() override;
    void onEnter() override;
    void showGear() { menuItemCallBack(Gear); }

private:
    Good read(const ModelShopItemRawData& row) const override;
    engine::Node* createNote() const override;
    std::vector<Good> getGoods() const override;
    void refresh() override;
    bool isOrdered() const override { return goods_.isAwaited() || gear_.isAwaited(); }

    void buymenuItemCallBack(int item);
    void showBuyDialog(Good good);
    void tellBought(const char* words);
    void offerUse(); // of what he has just bought
    void endOffer();
    void use(int item);
    void receiveBuyShopToolsItemResponse(SFActionEvent* event);
    void receiveBuyShopItemResponse(SFActionEvent* event);

    static inline Good bought_; // or about to be; the answer may find another window
    int shelf_ = -1;            // the kind of goods from which it came
    std::string told_;          // of it
    engine::Ref<engine::Node> offer_;
    Answer goods_{messages.buyGood}, gear_{messages.buyGear};
};
