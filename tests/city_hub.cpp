// The castle: where every login ends and every other screen leads back to.
#include "Classes/city/CastleView.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/CastleViewStatic.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"
#include "engine/system/java.h"
#include "tests/answering.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Borrows the first child of a named scene, which must already exist and hold its view. The tests
// compare these pointers before and after a return to tell a rebuilt view from one that stayed.
Node* inNode(const char* name) {
    return scenes()->getScene(name)->getChildren().at(0);
}

// Somebody who has come to his castle.
class Lord : public Player {
public:
    // He is logged in as Zhao by the time the constructor ends, so a hook that is to see the login
    // must be installed before he is made.
    explicit Lord(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
    }
    // The rest between the two switches lets the old castle go before the next one opens. What a
    // test sets up before the call is met by the new castle.
    void leaveAndReturn() {
        scenes()->switchWith("emptyScene", true);
        rest();
        ActiveOption::openCastleView();
        rest();
    }
};

} // namespace

TEST(CityHub, isWhereAPlayerArrives) {
    for (const Size shape : kShapes) {
        Lord lord(shape);
        lord.look("castle");
        EXPECT_FALSE(lord.isBusy());
        EXPECT_EQ(lord.complaint(), "");
    }
}

TEST(CityHub, isNewAfterEveryWayButItsBarsStay) {
    Lord lord;
    // Weak references keep nothing alive, so an empty one proves later that the old castle was
    // destroyed, while the bars must still be the very same objects.
    const Weak<Node> castle(inNode("castleScene")), top(inNode("playerInfoView")),
        bottom(inNode("functionView"));
    lord.leaveAndReturn();
    EXPECT_FALSE(castle.get());
    EXPECT_EQ(inNode("playerInfoView"), top.get());
    EXPECT_EQ(inNode("functionView"), bottom.get());
    EXPECT_TRUE(top->isShown() && bottom->isShown());

    const auto* now = static_cast<CastleView*>(inNode("castleScene"));
    lord.pass(1);           // who has just come back doesn't mean to go
    lord.host.stage.back(); // never closes it, but asks whether to leave the game
    lord.pass(0.5f);
    EXPECT_TRUE(now->isShown());
    EXPECT_TRUE(lord.sees("SettingView_ComfirmQuit"));
    lord.host.stage.back(); // he'd rather stay
    lord.pass(0.5f);
    EXPECT_FALSE(lord.host.stage.sees(text("SettingView_ComfirmQuit")));
}

TEST(CityHub, itsBarsActWhileTheListOfRestsIsOpen) {
    Lord lord;
    lord.leaveAndReturn(); // the list is newer than the bars now
    lord.tapNamed("cooldowns");
    lord.pass(1);
    lord.tapNamed("quests");
    lord.rest();
    // A window on top shows that the tap reached the bar, although the open list was made later.
    EXPECT_TRUE(touches().getUppermostWindow());
}

TEST(CityHub, isDrawnAtHalfTheFramesUntilATouch) {
    Lord lord;
    canvas().setWatched(true);
    canvas().setLasting(true);
    constexpr int kFrames = 60;
    // Runs 60 steps of 1/60 second, one second in all, and calls act before each step. It adds up
    // what runFrame returns, so a frame that reports no drawing adds nothing.
    const auto countDrawn = [](const std::function<void(int)>& act = [](int) {}) {
        int drawn = 0;
        for (int i = 0; i < kFrames; ++i) {
            act(i);
            engine::clock::advance(1.0 / 60);
            drawn += director().runFrame(1.0f / 60);
        }
        return drawn;
    };
    // 60 / 2 + 2 allows an untouched castle 32 frames, and the check against 60 / 4 demands more
    // than 15, so it has to slow down without standing still.
    constexpr int kHalf = kFrames / 2 + 2; // a clock may strike in between
    EXPECT_LE(countDrawn(), kHalf);
    EXPECT_GT(countDrawn(), kFrames / 4); // people walk
    const Point start = adapterGetScreenCenter();
    lord.host.stage.press(start);
    EXPECT_GT(countDrawn([&](int i) {
                  touches().put(0, TouchPhase::Moved, start + Point{float(2 * i), 0});
              }),
              kFrames - 5);
    lord.host.stage.release(start + Point{2 * kFrames, 0});
    lord.rest();
    SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, int(buildings::Hall));
    lord.rest();
    EXPECT_LE(countDrawn(), kHalf) << "with a panel over it";
    // The canvas is shared and outlives the Lord, so both switches go back to false for the tests
    // that follow.
    canvas().setLasting(false);
    canvas().setWatched(false);
}

TEST(CityHub, saysOnceThatTheStoreIsClosed) {
    Lord lord;
    const std::string words = text("VipView_GetChannelFailure");
    lord.server.fail("channels", practice::Fault::Failing);
    lord.leaveAndReturn();
    EXPECT_TRUE(lord.reads(words));
    // Eight seconds let the first message pass; otherwise the checks below could find that one
    // instead of a repeated one.
    lord.pass(8);
    for (const int level : {2, 3}) {
        receiveArguments(messages.player, formatString(R"([{"lv": %d}])", level));
        lord.rest();
        EXPECT_FALSE(lord.host.stage.sees(words)) << level;
    }
}

TEST(CityHub, opensWhatThePlayerWasSentHomeFor) {
    Lord lord;
    lord.own("playerInfo", "gs", 400);
    lord.rest();
    const auto isAtSciences = [&] { return lord.host.stage.sees("Sharp Blades"); };
    const auto isAtSmiths = [&] { return lord.host.stage.sees(text("strengthenView_strengthen")); };
    // Both wishes are set at once, but one arrival serves one wish: the smiths come first, the
    // sciences on the next return, and the third return opens nothing because both are used up.
    CastleViewStatic::shared()->setIsOpenScience(true);
    CastleViewStatic::shared()->setIsOpenStrong(true);
    lord.leaveAndReturn();
    EXPECT_TRUE(isAtSmiths() && !isAtSciences());
    lord.leaveAndReturn();
    EXPECT_TRUE(!isAtSmiths() && isAtSciences());
    lord.leaveAndReturn();
    EXPECT_TRUE(!isAtSmiths() && !isAtSciences());
}

TEST(CityHub, welcomesABeginnerOnce) {
    int welcomes = 0;
    // Installed before the Lord is made, because the welcome falls into his login. Only step 106
    // counts; other steps add 0.
    const Answering guide(hooks::GuideMgr::doEventById, [&](int step) { welcomes += step == 106; });
    Lord lord;
    EXPECT_EQ(welcomes, 1);
    lord.leaveAndReturn();
    EXPECT_EQ(welcomes, 1);
}

TEST(CityHub, showsTheNoticeOnceADay) {
    // Against the first row, the second lowers the level from 21 to 20 and the third moves the
    // beginning into the future, and either is enough to hide the notice. The %s%n in the first
    // address must be carried as plain text, since a printf-like call would look for arguments to
    // it.
    constexpr struct {
        int level;
        const char *begin, *board;
        bool isShown;
    } kCases[] = {
        {21, "2001-01-01 00:00:00", "/notices/board.json?%s%n", true},
        {20, "2001-01-01 00:00:00", "/notices/board.json", false},
        {21, "2999-01-01 00:00:00", "/notices/board.json", false},
    };
    for (const auto& [level, begin, board, isShown] : kCases) {
        Lord lord;
        Json::Value notice;
        notice["beginDate"] = begin;
        notice["endDate"] = "2999-12-31 00:00:00";
        notice["url"] = lord.server.url(board);
        notice["ver"] = 3;
        lord.server.answer("notice", notice);
        lord.own("castle", "bl", json::parse(formatString(R"([{"rid": 0, "lv": %d}])", level)));
        // The same player logs in twice on one day, so even the row that shows the notice may show
        // it in the first round only.
        for (const bool isFirst : {true, false}) {
            lord.start();
            EXPECT_TRUE(lord.logsIn());
            lord.tapAt(kAnywhere);
            lord.hearNotice();
            EXPECT_EQ(lord.host.stage.sees("The Practice Ground"), isShown && isFirst) << level << begin;
        }
    }
}

namespace {

// The device's browser, as long as this lives.
class Browser : public Java {
public:
    // usual_ is initialised before this body runs, so it holds the Java that was in place until
    // now and the destructor can put it back.
    Browser() { setJava(this); }
    ~Browser() { setJava(usual_); }
    // Notes the two calls that open a page, one per line and in order. Any other call is reported
    // as done and leaves no trace.
    bool callVoid(const std::string& method, const std::string&, const std::string& text) override {
        if (method == "gotoUrl" || method == "go2FbUrl") opened += method + " " + text + "\n";
        return true;
    }
    bool callInt(const std::string&, int&) override { return false; }
    bool callText(const std::string&, std::string&) override { return false; }
    std::string opened;

private:
    Java* const usual_ = &java();
};

} // namespace

TEST(CityHub, opensOnlyPagesOfTheWeb) {
    Lord lord;
    Browser browser;
    // The whole text is compared at the end, so the intent and file addresses must leave nothing
    // behind, and the two web addresses must arrive in order, each by the method of its own
    // message.
    SFGameSimulator::sendLocal(LocalMessage::OpenLink, "https://tarroquin.example/wall?a=1");
    SFGameSimulator::sendLocal(LocalMessage::OpenLink, "intent://tarroquin.example/#Intent;end");
    SFGameSimulator::sendLocal(LocalMessage::OpenActivity, "http://tarroquin.example/");
    SFGameSimulator::sendLocal(LocalMessage::OpenActivity, "file:///etc/passwd");
    lord.pass(0.5f);
    EXPECT_EQ(browser.opened,
              "gotoUrl https://tarroquin.example/wall?a=1\ngo2FbUrl http://tarroquin.example/\n");
}

TEST(CityHub, linksLeadToTheEditionsPagesAsFarAsItHasThem) {
    constexpr Point kCommunity{919, 455};
    for (const bool hasPages : {true, false}) {
        Player player;
        player.start();
        Json::Value pages;
        for (const char* const page : {"Pravicy", "More_game", "Community", "RateItNow"})
            pages[page] = hasPages ? formatString("http://%s.example", page) : "";
        DataConfig::shared()->load(pages);
        scenes()->open("start", "SelectGameServerView");
        player.pass(1.2f);
        player.save(hasPages ? "links_start" : "links_start_none");
        std::string opened;
        // The Browser lives for one press and the 0.2 seconds after it, so a page opened later
        // would be missed. A null link stands for the community button, which is tapped by its
        // place instead of its words.
        const auto follow = [&](const char* link) {
            Browser browser;
            link ? player.press(link) : player.tapAt(kCommunity);
            player.pass(0.2f);
            opened += browser.opened;
        };
        for (const char* const link : {"SelectGameServerView_Privacy", "SelectGameServerView_MoreGames"}) {
            EXPECT_EQ(player.host.stage.sees(text(link)), hasPages) << link;
            if (hasPages) follow(link);
        }
        player.play("Zhao");
        player.rest();
        // Followed in both rounds, unlike the other links: without pages the tap must open
        // nothing.
        follow(nullptr);
        player.save(hasPages ? "links_castle" : "links_castle_none");
        scenes()->getCurrentScene()->addChild(screens::create("SettingView"), 200);
        player.host.stage.drag({480, 200}, {480, 500});
        EXPECT_EQ(player.host.stage.sees(text("SettingView_RateItNow")), hasPages);
        if (hasPages) follow("SettingView_RateItNow");
        EXPECT_EQ(opened, hasPages ? "gotoUrl http://Pravicy.example\ngotoUrl http://More_game.example\n"
                                     "go2FbUrl http://Community.example\ngotoUrl http://RateItNow.example\n"
                                   : "");
    }
}
