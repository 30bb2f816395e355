// What it costs to watch a battle. Each line says what it must reach; run a release build on a quiet machine.
#include "bench/frame.h"
#include "tests/battlefield.h"

#include <malloc.h>

#include <ctime>

using namespace engine;

namespace {

// A frame of two full armies, but for what OpenGL does with it: under 2 ms, at most 55 "calls" in any of
// them. "MB" is the most that this process has held, the software renderer included: under 250, when this
// runs first.
void battleFrame(benchmark::State& state) {
    Battlefield field;
    field.enter(reportOf());
    canvas().setWatched(true);
    int calls = 0;
    for (auto _ : state) calls = std::max(calls, runFrameWithoutOpenGl(state));
    state.counters["calls"] = calls;
    state.counters["MB"] = mostMegabytes();
}
BENCHMARK(battleFrame)->Unit(benchmark::kMillisecond)->Iterations(7200);

// The same for a team battle, while all of its five lines fight: under 4 ms.
void teamBattleFrame(benchmark::State& state) {
    TeamBattlefield field;
    canvas().setWatched(true);
    field.show();
    field.stage.step(4);
    int calls = 0;
    for (auto _ : state) calls = std::max(calls, runFrameWithoutOpenGl(state));
    state.counters["calls"] = calls;
}
BENCHMARK(teamBattleFrame)->Unit(benchmark::kMillisecond)->Iterations(1200);

// From the report to the first moving figure, with nothing loaded yet and without the curtain's own time:
// under 200 ms.
void enterBattle(benchmark::State& state) {
    const Json::Value report = reportOf();
    for (auto _ : state) {
        state.PauseTiming();
        {
            Battlefield field;
            FightDuel duel;
            canvas().setWatched(true);
            state.ResumeTiming();
            duel.init(report, fightTables());
            FightView* battle = FightView::create();
            field.window()->addChild(battle);
            battle->prepareWithContent(duel);
            for (int i = 0; i < 2; ++i) director().runFrame(1.0f / 60);
            glFinish();
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(enterBattle)->Unit(benchmark::kMillisecond)->Iterations(10);

// The curtain parts, with nothing loaded yet: the "longest" of the frames that one sees meanwhile, in ms and
// but for what OpenGL does with it. Under 30.
void openCurtain(benchmark::State& state) {
    const Json::Value report = reportOf();
    std::clock_t longest = 0;
    for (auto _ : state) {
        Battlefield field;
        field.open(report);
        while (!field.battle()) field.stage.frame(); // it is all black until then
        for (int i = 0; i < 90; ++i) {
            const std::clock_t start = std::clock(); // others may be busy, too
            field.stage.frame();
            longest = std::max(longest, std::clock() - start);
        }
    }
    state.counters["longest"] = 1000 * double(longest) / CLOCKS_PER_SEC;
}
BENCHMARK(openCurtain)->Unit(benchmark::kMillisecond)->Iterations(3);

// A hundred battles in a row leave no more "KB" on the heap than five did.
void hundredBattles(benchmark::State& state) {
    Battlefield field;
    const Json::Value report = reportOf();
    const auto watch = [&](int battles) {
        for (int i = 0; i < battles; ++i) {
            field.enter(report);
            field.stage.step(5);
            field.stage.tap("Skip");
            field.stage.step(3);
            field.stage.tap("Back");
            field.stage.step(0.1f);
        }
        return double(mallinfo2().uordblks) / 1024;
    };
    for (auto _ : state) {
        const double before = watch(5);
        state.counters["KB"] = watch(100) - before;
    }
}
BENCHMARK(hundredBattles)->Unit(benchmark::kSecond)->Iterations(1);

} // namespace
