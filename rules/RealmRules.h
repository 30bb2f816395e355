// What the realm gives to a lord, and he to the realm. The game shows it, and whoever carries it out reckons
// with it.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace realm {

inline constexpr int kKingdoms = 3;

// The last level of a player at which lords of other kingdoms leave his castle alone.
inline constexpr int kLastInPeace = 15;

// Nobody attacks somebody who is so far beneath him.
inline constexpr int kFarBeneath = 15; // levels
constexpr bool isWorthy(int foe, int attacker) {
    return foe + kFarBeneath >= attacker;
}

// What a lord carries home from a castle, in percent, after so many victories of that day: word travels
// faster than he rides, and silver is buried in time.
constexpr int getLootPercent(int victories) {
    return std::clamp(100 - 10 * victories, 10, 100);
}

// The gift to whoever lets fate choose his kingdom: silver, a tenth of it a day. It grows with the days since
// the server opened. A kingdom that he chooses himself gives a part of it, at once.
inline constexpr int kGiftDays = 10;
inline int getKingdomGift(int64_t days) {
    return 100000 + 250 * int(1000 * std::log10(float(std::max<int64_t>(0, days) + 1)));
}

constexpr bool isVillage(int city) { // where everybody begins
    return city < 100;
}
constexpr int kingdomOf(int city) { // to which it belongs, whoever holds it; -1 for the villages
    return city / 100 - 1;
}
constexpr int capitalOf(int kingdom) {
    return (kingdom + 1) * 100 + 1;
}
constexpr bool isCapital(int city) {
    return city == capitalOf(0) || city == capitalOf(1) || city == capitalOf(2);
}

// A lord gives to the city where he lives; lords of the great cities also to every centre of trade.
struct City {
    int id, levelLimit, type;
};
constexpr bool mayInvest(const City& home, const City& city) {
    constexpr int kGreat = 120, kTrade = 5;
    return !isVillage(city.id) && (city.id == home.id || (home.levelLimit == kGreat &&
                                                          city.levelLimit == kGreat && city.type == kTrade));
}

// What a city adds to the levies of those who live there, in percent.
constexpr int getLevyBonus(int prosperity) {
    return prosperity / 500;
}

// Whoever has moved his castle stays for so long.
inline constexpr int kHoursOfRest = 24;

// Silver for a city, by its prosperity, and the prestige that its giver gains.
inline constexpr int kInvestments[] = {1, 5, 10}, kInvestedADay = 30;
constexpr int64_t getInvestment(int times, int prosperity) {
    return int64_t(times) * (prosperity / 10 + 1500);
}
constexpr int getPrestige(int times, int playerLevel) {
    return times * playerLevel * 2;
}

} // namespace realm
