// The sieges: neutral cities that a garrison holds until a legion takes them, and the two teams of a battle.
#pragma once

#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"

class ModelSeigeCityRaw : public Row<ModelSeigeCityRaw> {
public:
    ID(Id_, "id");
    FIELD(std::string, Name, "name");
    FIELD(int, PosX, "posX");
    FIELD(int, PosY, "posY");
    FIELD(int, Output, "output");
    FIELD(int, NeedGameStep, "needGameStep");
    FIELD(int, NpcCropsId, "npcCropsId"); // the garrison: a table of the campaign
    FIELD(std::string, NpcCropsName, "npcCropsName");
};

class ModelSeigeCityRawMgr : public Singleton<ModelSeigeCityRawMgr> {
public:
    const std::vector<ModelSeigeCityRaw>& getModelSeigeCityRawList() { return cities_.getRows(); }
    const ModelSeigeCityRaw& getModelSeigeCityRawById(int id) { return cities_.find(id); }

private:
    RawTable<ModelSeigeCityRaw> cities_{"seige.json"};
};

// The city that the player looks at.
class ModelSeigeCity : public Model<ModelSeigeCity> {
public:
    FIELD(Id, RawId, "rid");
    FIELD(Line, OccuppyingLegionName, "ol");      // empty while the garrison holds it
    VALUES(std::string, AttackLegionNames, "an"); // of the evening's first and second battle
    VALUES(Balance, AttackLegionLevels, "al");    // -1 without an attacker
    FIELD(Balance, TaxMaxNum, "tm");              // levies a day; below 0 while the player may not levy
    FIELD(Count, TaxNum, "tn");                   // left today
    FIELD(Json::Value, has, "has");
    VALUES(std::string, ApplyNames, "apn"); // legions that want to join
    VALUES(Level, ApplyLevelLimit, "all");  // the levels that they ask for
    FIELD(Level, LevelLimit, "ll");         // that the player's own legion asks for

    const std::string& getAttacker(int battle) const; // its name; empty without one
    int getAttackerLevel(int battle) const;           // -1 without one

    bool hasLevies() const { return getTaxMaxNum() > 0 && getTaxNum() > 0; } // left for the player

    // What a legion has to do with it. Whoever is in none has nothing to do with it.
    bool isHeldBy(const std::string& legion) const;
    bool isFoughtBy(const std::string& legion, int battle) const; // before the walls or on them

    void processActionEvent(SFActionEvent* event) override;
};

// What was bought to encourage the player's side.
class ModelSeigeBoost : public Model<ModelSeigeBoost> {
public:
    FIELD(Level, AttackAddNum, "aa");
    FIELD(Level, DefendAddNuM, "da");
    FIELD(Level, LianShengAddNum, "wa"); // for wins in a row

    void processActionEvent(SFActionEvent* event) override;
};

class ModelSeigeTeamInfo : public Model<ModelSeigeTeamInfo> {
public:
    FIELD(Id, SeigeCityRawId, "rid");
    FIELD(Line, AttakerLegionName, "aln");
    FIELD(Line, DefendLegionName, "dln"); // empty when the garrison defends
    VALUES(std::string, AttackerNames, "an");
    VALUES(std::string, DefenderNames, "dn");
    VALUES(Count, AttackerBoostNums, "ab"); // how often each was encouraged
    VALUES(Count, DefenderBoostNums, "db");
    FIELD(Id, DefenderNpcCorpsId, "nid", -1); // the garrison; below 0 when a legion defends
    FIELD(Id, AttackerKingdom, "kfac");
    FIELD(Id, DefendKingdom, "kfdc");

    // Not every server tells these: who the lords are, whom both sides lead, and how many of ten such battles
    // the attackers would win (-1: unknown).
    VALUES(Level, AttackerLevels, "alv");
    VALUES(Level, DefenderLevels, "dlv");
    VALUES(Id, AttackerPortraits, "ahi");
    VALUES(Id, DefenderPortraits, "dhi");
    FIELD(Count, AttackerMen, "amn");
    FIELD(Count, DefenderMen, "dmn");
    FIELD(Balance, Victories, "vi", -1);

    virtual std::array<int, 2> getKingdoms() const { // whose colours both sides wear
        return {getAttackerKingdom(), getDefendKingdom()};
    }
    void processActionEvent(SFActionEvent* event) override;
};
