// What the VIP window costs. Each line says what it must reach; run a release build on a quiet machine.
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/shop/VipSliderView.h"
#include "bench/frame.h"
#include "tests/host.h"

#include <ctime>

using namespace engine;

namespace {

double milliseconds() { // that this thread has worked, whatever else the machine does
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return 1e3 * double(time.tv_sec) + 1e-6 * double(time.tv_nsec);
}

// Every frame while all pages are turned for the first time, their pictures still on the disk: the longest
// one under 16 ms.
void turnVipPages(benchmark::State& state) {
    constexpr int kFramesAPage = 24;
    Host host;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"rg": 100})")); // VIP 1
    auto* const pages = host.add(VipSliderView::create({}));
    host.stage.frame();
    double longest = 0;
    int frame = 0;
    for (auto _ : state) {
        const double start = milliseconds();
        if (++frame % kFramesAPage == 0) pages->turn(1);
        runFrameWithoutOpenGl(state);
        longest = std::max(longest, milliseconds() - start);
    }
    state.counters["page"] = pages->getcurrStep();
    state.counters["longest_ms"] = longest;
}
BENCHMARK(turnVipPages)->Unit(benchmark::kMillisecond)->Iterations(240);

} // namespace
