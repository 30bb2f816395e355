// The campaign: its maps, the armies that wait on them, and those that the player has beaten.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/models/ModelWarPathRaidersData.h"
#include "Classes/models/RawCache.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"

#include <set>

class ModelWarpathArmyRaw : public Row<ModelWarpathArmyRaw> {
public:
    ID(Id, "id");
    FIELD(int, PosX, "posX");
    FIELD(int, PosY, "posY");
    FIELD(int, LeaderGeneralRawId, "leaderGeneralRawId");
    FIELD(std::string, Words, "words");
    FIELD(std::string, Name, "nam");
    FIELD(int, Level, "lev");
    VALUES(int, Captains, "captains"); // heroes, the first ones in front
    FIELD(int, Men, "men");            // whom they lead
    FIELD(int, Strike, "strike");      // how hard, in percent of what is usual at their level
    FIELD(int, Fears, "fears");        // a building of the lord who comes (rules/battle/Fear.h); 0: none
    FIELD(int, Type, "type");          // 0 ordinary, 1 elite, 2 chief commander, 3 legion: for teams
    FIELD(int, RewardJunGong, "rewardJunGong");
    FIELD(int, DropItemId, "dropItemId");
    FIELD(double, DropRate, "dropRate");
    FIELD(int, VisiableKeyArmyId, "visiableKeyArmyId");     // whose defeat shows this one,
    FIELD(int, AttackableKeyArmyId, "attackableKeyArmyId"); // and whose opens the way to it
};

// Also describes the garrisons of the siege cities.
class ModelWarpathMapRaw : public Row<ModelWarpathMapRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(int, MapId, "mapId");
    FIELD(std::string, Name, "name");
    LIST(ModelWarpathArmyRaw, ArmyRawList, "armyDatas");
    VALUES(int, Road, "road"); // x, y, x, y... from the picture's upper left corner
    FIELD(int, RewardItemId, "rewardItemId");
    FIELD(int, CompleteKeyArmyId, "completeKeyArmyId"); // whose defeat completes the map
    FIELD(int, PreMapId, "preMapId");
    FIELD(std::string, PreMapName, "preMapName");
    VALUES(int, FollowMapIds, "followMapIds");
    VALUES(std::string, FollowMapNames, "followMapNames");

    std::vector<ModelWarpathArmyRaw> getArmyDatas2() const; // without those for teams
};

// What a completed map brings, once.
class ModelPassRewardItem : public Row<ModelPassRewardItem> {
public:
    FIELD(int, Id, "id"); // the map
    FIELD(int, Gold, "gold");
    FIELD(int, Silver, "silver");
    FIELD(int, Meadls, "meadls"); // military merit
    FIELD(int, Weiwang, "weiwang");
    FIELD(int, Food, "food");
    FIELD(int, Bugle, "bugle"); // military orders
    FIELD(int, Equip, "equip");
};

class ModelWarpathDefeated : public Model<ModelWarpathDefeated> {
public:
    ID(ArmyId, "id");
    FIELD(Count, Star, "sl");
};

// An army that has held out, and is thinner now.
class ModelWarpathGap : public Model<ModelWarpathGap> {
public:
    ID(ArmyId, "id");
    FIELD(Count, Missing, "ms"); // percent of its men
};

class ModelWarpathMap : public Model<ModelWarpathMap> {
public:
    ID(MapId, "mid");
    LIST(ModelWarpathDefeated, DefeatedArmy, "dai");
    LIST(ModelWarpathGap, Gaps, "gaps");

    bool isDefeated(int armyId) const { return getDefeatedArmy().has(armyId); }
    bool isComplete() const { return isDefeated(getMapRaw().getCompleteKeyArmyId()); }
    const ModelWarpathMapRaw& getMapRaw() const;
    // Where the next army stands in the map's list: the first one that isn't beaten. Beyond the end: none.
    size_t getNextPlace() const;
    int getNextFoe() const; // that army's id; 0 when it waits for a team, or there is none
};

class ModelWarpath : public Model<ModelWarpath> {
public:
    LIST(ModelWarpathMap, WarpathMapList, "pdl"); // those that the client has asked for

    void init() override;
    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;

    bool isMapExist(int mapId) const { return getWarpathMapList().has(mapId); }
    const ModelWarpathMap& getMapById(int mapId) const { return getWarpathMapList().get(mapId); }
    static constexpr int kLastMap = 16;
    static int getMapByGameStep(int step) { return std::clamp(step / 1000, 0, kLastMap); }
    static int getFurthestMap(); // that is open to him
    void requestStoryMap(int mapId) { request(messages.campaignMap, mapId); }
    void wantMap(int mapId); // asks for one that isn't there, once
    void forgetMaps();       // whoever wants one then hears of it afresh
    // The map, and with it the battle that he would fight against the army now: for whoever observes
    // messages.campaignMap.
    static void askAbout(int army);

    const ModelWarpathMapRaw& getWarpathRaw(int id) { return maps_.get(id); }
    // The army whose defeat opens the tavern and the sciences, or the world.
    const std::string& getKeeperOf(int step);
    const ModelPassRewardItem& getPassReward(size_t index) { return passRewards_.at(index); }

    // Beaten for the first time since somebody set it back to 0.
    int getLastestDefeatedArmyId() const { return lastestDefeatedArmyId_; }
    void setLastestDefeatedArmyId(int id) { lastestDefeatedArmyId_ = id; }

    // The army that he has attacked last, or against which he asks for help. Who looks at others meanwhile
    // still gets advice on this one, and attacks it again.
    int getRival() const { return rival_; }
    int getRivalMap() const { return campaign::getMapOf(rival_); }
    void setRival(int army) { rival_ = army; }
    const ModelWarpathArmyRaw& getRivalRaw() {
        return getWarpathRaw(getRivalMap()).getArmyRawList().get(rival_);
    }
    // Of which army he has heard that he would lose: nobody asks twice.
    int getWarnedOf() const { return warnedOf_; }
    void setWarnedOf(int army) { warnedOf_ = army; }

    // Of the army that the player last asked about.
    const ModelWarPathRaidersData& getRaidersData() const { return raiders_; }

private:
    void addDefeatedArmy(int mapId, int armyId, const Json::Value& army);

    int lastestDefeatedArmyId_ = 0;
    ModelWarPathRaidersData raiders_;
    RawCache<ModelWarpathMapRaw> maps_{"wm_%d.json"};
    RawTable<ModelPassRewardItem> passRewards_{"clearance.json"};
    int rival_ = 0, warnedOf_ = 0;
    std::set<int> missing_; // maps that are on their way
};
