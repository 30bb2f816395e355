// What the tutorial costs. Each line says what it must reach; run a release build on a quiet machine.
#include "Classes/CommonFunction.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideView.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"
#include "bench/frame.h"
#include "tests/host.h"

using namespace engine;

namespace {

// Screens raise events everywhere: one that starts no step costs under 5 us. The castle's has the most steps;
// here all are finished but those that are still to come.
void raiseEvent(benchmark::State& state) {
    const Host host;
    Json::Value record, progress;
    record["gs"] = 3000;
    gameWorld()->getModelPlayerInfo()->load(record);
    for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) {
        if (step.getGameStep() <= 3000 || step.getTriggerEventId() != state.range(0))
            progress["guide"].append(convertToString(step.getid_()));
    }
    GuideProgressMgr::shared()->loadData(progress);
    for (auto _ : state) hooks::GuideMgr::triggerGuideEvent(int(state.range(0)));
}
BENCHMARK(raiseEvent)->Arg(1000)->Arg(4)->Unit(benchmark::kMicrosecond);

// From its event to the first picture, with nothing loaded yet: under 10 ms.
void showStep(benchmark::State& state) {
    Host host;
    const ModelGuideItem* const step = gameWorld()->getModelGuide()->getGuideData().find(int(state.range(0)));
    struct {
        Host& host;
        const ModelGuideItem& step;
        Node* view = nullptr;
        void open() {
            GuideView* const made = GuideView::create();
            host.scene()->addChild(made);
            made->show(step);
            view = made;
        }
        void close() { view->removeFromParent(); }
    } visitor{host, *step};
    openAnew(state, visitor);
}
BENCHMARK(showStep)->Arg(200001)->Arg(200003)->Unit(benchmark::kMillisecond)->Iterations(20);

} // namespace
