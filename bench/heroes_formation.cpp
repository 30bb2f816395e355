// What the formation screen costs with a hundred heroes. Each line says what it must reach; run a release
// build on a quiet machine.
#include "Classes/heroes/ArmyView.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "bench/frame.h"
#include "practice/battles.h"
#include "rules/battle/FightDuel.h"
#include "tests/host.h"

using namespace engine;

namespace {

class Camp {
public:
    Camp() {
        Json::Value roster, castle, science, formation;
        for (int i = 0; i < 100; ++i) roster["agl"][i]["rid"] = i % 60 + 1;
        castle["bl"][0]["rid"] = 0;
        castle["bl"][0]["lv"] = 80;
        for (int i = 0; i < 31; ++i) science["scl"][i] = 10;
        formation["fl"][0] = json::parse("[-1, 1, -1, 2, 3, -1, -1, 4, -1]");
        gameWorld()->getModelGeneral()->learn(roster);
        gameWorld()->getModelMainCastle()->load(castle);
        gameWorld()->getModelScience()->learn(science);
        gameWorld()->getModelFormation()->learn(formation);
        LoadingMgr::shared()->reset(); // no server answers here
        canvas().setWatched(true);
    }
    void open() {
        ArmyView::open(ArmyView::Formation);
        host.stage.frame();
    }
    Host host;
};

// Until the first picture, with nothing loaded yet: under 50 ms.
void openFormation(benchmark::State& state) {
    Camp camp;
    for (auto _ : state) {
        state.PauseTiming();
        if (CCWinForm* window = CCWinForm::uppermost()) window->closeCCWinForm();
        camp.host.stage.step(0.1f);
        frames().clear();
        textures().clear();
        glFinish();
        state.ResumeTiming();
        camp.open();
        glFinish();
    }
}
BENCHMARK(openFormation)->Unit(benchmark::kMillisecond)->Iterations(10);

// A finger goes up and down, or back and forth: a frame but for what OpenGL does with it, under 0.5 ms.
void moveFinger(benchmark::State& state, Point from, Point way) {
    Camp camp;
    camp.open();
    camp.host.stage.step(1);
    dragToAndFro(state, from, way);
}
BENCHMARK_CAPTURE(moveFinger, scrollsHeroes, Point{83, 300}, Point{0, 200})
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);
BENCHMARK_CAPTURE(moveFinger, carriesHero, Point{479, 220}, Point{200, 150})
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

// The same opposite an army: each place that he passes is tried in battle. A frame stays under 8 ms.
void carryAgainstFoes(benchmark::State& state) {
    Camp camp;
    practice::World world({.seed = 1});
    const auto duel = std::make_shared<FightDuel>();
    ModelFormation::Line line;
    for (const size_t army : {0, 1}) {
        duel->armies[army].init(practice::armyOf(world, "Cao Ren", 22, {1, 2, 3, 4}), world.fightTables);
        for (const FightTroop& troop : duel->armies[army].troops) {
            if (army && troop.isAlive()) line[size_t(troop.fid)] = {troop.gid, troop.soldiers};
        }
    }
    gameWorld()->getModelFormation()->face(line, duel);
    camp.open();
    camp.host.stage.step(1);
    dragToAndFro(state, {450, 353}, {60, -200});
}
BENCHMARK(carryAgainstFoes)->Unit(benchmark::kMillisecond)->Iterations(600);

} // namespace
