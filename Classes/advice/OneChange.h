// What the player could order at once, against the foe of a battle: two change places, somebody comes from
// home for another, or all stand as in one of his other formations.
//
//     OneChange changes(duel);
//     while (changes.fight()) {} // or a few battles a frame
//     if (prospectOf(changes.getRecord(changes.getBest())).isWorthAWord(prospectOf(changes.getRecord(0))))
//     ...
#pragma once

#include "Classes/ui/Scout.h"
#include "rules/battle/FightTrials.h"

class OneChange : public FightTrials {
public:
    explicit OneChange(const FightDuel& duel);
    int getFormation(size_t army) const { return formations_[army]; }

private:
    void addReserves(const FightDuel& duel);
    void addFormations(const FightDuel& duel);

    std::vector<int> formations_; // of each army
};

Prospect prospectOf(const FightTrials::Record& record);
