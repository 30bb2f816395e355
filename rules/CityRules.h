// What a lord pays for the services of his castle and how far they go. The game shows it, and whoever takes
// it reckons with it.
#pragma once

#include "engine/base/json.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iterator>

namespace city {

inline constexpr int kLeviesADay = 50; // in the first days there are more

// What either answer to an incident changes, by the numbers in its row.
enum IncidentEffect { Loyalty, Silver, Prestige, Gold, Levies, Rest };
inline constexpr int kForEachLevel = 1000; // added to the number: the amount is for each of the lord's levels

constexpr int getIncidentEffect(int type) {
    return type % kForEachLevel;
}

constexpr int64_t getIncidentAmount(int type, int amount, int level) {
    return type >= kForEachLevel ? int64_t(amount) * level : amount;
}

// What the level of a building brings, by a line of buildPar.json: up to a level, so much for each of
// `amount` and so much besides.
inline int onLine(const Json::Value& line, int level, int amount) {
    int value = 0;
    for (const Json::Value& part : line) {
        value = int(json::real(part, 1u) * amount + json::real(part, 2u));
        if (level <= json::integer(part, 0u)) break;
    }
    return value;
}

// The treasury holds the next main hall, which is dearer than all else that a lord can raise, and a day's
// levies of loyal people besides. It is as old as the hall; `parameters` are those of buildPar.json.
inline int64_t getRoomForSilver(const Json::Value& parameters, int hall, int hallPrice) {
    constexpr int kLeastLevel = 8;
    const int level = std::max(kLeastLevel, hall);
    const auto at = [&](const char* line) {
        const Json::Value& values = json::member(parameters, line);
        const int last = values.isArray() ? int(values.size()) : 0;
        return int64_t(json::integer(json::element(values, size_t(std::max(1, std::min(level, last)) - 1))));
    };
    return hallPrice * at("upgrade_silver_par") + kLeviesADay * at("levy") * (100 + 2 * level) / 100;
}

constexpr int64_t getRoomWithScience(int64_t room, int science) { // strongrooms, or granaries
    return room * (100 + 2 * science) / 100;
}

// Enough for an evening of hard battles.
constexpr int getRoomForFood(int granary) {
    return 10000 + 100 * granary + 10 * granary * granary;
}

constexpr int getRoomForSoldiers(int barracks) { // who wait there for their heroes
    return 6000 + 1500 * barracks;
}

// --- gold

constexpr int getClearCDPrice(int seconds, int secondsPerGold) { // by the cooldown's row; never too cheap
    return seconds < 1 ? 0 : (seconds - 1) / std::max(1, secondsPerGold) + 1;
}

constexpr int getCreateBuildPrice(int queues) { // of one more building queue
    constexpr int kPrices[] = {1000, 1000, 50, 100, 200, 500};
    return queues >= 0 && queues < int(std::size(kPrices)) ? kPrices[queues] : 1000;
}

constexpr int getVipLevelBuyBuild(int vipLevel) { // the building queues that one may have
    constexpr int kQueues[] = {3, 3, 4, 4, 5, 6, 6, 7, 7, 8, 9};
    return kQueues[std::clamp(vipLevel, 0, int(std::size(kQueues)) - 1)];
}

constexpr int64_t getForcedLevyPrice(int dearer) { // after so many that have made it dearer
    return 2 * (int64_t(dearer) + 1);
}

inline constexpr int kOrderPrice = 40, kOrdersADay = 20, kPortraitPrice = 50;

// One order comes by itself each time, at the same moments for everybody, until a lord has so many.
inline constexpr int kOrderTime = 1200, kOrdersByThemselves = 50; // seconds

// Portraits are those of heroes, by their ids. Until he buys one a lord has the face of his own kingdom.
inline constexpr int kLordsPortrait = 71;

// --- what comes unasked

inline constexpr int kFoundGold = 10;     // with luck, by a levy
inline constexpr int kSalariesAtOnce = 3; // for whoever rises to an office

// --- the people's loyalty, from 0 to 100: loyal people pay more

constexpr int kMostLoyalty = 100;

constexpr int getLevyPercent(int loyalty) {
    return 55 + loyalty / 2;
}

// They count who comes home from a battle, and in a few of them they are as loyal as its end deserves. So the
// first army that is wasted costs the most, and whoever is hated is forgiven the soonest. Eight men of ten
// are all that anybody asks for: no victory can be greater. Of those who are missing besides, the first ones
// weigh the most, so that a close victory is dear, and a defeat not much dearer.
inline constexpr int kLoyalTen = 8; // with so many of ten at home it rises, however loyal they are
constexpr int getLoyaltyFor(int loyalty, int64_t soldiers, int64_t fallen) {
    constexpr int kMemory = 4; // battles
    const int64_t home =
        fallen < soldiers ? std::min<int64_t>(100, 1000 * (soldiers - fallen) / (kLoyalTen * soldiers)) : 0;
    return (int(home * home / 100) - loyalty) / kMemory;
}

// --- food

// A thousand recruits eat three times their lord's level, and a science makes it last longer. In single
// precision; halves go to the even number.
inline int64_t getFoodFor(int soldiers, int level, int dryRations) {
    const float thrift = 1 + 0.02f * float(dryRations);
    return int64_t(std::nearbyint(3 * float(level) * float(soldiers) / (1000 * thrift)));
}

// Of those who fall in a battle, surgeons send so many back to the barracks.
constexpr int64_t getSaved(int64_t fallen, int surgeons) {
    return fallen * surgeons / 100;
}

inline int64_t getSoldiersFor(int food, int level, int dryRations) {
    const float thrift = 1 + 0.02f * float(dryRations);
    return int64_t(std::nearbyint(float(food) * thrift / (3 * float(level)) * 1000));
}

} // namespace city
