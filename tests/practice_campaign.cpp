// The campaign on the practice server: who has beaten its armies, and what the end of a map brings.
#include "practice/battles.h"
#include "practice/records.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

const Json::Value& armyAt(World& world, int map, int place) {
    return world.table("wm_" + std::to_string(map))["armyDatas"][place];
}

} // namespace

TEST(PracticeRecords, tellOfVictoriesThatCanBeWatched) {
    World world({.seed = 5});
    world.clock.jump(100 * kDay);
    for (const auto& [map, place] : {std::pair{0, 0}, {0, 11}, {1, 4}, {5, 18}, {9, 9}}) {
        const Json::Value& army = armyAt(world, map, place);
        const std::string name = std::to_string(map) + army["id"].asString();
        const Json::Value records = recordsOf(world, army), &latest = records["nd"]["ndl"];
        std::vector<std::pair<std::string, Json::Value>> all = {{"fd", records["fd"]}, {"bd", records["bd"]}};
        ASSERT_EQ(latest.size(), 5u) << name;
        for (Json::ArrayIndex i = 0; i < latest.size(); ++i) {
            all.emplace_back("nd" + std::to_string((i + records["nd"]["nsi"].asUInt()) % 5), latest[i]);
            EXPECT_LE(records["fd"]["dt"].asInt64(), latest[i]["dt"].asInt64());
            EXPECT_LE(latest[i]["dt"].asInt64(), world.now());
            EXPECT_LE(records["bd"]["lev"], latest[i]["lev"]);
        }
        for (const auto& [kind, victor] : all) {
            const std::string text = findRecord(world, name + kind);
            const Json::Value report = parseJson(text);
            EXPECT_EQ(report["aad"]["nam"], victor["nn"]) << name << kind;
            EXPECT_EQ(report["aad"]["lev"], victor["lev"]);
            EXPECT_EQ(report["dl"], countSoldiers(report["dad"])) << "he won";
            EXPECT_EQ(findRecord(world, name + kind), text) << "and always in the same way";
        }
    }
    EXPECT_EQ(recordsOf(world, armyAt(world, 16, 20))["fd"]["nn"], "") << "nobody has come so far";
    for (const char* name : {"", "12005", "12005nd7", "12005xd", "1617020fd", "99001fd", "01021fd"})
        EXPECT_EQ(findRecord(world, name), "") << name;
}

TEST(PracticeRecords, keepAPlayersVictory) {
    PracticeLord zhang;
    EXPECT_EQ(zhang.client.ask(603, "[0, 1021]")[0], -1) << "teams have none";
    EXPECT_NE(zhang.client.ask(603, "[0, 1001]")[0]["bd"]["nn"], "Zhang");
    ASSERT_EQ(zhang.client.ask(601, "[0, 1001, false, true]")[0], 0);
    const Json::Value records = zhang.client.ask(603, "[0, 1001]")[0];
    EXPECT_EQ(records["bd"]["nn"], "Zhang") << "nobody was weaker";
    EXPECT_EQ(records["nd"]["ndl"][4]["nn"], "Zhang");
    ASSERT_EQ(zhang.client.get(zhang.server.url("/reports/story_ranking/01001bd")), 200);
    EXPECT_EQ(zhang.client.json()["aad"]["nam"], "Zhang");
    EXPECT_FALSE(zhang.client.json().isMember("jg")) << "whoever watches it wins nothing";

    World later({.seed = 3}); // after a new start his report is gone
    later.document = zhang.server.document();
    const Json::Value report = parseJson(findRecord(later, "01001bd"));
    EXPECT_EQ(report["aad"]["nam"], "Zhang");
    EXPECT_EQ(report["dl"], countSoldiers(report["dad"]));
}

TEST(PracticeCampaign, PaysForAMapOnce) {
    PracticeLord zhang;
    const std::string id = zhang.state()["playerInfo"]["pi"].asString(), claim = "[" + id + ", 1]";
    const std::string beaten = R"({"playerInfo": {"gl": 5, "ww": 0},
                                   "campaign": [{"mid": 1, "dai": [{"id": 2028, "sl": 3}, {"id": 2029, "sl": 1}]}]})";
    zhang.play({
        {"", 2506, claim, "[-1]"},
        {beaten, 2506, "[7, 1]", "[-1]"}, // not his own
        {"", 2506, "[" + id + ", 2]", "[-1]"},
        {"", 2506, "[" + id + ", -1]", "[-1]"},
        {"", 2506, "[" + id + ", 99]", "[-1]"},
        {"", 2506, claim, "[0, 1]", "10400", R"([{"gl": 35, "ww": 260}])"},
        {"", 2506, claim, "[-1]"},
    });
}

TEST(PracticeCampaign, PaysForTheFirstMapUnasked) {
    PracticeLord zhang;
    zhang.edit([](Json::Value& player) {
        player["general"]["agl"][0]["glv"] = 150;
        player["science"]["scl"][0] = 50;
        player["playerInfo"]["sn"] = 9000;
        player["campaign"] = parseJson(R"([{"mid": 0, "dai": [{"id": 1019, "sl": 5}]}])");
    });
    const int gold = zhang.state()["playerInfo"]["gl"].asInt();
    for (int time = 0; time < 2; ++time) {
        zhang.client.pushed.clear();
        ASSERT_EQ(zhang.client.ask(601, "[0, 1020, false, true]")[0], 0);
        ASSERT_TRUE(zhang.client.hears(10701));
        EXPECT_EQ(zhang.client.pushed["12506"], time ? Json::Value() : parseJson("[0, 0]"));
        EXPECT_EQ(zhang.state()["playerInfo"]["gl"], gold + 20);
    }
    const Json::Value offered = zhang.state()["general"]["crl"];
    EXPECT_EQ(offered[offered.size() - 1], 49) << "the beaten commander himself";
}
