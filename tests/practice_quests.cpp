// Main targets and main quests on the practice server: when they appear, what fulfils them, and that each
// pays once.
#include "practice/beginnings.h"
#include "practice/deeds.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

// Follows main targets and main quests from their appearance to their reward. The tests with a
// PracticeLord set his state by edit(), claim by request and compare what he owns before and
// after; the others put a Player into a World and call judgeQuests() themselves, which marks what
// is fulfilled. Rows of the tables are looked up with row(), which returns a reference into the
// array it was given, or a shared null if the id is missing, so the array must outlive the result.
const Json::Value& row(const Json::Value& rows, int id) {
    for (const Json::Value& row : rows) {
        if (row["id"] == id) return row;
    }
    return Json::Value::nullSingleton();
}

std::string argument(const Json::Value& id) {
    return "[" + id.asString() + "]";
}

} // namespace

TEST(PracticeQuests, payEachMainTargetOnceAndGoOn) {
    PracticeLord zhang;
    // Opened for its tables alone. The references to rows below point into it, so it must live as
    // long as they do.
    World book{{}};
    const Json::Value& rows = book.table("main_target");
    const Json::Value &first = rows[0], &second = rows[1];
    // Compared as text, so the order of the keys counts too. A target's ts is 0 while it is open,
    // 1 once it can be claimed, and 2 when the last one has been paid.
    EXPECT_EQ(writeJson(zhang.client.ask(messages.target)),
              R"([0,{"id":)" + first["id"].asString() + R"(,"ts":0}])");
    EXPECT_EQ(writeJson(zhang.client.ask(messages.claimTarget, argument(first["id"]))), "[1]"); // not yet

    // Marks the target as fulfilled without his doing anything for it; what fulfils it is tested
    // further down.
    zhang.edit([&](Json::Value& player) { player["mainTarget"]["ts"] = 1; });
    const int silver = zhang.state()["playerInfo"]["sl"].asInt();
    // Only the current target can be claimed, even while that one is ready.
    EXPECT_EQ(zhang.client.ask(messages.claimTarget, argument(second["id"]))[0], Illegal);
    EXPECT_EQ(writeJson(zhang.client.ask(messages.claimTarget, argument(first["id"]))),
              "[0," + first["rewardSilver"].asString() + "]");
    EXPECT_EQ(zhang.client.pushed[messages.target][1]["id"], second["id"]);               // before the answer
    EXPECT_EQ(zhang.client.ask(messages.claimTarget, argument(first["id"]))[0], Illegal); // he taps twice
    // One reward, although he has claimed three times since the silver was noted.
    EXPECT_EQ(zhang.state()["playerInfo"]["sl"], silver + first["rewardSilver"].asInt());

    // The last one ends the chain, and one that is no longer in the table leads to the next.
    const Json::Value& last = rows[rows.size() - 1];
    // There is no next target to move to, so claiming this one must leave ts at 2 instead of
    // changing the id.
    zhang.edit([&](Json::Value& player) {
        player["mainTarget"]["id"] = last["id"];
        player["mainTarget"]["ts"] = 1;
    });
    EXPECT_EQ(zhang.client.ask(messages.claimTarget, argument(last["id"]))[0], Done);
    EXPECT_EQ(zhang.client.ask(messages.target)[1]["ts"], 2);
    EXPECT_EQ(zhang.client.ask(messages.claimTarget, argument(last["id"]))[0], Illegal);
    zhang.edit([](Json::Value& player) { player["mainTarget"] = json::parse(R"({"id": 7, "ts": 0})"); });
    EXPECT_EQ(zhang.client.ask(messages.target)[1]["id"], first["id"]);
}

TEST(PracticeQuests, payEachQuestOnceAndShowTheNextOfItsLine) {
    PracticeLord zhang;
    World book{{}};
    const Json::Value& rows = book.table("mainQuest");
    // Looks for a quest that waits for another. That other one is claimed below, and this one must
    // stay hidden until then.
    const auto next =
        std::ranges::find_if(rows, [](const Json::Value& row) { return row["precondition"] != 0; });
    // The & belongs to quest alone; id and nextId are copies.
    const Json::Value &quest = row(rows, (*next)["precondition"].asInt()), id = quest["id"],
                      nextId = (*next)["id"];
    // The result is deduced as a value, so the row is copied while the server's answer still
    // exists. A reference would point into an answer that is gone.
    const auto shown = [&](const Json::Value& which) {
        return row(zhang.client.ask(messages.quests)[0]["al"], which.asInt());
    };

    // Puts the quest into his list as fulfilled, though his state need not meet its condition. The
    // server must keep ic at 1 when it judges him again, or he would lose a reward he had earned.
    zhang.edit([&](Json::Value& player) { // he has reached it, and lost it again
        Json::Value done;
        done["id"] = id;
        done["ic"] = 1;
        player["mainQuest"]["al"].append(done);
    });
    ASSERT_EQ(shown(id)["ic"], 1);
    EXPECT_TRUE(shown(nextId).isNull());
    EXPECT_EQ(zhang.client.ask(messages.claimQuest, argument(nextId))[0], Claim::NotYet);
    const Json::Value before = zhang.state()["playerInfo"];
    EXPECT_EQ(writeJson(zhang.client.ask(messages.claimQuest, argument(id))), "[0," + id.asString() + "]");
    EXPECT_NE(zhang.client.ask(messages.claimQuest, argument(id))[0], Done); // he taps twice
    const Json::Value after = zhang.state()["playerInfo"];
    // Both claims lie between the two states, so a second payment would show here.
    EXPECT_EQ(after["sl"], before["sl"].asInt() + quest["rewardSilver"].asInt());
    EXPECT_EQ(after["gl"], before["gl"].asInt() + quest["rewardGlod"].asInt());
    EXPECT_TRUE(shown(id).isNull());

    // It never comes back, not in a saved game either.
    zhang.client.leave();
    zhang.server.jump(86400);
    zhang.client.enter(zhang.account);
    zhang.client.ask(messages.findRole);
    EXPECT_TRUE(shown(id).isNull());
}

// What the tables ask for can be done. A condition that the server doesn't know would never be fulfilled.
TEST(PracticeQuests, areAllFulfilledByAGreatLord) {
    World world{still()};
    world.document["players"]["1001"] = newPlayer(world, 1001, "Zhang");
    Player zhang(world, 1001);
    // Judges first and then collects the ids of the fulfilled quests, so each call sees the
    // changes made since the last one.
    const auto reached = [&] {
        judgeQuests(zhang);
        std::set<int> ids;
        for (const Json::Value& quest : zhang.state["mainQuest"]["al"]) {
            if (quest["ic"] == 1) ids.insert(quest["id"].asInt());
        }
        return ids;
    };
    // A new lord must have nothing fulfilled; otherwise the checks below would prove little.
    EXPECT_TRUE(reached().empty());
    EXPECT_EQ(zhang.state["mainTarget"]["ts"], 0);

    // Buildings that he lacks are added first, then each is looked up again and raised.
    for (const int id : {0, 2, 6, 7, 8, 10, 11, 15, 19}) {
        if (!zhang.findBuilding(id)) zhang.state["castle"]["bl"].append(Json::objectValue)["rid"] = id;
        (*zhang.findBuilding(id))["lv"] = 150;
    }
    for (const auto& [what, amount] :
         {std::pair("lv", 150), {"olv", 50}, {"cid", 101}, {"gs", 17000}, {"legionId", 1}})
        zhang.info[what] = amount;
    zhang.state["bestRank"] = 1;
    for (int id = 100; id < 120; ++id) {
        Json::Value& hero = zhang.state["general"]["agl"].append({});
        hero["rid"] = id;
        hero["glv"] = 150;
    }
    zhang.state["science"]["scl"][0] = 150;
    zhang.state["equip"]["el"][0]["lv"] = 150;
    // Runs through the deeds by number up to SpendGold. One placed after it in the enum would not
    // be done here, and a quest that asks for it would fail below.
    for (int deed = 0; deed <= int(Deed::SpendGold); ++deed) did(zhang, Deed(deed), 10000);
    // Beats every army on the maps wm_0, wm_1 and so on, up to the first number without a table.
    for (int map = 0; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        Json::Value& beaten = zhang.state["campaign"].append({});
        for (const Json::Value& army : world.table("wm_" + std::to_string(map))["armyDatas"])
            beaten["dai"].append(Json::objectValue)["id"] = army["id"];
    }

    // A lord has one target at a time, so each is made the current one, unfulfilled, and judged by
    // itself.
    for (const Json::Value& target : world.table("main_target")) {
        zhang.state["mainTarget"] = json::parse(R"({"id": )" + target["id"].asString() + R"(, "ts": 0})");
        judgeQuests(zhang);
        EXPECT_EQ(zhang.state["mainTarget"]["ts"], 1) << writeJson(target);
    }
    for (const Json::Value& quest : world.table("mainQuest")) {
        EXPECT_TRUE(reached().contains(quest["id"].asInt())) << writeJson(quest);
        // Counts the quest as paid, which lets those that wait for it appear at the next judging.
        // This is done even if the check failed, so that one unknown condition doesn't hide the
        // rest of its line. In the table a quest therefore has to come after its precondition.
        zhang.state["drawnQuests"].append(quest["id"]);
    }
}

TEST(PracticeQuests, aScienceThatTheHallHasDrilledIsNotStudied) {
    World world{still()};
    world.document["players"]["1001"] = newPlayer(world, 1001, "Zhang");
    Player zhang(world, 1001);
    zhang.info.step = 2000;
    (*zhang.findBuilding(buildings::Hall))["lv"] = zhang.info["lv"] = 12;
    // The drill must come before the judging, as the question is whether the levels it gives are
    // mistaken for studied ones.
    drillFormations(zhang);
    judgeQuests(zhang);
    int asked = 0;
    for (const Json::Value& quest : zhang.state["mainQuest"]["al"]) {
        const Json::Value& about = row(world.table("mainQuest"), quest["id"].asInt());
        if (!about["condition1"].asString().starts_with("science")) continue;
        EXPECT_EQ(quest["ic"], 0) << about["explain"].asString();
        ++asked;
    }
    // Without this the test would also pass if no quest about a science were in his list.
    EXPECT_GT(asked, 0);
}

// Each deed counts where it is done, and only when it succeeds.
TEST(PracticeQuests, countDeeds) {
    PracticeLord zhang;
    zhang.edit([](Json::Value& player) {
        merge(player, json::parse(kReady));
        merge(player, json::parse(R"({"playerInfo": {
            "gl": 50000, "sl": 30000, "jg": 90000, "fd": 5000, "sn": 9000, "rg": 500000}})"));
        player["science"]["scl"][0] = 5;
        player["castle"]["bl"].append(json::parse(R"({"rid": 6, "lv": 20})"));
        player["castle"]["bl"].append(json::parse(R"({"rid": 19, "lv": 20})"));
    });
    // Reads the lasting counters, whose place in the array is the number of the deed. A deed
    // beyond the end of the array is missing from the map and reads as 0.
    const auto counts = [&] {
        const Json::Value ever = zhang.state()["deeds"]["ever"];
        std::map<Deed, int> counts;
        for (Json::ArrayIndex i = 0; i < ever.size(); ++i) counts[Deed(i)] = ever[i].asInt();
        return counts;
    };
    const Json::Value state = zhang.state(), &arena = state["arena"], &rival = arena["es"][1];
    // Called while the table of cases is being built, not when a case is sent. The prices and
    // numbers in it are those from before the first request.
    const auto now = [&](const char* part, const char* number) { return zhang.state()[part][number]; };
    World world({});
    const Roll<Lord> lords = world.realm.lords();
    // Takes the first lord of a kingdom with level 5, 6 or 7; the list must contain one, as the
    // result is used unchecked.
    const Lord foe = *std::ranges::find_if(
        lords, [](const Lord& lord) { return lord.kingdom > 0 && lord.level >= 5 && lord.level < 8; });
    // Must come before the table of cases, which reads numbers that may change with time.
    zhang.server.jump(1200); // for the first gift
    const struct {
        RequestId request;
        std::vector<Json::Value> arguments;
        Deed deed;
        // By how much the counter of the deed must rise: 0 for a request that is refused, and 5
        // for an investment of five. The order matters, since the second salary and the second
        // chest are refused because of the first. Other counters are not compared, so a request
        // may move them too.
        int times;
    } kCases[] = {
        {messages.levy, {}, Deed::Levy, 1},
        {messages.forceLevy, {}, Deed::ForcedLevy, 1},
        {messages.conscript, {10}, Deed::Conscript, 1},
        {messages.conscript, {99999999}, Deed::Conscript, 0},
        {messages.conscriptFreely, {}, Deed::Conscript, 1},
        {messages.drawSalary, {}, Deed::DrawSalary, 1},
        {messages.drawSalary, {}, Deed::DrawSalary, 0},
        {messages.attackArmy, {0, 1001, false, false}, Deed::CampaignVictory, 1},
        {messages.strengthen, {1, now("equip", "mv"), true}, Deed::Strengthen, 1},
        {messages.educate, {1, 0}, Deed::Educate, 1},
        {messages.raiseScience, {0}, Deed::RaiseScience, 1},
        {messages.employMerchant, {0}, Deed::Employ, 1},
        {messages.invest, {101, 5}, Deed::Invest, 5},
        {messages.invest, {999, 5}, Deed::Invest, 0},
        {messages.attackCastle, {foe.id, false}, Deed::AttackLord, 1},
        {messages.buyFood, {10, now("foodmarket", "pr")}, Deed::TradeFood, 1},
        {messages.fightInArena, {rival["pid"], rival["er"], arena["cr"]}, Deed::ArenaFight, 1},
        {messages.produce, {1, false, now("workShop", "hid")}, Deed::Produce, 1},
        {messages.sellWares, {now("workShop", "hid"), now("workShop", "pl"), false}, Deed::SellWares, 1},
        {messages.openOnlineChest, {0}, Deed::OnlineGift, 1},
        {messages.openOnlineChest, {0}, Deed::OnlineGift, 0},
        {messages.buyOrder, {}, Deed::SpendGold, 1},
    };
    for (const auto& [request, arguments, deed, times] : kCases) {
        const auto before = counts();
        // Made an array at once, so that a request without arguments sends [] and not null.
        Json::Value list(Json::arrayValue);
        for (const Json::Value& argument : arguments) list.append(argument);
        const Json::Value answer = zhang.client.ask(request, writeJson(list));
        auto expected = before;
        expected[deed] += times;
        EXPECT_EQ(counts()[deed], expected[deed]) << request << writeJson(answer);
    }
    // The counters of the day start afresh when a day has passed and he has asked for something.
    zhang.server.jump(kDay);
    zhang.client.ask(messages.hour);
    Json::Value document = zhang.server.document();
    EXPECT_TRUE(only(document)["deeds"]["today"].empty());
}
