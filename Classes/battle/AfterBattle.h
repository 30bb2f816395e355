// What the game does as soon as a battle's screen is gone: it rewards, advises and teaches where the player
// has come from.
#pragma once

#include "Classes/advice/FightAdvice.h"

// The advice: nothing unless he has lost; it may still be sought.
void goOnAfterBattle(const FightDuel& duel, std::unique_ptr<FightAdvice> advice, bool isNews);
