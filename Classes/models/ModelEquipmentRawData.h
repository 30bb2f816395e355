// What a piece of equipment is: the rows of its table.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "engine/base/geometry.h"
#include "rules/ModelEquipmentDefine.h"

class ModelEquipmentRawData : public Row<ModelEquipmentRawData> {
public:
    FIELD(int, Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(int, Color, "color"); // the quality
    FIELD(int, Type, "type");   // a slot; above the slots goods that nobody wears
    FIELD(int, RequireLevel, "requireLevel");
    FIELD(int, InitialAttributeValue, "initialAttributeValue"); // the main attribute at level 1
    FIELD(int, SellPrice, "sellPrice");
    FIELD(int, BuyPrice, "buyPrice");
    FIELD(int, farmBuff, "farm"); // per cent more of a farmland,
    FIELD(int, MineBuff, "mine"); // of a silver mine

    std::string getMainAttributeName() const;
    bool isGear() const { return getType() >= 0 && getType() < ModelEquipmentDefine::TYPE_COUNT; }
    bool isHasSubAttribute() const { return getType() != ModelEquipmentDefine::BING_FU_TYPE; }
    engine::Colour getEquipmentColor() const;

    int getMainAttributeValue(int level) const;
    int getPrice(int level) const; // to strengthen it from that level, in silver
    int getPieceNum() const;
};
