// What a lord's men know of the formations by themselves. The main hall tells it, and the practice server
// goes by it.
#pragma once

namespace formations {

// With this level of the main hall they know so much of each one's science: four heroes stand in all of them,
// so that no choice costs him one.
inline constexpr int kDrillingHall = 12, kDrilledLevel = 5;

} // namespace formations
