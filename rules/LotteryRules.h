// The lottery: who may play, how often, and for how much. The game shows it, and whoever draws reckons with
// it. What the reels pay and how often stands in lottery.json.
#pragma once

#include <algorithm>

namespace lottery {

inline constexpr int kLevel = 21;       // on which it opens
inline constexpr int kPrice = 10;       // of a draw, in gold
inline constexpr int kLongestSpin = 11; // seconds, until the prize is on the screen

// A day: at five it begins anew. Draws that have been paid for are kept.
constexpr int getFreeDraws(int vipLevel) {
    return 1 + std::max(0, vipLevel) / 3;
}
constexpr int getMostBought(int vipLevel) {
    return 10 + 5 * std::max(0, vipLevel);
}

} // namespace lottery
