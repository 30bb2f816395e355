// What a rich player's gear costs: 300 pieces, 250 of them in the store house or waiting for a place there.
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "bench/frame.h"
#include "tests/host.h"

using namespace engine;

namespace {

constexpr int kPieces = 300, kWorn = 50, kPlaces = 50;

Json::Value piece(int id, int level) {
    constexpr int kRows = 30;
    Json::Value item;
    item["id"] = id;
    item["rid"] = 1 + id % kRows;
    item["lv"] = level;
    item["egn"] = id <= kWorn ? "Zhao" : "";
    item["ddl"] = id > kWorn + kPlaces ? 2e9 : 0;
    item["rf"] = json::parse("[[0, 12, -1, -1], [7, 250, -1, -1], [6, 80, -1, -1]]");
    return item;
}

class Collector : public Host {
public:
    explicit Collector(const char* screen) : screen_(screen) {
        canvas().setWatched(true);
        Json::Value gear, heroes;
        gear["stc"] = kPlaces;
        gear["mv"] = 80;
        for (int id = 1; id <= kPieces; ++id) gear["el"].append(piece(id, 1));
        heroes["agl"] = json::parse(R"([{"rid": 14, "ee": [1, 2, 3, 4, 5, 6]}])");
        gameWorld()->getModelEquipment();
        gameWorld()->getModelGeneral();
        SFGameSimulator::sendLocal(10500, gear);
        SFGameSimulator::sendLocal(10800, heroes);
        stage.frame();
        LoadingMgr::shared()->reset(); // nobody answers here
    }
    void open() { view_ = add(screens::create(screen_)); }
    void close() {
        view_->removeFromParent();
        view_ = nullptr;
    }

private:
    const char* const screen_;
    Ref<Node> view_;
};

// From the tap to the first picture, with nothing loaded yet: under 60 ms.
void openStoreHouse(benchmark::State& state) {
    Collector player("StoreHouseView");
    openAnew(state, player);
}
BENCHMARK(openStoreHouse)->Unit(benchmark::kMillisecond)->Iterations(20);

// A finger drags the list up and down. A frame but for what OpenGL does with it: under 0.5 ms.
void scrollStoreHouse(benchmark::State& state) {
    Collector player("StoreHouseView");
    player.open();
    player.stage.frame();
    dragToAndFro(state, {300, 300}, {0, 200});
}
BENCHMARK(scrollStoreHouse)->Unit(benchmark::kMillisecond)->Iterations(600);

// The frame in which the server's word arrives that a piece is stronger, or has been sold: under 5 ms, so
// that it shows at once.
void hear(benchmark::State& state, const char* screen, void (*speak)(int time)) {
    Collector player(screen);
    player.open();
    player.stage.frame();
    int time = 0;
    for (auto _ : state) {
        speak(++time);
        runFrameWithoutOpenGl(state);
    }
}
BENCHMARK_CAPTURE(hear, strengthened, "EuipUpdateList",
                  [](int time) {
                      SFGameSimulator::sendLocal(10507, 1, piece(1, 1 + time));
                      SFGameSimulator::sendLocal(10501, 0);
                  })
    ->Unit(benchmark::kMillisecond)
    ->Iterations(20);
BENCHMARK_CAPTURE(hear, sold, "StoreHouseView",
                  [](int time) {
                      SFGameSimulator::sendLocal(10508, kWorn + time);
                      SFGameSimulator::sendLocal(10503, 0, 100);
                  })
    ->Unit(benchmark::kMillisecond)
    ->Iterations(20);

} // namespace
