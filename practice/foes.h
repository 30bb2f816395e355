// Whom somebody would meet if he attacked now, and how that would end: what a client hears before he decides.
#pragma once

#include "practice/battles.h"

#include <climits>

namespace practice {

// The battle that a player would fight now against this army: a report of which nothing has happened yet.
// Clients know it again by what they have asked about.
Json::Value battleAhead(Player& player, const Army& foe, int kind, int about);
Army garrisonOf(World& world, int id); // of a lord or a player, as it stands while nobody comes

// Of the lord or the bandits who hold a piece of land, those who defend it against a player today. The richer
// it is, the more men they have there: the best land asks for courage, the poorest is safe to take. yield: in
// percent of the best.
Army guardsOf(Player& player, const Army& holders, const std::string& land, int yield);

// The same from afar. To choose their men takes long: until he has met them they are as few as they may be,
// and leave him no more than so many victories of ten.
struct SeenFromAfar {
    Army army;
    int victories = 10;
};
SeenFromAfar guardsFromAfar(Player& player, const Army& holders, const std::string& land, int yield);

// How many of ten battles an army would win there. It always is the same for the same armies.
int countVictories(World& world, const Army& own, const Army& foe);

// The same as clients tell it before a battle, if it is as many battles as they try.
int foretell(World& world, const Army& own, const Army& foe, int battles = INT_MAX);

} // namespace practice
