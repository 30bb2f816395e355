// How far a town has come, for all to see: its houses are drawn anew at some of their levels, and what lies
// round them grows with the main hall from a village to a city. Whoever moves to one of the realm's cities
// finds another place there.
#pragma once

#include "Classes/CommonFunction.h"
#include "rules/RealmRules.h"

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

// The ground of the towns of a kingdom, each as it lies in a village and in a city of the realm.
struct Ground {
    const char *village, *city;
};
inline constexpr Ground kGround{"city_background_%d.jpg", "city_capital_%d.jpg"},
    kSnow{"city_winter_%d.jpg", "city_capital_winter_%d.jpg"},
    kLamps{"city_lights_%d.webp", "city_capital_lights_%d.webp"}; // what shines there by night

// `home` is where the lord lives. In the cities it is the hall's last look that changes the ground.
inline std::string getGround(const Ground& of, int kingdom, int home, int stage, int hallLevel) {
    if (realm::isVillage(home)) return getPicture(formatString(of.village, kingdom), stage);
    return getPicture(formatString(of.city, kingdom), hallLevel >= kNewLooks[3]);
}

} // namespace townlooks
