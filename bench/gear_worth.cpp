// What is a piece of gear worth to whom? Grown lords fight the next peak on their road, each time with one
// attribute more on one of their heroes: as much of it as refining a yellow piece gives at best. In percent
// of an army, what more of the foes fell then, and fewer of his own. rules/battle/GearWorth.h says what comes
// out.
//
//     gear_worth 24 45 90
#include "bench/often.h"
#include "bench/retinues.h"
#include "practice/battles.h"
#include "rules/ModelEquipmentDefine.h"
#include "rules/battle/Stratagems.h"
#include "tests/players/beginner.h"

#include <cstdio>
#include <cstdlib>

using namespace practice;
using Define = ModelEquipmentDefine;

namespace {

// Prices each attribute by fighting the same battle with and without it. For each level given,
// measure() raises a lord on a server, copies him into a practice world, finds his next foe and
// takes leadOf() of his plain army as the yardstick; then add() strengthens one hero in a fresh
// copy and the difference is printed. leadOf() averages his surviving share less the foe's over
// 2000 fights: 70 percent left against 10 make 60. It resets his starting number, so that added
// men count in the share too.
double leadOf(World& world, FightDuel duel, const FightArmy& own) {
    constexpr int kFights = 2000;
    duel.armies[0] = own;
    duel.armies[0].initialSoldiers = own.getAliveSoilderNum();
    double lead = 0;
    fightOften(world.fightTables, duel, kFights, [&](const FightDuel& end) {
        const auto left = [&](size_t side) {
            return double(end.armies[side].getAliveSoilderNum()) / double(duel.armies[side].initialSoldiers);
        };
        lead += left(0) - left(1);
    });
    return 100 * lead / kFights;
}

// Attack counts by the hero's kind: ordinary damage does nothing for a scholar, and stratagem
// damage nothing for a fighter. What has no case lands in rates, which must keep the order of the
// constants from REFINE_ATT_CRITICAL on.
void add(FightTroop& troop, int attribute, int value) {
    const bool isScholar = stratagems::isScholar(troop.hero().soldier);
    switch (attribute) {
    case Define::REFINE_ATT_NORMAL_DAM: troop.attack += isScholar ? 0 : value; break;
    case Define::REFINE_ATT_STG_DAM: troop.attack += isScholar ? value : 0; break;
    case Define::REFINE_ATT_SKILL_DAM: troop.skillAttack += value; break;
    case Define::REFINE_ATT_NORMAL_DEF: troop.physicalDefence += value; break;
    case Define::REFINE_ATT_SKILL_DEF: troop.skillDefence += value; break;
    case Define::REFINE_ATT_STG_DEF: troop.stratagemDefence += value; break;
    case Define::REFINE_ATT_SOLDIER_NUM:
        troop.soldiers += value;
        troop.maxSoldiers += value;
        break;
    default: troop.rates[size_t(attribute - Define::REFINE_ATT_CRITICAL)] += value;
    }
}

// The first army, by map and then by row, that is no legion and not yet beaten. Null when none is
// left, and measure() then prints nothing for that level.
const Json::Value* findNext(Player& lord) {
    for (int map = 1; !lord.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& army : lord.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (army["type"] != kLegion && !lord.hasBeaten(army["id"].asInt())) return &army;
        }
    }
    return nullptr;
}

void measure(int level) {
    // Indexed by the attribute constants, as are the printed columns, so this list, the headings
    // and the constants must keep one order and length.
    constexpr int kMost[] = {120, 84, 300, 216, 144, 120, 240, 300, 300, 300, 300};
    Server server({.start = kNoon, .clock = [] { return int64_t(1'800'000'000); }, .seed = 3});
    server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
    Beginner newcomer(server, "Zhao");
    World world({.seed = 5});
    // The server's first player becomes player 1 here, the id under which lord is opened next.
    world.document["players"]["1"] = *server.document()["players"].begin();
    Player lord(world, 1);
    const Json::Value* const foe = findNext(lord);
    if (!foe) return;
    const FightDuel duel = duelOf(world, armyAgainst(lord, armyOf(lord), *foe), armyOnTheWay(world, *foe));
    const double usual = leadOf(world, duel, duel.armies[0]);
    std::printf("Level %d, %s\n%32s", level, (*foe)["nam"].asCString(), "");
    for (const char* const name : {"attack", "defence", "skills", "against", "stratag", "against", "men",
                                   "critical", "dodge", "block", "counter"})
        std::printf("%9s", name);
    std::printf("\n");
    for (const FightTroop& troop : duel.armies[0].troops) {
        if (troop.fid < 0) continue;
        const std::string name = world.table("gen_" + std::to_string(troop.gid))["name"].asString();
        std::printf("%-16s place %d, %s", name.c_str(), troop.fid + 1,
                    stratagems::isScholar(troop.hero().soldier) ? "scholar" : "fighter");
        for (int attribute = 0; attribute < Define::REFINE_ATT_COUNT; ++attribute) {
            // A fresh copy each time, so that gains do not pile up from column to column.
            FightArmy army = duel.armies[0];
            add(army.troops[size_t(troop.fid)], attribute, kMost[attribute]);
            // With 40 as usual and 42.5 now, 2.5 is printed; below 0 the change did harm or luck
            // outweighed it.
            std::printf("%9.1f", leadOf(world, duel, army) - usual);
        }
        std::printf("\n");
    }
}

} // namespace

int main(int count, char** words) {
    for (int i = 1; i < count; ++i) measure(std::atoi(words[i]));
}
