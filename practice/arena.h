// The arena's ladder, for whoever climbs it without being asked.
#pragma once

#include "practice/world.h"

namespace practice {

void passArena(World&);
void joinLadder(Player&);             // as soon as the arena is open to him
void settleArena(Player&);            // his rank, and whom he may challenge
void climbInArena(Player&);           // to where lords of his level stand
bool comeForPlace(Player&, int lord); // from right behind him; whether it is the lord's now
std::string findArenaReport(const World&, const std::string& player, const std::string& report);

} // namespace practice
