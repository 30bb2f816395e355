// Accounts: guests, names, passwords, the secret question, and what of all that is kept.
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/Screens.h"
#include "tests/player.h"
#include "tests/webserver.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

using namespace engine;
using practice::Fault;

namespace {

constexpr Point kUpper{480, 406}, kLower{480, 306}, kConfirm{380, 166}; // the fields of the account window

} // namespace

TEST(LoginAccount, accounts) {
    for (const Size shape : {kShapes[0], kShapes[1]}) {
        Player player(shape);
        player.start();
        EXPECT_TRUE(player.logsIn());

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
        EXPECT_TRUE(player.logsIn("zhao.yun"));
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

// Play, close, play: also where there is no keyring, the castle is the same.
TEST(LoginAccount, outlivesRestarts) {
    Player player;
    player.start();
    player.play("Zhao");
    for (int evening = 0; evening < 3; ++evening) {
        settings().clear(); // what is only in memory ends with the game
        secrets().clear();
        player.start();
        EXPECT_TRUE(player.logsIn());
        player.tapAt(kAnywhere);
        player.arrive();
        EXPECT_TRUE(player.reads("Zhao"));
    }
    EXPECT_EQ(player.server.document()["accounts"].size(), 1u);
}

// Only what a service has confirmed is stored, and the password nowhere but in the protected storage.
TEST(LoginAccount, storedAccount) {
    testing::internal::CaptureStderr();
    Player player;
    player.start();
    EXPECT_TRUE(player.logsIn());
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
            EXPECT_TRUE(player.patiently([&] { return !player.complaint().empty(); })) << service;
            EXPECT_TRUE(isAsBefore()) << service;
            player.server.fail(service, Fault::None);
            player.start();
            EXPECT_TRUE(player.logsIn(name)) << service;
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

    // Where the password can't be read any more, the name is kept until the player says how to go on.
    secrets().remove("tarroquin_user_pwd");
    player.start();
    EXPECT_TRUE(player.reads("The password of " + name));
    player.save("login_password_lost");
    EXPECT_EQ(settings().getString("tarroquin_user_name"), name);
    player.press("AccountViewMgr_Login");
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
    EXPECT_TRUE(player.logsIn(name));
    EXPECT_TRUE(isAsBefore());

    player.tapAt(kAnywhere);
    player.skipStory();
    settings().flush();
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_EQ(log.find(password), log.npos);
    EXPECT_EQ(log.find("wei.wei"), log.npos);
    for (const auto& file : std::filesystem::recursive_directory_iterator(files().getPrivateFolder())) {
        EXPECT_EQ(readFile(file.path().string()).find(password), std::string::npos) << file;
    }
}

// A sales channel has accounts of its own, and reports them from a thread of its own.
TEST(LoginAccount, salesChannel) {
    WebServer web;
    web.set("/login", {.body = R"({"result": 0, "openid": "7", "username": "", "guest": "0"})"});
    web.set("/settings", {.body = formatString(R"({"accountLogin": "%s", "guestRegister": "%s"})",
                                               web.url("/login"), web.url("/login"))});
    Player player;
    player.start();
    const struct {
        const char* account;
        int type;
        const char* form; // its end
    } cases[] = {
        {"zhao", 4, "&username=zhao&password=&user_type=4&screte="},
        {"zhao,a&b=c", 5, "&username=zhao&password=a%26b%3Dc&user_type=5&screte="},
        {"zhao,spear", 6, nullptr}, // the secret is missing
        {"zhao@wei.cn,spear,x y", 6, "&username=zhao@wei.cn&password=spear&user_type=6&screte=x+y"},
    };
    for (const auto& [account, type, form] : cases) {
        Json::Value address;
        address["Login_Setting_Url"] = web.url("/settings");
        DataConfig::shared()->load(address);
        const size_t before = web.getRequests().size();
        std::thread([&] { javaCalls("loginForPlatForm", account, type); }).join();
        const auto isAsked = [&] { return web.getRequests().size() == before + (form ? 2 : 1); };
        EXPECT_TRUE(player.host.stage.until(isAsked));
        player.rest();
        EXPECT_TRUE(isAsked()) << account;
        const std::string body = web.getRequests().back().body;
        EXPECT_TRUE(!form || body.ends_with(form)) << body;
    }
    javaCalls("updateShare", "", 0);
    EXPECT_TRUE(player.sees("分享成功"));
}

TEST(LoginAccount, names) {
    Player player;
    const auto tryAll = [&](std::initializer_list<std::array<const char*, 3>> cases, Point button) {
        for (const auto& [name, password, answer] : cases) {
            player.write(*password ? kUpper : kName, name);
            if (*password) player.write(kLower, password);
            player.tapAt(button);
            EXPECT_TRUE(player.host.stage.sees(text(answer))) << name << " " << password << ": " << answer;
        }
    };
    player.host.add(screens::create("SelectNameView"));
    tryAll({{"", "", "selectNameView_invalidNull"},
            {"Zha", "", "selectNameView_invalidOverMin"},
            {"ThirteenLords", "", "selectNameView_invalidOverMax"},
            {"赵云赵云赵云赵", "", "selectNameView_invalidOverMax"},
            {"Zhao_Yun", "", "selectNameView_invalidChar"},
            {"Mybitch", "", "SelectNameView_IllegalNameReEnter"}},
           {480, 189});

    player.host.add(screens::create("AccountViewMgr"));
    player.press("AccountViewMgr_ChangeAccount");
    player.press("AccountViewMgr_RegisterNewAccount");
    tryAll({{"", "secret", "AccountViewMgr_SAIsNull"},
            {"zha", "secret", "AccountViewMgr_SaCanntLess6"},
            {"seventeen.letters", "secret", "AccountViewMgr_SaCanntGreater20"},
            {"zhao_yun", "secret", "AccountViewMgr_SaNotUseIllegalChar"},
            {"1zhao", "secret", "AccountViewMgr_FirstMustBeLetter"},
            {"zhao", "spear", "AccountViewMgr_PwdCanntLess6"},
            {"zhao", "twenty.one.characters", "AccountViewMgr_PwdCanntGreater20"},
            {"zhao", "spear 1", "AccountViewMgr_PwdNotUseIllegalChar "}},
           kConfirm);
}
