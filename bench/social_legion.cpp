// What a long list of legions costs. Run a release build on a quiet machine.
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "bench/frame.h"
#include "tests/host.h"

using namespace engine;

namespace {

std::string legions(int count) { // the server's answer
    std::string text = engine::format(R"({"msg": [0, 1, %d, %d, [)", count, count);
    for (int i = 0; i < count; ++i) {
        text += engine::format(R"(%s{"id": %d, "na": "Geese %d", "lv": 17, "ll": 3, "mn": 40, "ki": %d,
            "ln": "Lu Meng %d", "dc": "We bring our own fire.", "fn": "Zhang Liao", "ft": 1799971200})",
                               i ? "," : "", i + 1, i, i % 3, i);
    }
    return text + "]]}";
}

// From the tap to the first picture of 200 legions: under 20 ms.
void openLegions(benchmark::State& state) {
    constexpr int kList = 11701;
    Host host;
    const std::string answer = legions(int(state.range(0)));
    for (auto _ : state) {
        host.add(screens::create("LegionView"));
        LoadingMgr::shared()->reset(); // nobody else answers
        director().runFrame(0);
        gameWorld()->receiveActionEvent(SFActionEvent::actionEventWithActionMessageAndType(
            SFActionEventTypeDefine::shared()->getName(kList), kList, {kList, answer}));
        director().runFrame(0);
        glFinish();
        state.PauseTiming();
        host.window()->removeAllChildren();
        Object::releaseFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(openLegions)->Arg(200)->Unit(benchmark::kMillisecond)->Iterations(20);

} // namespace
