// VIP levels on the practice server: their bags, and who hears of them.
#include "practice/messages.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

TEST(PracticeVip, EachLevelReachedHasItsBagOnce) {
    PracticeLord zhang;
    const std::string none =
        R"(["false","false","false","false","false","false","false","false","false","false"])";
    const std::string two =
        R"(["true","true","false","false","false","false","false","false","false","false"])";
    zhang.play({
        {R"({"playerInfo": {"rg": 99}})", 3200, "[]", "[0, " + none + "]"},
        {"", 3201, "[1, false]", "[-1]"},
        {R"({"playerInfo": {"rg": 500, "gl": 0, "sl": 0}})", 3200, "[]", "[0, " + two + "]"},
        {fullStore(), 3201, "[2, false]", "[1]"},
        {R"({"equip": {"el": []}})", 3201, "[2, false]", "[0, 2]", "10400", R"([{"gl": 100, "sl": 27600}])"},
        {"", 3201, "[2, false]", "[-1]"},
        {"", 3201, "[1, true]", "[0, 1]", "10400", R"([{"gl": 150, "sl": 39600}])"},
        {"", 3201, "[0, false]", "[-1]"},
        {"", 3201, "[3, false]", "[-1]"},
        {"", 3201, "[2147483647, false]", "[-1]"},
        {"", 3201, "[1]", "[-1]"},
        {"", 3200, "[]", "[0, " + none + "]"},
    });
    EXPECT_EQ(zhang.state()["equip"]["el"].size(), 2u);
}

TEST(PracticeVip, ABagWaitsForWhoWasAway) {
    Server server(still());
    PracticeClient client(server);
    const Json::Value account = client.play("Zhang");
    const auto hears = [&] { // when he comes into his castle
        client.enter(account);
        client.pushed = {};
        client.ask(202);
        client.ask(2500, "[]");
        client.ask(1800); // what the last answer has brought along comes before this one
        return !client.pushed["13202"].isNull();
    };
    EXPECT_FALSE(hears());
    client.leave();
    server.edit([](Json::Value& document) { only(document)["playerInfo"]["rg"] = 100; });
    EXPECT_TRUE(hears());
    EXPECT_TRUE(hears()) << "it still waits";
    client.ask(3201, "[1, false]");
    EXPECT_FALSE(hears());
    server.edit([](Json::Value& document) { only(document)["playerInfo"]["rg"] = 500; });
    EXPECT_TRUE(client.hears(13202)) << "at once, since he is there";
}

TEST(PracticeVip, EverybodyHearsOfABagWhenHeWants) {
    Server server(still());
    PracticeClient zhang(server), guan(server);
    zhang.play("Zhang");
    guan.play("Guan");
    server.edit([](Json::Value& document) { document["players"]["1001"]["playerInfo"]["rg"] = 500; });
    std::string heard;
    guan.listener = [&](int message, const Json::Value& line) {
        if (message == 10300 && line[1] == 26) heard += writeJson(line);
    };
    zhang.ask(3201, "[2, false]");
    zhang.ask(3201, "[1, true]");
    server.jump(60);
    while (heard.empty() && guan.hears(10300)) {
    }
    EXPECT_EQ(heard, R"([10005,26,"Zhang",1])");
}

TEST(PracticeVip, LeviesByForceStayCheapLonger) {
    PracticeLord zhang;
    const struct {
        int boughtGold, levied, gold, status;
    } kCases[] = {{0, 0, 2, 0},   {0, 1, 2, 1},   {500, 2, 2, 0},
                  {500, 3, 3, 1}, {500, 3, 4, 0}, {200000, 10, 2, 0}};
    for (const auto& c : kCases) {
        zhang.edit([&](Json::Value& player) {
            player["playerInfo"]["rg"] = c.boughtGold;
            player["playerInfo"]["gl"] = c.gold;
            player["playerInfo"]["sl"] = 0;
            player["tax"]["fi"] = c.levied;
        });
        EXPECT_EQ(zhang.client.ask(1310)[0], c.status) << c.boughtGold << " " << c.levied;
    }
}
