// The market on the practice server: what a lord buys, and what it does for him once he uses it.
#include "practice/battles.h"
#include "practice/gear.h"
#include "practice/goods.h"
#include "practice/messages.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"
#include "rules/ResourceUtil.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

using namespace practice;

namespace {

// The harvest test waits a quarter, a quarter and a half of this, 150, 150 and 300 seconds, so it
// has to stay divisible by four.
constexpr int kTenMinutes = 600; // in which no hour strikes, in any time zone

// A lord of Wei who can go anywhere.
struct ReadyLord : PracticeLord {
    ReadyLord() {
        edit([](Json::Value& player) { merge(player, json::parse(kReady)); });
    }
};

// A lord without a connection, whose time can pass while he is away.
struct Absent {
    // Members are set up in the order of their declaration, and add() already works on the world,
    // so the world must stand before the player.
    World world{still()};
    Player player = add();

    // Writes a new player straight into the world's document, without a server. Readiness is
    // merged in before settle() runs, so that settling sees the finished lord, and the Player
    // handed out is built only after that.
    Player add() {
        Json::Value& state = world.document["players"]["1001"];
        state = newPlayer(world, 1001, "Zhang");
        merge(state, json::parse(kReady));
        Player(world, 1001).settle();
        return {world, 1001};
    }
    // Moving the clock alone does nothing to the lord: pass() on a fresh Player brings him up to
    // the new time, and another one is returned to look at the result.
    Player later(int64_t seconds) {
        world.clock.jump(double(seconds));
        Player(world, 1001).pass();
        return {world, 1001};
    }
};

} // namespace

TEST(PracticeShop, SellsGoodsOfAllKindsForGold) {
    PracticeLord lord;
    // Looks each offered id up in the table "eq_<id>" and collects its type; id names the field
    // that holds it. As the result is a set, order and repeats don't matter, but a missing or an
    // additional kind makes the comparison fail.
    const auto kindsOf = [&](RequestId request, const char* code, const char* id) {
        std::set<int> kinds;
        World world({});
        const Json::Value goods = lord.client.ask(request, code)[0];
        for (const Json::Value& good : goods)
            kinds.insert(world.table("eq_" + good[id].asString())["type"].asInt());
        return kinds;
    };
    // The codes of the shelves are not the types in the tables: 11 brings all three types, while
    // type 11 alone comes under 14.
    EXPECT_EQ(kindsOf(messages.goods, "[11]", "equimentRawId"), (std::set{11, 12, 13}));
    EXPECT_EQ(kindsOf(messages.goods, "[14]", "equimentRawId"), std::set{11});
    EXPECT_EQ(kindsOf(messages.goods, "[12]", "equimentRawId"), std::set{12});
    EXPECT_EQ(kindsOf(messages.goods, "[13]", "equimentRawId"), std::set{13});
    // The steps share one lord, each starting from what the last one left. Ten gold become 5 and
    // then 0, so a piece costs 5, and 4 are too few. The next refusals come with 9999 gold at
    // hand, so poverty can't be their reason. Of all these tries only two count, hence "num": 2.
    lord.play({
        {R"({"playerInfo": {"gl": 4}})", messages.buyGood, "[5001]", Pay::NoGold},
        {R"({"playerInfo": {"gl": 10}})", messages.buyGood, "[5001]", Done, messages.player,
         R"([{"gl": 5}])"},
        {"", messages.buyGood, "[5001]", Done, messages.player, R"([{"gl": 0}])"},
        {R"({"playerInfo": {"gl": 9999}})", messages.buyGood, "[5999]", Illegal},
        {"", messages.buyGood, "[1]", Illegal}, // a sword
        {"", messages.buyGood, "[\"5001\"]", Illegal},
        {"", messages.ownedGoods, "[11]", R"([[{"id": 5001, "num": 2}]])"},
        {"", messages.ownedGoods, "[14]", R"([[{"id": 5001, "num": 2}]])"},
        {"", messages.ownedGoods, "[12]", "[[]]"},
    });
}

// Somebody who could have much of it, but asks as no client does.
TEST(PracticeShop, NonsenseBringsAndCostsNothing) {
    PracticeLord lord;
    // He gets gold, goods, a high castle and days of login, so that a refusal below comes from the
    // arguments and not from something he lacks.
    lord.edit([](Json::Value& player) {
        merge(player, json::parse(kReady));
        merge(player,
              json::parse(R"({"castle": {"bl": [{"rid": 0, "lv": 30}]}, "goods": {"5001": 1, "5201": 1},
                                    "playerInfo": {"gl": 100000, "rg": 100000}, "login": {"days": 7}})"));
    });
    // Asked before the snapshot, so that whatever this request itself changes is already part of
    // it.
    lord.client.ask(messages.lottery);
    const Json::Value before = lord.state();
    for (const RequestId request : std::initializer_list<RequestId>{
             messages.earnLessonGift,    messages.openLessonGift,   messages.buyGear,
             messages.acceptDailyQuest,  messages.giveUpDailyQuest, messages.claimDailyQuest,
             messages.changeDailyQuests, messages.finishDailyQuest, messages.claimQuest,
             messages.openOnlineChest,   messages.redeemCode,       messages.claimTarget,
             messages.claimLoginDay,     messages.claimRecharge,    messages.openDayChest,
             messages.claimVipBag,       messages.openGift,         messages.buyDraws,
             messages.buyGood,           messages.useGood}) {
        // Wrong shapes, wrong types and numbers at the edge or beyond it. 4294967297 is 2^32 + 1
        // and would become a valid-looking 1 if it were cut to 32 bits; 1e300 fits no integer at
        // all.
        for (const char* const arguments :
             {"[]", "{}", "7", "[null]", "[-1, 1]", "[-2147483648, true]", "[2147483647, 1]",
              "[2147483647, true]", "[4294967297, 1]", "[1e300, true]", "[1.5, 1]", "[\"1\", 1]",
              "[\"peach88'\"]", "[[1], 1]", "[{\"id\": 1}, true]"}) {
            // A wrong answer lets the loop go on, but a changed state ends the test, since later
            // comparisons with the same snapshot would then fail as well and hide which request
            // was to blame.
            EXPECT_NE(lord.client.ask(request, arguments)[0], 0) << request << " " << arguments;
            ASSERT_EQ(lord.state(), before) << request << " " << arguments;
        }
    }
}

TEST(PracticeShop, HasOnlySomeChestsADay) {
    PracticeLord lord;
    lord.play({{R"({"playerInfo": {"gl": 9999}})", messages.buyGood, "[5204]", Done}});
    const auto isOffered = [&] { // by the list that comes unasked
        EXPECT_TRUE(lord.client.hears(messages.goods));
        return std::ranges::any_of(lord.client.pushed[messages.goods][0],
                                   [](const Json::Value& good) { return good["equimentRawId"] == 5204; });
    };
    EXPECT_FALSE(isOffered());
    // There is plenty of gold left, so it is the day's stock that refuses him.
    lord.play({{"", messages.buyGood, "[5204]", Illegal}});
    lord.server.jump(kDay);
    EXPECT_TRUE(isOffered());
    // 9999 - 9759 = 240 gold for the two chests, and nothing for the refused try between them.
    lord.play({{"", messages.buyGood, "[5204]", Done, messages.player, R"([{"gl": 9759}])"}});
}

TEST(PracticeShop, GoodsWorkOneOfAKindUntilTheirTimeIsOver) {
    PracticeLord lord;
    const int64_t now = lord.server.now();
    // Builds the list of effects as the client gets it, with the moment of the end and not the
    // time left: {5001, 1} becomes [[{"itemid": 5001, "time": now + kHour}]]. Ends are counted
    // from the one moment taken above, even for goods used in later steps.
    const auto running = [&](const std::vector<std::pair<int, int>>& goods) { // and the hours they have left
        Json::Value list = Json::arrayValue;
        for (const auto& [item, hours] : goods) {
            Json::Value& effect = list[0].append({});
            effect["itemid"] = item;
            effect["time"] = Json::Int64(now + hours * kHour);
        }
        return writeJson(list);
    };
    // The second argument of useGood says whether he agrees to replace what works. With 0 the good
    // 5005 is refused and stays in his store; with 1 it ends both 5001 and 5002 and joins the end
    // of the list. Of two 5001 one is left, as the refused second use costs nothing.
    lord.play({
        {"", messages.useGood, "[5001, 0]", Illegal}, // he has none
        {R"({"goods": {"5001": 2, "5002": 1, "5005": 1, "5101": 1}})", messages.useGood, "[5001, 0]", Done,
         messages.effects, running({{5001, 1}})},
        {"", messages.useGood, "[5002, 0]", Done, messages.effects, running({{5001, 1}, {5002, 1}})},
        {"", messages.useGood, "[5101, 0]", Done, messages.effects,
         running({{5001, 1}, {5002, 1}, {5101, 24}})},
        {"", messages.useGood, "[5001, 0]", UseGood::SameWorks},  // it works already
        {"", messages.useGood, "[5005, 0]", UseGood::OtherWorks}, // and this one does the same, and more
        {"", messages.ownedGoods, "[11]", R"([[{"id": 5001, "num": 1}, {"id": 5005, "num": 1}]])"},
        {"", messages.useGood, "[5005, 1]", Done, messages.effects, running({{5101, 24}, {5005, 2}})},
        {"", messages.ownedGoods, "[11]", R"([[{"id": 5001, "num": 1}]])"},
        {"", messages.effects, "[]", running({{5101, 24}, {5005, 2}})},
    });
    // 5005 works for two hours and ends at just this moment. 5101 keeps its old end, which is why
    // 24 hours, counted from the start of the test, are still right below.
    lord.server.jump(2 * kHour);
    ASSERT_TRUE(lord.client.hears(messages.effects)); // while he just stands there
    EXPECT_TRUE(holds(lord.client.pushed[messages.effects], json::parse(running({{5101, 24}}))));
}

// The same battle, once with them and once without.
TEST(PracticeShop, TroopsStrikeHarderAndHoldOutLonger) {
    Absent lord;
    const Army strong = armyOf(lord.world, "Strong", 40, {43, 37, 42, 36, 1}),
               weak = armyOf(lord.world, "Weak", 15, {43, 37});
    // Calls up his army as it was at the given time, 0 standing for the present, and lets it fight
    // both foes. The other arguments never change, so the numbers of two calls can be compared.
    // Striking harder is measured on the strong foe, because an army that falls to the last man
    // either way couldn't lose more.
    const auto fallen = [&](int64_t then = 0) { // of those who beat him, and of his own against the weak
        const Army own = lord.world.realm.callUp(1001, then);
        return std::pair(fight(lord.world, own, strong, false, 7).report["dl"].asInt(),
                         fight(lord.world, own, weak, false, 7).report["al"].asInt());
    };
    const auto plain = fallen();
    const int64_t start = lord.world.now();
    startEffect(lord.player, 5003);
    // Had 1000 fallen before, it must now be more than 1050.
    EXPECT_GT(fallen().first, plain.first * 1.05);
    startEffect(lord.player, 5004);
    EXPECT_LT(fallen().second, plain.second * 0.9);

    // They counted in the hour in which they worked, also when somebody asks for it later.
    const auto both = fallen();
    // The list of effects is empty by now, and yet the army called up for the earlier moment must
    // still fight with both of them.
    EXPECT_TRUE(lord.later(2 * kHour).state["effects"].empty());
    EXPECT_EQ(fallen(), plain);
    EXPECT_EQ(fallen(start), both);
}

TEST(PracticeShop, TheyWorkWhereverHeFights) {
    ReadyLord lord;
    // Waits for the report to be announced, fetches it by the id in the message and checks the
    // bonus in it. It empties the pushed messages at the end, so that the second call can't be
    // content with the report of the first battle.
    const auto hearsOfIt = [&](const char* folder) {
        ASSERT_TRUE(lord.client.hears(messages.battleReport));
        lord.client.get(lord.server.url("/reports/" + std::string(folder) + "/" +
                                        lord.client.pushed[messages.battleReport][1].asString()));
        EXPECT_EQ(lord.client.json()["aad"]["dir"], 0.1) << folder;
        lord.client.pushed = {};
    };
    World world({});
    const Roll<Lord> lords = world.realm.lords();
    // The practice world must hold such a lord, since the result is used at once.
    const Lord foe =
        *std::ranges::find_if(lords, [](const Lord& lord) { return lord.kingdom == 1 && lord.level > 5; });
    // The good comes first, as it has to be working when the battle is fought.
    lord.play({{R"({"goods": {"5003": 1}})", messages.useGood, "[5003, 0]", Done},
               {"", messages.attackArmy, "[0, 1001, false, false]", Done}});
    hearsOfIt("br_temp");
    lord.play({{"", messages.attackCastle, "[" + std::to_string(foe.id) + ", false]", "[0]"}});
    hearsOfIt("br_pvp");
}

TEST(PracticeShop, HarvestsGrowForTheHoursInWhichTheyWork) {
    // A page of -1 marks the farms, whose requests take no page. The %d in the texts is the place
    // for the number of the field.
    const struct {
        int page;
        const char *taken, *left;
        int good, better; // 50 and 100 per cent more
    } cases[] = {{-1, "[%d, false]", "[%d]", 5101, 5103}, {0, "[0, %d, false]", "[0, %d]", 5102, 5104}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.good);
        const bool isFarm = c.page < 0;
        ReadyLord lord;
        const Json::Value held = lord.client.ask(isFarm ? messages.farms : messages.mines,
                                                 isFarm ? "[]" : "[0]")[0][isFarm ? "fgl" : "sgl"];
        // Finds the lowest number nobody holds: with 0, 1 and 3 taken it is 2.
        int grid = 0;
        while (std::ranges::any_of(held, [&](const Json::Value& one) { return one["id"] == grid; })) ++grid;
        // Fills in the first %d. The text must contain one, or replace() throws.
        const auto with = [&](const char* arguments) {
            std::string text = arguments;
            return text.replace(text.find("%d"), 2, std::to_string(grid));
        };
        // The 1 agrees to a replacement, without which the better good would be refused while the
        // lesser one works.
        const auto use = [&](int good) { return "[" + std::to_string(good) + ", 1]"; };
        const std::string goods =
            "{\"goods\": {\"" + std::to_string(c.good) + "\": 1, \"" + std::to_string(c.better) + "\": 1}}";
        lord.play({{goods, isFarm ? messages.takeFarm : messages.takeMine, with(c.taken), Done}});
        lord.server.jump(kTenMinutes / 4);
        lord.play({{"", messages.useGood, use(c.good), Done}});
        lord.server.jump(kTenMinutes / 4);
        lord.play({{"", messages.useGood, use(c.better), Done}});
        lord.server.jump(kTenMinutes / 2);
        // It has to be credited now, before the next step sets his stores to zero, or it could be
        // mixed with the harvest.
        lord.client.ask(messages.hour); // the fields by his castle have brought something, too
        World tables({});
        const Json::Value& base = tables.table("baseValue");
        const int yield =
            isFarm ? ResourceUtil::getFarmlandGridOutPut(base["farmlandOutputBase"].asInt(), 101, grid)
                   : ResourceUtil::getSliverMineGridOutPut(base["silverOutputBase"].asInt(), 101, 0, grid);
        // In halves of the plain yield, the four quarters count 2, 3, 4 and 4: one plain, one with
        // half more, two doubled. That makes 13 / 2 = 6.5 quarters of 150 seconds, as much as 975
        // plain seconds. Dividing last keeps the rounding to a single step.
        const int64_t gained = int64_t(yield) * (kTenMinutes / 4) * (2 + 3 + 4 + 4) / 2 / kHour;
        lord.play(
            {{R"({"playerInfo": {"fd": 0, "sl": 0}})", isFarm ? messages.leaveFarm : messages.leaveMine,
              with(c.left), Done, messages.player,
              "[{\"" + std::string(isFarm ? kFood : kSilver) + "\": " + std::to_string(gained) + "}]"}});
    }
}

TEST(PracticeShop, NobodyAttacksUnderAWhiteFlag) {
    // Lives through 30 watches of eight hours, ten days in all, and returns how many attacks were
    // counted.
    const auto countAttacks = [](bool hasFlag) {
        Absent lord;
        for (int watch = 0; watch < 30; ++watch) {
            Player now = lord.later(1);
            // Both are set anew in each watch, so that protection or a change of mood left from
            // the last one doesn't alter the odds. This comes before the flag, so that it can't
            // wipe out what the flag brings.
            now.info.safeUntil = 0;
            now.info.enmity = 100;
            if (hasFlag) startEffect(now, 5006);
            // The first second of the watch is already gone. The flag, too, works for eight hours,
            // so it ends one second into the next watch, just when a new one is raised.
            lord.later(8 * kHour - 1);
        }
        return lord.player["bat"];
    };
    // Without a flag there must be attacks, or the zero below would prove nothing.
    EXPECT_GT(countAttacks(false), 0);
    EXPECT_EQ(countAttacks(true), 0);
}

TEST(PracticeShop, WhoeverAttacksTakesTheFlagDown) {
    ReadyLord lord;
    // Taken before the flag is used, as the answer must name this very moment as the end of his
    // protection.
    const std::string until = std::to_string(lord.server.now() + 8 * kHour);
    lord.play({{R"({"goods": {"5006": 1}})", messages.useGood, "[5006, 0]", Done, messages.player,
                "[{\"pc\": " + until + "}]"}});

    PracticeClient other(lord.server);
    other.play("Li");
    // The second lord is the player 1002. He is made ready and put into kingdom 1 on the server
    // itself, since no request does it for him here.
    lord.server.edit([](Json::Value& document) {
        merge(document["players"]["1002"], json::parse(kReady));
        document["players"]["1002"]["playerInfo"]["kid"] = 1;
    });
    // Shows first that the flag protects, so that its loss afterwards means something. The refused
    // attack leaves it standing.
    EXPECT_EQ(other.ask(messages.attackCastle, "[1001, false]")[0], AttackCastle::IsProtected);
    // His own attack empties the list of effects, and with it the protection goes back to 0 long
    // before its eight hours are over.
    lord.play({{"", messages.attackCastle, "[1002, false]", Done, messages.effects, "[[]]"}});
    EXPECT_EQ(lord.state()["playerInfo"]["pc"], 0);
}

TEST(PracticeShop, ChestsHoldWhatSuitsTheirOwner) {
    ReadyLord lord;
    World world({});
    const int levy = lord.state()["tax"]["sn"].asInt(); // what his own brings
    Json::Value gained;
    gained[0][kSilver] = world.table("eq_5201")["chest"]["levies"].asInt() * levy;
    gained[0][kFood] = 6 * 60; // for six thousand recruits, a sixth of his barracks
    // One chest of the first kind, so its second use is refused. Three of the other: two are
    // opened, and the third is there for the try without room.
    lord.play({{R"({"playerInfo": {"sl": 0, "fd": 0}, "goods": {"5201": 1, "5204": 3}})", messages.useGood,
                "[5201, 0]", "[0, {\"items\": []}]", messages.player, writeJson(gained)},
               {"", messages.useGood, "[5201, 0]", Illegal}});

    const auto pieces = [&] { return lord.state()["equip"]["el"]; };
    // Sets the number of places to what he owns now plus the given number, so the step that
    // follows has just that many free.
    const auto placesFor = [&](int more) {
        return "{\"equip\": {\"stc\": " + std::to_string(int(pieces().size()) + more) + "}}";
    };
    const Json::ArrayIndex before = pieces().size();
    // There is one free place for two finds. New pieces are added at the end, so the first, at
    // index before, gets the place and has no deadline, while the second gets one in the future.
    lord.play({{placesFor(1), messages.useGood, "[5204, 0]", "[0, {}]"},
               {"", messages.useGood, "[5204, 0]", "[0, {}]"}});
    const Json::Value found = pieces();
    ASSERT_EQ(found.size(), before + 2);
    EXPECT_EQ(found[before]["ddl"], 0);
    EXPECT_GT(found[before + 1]["ddl"], lord.server.now()); // it waits for a place
    for (const Json::ArrayIndex i : {before, before + 1}) {
        const Json::Value& row = world.table("eq_" + found[i]["rid"].asString());
        EXPECT_EQ(row["color"], 3);
        EXPECT_LE(row["requireLevel"], 30);
    }

    // Where nothing more can wait, nothing is used up.
    lord.edit([&](Json::Value& player) {
        while (player["equip"]["el"].size() < before + 1 + equipment::kMostWaiting)
            player["equip"]["el"].append(found[before + 1]);
    });
    const Json::Value full = lord.state();
    lord.play({{"", messages.useGood, "[5204, 0]", UseGood::NoRoom}});
    EXPECT_EQ(lord.state()["playerInfo"], full["playerInfo"]);
    EXPECT_EQ(lord.state()["goods"], full["goods"]);
}

TEST(PracticeShop, SellsGearWhileItLasts) {
    PracticeLord lord;
    // Buys the same piece several times and expects the same answer each time.
    const auto buy = [&](int item, int times, const Heard& answer) {
        for (int i = 0; i < times; ++i)
            lord.play({{"", messages.buyGear, "[" + std::to_string(item) + "]", answer}});
    };
    // Piece 7 costs 15: with 14 he is refused, with 15 nothing is left. The 999 gold and the 40
    // places set afterwards stay with him for the rest of the test, so neither stands in the way
    // of the later purchases.
    lord.play({
        {R"({"playerInfo": {"gl": 14}})", messages.buyGear, "[7]", BuyGear::NoGold},
        {R"({"playerInfo": {"gl": 15}})", messages.buyGear, "[7]", Done, messages.player, R"([{"gl": 0}])"},
        {R"({"playerInfo": {"gl": 999}, "equip": {"stc": 2}})", messages.buyGear, "[7]", BuyGear::NoRoom},
        {R"({"equip": {"stc": 40}})", messages.buyGear, "[3]", Illegal}, // the merchants' business
        {"", messages.buyGear, "[13]", BuyGear::LevelTooLow},            // for level 15
    });
    // One was already bought above, so four more make the five. The tries refused there didn't
    // count.
    buy(7, 4, Done);
    buy(7, 1, BuyGear::SoldOut); // five a day
    buy(1, 5, Done);
    buy(2, 1, BuyGear::Cooling); // ten at once: the merchant needs a rest
    // With the rest wiped from his state the same purchase succeeds, so nothing else had stood in
    // its way.
    lord.play({{R"({"cd": {"cl": []}})", messages.buyGear, "[2]", Done}});
    EXPECT_EQ(lord.client.ask(messages.gearShop, "[]")[0]["nl"][0], 0);
    // A new day brings a new list unasked, and piece 7, sold out before, can be bought again.
    lord.server.jump(kDay);
    EXPECT_TRUE(lord.client.hears(messages.gearShop));
    lord.play({{"", messages.buyGear, "[7]", Done}});
}
