// What a cooldown looks like, how long it still runs, and what it costs in gold to end it.
//
//     const CDinfo* levy = gameWorld()->getModelCD()->getCDInfo(ModelCD::Levy, 0);
//     const int price = CDInfoUtil::getClearCDPrice(ModelCD::Levy, CDInfoUtil::getCDTimeInSecond(levy));
#pragma once

#include "Classes/models/ModelCD.h"
#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"
#include "engine/base/geometry.h"

class CDConfigData : public Row<CDConfigData> {
public:
    FIELD(int, Type, "type", -1);
    FIELD(int, BaseCostTime, "baseCostTime"); // seconds that one action adds
    FIELD(int, LockTime, "lockTime");         // from so many on it is locked
    FIELD(int, ClearCdTimePerGold, "clearCdTimePerGold");
    FIELD(float, TirednessPar, "tirednessPar");
};

class CDConfigs : public Singleton<CDConfigs> {
public:
    const CDConfigData* getCDConfigData(int type); // or nothing
    static int getCdId(int type, int index) { return cooldowns::Id(ModelCD::Type(type), index); }

private:
    RawTable<CDConfigData> rows_{"cd.json"};
};

enum class enCDState {
    Free,
    Running, // its action is possible all the same
    Locked,
};

class CDInfoUtil {
public:
    static std::string getIcoImageName(const CDinfo* cooldown);
    static std::string getCDNameText(const CDinfo* cooldown);
    static std::string getCDTipText(const CDinfo* cooldown); // while it is free

    static int getCDTimeInSecond(const CDinfo* cooldown); // left
    // What he reads wherever he has to wait.
    static constexpr int inMinutes(int seconds) { return seconds / 60 + (seconds % 60 > 0); }
    static int getCDTimeInSecondById(int id);
    static enCDState getCDStateByCDInfo(const CDinfo* cooldown);
    static bool isResting(int type);     // all of its kind are locked
    static int getRest(int type);        // seconds until one of them no longer is
    static int countUntilRest(int type); // how often it can still be done, by its first cooldown
    static engine::Colour getColorByState(enCDState state);

    static int getClearCDPrice(int type, int seconds);
    static int getCreateBuildPrice(int count); // of one more building queue than so many
    static int getTypeById(int id) { return cooldowns::Id(id).getKind(); }
};
