// Battles between any two armies, decided by the rules that clients replay, and the reports that they fetch.
//
//     Battle battle = fight(world, armyOf(lord), armyOf(other));
//     bringHome(lord, battle);
//     battle.report["tp"] = FightDuel::Lords;
//     announce(lord, world.publish(reports::kLords, battle.report), FightDuel::Lords);
#pragma once

#include "practice/army.h"
#include "practice/player.h"
#include "rules/CampaignRules.h"
#include "rules/battle/FightDuel.h"

#include <array>

namespace practice {

struct Battle {
    Json::Value report;
    std::array<Army, 2> armies; // as they stand after it
    int grade;                  // 1 to 5 the attacker won, -1 to -5 he lost, 0 a draw
};

// What else the report says ("tp", "bid", "jg", ...) is the caller's to add. In the tutorial's battle all who
// attack have their skills ready. The same fate, when one is given, decides the same battle in the same way.
Battle fight(World& world, const Army& attacker, const Army& defender, bool isTutorial = false,
             uint32_t fate = 0);

// Those who stand in his default formation, with the goods that work for them now, or worked then.
Army armyOf(Player& player, int64_t then = 0);
Troop troopOf(Player& player, const Hero<>& hero); // one of them, with all that makes him strong
Army armyOf(World& world, const std::string& name, int level, const std::vector<int>& heroes,
            int percent = 100);                          // of the soldiers whom they could lead
Army armyOnTheWay(World& world, const Json::Value& row); // of a campaign map's table
// His army, as that one meets it: it may fear one of his buildings.
Army armyAgainst(Player& player, Army own, const Json::Value& row);
using enum campaign::ArmyKind;                       // its "type"
void keepSoldiers(Player& player, const Army& army); // his heroes lead what is left of it
void bringHome(Player& attacker, Battle& battle);    // the same; the report says how his people take it
Army fullArmyOf(Player& player); // as it would march out now, with soldiers from the barracks
bool fillTroops(Player& player); // whether hardly anybody is missing any more
void announce(Player& player, const std::string& report, int type);

// Reports and forecasts also say what a battle costs: the part of each side's fallen who are dead.
Json::Value deathsAt(World& world, const Army& defender);    // of whoever marches to him
void setHonour(Json::Value& report, bool isFull = false);    // nobody dies; and all come with full ranks
void setNextTime(Json::Value& report, const Army& defender); // whom the attacker would meet if he came again

// Spends an order and sends a player's army on its way, or answers what keeps it at home. Somebody careful
// wants to be asked before his troops march out with gaps.
template <class Answer>
Answer marchOut(Player& p, bool isCareful) {
    if (p.isBlocked(cooldowns::Campaign)) return Answer::Cooling;
    if (armyOf(p).troops.empty()) return Answer::NoHeroes;
    const bool isFull = fillTroops(p);
    if (!countSoldiers(armyOf(p))) return Answer::NoSoldiers;
    if (isCareful && !isFull) return Answer::HasGaps;
    if (!p.pay(kOrders, 1)) return Answer::NoOrders;
    p.wait(cooldowns::Campaign);
    return Answer::Done;
}

struct Outcome {
    std::string report; // its id, for a mail or a record
    int grade;          // as above
    int silver = 0;     // that the attacker has carried off
};

struct Spoils { // of a victory; the defender pays the silver
    int prestige = 0;
    int64_t silver = 0;
    int fieldYield = 0; // a day, of what the attacker holds then
};

// Where they meet: on the field or before the mine for which they fight, or on the land of the city where
// the defender lives.
int landOf(World& world, int kind, const Army& defender);

// One lord or player attacks the army of another, who may be away. Players lose their soldiers, and the
// attacker watches it.
Outcome duel(World& world, int attacker, const Army& defender, const Spoils& spoils = {},
             int kind = FightDuel::Lords);

// Many against many, on up to five lines at once. Whoever wins stays on his line until he has won so often,
// or until the last foe has fallen.
struct Team {
    std::string name;
    std::vector<Army> armies;
    int mostWins = 3;
};
struct TeamBattle {
    Json::Value report; // to be published, once it holds all that the caller adds
    bool isWon;         // by the attackers
};
TeamBattle teamFight(World& world, const Team& attackers, const Team& defenders, int lines, int type);

// Of ten such battles: how many the attackers would win, and how often each of them would beat the first foe
// whom he meets; -1 for who is never needed. It always is the same for the same armies.
struct TeamChances {
    int victories = 0;
    std::vector<int> duels = {};
    int beaten = 0; // foes, in one of them
};
TeamChances chancesOf(World& world, const Team& attackers, const Team& defenders, int lines);

} // namespace practice
