// How heroes come into a player's service.
#pragma once

#include "practice/player.h"

namespace practice {

void enlist(Player& player, int id); // for the first time: with his men, and with plain things to wear
void takeIn(Player& player, int id); // the same for one who comes by himself; he stands where there is room

} // namespace practice
