// Whether the player can fight again at once. Nobody is told to try again without orders, or with an army
// that has fallen.
#pragma once

#include "rules/battle/FightDuel.h"

#include <string>

struct Obstacle {           // on his way into the next battle; without words there is none
    std::string key, words; // what helps against it
};

// For an army as it shall stand there.
Obstacle findObstacle(const FightArmy& army, bool needsOrder);
