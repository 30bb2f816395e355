// Joins the rules of battle, which know nothing of the game, to the game.
#pragma once

#include "battle/FightControl.h"
#include "engine/actions/action.h"

FightTables& fightTables(); // the game's own

// The end of an animation: the battle goes on.
engine::Action* finish(const FightDone& done);
