// What a legion's emblem, its members' offices and its technologies cost and bring. Screens show it before
// somebody decides, and whoever takes and gives reckons with it.
#pragma once

#include <cstddef>
#include <cstdint>

namespace legion {

// Offices, from 0, the leader, to the ordinary member.
inline constexpr int kLeader = 0, kDeputy = 1, kPrivate = 6;
inline constexpr int kLeastGiven = 1000; // more than that opens the way to an office

// The office that a place among the members opens, by what they have given; 0 is no place.
constexpr int getOfficeAt(int place) {
    if (place < 1) return kPrivate;
    return place <= 2 ? kDeputy : place <= 6 ? 2 : place <= 14 ? 3 : place <= 30 ? 4 : 5;
}

inline constexpr int kFinestEmblem = 10;
inline constexpr struct {
    int price, members; // gold for the next one, and how many more it lets in
} kEmblems[] = {{100, 5},   {200, 5},    {500, 10},   {1000, 10},  {2000, 10},
                {5000, 10}, {10000, 20}, {20000, 30}, {50000, 50}, {0, 0}};

constexpr int getMostMembers(int level, int emblem) {
    int most = level + 50;
    for (int i = 1; i < emblem && i < kFinestEmblem; ++i) most += kEmblems[i - 1].members;
    return most;
}

// Technologies, by their places in the table.
inline constexpr size_t kHall = 0, kBuilders = 4; // the legion's own level; who makes all of them cheaper
inline constexpr int kHighest = 100;
inline constexpr int kStorms = 10; // the legion's level from which it may storm a city

// Silver for the next level: the technology's factor times the base of its level.
constexpr int64_t getPrice(int factor, int base, int builders) {
    return int64_t(factor) * base * (1000 - 5 * builders) / 1000;
}

constexpr int getMostGiven(int level) { // by a lord in a day
    return 200 * level;
}

} // namespace legion
