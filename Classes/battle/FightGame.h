// Joins the rules of battle, which know nothing of the game, to the game.
#pragma once

#include "Classes/advice/Trials.h"
#include "engine/actions/action.h"
#include "rules/battle/FightControl.h"

// A battle with the game's tables and sounds, a member of whoever shows it.
class GameFight : public FightControl {
public:
    GameFight();
};

// The end of an animation: the battle goes on.
engine::Action* finish(const FightDone& done);
