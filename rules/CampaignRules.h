// The armies on the campaign's road, and what victories over them are worth. The game shows it, and whoever
// pays reckons with it.
#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace campaign {

enum ArmyKind { kOrdinary, kElite, kCommander, kLegion }; // the last one is for teams

// Armies are numbered from 1001 on, those of the next map from 2001 on. The maps themselves begin with 0.
constexpr int getMapOf(int army) {
    return std::max(0, army / 1000 - 1);
}
constexpr int getStepBefore(int map) { // how far somebody is who has beaten nobody there yet
    return 1000 * (map + 1);
}

// The step to which a first victory over an army brings the game and its tutorial; 0: it stays where it is.
constexpr int getStepAfter(int army) {
    constexpr struct {
        int army, step;
    } kSteps[] = {{1001, 100},  {1002, 200},  {1003, 250},  {1004, 260},  {1008, 300},
                  {1009, 400},  {1010, 500},  {1014, 550},  {1015, 600},  {1019, 999},
                  {1020, 1000}, {2029, 2000}, {3004, 2900}, {3019, 3010}, {4017, 3200}};
    for (const auto& known : kSteps) {
        if (known.army == army) return known.step;
    }
    return 0;
}

// Whose men have lost the first battle comes over to the victor, so that there is somebody to line up.
inline constexpr int kFirstBand = 1001, kFirstComrade = 15;

// How a first battle ends he finds out by himself. Only where he is far too weak for an ordinary army he hears
// it before; elites and commanders catch whoever comes to count them. The first armies still let him look, so
// that he learns what there is to see.
enum Veil { kOpen, kThick, kThin };
inline constexpr int kFirstVeiled = 1003;
constexpr Veil getVeil(int army, int kind, bool hasFoughtIt) {
    if (hasFoughtIt || kind == kLegion || army < kFirstVeiled) return kOpen;
    return kind == kOrdinary ? kThin : kThick;
}

// A commander who has been beaten sits in the tavern. With the last rebel comes who has healed both sides.
inline constexpr int kLastRebel = 1020, kPhysician = 26;

// Whoever comes back after a defeat meets the same army, as good as whole: better places or a step forward
// beat it, not a second blow. While it holds out again and again more and more are missing, so that nobody
// stands before a wall for days; but most of it is always there, and all of it once it has been beaten. So
// many it has next time, of all, of those who stood there and of those who fell.
constexpr int64_t getSoldiersNextTime(int64_t all, int64_t soldiers, int64_t fallen) {
    constexpr double kMissedAtFirst = 0.03, kMissedLater = 0.15, kAlwaysThere = 0.6;
    const double missed = soldiers < all ? kMissedLater : kMissedAtFirst;
    return std::min(
        soldiers, std::max(int64_t(kAlwaysThere * double(all)), soldiers - int64_t(missed * double(fallen))));
}
// In percent of all: each troop lacks as many.
constexpr int getGapNextTime(int64_t all, int64_t soldiers, int64_t fallen) {
    return int(100 - 100 * getSoldiersNextTime(all, soldiers, fallen) / std::max<int64_t>(1, all));
}

// The number of the land on which an army stands. Each place of the first chapters has its own, from its
// first army on. Later the land changes with each ten armies: plain, steppe, snow, night, river, pass,
// autumn, jungle and harvest, by their numbers.
inline int getBattlefield(int army) {
    struct Place {
        int first, land;
    };
    constexpr Place kLandsOfPlaces[] = {{1001, 9},  {1008, 10}, {1016, 11}, {2001, 12}, {2007, 13},
                                        {2014, 14}, {2022, 15}, {2026, 16}, {3001, 17}, {3008, 18},
                                        {3015, 19}, {4001, 20}, {4008, 21}, {4015, 22}};
    constexpr std::string_view kLands[] = {"43",   "13",  "61",  "430", "761", "215", "560",
                                           "7476", "603", "340", "305", "130", "523"};
    constexpr int kFirstOfOthers = 5;
    const int chapter = army / 1000 - kFirstOfOthers;
    if (chapter < 0) {
        const auto next = std::ranges::upper_bound(kLandsOfPlaces, army, {}, &Place::first);
        return next == std::begin(kLandsOfPlaces) ? 0 : std::prev(next)->land;
    }
    if (size_t(chapter) >= std::size(kLands)) return 0;
    const std::string_view lands = kLands[chapter];
    return lands[size_t(std::max(0, army % 1000 - 1)) / 10 % lands.size()] - '0';
}

// Where the captains of an army stand, the first ones in front.
inline constexpr int kPlaces[] = {1, 0, 2, 4, 3, 5, 7, 6, 8};

// The troops of a garrison have numbers, since armies of a battle are told apart by their names: "Archers of
// Ye" and "Archers of Liyang" are "Archers 1" and "Archers 2".
inline std::vector<std::string> getGarrisonNames(std::vector<std::string> names) {
    std::map<std::string, int> counts;
    for (std::string& name : names) {
        const size_t home = name.find(" of ");
        if (home != name.npos)
            name = name.substr(0, home) + " " + std::to_string(++counts[name.substr(0, home)]);
    }
    return names;
}

// So many lords a legion takes: each of them leaves after his last victory, and one remains.
constexpr int getLeastLords(int armies, int mostWins) {
    return armies / std::max(1, mostWins) + 1;
}

// So many times the merit of an army's row for a lord who is so many levels ahead of it. An army of one's own
// size brings most; one that is far beneath brings little.
constexpr double getMeritFactor(int levelsAhead) {
    if (levelsAhead > 18) return 1;
    if (levelsAhead > 12) return 10 - 0.5 * levelsAhead;
    return levelsAhead > 0 ? 5 : std::min(10.0, 5 - 0.25 * levelsAhead);
}

// A science adds a per cent a level.
constexpr int getMerit(int reward, int levelsAhead, int chronicle) {
    return int(reward * (1 + 0.01 * chronicle) * getMeritFactor(levelsAhead));
}

inline constexpr int kAllStars = 5; // of a victory

// Whoever wins better than ever before is paid for it, once: so much besides for each star that is new there.
constexpr int getMeritForStar(int merit) {
    return (merit + 4) / 5;
}

// In a team battle each further victory of an army adds to its merit.
constexpr double getStreakBonus(int wins) {
    return wins <= 1 ? 0 : std::min(0.6, 0.1 + 0.05 * wins);
}

} // namespace campaign
