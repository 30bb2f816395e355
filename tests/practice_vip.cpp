// VIP levels on the practice server: their bags, and who hears of them.
#include "practice/messages.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

// Checks what a VIP level brings: its bag, the notice that one is waiting, the news to other
// players and cheaper levies. The level follows from playerInfo.rg, which the tests write
// directly: 99 gives none, 100 the first and 500 the second. The tables run in order on one
// player, so later rows build on what earlier ones claimed.
TEST(PracticeVip, EachLevelReachedHasItsBagOnce) {
    PracticeLord zhang;
    const std::string none =
        R"(["false","false","false","false","false","false","false","false","false","false"])";
    const std::string two =
        R"(["true","true","false","false","false","false","false","false","false","false"])";
    // The flags tell which bags wait, not which levels are reached: after both claims they are all
    // false again. A full store refuses the bag without using it up, since the same claim succeeds
    // once there is room. Bag 1 adds 50 gold and 17300 silver to what bag 2 gave, hence 150 and
    // 63300.
    zhang.play({
        {R"({"playerInfo": {"rg": 99}})", messages.vipBags, "[]", "[0, " + none + "]"},
        {"", messages.claimVipBag, "[1, false]", Illegal},
        {R"({"playerInfo": {"rg": 500, "gl": 0, "sl": 0}})", messages.vipBags, "[]", "[0, " + two + "]"},
        {fullStore(), messages.claimVipBag, "[2, false]", Stow::NoRoom},
        {R"({"equip": {"el": []}})", messages.claimVipBag, "[2, false]", "[0, 2]", messages.player,
         R"([{"gl": 100, "sl": 46000}])"},
        {"", messages.claimVipBag, "[2, false]", Illegal},
        {"", messages.claimVipBag, "[1, true]", "[0, 1]", messages.player, R"([{"gl": 150, "sl": 63300}])"},
        {"", messages.claimVipBag, "[0, false]", Illegal},
        {"", messages.claimVipBag, "[3, false]", Illegal},
        {"", messages.claimVipBag, "[2147483647, false]", Illegal},
        {"", messages.claimVipBag, "[1]", Illegal},
        {"", messages.vipBags, "[]", "[0, " + none + "]"},
    });
    EXPECT_EQ(zhang.state()["equip"]["el"].size(), 2u);
}

TEST(PracticeVip, ABagWaitsForWhoWasAway) {
    Server server(still());
    PracticeClient client(server);
    const Json::Value account = client.play("Zhang");
    const auto hears = [&] { // when he comes into his castle
        client.enter(account);
        // Without this a notice from an earlier visit would still be there and count as a new one.
        client.pushed = {};
        client.ask(messages.findRole);
        client.ask(messages.target, "[]");
        client.ask(messages.hour); // what the last answer has brought along comes before this one
        return !client.pushed[messages.vipBagWaits].isNull();
    };
    EXPECT_FALSE(hears());
    // He must be away when rg changes, so that the notice can come only from his return.
    client.leave();
    server.edit([](Json::Value& document) { only(document)["playerInfo"]["rg"] = 100; });
    EXPECT_TRUE(hears());
    EXPECT_TRUE(hears()) << "it still waits";
    // Once the bag is claimed, coming back brings no notice.
    client.ask(messages.claimVipBag, "[1, false]");
    EXPECT_FALSE(hears());
    server.edit([](Json::Value& document) { only(document)["playerInfo"]["rg"] = 500; });
    EXPECT_TRUE(client.hears(messages.vipBagWaits)) << "at once, since he is there";
}

TEST(PracticeVip, EverybodyHearsOfABagWhenHeWants) {
    Server server(still());
    PracticeClient zhang(server), guan(server);
    // The edit below takes Zhang to be player 1001, so he comes before Guan.
    zhang.play("Zhang");
    guan.play("Guan");
    server.edit([](Json::Value& document) { document["players"]["1001"]["playerInfo"]["rg"] = 500; });
    std::string heard;
    guan.listener = [&](ReplyId message, const Json::Value& line) {
        if (message == messages.speak && line[1] == 26) heard += writeJson(line);
    };
    // The second argument says whether others shall hear of it. The silent claim goes first: if it
    // were announced by mistake, its line would reach Guan before the other and the comparison
    // would fail.
    zhang.ask(messages.claimVipBag, "[2, false]");
    zhang.ask(messages.claimVipBag, "[1, true]");
    server.jump(60);
    // Other messages may come first, so this reads on until the listener has caught a line or
    // nothing more arrives.
    while (heard.empty() && guan.hears(messages.speak)) {
    }
    EXPECT_EQ(heard, R"([10005,26,"Zhang",1])");
}

TEST(PracticeVip, LeviesByForceStayCheapLonger) {
    PracticeLord zhang;
    // Without a level the first levy can be had for 2 gold but not the second. At level 2 the
    // third still can, and the fourth costs exactly 4, since 3 is too little.
    const struct {
        int boughtGold, levied, gold, status;
    } kCases[] = {{0, 0, 2, 0},   {0, 1, 2, 1},   {500, 2, 2, 0},
                  {500, 3, 3, 1}, {500, 3, 4, 0}, {200000, 10, 2, 0}};
    for (const auto& c : kCases) {
        // Everything a case depends on is set anew, so the levies of one case don't raise the
        // price in the next.
        zhang.edit([&](Json::Value& player) {
            player["playerInfo"]["rg"] = c.boughtGold;
            player["playerInfo"]["gl"] = c.gold;
            player["playerInfo"]["sl"] = 0;
            player["forcedLevies"] = c.levied;
        });
        EXPECT_EQ(zhang.client.ask(messages.forceLevy)[0], c.status) << c.boughtGold << " " << c.levied;
    }
}
