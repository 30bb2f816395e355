// Battles that are only tried, a few in each frame, with the game's tables.
//
//     FightTrials trials(fightTables(), duel, 0);
//     if (!fightForAMoment([&] { return trials.fight(); })) tell(trials.getRecord(0));
#pragma once

#include "engine/system/clock.h"
#include "rules/battle/FightTables.h"

FightTables& fightTables();

// For a part of a frame, until one says no.
template <class Fight>
bool fightForAMoment(const Fight& fight) {
    constexpr int kBattles = 100;      // a quick machine needs no more
    constexpr double kSeconds = 0.002; // the last battle may take longer
    const double end = engine::clock::monotonic() + kSeconds;
    for (int i = 0; i < kBattles; ++i) {
        if (!fight()) return false;
        if (engine::clock::monotonic() > end) break;
    }
    return true;
}
