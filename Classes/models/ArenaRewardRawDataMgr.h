// What each place of the arena brings when the year is rewarded.
#pragma once

#include "Classes/models/ModelArena.h"
#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/ArenaRules.h"

class ArenaRewardRawDataMgr : public Singleton<ArenaRewardRawDataMgr> {
public:
    // By the place, less one; the last row also serves all who stand further down. Nobody's place has
    // nothing.
    const ModelArenaRewardRawData& getRewardRawData(int index) {
        return rows_.at(size_t(std::min(index, arena::kLastReward - 1))); // below 0 it is beyond the end
    }

    static int getYear(); // of the server, from 0; the next one begins when this one has been rewarded
    std::vector<Reward> getReward(int rank, int year = getYear()); // gold, silver and prestige
    int findBetterPlace(int rank); // the nearest one above that brings more; 0: there is none

private:
    RawTable<ModelArenaRewardRawData> rows_{"arena_reward.json"};
};
