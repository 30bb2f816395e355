// The way into the game, walked with taps alone against the practice server.
#include "Classes/CommonFunction.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "practice/server.h"
#include "tests/host.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

using namespace engine;
using practice::Fault;

namespace {

// A player with a new device.
class Player {
public:
    explicit Player(Size shape = kShapes[0]) : host(shape) {
        std::filesystem::remove_all(kHome);
        std::filesystem::create_directories(kHome);
        settings().clear();
        files().setPrivateFolder(kHome);
        secrets().remove("tarroquin_user_pwd");
    }
    ~Player() { settings().clear(); }

    // The application starts, or starts again.
    void start() {
        GameFramework::shared()->clearupAll();
        GameFramework::shared()->gameStart();
        Json::Value addresses;
        addresses["Login_Setting_Url"] = server.url();
        addresses["Backup_Login_Setting_Url"] = server.url("/backup/settings.json");
        DataConfig::shared()->load(addresses);
        pass(1.2f);
    }

    bool reads(const std::string& words) {
        return host.stage.until([&] { return host.stage.sees(words); });
    }
    bool sees(const char* key) { return reads(text(key)); }

    // What a finger can do once nothing is awaited any more.
    bool isBusy() const {
        return SFGameSimulator::shared()->getSceneMgr()->getScene("LoadingView")->isShown();
    }
    void rest() {
        EXPECT_TRUE(host.stage.until([&] { return !isBusy(); }));
        pass(0.5f);
    }
    void pass(float seconds) {
        for (float time = 0; time < seconds; time += 0.1f) host.stage.frame(0.1f);
    }
    void tap(const std::string& words) {
        EXPECT_TRUE(reads(words)) << words;
        rest();
        EXPECT_TRUE(host.stage.tap(words)) << words;
    }
    void press(const char* key) { tap(text(key)); }
    void tapAt(Point window) { // of 960 x 640
        rest();
        host.stage.tap(window + adapterGetLeftBottomOffset());
    }
    void write(Point field, const std::string& words) {
        tapAt(field);
        for (int i = 0; i < 40; ++i) EditBox::eraseNext(), EditBox::erase();
        host.stage.type(words);
    }
    void look(const char* picture) {
        rest();
        host.look(picture);
    }
    void save(const std::string& picture) { // of what lies over other texts
        rest();
        host.stage.save(picture + "_" + convertToString(int(director().getFrameSize().width)));
    }

    practice::Server server;
    Host host;

private:
    static constexpr char kHome[] = "login_home";
};

constexpr Point kAnywhere{480, 420}, kName{480, 304}, kWei{196, 374}, kFate{480, 126};
constexpr Point kUpper{480, 406}, kLower{480, 306}, kConfirm{380, 166}; // the fields of the account window

} // namespace

TEST(LoginRoad, fromTheFirstScreenToTheCastle) {
    for (const Size shape : {kShapes[0], kShapes[1]}) {
        Player player(shape);
        player.start();
        EXPECT_TRUE(player.reads("guest"));
        const std::string account = settings().getString("tarroquin_user_name");
        player.look("login_start");

        player.press("SelectGameServerView_ServerList");
        player.look("login_servers");
        player.tap("Red Cliffs");

        EXPECT_TRUE(player.sees("selectNameView_title"));
        player.look("login_name");
        player.write(kName, "  ");
        player.press("Select_role_startBtn");
        EXPECT_TRUE(player.sees("selectNameView_invalidNull"));
        player.write(kName, " Zhao ");
        player.press("Select_role_startBtn");

        EXPECT_TRUE(player.sees("CountryChooseView_FormTitile"));
        player.pass(2);
        player.save("login_kingdoms");
        player.tapAt(kWei);
        player.save("login_kingdom");
        player.press("Common_Cancle");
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
        EXPECT_GT(lord->getGold(), 100'000);

        // The next time nobody asks anything.
        player.start();
        EXPECT_TRUE(player.reads(account));
        player.tapAt(kAnywhere);
        EXPECT_TRUE(player.host.stage.until([] { return SFGameSimulator::shared()->getPlayerId() > 0; }));
        EXPECT_EQ(gameWorld()->getModelPlayerInfo()->getNickName(), "Zhao");
    }
}

TEST(LoginRoad, accounts) {
    for (const Size shape : {kShapes[0], kShapes[1]}) {
        Player player(shape);
        player.start();
        EXPECT_TRUE(player.reads("guest"));

        // A guest gets a name of his own.
        player.press("SelectGameServerView_CounterMgr");
        player.look("account_guest");
        player.press("AccountViewMgr_SetSecret");
        EXPECT_TRUE(player.sees("AccountViewMgr_GuestCanntSetPleaseBind"));
        player.press("AccountViewMgr_BindAccount");
        player.look("account_bind");
        player.write(kUpper, "zhao.yun");
        player.write(kLower, "spear1");
        player.press("AccountViewMgr_Btn_Bind");
        EXPECT_TRUE(player.reads("******"));
        player.look("account_bound");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.reads("Account: zhao.yun"));

        // The secret question, and with it a new password.
        player.press("SelectGameServerView_CounterMgr");
        player.look("account_page");
        player.press("AccountViewMgr_SetSecret");
        EXPECT_TRUE(player.sees("AccountViewMgr_EnterSecretAnswer"));
        player.write(kUpper, "Horse & rider = ? 100%");
        player.write(kLower, "White + Dragon #1");
        player.look("account_question");
        player.press("AccountViewMgr_OK");
        EXPECT_TRUE(player.reads("Your secret question is set."));
        player.press("AccountViewMgr_SetSecret");
        EXPECT_TRUE(player.sees("AccountViewMgr_SetSecretTip"));
        player.press("Common_Comfirm");
        player.press("AccountViewMgr_ModPwd");
        player.look("account_whose");
        player.press("AccountViewMgr_OK");
        EXPECT_TRUE(player.reads("Horse & rider = ? 100%"));
        player.write(kUpper, "White + Dragon #1");
        player.write(kLower, "spear.2");
        player.look("account_password");
        player.press("AccountViewMgr_OK");
        EXPECT_TRUE(player.reads("Your password has been changed."));
        player.start();
        EXPECT_TRUE(player.reads("Account: zhao.yun"));
        EXPECT_EQ(secrets().read("tarroquin_user_pwd"), "spear.2");

        // Another account, a wrong password, and back again.
        player.press("AccountViewMgr_ChangeAccount");
        player.look("account_login");
        player.press("AccountViewMgr_RegisterNewAccount");
        player.look("account_register");
        player.write(kUpper, "liubei");
        player.write(kLower, "three.men");
        player.press("AccountViewMgr_Register");
        EXPECT_TRUE(player.reads("Account: liubei"));
        player.press("AccountViewMgr_ChangeAccount");
        player.write(kUpper, "zhao.yun");
        player.write(kLower, "spear1");
        player.tapAt(kConfirm);
        EXPECT_TRUE(player.sees("SelectGameServerView_SAPwdError"));
        EXPECT_EQ(settings().getString("tarroquin_user_name"), "liubei");
        player.write(kLower, "spear.2");
        player.tapAt(kConfirm);
        EXPECT_TRUE(player.reads("Account: zhao.yun"));
    }
}

TEST(LoginRoad, servers) {
    for (const Size shape : {kShapes[0], kShapes[1]}) {
        Player player(shape);
        player.server.fail("settings", Fault::Failing); // the second address has it too
        player.start();
        EXPECT_TRUE(player.reads("guest"));
        player.press("SelectGameServerView_ServerList");
        const struct {
            const char *name, *answer, *picture;
        } refused[] = {
            {"Full House", "TcpConnector_OnlineOverrepresented", "server_closed"},
            {"Broken Bridge", "TcpConnector_Maintenance", "server_busy"},
            {"Tomorrow", "AutoUpdate_UpdateTip", "server_new_version"},
        };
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
        player.server.setup([](Json::Value& setup) { setup["version"]["newVerCode"] = 101; });
        player.tap("Peach Garden");
        EXPECT_TRUE(player.sees("AutoUpdate_FindNewVersion"));
        player.save("server_update");
        player.press("AutoUpdate_Cancel");
        EXPECT_TRUE(player.sees("selectNameView_title"));
        EXPECT_EQ(settings().getString("server_id"), "1\\5");
    }
}

TEST(LoginRoad, nothingOpenYet) {
    Player player;
    player.server.setup([](Json::Value& setup) { setup["settings"]["serverList"] = Json::arrayValue; });
    player.start();
    EXPECT_TRUE(player.sees("SelectGameServerView_ServerNotOpen"));
    player.tapAt(kAnywhere);
    EXPECT_TRUE(player.sees("SelectGameServerView_ServerNotOpen"));
}

namespace {

// Does what the screen asks for next. False where a dialog has ended the game.
bool goOn(Player& player) {
    const Stage& stage = player.host.stage;
    if (stage.sees(text("SFGameSimulator_DisconnectedReLanding"))) return false;
    if (stage.sees(text("SFGameSimulator_ConnFail"))) {
        player.press("SFGameSimulator_OK");
    } else if (stage.sees(text("CountryChooseView_FormTitile"))) {
        player.tapAt(kWei);
        player.press("Common_Comfirm");
    } else if (stage.sees(text("selectNameView_title"))) {
        player.write(kName, "Zhao");
        player.press("Select_role_startBtn");
    } else {
        player.tapAt(kAnywhere);
    }
    return true;
}

// Has a kingdom, as the server knows it.
bool isDone(const Player& player) {
    const Json::Value players = player.server.document()["players"];
    return !players.empty() && (*players.begin())["playerInfo"]["kid"].asInt() >= 0;
}

// What the player reads when something has gone wrong.
std::string complaint(const Player& player) {
    for (const char* key :
         {"SFGameSimulator_DisconnectedReLanding", "SFGameSimulator_ConnFail", "LoadingMgr_ObtainDataFail",
          "RegisterView_ConnError", "SelectGameServerView_Error", "selectNameView_invalidOp",
          "selectNameView_invalidSameName", "TipMgr_IllegalOpt"}) {
        if (player.host.stage.sees(text(key))) return key;
    }
    return player.host.stage.sees("The service did not answer") ? "HttpAsynchronousMgr_HttpError" : "";
}

// Up to forty seconds of the player's, a few of ours.
template <class F>
bool patiently(Player& player, F isSo) {
    for (int i = 0; i < 400; ++i) {
        if (isSo()) return true;
        player.host.stage.frame(0.1f);
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    return false;
}

} // namespace

// Whatever fails on the way, the player reads about it, and gets there as soon as it works again.
TEST(LoginRoad, troubles) {
    const char* const steps[] = {"settings", "guestRegister", "game", "12",   "202",
                                 "204",      "userName",      "201",  "1800", "903"};
    for (const char* step : steps) {
        for (const Fault fault : {Fault::Stopped, Fault::Hanging, Fault::Nonsense, Fault::Failing}) {
            if (step == std::string("version") && fault == Fault::Hanging) continue; // half a minute of ours
            SCOPED_TRACE(formatString("%s, fault %d", step, int(fault)));
            Player player;
            player.server.fail(step, fault);
            if (step == std::string("settings")) player.server.fail("backup", fault);
            player.start();

            std::string read;
            for (int i = 0; i < 12 && read.empty() && !isDone(player); ++i) {
                patiently(player, [&] { return !(read = complaint(player)).empty() || !player.isBusy(); });
                if (read.empty()) goOn(player);
            }
            EXPECT_TRUE(!read.empty() || isDone(player));

            player.server.fail(step, Fault::None);
            player.server.fail("backup", Fault::None);
            for (int i = 0; i < 12 && !isDone(player); ++i) {
                patiently(player, [&] { return !player.isBusy(); });
                if (!goOn(player)) player.start();
                patiently(player, [&] { return !player.isBusy(); });
            }
            EXPECT_TRUE(isDone(player));
        }
    }
}

// Only what a service has confirmed is stored, and the password nowhere but in the protected storage.
TEST(LoginRoad, storedAccount) {
    testing::internal::CaptureStderr();
    Player player;
    player.start();
    EXPECT_TRUE(player.reads("guest"));
    const std::string name = settings().getString("tarroquin_user_name"),
                      password = secrets().read("tarroquin_user_pwd");
    EXPECT_FALSE(password.empty());
    const auto isAsBefore = [&] {
        return settings().getString("tarroquin_user_name") == name &&
               secrets().read("tarroquin_user_pwd") == password;
    };

    const auto fails = [&](const char* service, const std::function<void()>& act) {
        for (const Fault fault : {Fault::Nonsense, Fault::Failing, Fault::Stopped}) {
            player.server.fail(service, fault);
            act();
            EXPECT_TRUE(patiently(player, [&] { return !complaint(player).empty(); })) << service;
            EXPECT_TRUE(isAsBefore()) << service;
            player.server.fail(service, Fault::None);
            player.start();
            EXPECT_TRUE(player.reads("Account: " + name)) << service;
        }
    };
    fails("accountLogin", [&] { player.start(); });
    for (const bool isNew : {true, false}) {
        fails(isNew ? "accountRegister" : "guestBind", [&] {
            player.press(isNew ? "AccountViewMgr_ChangeAccount" : "SelectGameServerView_CounterMgr");
            player.press(isNew ? "AccountViewMgr_RegisterNewAccount" : "AccountViewMgr_BindAccount");
            player.write(kUpper, "caocao");
            player.write(kLower, "wei.wei");
            player.tapAt(kConfirm);
        });
    }

    // A device without a keyring forgets the password. The name is kept until the player says how to go on.
    secrets().remove("tarroquin_user_pwd");
    player.start();
    EXPECT_TRUE(player.reads("The password of " + name));
    player.save("login_password_lost");
    EXPECT_EQ(settings().getString("tarroquin_user_name"), name);
    player.press("AccountViewMgr_Login");
    player.write(kUpper, name);
    player.write(kLower, password);
    player.tapAt(kConfirm);
    EXPECT_TRUE(player.reads("You are now logged in as " + name));
    EXPECT_TRUE(isAsBefore());
    secrets().remove("tarroquin_user_pwd");
    player.start();
    player.press("SelectGameServerView_NewGuest");
    EXPECT_TRUE(player.host.stage.until(
        [&] { return !isAsBefore() && !secrets().read("tarroquin_user_pwd").empty(); }));

    // An older version's password moves.
    settings().setString("tarroquin_user_name", name);
    settings().setString("tarroquin_user_pwd", password);
    player.start();
    EXPECT_TRUE(player.reads("Account: " + name));
    EXPECT_TRUE(isAsBefore());

    player.tapAt(kAnywhere);
    EXPECT_TRUE(player.sees("selectNameView_title"));
    settings().flush();
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_EQ(log.find(password), log.npos);
    EXPECT_EQ(log.find("wei.wei"), log.npos);
    for (const auto& file : std::filesystem::recursive_directory_iterator(files().getPrivateFolder())) {
        EXPECT_EQ(readFile(file.path().string()).find(password), std::string::npos) << file;
    }
}
