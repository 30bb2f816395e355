// The battle of the silver mines: who may go where, how crowded a mine is, and what helps. The game shows it,
// and whoever decides reckons with it.
//
//     mines::Field field;
//     for (const auto& row : table) field.spots.push_back({row.level, row.relationship});
//     field.spots[12].owner = 1;
//     if (field.getDeed(kingdom, from, 12) == mines::Raid) ...     // he may attack those who dig there
//
// Kingdoms are 0 to 2.
#pragma once

#include "rules/RealmRules.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace mines {

using realm::kKingdoms;
inline constexpr int kNobody = -1;
inline constexpr std::array<int, kKingdoms> kCamps = {0, 27, 30}; // by their kingdoms

// --- who is whose enemy

using Alliance = std::array<bool, kKingdoms>; // who belongs to it; nobody, or two

constexpr int getAlly(const Alliance& alliance, int kingdom) { // kNobody without one
    if (kingdom < 0 || kingdom >= kKingdoms || !alliance[size_t(kingdom)]) return kNobody;
    for (int other = 0; other < kKingdoms; ++other) {
        if (other != kingdom && alliance[size_t(other)]) return other;
    }
    return kNobody;
}
constexpr bool isEnemy(const Alliance& alliance, int kingdom, int owner) {
    return owner != kNobody && owner != kingdom && owner != getAlly(alliance, kingdom);
}

// A mine with enemies round it is in danger.
enum Danger { Safe, Threatened, Surrounded, Besieged };
constexpr Danger getDanger(int enemies) {
    return enemies == 3                   ? Threatened
           : enemies == 4 || enemies == 5 ? Surrounded
           : enemies == 6                 ? Besieged
                                          : Safe;
}

// --- the field

struct Spot {
    int level = 0;               // 0: a camp, which nobody enters, attacks or digs in
    std::vector<int> neighbours; // one for each side; below 0 there is none
    int owner = kNobody;
};

// What a lord does at a mine, by the numbers of the tokens for it.
enum Deed { Nothing, Raid, Move, Disturb };

class Field {
public:
    std::vector<Spot> spots; // by their ids
    Alliance alliance{};

    bool has(int spot) const { return spot >= 0 && size_t(spot) < spots.size(); }
    bool hasSilver(int spot) const { return has(spot) && spots[size_t(spot)].level > 0; }
    bool isEnemy(int kingdom, int spot) const {
        return has(spot) && mines::isEnemy(alliance, kingdom, spots[size_t(spot)].owner);
    }
    bool isNeighbour(int from, int to) const {
        return has(from) && has(to) && std::ranges::count(spots[size_t(from)].neighbours, to) > 0;
    }

    // What somebody who stands at "from" can do at another mine: without a token he moves to a neighbour or
    // attacks it. A token is good for one thing only; those for raids and moves carry him anywhere.
    Deed getDeed(int kingdom, int from, int to, Deed token = Nothing) const {
        const bool isFar = token == Raid || token == Move;
        if (!hasSilver(to) || !has(from) || from == to || !(isFar || isNeighbour(from, to))) return Nothing;
        const Deed deed = !isEnemy(kingdom, to) ? Move : token == Disturb ? Disturb : Raid;
        return token == Nothing || token == deed ? deed : Nothing;
    }

    int countEnemies(int kingdom, int around) const { // camps included
        return !has(around) ? 0 : int(std::ranges::count_if(spots[size_t(around)].neighbours, [&](int spot) {
            return isEnemy(kingdom, spot);
        }));
    }
    Danger getDanger(int spot) const { // of a mine, for whoever holds it
        return !hasSilver(spot) || spots[size_t(spot)].owner == kNobody
                   ? Safe
                   : mines::getDanger(countEnemies(spots[size_t(spot)].owner, spot));
    }
};

// --- how many dig there: the fewer, the more each of them finds

constexpr int getRoom(int level) {
    constexpr int kRooms[] = {0, 24, 28, 40, 48, 64};
    return level >= 0 && level <= 5 ? kRooms[level] : 0;
}
enum Crowd { Rich, Fair, Crowded, Overrun };
constexpr Crowd getCrowd(int64_t people, int level) {
    const int room = getRoom(level);
    return 10 * people <= room      ? Rich
           : 4 * people <= room     ? Fair
           : 5 * people <= 3 * room ? Crowded
                                    : Overrun;
}

// --- what helps an army

// Percent of attack and defence for a kingdom that is in trouble, by the number that clients know.
inline constexpr std::array<int, 3> kBonuses = {10, 30, 50};

// So many attacks he beats off before his men are relieved. `wins` is how often they were encouraged to hold
// out.
constexpr int getMostDefences(int vip, int wins) {
    const int own = vip < 1 || vip > 10 ? 10 : 12 + (vip - 1) / 2;
    return own + wins / 5;
}

inline constexpr int kScoutsPrice = 5; // gold

} // namespace mines
