// What a battle costs without a picture. Run a release build on a quiet machine.
#include "practice/battles.h"
#include "rules/battle/FightControl.h"
#include "rules/battle/FightTrials.h"

#include <benchmark/benchmark.h>

#include <optional>

namespace {

// Two full armies behind strong walls: nobody falls, and all thirty bouts are fought. Must stay below 5 ms.
void replayThirtyBouts(benchmark::State& state) {
    practice::World world({.seed = 1});
    practice::Army army = practice::armyOf(world, "Cao Ren", 20, {13, 1, 10, 36, 23, 27, 20, 33, 39});
    for (practice::Troop& troop : army.troops)
        troop.defence = troop.skillDefence = troop.stratagemDefence = 30000;
    const std::string report = practice::writeJson(practice::fight(world, army, army).report);
    FightControl fight(world.fightTables);
    for (auto _ : state) {
        if (!fight.loadData(report)) state.SkipWithError("not a report");
        fight.replay();
        if (fight.getBout() != 30) state.SkipWithError("somebody fell");
    }
}
BENCHMARK(replayThirtyBouts)->Unit(benchmark::kMicrosecond);

// One of the battles that advice is made of, and all that the game tells of chances: under 0.1 ms.
void tryBattle(benchmark::State& state) {
    practice::World world({.seed = 1});
    const auto armyAt = [&](int level) {
        FightArmy army;
        army.init(practice::armyOf(world, "Cao Ren", level, {13, 1, 10, 36, 23}), world.fightTables);
        return army;
    };
    FightDuel duel;
    duel.armies = {armyAt(22), armyAt(22)};
    std::optional<FightTrials> trials;
    for (auto _ : state) {
        if (!trials || !trials->fight()) trials.emplace(world.fightTables, duel, 0);
    }
}
BENCHMARK(tryBattle)->Unit(benchmark::kMicrosecond);

} // namespace
