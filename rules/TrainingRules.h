// How heroes learn, and for how much: by training, drills and education, up to their next rebirth. The game
// shows it, and whoever teaches them reckons with it.
#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>

namespace training {

// --- a time of training, in one of six modes

struct Duration {
    int hours;
    bool takesMerit;
    int gold, vipLevel;
};
inline constexpr Duration kDurations[] = {
    {1, false, 0, 0}, {8, true, 0, 0}, {12, true, 0, 0}, {48, false, 10, 3}};

// Hours x level x level / 40, in single precision.
constexpr int getMerit(const Duration& duration, int playerLevel) {
    const float level = float(playerLevel), anHour = level * 0.0041666668f * level * 6;
    return duration.takesMerit ? int(float(duration.hours) * anHour) : 0;
}

struct Mode {
    int times; // as much experience
    int gold, vipLevel;
};
inline constexpr Mode kModes[] = {{1, 0, 0}, {2, 5, 0}, {4, 10, 2}, {8, 20, 3}, {25, 60, 5}, {100, 200, 8}};

// An hour brings as much as a drill, and the drill ground adds a per cent a level.
constexpr int64_t getExperience(int drill, int drillGround, int mode, int64_t seconds) {
    const int times = kModes[std::clamp(mode, 0, int(std::size(kModes)) - 1)].times;
    return int64_t(drill) * (100 + drillGround) * times * seconds / (100 * 3600);
}

inline constexpr int kGoldDrillPrice = 20, kGoldDrillVipLevel = 5; // who may pay for a drill with gold

// --- the places for it

constexpr int getBuyPositionCost(int positions) { // of one more, in gold
    constexpr int kPrices[] = {0, 50, 100, 200, 500, 1000, 2000, 5000, 10000};
    return positions >= 0 && positions < int(std::size(kPrices)) ? kPrices[positions] : 0;
}

constexpr bool checkShowBuyPosition(int positions, int vipLevel) { // whether he may have one more
    constexpr int kMost[] = {3, 4, 4, 5, 5, 6, 7, 8, 8, 9, 9};
    return positions < kMost[std::clamp(vipLevel, 0, int(std::size(kMost)) - 1)];
}

// --- education, and rebirth

constexpr int getEducationMerit(int playerLevel) { // for the plain kind
    return 4 * playerLevel;
}

constexpr int getMostEducation(int heroLevel) { // that an attribute can have
    return heroLevel + 20;
}

constexpr int getRebornLvCorrect(int rebornLevel) { // the level of the next rebirth; 0 before the first one
    return std::max(rebornLevel, 51);
}

} // namespace training
