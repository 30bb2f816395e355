// The battle of the silver mines on the practice server.
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <benchmark/benchmark.h>

#include <ctime>

namespace {

// The whole half hour with three hundred lords, and a player who acts whenever he can: under 5 % of a core.
void mineFight(benchmark::State& state) {
    constexpr int kSeconds = 1800;
    const practice::Messages handlers;
    double used = 0;
    int digs = 0, duels = 0;
    for (auto _ : state) {
        practice::Options options;
        options.season = calendar::Autumn;
        options.hour = 21;
        options.clock = [] { return int64_t(1'800'000'000); };
        options.seed = 3;
        practice::World world(options);
        world.document["players"]["1001"] = practice::newPlayer(world, 1001, "Zhao");
        practice::merge(world.document["players"]["1001"], json::parse(kReady));
        world.document["players"]["1001"]["castle"]["bl"][0]["lv"] = events::kMines.level;
        world.document["opened"] = Json::Int64(world.document["opened"].asInt64() - 2 * calendar::kYear);
        practice::Player(world, 1001).settle();
        world.present.insert(1001);
        practice::Client client{.world = world, .player = 1001};
        // True only when the answer begins with 0, so refusals add nothing to the counts below.
        const auto ask = [&](RequestId request, const std::string& arguments = "[]") {
            return (*handlers.find(int(request)))(client, json::parse(arguments)).msg[0] == 0;
        };
        // What is due at the start is worked off here, before the time is taken.
        practice::passWorld(world);

        // Processor time, not time on the wall: only so can it be told as a share of a core.
        // Making the world is left out of it.
        const std::clock_t start = std::clock();
        if (!ask(messages.enterMineFight)) return state.SkipWithError("closed");
        for (int second = 0; second < kSeconds; ++second) {
            world.clock.jump(1);
            practice::passWorld(world);
            digs += ask(messages.dig);
            for (const int spot : {18, 14, 11, 7, 4}) { // to the middle
                const std::string there = "[" + std::to_string(spot) + "]";
                // He attacks only where he can't move in, and tries all five spots every second.
                if (!ask(messages.moveToMine, there)) duels += ask(messages.attackMine, there);
            }
            // Nobody reads what is pushed to him, so it would pile up over the 1800 seconds.
            world.pushes.clear();
        }
        used += double(std::clock() - start) / CLOCKS_PER_SEC;
    }
    const double evenings = double(state.iterations());
    // An evening that takes 90 seconds of processor time gives 100 * 90 / 1800, or 5 per cent.
    state.counters["per cent"] = 100 * used / (kSeconds * evenings);
    state.counters["digs"] = digs / evenings;
    state.counters["duels"] = duels / evenings;
}
BENCHMARK(mineFight)->Unit(benchmark::kMillisecond)->Iterations(5);

// Whoever comes in the last minute finds the mines as they are by then: nobody has reckoned them before.
void joinLate(benchmark::State& state) {
    practice::Options options;
    options.season = calendar::Autumn;
    options.hour = 21;
    options.clock = [] { return int64_t(1'800'000'000); };
    for (auto _ : state) {
        state.PauseTiming();
        practice::World world(options);
        world.document["players"]["1001"] = practice::newPlayer(world, 1001, "Zhao");
        world.document["players"]["1001"]["playerInfo"]["kid"] = 0;
        world.realm.lords();
        // Ten seconds before the end of the half hour. Unlike above, the world isn't passed after
        // the jump, so the time gone by is left for enter() to meet, and that is what is measured.
        world.clock.jump(1790);
        state.ResumeTiming();
        world.mines.enter(1001);
    }
}
BENCHMARK(joinLate)->Unit(benchmark::kMillisecond)->Iterations(5);

} // namespace
