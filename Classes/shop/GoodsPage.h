// What the market and the player's own items share: kinds of goods in a column, with an arrow at the chosen
// one, and beside them the list of its goods, which the server knows.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/shop/GoodsList.h"

class ModelShopItemRawData;
class SFActionEvent;

class GoodsPage : public engine::Layer {
public:
    void onEnter() override;

protected:
    enum Kind { Fight, Resources, Chests, Gear };

    explicit GoodsPage(const Message& offer) : offer_(offer), answer_(offer) {}
    bool init(Kind last, const GoodsList::CreateRow& createRow);

    virtual Good read(const ModelShopItemRawData& row) const = 0;
    virtual engine::Node* createNote() const = 0; // for a list without goods
    virtual std::vector<Good> getGoods() const;   // of the chosen kind
    virtual bool isOrdered() const = 0;           // something, and the server hasn't answered yet

    void menuItemCallBack(Kind kind);
    void request();         // the goods of the chosen kind, anew
    virtual void refresh(); // the list, after whatever has changed
    void tellOrdered();     // that it is under way, if it still is
    void tellOrderedSoon(); // a server that answers at once needs no word
    Kind getKind() const { return kind_; }
    const GoodsList* getList() const { return list_; }

    ViewNotify notify_;

private:
    void updateMenuItemBack();
    void ask(int code);
    void getShopItemResp(SFActionEvent* event);

    const Message offer_; // tells the goods of a kind
    Answer answer_;
    Kind kind_ = Fight;
    std::vector<Good> known_[Gear]; // of each kind; gear is the market's own
    std::vector<engine::Ref<SFMenuItemImage>> buttons_;
    engine::Ref<engine::Node> arrow_;
    engine::Ref<GoodsList> list_;
};
