#include "Classes/models/ArenaRewardRawDataMgr.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/ArenaRules.h"

int ArenaRewardRawDataMgr::getYear() {
    return arena::getYearsRewarded(gameWorld()->getModelGameInfo()->getOpenServerDates(),
                                   getGameHour().getSecondOfDay());
}

std::vector<Reward> ArenaRewardRawDataMgr::getReward(int rank, int year) {
    const ModelArenaRewardRawData& row = getRewardRawData(rank - 1);
    const double scale = arena::getRewardScale(year);
    return {{Reward::Gold, row.getGold()},
            {Reward::Silver, toInt(row.getSilver() * scale)},
            {Reward::Prestige, toInt(row.getWeiWang() * scale)}};
}
