// The shop's equipment: what a player of some level sees, and how much of it is left.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"

class ModelEquipmentRawData;

// A good. The server lists what the player has bought in the same form.
class ModelShopItemRawData : public Row<ModelShopItemRawData> {
public:
    FIELD(int, EquipmentRawId, "equimentRawId");
    FIELD(int, ComeOutLevel, "comeOutLevel"); // from which players see it
    FIELD(int, numberLimit, "numberLimit");
    FIELD(double, discountfactor, "discountfactor");
    FIELD(int, Numbers, "num");
    FIELD(int, EquipmentId, "id");          // of an item in the player's bag
    FIELD(int64_t, EffectiveTimes, "time"); // until when its effect lasts
    FIELD(int, EquipmentIdNews, "itemid");  // of an item that takes effect

    // Its row of the equipment. A good has one of the three ids; who asks for two gets the first one's row.
    const ModelEquipmentRawData& getEquipmentRawData() const { return look(getEquipmentRawId()); }
    const ModelEquipmentRawData& getEquipmentToolsData() const { return look(getEquipmentId()); }
    const ModelEquipmentRawData& getEquipmentToolsNewsData() const { return look(getEquipmentIdNews()); }

private:
    const ModelEquipmentRawData& look(int id) const;

    mutable const ModelEquipmentRawData* row_ = nullptr;
};

class ModelShopItemData {
public:
    ModelShopItemData(const ModelShopItemRawData& row, int number) : row_(row), number_(number) {}
    const ModelShopItemRawData& getShopItemRawData() const { return row_; }
    int getCurNum() const { return number_; }

private:
    ModelShopItemRawData row_;
    int number_;
};

class ModelShopModelData : public Model<ModelShopModelData> {
public:
    VALUES(int, ShopItemNumList, "nl"); // what is left of each good, in the order of their equipment's ids
    FIELD(int64_t, CdFinishTime, "cd");

    void processActionEvent(SFActionEvent* event) override;
    std::vector<ModelShopItemData> getVisibleShopItemList(int level);

private:
    RawTable<ModelShopItemRawData> goods_{"itemlist.json"};
};
