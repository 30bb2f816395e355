// The throne's contest and the offices at court.
#pragma once

#include "practice/world.h"

namespace practice {

void passThrones(World&);
void settleThrone(Player&);               // his own part in the contest, which begins anew each year
int salariesOf(Player&);                  // so many times his office's: the court draws more
int officeAtCourt(const World&, int who); // of a lord or a player, from 0, the king's; -1 for none

} // namespace practice
