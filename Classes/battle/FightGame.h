// Joins the rules of battle, which know nothing of the game, to the game.
#pragma once

#include "engine/actions/action.h"
#include "engine/system/clock.h"
#include "rules/battle/FightControl.h"

// A battle with the game's tables and sounds, a member of whoever shows it.
class GameFight : public FightControl {
public:
    GameFight();
};

FightTables& fightTables();

// Trial battles for a part of a frame, until one says no.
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

// The end of an animation: the battle goes on.
engine::Action* finish(const FightDone& done);
