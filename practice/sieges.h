// The sieges of the great cities, for whoever hears of them or is called to one.
#pragma once

#include "practice/world.h"

namespace practice {

void passSieges(World&);
Json::Value siegeFlags(World&);       // by city, who holds it
Json::Value siegeKingdoms(World&);    // and whom he serves, -1 for a garrison
void leaveSieges(World&, int player); // he stands with nobody any more
void callToSieges(World&, int64_t before, int64_t until);

} // namespace practice
