// Encouragement before a battle: what it costs, and how far it goes. The game shows it, and whoever decides
// the battle reckons with it.
#pragma once

namespace encouragement {

inline constexpr int kMost = 30;          // for one lord, of all three kinds
inline constexpr int kGold = 10;          // it always works,
constexpr int getMerit(int playerLevel) { // and merit often does:
    return 3 * playerLevel + 100;
}
inline constexpr int kByMerit = 60; // of a hundred times

inline constexpr int kForAWin = 5; // so many let an army win once more before it leaves

// What somebody is worth with so many percent more.
constexpr int strengthen(int power, double percent) {
    return int(power * (1 + percent / 100));
}

} // namespace encouragement
