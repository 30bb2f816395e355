// Which of the siege cities the legions of lords want. A legion's force is that of all who can stand before a
// city, and a garrison's is reckoned like it: battles that are fought out end as the two forces say.
#pragma once

#include "practice/legions.h"

#include <span>

namespace practice {

int64_t defenceOf(World& world, std::span<const Legion> legions, int city); // within its walls

// Whom each of them would storm on that day: a city that it can take, and worth more than its own. Whoever
// has none tries the richest that nobody else storms, so that also the strongest have to defend theirs. Where
// a player leads he decides, and nobody else. Two at most want the same.
struct Campaign {
    int legion, city;
};
std::vector<Campaign> chooseCities(World& world, std::span<const Legion> legions, int64_t day);

} // namespace practice
