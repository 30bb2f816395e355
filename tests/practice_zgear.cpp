
/*
 * Measures how a player who keeps pace with the campaign fares against its armies, and prints the
 * outcome without checking it. On seventeen maps it picks armies, builds a player of the army's
 * level with heroes, items and sciences to match, and lets the two fight ten times. GEAR and SCI
 * in the environment scale item and science levels against the army's level, 0.8 when unset.
 */
#include "practice/battles.h"
#include "practice/gear.h"
#include <gtest/gtest.h>
#include <cstdlib>
using namespace practice;
TEST(ExploreGear, Curve) {
    const double gear = atof(getenv("GEAR") ? getenv("GEAR") : "0.8"), sci = atof(getenv("SCI") ? getenv("SCI") : "0.8");
    for (int map = 0; map < 17; ++map) {
        World world({.seed = 5});
        const Json::Value row = world.table("wm_" + std::to_string(map));
        std::printf("map %2d:", map);
        for (const Json::Value& army : row["armyDatas"]) {
            if (army["type"] == 3 || (army["id"].asInt() % 5 && army["type"] == 0)) continue;
            const int lev = army["lev"].asInt();
            Json::Value state = newPlayer(world, 1001, "Huang");
            state["equip"]["el"] = Json::arrayValue;
            int id = 101;
            int n = lev < 5 ? 2 : lev < 10 ? 3 : lev < 30 ? 4 : 5, quality = 0;
            // Ends at the last of six qualities whose first item asks for no more than lev. A
            // quality covers six ids in a row: at quality 2, slots 0 to 5 wear rids 13 to 18.
            for (int q = 0; q < 6; ++q) if (world.table("eq_" + std::to_string(6*q+1))["requireLevel"].asInt() <= lev) quality = q;
            const int pool[] = {24, 11, 20, 27, 14};
            for (int i = 0; i < n; ++i) {
                Json::Value hero = parseJson(R"({"scn": 99999, "aa":[0,0,0], "ee":[-1,-1,-1,-1,-1,-1]})");
                hero["rid"] = pool[i]; hero["glv"] = std::max(1, lev); hero["slv"] = std::max(1, lev);
                for (int k = 0; k < 3; ++k) hero["aa"][k] = lev / 2;
                for (int slot = 0; slot < 6 && gear > 0; ++slot) {
                    Json::Value item = parseJson(R"({"pn": 0, "ddl": 0, "egn": "", "rf": []})");
                    item["id"] = id; item["rid"] = 6 * quality + 1 + slot; item["lv"] = std::max(1, int(lev * gear));
                    state["equip"]["el"].append(item);
                    hero["ee"][slot] = id++;
                }
                state["formation"]["fl"][0][i] = pool[i];
                state["general"]["agl"].append(hero);
            }
            for (int k : {0,2,4,6,7,9,11,13}) state["science"]["scl"][k] = int(lev * sci);
            world.document["players"]["1001"] = state;
            Player p(world, 1001);
            const int count = std::min(9, 1 + lev / 4 + army["type"].asInt());
            std::vector<int> possible;
            for (int id = 1; !world.table("gen_" + std::to_string(id)).isNull(); ++id)
                if (world.table("gen_" + std::to_string(id))["Lever"].asInt() <= 2 + lev / 25) possible.push_back(id);
            std::vector<int> heroes = {army["leaderGeneralRawId"].asInt()};
            for (int i = 1; i < count; ++i) heroes.push_back(possible[size_t(army["id"].asInt() + 3 * i) % possible.size()]);
            int won = 0; int64_t left = 0, had = 0;
            for (int i = 0; i < 10; ++i) {
                // Both armies are built anew for each round, so losses do not carry over.
                Battle b = fight(world, armyOf(p), armyOf(world, "x", lev, heroes, std::min(100, 25 + 5 * lev)));
                won += b.grade > 0;
                left += countSoldiers(b.armies[0]); had += countSoldiers(armyOf(p));
            }
            // The wins are followed by a literal 0: 7 of 10 prints as 70%, none as 00%. The
            // brackets hold the percentage of the player's soldiers left over the ten fights.
            std::printf(" %d%s%d0%%(%ld)", lev, army["type"]==2 ? "!" : army["type"]==1 ? "*" : ":", won, long(left * 100 / had));
        }
        std::printf("\n");
    }
}
