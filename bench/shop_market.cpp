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
        hooks::SuperMaketPage::seletIndex(1);
        stage.frame();
        LoadingMgr::shared()->reset(); // nobody answers here
    }
    void open() {
        window_ = add(screens::create("SuperMaketPage"));
        SFGameSimulator::sendLocal(13240, goods_);
    }
    void close() {
        window_->removeFromParent();
        window_ = nullptr;
        LoadingMgr::shared()->reset();
        frames().clear();
        textures().clear();
    }

private:
    const Json::Value goods_ = allGoods();
    Ref<Node> window_;
};

// From the tap to the first picture with goods, with nothing loaded yet: under 40 ms.
void openMarket(benchmark::State& state) {
    Visitor player;
    for (auto _ : state) {
        player.open();
        for (int i = 0; i < 2; ++i) director().runFrame(0); // observers hear of the next tick's messages
        glFinish();
        state.PauseTiming();
        player.close();
        state.ResumeTiming();
    }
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
    const auto put = [](TouchPhase phase, float y) { touches().put(0, phase, {500, y}); };
    put(TouchPhase::Began, 300);
    int frame = 0;
    for (auto _ : state) {
        put(TouchPhase::Moved, 300 + 200 * std::sin(float(++frame) / 20));
        touches().deliver();
        runFrameWithoutOpenGl(state);
    }
    state.counters["calls"] = canvas().getCount().calls;
    if (!player.stage.sees("Iron Sword") && frame < 2) state.SkipWithError("nothing to scroll");
    touches().cancelAll();
}
BENCHMARK(scrollMarket)->Unit(benchmark::kMillisecond)->Iterations(600);

} // namespace
