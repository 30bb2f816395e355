// What the VIP window costs. Each line says what it must reach; run a release build on a quiet machine.
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/shop/VipSliderView.h"
#include "bench/frame.h"
#include "tests/host.h"

#include <chrono>

using namespace engine;

namespace {

// Every frame while all pages are turned for the first time, their pictures still on the disk: the longest
// one under 16 ms, all that OpenGL does with it included.
void turnVipPages(benchmark::State& state) {
    constexpr int kFramesAPage = 24;
    Host host;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"rg": 100})")); // VIP 1
    auto* const pages = host.add(VipSliderView::create({}));
    std::chrono::duration<double, std::milli> longest{};
    int frame = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        if (++frame % kFramesAPage == 0) pages->turn(1);
        runFrameWithoutOpenGl(state);
        longest = std::max<decltype(longest)>(longest, std::chrono::steady_clock::now() - start);
    }
    state.counters["page"] = pages->getcurrStep();
    state.counters["longest_ms"] = longest.count();
}
BENCHMARK(turnVipPages)->Unit(benchmark::kMillisecond)->Iterations(240);

} // namespace
