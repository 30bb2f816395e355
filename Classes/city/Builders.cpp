/*
 * Reckons how the build queues would bear more work, from their seconds, the configured lock time
 * and the castle's levels, and changes none of these. One function answers for a single piece of
 * work; the other plays several levels of a building through on its own copy of the seconds. For
 * both, a queue can work unless its state is Locked, and it is tired once its seconds reach the
 * lock time.
 */
#include "Classes/city/Builders.h"

#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"

#include <algorithm>
#include <climits>

using engine::Ref;

namespace {

// What makes him think before the hall's next level ends its rise, too.
bool mayRise(const ModelBuild& building, int level) {
    if (level >= building.getBuildRaw().getLevelMax()) return false;
    const ModelMainCastle* const castle = gameWorld()->getModelMainCastle();
    if (building.getRid() != buildings::Hall) return level < castle->getBuilding(buildings::Hall).getLv();
    const bool makesDrillsDear = castle->getBuilding(buildings::Academy).getLv() == 0;
    return !makesDrillsDear && level != realm::kLastInPeace &&
           player()->getGameStep() >= opening::getStepAbove(level);
}

} // namespace

int builders::getRestAfter(int work) {
    const CDConfigData* const row = CDConfigs::shared()->getCDConfigData(ModelCD::Build);
    int64_t rest = INT_MAX;
    int free = 0;
    for (const Ref<CDinfo>& builders : gameWorld()->getModelCD()->getCdListByType(ModelCD::Build)) {
        const bool isResting = CDInfoUtil::getCDStateByCDInfo(builders.get()) == enCDState::Locked;
        const int64_t left = int64_t(CDInfoUtil::getCDTimeInSecond(builders.get())) + (isResting ? 0 : work);
        // A second free queue gives 0 whatever the first one carries. A lone one with 100 seconds
        // behind it and 300 of new work counts as 400 if the lock time is 350, and as no rest at
        // all if it is 500.
        if (!isResting && (++free > 1 || !row || left < row->getLockTime())) return 0;
        rest = std::min(rest, left);
    }
    return rest >= INT_MAX ? 0 : int(rest);
}

builders::Rise builders::findRise(int id) {
    const ModelBuild& building = gameWorld()->getModelMainCastle()->getBuilding(id);
    const CDConfigData* const row = CDConfigs::shared()->getCDConfigData(ModelCD::Build);
    std::vector<int64_t> work; // behind each of those who take on more
    for (const Ref<CDinfo>& builders : gameWorld()->getModelCD()->getCdListByType(ModelCD::Build)) {
        if (CDInfoUtil::getCDStateByCDInfo(builders.get()) != enCDState::Locked)
            work.push_back(CDInfoUtil::getCDTimeInSecond(builders.get()));
    }
    Rise rise{building.getLv()};
    // Rounded down: of 1001 silver 500 may go, so prices of 200, 250 and 100 give two levels, as
    // 50 is left for the third.
    const int silver = player()->getSilver() / 2;
    while (row && !work.empty() && mayRise(building, rise.level)) {
        const int price = building.getCostSilver(rise.level);
        // The queue with the least behind it takes the next level.
        const auto next = std::ranges::min_element(work);
        *next += building.getCostTime(rise.level);
        const bool isTired = *next >= row->getLockTime();
        if (price > silver - rise.silver || (isTired && work.size() == 1)) break;
        if (isTired) work.erase(next);
        rise.silver += price;
        ++rise.level;
    }
    return rise;
}
