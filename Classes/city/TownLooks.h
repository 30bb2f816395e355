// How far a town has come, for all to see: its houses are drawn anew at some of their levels, and what lies
// round them grows with the main hall from a village to a city.
#pragma once

#include <algorithm>
#include <string>

namespace townlooks {

inline constexpr int kNewLooks[] = {5, 10, 20, 40}; // levels of a building

constexpr int getLook(int level) { // from 0
    return int(std::ranges::count_if(kNewLooks, [level](int from) { return from <= level; }));
}

constexpr int getStage(int hallLevel) { // 0 is a village, 1 a town, 2 a city
    return std::clamp(getLook(hallLevel) - 1, 0, 2);
}

// The first look has the plain name, the others their number before its ending.
inline std::string getPicture(std::string name, int look) {
    const size_t ending = name.rfind('.');
    if (look && ending != name.npos) name.insert(ending, "_" + std::to_string(look));
    return name;
}

} // namespace townlooks
