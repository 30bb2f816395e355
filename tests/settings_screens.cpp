// The settings page and the developers' menu.
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/settings/SettingView.h"
#include "Classes/settings/TestView.h"
#include "Classes/ui/SFTableView.h"
#include "engine/audio/audio.h"
#include "engine/system/settings.h"
#include "tests/host.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Puts the page into a tab view, as the tests need it, and lets half a second pass. The reset
// clears the loading state after a request that gets no answer.
SettingView* openSettings(Host& host) {
    gameWorld()->getModelPlayerInfo(); // asks the server, which is not there
    LoadingMgr::shared()->reset();
    SFTableView* tabs = host.add(SFTableView::tableView(960, 640));
    SettingView* page = SettingView::create();
    tabs->addTab("QuestionTab_SettingView_tab", page);
    host.stage.step(0.5f);
    return page;
}

} // namespace

TEST(SettingsScreens, page) {
    Json::Value server;
    server["name"] = "Practice";
    ServerConfigInfo::serverData.load(server);
    for (const Size shape : kShapes) {
        Host host(shape);
        settings().setFloat("voiceVol", 30);
        openSettings(host);
        host.look("settings");
        EXPECT_TRUE(host.stage.sees(text("SettingView_UpdateOnline"))); // without a drag
        host.stage.tap(text("SettingView_AccountMgr"));
        EXPECT_TRUE(host.stage.sees(text("AccountViewMgr_SetSecret")));
        // Leaves the account screen, so that the next tap finds the settings page again.
        host.stage.back();
        host.stage.tap(text("SettingView_UserProtocol"));
        host.look("settings_agreement");
    }
}

TEST(SettingsScreens, developersMenu) {
    for (const Size shape : kShapes) {
        Host host(shape);
        host.add(TestView::create());
        host.stage.step(0.5f);
        host.look("test_menu");
    }
}

namespace {

// What the castle hears.
class Castle : public Node {
public:
    static Castle* create() { return make<Castle>(); }
    bool init() override {
        // Both messages lead to the same method, which notes their numbers, so a test can check
        // which one came and in what order.
        notify_.addObserver(LocalMessage::HideTownLife, this, &Castle::hear, LocalMessage::ShowTownLife, this,
                            &Castle::hear);
        return true;
    }
    std::vector<int> heard;

private:
    void hear(SFActionEvent* event) { heard.push_back(int(event->getSourceMsgId())); }
    ViewNotify notify_;
};

} // namespace

// Changes the settings by hand and checks them in two places: in what takes effect at once, and in
// what is stored. Volumes are stored from 0 to 100, while the audio takes 0 to 1.
TEST(SettingsScreens, keepWhatThePlayerSets) {
    Host host;
    settings().setFloat("voiceVol", 30);
    settings().setFloat("musicVol", 40);
    const Ref<Castle> castle = Castle::create();
    SettingView* const page = openSettings(host);

    // Heard at once, and kept for whoever quits on this page.
    const auto rightOf = [&](const char* caption, float distance) {
        return host.stage.find(text(caption))->toWorld({distance, 10});
    };
    // Starts at the knob, which stands at the stored 30, and ends at about 87.
    host.stage.drag(rightOf("SettingView_VoiceEffect", 180), rightOf("SettingView_VoiceEffect", 300));
    EXPECT_NEAR(audio().getEffectVolume(), 0.87f, 0.05f);
    // This place is at the slider's lower end, so one tap brings the music from 40 to silence.
    host.stage.tap(rightOf("SettingView_Musice", 120));
    EXPECT_EQ(audio().getMusicVolume(), 0);
    EXPECT_EQ(settings().getFloat("musicVol"), 0);
    // Read while the page is still open: the value may not wait for the page to close.
    EXPECT_GT(settings().getFloat("voiceVol"), 80);
    page->removeFromParent();

    openSettings(host);
    host.stage.tap(text("SettingView_actionOnCity"));
    host.stage.step();
    EXPECT_EQ(castle->heard, (std::vector{-969}));
    // A fresh page must know the state that the last one left. The same tap therefore sends -970
    // this time, not -969 again.
    openSettings(host);
    host.stage.tap(text("SettingView_actionOnCity"));
    host.stage.step();
    EXPECT_EQ(castle->heard, (std::vector{-969, -970}));

    host.stage.tap(text("SettingView_ExistGame"));
    host.stage.step(0.5f);
    EXPECT_TRUE(host.stage.sees(text("SettingView_ComfirmQuit")));
    // Declines to quit, which leaves the page open for the tap on the change of account.
    host.stage.tap(text("PayChannelView_Cancle"));
    host.stage.tap(text("AccountViewMgr_ChangeAccount"));
    host.stage.step();
    // Changing the account leaves a mark in the framework, which is checked after one more step.
    EXPECT_TRUE(GameFramework::shared()->isAccountChanged());
}
