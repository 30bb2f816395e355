// What some men have over a class of others: how much harder they strike it than they should, and how much
// softer it strikes them, in parts of a blow. It is told to players; the blows themselves reckon with it.
#pragma once

#include "rules/battle/FightTables.h"

double getEdge(const FightSoldier& men, int soldierClass);
