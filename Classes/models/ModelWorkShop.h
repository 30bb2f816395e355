// The castle's workshop: its wares and what they sell for.
#pragma once

#include "Classes/models/ModelList.h"

class ModelWare : public Model<ModelWare> {
public:
    ID(Id, "id");
    FIELD(Level, WareLevel, "wq");
    FIELD(Count, RepertoryNum, "rn"); // in stock
    FIELD(Count, CurrentExp, "ce");   // toward the next level
};

class ModelWorkShop : public Model<ModelWorkShop> {
public:
    LIST(ModelWare, WareList, "wl"); // by id
    FIELD(Level, WorkShopLevel, "wlv");
    FIELD(Id, HotId, "hid"); // sells best now
    FIELD(Count, FreeTimes, "ft");
    FIELD(Count, UseGoldNum, "ug"); // makes the next forced production dearer
    FIELD(Rate, PriceLevel, "pl");
    FIELD(Count, AccountGradeLevel, "alv");
    FIELD(bool, PriceTrend, "pt"); // rising

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
};
