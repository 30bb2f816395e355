// What a player's heroes are and become: whom the tavern offers, how they learn, and where they may stand.
#pragma once

#include "practice/player.h"
#include "rules/ModelEquipmentDefine.h"
#include "rules/ScienceRules.h"

#include <array>

namespace practice {

Json::Value newHero(World& world, int id); // at the head of his first soldiers
void offer(Player& player, int id);        // from now on he sits in the tavern

// Experience is all that a hero gets: settle() makes levels of it, as many as his lord's castle and his next
// rebirth allow.
void teach(Hero<> hero, int64_t experience);
int nextRebirth(const Hero<>& hero); // the level
bool hasLearnedAll(const Player& player, const Hero<>& hero);
int drillOf(const Player& player); // what one drill brings

using enum sciences::Science;
int science(const Player& player, int id); // its level
bool isOpen(const Player& player, int formation, int place);

// What adds to a hero, by the attributes of ModelEquipmentDefine: the levels of his lord's sciences, and what
// he wears of his lord's gear.
using Attributes = std::array<int64_t, ModelEquipmentDefine::REFINE_ATT_COUNT>;
Attributes valuesOf(World& world, const Json::Value& levels, const Json::Value& gear,
                    const Json::Value& hero);

void passHeroes(Player& player);   // what they have learned meanwhile
void settleHeroes(Player& player); // their levels, and the soldiers whom they can lead

} // namespace practice
