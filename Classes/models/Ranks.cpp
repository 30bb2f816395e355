#include "Classes/models/Ranks.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>

namespace {

int countOwn(int hero) {
    return gameWorld()->getModelGeneral()->getActiveHero(hero).getSoldierNum();
}

} // namespace

int getMenOf(int hero) {
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    const ModelFormation::Places& army = formation->getDefaultFormation();
    const auto place = size_t(std::ranges::find(army, hero) - army.begin());
    return place < army.size() ? formation->getMen(army)[place] : countOwn(hero);
}

int countJoining() {
    int joining = 0;
    for (const int hero : gameWorld()->getModelFormation()->getDefaultFormation())
        joining += std::max(0, getMenOf(hero) - countOwn(hero));
    return joining;
}
