// The castle's workshop: its wares and what they sell for.
#pragma once

#include "Classes/models/ModelList.h"

class ModelWare : public Model<ModelWare> {
public:
    FIELD(int, Id, "id");
    FIELD(int, WareLevel, "wq");
    FIELD(int, RepertoryNum, "rn"); // in stock
    FIELD(int, CurrentExp, "ce");   // toward the next level
};

class ModelWorkShop : public Model<ModelWorkShop> {
public:
    LIST(ModelWare, WareList, "wl"); // by id
    FIELD(int, WorkShopLevel, "wlv");
    FIELD(int, HotId, "hid"); // sells best now
    FIELD(int, FreeTimes, "ft");
    FIELD(int, UseGoldNum, "ug"); // makes the next forced production dearer
    FIELD(double, PriceLevel, "pl");
    FIELD(int, AccountGradeLevel, "alv");
    FIELD(bool, PriceTrend, "pt"); // rising

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
};
