// The tasks of a day's activeness and the chests that its points open, as tables have them.
#pragma once

#include "Classes/models/ModelDailyQuest.h"
#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"

class ActiveRawMgr : public Singleton<ActiveRawMgr> {
public:
    int getLength() { return int(rows_.getRows().size()); }
    const ModelActiveRaw& getActiveRawByIndex(int task) { return rows_.at(size_t(task)); }

private:
    RawTable<ModelActiveRaw> rows_{"active.json"};
};

class ActiveRewardRawMgr : public Singleton<ActiveRewardRawMgr> {
public:
    const ModelActiveRewardRaw& getActiveRewardRawByIndex(int chest) { return rows_.at(size_t(chest)); }

private:
    RawTable<ModelActiveRewardRaw> rows_{"activeReward.json"};
};
