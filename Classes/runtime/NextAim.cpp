/*
 * Finds the next level worth stopping at, from the present target's condition and, for buildings,
 * from the main hall's level. A target that is new or already reached gives no aim.
 */
#include "Classes/runtime/NextAim.h"

#include "Classes/models/MainTargetMgr.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/runtime/SFGameWorld.h"

#include <cstdlib>

Aim findAim(std::string_view deed, int level) {
    const ModelMainTarget* const target = gameWorld()->getModelMainTarget();
    if (target->isNew() || target->isFinishAll()) return {};
    const std::string& condition =
        MainTargetMgr::shared()->getMainTargetRawDataByKey(target->getId()).getCondition();
    const size_t end = condition.rfind(' ');
    if (end == std::string::npos || condition.substr(0, end) != deed) return {};
    // "building 2 10" splits at its last space into the deed "building 2" and the level 10; atoi
    // skips the space.
    const int wanted = std::atoi(condition.c_str() + end);
    return wanted > level ? Aim{wanted, "NextAim_Target"} : Aim();
}

Aim findBuildingAim(int building) {
    const ModelMainCastle* const castle = gameWorld()->getModelMainCastle();
    const int level = castle->getBuilding(building).getLv(),
              hall = castle->getBuilding(buildings::Hall).getLv();
    if (building == buildings::Hall) return findAim("level", level);
    const Aim target = findAim("building " + std::to_string(building), level);
    // The nearer aim wins: at level 5 with the hall at 8, a target of 10 gives 8, one of 7 gives
    // 7.
    return level < hall && (!target.level || hall < target.level) ? Aim{hall, "NextAim_Hall"} : target;
}
