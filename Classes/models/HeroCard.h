// What screens tell one another about a hero: the record that his detail popup shows. It is a value, complete
// in itself, so that a chat line can carry a hero whom the player doesn't have.
#pragma once

#include "Classes/models/ModelHero.h"

// By his row's id. A hero of the player's shows what he has become, any other what his table says.
Json::Value heroCard(int heroId);

// The rows of those who lead armies, in the roster's order: what every list of heroes shows.
std::vector<const ModelHeroRaw*> getActiveHeroRows();

enum class HeroKind { Skill, Physical, Spell, Support };
HeroKind getHeroKind(const std::string& heroType); // the word that stands in his row
const char* getHeroKindIcon(HeroKind kind);
