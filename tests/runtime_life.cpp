// The game is set up, taken down, and set up again.
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "engine/application.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "tests/server.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A screen whose button leaves the account, and which goes on afterwards as any handler may.
class LeaveView : public Layer {
public:
    static LeaveView* create() { return make<LeaveView>(); }
    bool init() override {
        MenuItem* leave = MenuItemImage::create("btn_3_n.png", "btn_3_n.png", {this, &LeaveView::leave});
        leave->setPosition(480, 320);
        addChild(leave);
        notify_.addObserver(LocalMessage::ClockKnown, this, &LeaveView::hear);
        notify_.attention(".playerInfo.gl", this, &LeaveView::hear);
        return Layer::init();
    }
    bool left = false;

private:
    void leave(MenuItem* button) {
        // Called from inside the button's own handler: simulator, screen and button must stay
        // until it has returned, for the lines below still use them.
        SFGameSimulator::shared()->changeAccount();
        SFGameSimulator::shared()->sendActionRequest(messages.player);
        SFGameSimulator::sendLocal(-940);
        button->setEnabled(false);
        left = true;
    }
    void hear() {}

    ViewNotify notify_;
};

} // namespace

TEST(RuntimeLife, changesTheAccountFromInsideAButton) {
    Stage stage;
    Server server;
    GameFramework* framework = GameFramework::shared();
    framework->gameStart();
    stage.frame();
    // This first round makes what the engine does not give back, so the count taken next can be
    // met again at the end.
    framework->clearupAll();
    const int before = Object::countAlive(); // what the engine keeps for good
    framework->gameStart();
    for (int i = 0; i < 20; ++i) {
        // Weak, so it turns empty when the simulator is destroyed and shows that nothing keeps the
        // old one.
        const Weak<SFGameSimulator> old = SFGameSimulator::shared();
        SFSceneMgr* scenes = old->getSceneMgr();
        const Weak<LeaveView> screen = LeaveView::create();
        scenes->getCurrentScene()->addChild(screen);
        if (i % 2) LoadingMgr::shared()->timeout(); // a toast is on the screen
        ServerData open;
        open.load(json::parse("{\"state\": 2}"));
        TcpConnector::shared()->setServerData(open);
        TcpConnector::shared()->connectServer("127.0.0.1", server.getPort());
        // Waits in rounds 0, 3, 6 and so on up to 18, while the toast comes in odd rounds. So
        // round 3 has both and round 2 neither.
        if (i % 3 == 0) { // else it happens while the connect is under way
            ASSERT_TRUE(stage.until([] { return TcpConnector::shared()->isConnected(); }));
        }
        stage.frame();
        server.accept();

        LoadingMgr::shared()->reset();
        // Both touches fall 25 beside the button's centre at 480: at 455 in odd rounds, at 505 in
        // even ones.
        for (const TouchPhase phase :
             {TouchPhase::Began, TouchPhase::Ended}) // before anything is awaited again
            touches().put(0, phase, {i % 2 ? 455.0f : 505.0f, 320});
        stage.frame();
        EXPECT_FALSE(screen);
        EXPECT_FALSE(old);
        EXPECT_NE(stage.getScene(), nullptr);
        // Neither the connection nor the request sent after the change may carry over to the new
        // account.
        EXPECT_EQ(TcpConnector::shared()->getState(), kIdle);
        stage.step(0.1f);
    }
    EXPECT_TRUE(framework->isAccountChanged());
    framework->clearupAll();
    EXPECT_EQ(Object::countAlive(), before);
}

TEST(RuntimeLife, goesAwayAndComesBack) {
    Stage stage;
    const std::unique_ptr<Application> game = makeApplication();
    ASSERT_TRUE(game->launch());
    const std::string device = SFGameSimulator::shared()->getIdentity()->getIMEI();
    EXPECT_FALSE(device.empty());
    // The default of -1 tells a value never written from the 0 that must be stored by now.
    EXPECT_EQ(settings().getInt("tarroquin_Login_Init", -1), 0);
    // The clock is moved between leaving and coming back, so the game meets the long absence on
    // its return without the test waiting for it.
    const auto leaveFor = [&](double seconds) {
        game->enterBackground();
        EXPECT_FALSE(director().isAnimating());
        clock::advance(seconds);
        game->enterForeground();
        stage.step(0.1f);
    };
    // Tells a game that went on from one that started anew: it stays set as long as the old
    // simulator lives.
    const Weak<SFGameSimulator> first = SFGameSimulator::shared();
    connectError = false; // another test may have had no network
    leaveFor(10'000);
    EXPECT_TRUE(first);
    EXPECT_EQ(TcpConnector::shared()->getState(), kIdle) << "there was no connection to grow old";

    // The start screen had found no settings document: now it tries again from the start.
    connectError = true;
    leaveFor(10'000);
    connectError = false;
    EXPECT_FALSE(first);
    EXPECT_EQ(TcpConnector::shared()->getState(), kIdle);
    EXPECT_TRUE(director().isAnimating());
    // The device's identity must outlast the restart, though the simulator that answers is a new
    // one.
    EXPECT_EQ(SFGameSimulator::shared()->getIdentity()->getIMEI(), device);
    GameFramework::shared()->clearupAll();
}
