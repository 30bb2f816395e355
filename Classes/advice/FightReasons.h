// Why a battle goes as it does, in a sentence: who falls and to whom, and what another order has changed most
// of that. All of it is counted in trials, so it names nothing that doesn't happen there.
//
//     const Reason reason = reasons::findChange(before, after, foe);
//     if (!reason.words.empty()) say(text("FightReason_Now", reason.words));
#pragma once

#include "Classes/ui/Scout.h"
#include "rules/battle/FightTrials.h"

#include <string>
#include <vector>

namespace reasons {

struct Course { // of the battles of an army
    const FightArmy& army;
    const FightTrials::Record& record;
};

Reason findWound(const Course& now, const FightArmy& foe); // what hurts most as he stands
Reason findCause(const Course& now, const FightArmy& foe); // and how those strike who do it
// What has made the second one better or worse. No words when it hasn't.
Reason findChange(const Course& before, const Course& after, const FightArmy& foe);

std::string tellOfHero(const Course& now, const FightArmy& foe, size_t place);
std::string tellOfFoe(const Course& now, size_t place); // of this army's
// Whom these words name, by their places: the foes who fell most of his men, and the hero whom a foe strikes
// most. Nobody when it is a bit of everybody.
std::vector<int> findStrikers(const Course& now, const FightArmy& foe, size_t place);
int findVictim(const Course& now, size_t place); // -1: nobody

int getRound(const FightTrials::Fate& fate, int fights); // in which he falls, if he mostly does; else 0

} // namespace reasons
