// The practice server's lottery: who may draw, how often, and what a draw is worth.
#include "practice/gifts.h"
#include "practice/messages.h"
#include "rules/LotteryRules.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace practice;

namespace {

// At such a castle, with what the first levies by force of a day cost, a good battle of the campaign brings
// and a tenth of a military order's price.
double goldFor(Player& p, const Json::Value& prize, int level) {
    constexpr double kForcedLevy = 6, kOrder = 4;
    const double merit = 8 + 3.2 * level + 0.12 * level * level, prestige = level < 40 ? 10 : 30;
    const std::string item = "eq_" + prize["EquID1"].asString();
    return prize["Gold"].asInt() + prize["Silver"].asInt() * kForcedLevy / double(p.world.levyAt(level)) +
           prize["Jungong"].asInt() * kOrder / merit + prize["Weiwang"].asInt() / prestige +
           prize["Junling"].asInt() * kOrder +
           (prize["EquID1"].asInt() ? p.table(item)["buyPrice"].asInt() : 0);
}

int countOf(const Json::Value& player, int item) { // goods or gear
    const Json::Value& gear = player["equip"]["el"];
    return player["goods"][std::to_string(item)].asInt() +
           int(std::count_if(gear.begin(), gear.end(),
                             [&](const Json::Value& own) { return own["rid"] == item; }));
}

} // namespace

TEST(PracticeLottery, AnswersByItsRules) {
    PracticeLord lord;
    lord.play({
        {R"({"castle": {"bl": [{"rid": 0, "lv": 20}]}})", messages.drawLottery, "[]",
         DrawLottery::LevelTooLow},
        {R"({"castle": {"bl": [{"rid": 0, "lv": 21}]}, "playerInfo": {"gl": 15}})", messages.lottery, "[]",
         "[1, 10]"},
        {"", messages.buyDraws, "[2]", BuyDraws::NoGold},
        {"", messages.buyDraws, "[0]", Illegal},
        {"", messages.buyDraws, "[1]", Done, messages.player, R"([{"gl": 5}])"},
        {"", messages.lottery, "[]", "[2, 9]"},
        {"", messages.buyDraws, "[10]", {BuyDraws::TooMany, 9}},
        {R"({"lottery": {"drawn": 1, "paid": 0}})", messages.drawLottery, "[]", DrawLottery::NoneLeft},
        {R"({"playerInfo": {"gl": 1000}})", messages.buyDraws, "[9]", Done},
        {"", messages.buyDraws, "[1]", BuyDraws::NoneLeft},
        {R"({"playerInfo": {"rg": 1000}})", messages.lottery, "[]", "[10, 15]"}, // VIP 3
    });

    // A new day brings its free draws; what has been paid for is kept. Clients hear of it.
    lord.server.jump(24 * 3600);
    EXPECT_TRUE(lord.client.hears(messages.drawsLeft));
    EXPECT_EQ(lord.client.pushed[messages.drawsLeft], json::parse("[11]"));
    EXPECT_EQ(lord.client.ask(messages.lottery), json::parse("[11, 25]"));
}

// The answer names what has been paid, and one draw is gone.
TEST(PracticeLottery, PaysWhatItShows) {
    PracticeLord lord;
    lord.edit([](Json::Value& p) {
        merge(p, json::parse(
                     R"({"castle": {"bl": [{"rid": 0, "lv": 21}]}, "lottery": {"drawn": 1, "paid": 40}})"));
    });
    const Json::Value outcomes = World({}).table("lottery");
    for (int left = 39; left >= 0; --left) {
        const Json::Value before = lord.state(), answer = lord.client.ask(messages.drawLottery),
                          after = lord.state();
        ASSERT_EQ(answer[0], 0);
        const Json::Value& prize = outcomes[answer[1].asInt() - 1];
        for (const auto& [good, column] : {std::pair{"gl", "Gold"}, {"sl", "Silver"}, {"jl", "Junling"}})
            EXPECT_EQ(after["playerInfo"][good].asInt(),
                      before["playerInfo"][good].asInt() + prize[column].asInt());
        const int item = prize["EquID1"].asInt();
        EXPECT_EQ(countOf(after, item), countOf(before, item) + (item > 0));
        EXPECT_EQ(lord.client.ask(messages.lottery)[0], left);
    }
}

// Everybody hears of three equal pictures, but not before the reels have stopped.
TEST(PracticeLottery, TellsOfTheFinestPrizes) {
    constexpr int kPictures = 8; // the first outcomes
    PracticeLord lord;
    lord.edit([](Json::Value& p) {
        merge(p, json::parse(R"({"castle": {"bl": [{"rid": 0, "lv": 21}]}, "lottery": {"paid": 1000}})"));
    });
    int outcome = 0;
    lord.client.listener = [&](ReplyId message, const Json::Value& msg) {
        if (message != messages.speak || msg[1] != Talk::LotteryWon) return;
        EXPECT_EQ(writeJson(msg), "[10005,31,\"Zhang\"," + std::to_string(outcome) + "]");
        outcome = 0;
    };
    for (int i = 0; i < 1000 && (outcome < 1 || outcome > kPictures); ++i)
        outcome = lord.client.ask(messages.drawLottery)[1].asInt();
    lord.client.ask(messages.hour);
    EXPECT_NE(outcome, 0);
    lord.server.jump(lottery::kLongestSpin + 1); // his own arrival is the news of this second
    while (outcome && lord.client.hears(messages.speak)) {
    }
    EXPECT_EQ(outcome, 0);
}

// Two paid draws of five win, and on average one is worth a little less than it costs.
TEST(PracticeLottery, PaysNearlyWhatItTakes) {
    constexpr int kDraws = 10000;
    World world({.seed = 5});
    world.document["players"]["1"] = newPlayer(world, 1, "Zhang");
    Player player(world, 1);
    std::map<int, int> drawn;
    for (int i = 0; i < kDraws; ++i) ++drawn[drawLottery(player, false)["ID"].asInt()];
    for (int i = 0; i < 100; ++i)
        EXPECT_GT(goldFor(player, drawLottery(player, true), 21), 0) << "a free one";

    double all = 0, won = 0, gold21 = 0, gold60 = 0;
    for (const Json::Value& row : world.table("lottery")) all += row["Odds"].asInt();
    for (const Json::Value& row : world.table("lottery")) {
        const double odds = row["Odds"].asInt() / all;
        won += goldFor(player, row, 21) > 0 ? odds : 0;
        gold21 += odds * goldFor(player, row, 21);
        gold60 += odds * goldFor(player, row, 60);
        EXPECT_NEAR(drawn[row["ID"].asInt()], odds * kDraws, 5 * std::sqrt(odds * kDraws))
            << row["ID"].asInt();
    }
    EXPECT_NEAR(won, 0.4, 0.01);
    EXPECT_NEAR(gold21, 0.93 * lottery::kPrice, 0.7);
    EXPECT_NEAR(gold60, 0.75 * lottery::kPrice, 1);
}

// What the player reads about two and three pictures is what they pay, whatever stands between them.
TEST(PracticeLottery, KeepsItsPromises) {
    World world({});
    for (const Json::Value& row : world.table("lottery")) {
        int counts[9] = {};
        for (const char* const slot : {"Slot1", "Slot2", "Slot3"}) ++counts[row[slot].asInt()];
        const int* const most = std::max_element(counts, counts + 9);
        Json::Value promised;
        for (const Json::Value& rule : world.table("lotteryreward")) {
            if (rule["ID"] == int(most - counts) && rule["Num"] == *most) promised = rule;
        }
        EXPECT_EQ(promised.isNull(), *most == 1) << row["ID"].asInt();
        for (const char* const good : {"Gold", "Silver", "Jungong", "Weiwang", "Junling"})
            EXPECT_EQ(row[good].asInt(), promised[good].asInt()) << row["ID"].asInt();
        EXPECT_EQ(row["EquID1"].asInt(), promised["EquID"].asInt()) << row["ID"].asInt();
    }
}
