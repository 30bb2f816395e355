// The player's castle city: its buildings, what their next levels cost, and where they stand on the city's
// map, which is another one in each kingdom.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"
#include "engine/base/geometry.h"
#include "rules/Buildings.h"

class ModelBuildRaw : public Row<ModelBuildRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(int, LevelMax, "levelMax");
    FIELD(int, VisibleMax, "visibleMax");
    FIELD(int, UpgradeCostSilverBase, "upgradeCostSilverBase");
    FIELD(int, UpgradeCostTimeBase, "upgradeCostTimeBase"); // seconds
    FIELD(int, BaseLevel, "baseLevel");
    FIELD(int, PosX0, "posX0"); // on the map of kingdom 0
    FIELD(int, PosY0, "posY0");
    FIELD(int, PosX1, "posX1");
    FIELD(int, PosY1, "posY1");
    FIELD(int, PosX2, "posX2");
    FIELD(int, PosY2, "posY2");
    FIELD(int, ImgId, "imgId");

    engine::Point getPosition(int kingdom) const;
};

class ModelBuild : public Model<ModelBuild> {
public:
    ID(Rid, "rid"); // its row
    FIELD(Level, Lv, "lv");

    const ModelBuildRaw& getBuildRaw() const;
    int getCostSilver() const { return getCostSilver(getLv()); } // of the next level
    int getCostTime() const { return getCostTime(getLv()); }     // in seconds
    int getCostSilver(int level) const;                          // of the one above that
    int getCostTime(int level) const;
};

class ModelMainCastle : public Model<ModelMainCastle> {
public:
    FIELD(Balance, Tiredness, "tn");
    LIST(ModelBuild, BuildingList, "bl");

    void init() override;
    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;

    const ModelBuild& getBuilding(int rid) const { return getBuildingList().get(rid); }
    bool isBuildingExist(int rid) const { return getBuildingList().has(rid); }
    const ModelBuildRaw& getBuildingRaw(int id) { return rows_.get(id); }
    const Json::Value& getBuildPar(); // the factors of the costs
    // What the level of a building brings: the table's line for it, reckoned from another level or from its
    // own.
    int onLine(const char* line, buildings::Building building, buildings::Building from);
    int onLine(const char* line, buildings::Building building) { return onLine(line, building, building); }
    static bool canHold(int64_t silver); // the treasury, as it is
    int findHallFor(int64_t silver);     // the lowest level at which it can; 0: it can by now, or never will

    // On the map of the player's kingdom, in the table's units.
    engine::Point getPosition(int building);

private:
    RawCache<ModelBuildRaw> rows_{"build_%d.json"};
    Json::Value parameters_;
};
