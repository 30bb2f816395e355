// How an army takes the field, so that no two battles begin alike: by the land, by what they fight for, and
// by the weather. All of them take the same time.
#pragma once

#include "rules/battle/FightDuel.h"

enum class FightEntrance {
    March,
    Riders, // storm ahead over open land, and the others follow
    Ambush, // steps out of the mist
    Stand,  // before his walls: he has waited for them
};

FightEntrance entranceOf(const FightDuel& duel, int army);
