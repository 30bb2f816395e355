// What money buys: packages of gold, the monthly card, and the VIP levels that come with them. The game shows
// it before the player buys, and whoever credits a purchase reckons with it.
#pragma once

#include "rules/Calendar.h"

#include <algorithm>
#include <span>
#include <string>
#include <string_view>

namespace store {

// All the gold that a player has bought makes his VIP level. What each takes, from 1 on, stands in
// vipconv.json.
inline constexpr int kVipLevels = 10;

constexpr int getVipLevel(std::span<const int> needed, int boughtGold) {
    size_t level = needed.size(); // the highest one that he has reached, in whatever order they stand
    while (level > 0 && boughtGold < needed[level - 1]) --level;
    return int(level);
}

// A newcomer gets more for his money, for three days after his name was entered.
inline constexpr int64_t kNewcomerSeconds = 3 * calendar::kDay;

constexpr bool isNewcomer(int64_t created, int64_t now) {
    return created + kNewcomerSeconds > now;
}

// Of a package's two amounts. Some have nothing special for newcomers.
constexpr int getGold(int usual, int forNewcomers, bool isNewcomer) {
    return isNewcomer && forNewcomers > 0 ? forNewcomers : usual;
}

// "A pouch of gold_0.99": what a package is, and what it costs.
inline std::string getPrice(const std::string& about) {
    return about.substr(about.find('_') + 1); // all of it without a "_"
}

constexpr bool isFree(std::string_view price) { // "0.00"
    return price.starts_with('0') && price.find_first_not_of("0.") == price.npos;
}

// The monthly card brings gold at once, as a package does, and then some on each of so many days: whenever he
// comes for it, at most once a day. It can be renewed when only a few are left.
inline constexpr char kCard[] = "month"; // the product
inline constexpr int kCardDays = 30, kCardGold = 50, kFewCardDays = 5;

enum CardStatus { Claim = 0, Buy = 1, Renew = 2, Claimed = 3 };

constexpr CardStatus getCardStatus(int daysLeft, bool isClaimedToday) {
    if (daysLeft <= 0) return Buy;
    if (!isClaimedToday) return Claim;
    return daysLeft <= kFewCardDays ? Renew : Claimed;
}

} // namespace store
