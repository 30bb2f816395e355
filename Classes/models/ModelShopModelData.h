// The shop's equipment: what a player of some level sees, and how much of it is left.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"

class ModelEquipmentRawData;

// A good. The server lists what the player has bought in the same form.
class ModelShopItemRawData : public Row<ModelShopItemRawData> {
public:
    FIELD(Id, EquipmentRawId, "equimentRawId");
    FIELD(Level, ComeOutLevel, "comeOutLevel"); // from which players see it
    FIELD(Count, numberLimit, "numberLimit");
    FIELD(Rate, discountfactor, "discountfactor");
    FIELD(Count, Numbers, "num");
    FIELD(Id, EquipmentId, "id");         // of an item in the player's bag
    FIELD(Time, EffectiveTimes, "time");  // until when its effect lasts
    FIELD(Id, EquipmentIdNews, "itemid"); // of an item that takes effect

    // The equipment's row of each id.
    const ModelEquipmentRawData& getEquipmentRawData() const { return look(getEquipmentRawId()); }
    const ModelEquipmentRawData& getEquipmentToolsData() const { return look(getEquipmentId()); }
    const ModelEquipmentRawData& getEquipmentToolsNewsData() const { return look(getEquipmentIdNews()); }

private:
    static const ModelEquipmentRawData& look(int id);
};

class ModelShopItemData {
public:
    ModelShopItemData(const ModelShopItemRawData& row, int number, bool isCounted)
        : row_(row), number_(number), isCounted_(isCounted) {}
    const ModelShopItemRawData& getShopItemRawData() const { return row_; }
    int getCurNum() const { return number_; }
    bool isSoldOut() const { return isCounted_ && getCurNum() < 1; }

private:
    ModelShopItemRawData row_;
    int number_;
    bool isCounted_; // the server has told how much is left
};

class ModelShopModelData : public Model<ModelShopModelData> {
public:
    VALUES(Count, ShopItemNumList, "nl"); // what is left of each good, in the order of their equipment's ids
    FIELD(Time, CdFinishTime, "cd");

    void processActionEvent(SFActionEvent* event) override;
    std::vector<ModelShopItemData> getVisibleShopItemList(int level);

private:
    RawTable<ModelShopItemRawData> goods_{"itemlist.json"};
};
