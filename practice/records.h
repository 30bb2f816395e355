// Who has beaten the armies of the campaign, and the battles in which it happened: lords of the realm, each
// when he had come far enough, and the players.
#pragma once

#include "practice/army.h"
#include "practice/player.h"

namespace practice {

// An army is its row in the map's table.
void noteVictory(Player& player, const Json::Value& army, const Json::Value& report); // his first over it
Json::Value recordsOf(World& world, const Json::Value& army); // the first, the best and the latest victors

// The land on which they fight, its weather, and what the army wears.
void setScene(Json::Value& report, const Json::Value& army);

// Reports are gone with the server, and lords don't fight while nobody looks. So it is fought now, by a
// victor who is better prepared each time until it ends as it did. Null when it never does.
Json::Value fightAgain(World& world, int lord, int level, const Army& foe, uint32_t fate);

// One of their battles, named by the map's number, the army's id and "fd", "bd" or "nd" with a place in the
// ring of the latest five, without anything between them. Empty when nobody has won it.
std::string findRecord(World& world, const std::string& name);

} // namespace practice
