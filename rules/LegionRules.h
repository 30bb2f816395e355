// What a legion's emblem, its members' offices and its technologies cost and bring. Screens show it before
// somebody decides, and whoever takes and gives reckons with it.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <string_view>

namespace legion {

// Offices, from 0, the leader, to the ordinary member.
inline constexpr int kLeader = 0, kDeputy = 1, kPrivate = 6;
inline constexpr int kLeastGiven = 1000; // more than that opens the way to an office

// The office that a place among the members opens, by what they have given.
inline constexpr int kPlaces[] = {0, 2, 6, 14, 30}; // the last one for each office
constexpr int getOfficeAt(int place) {
    int office = kDeputy;
    while (office < int(std::size(kPlaces)) && place > kPlaces[office]) ++office;
    return office;
}

// Whether a member may take the office that his place opens.
enum class Promotion { Possible, Highest, GivenTooLittle, OthersGaveMore };
constexpr Promotion getPromotion(int office, int given, int place) {
    if (office <= kDeputy) return Promotion::Highest;
    if (given <= kLeastGiven) return Promotion::GivenTooLittle;
    return getOfficeAt(place) < office ? Promotion::Possible : Promotion::OthersGaveMore;
}

// Whom somebody with an office may expel.
constexpr bool mayExpel(int office, int member) {
    return office <= kDeputy && office < member;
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

inline constexpr int kFoundingStep = 3000, kFoundingMerit = 500;                // of the campaign; the price
inline constexpr int kLongestName = 12, kLongestWords = 40, kLongestMail = 140; // letters

// Technologies, by their places in the table. What a level brings to every member is a per cent, but for the
// arts of battle.
enum Art : size_t {
    kHall,         // the legion's own level
    kTaxOffice,    // of a levy's silver
    kSharedFields, // of a farm's yield
    kSharedMines,
    kBuilders,     // make all of them cheaper
    kDrillMasters, // of the experience from training
    kSteel,
    kShields,
    kHospital,
    kChronicle, // of the merit from raids
};
inline constexpr int kHighest = 100;
inline constexpr double kMoreDamage = 0.002, kLessDamage = 0.002, kHealed = 0.003; // at every level
inline constexpr int kStorms = 10; // the legion's level from which it may storm a city

// Silver for the next level: the technology's factor times the base of its level.
constexpr int64_t getPrice(int factor, int base, int builders) {
    return int64_t(factor) * base * (1000 - 5 * std::clamp(builders, 0, kHighest)) / 1000;
}

constexpr int getMostGiven(int level) { // by a lord in a day
    return 200 * level;
}
inline constexpr int kSilverAPoint = 10; // by which members are told apart

// As how many gifts one counts: all that a lord may give in a day makes three, at once or bit by bit.
inline constexpr int kGiftsADay = 3;
constexpr int countGifts(int silver, int level) {
    const int most = std::max(1, getMostGiven(level));
    return int((int64_t(silver) * kGiftsADay + most - 1) / most);
}

// Whether a legion fights in a siege: the one that holds the city, or the one that storms it. Its level is -1
// while nobody does.
constexpr bool fights(std::string_view legion, std::string_view holder, std::string_view attacker,
                      int attackerLevel) {
    return !legion.empty() && attackerLevel != -1 && (legion == holder || legion == attacker);
}

} // namespace legion
