// What the map of the silver mines costs. Each line says what it must reach; run a release build on a quiet
// machine.
#include "Classes/kingdomwar/MineFightLayer.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "bench/frame.h"
#include "tests/host.h"

using namespace engine;

namespace {

// A frame but for what OpenGL does with it, while fingers drag or zoom the map with all that it can show:
// under 0.5 ms, at most 30 "calls".
void moveMines(benchmark::State& state, int fingers) {
    Host host(kShapes[1]);
    Json::Value kingdom;
    kingdom["kid"] = 0;
    gameWorld()->getModelPlayerInfo()->load(kingdom);
    LoadingMgr::shared()->reset(); // nobody answers what it asks
    MineFightLayer* const map = MineFightLayer::node();
    host.scene()->addChild(map);
    Json::Value owners, people;
    for (int spot = 0; spot < 37; ++spot) owners.append(spot % 3); // all of them surrounded
    for (int side = 0; side < 6; ++side) people.append(10 * side);
    map->updateStatus(owners);
    map->updatePlayerId(18);
    map->showNumberFromDetect(people);
    map->showDouble(18);
    map->showTokenFromId(mines::Raid);

    moveMap(state, fingers);
    state.counters["scale"] = map->getScale();
}
BENCHMARK_CAPTURE(moveMines, drag, 1)->Unit(benchmark::kMillisecond)->Iterations(600);
BENCHMARK_CAPTURE(moveMines, zoom, 2)->Unit(benchmark::kMillisecond)->Iterations(600);

} // namespace
