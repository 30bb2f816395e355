// The game as its host knows it.
#include "engine/application.h"
#include "Classes/CommonFunction.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "engine/audio/audio.h"
#include "engine/system/java.h"

#include <chrono>

using namespace engine;

namespace {

// Dates the log line by the system clock, which counts in UTC, so around midnight it may differ
// from the player's calendar.
void sayWhatRuns() {
    using namespace std::chrono;
    const year_month_day today = floor<days>(system_clock::now());
    log("%s %s, on %d-%02u-%02u", DataConfig::shared()->getPRO_Name(), DataConfig::shared()->getVersion(),
        int(today.year()), unsigned(today.month()), unsigned(today.day()));
}

class Game : public Application {
public:
    // The device id is handed over before gameStart(), so whatever starts there can already ask
    // for it.
    bool launch() override {
        sayWhatRuns();
        hooks::GotyeapiDelegate::init(); // the voice chat
        std::string device = "test-imei";
        java().callText("getMyIme", device);
        GameFramework::shared()->setDeviceId(device);
        GameFramework::shared()->gameStart();
        return true;
    }

    // The director is halted before the simulator hears of it, and enterForeground() goes the
    // other way round: the simulator first, then the director.
    void enterBackground() override {
        director().pause();
        director().stopAnimation();
        SFGameSimulator::shared()->enterBackground();
        audio().pauseMusic();
    }

    void enterForeground() override {
        // Account and screen are changed before the simulator, the director and the music are
        // woken, so the game resumes with the change already asked for.
        if (connectError) { // the start screen could not do its work: a new one tries again
            SFGameSimulator::shared()->changeAccount();
            GameFramework::shared()->changeNow();
        }
        SFGameSimulator::shared()->enterForeground();
        director().resume();
        director().startAnimation();
        audio().resumeMusic();
    }
};

} // namespace

std::unique_ptr<Application> engine::makeApplication() {
    return std::make_unique<Game>();
}
