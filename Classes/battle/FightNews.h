// What a battle has changed for the player who attacked, beside what it brings him.
#pragma once

#include "rules/battle/FightDuel.h"

#include <string>
#include <vector>

class ModelWarpathArmyRaw;

bool hasAttacked(const FightDuel& report); // the player
bool hasDefended(const FightDuel& report);
const ModelWarpathArmyRaw* armyBeatenIn(const FightDuel& report); // of the campaign; nothing for none

struct FightNews { // a short line
    std::string words;
    bool isGrave = false;
};
std::vector<FightNews> findNews(const FightDuel& report); // two at the most
