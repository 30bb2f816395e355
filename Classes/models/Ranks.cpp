/*
 * Counts a hero's men from the default formation if he has a place in it, and otherwise from his
 * own record.
 */
#include "Classes/models/Ranks.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>

int getMenOf(int hero) {
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    const ModelFormation::Places& army = formation->getDefaultFormation();
    const auto place = size_t(std::ranges::find(army, hero) - army.begin());
    // find gives the end for a hero who isn't in the formation, so his place equals the size and
    // getMen isn't indexed.
    return place < army.size() ? formation->getMen(army)[place]
                               : gameWorld()->getModelGeneral()->getActiveHero(hero).getSoldierNum();
}
