// Teams against the hosts of the campaign, for whoever speaks of them.
#pragma once

#include "practice/world.h"

namespace practice {

// A team of lords that a player could join now, against the last host on his way that isn't above him: whose
// it is, and against whom. "" for none.
std::string findTeamFor(World& world, int player);

} // namespace practice
