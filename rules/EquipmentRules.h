// The store house, the smiths' certainty and the merchants: what they cost and who has them. The game shows
// it, and whoever serves the player reckons with it.
#pragma once

#include <algorithm>

namespace equipment {

inline constexpr int kMostPlaces = 50;  // of the store house
inline constexpr int kMostWaiting = 78; // pieces that found none

constexpr int getPlacePrice(int places) { // of one more, in gold
    return std::min(100, 10 * (std::clamp(places, 5, 15) - 5) + 5);
}

// Of a piece: its "color". From yellow on it can be refined.
enum Quality { White, Blue, Green, Yellow, Red, Purple };

constexpr bool isPlain(int color, int level) { // nobody will miss it; all such pieces can be sold at once
    return color <= Green && level <= 1;
}

constexpr int getHighestLevel(int armoury) { // to which the smiths can strengthen a piece
    return armoury + 2;
}
// Strengthening once tires the smiths for so many seconds. A great armoury has more of them.
constexpr int getSmithsTime(int seconds, int armoury) {
    constexpr int kSmall = 20, kGreat = 50;
    return seconds * (100 - 2 * (std::clamp(armoury, kSmall, kGreat) - kSmall)) / 100;
}
constexpr int getArmouryFor(int level) { // which strengthens a piece to that level
    return level - 2;
}

// Strengthening that cannot fail: gold fills what the chance lacks.
inline constexpr int kCertaintyVipLevel = 3;
constexpr int getCertaintyPrice(int chance) {
    return 100 - chance;
}

// Who may send for a merchant, and who may make five deals at once.
inline constexpr int kCallVipLevel = 2, kDealsVipLevel = 4, kDeals = 5;
inline constexpr int kCallPrice = 100; // in gold

// For silver the player refines a piece as long as some is left to him.
constexpr bool canRefineFor(int price, int silver) {
    return silver > price;
}

// Who may open the first, the second and the third hidden attribute of a piece.
inline constexpr int kAttributeVipLevels[] = {0, 2, 7};

} // namespace equipment
