// The castle: where every login ends and every other screen leads back to.
#include "Classes/city/CastleView.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/CastleViewStatic.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "tests/answering.h"
#include "tests/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

SFSceneMgr* scenes() {
    return SFGameSimulator::shared()->getSceneMgr();
}

Node* inNode(const char* name) {
    return scenes()->getScene(name)->getChildren().at(0);
}

// Somebody who has come to his castle.
class Lord : public Player {
public:
    explicit Lord(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
    }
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
    const Weak<Node> castle(inNode("castleScene")), top(inNode("playerInfoView")),
        bottom(inNode("functionView"));
    lord.leaveAndReturn();
    EXPECT_FALSE(castle.get());
    EXPECT_EQ(inNode("playerInfoView"), top.get());
    EXPECT_EQ(inNode("functionView"), bottom.get());
    EXPECT_TRUE(top->isShown() && bottom->isShown());

    const auto* now = static_cast<CastleView*>(inNode("castleScene"));
    lord.host.stage.back(); // never closes it, but asks whether to leave the game
    lord.pass(0.5f);
    EXPECT_TRUE(now->isShown());
    EXPECT_TRUE(lord.sees("SettingView_ComfirmQuit"));
    lord.host.stage.back(); // he'd rather stay
    lord.pass(0.5f);
    EXPECT_FALSE(lord.sees("SettingView_ComfirmQuit"));
}

TEST(CityHub, opensWhatThePlayerWasSentHomeFor) {
    Lord lord;
    lord.own("playerInfo", "gs", 400);
    lord.rest();
    const auto isAtSciences = [&] { return lord.host.stage.sees("Sharp Blades"); };
    const auto isAtSmiths = [&] { return lord.host.stage.sees(text("strengthenView_strengthen")); };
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
    const Answering guide(hooks::GuideMgr::doEventById, [&](int step) { welcomes += step == 106; });
    Lord lord;
    EXPECT_EQ(welcomes, 1);
    lord.leaveAndReturn();
    EXPECT_EQ(welcomes, 1);
}

TEST(CityHub, showsTheNoticeOnceADay) {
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
        for (const bool isFirst : {true, false}) {
            lord.start();
            EXPECT_TRUE(lord.logsIn());
            lord.tapAt(kAnywhere);
            lord.hearNotice();
            EXPECT_EQ(lord.host.stage.sees("The Practice Ground"), isShown && isFirst) << level << begin;
        }
    }
}

TEST(CityHub, opensOnlyPagesOfTheWeb) {
    class Browser : public Java {
    public:
        bool callVoid(const std::string&, const std::string& method, const std::string&,
                      const std::string& text) override {
            if (method == "gotoUrl" || method == "go2FbUrl") opened += method + " " + text + "\n";
            return true;
        }
        bool callInt(const std::string&, const std::string&, int&) override { return false; }
        bool callText(const std::string&, const std::string&, std::string&) override { return false; }
        std::string opened;
    } browser;
    Lord lord;
    Java* const usual = &java();
    setJava(&browser);
    SFGameSimulator::sendLocal(LocalMessage::OpenLink, "https://tarroquin.example/wall?a=1");
    SFGameSimulator::sendLocal(LocalMessage::OpenLink, "intent://tarroquin.example/#Intent;end");
    SFGameSimulator::sendLocal(LocalMessage::OpenActivity, "http://tarroquin.example/");
    SFGameSimulator::sendLocal(LocalMessage::OpenActivity, "file:///etc/passwd");
    lord.pass(0.5f);
    setJava(usual);
    EXPECT_EQ(browser.opened,
              "gotoUrl https://tarroquin.example/wall?a=1\ngo2FbUrl http://tarroquin.example/\n");
}
