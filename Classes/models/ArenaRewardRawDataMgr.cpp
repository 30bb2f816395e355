/*
 * Works out arena rewards from a table read by place less one; the year scales silver and
 * prestige, but not gold.
 */
#include "Classes/models/ArenaRewardRawDataMgr.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameWorld.h"

int ArenaRewardRawDataMgr::getYear() {
    return arena::getYearsRewarded(gameWorld()->getModelGameInfo()->getOpenServerDates(),
                                   getGameHour().getSecondOfDay());
}

int ArenaRewardRawDataMgr::findBetterPlace(int rank) {
    const int silver = getRewardRawData(rank - 1).getSilver();
    // Places beyond the last row start from kLastReward. If places 3 to 5 bring equal silver, rank
    // 5 climbs to 2; rank 0 gives -1 here, which becomes 0 below.
    int better = std::min(rank, arena::kLastReward + 1) - 1;
    while (better > 0 && getRewardRawData(better - 1).getSilver() <= silver) --better;
    return std::max(0, better);
}

std::vector<Reward> ArenaRewardRawDataMgr::getReward(int rank, int year) {
    const ModelArenaRewardRawData& row = getRewardRawData(rank - 1);
    const double scale = arena::getRewardScale(year);
    return {{Reward::Gold, row.getGold()},
            {Reward::Silver, toInt(row.getSilver() * scale)},
            {Reward::Prestige, toInt(row.getWeiWang() * scale)}};
}
