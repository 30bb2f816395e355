// The mission window on its longest list.
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Named.h"
#include "bench/frame.h"
#include "tests/host.h"

using namespace engine;

namespace {

class Visitor : public Host {
public:
    Visitor() {
        canvas().setWatched(true);
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelMainTarget();
        SFGameSimulator::sendLocal(10400, json::parse(R"({"lv": 120})"));
        SFGameSimulator::sendLocal(12500, 0, json::parse(R"({"id": 139, "ts": 0})"));
        stage.frame();
    }
    void open() { hooks::MissionView::switchToMainTargetView(); }
    void close() {
        CCWinForm::uppermost()->closeCCWinForm();
        LoadingMgr::shared()->reset(); // nobody answers here
    }
};

// From the tap to its first picture, with nothing loaded yet: under 40 ms.
void openMission(benchmark::State& state) {
    Visitor player;
    player.open();
    if (!ui::named("claim")) return state.SkipWithError("It is empty.");
    player.close();
    openAnew(state, player);
}
BENCHMARK(openMission)->Unit(benchmark::kMillisecond)->Iterations(20);

} // namespace
