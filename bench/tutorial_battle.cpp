// Fights the battle that the tutorial shows, and writes its report down among the game's tables: Gongsun Zan
// alone against five bands, by the rules of every other battle.
#include "engine/base/json.h"
#include "practice/battles.h"

#include <cstdio>
#include <fstream>

using namespace practice;

int main() {
    constexpr int kRider = 14, kZhouCang = 15;
    World world({.project = SOURCE_FOLDER});
    const Json::Value rider = armyOf(world, "Gongsun Zan", 12, {kRider}),
                      bands = armyOf(world, "Raiders of Julu", 5, {kZhouCang, 2, 1, 48, 3}, 60);
    // The first luck with which he beats them all, but only just, and while one still likes to look.
    for (uint32_t fate = 1; fate < 10000; ++fate) {
        Battle battle = fight(world, rider, bands, true, fate);
        const double left = double(countSoldiers(battle.armies[0])) / double(countSoldiers(rider));
        if (battle.grade <= 0 || left < 0.1 || left > 0.3) continue;
        battle.report["tp"] = 0;
        std::ofstream(SOURCE_FOLDER "/data/tables/tutorial/test_zh.json") << json::write(battle.report);
        std::printf("Fate %u leaves him %.0f of 100 riders.\n", fate, 100 * left);
        return 0;
    }
    return 1;
}
