// What ideas for a better army are made of: what he has and can pay, and his army as something would change
// it. FightIdeas.cpp knows all the ways, and those of places and heroes; GearIdeas.cpp has those of gear,
// GrowthIdeas.cpp what he learns and builds.
#pragma once

#include "Classes/advice/FightIdeas.h"
#include "Classes/models/ModelEquipment.h"

class ModelBuild;

namespace fightideas {

using Attributes = ModelEquipmentData::Attributes;
using Define = ModelEquipmentDefine;
using Ideas = std::vector<FightIdea>;

// --- ways

Ideas wearWhatLiesInStore(const FightArmy& own, const Means&);
Ideas buyGear(const FightArmy& own, const Means& means);
Ideas strengthenGear(const FightArmy& own, const Means& means);
Ideas raiseArmoury(const FightArmy& own, const Means& means); // by a level, and all weapons with it
Ideas drill(const FightArmy& own, const Means& means);
Ideas openFormation(const FightArmy& own, const Means& means); // by raising the hall
Ideas raiseFeared(const FightArmy& own, const Means& means);   // the Armoury or the Academy, where it counts
Ideas study(int science, const FightArmy& own, const Means& means);

// --- what he has

int countWaiting(const FightArmy& own); // in the barracks, when those have left who fill its ranks
int levelOf(int building);
const std::string& nameOf(int hero);
const ModelHero* leaderOf(const FightTroop& troop); // nothing where none stands

Means getStepPrice(const ModelBuild& building, int level); // from there to the next one
// As high as his silver and his builders' patience reach, and no higher than the hall.
int raise(const ModelBuild& building, int highest, const Means& means, Means& price);

// --- an army that is another one

inline bool isThere(const FightTroop& troop) {
    return troop.fid >= 0;
}
void strengthen(FightTroop& troop, const Attributes& more);
Attributes ofGear(int type, int value); // the main attribute of a piece
FightArmy with(FightArmy army, const FightTroop& troop);
FightArmy withStronger(const FightArmy& army, FightTroop troop, const Attributes& more);
FightTroop troopOf(const ModelHero& hero, int place, const FightArmy& army); // at the head of all he can lead

} // namespace fightideas
