// What the game does as soon as a battle's screen is gone: it rewards, advises and teaches where the player
// has come from.
#pragma once

#include "Classes/advice/FightAdvice.h"

// "advice" is null unless the player has lost, and may still be searching. "isNews": he has seen this battle
// for the first time.
void goOnAfterBattle(const FightDuel& duel, std::shared_ptr<FightAdvice> advice, bool isNews);
