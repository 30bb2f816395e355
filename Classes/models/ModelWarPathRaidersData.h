// Who beat an army of the campaign: first, best, and of late.
#pragma once

#include "Classes/models/ModelList.h"

class ModelRaidersFirstDownData : public Model<ModelRaidersFirstDownData> {
public:
    FIELD(Line, DefeatedName, "nn"); // the victor's
    FIELD(Level, DefeatedLevel, "lev");
    FIELD(Id, DefeatedKingdomId, "kid");
    FIELD(Time, DefeatedTimes, "dt");
};

class ModelWarpathRaidersBestDownData
    : public Model<ModelWarpathRaidersBestDownData, ModelRaidersFirstDownData> {
public:
    FIELD(Count, DefeatedBattleTime, "bt_time");
    FIELD(Count, DefeatedBattleRound, "bt_round");
    FIELD(Count, DefeatedLostSoilder, "bt_lost_soilder");
};

class ModelRaidersNewestDownData : public Model<ModelRaidersNewestDownData> {
public:
    FIELD(Id, NewestStartIndex, "nsi"); // the server keeps five battle reports in a ring: where it starts
    LIST(ModelRaidersFirstDownData, NewestList, "ndl");
};

class ModelWarPathRaidersData : public Model<ModelWarPathRaidersData> {
public:
    FIELD(Id, ArmyId, "aid");
    PART(ModelWarpathRaidersBestDownData, BestDownModelData, "bd");
    PART(ModelRaidersFirstDownData, FirstDownModelData, "fd");
    PART(ModelRaidersNewestDownData, NewestDownModelData, "nd");

    void load(const Json::Value& source) override {
        *this = {}; // nothing of another army's stays
        loadFields(source);
    }
};
