// What the campaign's map costs. Each line says what it must reach; run a release build on a quiet machine.
#include "Classes/battle/FightTroopSprites.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "bench/frame.h"
#include "rules/Messages.h"
#include "tests/players/conqueror.h"

using namespace engine;

namespace {

constexpr int kMap = 11; // with most armies
constexpr int kArmies = 20;

// He has won half of the longest map.
bool seesNextArmy(const Conqueror& lord) {
    return lord.host.stage.find(1000 * (kMap + 1) + 1 + kArmies);
}

// From the tap to the map with its armies, the server's answer included and nothing loaded yet: under 120 ms.
void openCampaign(benchmark::State& state) {
    Conqueror lord(kMap, kArmies);
    for (auto _ : state) {
        state.PauseTiming();
        ActiveOption::openCastleView();
        director().runFrame(1.0f / 60);
        frames().clear();
        textures().clear();
        state.ResumeTiming();
        ActiveOption::openBattleView();
        do director().runFrame(1.0f / 60);
        while (!seesNextArmy(lord));
        glFinish();
    }
}
BENCHMARK(openCampaign)->Unit(benchmark::kMillisecond)->Iterations(20);

// A frame but for what OpenGL does with it, while a finger drags the map: under 1 ms, at most 40 "calls".
void dragCampaign(benchmark::State& state, Point reach) {
    Conqueror lord(kMap, kArmies);
    moveMap(state, 1, reach);
    state.counters["MB"] = mostMegabytes();
}
BENCHMARK_CAPTURE(dragCampaign, sideways, Point{400, 0})->Unit(benchmark::kMillisecond)->Iterations(600);
BENCHMARK_CAPTURE(dragCampaign, upAndDown, Point{0, 250})->Unit(benchmark::kMillisecond)->Iterations(600);

Node* findTroop(Node* node) {
    if (dynamic_cast<FightSoldierSprite*>(node)) return node;
    for (const Ref<Node>& child : node->getChildren()) {
        if (Node* const troop = findTroop(child)) return troop;
    }
    return nullptr;
}

// From the order to attack to the first moving figure, the server's battle and report included and nothing
// loaded yet, but without the time for which the curtain hangs: under 300 ms.
void attack(benchmark::State& state) {
    Conqueror lord(kMap, kArmies);
    lord.fill("sn", 100000);
    for (auto _ : state) {
        SFGameSimulator::shared()->sendActionRequest(messages.attackArmy, kMap, 1000 * (kMap + 1) + 1, false,
                                                     false);
        do director().runFrame(1.0f / 60);
        while (!findTroop(lord.host.scene()));
        director().runFrame(1.0f / 60);
        glFinish();
        state.PauseTiming();
        SFGameSimulator::shared()->getSceneMgr()->removeWith("fightView", true);
        lord.pass(1);
        if (findTroop(lord.host.scene())) state.SkipWithError("the last battle is still there");
        frames().clear();
        textures().clear();
        state.ResumeTiming();
    }
}
BENCHMARK(attack)->Unit(benchmark::kMillisecond)->Iterations(10);

} // namespace
