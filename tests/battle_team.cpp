// Battles of many against many.
#include "Classes/battle/FightMgr.h"
#include "Classes/battle/MultiFightResultView.h"
#include "Classes/battle/MultiFightView.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "practice/battles.h"
#include "tests/host.h"
#include "tests/strip.h"
#include "tests/webserver.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A battle that the practice server has decided, on a web server of the test's own.
struct Field : Host {
    explicit Field(Size shape = kShapes[0], int lines = 5, int type = 3) : Host(shape) {
        gameWorld()->getModelGeneral();
        gameWorld()->getModelPlayerInfo();
        LoadingMgr::shared()->reset(); // nobody answers them

        practice::World world({.seed = 5});
        const auto team = [&](const char* name, std::initializer_list<const char*> lords,
                              std::vector<int> heroes) {
            practice::Team made{name, {}, 2};
            for (const char* lord : lords) {
                made.armies.push_back(practice::armyOf(world, lord, 20, heroes));
                std::ranges::rotate(heroes, heroes.begin() + 1);
            }
            return made;
        };
        id = practice::teamFight(world,
                                 team("Tigers",
                                      {"Zhang Liao", "Yu Jin", "Yue Jin", "Li Dian", "Xu Huang", "Cao Ren",
                                       "Zhang He", "Xiahou Yuan", "Pang De", "Wen Pin", "Man Chong"},
                                      {1, 10, 13, 36, 23}),
                                 team("Dragons",
                                      {"Gan Ning", "Ling Tong", "Lu Meng", "Cheng Pu", "Huang Gai",
                                       "Taishi Ci", "Zhou Tai", "Han Dang", "Xu Sheng", "Ding Feng"},
                                      {24, 11, 2, 30, 8}),
                                 lines, type)
                 .report;
        report = publish(world, id);
        for (const Json::Value& duel : report["ri"]) publish(world, duel["dd"].asString());
        ServerData server;
        server.load(json::parse(formatString(R"({"brUrl": "%s"})", web.url())));
        TcpConnector::shared()->setServerData(server);
    }

    Json::Value publish(practice::World& world, const std::string& report) {
        const std::string text = practice::findReport(world, report);
        const std::string path = FightUtil::getBattleReportURL(report);
        web.set("/" + path.substr(TcpConnector::shared()->getServerData().getBrUrlStr().size()), {text});
        return json::parse(text);
    }

    MultiFightView* show() {
        MultiFightView::show(id);
        stage.until([this] { return view() || sees("FightMgr_NullTips"); });
        return view();
    }
    static MultiFightView* view() {
        const auto& shown =
            SFGameSimulator::shared()->getSceneMgr()->getScene("multfFightView")->getChildren();
        return shown.empty() ? nullptr : dynamic_cast<MultiFightView*>(shown[0].get());
    }
    bool sees(const char* key) { return stage.sees(text(key)); }

    WebServer web;
    std::string id;
    Json::Value report;
};

} // namespace

TEST(BattleTeam, isWatchedToItsEndAndAgain) {
    for (const Size shape : kShapes) {
        Field field(shape);
        ASSERT_TRUE(field.show());
        const std::string name = "team_" + std::to_string(int(shape.width));
        field.stage.step(2);
        field.stage.save(name + "_march");
        field.stage.step(3);
        field.stage.save(name + "_clash");
        if (shape == kShapes[0]) {
            Strip strip(field.stage, {0, 0, 960, 640});
            for (int i = 0; i < 12; ++i) strip.add(0.2f);
            strip.save("team_strip");
            EXPECT_TRUE(strip.isMoving());
        }
        for (int i = 0; i < 600 && !field.sees("FightView_Btn_Replay"); ++i) field.stage.step(0.5f);
        ASSERT_TRUE(field.sees("FightView_Btn_Replay"));
        field.look(name + "_result");
        if (shape != kShapes[0]) continue;

        EXPECT_TRUE(field.stage.tap(text("FightView_Btn_Replay")));
        EXPECT_FALSE(field.sees("FightView_Btn_Replay"));
        field.stage.step(2);
        EXPECT_TRUE(field.stage.tap(text("MultiFightView_Result"))); // enough of it
        EXPECT_TRUE(field.stage.tap(text("FightView_Btn_Back")));
        field.stage.step(1);
        EXPECT_FALSE(Field::view());

        ASSERT_TRUE(field.show());
        field.stage.step(2);
        field.stage.back();
        EXPECT_FALSE(Field::view());
    }
}

// Whatever a report says, what can be shown of it is shown to its end, and the rest is refused with a word.
TEST(BattleTeam, standsAbsurdReports) {
    Field field;
    const Json::Value whole = field.report;
    const struct {
        const char* what;
        std::function<void(Json::Value&)> change;
        bool isShown;
    } cases[] = {
        {"too many lines", [](Json::Value& report) { report["lc"] = 9; }, true},
        {"lines that are not there",
         [](Json::Value& report) {
             report["ri"][0]["ln"] = -1;
             report["ri"][1]["ln"] = 77;
         },
         true},
        {"nobody knows the lords",
         [](Json::Value& report) {
             for (Json::Value& side : report["ai"]) {
                 for (Json::Value& army : side) army["na"] = "Nobody";
             }
         },
         true},
        {"a duel that is lost", [](Json::Value& report) { report["ri"][2]["dd"] = "t404"; }, true},
        {"no attackers, and defenders for ever",
         [](Json::Value& report) {
             report["ai"][0] = Json::nullValue;
             report["ai"][1][0]["mw"] = 2147483647;
         },
         true},
        {"no rosters", [](Json::Value& report) { report.removeMember("ai"); }, false},
        {"no duels", [](Json::Value& report) { report["ri"] = 7; }, false},
        {"no report", [](Json::Value& report) { report = "Not Found"; }, false},
    };
    for (const auto& [what, change, isShown] : cases) {
        SCOPED_TRACE(what);
        Json::Value report = whole;
        change(report);
        field.web.set("/br_kfteam/" + field.id, {json::write(report)});
        EXPECT_EQ(field.show() != nullptr, isShown);
        EXPECT_EQ(field.sees("FightMgr_NullTips"), !isShown);
        for (int i = 0; isShown && i < 600 && !field.sees("FightView_Btn_Back"); ++i) field.stage.step(0.5f);
        if (isShown) {
            EXPECT_TRUE(field.stage.tap(text("FightView_Btn_Back")));
        }
        field.stage.step(5); // the toast goes
    }
}

TEST(BattleTeam, rewards) {
    const struct {
        int kind, side, level, wins, reward;
        const char* shown;
    } cases[] = {
        {1, 0, 10, 9, 0, "18600"},    {1, 1, 10, 1, 0, "6000"},    {2, 0, 10, 1, 0, "300+16500"},
        {2, 1, 10, 4, 0, "195+6000"}, {3, 0, 1, 3, 250, "200+50"}, {3, 0, 1, 0, 250, "250+0"},
    };
    for (const auto& c : cases) {
        MultiFightData battle; // without defenders: the attackers have won
        battle.background = c.kind;
        MultiFightArmyInfo army;
        army.load(json::parse(formatString(R"({"lv": %d, "wn": %d, "rd": %d})", c.level, c.wins, c.reward)));
        battle.rosters[0] = {army};
        EXPECT_EQ(MultiFightResultView::rewardOf(battle, c.side, army), c.shown);
    }
}
