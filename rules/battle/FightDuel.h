// A battle report: both armies as they stood before the battle, what the server says of its end, and the
// random numbers with which FightControl replays it. Plain values, copied freely.
//
// Army 0 is the attacker, army 1 the defender. An army stands on a grid of 3 x 3: position g is in row g % 3
// and column g / 3, and column 0 faces the enemy. Its position is also who a troop is: turns, deeds,
// forecasts and pictures go by it. For a skill that moves troops give them a place beside it, and use that
// where the number means one: findTarget and reach in FightControl.cpp; in pictures getCell, getGround and
// Ranks of FightTroops, getReached and the targets of playSkill in FightField.cpp.
#pragma once

#include "rules/battle/Cloth.h"
#include "rules/battle/Fear.h"
#include "rules/battle/FightTables.h"
#include "rules/battle/Garb.h"
#include "rules/battle/Manner.h"
#include "rules/battle/Sky.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

class FightTroop {
public:
    int fid = -1; // its position; -1: nobody stands here
    int gid = 0;  // the hero who leads it
    int level = 0, starLevel = 0;
    int leadership = 0, courage = 0, intelligence = 0; // as he has trained them; his row has the inborn ones
    int soldiers = 0, maxSoldiers = 0;
    int nextTime = 0; // soldiers whom it has when it is attacked again at once
    int attack = 0, skillAttack = 0;
    int physicalDefence = 0, skillDefence = 0, stratagemDefence = 0;
    std::array<int, 4> rates = {}; // more critical hits, dodges, blocks, counter-attacks, in 10000

    // What changes while the battle is replayed.
    int morale = 0;
    bool chaos = false;             // misses its next turn and strikes nobody back
    bool dense = false;             // loses one soldier a hit
    bool guard = false;             // loses half
    int felled = 0;                 // foes, by whatever it did
    int healed = 0;                 // men of its army
    int confused = 0;               // foes, troop by troop
    int cheers = 0;                 // for its army
    int fallen = 0;                 // men, also those who stood up again
    std::array<int, 9> lostTo = {}; // of them, to each of the foes
    int fellIn = -1;                // the bout, from 0
    int fellAfter = 0;              // so many others of its army

    void init(const Json::Value& troop, FightTables& tables);

    const FightHero& hero() const { return hero_; }
    bool isAlive() const { return fid >= 0 && soldiers > 0; }
    bool isMorale() const { return morale >= 100; } // full: its skill is ready
    bool canMorale() const { return hero_.soldier.soldierType == 0; }
    void addMorale(int more);

    // The report's own, or the table's.
    float getActDamageIndicial() const;
    float getPhysicalDamageIndicial() const;
    float getStratagemDamageIndicial() const;
    float getSkillDamageCoefficient() const;

private:
    FightHero hero_;
    float actDamage_ = -1, physicalDamage_ = -1, stratagemDamage_ = -1, skillDamage_ = -1;
};

class FightArmy {
public:
    int id = 0;
    std::string name;
    int level = 0;
    int headId = 0;            // its leader's portrait
    Cloth cloth = Cloth::None; // of its men
    Garb garb = Garb::Plain;
    Manner manner = Manner::None;                                       // of its lord
    double damageRatio = 0, reductionRatio = 0;                         // of every blow given and taken
    double physicalRatio = 0, skillRatio = 0, stratagemRatio = 0;       // of the blows of each kind
    double dodgeRate = 0, blockRate = 0, counterRate = 0, critRate = 0; // more for all troops, fractions
    Fear fear;                                                          // of its lord's buildings
    std::array<FightTroop, 9> troops;                                   // by position
    int64_t initialSoldiers = 0;
    std::array<int, 2> encouraged = {}; // percent: so much stronger its troops are in attack and in defence
    double recovery = 0; // in a battle of many, such a part of its fallen stands again before its next duel
    int turn = -1;       // whose turn it is; above 8 when all have acted

    void init(const Json::Value& army, FightTables& tables);
    void raise(int building, int level); // which its foes may fear

    bool isDieAll() const;
    FightTroop* nextTroop(); // the next that lives; nothing when all have acted
    int64_t getAliveSoilderNum() const;
    int64_t maxArmySoldierNum() const;
    double getFallen() const; // the part of its men; below 0 when physicians have raised more
};

int getStars(double left); // of a victory, from 1 to 5: by the part of the winner's soldiers that is left

class FightDuel {
public:
    std::array<FightArmy, 2> armies;
    std::array<int, 2> lost = {}; // soldiers of each army, as the server counted them
    int background = 0;           // "bg_%d.webp"
    int sky = -1;                 // a number of Sky; -1: left to chance
    int dropItem = 0;             // the winner's booty; 0: none
    int merit = 0, prestige = 0, silver = 0;
    int meritForStars = 0;        // a part of it, for those that are new there
    int building = -1;            // destroyed by the attack; -1: none
    int loyalty = 0;              // of the attacker's people after it
    int levy = 0, levyChange = 0; // the silver that they pay since then, and how much more than before
    std::vector<int> recruits;    // heroes who wait in his tavern since then
    int fieldYield = 0;           // a day, of the farm or mine that is his since then
    int rank = 0;                 // in the arena that he has taken; 0: none
    enum { None = -1, Campaign, Lords, Farm = 4, Mine };
    int type = None; // for what they fight
    // Such a part of each side's fallen is lost; the others were only wounded.
    std::array<double, 2> deaths = {1, 1};
    bool isFull = false; // all come with full ranks, whoever is missing at home: only in the arena
    bool isForHonour() const { return type == Lords && deaths[0] < 1; } // no march: it takes no order
    int veil = 0;    // a campaign::Veil: what nobody may tell who has tried it beforehand
    bool nr = false; // these two come with the report, and nothing here needs them
    int ls = 0;
    std::vector<int> randoms;
    int actions = 0; // that troops have begun, while it is replayed

    Sky getSky() const; // also where the report says nothing of it
    std::array<Cloth, 2> getCloths() const { return clothsFor(armies[0].cloth, armies[1].cloth); }

    // Reads a report, whatever the duel held before. Says no to what cannot be replayed: an error page, a
    // report that lacks an army or has no random numbers. The duel is empty then.
    bool init(const Json::Value& report, FightTables& tables);

    int getResult() const; // 1 the attacker won, -1 he lost, 0 a draw
    int getGrade() const;  // how clearly: 1 to 5, -1 to -5
};

// What such a result counts for. A battle of many knows no draws: who can't drive the attacker away has lost.
constexpr int judge(int type, int result) {
    return type == FightDuel::None && !result ? 1 : result;
}
