// The lord who began on the same evening as a player. He lives in the first village, grows as the player
// grows, and stands next to him on the campaign's road and in the arena: now a little ahead, now a little
// behind, and each time he says so. Before he comes for the player's place there he gives him ten minutes: he
// has drilled his men until they are a little better than the player's are then. So the player keeps his
// place if he uses the time, and can always win it back.
//
//     state["contender"]: {"id": his number, 0 before they have met; "leads": he stands above the player in
//     the
//                          arena, null before both are there; "comes": when he sets out, or fights; "men":
//                          his strength, in percent of what lords of his level have, and the "day" of his
//                          drill}
#pragma once

#include "practice/army.h"
#include "practice/player.h"

namespace practice {

int contenderOf(const World& world, int player); // 0 for nobody
Army contendingArmy(Player& player);             // his, as it is now

void meetOnRoad(Player& player, const Json::Value& army); // the player has beaten it for the first time
void passContender(Player& player);

} // namespace practice
