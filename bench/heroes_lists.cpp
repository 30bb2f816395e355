// What long lists of heroes cost. Each line says what it must reach; run a release build on a quiet machine.
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "bench/frame.h"
#include "engine/input/touches.h"
#include "tests/host.h"

using namespace engine;

namespace {

constexpr int kHeroes = 100, kRows = 60;

// A lord of a hundred heroes. Those of the tavern are all of one kind: it shows one at a time.
class Lord : public Host {
public:
    explicit Lord(const char* screen) : screen_(screen) {
        ModelGeneral* roster = gameWorld()->getModelGeneral();
        const bool isTavern = screen_ == std::string_view("RecuitViewList");
        Json::Value heroes;
        for (int i = 0; int(heroes["agl"].size()) < kHeroes; ++i) {
            const int id = 1 + i % kRows;
            if (isTavern && roster->getHeroRaw(id).getHeroType() != text("RecuitViewList_SkillHero_Type"))
                continue;
            Json::Value hero;
            hero["rid"] = id;
            heroes["agl"].append(hero);
        }
        roster->load(heroes);
    }
    void open() {
        add(screens::create(screen_));
        LoadingMgr::shared()->reset(); // nobody answers
    }
    void close() {
        window()->removeAllChildren();
        Object::releaseFrame();
        frames().clear();
        textures().clear();
    }

private:
    const char* screen_;
};

// To the first picture, with no portrait loaded yet: under 50 ms.
void openHeroes(benchmark::State& state, const char* screen) {
    Lord lord(screen);
    for (auto _ : state) {
        lord.open();
        director().runFrame(0);
        glFinish();
        state.PauseTiming();
        lord.close();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(openHeroes, tavern, "RecuitViewList")->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK_CAPTURE(openHeroes, overview, "HeroNewView")->Unit(benchmark::kMillisecond)->Iterations(20);

// A finger drags the list to and fro: a frame but for what OpenGL does with it, under 0.5 ms.
void dragHeroes(benchmark::State& state, const char* screen, Point from, Point way) {
    Lord lord(screen);
    lord.open();
    touches().put(0, TouchPhase::Began, from);
    int frame = 0;
    for (auto _ : state) {
        const float part = 0.5f - 0.5f * std::cos(float(++frame) / 30);
        touches().put(0, TouchPhase::Moved, from + Point{way.x * part, way.y * part});
        touches().deliver();
        runFrameWithoutOpenGl(state);
    }
    touches().cancelAll();
    state.counters["quads"] = canvas().getCount().quads;
}
BENCHMARK_CAPTURE(dragHeroes, tavern, "RecuitViewList", {300, 60}, {0, 500})
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);
BENCHMARK_CAPTURE(dragHeroes, overview, "HeroNewView", {900, 140}, {-800, 0})
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

} // namespace
