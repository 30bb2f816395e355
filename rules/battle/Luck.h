// Luck in a battle of two. The server tries each three times and tells of the middle one: so the better army
// wins more often than one battle would show, and a battle costs what it usually does. Whoever has tried
// single battles, which is quicker, reckons with it here.
#pragma once

#include "rules/battle/FightDuel.h"

#include <cmath>
#include <functional>

namespace luck {

// How often the middle one of three is won, when each is won so often.
constexpr double getChance(double ofOne) {
    return ofOne * ofOne * (3 - 2 * ofOne);
}

// The part of single battles that end worse than such a part of those in the middle.
inline double getPartBelow(double ofMiddle) {
    return 0.5 - std::sin(std::asin(1 - 2 * ofMiddle) / 3);
}

struct Fought {
    FightDuel duel;                  // as it began, with its random numbers and how many each side has lost
    std::array<FightArmy, 2> armies; // as they stand after it
};

// The middle one. "draw" gives each try its random numbers. The tutorial's battle is fought once, and all who
// attack have their skills ready.
Fought fight(FightTables& tables, const FightDuel& duel, const std::function<void(FightDuel&)>& draw,
             bool isTutorial = false);

} // namespace luck
