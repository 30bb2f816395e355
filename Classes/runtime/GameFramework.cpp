#include "Classes/runtime/GameFramework.h"

#include "Classes/runtime/Adapter.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "engine/audio/audio.h"
#include "engine/engine.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"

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
    changes_ = true;
    director().later({this, &GameFramework::changeNow});
}

void GameFramework::restartAfterLoss() {
    constexpr int64_t kLasting = 60; // seconds
    const int64_t now = int64_t(clock::monotonic());
    gameRestart();
    loss_ = lostAt_ && now - lostAt_ < kLasting ? Loss::Again : Loss::Once;
    lostAt_ = now;
}

void GameFramework::gameChangeAccount() {
    hooks::GotyeapiDelegate::logout(); // the voice chat
    accountChanged_ = true;
    gameRestart();
}

void GameFramework::changeNow() {
    if (!std::exchange(changes_, false)) return;
    clearupAll();
    gameStart();
}

void GameFramework::setupMusic() {
    audio().setEffectVolume(settings().getFloat("voiceVol") / 100);
    audio().setMusicVolume(settings().getFloat("musicVol") / 100);
}

void GameFramework::setupScene() {
    // Above whatever screen is the current one, from now on.
    const auto keepAbove = [](const char* node, const char* screen) {
        Node* const made = screens::create(screen);
        if (!made) return;
        scenes()->getScene(node)->addChild(made);
        scenes()->combineWith(node, SceneOrder::OverScreens);
    };
    keepAbove("ClickEffect", "ClickEffect");
    keepAbove("notifView", "NoticeReceiveView");
    keepAbove("ScrollView", "ScrollBroadcastView");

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
    SingletonMgr::shared()->destoryAllSingleton();
}
