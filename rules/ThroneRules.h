// What the contest for the throne costs and brings. The game shows it, and whoever takes and gives reckons
// with it.
#pragma once

#include <cstdint>

namespace throne {

// How far a contest has come, by the numbers that are sent.
enum Stage { Over, Challenge, Bets, Duel, LastDuel };

// A bet on a prince, in silver: it pays double, or fourfold for the second option.
struct Bet {
    int stake, winnings;
};
constexpr Bet getBet(int option) {
    return option == 2 ? Bet{40000, 160000} : Bet{20000, 40000};
}

constexpr bool isYoung(int64_t days) { // a server on which the crown brings less; whole days since it opened
    return days + 1 < 17;
}

// Gold that ends a challenger's rest: one for each minute, and one more. Whole hours are free.
constexpr int getClearCdPrice(int64_t seconds) {
    return int(seconds / 60 % 60) + 1;
}

inline constexpr int kOffices = 12; // the king, two prime ministers and nine officials

constexpr int getSalaries(int office) { // a day, of those that his rank brings anybody
    return office == 0 ? 4 : office < 3 ? 3 : 2;
}

} // namespace throne
