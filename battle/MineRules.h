// The battle of the silver mines: who may go where, how crowded a mine is, and what helps. The game shows it,
// and whoever decides reckons with it.
//
// Kingdoms are 0 to 2. A spot's owner, its level and its neighbours stand in the table of the mines; a
// camp has the level 0.
#pragma once

#include <array>
#include <cstddef>

namespace mines {

inline constexpr int kKingdoms = 3, kNobody = -1;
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

// --- how many dig there: the fewer, the more each of them finds

constexpr int getRoom(int level) {
    constexpr int kRooms[] = {0, 24, 28, 40, 48, 64};
    return level >= 0 && level <= 5 ? kRooms[level] : 0;
}
enum Crowd { Rich, Fair, Crowded, Overrun };
constexpr Crowd getCrowd(int people, int level) {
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
