// Who beat an army of the campaign: first, best, and of late.
#pragma once

#include "Classes/models/ModelList.h"

class ModelRaidersFirstDownData : public Model<ModelRaidersFirstDownData> {
public:
    FIELD(std::string, DefeatedName, "nn"); // the victor's
    FIELD(int, DefeatedLevel, "lev");
    FIELD(int, DefeatedKingdomId, "kid");
    FIELD(int64_t, DefeatedTimes, "dt");
};

class ModelWarpathRaidersBestDownData
    : public Model<ModelWarpathRaidersBestDownData, ModelRaidersFirstDownData> {
public:
    FIELD(int, DefeatedBattleTime, "bt_time");
    FIELD(int, DefeatedBattleRound, "bt_round");
    FIELD(int, DefeatedLostSoilder, "bt_lost_soilder");
};

class ModelRaidersNewestDownData : public Model<ModelRaidersNewestDownData> {
public:
    FIELD(int, NewestStartIndex, "nsi"); // the server keeps five battle reports in a ring: where it starts
    LIST(ModelRaidersFirstDownData, NewestList, "ndl");
};

class ModelWarPathRaidersData : public Model<ModelWarPathRaidersData> {
public:
    FIELD(int, ArmyId, "aid");
    PART(ModelWarpathRaidersBestDownData, BestDownModelData, "bd");
    PART(ModelRaidersFirstDownData, FirstDownModelData, "fd");
    PART(ModelRaidersNewestDownData, NewestDownModelData, "nd");

    void load(const Json::Value& source) override {
        *this = {}; // nothing of another army's stays
        loadFields(source);
    }
};
