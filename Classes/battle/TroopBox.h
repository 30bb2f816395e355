// A box that tells who leads a troop, with which skill, and how it stands now.
#pragma once

#include "engine/scene/node.h"
#include "rules/battle/FightDuel.h"

engine::Node* troopBox(const FightTroop& troop);
