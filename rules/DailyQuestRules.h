// The tasks of a day that a player chooses: what there is to do, how often, and what it brings. The game
// shows it, and whoever hands it out goes by the same lines.
#pragma once

#include <algorithm>

namespace daily {

enum Kind { Levy, TradeFood, Strengthen, Wash, SpendGold, Campaign, TakeFarm, TakeMine, AttackLord, kKinds };

inline constexpr int kFirstLevel = 40; // of the player, from which on he has them
inline constexpr int kMostStars = 10, kLimit = 6 /* a day */,
                     kPrice = 10 /* gold: for others, or to finish */;
inline constexpr int kRefreshVip = 2, kFinishVip = 4;

constexpr int getRequireFinishTimes(int stars) {
    return stars;
}

// A week begins with tasks of one star. Each time he finishes one of the most, the next has one more.
constexpr int getMostStars(int finished) { // the most of this week
    return std::clamp(finished, 0, kMostStars - 1) + 1;
}

constexpr int pick(const int (&table)[kKinds][kMostStars], int kind, int stars) {
    return kind >= 0 && kind < kKinds && stars > 0 && stars <= kMostStars ? table[kind][stars - 1] : 0;
}

constexpr int getMerit(int kind, int stars) {
    constexpr int kMerit[kKinds][kMostStars] = {
        {120, 240, 360, 480, 600, 720, 840, 960, 1080, 1200},
        {120, 240, 360, 480, 600, 720, 840, 960, 1080, 6000},
        {120, 240, 360, 480, 600, 720, 840, 960, 1080, 6000},
        {120, 240, 360, 480, 600, 720, 840, 960, 1080, 6000},
        {120, 240, 360, 480, 600, 720, 840, 3840, 4860, 1200},
        {120, 240, 360, 480, 600, 2160, 840, 3840, 4860, 6000},
        {120, 240, 360, 480, 1500, 2160, 2940, 3840, 4860, 6000},
        {120, 240, 360, 480, 1500, 2160, 2940, 3840, 4860, 6000},
        {120, 240, 360, 480, 1500, 2160, 2940, 3840, 4860, 6000},
    };
    return pick(kMerit, kind, stars);
}

constexpr int getEquipment(int kind, int stars) { // its row, or 0
    constexpr int kEquipment[kKinds][kMostStars] = {
        {0, 0, 0, 0, 4001, 4005, 4002, 4015, 4017, 4020}, {0, 0, 0, 0, 4006, 4010, 4014, 4016, 4018, 4017},
        {0, 0, 0, 0, 4003, 4011, 4004, 4015, 4017, 4018}, {0, 0, 0, 0, 4007, 4012, 4002, 4016, 4018, 4017},
        {0, 0, 0, 0, 4008, 4013, 4014, 4014, 4015, 4020}, {0, 0, 0, 0, 4009, 4003, 4004, 4004, 4016, 4017},
        {0, 0, 0, 0, 0, 4007, 4011, 4002, 4015, 4018},    {0, 0, 0, 0, 0, 4008, 4012, 4014, 4016, 4017},
        {0, 0, 0, 0, 0, 4009, 4013, 4004, 4016, 4018},
    };
    return pick(kEquipment, kind, stars);
}

} // namespace daily
