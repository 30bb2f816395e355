// Teams against the hosts of the campaign, for whoever speaks of them.
#pragma once

#include "practice/world.h"

namespace practice {

// A team of lords that a player could join now, against the last host on his way that isn't above him: whose
// it is, and against whom. "" for none.
std::string findTeamFor(World& world, int player);

void passRaids(World&);
void leaveRaid(World&, int player); // his team, when he has one
void missRaid(World&, int player);  // the same, as he has gone from the game: he reads it when he is back
void arrangeForRaid(Player&);       // he lines up his heroes: lords whom he has joined wait for him
// Lords make haste to his team. Its host, or 0; whom it doesn't take needn't hear of it.
int callToRaid(Player&, int& channel);
// How many lords would march against a host now, and whether they would beat it this time.
int lordsAgainst(World&, int corps, bool& isWon);

} // namespace practice
