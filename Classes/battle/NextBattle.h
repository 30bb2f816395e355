// Whether the player can fight again at once, and what else is worth doing when he had better not. Nobody is
// told to try again without orders, or with an army that has fallen.
#pragma once

#include "rules/battle/FightDuel.h"

#include <string>
#include <vector>

struct Advice {
    std::string key, words; // without words there is none
    int about = 0;          // a hero, a science or an army; 0 for nobody
};

// What helps against what is in his way, for an army as it shall stand there.
Advice findObstacle(const FightArmy& army, bool needsOrder);

// What waits for him in his castle, whom he can beat, or what is ready soon: the best two at the most. The
// steps are those that would help him, if not enough.
std::vector<Advice> findPastimes(const std::vector<Advice>& steps, const FightArmy& army, bool isOnTheWay);
