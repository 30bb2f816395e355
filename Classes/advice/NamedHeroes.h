// Whom the player has last been told to take along, and against whom: that is no idea of his own.
#pragma once

#include "Classes/runtime/Singleton.h"

#include <set>
#include <string>

struct NamedHeroes : Singleton<NamedHeroes> {
    std::set<int> heroes;
    std::string against;

    bool has(int hero, const std::string& foe) const { return foe == against && heroes.contains(hero); }
};
