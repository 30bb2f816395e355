// How many soldiers a blow costs. x strikes y; both armies add what they know of war.
#pragma once

#include "rules/battle/FightDuel.h"

// What a level of the barracks adds to the strength of each blow, of the whole.
inline constexpr double kStrengthOfALevel = 0.01;

struct FightSide {
    const FightTroop& troop;
    const FightArmy& army;
};

int calculateNormalDamage(FightSide x, FightSide y, int bout);
int calculateSkillDamage(FightSide x, FightSide y, int bout);
int calculateStratagemDamage(FightSide x, FightSide y, int bout);

// A number of soldiers: cut toward zero, never below it.
int toSoldiers(double number);
