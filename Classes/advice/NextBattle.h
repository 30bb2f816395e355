// Whether the player can fight again at once, and what else is worth doing when he had better not. Nobody is
// told to try again without orders, or with an army that has fallen.
#pragma once

#include "Classes/advice/Advice.h"
#include "rules/battle/FightDuel.h"

#include <vector>

// What helps against what is in his way, for an army as it shall stand there. Duels in the arena and for the
// throne take neither orders nor soldiers, but one rests between those in the arena.
Advice findObstacle(const FightDuel& next, const FightArmy& army);
Advice findObstacle(const FightArmy& army);
// Who sits at home though a place is free in this army: he had better come along.
Advice findReserve(const FightArmy& army);

// Those on the way whom he has beaten with ease and who are worth it again, the best first, as they stand
// there with all their men. What the game's tables don't say of them they have in common with one who is
// known.
struct Beaten {
    Advice advice;
    FightArmy army;
};
std::vector<Beaten> findBeaten(const FightArmy& known);

// Who comes next on the map where he has just beaten somebody. 0: nobody is left there whom one lord can
// beat.
int findNextArmy();
// Who stands next on the whole road. 0 also before the first sciences: nobody has much to choose from there.
int findNextOnRoad();

// Whom he had better challenge than the lord who has just beaten him. Nothing when nobody there is weaker.
Advice findRival(const FightArmy& victor);

// What waits for him in his castle, and can be done now: the best two at the most.
std::vector<Advice> findPastimes();
