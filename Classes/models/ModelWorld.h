// The world map: the cities that the player sees, who holds them, and their table.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"
#include "rules/Messages.h"

class ModelCityRaw : public Row<ModelCityRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(int, Type, "type"); // 0 ordinary, then the centre of politics, economy, war, culture or trade
    FIELD(int, VisiblePreWarpathMapRawId, "visiblePreWarpathMapRawId");
    FIELD(int, OperablePreWarpathMapRawId, "operablePreWarpathMapRawId");
    FIELD(int, LevelLimit, "levelLimit"); // up to which players may settle there
    FIELD(double, PvpSoldierLostRate, "pvpSoldierLostRate");
    FIELD(int, PosX, "posX");
    FIELD(int, PosY, "posY");
    FIELD(std::string, Land, "land"); // on which its lords live; empty in the plains
};

class ModelCity : public Model<ModelCity> {
public:
    ID(Rid, "rid");             // its row
    FIELD(Id, operable, "opa"); // 2 open to the player
    FIELD(Count, prosperityValue, "pv");
    FIELD(Json::Value, occupancyOf3Kingdom, "ook");
    FIELD(Id, occupyingKingdomId, "oki");
    FIELD(Rate, commodityPriceRate, "cpr");
    FIELD(Json::Value, commodityPriceTrend, "opt");

    const ModelCityRaw& getCityRaw() const;
};

class ModelWorld : public Model<ModelWorld> {
public:
    FIELD(Json::Value, KingdomRelations, "kr");
    LIST(ModelCity, VisibleCityList, "vcl");
    VALUES(std::string, BattleCityFlagNameList, "bln"); // by siege city; empty while its garrison holds it
    VALUES(int, BattleCityKingdoms, "blk");             // whom its holder serves, -1 for the garrison
    FIELD(int, InvestedToday, "iv", -1);                // by the player; -1: the server doesn't tell

    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;
    const ModelCityRaw& getCityRaw(int id) { return cities_.get(id); }

    void requestMigrate(int cityId) { request(messages.moveCastle, cityId); }
    void requestInvest(int cityId, int amount) { request(messages.invest, cityId, amount); }
    void requestSelectKindom(int kingdom) { request(messages.joinKingdom, kingdom, kingdom); }

private:
    RawCache<ModelCityRaw> cities_{"ct_%d.json"};
};
