// The market with all that it sells.
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "bench/frame.h"
#include "tests/host.h"

using namespace engine;

namespace {

constexpr int kGear = 3; // the tag of its button

Json::Value allGoods() {
    Json::Value goods;
    for (const int first : {5001, 5101, 5201}) {
        for (int item = first; item < first + 6; ++item) {
            Json::Value& good = goods.append({});
            good["equimentRawId"] = item;
            good["discountfactor"] = 10;
        }
    }
    return goods;
}

class Visitor : public Host {
public:
    Visitor() {
        canvas().setWatched(true);
        gameWorld()->getModelPlayerInfo();
        SFGameSimulator::sendLocal(10400, json::parse(R"({"lv": 120, "gl": 1000})"));
        stage.frame();
        LoadingMgr::shared()->reset(); // nobody answers here
    }
    void open() {
        window_ = add(screens::create("SuperMaketPage"));
        director().runFrame(0); // now it observes
        SFGameSimulator::sendLocal(13240, goods_);
    }
    void close() {
        window_->removeFromParent();
        window_ = nullptr;
        LoadingMgr::shared()->reset();
    }

private:
    const Json::Value goods_ = allGoods();
    Ref<Node> window_;
};

// From the tap to the first picture with goods, with nothing loaded yet: under 40 ms.
void openMarket(benchmark::State& state) {
    Visitor player;
    openAnew(state, player);
}
BENCHMARK(openMarket)->Unit(benchmark::kMillisecond)->Iterations(20);

// A finger drags the longest list up and down. A frame but for what OpenGL does with it: under 0.1 ms.
void scrollMarket(benchmark::State& state) {
    Visitor player;
    player.open();
    player.stage.step(0.5f);
    LoadingMgr::shared()->reset();
    player.stage.tap(player.stage.find(kGear));
    player.stage.step(0.5f);
    dragToAndFro(state, {500, 300}, {0, 200});
}
BENCHMARK(scrollMarket)->Unit(benchmark::kMillisecond)->Iterations(600);

} // namespace
