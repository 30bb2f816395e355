// The way into the game, walked with taps alone, also when something on it fails.
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "engine/input/touches.h"
#include "engine/scene/editbox.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace engine;
using practice::Fault;

TEST(LoginRoad, fromTheFirstScreenToTheCastle) {
    for (const Size shape : {kShapes[0], kShapes[1]}) {
        Player player(shape);
        player.start();
        EXPECT_TRUE(player.logsIn());
        const std::string account = settings().getString("tarroquin_user_name");
        player.look("login_start");

        player.press("SelectGameServerView_ServerList");
        player.look("login_servers");
        player.tap("Red Cliffs");

        player.skipStory();
        player.look("login_name");
        // Blanks around a name don't count, so two of them are no name at all, and the padded Zhao
        // further down becomes plain Zhao.
        player.write(kName, "  ");
        EditBox::confirm(); // the Enter key
        EXPECT_TRUE(player.sees("selectNameView_invalidNull"));
        player.save("login_name_missing");
        // To the eye this is the word system, so it must be refused as that word would be. A
        // comparison that kept the unseen sign would let it pass.
        player.write(kName, "sys\u200btem"); // with a letter that nobody sees
        player.press("Select_role_startBtn");
        EXPECT_TRUE(player.sees("SelectNameView_IllegalNameReEnter"));
        player.write(kName, " Zhao ");
        player.press("Select_role_startBtn");

        EXPECT_TRUE(player.sees("CountryChooseView_FormTitile"));
        player.pass(2);
        player.save("login_kingdoms");
        player.tapAt(kWei);
        player.save("login_kingdom");
        player.press("Common_Cancle");
        player.tapAt(kWei);
        player.host.stage.back(); // as that button
        player.pass(1);
        EXPECT_FALSE(player.host.stage.sees(text("Common_Cancle")));
        // Fate may pick any kingdom, so the checks below ask only for an id of at least 0 and for
        // the gift. The waits in between give the choice time to play out.
        player.tapAt(kFate);
        player.pass(1);
        player.save("login_fate");
        player.press("Common_Comfirm");
        player.pass(1);
        player.save("login_fate_turns");
        player.pass(2);
        EXPECT_TRUE(player.sees("OfficialView_OfficialAwards"));
        player.save("login_fate_decided");
        player.press("Common_Comfirm");
        const ModelPlayerInfo* lord = gameWorld()->getModelPlayerInfo();
        EXPECT_EQ(lord->getNickName(), "Zhao");
        EXPECT_GE(lord->getKindomId(), 0);
        EXPECT_GE(lord->getSilver(), 13'000) << "a tenth of fate's gift";

        // The next time nobody asks anything.
        player.start();
        EXPECT_TRUE(player.logsIn(account));
        player.tapAt(kAnywhere);
        player.arrive();
        EXPECT_EQ(gameWorld()->getModelPlayerInfo()->getNickName(), "Zhao");

        // In the game an account can be made safe, but not changed.
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        // The kind is loaded before the window is made, so that the window is built for it, and
        // the last window goes first, or its buttons would still be found. Kind 2 gets straight to
        // the question about logging out, while kind 1 has the page for binding in between.
        const auto openAs = [&](const char* kind) {
            Json::Value account;
            account["guest"] = kind;
            ServerConfigInfo::loginInfo.load(account);
            player.host.scene()->removeAllChildren();
            player.host.scene()->addChild(screens::create("AccountViewMgr"), 136);
        };
        openAs("2"); // of a social network, which keeps name and password
        EXPECT_FALSE(player.host.stage.sees(text("AccountViewMgr_SetSecret")));
        player.press("AccountViewMgr_BindAccount");
        EXPECT_TRUE(player.sees("AccountViewMgr_LogoutAndChangeAccount"));
        openAs("1");
        player.look("account_in_game");
        EXPECT_FALSE(player.host.stage.sees(text("AccountViewMgr_SetSecret")));
        player.press("AccountViewMgr_BindAccount");
        player.press("AccountViewMgr_ChangeLoginAccount");
        EXPECT_TRUE(player.sees("AccountViewMgr_LogoutAndChangeAccount"));
    }
}

TEST(LoginRoad, servers) {
    for (const Size shape : {kShapes[0], kShapes[1]}) {
        Player player(shape);
        player.server.fail("settings", Fault::Failing); // the second address has it too
        player.start();
        EXPECT_TRUE(player.logsIn());
        player.press("SelectGameServerView_ServerList");
        const struct {
            const char *name, *answer, *picture;
        } refused[] = {
            {"Full House", "TcpConnector_OnlineOverrepresented", "server_closed"},
            {"Broken Bridge", "TcpConnector_Maintenance", "server_busy"},
            {"Tomorrow", "AutoUpdate_UpdateTip", "server_new_version"},
        };
        // Each refusal is closed with one step back, which leaves the list open for the next
        // server. The step after the loop closes the list itself.
        for (const auto& [name, answer, picture] : refused) {
            player.tap(name);
            EXPECT_TRUE(player.sees(answer)) << name;
            player.save(picture);
            player.host.stage.back();
        }
        player.host.stage.back();

        // The last two come first the next time.
        player.tap("Tomorrow");
        player.save("server_last");
        // Raised while the game is running, so the new version is found on the way in. It is an
        // offer only: after Cancel the story begins.
        player.server.setup([](Json::Value& setup) { setup["version"]["newVerCode"] = 101; });
        player.tap("Willow Ford");
        EXPECT_TRUE(player.sees("AutoUpdate_FindNewVersion"));
        player.save("server_update");
        player.press("AutoUpdate_Cancel");
        player.skipStory();
        // Spelt out, the value is 1, a backslash and 5. Willow Ford has become the chosen server
        // although the update was declined.
        EXPECT_EQ(settings().getString("server_id"), "1\\5");
    }
}

TEST(LoginRoad, anotherAccount) {
    Player player;
    player.start();
    player.play("Zhao");
    SFGameSimulator::shared()->changeAccount(); // as the settings ask for it
    player.host.stage.frame();
    player.pass(1.2f);
    EXPECT_TRUE(player.reads("Account: guest"));
    EXPECT_TRUE(player.sees("AccountViewMgr_RegisterNewAccount"));

    // He has chosen, and a lost connection is no reason to ask again.
    EXPECT_TRUE(player.logsIn());
    player.tapAt(kAnywhere);
    player.arrive();
    player.loseConnection();
    EXPECT_TRUE(player.sees("Reconnector_ConnError"));
    EXPECT_TRUE(player.reads("Account: guest"));
    EXPECT_FALSE(player.sees("AccountViewMgr_RegisterNewAccount"));
}

TEST(LoginRoad, nothingOpenYet) {
    Player player;
    // The document is sound and only its list is empty, so the message must speak of servers not
    // open yet. The tap brings the same message again instead of leading in.
    player.server.setup([](Json::Value& setup) { setup["settings"]["serverList"] = Json::arrayValue; });
    player.start();
    EXPECT_TRUE(player.sees("SelectGameServerView_ServerNotOpen"));
    player.tapAt(kAnywhere);
    EXPECT_TRUE(player.sees("SelectGameServerView_ServerNotOpen"));
}

// The practice server begins anew while the start screen is open: at another port, and perhaps without its
// old keys. Then he reads that he has to log in again.
TEST(LoginRoad, findsAServerThatHasMoved) {
    // Both servers use this file, which is how the second knows the accounts of the first. It is
    // removed at the start of each round, so that no round finds the players of another.
    const std::string save = "moved_server/players.json";
    for (const bool knowsKeys : {true, false}) {
        std::filesystem::remove_all("moved_server");
        auto home = std::make_unique<practice::Server>(practice::Options{.save = save});
        const std::string address = home->url("");
        // What follows the last colon is the port: an address ending in :8123 gives 8123. The
        // player is given his address once, so the second server has to ask for the same port.
        const int port = parseInt(address.substr(address.rfind(':') + 1));
        Player player(kShapes[0], address);
        player.start();
        EXPECT_TRUE(player.logsIn());
        // The first server has to be gone before the second is made. In a single assignment the
        // new one would be built while the old one still held port and file.
        home = nullptr;
        home = std::make_unique<practice::Server>(practice::Options{.port = port, .save = save});
        ASSERT_TRUE(home->isRunning());
        if (!knowsKeys) {
            home->edit([](Json::Value& document) {
                for (Json::Value& account : document["accounts"]) account.removeMember("key");
            });
        }
        // With its key the account gets in at the first tap. Without it the first tap goes to
        // logging in again and the second begins, and neither may end in a complaint.
        for (int tap = 0; tap < (knowsKeys ? 1 : 2); ++tap) {
            player.tapAt(kAnywhere);
            player.rest();
            EXPECT_EQ(player.complaint(), "");
        }
        player.skipStory();
    }
}

// Whoever wants to begin while the server is slow is given his name once, and isn't told that it is taken.
TEST(LoginRoad, beginsOnceOnASlowServer) {
    Player player;
    player.start();
    EXPECT_TRUE(player.logsIn());
    player.tapAt(kAnywhere);
    player.skipStory();
    player.write(kName, "Zhao");
    player.rest();
    // The place is looked up once, while the button can be found. The taps then go to that point
    // whatever lies over it, as an impatient player's would.
    const Point begin = player.host.stage.find(text("Select_role_startBtn"))->getWorldBox().centre();
    player.server.fail("game", Fault::Hanging);
    // Seventy taps, each followed by a wait of 0.5, come to 35 in all. Only one request for the
    // name may come of them: a second would find it taken by the first, and the complaint would
    // show below.
    for (int i = 0; i < 70; ++i) {
        player.host.stage.press(begin);
        player.host.stage.release(begin);
        player.pass(0.5f);
    }
    EXPECT_TRUE(player.host.stage.sees(text("LoadingMgr_ServerIsSlow")) || player.isBusy());
    player.server.fail("game", Fault::None);
    for (int i = 0; i < 50 && player.isBusy(); ++i) {
        player.host.stage.until([] { return false; }, 20);
        EXPECT_EQ(player.complaint(), "");
    }
    EXPECT_TRUE(player.sees("CountryChooseView_FormTitile"));
}

// The page that says where the servers are is away. He knows his own.
TEST(LoginRoad, entersWithoutTheSettings) {
    for (const Fault fault : {Fault::Failing, Fault::Hanging}) {
        Player player;
        player.start();
        EXPECT_TRUE(player.logsIn());
        // The login is over before both pages fail, so the game has a settings document from
        // before and must make do with it. A page that hangs has to be given up first, hence the
        // wait before the story.
        for (const char* const page : {"settings", "backup"}) player.server.fail(page, fault);
        player.tapAt(kAnywhere);
        player.pass(7);
        player.skipStory();
        for (const char* const page : {"settings", "backup"}) player.server.fail(page, Fault::None);
    }
}

// Who waits for the end of his server's maintenance needs no new start, though others are open.
TEST(LoginRoad, opensWhileThePlayerWaits) {
    Player player;
    const auto setState = [&](int state) {
        player.server.setup(
            [state](Json::Value& setup) { setup["settings"]["serverList"][0]["list"][0]["state"] = state; });
    };
    setState(ServerData::Busy);
    player.start();
    EXPECT_TRUE(player.logsIn());
    player.tapAt(kAnywhere);
    EXPECT_TRUE(player.sees("TcpConnector_Maintenance"));
    player.host.stage.back();
    player.press("SelectGameServerView_ServerList");
    EXPECT_TRUE(player.reads("Broken Bridge"));
    player.host.stage.back();

    setState(2);
    // Nothing has been started anew since the state changed, so this tap must fetch the settings
    // again. The entry from the first document would still say Busy.
    player.tapAt(kAnywhere);
    player.skipStory();
}

TEST(LoginRoad, anAnswerThatIsNoSettingsDocument) {
    Player player;
    Json::Value numbers;
    // Good JSON of the wrong kind: a number where a list or an address belongs. It has to be
    // treated like no answer at all, and one tap has to do once the pages answer properly again.
    for (const char* key : {"serverList", "guestRegister", "accountLogin", "upgradeUrl"}) numbers[key] = 7;
    for (const char* service : {"settings", "backup"}) player.server.answer(service, numbers);
    player.start();
    EXPECT_TRUE(player.sees("RegisterView_ConnError"));
    for (const char* service : {"settings", "backup"}) player.server.answer(service, {});
    player.tapAt(kAnywhere);
    EXPECT_TRUE(player.logsIn());
}

TEST(LoginRoad, addresses) {
    Player player;
    // The first zone has no server, so the first server is number 7 out of the second zone. Its
    // limitVer names 100, as a number beside a text, and that entry alone sets it apart from
    // number 8, whose list has only 99.
    Setting::shared()->load(
        json::parse(R"({"noticeUrl": "http://n/%s/", "payUrl": "http://p/", "serverList": [
        {"zone": "Empty", "list": []},
        {"zone": "Full", "list": [{"id": 7, "limitVer": ["99", 100]}, {"id": 8, "limitVer": ["99"]}]}
    ]})"));
    const Setting* setting = Setting::shared();
    ASSERT_EQ(setting->getFirstServer(), setting->getServerDataByServerId(7));
    EXPECT_FALSE(setting->getServerDataByServerId(9));
    EXPECT_TRUE(setting->getServerDataByServerId(7)->isLimitVer());
    EXPECT_FALSE(setting->getServerDataByServerId(8)->isLimitVer());
    EXPECT_EQ(ServerData::stateStr(6), ServerData::stateStr(0));

    ServerConfigInfo::serverData = *setting->getFirstServer();
    EXPECT_EQ(ServerInfoItem::getNoticeScroll(), "http://n/%s/scroll/7.json");
    EXPECT_EQ(ServerInfoItem::getPayChannelURL(), "http://p/pay/channel/ad/7");
}

namespace {

// Does what the screen asks for next.
void goOn(Player& player) {
    // One call takes one step and the first match wins, so the callers loop and wait in between.
    // What matches nothing here is taken for a screen that goes on with a tap.
    Stage& stage = player.host.stage;
    const auto press = [&](const char* key) { // unless the game begins anew meanwhile
        player.rest();
        // Taps through the stage and lets the result go: after the rest the label may have
        // vanished, and that is no failure here.
        stage.tap(text(key));
    };
    if (stage.sees(text("SFGameSimulator_ConnFail"))) {
        press("SFGameSimulator_OK");
    } else if (stage.sees(text("AccountViewMgr_RegisterNewAccount"))) {
        player.host.stage.back();
    } else if (stage.sees(text("CountryChooseView_FormTitile"))) {
        player.tapAt(kWei);
        press("Common_Comfirm");
    } else if (stage.sees(text("PageView_Sikp"))) {
        press("PageView_Sikp");
    } else if (stage.sees(text("selectNameView_title"))) {
        player.write(kName, "Zhao");
        press("Select_role_startBtn");
    } else {
        player.tapAt(kAnywhere);
    }
}

// Has a kingdom, as the server knows it.
bool isDone(const Player& player) {
    const Json::Value players = player.server.document()["players"];
    // A kingdom id below 0 means that none is chosen yet. The list is asked for emptiness first,
    // as without players it has no first entry. Only that first one is looked at, which fits tests
    // with a single player.
    return !players.empty() && (*players.begin())["playerInfo"]["kid"].asInt() >= 0;
}

} // namespace

// He has tapped to play, not to hear that the network is back.
TEST(LoginRoad, needsOneTapWhenTheNetworkIsBack) {
    Player player;
    for (const char* const settings : {"settings", "backup"}) player.server.fail(settings, Fault::Stopped);
    player.start();
    EXPECT_TRUE(player.sees("RegisterView_ConnError"));
    player.press("SettingView_ExistGame");
    EXPECT_TRUE(player.sees("SettingView_ComfirmQuit"));
    player.press("PayChannelView_Cancle");
    for (const char* const settings : {"settings", "backup"}) player.server.fail(settings, Fault::None);
    player.tapAt(kAnywhere);
    EXPECT_TRUE(player.sees("PageView_Sikp")) << "his story begins";
}

TEST(LoginRoad, leadsBackByItselfAfterALostConnection) {
    Player player;
    player.start();
    player.play("Zhao");
    const auto lose = [&] {
        TcpConnector::shared()->breakConnect();
        EXPECT_TRUE(player.sees("Reconnector_ConnError"));
    };
    clock::advance(100); // another test may have lost it just now
    constexpr const char* kServices[] = {"settings", "backup", "accountLogin"};
    for (const char* const service : kServices) player.server.fail(service, Fault::Stopped);
    lose();
    ASSERT_TRUE(player.patiently([&] { return player.host.stage.sees(text("SettingView_ExistGame")); }));
    const Node* const quit = player.host.stage.find(text("SettingView_ExistGame"));
    // The button is there, yet no touch may reach it while the game leads him back.
    EXPECT_FALSE(touches().isSeen(quit->getWorldBox().centre())) << "he means what his castle has there";
    // Each round brings back one more service, so the attempts can get a step further each time,
    // and a partial success must not end them before the castle is reached.
    for (const char* const service : kServices) { // they come back one after the other
        player.pass(5);
        player.server.fail(service, Fault::None);
    }
    player.arrive();

    lose(); // one that doesn't last isn't sought for ever
    EXPECT_TRUE(player.logsIn());
    // No time was skipped before this loss, unlike at the first. He is logged in again, but stays
    // outside until he taps.
    player.pass(8);
    EXPECT_FALSE(SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("castleScene"));
    player.tapAt(kAnywhere);
    player.arrive();

    lose(); // one tap does, also before the start screen has asked for his account
    EXPECT_TRUE(player.host.stage.tap(adapterGetScreenCenter()));
    player.arrive();
}

// The web services answer, but his server doesn't take him yet. Nobody asks him anything meanwhile.
TEST(LoginRoad, leadsBackWhateverKeepsHisServerAway) {
    Player player;
    player.start();
    player.play("Zhao");
    const int port = TcpConnector::shared()->getServerData().getPort();
    const auto set = [&](const char* key, int value) {
        player.server.setup(
            [key, value](Json::Value& setup) { setup["settings"]["serverList"][0]["list"][0][key] = value; });
    };
    // Called with true, each begins its trouble, and with false it puts things right. They cover
    // the port, two states in which the server is shut, and the login message itself.
    const std::function<void(bool)> troubles[] = {
        [&](bool isThere) { set("port", isThere ? 1 : port); }, // nobody is at home
        [&](bool isThere) { set("state", isThere ? ServerData::Closed : 2); },
        [&](bool isThere) { set("state", isThere ? ServerData::Busy : 2); },
        [&](bool isThere) { player.server.fail(messages.logIn, isThere ? Fault::Hanging : Fault::None); },
        [&](bool isThere) { player.server.fail(messages.logIn, isThere ? Fault::Stopped : Fault::None); },
    };
    const auto lose = [&] {
        // Each loss has to count as one of its own. Coming soon after the last, it would end on
        // the start screen, as in the test above.
        clock::advance(100);
        TcpConnector::shared()->breakConnect();
        EXPECT_TRUE(player.sees("Reconnector_ConnError"));
    };
    for (const auto& trouble : troubles) {
        SCOPED_TRACE(&trouble - troubles);
        trouble(true);
        lose();
        for (int waits = 0; waits < 3; ++waits) { // it has tried in vain at least once
            EXPECT_TRUE(player.patiently([] { return LoadingMgr::shared()->isShown(); }));
            EXPECT_TRUE(player.patiently([] { return !LoadingMgr::shared()->isShown(); }));
        }
        EXPECT_FALSE(scenes()->isSceneNodeExist("castleScene"));
        trouble(false);
        player.arrive();
    }
    set("state", ServerData::Closed);
    lose();
    // Opening a window himself ends the automatic return. From here on the server may open again,
    // and it still takes his tap to get in.
    player.press("SelectGameServerView_CounterMgr"); // he looks for another way
    player.host.stage.back();
    player.save("lost_looked_round");
    EXPECT_FALSE(player.host.stage.sees(text("SelectGameServerView_ComesBack"))) << "by itself";
    set("state", 2);
    player.tapAt(kAnywhere);
    player.arrive();

    player.server.setup([](Json::Value& setup) { setup["version"]["newVerCode"] = 101; });
    lose();
    player.arrive(); // the new version can wait
}

class LoginTrouble : public testing::TestWithParam<const char*> {}; // a step of the road that fails

// Whatever fails on the way, the player reads about it, and gets there as soon as it works again.
TEST_P(LoginTrouble, isToldAndPasses) {
    const char* const step = GetParam();
    for (const Fault fault : {Fault::Stopped, Fault::Hanging, Fault::Nonsense}) {
        SCOPED_TRACE(formatString("%s, fault %d", step, int(fault)));
        std::string read; // the first complaint, which may go by itself
        Player player;
        // The old watch is copied into the new one before it is replaced, and called first, so
        // what it did goes on. Only the first complaint is kept, as a later one or an empty moment
        // must not overwrite it.
        player.host.stage.watch = [&, watch = player.host.stage.watch] {
            watch();
            if (read.empty()) read = player.complaint();
        };
        player.server.fail(step, fault);
        // The second page would step in for the first, and the fault would not show. The text is
        // made a std::string because two plain pointers would be compared by address.
        if (step == std::string("settings")) player.server.fail("backup", fault);
        player.start();

        const auto isToldOrFree = [&] { return !read.empty() || !player.isBusy(); };
        // The bound of twelve steps ends the loop on a screen that leads nowhere, and the check
        // after it then fails instead of the test hanging.
        for (int i = 0; i < 12 && read.empty() && !isDone(player); ++i) {
            // A server that doesn't even count his mails has gone, which takes a minute to know.
            player.patiently(isToldOrFree) || player.patiently(isToldOrFree);
            if (read.empty()) goOn(player);
        }
        // Either will do: a step may fail without keeping him from a kingdom, and then there may
        // be nothing to read.
        EXPECT_TRUE(!read.empty() || isDone(player));
        if (fault == Fault::Stopped) player.save(std::string("trouble_") + step);

        player.server.fail(step, Fault::None);
        player.server.fail("backup", Fault::None);
        for (int i = 0; i < 12 && !isDone(player); ++i) {
            player.patiently([&] { return !player.isBusy(); });
            goOn(player);
            // The step's answer has to be in before isDone asks the server, or a finished road
            // would be walked on.
            player.patiently([&] { return !player.isBusy(); });
        }
        EXPECT_TRUE(isDone(player));
    }
}
// Eleven steps with three faults each make 33 walks. An entry is the name that the practice
// server's fail takes, be it a word or a number in text form.
INSTANTIATE_TEST_SUITE_P(LoginRoad, LoginTrouble,
                         testing::Values("settings", "guestRegister", "game", "12", "202", "204", "userName",
                                         "201", "1800", "903", "version"));
