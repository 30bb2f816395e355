// Daily tasks and the chests of activeness on the practice server.
#include "practice/deeds.h"
#include "practice/messages.h"
#include "rules/ActivenessRules.h"
#include "rules/DailyQuestRules.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <set>

using namespace practice;

namespace {

// At level 45, with tasks of his choice and 20 gold.
std::string with(const std::string& tasks, int vipGold = 0) {
    // Sets jg to 0 and gl to 20 each time, so the amounts in the answers can be read as gain and
    // cost: gl 10 after a change of tasks means that it cost 10.
    return R"({"playerInfo": {"jg": 0, "gl": 20, "rg": )" + std::to_string(vipGold) +
           R"(}, "castle": {"bl": [{"rid": 0, "lv": 45}]}, "dailyQuest": )" + tasks + "}";
}

void pass(PracticeLord& lord, int seconds) {
    lord.server.jump(seconds);
    lord.client.ask(messages.guards); // nobody tells this one unasked
}

} // namespace

TEST(PracticeDaily, leadATaskToItsReward) {
    // Task 0 is complete with ft 5 of lv 5, and task 1 lacks one with 9 of 10, so the first can be
    // claimed and the second cannot.
    constexpr char kList[] = R"("cl": [{"tp": 8, "lv": 5, "ft": 5}, {"tp": 0, "lv": 10, "ft": 9}])";
    const auto tasks = [&](int accepted, int done) {
        return "{\"ai\": " + std::to_string(accepted) + ", \"cn\": " + std::to_string(done) + ", " + kList +
               "}";
    };
    // Tasks can be changed with 500 but not with 100, and finished at once with 2000 but not with
    // 1000.
    constexpr int kVip2 = 500, kVip3 = 1000, kVip4 = 2000;
    PracticeLord zhang;
    // A row with tasks sets the stage anew, and a row with an empty first string goes on from the
    // row before. So the order counts: the second claim of task 0 is refused because the first has
    // succeeded.
    zhang.play({
        {with("{}"), messages.hour, "[]", "[{}]"}, // now he is offered some, and these take their place
        {with(tasks(-1, 0)), messages.acceptDailyQuest, "[1]", Done, messages.dailyQuests, R"([{"ai": 1}])"},
        {"", messages.acceptDailyQuest, "[0]", Illegal},      // one at a time
        {"", messages.claimDailyQuest, "[1]", Claim::NotYet}, // there is more to do
        {"", messages.claimDailyQuest, "[0]", Illegal},       // nor another one
        {"", messages.giveUpDailyQuest, "[1]", Done, messages.dailyQuests,
         R"([{"ai": -1, "cl": [{}, {"ft": 0}]}])"},
        {"", messages.giveUpDailyQuest, "[1]", Illegal},
        {with(tasks(-1, 6)), messages.acceptDailyQuest, "[1]",
         AcceptDailyQuest::NoneLeft}, // enough for today
        {with(tasks(-1, 0)), messages.acceptDailyQuest, "[2]", Illegal},
        {"", messages.acceptDailyQuest, "[-1]", Illegal},
        {with(tasks(0, 5)), messages.claimDailyQuest, "[0]", Done, messages.player, R"([{"jg": 1500}])"},
        {"", messages.claimDailyQuest, "[0]", Illegal}, // once
        {with(tasks(1, 2), kVip3), messages.finishDailyQuest, "[1]", Illegal},
        {with(tasks(1, 2), kVip4), messages.finishDailyQuest, "[1]", Done, messages.player,
         R"([{"jg": 1200, "gl": 10}])"},
        {with(tasks(-1, 2), 100), messages.changeDailyQuests, "[]", Illegal},
        {with(tasks(0, 2), kVip2), messages.changeDailyQuests, "[]", Illegal},
        {with(tasks(-1, 6), kVip2), messages.changeDailyQuests, "[]", Illegal},
        {with(tasks(-1, 2), kVip2), messages.changeDailyQuests, "[]", Done, messages.player,
         R"([{"gl": 10}])"},
        {R"({"playerInfo": {"gl": 9}})", messages.changeDailyQuests, "[]", Pay::NoGold},
    });
    // The last row was refused for want of gold, so these are the tasks of the change before it:
    // four, where the table had put two.
    const Json::Value shown = zhang.state()["dailyQuest"];
    EXPECT_EQ(shown["cl"].size(), 4u);
    EXPECT_EQ(shown["hl"], 10);
    EXPECT_EQ(shown["cl"][0]["lv"], 10);

    zhang.play({{with(tasks(1, 2)), messages.claimDailyQuest, "[1]", Claim::NotYet}});
    // Brings task 1 from 9 to 10. The next case merges nothing in, because tasks(1, 2) would set
    // it back to 9.
    zhang.client.ask(messages.levy); // the tenth levy
    zhang.play(
        {{"", messages.claimDailyQuest, "[1]", Done, messages.dailyQuests, R"([{"ai": -1, "cn": 3}])"}});
}

TEST(PracticeDaily, offerWhatOneCanDoAndBeginAnew) {
    PracticeLord zhang;
    EXPECT_TRUE(zhang.client.ask(messages.dailyQuests)[0]["cl"].empty()); // below level 40
    // The first case lifts him to level 45, where tasks are offered. The second sets hl to 7, so
    // that its fall to 0 can be seen below.
    zhang.play(
        {{with("{}"), messages.hour, "[]", "[{}]"}, {with(R"({"hl": 7})"), messages.hour, "[]", "[{}]"}});
    std::set<int> kinds;
    int weeks = 0;
    for (int day = 0; day < 28; ++day) {
        pass(zhang, 86400);
        const Json::Value tasks = zhang.state()["dailyQuest"], &list = tasks["cl"];
        ASSERT_EQ(list.size(), 4u);
        EXPECT_EQ(tasks["cn"], 0);
        std::set<int> here;
        for (const Json::Value& task : list) {
            here.insert(task["tp"].asInt());
            EXPECT_GE(task["lv"].asInt(), 1);
            // Only while nothing is accepted: the task written in on day 10 has level 9, whatever
            // hl allows.
            if (tasks["ai"].asInt() < 0) {
                EXPECT_LE(task["lv"].asInt(), daily::getMostStars(tasks["hl"].asInt()));
            }
        }
        EXPECT_EQ(here.size(), 4u) << day << writeJson(tasks);
        // merge moves kinds out of here, so its size must be checked before.
        kinds.merge(here);
        if (tasks["hl"] == 0) {
            ++weeks;
            // That is on days 2, 9, 16 and 23, four times in all. Afterwards hl is put back to 7,
            // so that the next fall to 0 can be seen.
            EXPECT_EQ(day % 7, 2); // the first one is a Saturday
            zhang.edit([](Json::Value& player) { player["dailyQuest"]["hl"] = 7; });
        }
        if (day == 10) { // what he has accepted stays his, with all that he has done for it
            zhang.edit([](Json::Value& player) {
                player["dailyQuest"]["ai"] = 2;
                player["dailyQuest"]["cl"][2] = json::parse(R"({"tp": 5, "lv": 9, "ft": 4})");
            });
        }
        // The tasks of day 10 were read before the edit, so the kept one shows from day 11 on. Its
        // members are written in alphabetical order.
        if (day > 10) {
            EXPECT_EQ(writeJson(list[2]), R"({"ft":4,"lv":9,"tp":5})");
        }
    }
    EXPECT_EQ(weeks, 4);
    EXPECT_FALSE(kinds.contains(daily::TakeMine)); // his office holds none
    EXPECT_GE(kinds.size(), 6u);
}

TEST(PracticeDaily, countWhatTheAcceptedTaskAsksFor) {
    constexpr struct {
        int kind;
        Deed deed;
    } kCases[] = {
        {daily::Levy, Deed::Levy},           {daily::Levy, Deed::ForcedLevy},
        {daily::TradeFood, Deed::TradeFood}, {daily::Strengthen, Deed::Strengthen},
        {daily::Wash, Deed::Wash},           {daily::SpendGold, Deed::SpendGold},
        {daily::TakeFarm, Deed::TakeFarm},   {daily::Campaign, Deed::CampaignVictory},
        {daily::TakeMine, Deed::TakeMine},   {daily::AttackLord, Deed::AttackLord},
    };
    World world(still());
    world.document["players"]["1001"] = newPlayer(world, 1001, "Zhang");
    Player zhang(world, 1001);
    Json::Value& tasks = zhang.state["dailyQuest"];
    // The accepted task 1 must go from 0 to 1 and stop at its level, 2, after three deeds. Task 0
    // beside it stays at 0, even in the rows for levies, where both are of the same kind.
    for (const auto& [kind, deed] : kCases) {
        merge(tasks, json::parse(R"({"ai": 1, "cl": [{"tp": 0, "lv": 2, "ft": 0}, {"lv": 2, "ft": 0}]})"));
        tasks["cl"][1]["tp"] = kind;
        // Belongs to none of the kinds above, so it must count nothing.
        did(zhang, Deed::Invest);
        EXPECT_EQ(tasks["cl"][1]["ft"], 0);
        did(zhang, deed);
        EXPECT_EQ(tasks["cl"][1]["ft"], 1) << kind;
        did(zhang, deed);
        did(zhang, deed);
        EXPECT_EQ(tasks["cl"][1]["ft"], 2) << kind;
        EXPECT_EQ(tasks["cl"][0]["ft"], 0);
    }
    merge(tasks, json::parse(R"({"ai": 0, "cl": [{"tp": 4, "lv": 2, "ft": 0}]})"));
    EXPECT_TRUE(zhang.pay(kGold, 0)); // what is free
    EXPECT_EQ(tasks["cl"][0]["ft"], 0);
    zhang.gain(kGold, 50);
    // Counts as one payment and not as 50 gold, or ft would have gone up to 2.
    EXPECT_TRUE(zhang.pay(kGold, 50));
    EXPECT_EQ(tasks["cl"][0]["ft"], 1);
}

TEST(PracticeActiveness, opensItsChestsOnceADay) {
    PracticeLord zhang;
    // Only five levies count, so 9 levies make 20 points, 38 with 6 battles and 41 with 7.
    const auto done = [](int levies, int battles, int chests) { // 4 and 3 points each
        return R"({"castle": {"bl": [{"rid": 0, "lv": 10}]}, "playerInfo": {"jg": 0, "jl": 0}, "deeds": {"today": [)" +
               std::to_string(levies) + ", 0, " + std::to_string(battles) + "]}, \"activeness\": {\"rw\": [" +
               std::to_string(chests) + ", 0, 0, 0, 0, 0]}}";
    };
    zhang.play({
        {done(4, 1, 0), messages.openDayChest, "[0]", OpenDayChest::NotYet}, // 19 points
        {done(9, 0, 0), messages.openDayChest, "[0]", R"([0, "jg", 100])", messages.activeness,
         R"([0, {"rw": [1, 0, 0, 0, 0, 0]}])"},
        {"", messages.openDayChest, "[0]", OpenDayChest::Had},
        {done(9, 6, 0), messages.openDayChest, "[1]", OpenDayChest::NotYet}, // the sixth levy counts no more
        {done(9, 7, 0), messages.openDayChest, "[1]", R"([0, "jl", 5])"},
        {"", messages.openDayChest, "[6]", Illegal},
        {"", messages.openDayChest, "[-1]", Illegal},
    });
    EXPECT_EQ(zhang.client.ask(messages.activeness)[1]["ms"][0], 5);
    pass(zhang, 86400);
    // The later rows wrote a 0 for the first chest again, though it had been opened, so its
    // content comes by mail the next day.
    EXPECT_EQ(zhang.countMails("You receive 100 merit."), 1) << "the first one was still closed";
    const Json::Value tomorrow = zhang.state()["activeness"];
    EXPECT_EQ(writeJson(tomorrow["rw"]), "[0,0,0,0,0,0]");
    EXPECT_EQ(tomorrow["ms"][0], 0);
}

// Whoever sees the chests can open them all, without a legion.
TEST(PracticeActiveness, isEnoughAtEveryLevel) {
    World world(still());
    const Json::Value &tasks = world.table("active"), &chests = world.table("activeReward");
    ASSERT_EQ(chests.size(), Json::ArrayIndex(activeness::kChests));
    for (const int level : {1, 5, 11, 15, 21, 34, 40, 150}) {
        int most = 0;
        for (const Json::Value& task : tasks) {
            // Null for a name that is no deed, so the assertion must come before the pointer is
            // followed.
            const Deed* const deed = findDeed(task["deed"].asString());
            ASSERT_TRUE(deed) << task["condition"].asString();
            const bool isForLegions = *deed == Deed::Donate || *deed == Deed::FightBesideLegion;
            if (task["requireLevel"] <= level && !isForLegions) most += task["totalActive"].asInt();
        }
        // The last chest may not ask for more points than the tasks open at this level can bring
        // without a legion.
        EXPECT_GE(most, chests[activeness::kChests - 1]["requireActive"].asInt()) << level;
        const auto silver = activeness::getContents(3, "sl", chests[3]["rewardValue"], level, 1);
        // At level 45 this doubles the levy, and at 150 it makes it about 4.3 times as much.
        const double levy = double(world.levyAt(level)) * (1 + level / 45.0); // houses make it richer
        EXPECT_GT(double(silver.amount) / levy, level > 100 ? 0.9 : 2.5) << level;
        EXPECT_LT(double(silver.amount) / levy, 4) << level;
    }
}

TEST(PracticeActiveness, reckonsWhatAChestHolds) {
    // Silver for [10, 3, 500] fits level * level / 10, cut to a whole number, times 3, plus 500:
    // at level 30 it is 90 * 3 + 500 = 770, at level 7 it is 4 * 3 + 500 = 512. A divisor of 0
    // gives 0. Merit grows with level and rate, as in 20 * 10 * 1.5 = 300, but must stop at
    // 2000000000 where the product would leave the range of int. A rate of 0.99 turns 1 gold into
    // 0.
    const struct {
        int chest;
        const char *kind, *value;
        int level;
        double rate;
        const char* good;
        int amount;
    } kCases[] = {
        {3, "sl", "[10, 3, 500]", 30, 1, "sl", 770},
        {3, "gl", "[10, 3, 500]", 7, 1, "sl", 512},
        {3, "sl", "[0, 3, 500]", 30, 1, "sl", 0},
        {0, "jg", "20", 10, 1.5, "jg", 300},
        {5, "gl", "1", 50, 0.99, "gl", 0},
        {1, "jl", "3", 50, 1, "jl", 3},
        {2, "ww", "2", 50, 1, "ww", 100},
        {2, "fd", "2", 50, 1, "", 0},
        {0, "jg", "2000000000", 150, 1, "jg", 2000000000},
    };
    for (const auto& c : kCases) {
        const auto [good, amount] =
            activeness::getContents(c.chest, c.kind, json::parse(c.value), c.level, c.rate);
        EXPECT_EQ(good, c.good);
        EXPECT_EQ(amount, c.amount) << c.kind << c.value;
    }
}
