// What the lottery's reels cost. Run a release build on a quiet machine.
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "bench/frame.h"
#include "tests/host.h"

using namespace engine;

namespace {

void answer(int id, const char* arguments) {
    gameWorld()->receiveActionEvent(SFActionEvent::actionEventWithActionMessageAndType(
        SFActionEventTypeDefine::shared()->getName(id), id,
        {id, engine::format(R"({"msg": %s})", arguments)}));
}

// A frame while all three turn: under 0.3 ms.
void turnReels(benchmark::State& state) {
    Host host;
    host.add(screens::create("ChouJiangView"));
    director().runFrame(0);
    director().runFrame(0);
    answer(13230, "[0, 1]");
    if (AudioManager::shared()->getMusic() != sound::kLotteryStart)
        return state.SkipWithError("They stand still.");
    double calls = 0;
    for (auto _ : state) calls = runFrameWithoutOpenGl(state);
    state.counters["calls"] = calls;
}
BENCHMARK(turnReels)->Unit(benchmark::kMillisecond)->Iterations(300); // five seconds

// From the tap to its first picture.
void openLottery(benchmark::State& state) {
    Host host;
    for (auto _ : state) {
        host.add(screens::create("ChouJiangView"));
        director().runFrame(0);
        glFinish();
        state.PauseTiming();
        host.window()->removeAllChildren();
        Object::releaseFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(openLottery)->Unit(benchmark::kMillisecond)->Iterations(20);

} // namespace
