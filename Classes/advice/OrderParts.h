// What an order of battle can be made of: his formations, their open places, and who could come along.
#pragma once

#include "Classes/models/ModelHero.h"
#include "rules/battle/OrderSearch.h"

#include <vector>

namespace orders {

std::vector<int> findFormations(); // that he can use; the one in use comes first
OrderSearch::Places placesIn(int formation);
// Who sits at home, and others whom he would recruit. They find as many men as are left in the barracks;
// recruits come at the head of all whom they can lead: with them he calls up men.
std::vector<FightTroop> findWaiting(const FightArmy& own, const std::vector<ModelHero>& recruits = {});

} // namespace orders
