// A lord who has lived here for a while: what a newcomer of some level would have, so that one sees a later
// screen without playing there (tarroquin-practice --level). What he owns he could have earned.
#pragma once

namespace practice {

class Player;

void grow(Player& player, int level); // once he has a kingdom
int daysUntil(int level);             // in which a diligent player comes so far, as the lords round him do
int worldAgeFor(int level);           // of whoever begins so: all events take place for him

} // namespace practice
