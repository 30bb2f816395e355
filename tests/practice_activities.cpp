// Days of login, recharged gold and gift codes on the practice server. What a document promises is what is
// paid.
#include "practice/gear.h"
#include "practice/goods.h"
#include "practice/messages.h"
#include "rules/ActivityRules.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

// A function with a result can't use ASSERT_EQ, so after a wrong status the test goes on with what
// the client parses.
Json::Value documentOf(PracticeLord& lord, const char* path) {
    EXPECT_EQ(lord.client.get(lord.server.url(path)), 200) << path;
    return lord.client.json();
}

// What a row promises, by the names of the player's record.
std::map<std::string, int> promised(const Json::Value& row) {
    // A key that the row lacks counts 0, so the medals may stand under either spelling. The names
    // must match those of purseOf, or the maps could not be equal.
    return {{"gl", row["Gem"].asInt()},   {"sl", row["Gold"].asInt()},
            {"fd", row["Food"].asInt()},  {"ww", row["Honer"].asInt()},
            {"jl", row["Bugle"].asInt()}, {"jg", row["Medals"].asInt() + row["Meadls"].asInt()}};
}

std::map<std::string, int> purseOf(const PracticeLord& lord) {
    const Json::Value info = lord.state()["playerInfo"];
    std::map<std::string, int> purse;
    for (const char* good : {"gl", "sl", "fd", "ww", "jl", "jg"}) purse[good] = info[good].asInt();
    return purse;
}

// Does something, and tells what it has brought.
std::map<std::string, int> gained(PracticeLord& lord, const std::function<void()>& act) {
    // Goods that didn't change stay in the map with 0, so a comparison with promised also catches
    // a payment that the row doesn't mention.
    const auto before = purseOf(lord);
    act();
    auto after = purseOf(lord);
    for (auto& [good, amount] : after) amount -= before.at(good);
    return after;
}

} // namespace

// One lord lives through more than a week, each step building on the last. The answers hold a
// status, the days counted and a mask of the days paid: 1 after the first claim, 127 after all
// seven.
TEST(PracticeActivities, countDaysOfLoginAndPayEachOnce) {
    PracticeLord zhang;
    const Json::Value days = documentOf(zhang, "/help/LoginReward.json");
    ASSERT_EQ(days.size(), 7u);
    EXPECT_EQ(writeJson(zhang.client.ask(messages.loginDays)), "[0,1,0]");
    const auto claim = [&](int day) {
        return zhang.client.ask(messages.claimLoginDay, "[" + std::to_string(day) + "]")[0];
    };
    // On the first day 2 hasn't come yet, and the others lie outside 1 to 7. This refusal is -1,
    // while a day already paid answers 1.
    for (const int day : {-1, 0, 2, 8, 33}) EXPECT_EQ(claim(day), -1) << day;
    zhang.edit([](Json::Value& player) { player["playerInfo"]["fd"] = 12000; }); // his granary is full
    EXPECT_EQ(gained(zhang, [&] { EXPECT_EQ(claim(1), 0); }), promised(days[0]));
    EXPECT_EQ(gained(zhang, [&] { EXPECT_EQ(claim(1), 1); })["gl"], 0);

    // It is noon. A day begins at five, and whoever plays then hears of it.
    zhang.server.jump(16 * 3600);
    // Sixteen hours after noon it is four in the morning, still the first day. Two hours later it
    // is six, and the new count is pushed to him unasked.
    EXPECT_EQ(writeJson(zhang.client.ask(messages.loginDays)), "[0,1,1]");
    zhang.server.jump(2 * 3600);
    ASSERT_TRUE(zhang.client.hears(messages.loginDays));
    EXPECT_EQ(writeJson(zhang.client.pushed[messages.loginDays]), "[0,2,1]");

    // Days on which he doesn't come are no login days, and there are seven of them.
    zhang.client.leave();
    // Three days pass without him, but his return adds one: 2 becomes 3, not 5.
    zhang.server.jump(3 * 86400);
    zhang.client.enter(zhang.account);
    zhang.client.ask(messages.findRole);
    EXPECT_EQ(writeJson(zhang.client.ask(messages.loginDays)), "[0,3,1]");
    // Six more days would make 9; the count stops at 7.
    for (int day = 4; day <= 9; ++day) {
        zhang.server.jump(86400);
        zhang.client.ask(
            messages.recharges); // never told by itself, so each day has begun when it is answered
    }
    EXPECT_EQ(writeJson(zhang.client.ask(messages.loginDays)), "[0,7,1]");
    for (int day = 2; day <= 7; ++day)
        EXPECT_EQ(gained(zhang, [&] { EXPECT_EQ(claim(day), 0); }), promised(days[day - 1])) << day;
    EXPECT_EQ(writeJson(zhang.client.ask(messages.loginDays)), "[0,7,127]");
}

TEST(PracticeActivities, rewardRechargedGold) {
    PracticeLord zhang;
    const Json::Value tiers = documentOf(zhang, "/help/RechargeReward_1.json");
    EXPECT_EQ(writeJson(zhang.client.ask(messages.recharges)), "[[],[]]");
    // Writes the recharged sum straight into the record, so the purse stays as it was and gained
    // sees just the reward.
    const auto recharge = [&](int gold) {
        zhang.edit([=](Json::Value& player) { player["playerInfo"]["rg"] = gold; });
    };
    const auto items = [&] { return zhang.state()["equip"]["el"].size(); };

    for (Json::ArrayIndex place = 0; place < tiers.size(); ++place) {
        const int price = tiers[place]["Price"].asInt();
        const std::string name = "[" + std::to_string(place) + "]";
        // The price is the lowest sum that will do: for a price of 500, 499 answers NotYet and 500
        // is Done.
        recharge(price - 1);
        EXPECT_EQ(zhang.client.ask(messages.claimRecharge, name)[0], ClaimRecharge::NotYet) << name;
        recharge(price);
        EXPECT_EQ(writeJson(zhang.client.ask(messages.recharges)[1]), "[" + std::to_string(price) + "]");
        const auto before = items();
        EXPECT_EQ(gained(zhang, [&] { EXPECT_EQ(zhang.client.ask(messages.claimRecharge, name)[0], Done); }),
                  promised(tiers[place]));
        // The comparison counts as 0 or 1: a row with an Equip above 0 brings one piece, whatever
        // that number is, and other rows none.
        EXPECT_EQ(items(), before + (tiers[place]["Equip"].asInt() > 0));
        EXPECT_EQ(zhang.client.ask(messages.claimRecharge, name)[0], ClaimRecharge::Had) << name;
    }
    EXPECT_EQ(zhang.client.ask(messages.recharges)[0].size(), tiers.size());
    for (const char* const place : {"[-1]", "[99]", "[]"})
        EXPECT_EQ(zhang.client.ask(messages.claimRecharge, place)[0], Illegal);
}

TEST(PracticeActivities, thankForTheFirstRecharge) {
    constexpr int kPouch = 75, kUsual = 50; // for a newcomer, and later
    PracticeLord zhang;
    sellToAll(zhang.server);
    // A purchase takes two requests: the first answers with a receipt, which the second hands back
    // for verification.
    const auto buy = [&] {
        const std::string buyer = "&player=1001&server=1";
        zhang.client.get(zhang.server.url("/store/purchase"), "product=gold_1" + buyer);
        const std::string receipt = zhang.client.json()["receipt"].asString();
        zhang.client.get(zhang.server.url("/store/verify"), "receipt=" + receipt + buyer);
    };
    const auto items = [&] { return zhang.state()["equip"]["el"].size(); };
    const auto before = items();
    const auto gift = gained(zhang, buy);
    EXPECT_EQ(gift.at("gl"), kPouch + activity::kFirstGold);
    EXPECT_EQ(gift.at("sl"), activity::kFirstSilver);
    EXPECT_EQ(gift.at("fd"), activity::kFirstFood);
    EXPECT_EQ(items(), before + std::size(activity::kFirstItems));
    const Json::Value mail = zhang.state()["mails"]["in"][0];
    EXPECT_NE(mail["ct"].asString().find("Hundred-Fold Sabre"), std::string::npos);
    // Four days on, the same product brings 50 instead of 75, and nothing of the first thanks is
    // repeated.
    zhang.server.jump(4 * 86400);
    EXPECT_EQ(gained(zhang, buy)["gl"], kUsual);
}

TEST(PracticeActivities, redeemTheOperatorsCodes) {
    Server server(still());
    PracticeClient zhang(server), liu(server);
    zhang.play("Zhang");
    liu.play("Liu");
    server.setup([](Json::Value& setup) {
        // Both welcome codes hold card 0 and count as one gift: who has had the one is refused the
        // other. The last two end a second before and a second after noon, where the clock stands.
        setup["giftCodes"] = json::parse(R"({
            "welcome1": {"card": 0, "uses": 100, "until": "2099-12-31 23:59:59"},
            "welcome2": {"card": 0, "uses": 100, "until": "2099-12-31 23:59:59"},
            "onlyone1": {"card": 3, "uses": 1, "until": "2099-12-31 23:59:59"},
            "tooolate": {"card": 4, "uses": 100, "until": "2027-01-15 11:59:59"},
            "justnow1": {"card": 4, "uses": 100, "until": "2027-01-15 12:00:01"}
        })");
    });
    // The order matters: Zhang's first row turns his next two into Had, and Liu must take onlyone1
    // before Zhang finds it used up. Eight lower-case letters or digits make a well-formed code;
    // with a space, a capital or another length it is Illegal, not Unknown.
    const struct {
        PracticeClient& who;
        const char* code;
        Heard answer;
    } kCases[] = {
        {zhang, "welcome1", {Done, 0}},
        {zhang, "welcome1", RedeemCode::Had},
        {zhang, "welcome2", RedeemCode::Had},
        {liu, "welcome2", {Done, 0}},
        {liu, "onlyone1", {Done, 3}},
        {zhang, "onlyone1", RedeemCode::UsedUp},
        {zhang, "tooolate", RedeemCode::Unknown},
        {zhang, "justnow1", {Done, 4}},
        {zhang, "nosuch11", RedeemCode::Unknown},
        {zhang, "WELCOME1", Illegal},
        {zhang, "welcome", Illegal},
        {zhang, "welcome11", Illegal},
        {zhang, "wel ome1", Illegal},
        {zhang, "", Illegal},
    };
    for (const auto& [who, code, answer] : kCases)
        EXPECT_EQ(writeJson(who.ask(messages.redeemCode, "[\"" + std::string(code) + "\"]")), answer) << code;
}

TEST(PracticeActivities, giveGrownLordsWhatIsWorthTheirWhile) {
    PracticeLord zhang;
    const auto give = [&](int level) {
        zhang.server.setup([=](Json::Value& setup) {
            setup["newcomersLevel"] = level;
            setup["giftCodes"]["grownup1"] = json::parse(
                R"({"card": 0, "uses": 9, "until": "2099-12-31 23:59:59", "grown": [{"level": 20, "card": 2}]})");
        });
    };
    give(1);
    const int usual = documentOf(zhang, "/help/LoginReward.json")[0]["Gold"].asInt();
    give(24);
    const Json::Value days = documentOf(zhang, "/help/LoginReward.json");
    EXPECT_GT(days[0]["Gold"].asInt(), 3 * usual);
    EXPECT_EQ(gained(zhang, [&] { zhang.client.ask(messages.claimLoginDay, "[1]"); }), promised(days[0]));
    // 24 lies above the 20 of the code's grown entry, so he gets card 2 instead of 0. The second
    // try fails though eight of the nine uses are left: he has had it.
    zhang.edit([](Json::Value& player) { player["castle"]["bl"][0]["lv"] = 24; });
    EXPECT_EQ(writeJson(zhang.client.ask(messages.redeemCode, R"(["grownup1"])")), "[0,2]");
    EXPECT_EQ(writeJson(zhang.client.ask(messages.redeemCode, R"(["grownup1"])")), "[3]");
}

// He has paid for it, or holds its code: it waits until there is room for its gear.
TEST(PracticeActivities, keepGearForWhoHasNoRoom) {
    PracticeLord zhang;
    // The code can be used once: were the refused try counted, the last row below would fail.
    zhang.server.setup([](Json::Value& setup) {
        setup["giftCodes"]["welcome1"] =
            json::parse(R"({"card": 0, "uses": 1, "until": "2099-12-31 23:59:59"})");
    });
    zhang.play({{fullStore(), messages.redeemCode, "[\"welcome1\"]", RedeemCode::NoRoom},
                {R"({"playerInfo": {"rg": 1000}})", messages.claimRecharge, "[1]", ClaimRecharge::NoRoom},
                {R"({"equip": {"el": []}})", messages.claimRecharge, "[1]", Done},
                {"", messages.redeemCode, "[\"welcome1\"]", "[0, 0]"}});
    EXPECT_EQ(zhang.state()["equip"]["el"].size(), 2u);
}

TEST(PracticeActivities, sellGearThatFindsNoPlace) {
    constexpr int kSword = 1, kTooMany = 2, kAlmanac = 1009;
    World world(still());
    world.document["players"]["1001"] = newPlayer(world, 1001, "Zhang");
    Player zhang(world, 1001);
    // With no room at all in the store, gear has to wait. Of the swords given, kMostWaiting may do
    // so, and the other two are sold at the table's price.
    zhang.state["equip"]["stc"] = 0;
    const int silver = zhang[kSilver];
    Json::Value gift;
    putInto(gift, kSword, equipment::kMostWaiting + kTooMany);
    give(zhang, gift);
    EXPECT_EQ(waiting(zhang), equipment::kMostWaiting);
    EXPECT_EQ(zhang[kSilver], silver + kTooMany * rowOf(zhang, kSword)["sellPrice"].asInt());
    // A reference into the record, so later letters show up in it, even the one that comes through
    // the second Player; new ones stand at the end.
    const Json::Value& mails = zhang.state["mails"]["in"];
    EXPECT_EQ(mails.size(), 0u) << "nobody misses a plain one";

    const std::string sold = "Your store house was full. Sold: Qimen Almanac. You receive 4,600 silver.";
    EXPECT_EQ(addItem(zhang, kAlmanac), -1);
    EXPECT_EQ(mails[0]["ct"], sold);
    // Without this the swords would still hold the waiting places and the second almanac be sold
    // at once like the first. Now it waits, and passGear sells it a day later.
    zhang.state["equip"]["el"].clear();
    addItem(zhang, kAlmanac); // waits for a day
    world.clock.jump(kDay);
    Player later(world, 1001);
    passGear(later);
    EXPECT_EQ(mails[1]["ct"], sold);
    EXPECT_EQ(mails[1]["st"], Json::Int64(world.now()));
    EXPECT_EQ(waiting(later), 0);
}

TEST(PracticeActivities, giveAllThatACardHolds) {
    World world{{.start = kNoon, .clock = [] { return int64_t(1'800'000'000); }}};
    for (const Json::Value& card : world.table("gift")) {
        // A fresh record for each card, so that no gift counts towards the next one's.
        world.document["players"]["1001"] = newPlayer(world, 1001, "Zhang");
        Player zhang(world, 1001);
        const Json::Value before = zhang.state;
        give(zhang, card);
        for (const char* const good : {"sl", "gl", "ww", "jg", "jl"})
            EXPECT_EQ(zhang[good], before["playerInfo"][good].asInt() + card[good].asInt()) << good;
        for (const Json::Value& item : card["items"]) {
            const int id = item["id"].asInt();
            // An item is either a good or gear, which has an entry per piece. Gear that he had
            // before is taken off: two entries now and one before make one piece.
            int pieces = countGoods(zhang, id);
            for (const Json::Value& piece : zhang.state["equip"]["el"]) pieces += piece["rid"] == id;
            for (const Json::Value& piece : before["equip"]["el"]) pieces -= piece["rid"] == id;
            EXPECT_EQ(pieces, item["num"].asInt()) << id;
        }
    }
}
