// What the map of the world costs, and the lords who live on it. Each line says what it must reach; run a
// release build on a quiet machine.
#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "Classes/world/LocalMapView.h"
#include "bench/frame.h"
#include "practice/heroes.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/Messages.h"
#include "tests/players/player.h"
#include "tests/players/practice_client.h"

#include <ctime>
#include <filesystem>
#include <thread>

using namespace engine;

namespace {

constexpr int kEverywhere = 18000; // the game step at which all cities are known

// A lord who knows the whole map and looks at it.
class Traveller : public Player {
public:
    Traveller() {
        start();
        play("Zhao");
        own("playerInfo", "gs", kEverywhere);
        own("playerInfo", "cid", 102);
        patiently([] { return gameWorld()->getModelPlayerInfo()->getCityId() == 102; });
        ActiveOption::openWorldView();
        rest();
        pass(1);
    }
};

// A frame but for what OpenGL does with it, while fingers drag or zoom the map: under 1 ms, at most 40
// "calls". "MB" is the most that this process has held, the practice server and the software renderer
// included: under 260, when this runs first.
void moveWorld(benchmark::State& state, int fingers) {
    const Traveller lord;
    moveMap(state, fingers);
    state.counters["cities"] = double(gameWorld()->getModelWorld()->getVisibleCityList().size());
    state.counters["MB"] = mostMegabytes();
}
BENCHMARK_CAPTURE(moveWorld, drag, 1)->Unit(benchmark::kMillisecond)->Iterations(600);
BENCHMARK_CAPTURE(moveWorld, zoom, 2)->Unit(benchmark::kMillisecond)->Iterations(600);

// From the tap to the picture with all castles, the server's answer included and nothing loaded yet: under
// 80 ms.
void openLocalPage(benchmark::State& state) {
    const Traveller lord;
    constexpr int kFirstCastle = 30;
    int page = 0;
    for (auto _ : state) {
        LocalMapView::open(1, page);
        do director().runFrame(1.0f / 60);
        while (!lord.host.stage.find(kFirstCastle));
        glFinish();
        state.PauseTiming();
        page = 1 - page;
        director().keyBack();
        director().runFrame(1.0f / 60);
        frames().clear();
        textures().clear();
        state.ResumeTiming();
    }
    state.counters["castles"] = double(gameWorld()->getModelLocal()->getPlayerVector().size());
}
BENCHMARK(openLocalPage)->Unit(benchmark::kMillisecond)->Iterations(20);

constexpr char kSave[] = "world_save/players.json";

// A lord who has come far, with all heroes.
void enrich(Json::Value& lord) {
    lord["playerInfo"]["gs"] = kEverywhere;
    Json::Value& heroes = lord["general"]["agl"];
    heroes.resize(1);
    for (int id = 1; id <= 60; ++id) {
        if (heroes[0]["rid"] == id) continue;
        Json::Value hero = heroes[0];
        hero["rid"] = id;
        heroes.append(hero);
    }
}

// What the practice server takes of a core while one player is there and does nothing, in per cent: under 1.
// It saves now and then.
void idleServer(benchmark::State& state) {
    std::filesystem::remove_all("world_save");
    practice::Server server({.save = kSave});
    PracticeClient client(server);
    client.play("Zhao");
    server.edit([](Json::Value& document) { enrich(*document["players"].begin()); });
    client.ask(messages.castlesOfCity, "[1, 0]");
    constexpr int kSeconds = 10;
    double used = 0;
    for (auto _ : state) {
        const std::clock_t start = std::clock();
        std::this_thread::sleep_for(std::chrono::seconds(kSeconds));
        used += double(std::clock() - start) / CLOCKS_PER_SEC;
    }
    state.counters["per cent"] = 100 * used / (kSeconds * double(state.iterations()));
}
BENCHMARK(idleServer)->Unit(benchmark::kSecond)->Iterations(1);

// With fifty players who have come far, and castles, fields and gifts all over the map.
void fill(practice::World& world) {
    for (int id = 1001; id <= 1050; ++id) {
        world.document["players"][std::to_string(id)] =
            practice::newPlayer(world, id, "Zhao" + std::to_string(id));
        practice::Player player(world, id);
        player.state["general"]["agl"].append(practice::newHero(world, 1));
        enrich(player.state);
        player.settle();
    }
    for (const practice::Lord& lord : world.realm.lords()) {
        world.realm.castles(lord.city);
        world.realm.deeds(lord.id)["bat"] = 1;
    }
}

// All of it: under 30 ms.
void saveWorld(benchmark::State& state) {
    std::filesystem::remove_all("world_save");
    practice::World world({.save = kSave});
    fill(world);
    for (auto _ : state) {
        world.document["changes"] = world.document["changes"].asInt() + 1;
        world.saveAll();
    }
    state.counters["MB"] = double(std::filesystem::file_size(kSave)) / 1024 / 1024;
}
BENCHMARK(saveWorld)->Unit(benchmark::kMillisecond)->Iterations(20);

// What one order has changed, before its answer is sent: about 1 ms, and what the disk takes.
void saveOrder(benchmark::State& state) {
    std::filesystem::remove_all("world_save");
    practice::World world({.save = kSave});
    fill(world);
    world.saveAll();
    for (auto _ : state) {
        practice::Player(world, 1025).gain(practice::kFood, 1);
        world.save();
    }
}
BENCHMARK(saveOrder)->Unit(benchmark::kMillisecond)->Iterations(100);

// All that has happened in thirty days in which nobody looked: under 200 ms.
void passMonth(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        practice::World world({});
        Json::Value& lord = world.document["players"]["1001"] = practice::newPlayer(world, 1001, "Zhao");
        lord["general"]["agl"].append(practice::newHero(world, 1));
        enrich(lord);
        practice::passWorld(world);
        world.clock.jump(30 * practice::kDay);
        state.ResumeTiming();
        practice::passWorld(world);
        practice::Player player(world, 1001);
        player.pass();
        player.settle();
    }
}
BENCHMARK(passMonth)->Unit(benchmark::kMillisecond)->Iterations(5);

} // namespace
