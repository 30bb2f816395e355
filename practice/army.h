// An army, as the server reckons with it: who leads its troops, where they stand, and what makes them strong.
// Reports hold the same by the names that clients read; those stand in army.cpp and nowhere else.
//
//     Army army = armyOf(player);
//     for (Troop& troop : army.troops) troop.soldiers = troop.mostSoldiers;
//     report["aad"] = army;
#pragma once

#include "rules/battle/Cloth.h"
#include "rules/battle/Fear.h"
#include "rules/battle/Manner.h"

#include <json/value.h>

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace practice {

struct Troop {
    int hero = 0;   // his row in the tables
    int place = -1; // in the formation
    int level = 0, soldiersLevel = 0;
    int leadership = 0, courage = 0, intelligence = 0;
    int soldiers = 0, mostSoldiers = 0;
    int attack = 0, skillAttack = 0;
    int defence = 0, skillDefence = 0, stratagemDefence = 0;
    std::vector<int> rates = {}; // more critical hits, dodges, blocks, counter-attacks, in 10000
};

struct Army {
    Army() = default;
    explicit Army(const Json::Value& side); // of a report
    operator Json::Value() const;           // for one

    int lord = 0; // a player's or lord's number; 0: nobody's, they fight for their bread
    std::string name;
    int level = 0, portrait = 0;
    int kingdom = -1;             // -1 for none
    Manner manner = Manner::None; // in which its lord likes to fight
    Cloth cloth = Cloth::None;    // of its men, where it isn't the kingdom's
    std::vector<Troop> troops;

    // More of each blow that it gives and takes, 0.1 for a tenth; then of the blows of each kind.
    double damage = 0, protection = 0;
    double physicalDamage = 0, skillDamage = 0, stratagemDamage = 0;
    Fear fear;                          // of the lord's building, which those have whom it meets
    double healed = 0;                  // such a part of its fallen stands again before the next battle
    int boosts = 0;                     // how often its lord has encouraged it
    std::array<int, 2> encouraged = {}; // by so many percent, to attack and to defend
    std::optional<int> mostWins;        // after which it leaves a battle of many; without it as its side does
};

int64_t countSoldiers(const Army& army);
void fillRanks(Army& army);                                 // nobody is missing, whoever pays for them
void strengthen(Army& army, double attack, double defence); // by so many percent
void encourage(Army& army, int attack, int defence);        // the same, and the report says so
// Younger men in their places, or better ones: so many percent as many, who have learned so much of it.
void trainTo(Army& army, double percent);

} // namespace practice
