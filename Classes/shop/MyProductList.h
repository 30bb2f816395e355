// What the player owns of the market's goods, a tab of its window. Used ones work for him for a while; a
// chest gives at once what is in it.
#pragma once

#include "Classes/shop/GoodsPage.h"
#include "rules/Messages.h"

class MyProductList : public GoodsPage {
public:
    static MyProductList* create() { return engine::make<MyProductList>(); }
    MyProductList() : GoodsPage(messages.ownedGoods) {}
    bool init() override;
    void use(int item, bool replaces); // what works already

private:
    Good read(const ModelShopItemRawData& row) const override;
    engine::Node* createNote() const override { return GoodsList::wayToMarket(); }
    bool isOrdered() const override { return uses_.isAwaited(); }

    void buymenuItemCallBack(int item);
    void showUse(const Json::Value& contents);
    void receiveBuyShopItemResponse(SFActionEvent* event);

    static inline int used_ = 0; // or about to be; the answer may find another window
    Answer uses_{messages.useGood};
};
