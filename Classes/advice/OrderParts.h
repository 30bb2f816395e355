// What an order of battle can be made of: his formations, their open places, and who could come along.
#pragma once

#include "rules/battle/OrderSearch.h"

#include <vector>

namespace orders {

std::vector<int> findFormations(); // that he can use; the one in use comes first
OrderSearch::Places placesIn(int formation);
// Who sits at home, with the men whom the barracks still have.
std::vector<FightTroop> findWaiting(const FightArmy& own);

} // namespace orders
