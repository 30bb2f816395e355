// What it costs to see a battle of the kingdom war. Each line says what it must reach; run a release build on
// a quiet machine.
#include "Classes/battle/MultiFightGrouping.h"
#include "Classes/models/ModelSeigeCity.h"
#include "bench/frame.h"
#include "practice/battles.h"
#include "tests/battlefield.h"

using namespace engine;

namespace {

practice::Team fifty(practice::World& world, const std::string& name, const std::vector<int>& heroes) {
    practice::Team team{name, {}, 3};
    for (int i = 0; i < 50; ++i)
        team.armies.push_back(practice::armyOf(world, name + std::to_string(i), 40, heroes));
    return team;
}

// A battle of fifty armies a side, from its report on the web server to the first frame of the field, with
// nothing loaded yet and without the curtain's own time: under 100 ms. It is all "duels" long.
void enterKingdomBattle(benchmark::State& state) {
    constexpr int kKingdomWar = 2;
    TeamBattlefield field;
    practice::World world({.seed = 5});
    field.fight(fifty(world, "Wei", {1, 10, 13, 36, 23, 27, 20, 33, 39}),
                fifty(world, "Shu", {24, 11, 2, 30, 8, 15, 5, 17, 22}), kKingdomWar);
    state.counters["duels"] = field.report["ri"].size();
    const std::string address = field.web.url("/br_kfteam/" + field.id);
    for (auto _ : state) {
        MultiFightView* const battle = MultiFightView::create();
        field.window()->addChild(battle);
        battle->prepare(address);
        while (battle->getChildren().empty()) director().runFrame(0);
        director().runFrame(0);
        glFinish();
        state.PauseTiming();
        field.window()->removeAllChildren();
        for (int i = 0; i < 200; ++i) director().runFrame(0.01f); // nobody waits for the other duels any more
        frames().clear();
        textures().clear();
        state.ResumeTiming();
    }
}
BENCHMARK(enterKingdomBattle)->Unit(benchmark::kMillisecond)->Iterations(10)->UseRealTime();

// Every fifteen seconds the live screen hears who gathers, a hundred armies in the end. A frame with that
// news: under 2 ms.
void showHundredArmies(benchmark::State& state) {
    Host host;
    Json::Value teams;
    for (const char* const side : {"an", "dn"}) {
        for (int i = 0; i < 50; ++i) teams[side].append(side + std::to_string(i));
    }
    ModelSeigeTeamInfo team;
    team.load(teams);
    MultiFightGrouping* const field = host.add(MultiFightGrouping::create());
    for (auto _ : state) {
        field->updateGrouping(team);
        director().runFrame(0);
    }
}
BENCHMARK(showHundredArmies)->Unit(benchmark::kMillisecond)->Iterations(100);

} // namespace
