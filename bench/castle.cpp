// What the castle costs: a grown town on a rainy day, with its people and both bars. Each line says what it
// must reach; run a release build on a quiet machine.
#include "Classes/city/mcSubsystem.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "bench/frame.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"
#include "tests/players/resident.h"

#include <ctime>

using namespace engine;

namespace {

class Lord : public Resident {
public:
    Lord() {
        canvas().setWatched(true);
        leave();
        ActiveOption::openCastleView();
        pass(2); // the people come a moment later
        rest();
    }
    void leave() { // with all that a login brings, and before the next rain
        SFSceneMgr* scenes = SFGameSimulator::shared()->getSceneMgr();
        scenes->switchWith("emptyScene", true);
        for (const char* bar : {"playerInfoView", "functionView"}) scenes->removeWith(bar, true);
        pass(0.2f);
        frames().clear();
        textures().clear();
        settings().remove(gameWorld()->getModelPlayerInfo()->settingKey("tarroquin_particle_time"));
    }
};

// A frame but for what OpenGL does with it: under 1.5 ms, at most 40 "calls". "MB" is the most that this
// process has held, the practice server and the software renderer included: under 250, when this runs first.
void castleFrame(benchmark::State& state) {
    const Lord lord;
    for (auto _ : state) runFrameWithoutOpenGl(state);
    state.counters["calls"] = canvas().getCount().calls;
    state.counters["quads"] = canvas().getCount().quads;
    state.counters["MB"] = mostMegabytes();
}
BENCHMARK(castleFrame)->Unit(benchmark::kMillisecond)->Iterations(600);

// From the end of the login to the first picture, with nothing loaded yet: under 80 ms.
void openCastle(benchmark::State& state) {
    Lord lord;
    for (auto _ : state) {
        state.PauseTiming();
        lord.leave();
        glFinish();
        state.ResumeTiming();
        ActiveOption::openCastleView();
        director().runFrame(0);
        glFinish();
    }
}
BENCHMARK(openCastle)->Unit(benchmark::kMillisecond)->Iterations(10);

// What the game takes of a core, in per cent, at 60 frames a second with a software renderer, all threads
// together: the castle under 50, with a building's panel over it under 70, and the levy window, which covers
// all of it, under 10.
void processor(benchmark::State& state, void (*openWindow)()) {
    Lord lord;
    openWindow();
    lord.rest();
    canvas().setLasting(true);
    const std::clock_t start = std::clock();
    for (auto _ : state) {
        clock::advance(1.0 / 60);
        director().runFrame(1.0f / 60);
        glFinish();
    }
    const double used = double(std::clock() - start) / CLOCKS_PER_SEC;
    state.counters["per cent"] = 100 * used / (double(state.iterations()) / 60);
    canvas().setLasting(false);
}
BENCHMARK_CAPTURE(processor, castle, [] {})->Unit(benchmark::kMillisecond)->Iterations(600);
BENCHMARK_CAPTURE(processor, panel, [] { SFGameSimulator::sendLocal(-965, int(buildings::Hall)); })
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);
BENCHMARK_CAPTURE(processor, levy, [] { mcSubsystem::open(mcSubsystem::Levy); })
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

} // namespace
