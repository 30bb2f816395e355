// What the chests of the market hold: it grows with whoever opens them. The game shows it to whoever thinks
// of buying one, and whoever hands it out reckons with it.
#pragma once

#include "rules/CityRules.h"
#include "rules/RealmRules.h"
#include "rules/TrainingRules.h"

#include <climits>
#include <vector>

namespace chests {

struct Owner {
    int level, levy; // silver that one of his levies brings him now
    int mostSoldiers;
};

struct Goods {
    int64_t silver, food;
    int merit, prestige, orders;
};

inline Goods getGoods(const Json::Value& chest, const Owner& owner) {
    constexpr int kHours = 24;
    const auto count = [&](const char* good) { return json::integer(chest, good); };
    return {int64_t(count("levies")) * owner.levy,
            count("food") * city::getFoodFor(owner.mostSoldiers, owner.level, 0) / 6,
            training::getMerit({count("merit") * kHours, true, 0, 0}, owner.level),
            realm::getPrestige(count("prestige"), owner.level), count("orders")};
}

// Of all its pieces those that one of his heroes can wear soon, or else those for which he has to wait the
// least.
template <class F>
std::vector<int> getPieces(const Json::Value& ids, int highestHero, F getLevel) {
    constexpr int kSoon = 5; // levels
    std::vector<int> pieces = json::list<int>(ids);
    int lowest = INT_MAX;
    for (const int piece : pieces) lowest = std::min(lowest, getLevel(piece));
    std::erase_if(pieces, [&](int piece) { return getLevel(piece) > std::max(lowest, highestHero + kSoon); });
    return pieces;
}

} // namespace chests
