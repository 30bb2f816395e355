// The mails of a player: none is lost between the server and his device, each page of the window shows its
// own, and he answers them.
#include "Classes/models/MailStore.h"
#include "Classes/models/MailText.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/social/ChatRoomView.h"
#include "Classes/social/MailItemCell.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "engine/scene/editbox.h"
#include "engine/system/files.h"
#include "engine/system/settings.h"
#include "practice/clock.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstring>
#include <filesystem>
#include <sqlite3.h>
#include <thread>

using namespace engine;

namespace {

// There is no space in it, so a line has nowhere to break of its own accord.
constexpr char kLongWord[] =
    "Donaudampfschifffahrtselektrizitaetenhauptbetriebswerkbauunterbeamtengesellschaft";

// Makes one mail as the server stores it, by default a letter from another player. A higher number
// is also a later mail: number 60 was sent 59 seconds after number 1, so the order of the numbers
// is the order of time.
Json::Value mail(int id, const std::string& content, int type = MailStore::Player) {
    Json::Value made;
    made["id"] = id;
    made["tp"] = type;
    made["tm"] = 10; // of the system: its words as they are
    made["st"] = Json::Int64(practice::kNoon - 7200 + id);
    made["sn"] = "Zhang";
    made["ct"] = content;
    return made;
}

// Wraps mails as an answer of the server. Their times are moved by the server's zone here, so a
// test may use the same mail() for post() and for an answer that it makes by hand. The loop works
// on copies, and the caller's mails stay as they were.
Json::Value page(const std::vector<Json::Value>& mails) { // as the server hands them over: in shown time
    const int64_t zone = practice::Clock({}).zone();
    Json::Value made;
    for (Json::Value one : mails) {
        one["st"] = Json::Int64(one["st"].asInt64() + zone);
        made["ml"].append(one);
    }
    return made;
}

class Reader : public Player {
public:
    // The player is called Zhao himself. A letter to "Zhao" therefore comes back into his own box,
    // which the sending tests make use of.
    explicit Reader(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
    }
    // The server has them from now on.
    void post(const std::vector<Json::Value>& mails) {
        // Changes the server's document and tells the device nothing. A test has to make the
        // device ask: by opening the window, by coming back, or by pushing the news of a new mail.
        edit([&](Json::Value& state) {
            Json::Value& box = state["mails"];
            for (const Json::Value& one : mails) {
                box["in"].append(one);
                box["last"] = one["id"];
            }
        });
    }
    void open() {
        constexpr int kLetter = 8;
        rest();
        host.stage.tap(bar()->getChildByTag(kLetter));
        rest();
    }
    void close() {
        rest();
        host.stage.back();
        rest();
    }
    // An empty string means that the number is hidden, not that it reads 0.
    std::string badge() const { // beside the letter
        constexpr int kNewMails = 32;
        const auto* shown = bar()->getChildByTag<SFMenuItemImage>(kNewMails);
        return shown->isVisible() ? shown->getCaption()->getString() : "";
    }
    static MailStore& store() { return gameWorld()->getModelMailData()->getStore(); }
    // Reads the device's store and not the screen: the contents in the store's order, with spaces
    // between them. Unread mails come before read ones, and within both the newer come first; an
    // open window keeps its order until it is closed.
    static std::string kept(MailStore::Folder folder = MailStore::Inbox,
                            MailStore::Type type = MailStore::Every) {
        return join(store().selectTypeWithTeamEmail(folder, type),
                    [](int id) { return store().getMail(id).getcontent(); });
    }

    // The answer has reached the device, and no model will ever see it.
    static bool hasCome(ReplyId answer) {
        constexpr int kPatience = 60'000; // milliseconds
        // Sleeps for a millisecond at a time, so it waits for at least a minute before it gives
        // up.
        for (int waited = 0; waited < kPatience; ++waited) {
            // Taking the messages out of the queue is the point: the models can't receive them any
            // more, as if the game had ended between arrival and handling. Other answers in the
            // same batch are lost as well.
            for (const na::msg::msg_json& message : TcpConnector::shared()->popRespondMessage())
                if (message.getId() == int(answer)) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }

private:
    static Node* bar() {
        return SFGameSimulator::shared()->getSceneMgr()->getScene("playerInfoView")->getChildByTag(200);
    }
};

} // namespace

TEST(SocialMail, standsInEveryShape) {
    for (const Size shape : kShapes) {
        Reader player(shape);
        std::string letter = "The harvest was good, and so are we. ";
        while (letter.size() < 460) letter += "Come and see the new walls. ";
        // For tm 0 the device composes the words itself from the facts, so the content stays
        // empty. A bid of -1 names no building.
        Json::Value fight = mail(7, "", MailStore::System);
        fight["tm"] = 0;
        fight["pn"] = "Wang Zhaojun II";
        fight["bid"] = -1;
        fight["ba"] = "7";
        Json::Value war =
            mail(8,
                 "Your kingdom has beaten Shu in the Kingdom War. Your men won 2 battles there. "
                 "You receive 1200 merit and 24000 silver.",
                 MailStore::System);
        // For tm 6 the server's own words are shown, but the mail still counts as a battle with a
        // report. With iap it goes to the battles that he began himself.
        war["tm"] = 6;
        war["iap"] = true;
        war["ba"] = "8";
        // The fourth mail carries format signs, quotes and a piece of SQL, all of which must be
        // stored and shown as plain words.
        player.post({mail(1, letter), mail(2, kLongWord), mail(3, "", MailStore::Legion),
                     mail(4, "\xd9\x85\xd8\xb1\xd8\xad\xd8\xa8\xd8\xa7 %s %n 'x'; drop table email"),
                     mail(5, "我们的城墙已经修好了，请来看看。"),
                     mail(6, "The servers rest at noon.", MailStore::System), fight, war});
        player.open();
        player.save("mail_all");
        player.press("MailViewTab_BeAttact");
        player.save("mail_attacked");
        player.press("MailViewTab_Attact");
        player.save("mail_war");
        player.press("MailViewTab_Player");
        player.tap("Donau");
        player.save("mail_player");
        // Pulls the list up by 280, because the long letter is the oldest mail and lies at its
        // lower end.
        player.host.stage.drag(adapterGetScreenCenter() - Point{250, 100},
                               adapterGetScreenCenter() - Point{250, -180});
        player.tap("The harvest was good, and");
        player.save("mail_long");
        player.press("MailView_Reply");
        player.save("mail_write");
        player.press("MailViewTab_System");
        player.save("mail_system");
        player.press("MailView_Save");
        player.save("mail_saved");
    }
}

// The game ends without a word: before the mails are kept, and before the server hears that they are.
TEST(SocialMail, isNeitherLostNorDoubled) {
    const Json::Value one = mail(1, "one"), two = mail(2, "two"), three = mail(3, "three");
    Reader player;
    player.post({one, two});
    // The answer arrives but no model gets it. After coming back, the server must still report
    // both mails, while the device has kept none.
    SFGameSimulator::shared()->sendActionRequest(messages.mails);
    EXPECT_TRUE(Reader::hasCome(messages.mails));
    player.comeBack();
    EXPECT_EQ(player.badge(), "2");
    EXPECT_EQ(Reader::kept(), "");

    // The fixed answer repeats both mails whenever the device asks, as if the server had never
    // heard that they are kept. They may still appear just once.
    player.server.answer(messages.mails,
                         json::parse("[" + json::write(page({two, one})) + "]")); // it forgets none
    player.open();
    EXPECT_EQ(Reader::kept(), "two one");
    player.comeBack();
    // Takes the fixed answer away, so the server answers from its own document again.
    player.server.answer(messages.mails, {});
    player.post({three});
    player.open();
    EXPECT_EQ(Reader::kept(), "three one two") << "the second one has lain open";
    // The server empties its box when it has heard that the device keeps the mails. That takes a
    // moment, so the test waits for it.
    EXPECT_TRUE(player.patiently([&] { return player.has("mails", "in").empty(); }));

    // The window closes before they come, and the device has no room for them.
    sqlite3* other = nullptr;
    // A second connection to the very file that the player's store uses. Its name begins with the
    // player's number.
    ASSERT_EQ(
        sqlite3_open((files().getPrivateFolder() + convertToString(player.purse("pi")) + "mail.db").c_str(),
                     &other),
        SQLITE_OK);
    const auto run = [&](const char* change) {
        EXPECT_EQ(sqlite3_exec(other, change, nullptr, nullptr, nullptr), SQLITE_OK);
    };
    player.close();
    // The exclusive lock keeps the store from writing. Mail 4 arrives meanwhile and can't be kept,
    // so it must stay on the server too, and the next open() has to bring it.
    run("begin exclusive");
    player.post({mail(4, "four")});
    receiveArguments(messages.mails, "[" + json::write(page({mail(4, "four")})) + "]");
    run("commit");
    sqlite3_close(other);
    // Mail 3 was on show when the window closed and counts as read now, so the unread first mail
    // stands before it.
    EXPECT_EQ(Reader::kept(), "one three two");
    player.open();
    EXPECT_EQ(Reader::kept(), "four one three two");
    player.close();
    // Mail 4 was on show this time, so the first mail is the one still unread.
    EXPECT_EQ(player.badge(), "1") << "the others have lain open";

    // No answer comes from now on. The window has to complain, and yet work with what the device
    // already holds.
    player.server.fail(messages.mails, practice::Fault::Hanging);
    hooks::MailViewTab::initMailLayer("Zhang");
    EXPECT_TRUE(player.patiently([&] { return player.complaint() == "LoadingMgr_ObtainDataFail"; }));
    EXPECT_TRUE(player.host.stage.sees("four...")) << "what he has he can read";
    EXPECT_TRUE(player.host.stage.sees(text("MailView_Receiver"))) << "and write";
}

// Or he would read that he has no mail, and that the server doesn't answer.
TEST(SocialMail, saysWhenNoneCanBeKept) {
    Reader player;
    const std::string file = files().getPrivateFolder() + convertToString(player.purse("pi")) + "mail.db";
    sqlite3* other = nullptr;
    ASSERT_EQ(sqlite3_open(file.c_str(), &other), SQLITE_OK);
    // The lock is taken before the mail is posted and held until the connection closes, so nothing
    // can be stored during the whole visit.
    EXPECT_EQ(sqlite3_exec(other, "begin exclusive", nullptr, nullptr, nullptr), SQLITE_OK);
    player.post({mail(1, "one")});
    player.comeBack();
    player.open();
    EXPECT_TRUE(player.sees("MailView_NotKept"));
    player.save("mail_not_kept");
    // Time enough for a wrong complaint about a silent server to turn up. The server did answer;
    // it was the device that couldn't keep the mail.
    player.pass(12);
    EXPECT_EQ(player.complaint(), "");
    player.close();
    for (int i = 0; i < 2; ++i) { // whoever asked twice would lose it
        player.server.push(messages.newMail, Json::arrayValue);
        player.rest();
    }
    // Closing the connection ends its open transaction and with it the lock. The next open()
    // fetches the mail, which the server still has in spite of the two requests.
    sqlite3_close(other);
    player.open();
    EXPECT_EQ(Reader::kept(), "one");
}

TEST(SocialMail, putsAsideWhatItCannotRead) {
    const Host host;
    const std::string file = files().getPrivateFolder() + "77mail.db";
    for (const char* const aside : {".broken", ".broken2"}) {
        // Clears what an earlier run has left and, in the second round, the working database of
        // the first.
        std::filesystem::remove(file);
        std::filesystem::create_symlink(file, file); // not even root can follow it
        // The store moves the unreadable file aside and begins a new one in its place. In the
        // second round ".broken" is taken already, so the file must become ".broken2". The store
        // lives for this one statement, so its file is closed before the next round.
        EXPECT_TRUE(MailStore(77).isOpen());
        EXPECT_TRUE(std::filesystem::is_symlink(file + aside));
    }
}

TEST(SocialMail, tellsWhatHasHappened) {
    // Each case names the facts in which a mail differs from the common ones in the loop below,
    // and what must come of them. Type 5 stands for attacks of his own side, 6 for those of
    // others, and the rest are plain system mails.
    constexpr struct {
        const char *facts, *text;
        int type = MailStore::System;
        bool hasReport = false;
    } kCases[] = {
        {R"("tm": 0, "iap": true, "iaw": true, "bid": -1)", "You have defeated Li and taken 70 silver.", 5,
         true},
        {R"("tm": 0, "iap": true, "iaw": true, "bid": 2)",
         "You have defeated Li, damaged the Barracks and taken 70 silver.", 5, true},
        {R"("tm": 0, "iap": true, "bid": -1)", "You have attacked Li and lost. Silver taken: 70.", 5, true},
        {R"("tm": 0, "iap": true, "gn": 0)", "You have attacked Li and lost. Silver taken: 0.", 5, true},
        {R"("tm": 0, "gn": 0)", "Li has attacked you in vain. Silver that Li has left behind: 0.", 6, true},
        {R"("tm": 0, "iaw": true, "bid": -1)",
         "Li has attacked and defeated you. You lose 70 silver. For eight hours nobody else may come, "
         "unless you attack a lord yourself. Your default formation guards the castle: fill its ranks.",
         6, true},
        {R"("tm": 0, "bid": 2)", "Li has attacked you in vain. Silver that Li has left behind: 70.", 6, true},
        {R"("tm": 1, "rt": 0, "ihtf": true, "idr": true)", "The rushed harvest of your farm is in: 70 food.",
         1, true},
        {R"("tm": 1, "rt": 1, "iap": true, "iaw": true)",
         "You have driven Li from a silver mine. It is yours now.", 5, true},
        {R"("tm": 1, "rt": 1, "iaw": true)",
         "Your silver mine was taken by Li. The harvest so far: 70 silver. After half an hour you may drive "
         "him out.",
         6, true},
        {R"("tm": 1, "rt": 0)", "Li has attacked your farm in vain.", 6, true},
        {R"("tm": 1, "rt": 2)", "", 1, true},
        {R"("tm": 3, "ial": true, "ialw": true, "dc": 1)",
         "Your legion has beaten Wolves and taken Niuzhu Ford! You earned 9 merit there.", 5, true},
        {R"("tm": 3, "dc": 1)",
         "Wolves has attacked Niuzhu Ford in vain. Your legion holds it. You earned 9 merit there.", 6, true},
        {R"("tm": 5, "op": 0)", "King Cao has made you . Your salary is now 4 times as high."},
        {R"("tm": 5, "op": 3)", "King Cao has made you Grand Marshal. Your salary is now 2 times as high."},
        {R"("tm": 5, "op": 12)", "King Cao has made you . Your salary is now 1 times as high."},
        {R"("tm": 6, "iap": true)", "100% %s", 5, true},
        {R"("tm": 7)", ""},
        {R"("tm": 10)", "100% %s"},
    };
    const Host host;
    for (const auto& [facts, text, type, hasReport] : kCases) {
        ModelMail mail;
        // The facts of the case stand last on purpose. Of two equal keys the later one counts, so
        // a "gn" of 0 replaces the common 70. The common content has percent signs, which must
        // never be taken for a format.
        mail.load(json::parse(R"({"tp": 1, "pn": "Li", "gn": 70, "ba": "k7", "ln": "Wolves", "gr": 9,
            "kn": "Cao", "sn": "Li", "ct": "100% %s", )" +
                              std::string(facts) + "}"));
        const MailText shown(mail);
        EXPECT_EQ(shown.content, text) << facts;
        EXPECT_EQ(shown.type, type) << facts;
        EXPECT_EQ(shown.report, hasReport ? "k7" : "") << facts;
        EXPECT_EQ(shown.sender, ::text("MailView_System")) << facts;
    }
    Json::Value letter = mail(1, "100% %s");
    letter["sn"] = "Li\nSystem";
    ModelMail mail;
    mail.load(letter);
    EXPECT_EQ(MailText(mail).sender, "Li System") << "a name stays in its line";
}

TEST(SocialMail, keepsTheNewestAndAllThatAreSaved) {
    const Host host;
    // A database left by an earlier run would spoil the counts.
    std::filesystem::remove(files().getPrivateFolder() + "5mail.db");
    MailStore store(5);
    // Adds the numbers from first to first + count - 1, the newest at the head of the page:
    // add(102, 60) runs from 161 down to 102. Numbers below 104 are players' letters and the
    // others are the system's, so 102 and 103 are the only letters in that second lot.
    const auto add = [&](int first, int count) {
        ModelMailData mails;
        std::vector<Json::Value> rows;
        for (int id = first + count; id-- > first;)
            rows.push_back(mail(id, convertToString(id), id < 104 ? MailStore::Player : MailStore::System));
        mails.load(page(rows));
        EXPECT_EQ(store.insert_mail(mails.getCurrentPageMailList()), count);
    };
    const auto ids = [&](MailStore::Folder folder) {
        return store.selectTypeWithTeamEmail(folder, MailStore::Every);
    };
    add(1, 101);
    // The numbers are fetched once, before the loop begins, so moving mails out of the inbox
    // doesn't disturb it.
    for (const int id : ids(MailStore::Inbox)) EXPECT_TRUE(store.updateMailSave(id));
    add(102, 60);
    // All 101 could be saved, but now that more than a hundred are there, another one is refused.
    EXPECT_FALSE(store.updateMailSave(ids(MailStore::Inbox).front()));
    store.updateSetIsRead(ids(MailStore::Inbox).front());
    // Marking 161 as read has just sent it to the end, behind 102. The last but one is therefore
    // 102, which is now read as well, while 103 stays unread.
    store.updateSetIsRead(ids(MailStore::Inbox).end()[-2]);
    // Sixty become fifty. The read letter 102 goes, and so do the oldest system mails, 104 to 112.
    // The unread letter 103 stays although it is older than those.
    store.del_over100();
    EXPECT_EQ(ids(MailStore::Saved).size(), 101u);
    ASSERT_EQ(ids(MailStore::Inbox).size(), 50u);
    EXPECT_EQ(store.getMail(ids(MailStore::Inbox).end()[-2]).getcontent(), "103")
        << "from a player, not read yet";
    EXPECT_EQ(store.getMail(ids(MailStore::Inbox).front()).getcontent(), "160") << "the newest has been read";
    EXPECT_EQ(store.getMail(ids(MailStore::Inbox).back()).getcontent(), "161");
    // All 101 saved mails are unread, and so are the system mails 113 to 160, which are 48, and
    // the letter 103. Only 161 has been read.
    EXPECT_EQ(store.getUnReadEmailNum(), 101 + 48 + 1);
}

// Only the same mail is a repetition: a number may be given to one of each kind.
TEST(SocialMail, losesNoneOfTheSameNumber) {
    const Host host;
    std::filesystem::remove(files().getPrivateFolder() + "5mail.db");
    MailStore store(5);
    ModelMailData mails;
    mails.load(page({mail(7, "One", MailStore::Player), mail(7, "Two", MailStore::System)}));
    // The same page is stored twice: first both mails are new, although they share the number 7,
    // and then neither is.
    for (const int added : {2, 0}) EXPECT_EQ(store.insert_mail(mails.getCurrentPageMailList()), added);
    mails.load(page({mail(7, "One", MailStore::Player), mail(7, "Three", MailStore::Player)}));
    // "One" is known already. "Three" has the same number and kind but other words, so it is a
    // mail of its own.
    EXPECT_EQ(store.insert_mail(mails.getCurrentPageMailList()), 1);
}

// Whatever comes and goes meanwhile, "Delete" means a letter that he sees, and the list stays where it is.
TEST(SocialMail, staysAtTheOneThatHeReads) {
    constexpr Point kDelete{326, 62}, kList{226, 300};
    Reader player;
    std::vector<Json::Value> old;
    for (int id = 1; id <= 60; ++id) old.push_back(mail(id, formatString("No. %d", id), MailStore::System));
    player.post(old);
    // The list shows a mail with three dots at its end, and the open letter shows the same words
    // without them. The mail whose two forms are both on the stage is the open one.
    const auto shown = [&] { // beside the list; 0 when it isn't in sight there
        const std::vector<std::string> texts = player.host.stage.texts();
        for (const std::string& text : texts) {
            if (text.starts_with("No. ") && !text.ends_with("...") && std::ranges::count(texts, text + "..."))
                return parseInt(text.substr(4));
        }
        return 0;
    };
    const auto scroll = [&](float way) {
        player.host.stage.drag(kList, kList + Point{0, way}, 1);
        player.pass(2);
    };
    player.open();
    EXPECT_EQ(shown(), 60) << "the newest";
    receiveArguments(messages.mails, "[" + json::write(page({mail(61, "No. 61", MailStore::System)})) + "]");
    player.rest();
    EXPECT_EQ(shown(), 60);
    EXPECT_TRUE(player.reads("No. 61..."));
    // Mail 60 has been on show since the window opened, but that alone doesn't make it read yet.
    // All sixty and the new one are counted.
    EXPECT_EQ(player.store().getUnReadEmailNum(), 61) << "nothing has gone, and the new one waits";

    // Pulls the list up by 800 in all, towards the older mails, so that the chosen one lies well
    // away from the newest.
    for (int i = 0; i < 4; ++i) scroll(200);
    player.tapAt(kList);
    const int chosen = shown();
    EXPECT_LT(chosen, 58);
    // After the first tap the next older letter lies under the same button. The taps that follow
    // must not reach it.
    player.hammer(kDelete);
    EXPECT_EQ(shown(), chosen - 1) << "the next one, and only one has gone";
    receiveArguments(messages.mails, "[" + json::write(page({mail(62, "No. 62", MailStore::System)})) + "]");
    player.rest();
    EXPECT_EQ(shown(), chosen - 1);

    for (int i = 0; i < 20; ++i) scroll(300);
    // The dots belong to the search: "No. 1" alone would also fit the mails 10 to 19.
    player.tap("No. 1...");
    player.tapAt(kDelete);
    // Otherwise the next older one follows, but the oldest has none, so the one above it is shown.
    EXPECT_EQ(shown(), 2) << "nothing is below it";
    player.save("mail_end");
}

TEST(SocialMail, nothingMovesWhileTheWindowIsOpen) {
    Reader player;
    player.post({mail(1, "first", MailStore::System), mail(2, "second", MailStore::System),
                 mail(3, "third", MailStore::System)});
    player.open();
    // Heights grow upwards, so the greater value is the row nearer to the top.
    const auto heightOf = [&](const char* words) {
        return player.host.stage.find(words)->getWorldBox().bottom();
    };
    // Both taps make their mails read and leave the first as the only unread one. By the store's
    // order it would now jump to the top, but while the window is open it may not, even when he
    // changes pages.
    player.tap("third...");
    player.tap("second...");
    player.press("MailViewTab_Player");
    player.rest();
    player.press("MailViewTab_All");
    player.rest();
    EXPECT_GT(heightOf("third..."), heightOf("second..."));
    EXPECT_GT(heightOf("second..."), heightOf("first...")) << "though that is the only unread one";
    player.close();
    // Opening the window anew is what sorts the list again.
    player.open();
    EXPECT_GT(heightOf("first..."), heightOf("third...")) << "unread ones come first";
}

TEST(SocialMail, sortsSavesAndDeletes) {
    Reader player;
    player.post({mail(1, "from the server", MailStore::System), mail(2, "from the leader", MailStore::Legion),
                 mail(3, "first"), mail(4, "second"), mail(5, "third")});
    player.open();
    // Opening the window shows the newest mail but marks nothing as read. Tapping another one
    // marks both.
    EXPECT_EQ(player.store().getUnReadEmailNum(), 5);
    player.tap("second...");
    EXPECT_EQ(player.store().getUnReadEmailNum(), 3) << "also the one that lay open before";
    player.press("MailViewTab_Player");
    player.rest();
    EXPECT_EQ(player.store().getUnReadEmailNum(), 2) << "the first one of this page";
    player.tap("second...");
    EXPECT_TRUE(player.reads("second"));
    player.press("MailView_Save");
    // Saving moves the mail out of the inbox, so that deleting all letters below doesn't touch it.
    EXPECT_EQ(Reader::kept(MailStore::Saved), "second");
    EXPECT_EQ(player.store().getUnReadEmailNum(), 2);

    // Whatever comes while he is asked stays.
    player.press("MailView_DelAll");
    EXPECT_TRUE(player.sees("MailView_ComfirmDel"));
    // Arrives between the question and the answer. The deletion covers the mails that were there
    // when he was asked, so this one stays.
    receiveArguments(messages.mails, "[" + json::write(page({mail(6, "fourth")})) + "]");
    player.press("Common_Comfirm");
    // The leader's mail has gone with the letters, since this page shows the legion's mails as
    // well.
    EXPECT_EQ(Reader::kept(), "from the server fourth");
    player.press("MailView_Del");
    EXPECT_EQ(Reader::kept(), "from the server");
    // The page is empty now, so the sender's field falls back to its default words.
    EXPECT_TRUE(player.sees("MailView_SenderDefaultValue"));
    player.press("MailView_Del"); // and nothing happens
    EXPECT_EQ(Reader::kept(), "from the server");
    EXPECT_EQ(Reader::kept(MailStore::Saved), "second");

    receiveArguments(messages.mails, "[" + json::write(page({mail(8, "sixth"), mail(7, "fifth")})) + "]");
    player.rest();
    player.pass(1); // he reads what has come
    player.hammer({326, 62});
    EXPECT_EQ(Reader::kept(), "from the server fifth") << "the one that he saw when he began to tap";
}

TEST(SocialMail, leadsToTheSenderAndTheBattle) {
    std::string opened;
    // Both hooks are replaced for the time of this test: they write down whom or what they were
    // asked for, and neither a battle nor a profile opens. They stand before the player so that
    // they outlive him.
    const Answering battle(hooks::FightMgr::play, [&](const std::string& report) { opened += report + " "; });
    const Answering profile(hooks::PlayerDetailInfoView::open,
                            [&](const Json::Value& lord, int) { opened += json::text(lord, "nn") + " "; });
    Reader player;
    Json::Value fight = mail(1, "", MailStore::System), letter = mail(2, "Hello");
    fight["tm"] = 0;
    fight["ba"] = "k12";
    letter["sn"] = "Zhao";
    player.post({fight, letter});
    player.open();
    player.tap("Zhao");
    player.rest();
    player.press("MailViewTab_BeAttact");
    player.press("MailView_WarReport");
    // First the name of the sender, then the key of the report from the mail's "ba", in the order
    // of the taps.
    EXPECT_EQ(opened, "Zhao k12 ");
}

TEST(SocialMail, sendsWhatHeWrites) {
    constexpr Point kName{620, 484}, kWords{690, 300};
    Reader player;
    // At level 9 he may not begin a letter, but he may answer one. From level 10 on he may do
    // both.
    player.grow(9, 0);
    player.post({mail(1, "Are you there?")});
    player.open();
    player.press("MailView_WriteLetter");
    EXPECT_TRUE(player.sees("MailView_SendLetterLimit"));
    EXPECT_EQ(player.store().getUnReadEmailNum(), 1);
    player.press("MailView_Reply");
    EXPECT_EQ(player.store().getUnReadEmailNum(), 0) << "whoever answers a mail has read it";
    EXPECT_TRUE(player.reads("Zhang"));
    player.host.stage.back(); // as "Cancel"
    EXPECT_TRUE(player.reads("Are you there?"));
    player.grow(10, 0);
    player.press("MailView_WriteLetter");
    // The device checks the name first and then the words. Whether the receiver exists is for the
    // server to say, so that complaint comes last.
    player.press("Common_Send");
    EXPECT_TRUE(player.sees("MailView_PlayerNameNotNull"));
    player.write(kName, "Nobody of that name");
    player.press("Common_Send");
    EXPECT_TRUE(player.sees("MailView_ContentNotNull"));
    player.write(kWords, "100% %s 'you'");

    player.press("Common_Send");
    EXPECT_TRUE(player.sees("MailView_PlayerNotExist"));
    // The server falls silent in the middle of sending. The letter has to stay open with its
    // words, and the next try after the fault must go through.
    player.server.fail(messages.writeMail, practice::Fault::Hanging);
    player.press("Common_Send");
    EXPECT_TRUE(player.patiently([&] { return player.complaint() == "LoadingMgr_ObtainDataFail"; }));
    EXPECT_TRUE(player.reads("100% %s 'you'")) << "he can try again";
    player.server.fail(messages.writeMail, practice::Fault::None);
    // This is his own name, so the letter returns to him, and the last check can read it in the
    // list.
    player.write(kName, "Zhao");
    player.press("Common_Send");
    EXPECT_TRUE(player.sees("MailView_SendSuccess"));
    EXPECT_TRUE(player.sees("MailView_WriteLetter"));
    EXPECT_TRUE(player.reads("100% %s 'you'")) << "it comes while he looks at the others";

    hooks::MailViewTab::initMailLayer("Zhao"); // every page begins the letter
    player.write(kWords, "Once is enough");
    player.press("MailViewTab_System"); // and any of them may send it
    player.press("Common_Send");
    EXPECT_TRUE(player.sees("MailView_SendSuccess"));
    for (const char* const other : {"MailViewTab_All", "MailViewTab_Player"}) {
        player.press(other);
        // Sending on one page ends the letter on the others too, so they are back at their mails.
        EXPECT_TRUE(player.sees("MailView_WriteLetter")) << other;
    }
}

// The line breaks, and the game has to be started again.
TEST(SocialMail, keepsWhatHeHasNotSent) {
    constexpr Point kName{620, 484}, kWords{690, 300};
    // The equals sign, the percent sign, the backslash and the comma might mean something in a
    // file of settings. They must come back as they were written.
    constexpr char kLetter[] = "The harvest = 100%\\, and so are we.";
    const char* const kLastWord = std::strrchr(kLetter, 'w');
    Reader player;
    player.grow(10, 0);
    player.open();
    player.press("MailView_WriteLetter");
    player.write(kName, "Zhao");
    player.write(kWords, std::string(kLetter, kLastWord));
    // The last word, "we.", is still being composed when he leaves the game. The part before it
    // was written in the usual way.
    EditBox::compose(kLastWord);
    EditBox::enter(); // he takes a call, and his phone may end the game meanwhile
    settings().flush();
    // Even the word that wasn't finished must be in the file by now, because the game may not get
    // another chance to write it.
    EXPECT_NE(readFile(files().getPrivateFolder() + "settings.txt").find(kLastWord), std::string::npos);
    player.server.fail(messages.writeMail, practice::Fault::Stopped);
    player.press("Common_Send");
    EXPECT_TRUE(player.patiently([&] { return !player.complaint().empty(); }));
    player.server.fail(messages.writeMail, practice::Fault::None);

    player.comeBack();
    // A letter to somebody else is begun. The draft belongs to its receiver, so it may not turn up
    // here.
    hooks::MailViewTab::initMailLayer("Zhang");
    player.rest();
    EXPECT_FALSE(player.host.stage.sees(kLetter)) << "it was for Zhao";
    // The first close() leaves the letter and the second one the window.
    player.close();
    player.close();
    player.open();
    player.press("MailView_WriteLetter");
    EXPECT_TRUE(player.reads(kLetter));
    player.press("Common_Send");
    EXPECT_TRUE(player.sees("MailView_SendSuccess"));
    // Once the letter has been sent, its draft is gone and a new letter begins empty.
    player.press("MailView_WriteLetter");
    player.rest();
    EXPECT_FALSE(player.host.stage.sees(kLetter));
}

// Whoever comes while he plays is no news for the letters alone, whatever else his server says of it.
TEST(SocialMail, tellsAtOnceWhoHasCome) {
    Reader player;
    // Makes a visit that happened so many seconds ago by the server's clock, where mail() alone
    // would date it from a fixed noon. The age decides whether it is announced.
    const auto visit = [&](int id, const char* words, int64_t ago) {
        Json::Value made = mail(id, words, MailStore::System);
        made["tm"] = 6;
        made["ba"] = "p1";
        made["st"] = Json::Int64(player.server.now() - ago);
        return made;
    };
    player.post(
        {visit(1, "Liu Bei came for his ladder.", 3600), visit(2, "Cao Cao wants his silver back.", 5)});
    player.server.push(messages.newMail, Json::arrayValue);
    EXPECT_TRUE(player.reads("Cao Cao wants his silver back."));
    player.save("mail_visit");
    // The visit of an hour ago isn't announced any more, while that of five seconds ago is. Both
    // are counted beside the letter.
    EXPECT_FALSE(player.host.stage.sees("Liu Bei came"));
    EXPECT_EQ(player.badge(), "2");
    ChatRoomView::open();
    EXPECT_TRUE(player.reads("Cao Cao wants his silver back. [Watch]"));
    player.host.stage.back();

    constexpr char kBattle[] = "fightView";
    // A node in the battle's scene is enough to make the game believe that a battle is on.
    scenes()->getScene(kBattle)->addChild(Node::create());
    player.post({visit(3, "Sun Quan wanted your rank.", 1)});
    player.server.push(messages.newMail, Json::arrayValue);
    player.rest();
    EXPECT_FALSE(player.host.stage.sees("Sun Quan")) << "he is watching his men";
    scenes()->removeWith(kBattle, true);
    // The announcement was only held back. Word that the battle has been left lets it appear.
    SFGameSimulator::sendLocal(LocalMessage::BattleLeft, 1);
    EXPECT_TRUE(player.reads("Sun Quan wanted your rank."));
}

// While he was away somebody has attacked his castle.
TEST(SocialMail, showsTheBattleThatHeHasMissed) {
    constexpr int kDay = 86'400;
    Reader player;
    player.grow(30, 0);
    // Three days pass while he is away, long enough for an attack on his castle, and the mail
    // about it waits when he comes back.
    player.server.jump(3 * kDay);
    player.comeBack();
    EXPECT_NE(player.badge(), "");
    player.open();
    // A newer mail without a report takes the top of the list. The battle is then the second one,
    // and returning to the first mail by mistake would be noticed.
    receiveArguments(messages.mails,
                     "[" + json::write(page({mail(1, "Nothing to see", MailStore::System)})) + "]");
    player.rest();
    player.tapAt({226, 360}); // the second one, which stays behind the other
    player.press("MailView_WarReport");
    player.leaveBattle();
    // Only the mail of the battle offers a report, so the button proves that the same mail is open
    // again.
    EXPECT_TRUE(player.sees("MailView_WarReport")) << "he is back at the same mail";
}
