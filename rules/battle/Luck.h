// Luck in a battle of two. The server tries each three times and tells of the middle one: so the better army
// wins more often than one battle would show, and a battle costs what it usually does. Whoever has tried
// single battles reckons with it here.
#pragma once

#include <cmath>

namespace luck {

inline constexpr int kTries = 3;

// How often the middle one of three is won, when each is won so often.
constexpr double getChance(double ofOne) {
    return ofOne * ofOne * (3 - 2 * ofOne);
}

// The part of single battles that end worse than such a part of those in the middle.
inline double getPartBelow(double ofMiddle) {
    return 0.5 - std::sin(std::asin(1 - 2 * ofMiddle) / 3);
}

} // namespace luck
