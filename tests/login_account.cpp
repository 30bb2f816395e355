// Accounts: guests, names, passwords, the secret question, and what of all that is kept.
#include "Classes/login/Account.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/Setting.h"
#include "engine/system/files.h"
#include "engine/system/java.h"
#include "engine/system/keyring.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "tests/players/player.h"
#include "tests/webserver.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>
#include <unistd.h>

using namespace engine;
using practice::Fault;

namespace {

// The pages for binding, registering, logging in and the secret question all take their entries at
// these two points. kConfirm is the button below, tapped by place where one helper walks through
// pages whose buttons bear different labels.
constexpr Point kUpper{480, 406}, kLower{480, 306}, kConfirm{380, 166}; // the fields of the account window

} // namespace

// One long story, told in two screen shapes, in which each step lives on what the last one left: a
// guest becomes zhao.yun with spear1, sets his question, changes to spear.2, registers liubei and
// returns. The shapes differ in one thing, whether the answer to the new password is heard.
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
        // Six stars for the six characters of spear1: the page shows the length, not the text.
        EXPECT_TRUE(player.reads("******"));
        player.look("account_bound");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.reads("Account: zhao.yun"));

        // The secret question, and with it a new password.
        player.press("SelectGameServerView_CounterMgr");
        player.look("account_page");
        player.press("AccountViewMgr_SetSecret");
        EXPECT_TRUE(player.sees("AccountViewMgr_EnterSecretAnswer"));
        // Both entries are full of signs that mean something in a web form: &, =, ?, %, + and #.
        // Sent without escaping they would be cut or changed, and neither the question read back
        // below nor the right answer would match.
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
        player.write(kUpper, "Red Hare");
        player.write(kLower, "spear.2");
        player.press("AccountViewMgr_OK");
        EXPECT_TRUE(player.reads("The answer is wrong."));
        // A refusal is a clear answer. The wish for spear.2 must be dropped with it, or a later
        // login might count on a password that the service has not taken.
        EXPECT_TRUE(Account::askedBy("zhao.yun").empty()) << "nobody tries that password any more";
        // Only the answer is written anew. The lower field still holds spear.2 from the refused
        // try.
        player.write(kUpper, "White + Dragon #1");
        player.look("account_password");
        if (shape == kShapes[0]) {
            player.press("AccountViewMgr_OK");
            EXPECT_TRUE(player.reads("Your password has been changed."));
        } else { // and the player doesn't hear so
            // Unheard lets the service do its work and loses only the answer: the account has the
            // new password while the game has seen a failure.
            player.server.fail("resetPassword", Fault::Unheard);
            player.press("AccountViewMgr_OK");
            EXPECT_TRUE(player.patiently([&] { return !player.complaint().empty(); }));
            player.server.fail("resetPassword", Fault::None);
        }
        // Both branches meet here. Whether he has heard of the change or not, the next start has
        // to get in and end with spear.2 as the stored password.
        player.start();
        EXPECT_TRUE(player.logsIn("zhao.yun"));
        EXPECT_EQ(Account::stored().password, "spear.2");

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
        // A failed login must leave the last good account in the settings. If the name were
        // written before the service agrees, the next start could try zhao.yun with a password
        // that doesn't fit.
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
    // Clearing both stores drops what they hold in memory, so each start has to read the guest
    // back from what was written.
    for (int evening = 0; evening < 3; ++evening) {
        settings().clear(); // what is only in memory ends with the game
        secrets().clear();
        player.start();
        EXPECT_TRUE(player.logsIn());
        player.tapAt(kAnywhere);
        player.arrive();
        EXPECT_TRUE(player.reads("Zhao"));
    }
    // Four starts, one account: a start that missed the stored guest would have registered
    // another.
    EXPECT_EQ(player.server.document()["accounts"].size(), 1u);
}

// A way back to the start screen would lead him round in a circle.
TEST(LoginAccount, whoIsSentAwayAtTheDoorLeaves) {
    Player player;
    player.start();
    EXPECT_TRUE(player.logsIn());
    player.server.answer(messages.logIn, json::parse("[3]"));
    player.tapAt(kAnywhere);
    EXPECT_TRUE(player.sees("SFGameSimulator_DisconnectedReLanding"));
}

// Only the accounts are out of reach. The start screen would do no better if it began anew, again and again.
TEST(LoginAccount, waitsForAnotherTapWhereNobodyAnswers) {
    Player player;
    // The settings are still served, so the message has to be the one about the account, not the
    // one about a lost connection.
    player.server.fail("guestRegister", Fault::Stopped);
    player.start();
    EXPECT_TRUE(player.sees("RegisterView_ConnError"));
    EXPECT_FALSE(player.sees("Reconnector_ConnError"));
    player.server.fail("guestRegister", Fault::None);
    player.tapAt(kAnywhere);
    EXPECT_TRUE(player.logsIn());
}

// Nobody has ever told him his password.
TEST(LoginAccount, aGuestFindsBackToHisCastle) {
    Player player;
    player.start();
    player.play("Zhao");
    const std::string guest = Account::stored().name;
    player.start();
    EXPECT_TRUE(player.logsIn());
    player.press("AccountViewMgr_ChangeAccount");
    EXPECT_TRUE(player.sees("RechargeView_BindingNow"));
    player.save("account_leaves_guest");
    player.press("RechargeView_BindingLater");
    player.press("AccountViewMgr_RegisterNewAccount");
    player.write(kUpper, "liubei");
    player.write(kLower, "three.men");
    player.press("AccountViewMgr_Register");
    EXPECT_TRUE(player.reads("Account: liubei"));

    // Without this file the next start must learn from elsewhere who played last, and that there
    // is a guest to go back to.
    std::filesystem::remove(files().getPrivateFolder() + "settings.txt"); // which is no key to anything
    player.start();
    EXPECT_TRUE(player.logsIn("liubei"));
    player.press("AccountViewMgr_ChangeAccount");
    player.save("account_back_to_guest");
    player.hammer(player.host.stage.find("Back to " + guest)->getWorldBox().centre());
    EXPECT_TRUE(player.logsIn(guest));
    player.tapAt(kAnywhere);
    player.arrive();
    EXPECT_TRUE(player.reads("Zhao"));
}

// The server has begun anew. He can, too.
TEST(LoginAccount, aGuestWhomNobodyKnowsAnyMore) {
    Player player;
    player.start();
    EXPECT_TRUE(player.logsIn());
    const std::string guest = Account::stored().name;
    // The device still holds the name and password of a guest whom the service has lost. The game
    // must say so and wait: a new guest is made by the button below, not by the start itself.
    player.server.edit([](Json::Value& document) { document["accounts"] = Json::objectValue; });
    player.start();
    EXPECT_TRUE(player.reads(text("SelectGameServerView_GuestUnknown", guest)));
    player.save("account_unknown");
    player.press("SelectGameServerView_NewGuest");
    EXPECT_TRUE(player.logsIn());
    EXPECT_NE(Account::stored().name, guest);
}

namespace {

// A desktop whose keyring is slow, as one that waits for its user.
class SlowDesktop : public Java, public Keyring {
public:
    // usual_ is set before this body runs, so it gets the Java that was in use until now, and the
    // destructor can put that back. Set after this call, it would refer to this very object, and
    // each forwarded call would call itself.
    SlowDesktop() { setJava(this); }
    ~SlowDesktop() override { setJava(&usual_); }

    bool callVoid(const std::string& method, const std::string& signature, const std::string& text) override {
        return usual_.callVoid(method, signature, text);
    }
    bool callInt(const std::string& method, int& result) override { return usual_.callInt(method, result); }
    bool callText(const std::string& method, std::string& result) override {
        return usual_.callText(method, result);
    }
    Keyring* getKeyring() override { return this; }

    // Blocks the calling thread until the test opens the keyring, then hands out what is in held.
    // That is a plain value, so it has to be filled before isOpen turns true.
    Answer load(const std::string&, bool, Settings::Values& values) override {
        isOpen.wait(false);
        values = held;
        return Refuses; // to keep anything
    }
    bool store(const std::string&, const std::string&, const std::string&) override { return false; }

    // Atomic, as load waits on it in another thread. If load ran in the test's own thread, the
    // test would never reach the line that opens the keyring.
    std::atomic<bool> isOpen = false;
    Settings::Values held;

private:
    Java& usual_ = java();
};

} // namespace

// The screen lives on, and nobody is made a new guest because his account isn't there yet.
TEST(LoginAccount, waitsForTheKeyring) {
    Player player;
    player.start();
    EXPECT_TRUE(player.logsIn());
    const std::string guest = Account::stored().name;
    SlowDesktop desktop;
    // What has been kept so far goes into the slow keyring, then memory and file are emptied. The
    // guest's password can now come only from there, which makes the start wait for it.
    desktop.held = secrets().readAll("");
    secrets().clear();
    std::filesystem::remove(files().getPrivateFolder() + "secrets.bin");
    player.start();
    EXPECT_TRUE(player.patiently([] { return !Setting::shared()->isNew(); }));
    player.pass(3);
    EXPECT_TRUE(player.isBusy());
    player.host.stage.save("account_keyring");
    desktop.isOpen = true;
    // The value has to be set before this call: a waiting thread looks at it again when woken, and
    // goes back to sleep if it is still false.
    desktop.isOpen.notify_all();
    EXPECT_TRUE(player.logsIn(guest));
    EXPECT_EQ(player.server.document()["accounts"].size(), 1u);
    secrets().clear();
}

// The service has done it, and the answer gets lost. In his castle he tries again, with another name.
TEST(LoginAccount, securedUnheard) {
    for (const bool isPlaying : {false, true}) {
        Player player;
        player.start();
        if (isPlaying) {
            player.play("Zhao");
            ActiveOption::openOver("AccountViewMgr", SceneOrder::OverWindows);
        } else {
            EXPECT_TRUE(player.logsIn());
            player.press("SelectGameServerView_CounterMgr");
        }
        player.press("AccountViewMgr_BindAccount");
        player.server.fail("guestBind", Fault::Unheard);
        player.write(kUpper, "zhao.yun");
        player.write(kLower, "spear1");
        player.press("AccountViewMgr_Btn_Bind");
        EXPECT_TRUE(player.patiently([&] { return !player.complaint().empty(); }));
        player.server.fail("guestBind", Fault::None);
        if (isPlaying) {
            // The account already bears the name zhao.yun, as the service has done the first
            // request. This second try must still end in success, and the next start logs in under
            // the first name, not as zhao.2.
            player.write(kUpper, "zhao.2");
            player.press("AccountViewMgr_Btn_Bind");
        } else {
            player.start();
        }
        EXPECT_TRUE(player.sees("AccountViewMgr_BindSuccess"));
        player.save("account_secured_unheard");
        EXPECT_EQ(ServerConfigInfo::loginInfo.getGuest(), "0");
        player.press("Common_Comfirm");
        player.start();
        EXPECT_TRUE(player.logsIn("zhao.yun"));
        EXPECT_EQ(Account::otherGuest().name, "");
        EXPECT_EQ(player.server.document()["accounts"].size(), 1u);
    }
}

// Two games were open at once, and each has made a guest. He stays the one whom the settings name.
TEST(LoginAccount, twoGamesAtOnce) {
    Player player;
    player.start();
    EXPECT_TRUE(player.logsIn());
    const Account guest = Account::stored();
    // A second record in the same store, alike in type and turn, so that neither can decide
    // between the two. Its name, aguest7 beside guest7 for instance, comes first in alphabetical
    // order, and a choice by order would pick the wrong one.
    Json::Value other;
    other["name"] = "a" + guest.name;
    other["type"] = guest.type;
    other["turn"] = guest.turn;
    secrets().write("tarroquin_user_pwd/a" + guest.name, json::write(other));
    EXPECT_EQ(Account::stored().name, guest.name);
}

// A full disk. He hears of it, and what couldn't be written is written once there is room.
TEST(LoginAccount, nothingCanBeKept) {
    Player player;
    const std::string file =
        files().getPrivateFolder() + "secrets.bin." + std::to_string(getpid()); // a draft
    // A directory under the draft's name keeps a file from being opened there, so the secrets
    // can't be written until it is removed.
    std::filesystem::create_directory(file);
    player.start();
    EXPECT_TRUE(player.logsIn());
    player.pass(4);
    EXPECT_TRUE(player.sees("AccountViewMgr_GuestNotKept"));
    player.save("account_not_kept");
    player.press("Common_Comfirm");
    player.pass(10);
    EXPECT_FALSE(player.host.stage.sees(text("AccountViewMgr_GuestNotKept"))) << "once is enough";
    const std::string guest = Account::stored().name;
    std::filesystem::remove(file);
    player.pass(4);
    // Memory is emptied after the store has had time to try again, so the name and password read
    // next come from the file.
    secrets().clear();
    EXPECT_EQ(Account::stored().name, guest);
    EXPECT_NE(Account::stored().password, "");
}

// Only what a service has confirmed is stored, and the password nowhere but in the protected storage.
TEST(LoginAccount, storedAccount) {
    testing::internal::CaptureStderr();
    Player player;
    player.start();
    EXPECT_TRUE(player.logsIn());
    const auto [name, password, type, guest, turn] = Account::stored();
    EXPECT_FALSE(password.empty());
    const auto isAsBefore = [&] {
        const Account now = Account::stored();
        return now.name == name && now.password == password;
    };

    const auto fails = [&](const char* service, const std::function<void()>& act) {
        // Unheard isn't among these faults: there the service has done its work, and the account
        // does change.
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
    Account::stored().forget();
    player.start();
    EXPECT_TRUE(player.reads("Only this device knew the password of " + name));
    player.save("login_password_lost");
    EXPECT_EQ(settings().getString("tarroquin_user_name"), name);
    player.press("AccountViewMgr_Login");
    player.write(kLower, password);
    player.tapAt(kConfirm);
    EXPECT_TRUE(player.reads("You are now logged in as " + name));
    EXPECT_TRUE(isAsBefore());
    Account::stored().forget();
    player.start();
    player.press("SelectGameServerView_NewGuest");
    // isAsBefore is false as soon as the password is forgotten, so by itself it would end the wait
    // at once. The second condition holds out until the new guest has his password.
    EXPECT_TRUE(
        player.host.stage.until([&] { return !isAsBefore() && !Account::stored().password.empty(); }));

    // An older version's password moves, from wherever it was.
    for (const bool isOpen : {true, false}) {
        Account::stored().forget();
        settings().setString("tarroquin_user_name", name);
        // Both old places in turn: open in the settings, or in the secrets under a key without the
        // account's name. After the login both must be empty, which the joined text below checks
        // in one go.
        isOpen ? settings().setString("tarroquin_user_pwd", password)
               : secrets().write("tarroquin_user_pwd", password);
        player.start();
        EXPECT_TRUE(player.logsIn(name));
        EXPECT_TRUE(isAsBefore());
        EXPECT_EQ(settings().getString("tarroquin_user_pwd") + secrets().read("tarroquin_user_pwd"), "");
    }

    player.tapAt(kAnywhere);
    player.skipStory();
    // Settings still held in memory are written out first, or the search through the files would
    // miss them.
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
    // The account text is split at its commas into name, password and secret, and signs that would
    // break the form are escaped: a&b=c goes out as a%26b%3Dc, and x y as x+y. Type 6 needs the
    // third part, so zhao,spear sends no form at all.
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
        // Loading the address anew makes each case fetch the settings first. A complete login
        // therefore costs two requests, settings and form, and one without its secret stops after
        // the first.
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

    Java* const usual = &java();
    // With no platform to open a page, the address itself has to be shown. The usual object is put
    // back at the end, as this setting would outlive the test.
    setJava(nullptr);
    const std::string page =
        "https://downloads.tarroquin.example/android/0100000000/tarroquin-latest.apk?from=game";
    PlatFormBase::gotoUrl(page);
    EXPECT_TRUE(player.reads(text("PlatFormBase_NoBrowser", page)));
    player.save("no_browser");
    player.host.stage.back();
    const char* const words = "We meet in the chat.";
    web.set("/forum.html", {.body = words});
    PlatFormBase::gotoUrl(web.url("/forum.html"));
    EXPECT_TRUE(player.reads(words)) << "it needs no browser";
    setJava(usual);
}

TEST(LoginAccount, names) {
    Player player;
    const auto isProposed = [&](const char* account) { // to a new lord, as his name
        // The name field starts with the account's name if that could be a lord's name. The screen
        // is removed before the next try, or its text would still be found.
        Account{account, "secret", "0"}.store();
        const Ref<Node> screen = player.host.add(screens::create("SelectNameView"));
        player.pass(1);
        const bool isSeen = player.host.stage.sees(account);
        screen->removeFromParent();
        return isSeen;
    };
    EXPECT_TRUE(isProposed("zhaoyun"));
    EXPECT_FALSE(isProposed("sixteen.letters1")) << "he could not take it";

    // An empty password marks the page that asks for a name alone, with its field at kName.
    const auto tryAll = [&](std::initializer_list<std::array<const char*, 3>> cases, Point button) {
        for (const auto& [name, password, answer] : cases) {
            player.write(*password ? kUpper : kName, name);
            if (*password) player.write(kLower, password);
            player.tapAt(button);
            EXPECT_TRUE(player.host.stage.sees(text(answer))) << name << " " << password << ": " << answer;
        }
    };
    player.host.add(screens::create("SelectNameView"));
    // Seven Chinese characters are too many, although the seven letters of zhaoyun were fine
    // above: a Chinese one weighs more than a Latin one.
    tryAll({{"", "", "selectNameView_invalidNull"},
            {"Zha", "", "selectNameView_invalidOverMin"},
            {"赵云赵云赵云赵", "", "selectNameView_invalidOverMax"},
            {"thirteen.fair", "", "selectNameView_invalidOverMax"},
            {"Zhao_Yun", "", "selectNameView_invalidChar"},
            {"Mybitch", "", "SelectNameView_IllegalNameReEnter"}},
           {480, 189});

    player.host.add(screens::create("AccountViewMgr"));
    player.press("AccountViewMgr_ChangeAccount");
    player.press("AccountViewMgr_RegisterNewAccount");
    // Go by these cases and not by the numbers in the keys: a name of three letters is too short,
    // one of four passes on to the password, and seventeen characters are too many. A password
    // fails with five and with twenty-one. The last key ends in a blank, which belongs to it.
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
