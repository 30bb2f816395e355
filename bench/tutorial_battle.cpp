// Fights the battle that the tutorial shows, and writes its report down among the game's tables: Gongsun Zan
// alone against five bands, by the rules of every other battle.
#include "engine/base/json.h"
#include "practice/battles.h"
#include "rules/battle/FightControl.h"

#include <cstdio>
#include <fstream>

using namespace practice;

namespace {

int countBouts(World& world, const Json::Value& report) {
    FightControl control(world.fightTables);
    control.setShowFight(true);
    control.loadData(json::write(report));
    control.replay();
    return control.getBout() + 1;
}

} // namespace

int main() {
    constexpr int kGongsunZan = 14, kDuYuan = 211, kSunZhong = 202, kBoCai = 201, kGuanHai = 248,
                  kHanZhong = 203; // captains of the Yellow Turbans: nobody's own hero is among them
    constexpr int kMostBouts = 3;  // within half a minute
    World world({.project = SOURCE_FOLDER});
    const Army rider = armyOf(world, "Gongsun Zan", 12, {kGongsunZan}, 40),
               bands =
                   armyOf(world, "Raiders of Julu", 5, {kDuYuan, kSunZhong, kBoCai, kGuanHai, kHanZhong}, 15);
    // The first luck with which he beats them all, but only just.
    for (uint32_t fate = 1; fate < 10000; ++fate) {
        Battle battle = fight(world, rider, bands, true, fate);
        const double left = double(countSoldiers(battle.armies[0])) / double(countSoldiers(rider));
        if (battle.grade <= 0 || left > 0.3 || countBouts(world, battle.report) > kMostBouts) continue;
        battle.report["tp"] = 0;
        battle.report["dad"]["clo"] = int(clothOfChapter(0));
        battle.report["dad"]["gar"] = int(garbOfChapter(0));
        std::ofstream(SOURCE_FOLDER "/data/tables/tutorial/test_zh.json") << json::write(battle.report);
        std::printf("Fate %u leaves him %.0f of 100 riders.\n", fate, 100 * left);
        return 0;
    }
    return 1;
}
