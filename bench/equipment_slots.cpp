// What the screen of the heroes' slots costs with 300 pieces in the store. Each line says what it must reach;
// run a release build on a quiet machine.
#include "Classes/equipment/ArmyEquipmentView.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "bench/frame.h"
#include "tests/host.h"

using namespace engine;

namespace {

class Armoury : public Host {
public:
    Armoury() {
        constexpr int kPieces = 300;
        Json::Value roster, gear;
        roster["agl"][0] = json::parse(R"({"rid": 14, "glv": 100, "ee": []})");
        for (int i = 0; i < kPieces; ++i) {
            gear["el"][i] = json::parse(R"({"lv": 9, "egn": "", "rf": [[6, 20, -1, -1]]})");
            gear["el"][i]["id"] = i + 1000;
            gear["el"][i]["rid"] = i % 36 + 1;
        }
        gameWorld()->getModelEquipment()->load(gear);
        gameWorld()->getModelGeneral()->learn(roster);
    }
    void open() { view_ = add(ArmyEquipmentView::create()); }
    void close() { view_->removeFromParent(); }

private:
    engine::Node* view_ = nullptr;
};

// Under 60 ms.
void openSlots(benchmark::State& state) {
    Armoury armoury;
    for (auto _ : state) {
        armoury.open();
        runFrameWithoutOpenGl(state);
        state.PauseTiming();
        armoury.close();
        Object::releaseFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(openSlots)->Unit(benchmark::kMillisecond)->Iterations(20);

// A frame while a finger scrolls the store: under 0.5 ms.
void scrollSlots(benchmark::State& state) {
    Armoury armoury;
    armoury.open();
    dragToAndFro(state, {735, 300}, {0, 150});
}
BENCHMARK(scrollSlots)->Unit(benchmark::kMillisecond)->Iterations(600);

} // namespace
