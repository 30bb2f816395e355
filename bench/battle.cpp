// What a battle costs without a picture. Run a release build on a quiet machine.
#include "practice/battles.h"
#include "rules/battle/FightControl.h"

#include <benchmark/benchmark.h>

namespace {

// Two full armies behind strong walls: nobody falls, and all thirty bouts are fought. Must stay below 5 ms.
void replayThirtyBouts(benchmark::State& state) {
    practice::World world({.seed = 1});
    Json::Value army = practice::armyOf(world, "Cao Ren", 20, {13, 1, 10, 36, 23, 27, 20, 33, 39});
    for (Json::Value& troop : army["trd"]) {
        for (const char* defence : {"phd", "skd", "std"}) troop[defence] = 30000;
    }
    const std::string report = practice::writeJson(practice::fight(world, army, army).report);
    FightControl fight(world.fightTables);
    for (auto _ : state) {
        if (!fight.loadData(report)) state.SkipWithError("not a report");
        fight.replay();
        if (fight.getBout() != 30) state.SkipWithError("somebody fell");
    }
}
BENCHMARK(replayThirtyBouts)->Unit(benchmark::kMicrosecond);

} // namespace
