// What many players at once cost the practice server. Run a release build on a quiet machine.
#include "practice/grown.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "tests/players/practice_client.h"

#include <benchmark/benchmark.h>

#include <ctime>
#include <deque>
#include <thread>

namespace {

double secondsOf(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// From an order of one of them to its answer, while each gives one every few seconds. "per cent" is what the
// server takes of a core meanwhile: under 20.
void crowd(benchmark::State& state) {
    practice::Server server({.clock = {}, .seed = 1});
    std::deque<PracticeClient> clients;
    for (int i = 0; i < state.range(0); ++i) clients.emplace_back(server).play("Lord" + std::to_string(i));
    size_t next = 0;
    const double before = secondsOf(CLOCK_PROCESS_CPUTIME_ID) - secondsOf(CLOCK_THREAD_CPUTIME_ID);
    const double start = secondsOf(CLOCK_MONOTONIC);
    double slowest = 0;
    for (auto _ : state) {
        const double asked = secondsOf(CLOCK_MONOTONIC);
        clients[next++ % clients.size()].ask(messages.levy);
        slowest = std::max(slowest, secondsOf(CLOCK_MONOTONIC) - asked);
        state.PauseTiming();
        std::this_thread::sleep_for(std::chrono::milliseconds(15));
        state.ResumeTiming();
    }
    const double used = secondsOf(CLOCK_PROCESS_CPUTIME_ID) - secondsOf(CLOCK_THREAD_CPUTIME_ID) - before;
    state.counters["per cent"] = 100 * used / (secondsOf(CLOCK_MONOTONIC) - start);
    state.counters["slowest ms"] = 1000 * slowest;
}
BENCHMARK(crowd)->Arg(1)->Arg(200)->Unit(benchmark::kMillisecond)->Iterations(1000);

// What follows from a player's state: after each of his orders, and once a second for all who play. Under
// 1 ms.
void settlePlayer(benchmark::State& state) {
    practice::World world({.seed = 1});
    world.document["players"]["1001"] = practice::newPlayer(world, 1001, "Zhao");
    practice::Player player(world, 1001);
    player.info["kid"] = 0;
    practice::grow(player, 60);
    player.settle();
    for (auto _ : state) player.settle();
}
BENCHMARK(settlePlayer)->Unit(benchmark::kMicrosecond)->Iterations(1000);

} // namespace
