// What food and the workshop's wares cost and bring. The game shows it, and whoever trades reckons with it.
#pragma once

#include <cstdint>

namespace trade {

// --- the food market, in silver

inline constexpr int kFoodUnit = 100; // food is traded in hundreds

// The market buys and sells so much in a day: an evening of careful battles takes no more. The black market
// always has some.
constexpr int getFoodADay(int roomInGranary) {
    return roomInGranary / 4;
}

// Whoever sells is paid by the price in whole hundredths, whoever buys by the price itself: 300 food at 1.15
// bring 342 silver and cost 345.
constexpr int64_t getFoodYield(int food, double price) {
    return food * int64_t(price * 100) / 100;
}

constexpr int64_t getFoodCost(int food, double price, bool isBlackMarket) { // which asks double
    return int64_t(food * price * (isBlackMarket ? 2 : 1));
}

// --- the workshop

inline constexpr int kLuckPrice = 2, kPassagePrice = 20; // gold, for a better chance and for a sale overseas
inline constexpr int kPassageVipLevel = 6;
inline constexpr int kDearestProduction = 100; // gold, for those beyond the table
inline constexpr double kForeignLevel = 2;     // of the prices overseas

constexpr int getRoom(int workshopLevel) { // for wares
    return 2 * workshopLevel;
}

// What all pieces of a ware bring, in silver and fractions of it.
constexpr double getWarePrice(int quality, int pieces, int accountants, bool isHot, double priceLevel) {
    return (3000 + 200 * quality) * (1 + 0.002 * accountants + (isHot ? 0.3 : 0)) * priceLevel * 0.5 * pieces;
}

} // namespace trade
