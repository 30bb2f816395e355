// The arena's prices and the size of its rewards. The game shows them, and whoever takes and gives reckons
// with them. The server's years count from 0; each ends on its fourth day at ten in the evening, when the
// places are rewarded.
#pragma once

#include "rules/Calendar.h"

#include <algorithm>
#include <cstdint>

namespace arena {

// How many years have been rewarded, by the whole days since the server opened and the second of the day.
constexpr int getYearsRewarded(int days, int second) {
    return std::max(0, days + (second >= 60 * calendar::arena::kLastDay.end)) / 4;
}

// The last place with a reward of its own; everybody behind it has the same.
inline constexpr int kLastReward = 300;

// By which the silver and prestige of a year's reward are multiplied: the older the server, the more.
constexpr double getRewardScale(int year) {
    const double day = 4.0 * (year + 1);
    if (day <= 27) return (day + 20) / 24;
    if (day <= 111) return (day + 140) / 84;
    return std::min(4.0, (day + 56) / 56);
}

// Gold that ends the wait for the next challenge: one for each minute that has begun. Whole hours are free.
constexpr int getClearCdPrice(int64_t seconds) {
    return seconds < 1 ? 0 : int(seconds % 3600 + 59) / 60;
}

constexpr int getTryPrice(int bought) {
    return std::min(bought, 95) + 5;
}

} // namespace arena
