// The sieges of the great cities, for whoever hears of them or is called to one.
#pragma once

#include "practice/world.h"

namespace practice {

void passSieges(World&);
Json::Value siegeFlags(World&);    // by city, who holds it
Json::Value siegeKingdoms(World&); // and whom he serves, -1 for a garrison
// He stands with nobody any more, or only before this city.
void leaveSieges(World&, int player, int except = -1);
void callToSieges(World&, int64_t before, int64_t until);

} // namespace practice
