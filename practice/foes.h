// Whom somebody would meet if he attacked now, and how that would end: what a client hears before he decides.
#pragma once

#include "practice/battles.h"

namespace practice {

// The battle that a player would fight now against this army: a report of which nothing has happened yet.
// Clients know it again by what they have asked about.
Json::Value battleAhead(Player& player, const Army& foe, int kind, int about);
Army garrisonOf(World& world, int id); // of a lord or a player, as it stands while nobody comes

// Of the lord or the bandits who hold a piece of land, those who defend it against a player today. The richer
// it is, the more men they have there: the best land asks for courage, the poorest is safe to take. yield: in
// percent of the best.
Army guardsOf(Player& player, const Army& holders, const std::string& land, int yield);

// How many of ten battles he would win against them. To choose their men takes long: that is done when he
// meets them, and such that this comes true.
int foretellGuards(Player& player, const Army& holders, const std::string& land, int yield);

// How many of ten battles an army would win there, as clients tell it before the battle: so a map promises
// what the window behind it says. It is remembered.
int foretell(World& world, const Army& own, const Army& foe);

// Whether it would win at least so many of ten: by only so many battles, for who compares many armies.
bool wins(World& world, const Army& own, const Army& foe, int victories, int battles);

} // namespace practice
