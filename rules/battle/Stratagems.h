// Who acts by stratagem instead of striking, and what it does.
#pragma once

#include "rules/battle/FightTables.h"

namespace stratagems {

// The "actionEffectType" of soldiers. Those without a name only do harm.
enum Kind { LIGHTNING = 1, ADVANCED_LIGHTNING, kCheer = 6, kDrum, kHeal, kGreatHeal, kConfuse = 12 };

constexpr bool isHealing(int kind) {
    return kind == kHeal || kind == kGreatHeal;
}

inline constexpr int kScholar = 2; // a "soldierType"
inline bool isScholar(const FightSoldier& soldier) {
    return soldier.soldierType == kScholar;
}
inline bool isHealer(const FightSoldier& soldier) {
    return isScholar(soldier) && isHealing(soldier.actionEffectType);
}

} // namespace stratagems
