// The battle that the player has begun to watch. When the game ends in its midst, the server has decided it
// all the same: he reads of it as soon as he is back in his castle.
#pragma once

class FightDuel;

namespace unseen {

void remember(const FightDuel& battle); // he attacks, and hasn't seen the end
void forget();                          // he has
void tell();                            // once

} // namespace unseen
