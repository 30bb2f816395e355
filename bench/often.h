// The same battle fought again and again, each time with other luck.
#pragma once

#include "rules/battle/FightControl.h"
#include "rules/battle/FightTrials.h"

// The part of them that the attacker wins. "look" sees each as it stands at its end; "luck" is the first
// one's.
template <class Look>
double fightOften(FightTables& tables, FightDuel duel, int fights, Look look, uint32_t luck = 1) {
    int won = 0;
    for (int i = 0; i < fights; ++i) {
        drawLuck(duel, luck + uint32_t(i));
        FightControl control(tables);
        control.loadData(duel);
        control.replay();
        won += control.duelData().armies[1].isDieAll();
        look(control.duelData());
    }
    return double(won) / fights;
}

inline double fightOften(FightTables& tables, const FightDuel& duel, int fights) {
    return fightOften(tables, duel, fights, [](const FightDuel&) {});
}
