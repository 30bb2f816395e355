// What opens to a player on his way: with his level, or with the game step to which the campaign brings him.
#pragma once

#include "rules/Buildings.h"

namespace opening {

inline constexpr int kFields = 11, kFoodMarket = 12, kArena = 13, kMerchants = 20, kMines = 21, kLegions = 21,
                     kOffices = 21, kWarEvents = 24, kInheritance = 30, kWorkshop = 34; // levels
inline constexpr int kTavern = 400, kSciences = 400, kWorld = 2000, kWashing = 4000;    // game steps

// Buildings for which the main hall makes room, at which level of it; the academy comes with the campaign.
inline constexpr struct {
    int hall, building;
} kGrounds[] = {{5, buildings::FolkHouses},
                {5, buildings::CountingHouse},
                {8, buildings::Treasury},
                {kFoodMarket, buildings::Granary},
                {kWorkshop, buildings::Workshop}};

// The main hall waits at some levels for the campaign. The maps that it waits for end below its level,
// further below the higher it is: a lord who fights each day never waits for long.
inline constexpr struct {
    int level, gameStep;
} kHallWaits[] = {{12, 1000}, {20, 2000},  {30, 3000},   {40, 4000},   {60, 6000},   {70, 7000},
                  {80, 8000}, {100, 9000}, {110, 10000}, {120, 11000}, {130, 12000}, {140, 13000}};

constexpr int getStepAbove(int hallLevel) { // without which it rises no further; 0: it need not wait
    for (const auto& wait : kHallWaits) {
        if (wait.level == hallLevel) return wait.gameStep;
    }
    return 0;
}

} // namespace opening
