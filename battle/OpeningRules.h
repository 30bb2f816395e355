// What opens to a player on his way: with his level, or with the game step to which the campaign brings him.
#pragma once

namespace opening {

inline constexpr int kArena = 13, kLegions = 21, kOffices = 21;                      // levels
inline constexpr int kTavern = 400, kSciences = 400, kWorld = 2000, kWashing = 4000; // game steps

} // namespace opening
