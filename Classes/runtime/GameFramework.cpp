/*
 * Runs the game's life from one start to the next. A restart is only noted and left to the
 * director, which calls changeNow(); that clears everything and starts again. The framework itself
 * is not among the singletons destroyed there, so the loss, its time and the device's id carry
 * over. A window of another shape is handled apart from this, by building the layers on top and
 * the current screen anew, except on the start screen, which takes a full restart.
 */
#include "Classes/runtime/GameFramework.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Adapter.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "engine/audio/audio.h"
#include "engine/engine.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"

#include <algorithm>

using namespace engine;

GameFramework* GameFramework::shared() {
    static GameFramework* const framework = new GameFramework;
    return framework;
}

void GameFramework::gameStart() {
    adapterSetDeviceType(); // the window may have changed its shape, and all screens are laid out anew
    setupMusic();
    setupScene();
    settings().setInt("tarroquin_Login_Init", 0);
}

void GameFramework::gameRestart() {
    loss_ = TcpConnector::shared()->triesAgain() ? Loss::Once : Loss::None; // he still isn't back
    // Several requests before the change happens end in one restart, since changeNow() takes the
    // flag back and does nothing without it.
    changes_ = true;
    director().later({this, &GameFramework::changeNow});
}

void GameFramework::restartAfterLoss() {
    constexpr int64_t kLasting = 60; // seconds
    const int64_t now = int64_t(clock::monotonic());
    // Has to come first, as it sets loss_ itself, which the next line replaces.
    gameRestart();
    // 0 in lostAt_ means no loss so far. Losses at 1000, 1045 and 1110 seconds give Once, Again
    // (45 apart) and Once (65 apart).
    loss_ = lostAt_ && now - lostAt_ < kLasting ? Loss::Again : Loss::Once;
    lostAt_ = now;
}

void GameFramework::gameChangeAccount() {
    // Before the restart, whose clear-up takes the singletons away.
    hooks::GotyeapiDelegate::logout(); // the voice chat
    accountChanged_ = true;
    gameRestart();
}

void GameFramework::changeNow() {
    if (!std::exchange(changes_, false)) return;
    clearupAll();
    gameStart();
}

void GameFramework::fitNextScreen() {
    if (adapterFits() || LoadingMgr::shared()->isWaiting()) return;
    adapterSetDeviceType();
    scenes()->outgrow();
    setupAbove();
}

void GameFramework::fitScreen() {
    if (adapterFits() || LoadingMgr::shared()->isWaiting()) return;
    if (scenes()->isAt("SelectGameServerView")) return gameRestart();
    static constexpr std::pair<const char*, void (*)()> kScreens[] = {
        {"castleScene", ActiveOption::openCastleView},
        {"battleScene", ActiveOption::openBattleView},
        {"worldScene", ActiveOption::openWorldView},
    };
    const auto screen =
        std::ranges::find_if(kScreens, [](const auto& row) { return scenes()->isAt(row.first); });
    // Other screens stay as they are; they get the new shape when the next one is opened through
    // fitNextScreen().
    if (screen == std::end(kScreens)) return;
    // The device type has to be set before the screen is created again, which is laid out by it.
    fitNextScreen();
    screen->second();
}

void GameFramework::setupMusic() {
    // The settings hold percentages: 80 becomes a volume of 0.8.
    audio().setEffectVolume(settings().getFloat("voiceVol") / 100);
    audio().setMusicVolume(settings().getFloat("musicVol") / 100);
}

// What lies above whatever screen is the current one.
void GameFramework::setupAbove() {
    static constexpr std::pair<const char*, const char*> kAbove[] = {
        {"ClickEffect", "ClickEffect"},
        {"notifView", "NoticeReceiveView"},
        {"ScrollView", "ScrollBroadcastView"},
    };
    for (const auto& [node, screen] : kAbove) {
        Node* const made = screens::create(screen);
        // A layer that can't be created is left out, and the others still appear.
        if (!made) continue;
        SFGameScene* const scene = scenes()->getScene(node);
        scene->addChild(made);
        scenes()->getPresentScene()->addChild(scene, SceneOrder::OverScreens);
    }
}

void GameFramework::setupScene() {
    setupAbove();
    // The switch comes first, because the start screen is added to whatever scene is current then.
    scenes()->switchWith("SelectGameServerView", true);
    if (Node* start = screens::create("SelectGameServerView")) {
        scenes()->getCurrentScene()->addChild(start, 0, 0);
    }
    director().runScene(scenes()->getPresentScene());
}

void GameFramework::clearupAll() {
    director().reset();
    scenes()->clear(); // while all that the screens use is still there
    GlobalData::shared()->reset();
    // Last, since the scenes cleared above still use the singletons.
    SingletonMgr::shared()->destoryAllSingleton();
}
