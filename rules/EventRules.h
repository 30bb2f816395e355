// Who takes part in the great events: lords of a kingdom who have come far enough, once their server is old
// enough. The game shows a way in only to those whom whoever decides lets in.
//
//     if (!events::kMines.admits({.kingdom = 0, .level = 30, .days = 10})) ...
//
// When they take place stands in Calendar.h.
#pragma once

#include <cstdint>

namespace events {

struct Lord {
    int kingdom, level;
    int64_t days; // since his server opened, whole ones
};

enum Obstacle { Nothing, LowLevel, YoungServer, NoKingdom };

struct Entry {
    int level, days;

    constexpr Obstacle getObstacle(const Lord& lord) const {
        return lord.level < level                     ? LowLevel
               : lord.days < days                     ? YoungServer
               : lord.kingdom < 0 || lord.kingdom > 2 ? NoKingdom
                                                      : Nothing;
    }
    constexpr bool admits(const Lord& lord) const { return getObstacle(lord) == Nothing; }
};

inline constexpr Entry kSiege{30, 0}; // to sign a legion up; anybody may fight for it
inline constexpr Entry kThrone{30, 12}, kWar{30, 0}, kMines{30, 10};

} // namespace events
