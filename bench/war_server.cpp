// What the war of the kingdoms costs the practice server. Run a release build on a quiet machine.
#include "practice/messages.h"
#include "practice/war.h"
#include "rules/Messages.h"

#include <benchmark/benchmark.h>

using namespace practice;

namespace {

// Fifty armies a side, before somebody's eyes. Must stay below 50 ms.
void decideKingdomBattle(benchmark::State& state) {
    World world({.clock = [] { return kNoon; }, .seed = 1});
    world.present = {1};
    world.clock.jump(double(kDay + 9 * kHour + 14 * 60));
    passWar(world);
    const Json::Value before = world.document;
    for (auto _ : state) {
        world.clock.jump(60);
        passWar(world);
        state.PauseTiming();
        const Json::Value report =
            json::parse(world.findReport(world.document["realm"]["war"]["battles"][0]["report"].asString()));
        if (report["ai"][0].size() != 50 || report["ai"][1].size() != 50)
            state.SkipWithError("somebody is missing");
        state.counters["duels"] = report["ri"].size();
        world.document = before;
        world.clock.jump(-60);
        state.ResumeTiming();
    }
}
BENCHMARK(decideKingdomBattle)->Unit(benchmark::kMillisecond);

} // namespace
