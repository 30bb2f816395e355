// The map of the world on the practice server: what moving, giving and fighting for castles and fields costs
// and brings.
#include "practice/messages.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"
#include "rules/ResourceUtil.h"
#include "rules/battle/FightTrials.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <set>

using namespace practice;

namespace {

// Checks what the map charges and yields: moves, gifts to cities, attacks on castles, and fields
// and mines that are taken, rushed and given up. Most tests hand PracticeLord a table of steps,
// each with a change to his record, a request and the expected answer, often followed by a second
// request that shows the effect; changes stay for the steps after them, so their order matters.
// Arguments are JSON text from list, which appends its last part as it stands: list({5}, ", true")
// gives [5, true]. The later tests work on a World directly, through Neighbourhood, or on the
// yield formulas alone.
std::string list(const std::vector<int>& numbers, const std::string& last = "") {
    std::string text;
    for (const int number : numbers) text += (text.empty() ? "" : ", ") + std::to_string(number);
    return "[" + text + last + "]";
}

// Besides emptying the formation this empties the list of cooldowns, so a step after kTired is
// refused for the missing heroes and not for the cooldown.
constexpr char kNobodyStands[] = R"({"formation": {"fl": [[]]}, "cd": {"cl": []}})";
// Heroes stand here, with -1 for an empty place, and no soldiers are left. The formation has to be
// given again, because a step with kNobodyStands may have come before.
constexpr char kNoSoldiers[] = R"({
    "formation": {"fl": [[-1, 1, -1, 43, 37, 42, -1, 36, -1]]}, "playerInfo": {"sn": 0}})";
constexpr char kTired[] = R"({"cd": {"cl": [{"id": 50, "ft": 1900000000, "lc": true}]}})";
constexpr char kRested[] = R"({"cd": {"cl": []}})";

constexpr int kMineBase = 4000;  // of baseValue.json
constexpr int kTenMinutes = 600; // in which no hour strikes, in any time zone

// Gives the numbers that no entry of held has as its id, in ascending order, so the first is the
// lowest free one. An empty list leaves all of them free.
std::vector<int> freeGrids(const Json::Value& held) {
    std::vector<int> free;
    for (int grid = 0; grid < ResourceUtil::GRIDS; ++grid) {
        if (std::none_of(held.begin(), held.end(), [&](const Json::Value& one) { return one["id"] == grid; }))
            free.push_back(grid);
    }
    return free;
}

// The first lord of whom that is true, as the server's first day knows him.
template <class F>
Lord findLord(F isSo) {
    World world({});
    const Roll<Lord> lords = world.realm.lords();
    // The lord is returned as a copy, since the world he comes from ends here. The condition must
    // be true of at least one lord, because the result is dereferenced without a look at the end.
    return *std::ranges::find_if(lords, isSo);
}

} // namespace

TEST(PracticeWorld, CastlesMoveAndCitiesAreEnriched) {
    PracticeLord lord;
    // Plain letters, so that nothing but the length can be the reason for the refusal.
    const std::string tooLong(67, 'x');
    // The first gift costs 1562 silver, so 1561 is one too few; the next ten cost 15630, which is
    // 1563 each. Every gift brings 20 prestige: 20 after the first and 220 after eleven. With 21
    // given, ten more would exceed the thirty of a day, but five still fit.
    lord.play({
        {"", messages.moveCastle, "[101]", MoveCastle::NotOpen}, // the way there is not open yet
        {R"({"playerInfo": {"gs": 2000}})", messages.moveCastle, "[201]", Illegal}, // of another kingdom
        {"", messages.moveCastle, "[1]", Illegal},                                  // he lives there
        {"", messages.moveCastle, "[113]", Illegal},
        {"", messages.moveCastle, "[101]", Done, messages.player, R"([{"cid": 101}])"},
        {"", messages.moveCastle, "[102]", MoveCastle::Cooling}, // a move a day
        {R"({"playerInfo": {"mcd": 0}, "castle": {"bl": [{"rid": 0, "lv": 41}]}})", messages.moveCastle,
         "[102]", MoveCastle::LevelTooHigh},
        {R"({"castle": {"bl": [{"rid": 0, "lv": 10}]}})", messages.invest, "[1, 1]",
         Illegal}, // nobody gives to villages
        {"", messages.invest, "[101, 2]", Illegal},
        {"", messages.invest, "[102, 1]", Illegal}, // he lives elsewhere
        {R"({"playerInfo": {"sl": 1561, "ww": 0}})", messages.invest, "[101, 1]", Invest::NoSilver},
        {R"({"playerInfo": {"sl": 1562}})", messages.invest, "[101, 1]", Done, messages.player,
         R"([{"sl": 0, "ww": 20}])"},
        {R"({"playerInfo": {"sl": 15630}})", messages.invest, "[101, 10]", Done, messages.player,
         R"([{"sl": 0, "ww": 220}])"},
        {R"({"playerInfo": {"sl": 99999}})", messages.invest, "[101, 10]", Done, messages.taxes,
         R"([{"pv": 833}])"},
        {"", messages.invest, "[101, 10]", Invest::NoneLeft}, // more than thirty a day
        {"", messages.invest, "[101, 5]", Done},
        {"", messages.changeBanner, R"([""])", Illegal},
        {"", messages.changeBanner, R"(["AB"])", Illegal},
        {"", messages.changeBanner, R"(["\u3000"])", Illegal}, // nobody would see it
        {"", messages.changeBanner, R"(["龙"])", Done, messages.player, R"([{"fl": "龙"}])"},
        {"", messages.changeGreeting, R"([")" + tooLong + R"("])", Illegal},
        {"", messages.changeGreeting, R"(["Beware of the goose"])", Done, messages.player,
         R"([{"lw": "Beware of the goose"}])"},
        {"", messages.lookUpPlayer, R"(["Nobody at all"])", Find::Unknown},
        {"", messages.lookUpPlayer, R"(["Zhang"])",
         R"([0, {"nn": "Zhang", "lw": "Beware of the goose", "cid": 101}])"},
    });
    // 1 + 10 + 10 + 5 gifts; the ten that were refused don't count.
    EXPECT_EQ(lord.client.ask(messages.world)[0]["iv"], 26) << "investments of today";
    const int levy = lord.client.ask(messages.taxes)[0]["sn"].asInt();
    // Sets what the city has received so far. This raises its taxes and also fills it up, which
    // the next gift but one day later shows.
    lord.server.edit([](Json::Value& document) { document["realm"]["given"]["101"] = 30000; });
    EXPECT_GT(lord.client.ask(messages.taxes)[0]["sn"], levy) << "a rich city pays more";
    lord.server.jump(kDay);
    // A day has passed, so his own thirty are available again and the refusal can only come from
    // the city, which takes no more.
    lord.play({{"", messages.invest, "[101, 1]", Invest::Complete}});
    EXPECT_EQ(lord.client.ask(messages.world)[0]["iv"], 0) << "another day";

    // He stands where his record says, and strangers are listed like him.
    const Json::Value info = lord.state()["playerInfo"];
    // His record names the page he is on. He must be found there, exactly once, and with the same
    // data as in his record.
    const Json::Value page = lord.client.ask(messages.castlesOfCity, list({101, info["lp"].asInt()}));
    EXPECT_EQ(page[0], 101);
    int own = 0;
    for (const Json::Value& castle : page[2]["lpl"]) {
        EXPECT_FALSE(castle["nn"].asString().empty());
        if (castle["pi"] != info["pi"]) continue;
        EXPECT_EQ(castle["lg"], info["lg"]);
        ++own;
    }
    EXPECT_EQ(own, 1);
    // Pages count from 0, so the number of pages is itself the first page that doesn't exist. It
    // gives an empty list with the right number of pages, and so does -1, instead of an error.
    lord.play({{"", messages.castlesOfCity, list({101, page[1].asInt()}),
                list({101, page[1].asInt()}, R"(, {"lpl": []})")},
               {"", messages.castlesOfCity, "[101, -1]", list({101, page[1].asInt()}, R"(, {"lpl": []})")}});
}

// Gifts are the dear way to an office: what the first ten pay at once doesn't bring their silver back.
TEST(PracticeWorld, GiftsForAnOfficeCostMoreThanItPays) {
    const Json::Value offices = World({}).table("office");
    const auto prestigeFor = [&](int office) { return offices[office]["requireWeiWang"].asInt(); };
    for (int office = 1; office <= 10; ++office) {
        // Integer division: office 1 gives 20 / 3 = 6, office 2 gives 10 and office 10 gives 36.
        // The minimum keeps the level from falling below the one at which offices open.
        const int level = std::max(opening::kOffices, (office + 1) * 10 / 3); // as grown lords have it
        // Only the step from the office before is counted, divided by what one gift brings at that
        // level. The division is done in double, so a part of a gift isn't lost.
        const double gifts =
            double(prestigeFor(office) - prestigeFor(office - 1)) / realm::getPrestige(1, level);
        // Compares the silver that the new office pays at once with the price of the gifts that
        // lead to it.
        EXPECT_LT(double(city::kSalariesAtOnce) * offices[office]["salary"].asInt(),
                  gifts * double(realm::getInvestment(1, 0)))
            << office;
    }
}

TEST(PracticeWorld, BeginnersLiveAmidNeighboursAndMoveOnAtOnce) {
    PracticeLord lord;
    // Counts the castles on the page where he lives now, himself among them, so more than 8 means
    // at least eight neighbours.
    const auto countNeighbours = [&] {
        const Json::Value info = lord.state()["playerInfo"];
        const Json::Value page =
            lord.client.ask(messages.castlesOfCity, list({info["cid"].asInt(), info["lp"].asInt()}));
        EXPECT_GT(page[1].asInt(), 1) << "pages of " << info["cid"].asInt();
        return page[2]["lpl"].size();
    };
    EXPECT_GT(countNeighbours(), 8u);
    lord.play({{R"({"playerInfo": {"gs": 1000, "kid": 0}})", messages.moveCastle, "[2]", Done,
                messages.player, R"([{"cid": 2}])"}});
    EXPECT_GT(countNeighbours(), 8u);
    // The move from village to village doesn't keep him from going on to a city at once, as
    // nothing is reset before it. Before the last step mcd is cleared, so that it is refused for
    // the village and not for the cooldown.
    lord.play({{R"({"playerInfo": {"gs": 2000}})", messages.moveCastle, "[101]", Done},
               {R"({"playerInfo": {"mcd": 0}})", messages.moveCastle, "[2]",
                Illegal}}); // villages are for beginners
}

// The map says beforehand how an attack would end, also for somebody whose soldiers still sit in the
// barracks.
TEST(PracticeWorld, CastlesTellWhomOneWouldBeat) {
    // Both live in the same city and differ in level alone, far above and far below the level 12
    // that he is given.
    const auto isStronger = [](const Lord& lord) { return lord.city == 201 && lord.level > 20; };
    const auto isWeaker = [](const Lord& lord) { return lord.city == 201 && lord.level < 5; };
    PracticeLord lord;
    // The lookup shows that the new level has arrived before anything is reckoned with it.
    lord.play({{R"({"playerInfo": {"kid": 0}, "castle": {"bl": [{"rid": 0, "lv": 12}]},
                   "formation": {"fl": [[-1, 1, -1, 43, 37, 42, -1, 36, -1]]}})",
                messages.lookUpPlayer, R"(["Zhang"])", R"([0, {"lv": 12}])"}});
    // Looks through the pages for one lord and returns the victories out of ten that the map
    // promises. It gives -1 if he is listed without such a number, as friends are, and -2 if he
    // isn't found, so the two can't be confused.
    const auto victories = [&](int city, const Lord& of) {
        for (int page = 0; page < 9; ++page) {
            const Json::Value castles = lord.client.ask(messages.castlesOfCity, list({city, page}));
            for (const Json::Value& castle : castles[2]["lpl"]) {
                if (castle["pi"] == of.id) return castle.get("vi", -1).asInt();
            }
        }
        return -2;
    };
    EXPECT_EQ(victories(201, findLord(isStronger)), 0);
    EXPECT_EQ(victories(201, findLord(isWeaker)), 10);
    EXPECT_EQ(victories(101, findLord([](const Lord& lord) { return lord.city == 101; })), -1) << "a friend";
}

TEST(PracticeWorld, LordsAreAttackedByWhoeverIsReady) {
    const auto isFoe = [](const Lord& lord) { return lord.kingdom > 0 && lord.level >= 5 && lord.level < 8; };
    const Lord foe = findLord(isFoe), ally = findLord([](const Lord&lord) { return lord.kingdom == 0; });
    // The second argument asks the server to refuse when ranks have gaps. With a single soldier
    // and true the attack ends with HasGaps.
    const auto attack = [](int id, bool isCareful = false) {
        return list({id}, isCareful ? ", true" : ", false");
    };
    PracticeLord lord;
    // Each step removes the obstacle of the one before and sets up the next: too high a level, no
    // heroes, no soldiers, gaps, no orders, a cooldown. The last one succeeds, takes one order of
    // three, and sets pc, which was far in the future, to 0.
    lord.play({
        {kReady, messages.attackCastle, attack(999), AttackCastle::Gone},
        {"", messages.attackCastle, attack(ally.id), AttackCastle::IsNoEnemy},
        {"", messages.attackCastle, attack(1001), AttackCastle::IsNoEnemy}, // himself
        {R"({"castle": {"bl": [{"rid": 0, "lv": 40}]}})", messages.attackCastle, attack(foe.id),
         AttackCastle::IsTooWeak},
        {R"({"castle": {"bl": [{"rid": 0, "lv": 20}]}})", messages.lookUpPlayer, R"(["Zhang"])",
         R"([0, {"lv": 20}])"},
        {kNobodyStands, messages.attackCastle, attack(foe.id), AttackCastle::NoHeroes},
        {kNoSoldiers, messages.attackCastle, attack(foe.id), AttackCastle::NoSoldiers},
        {R"({"playerInfo": {"sn": 1}})", messages.attackCastle, attack(foe.id, true), AttackCastle::HasGaps},
        {R"({"playerInfo": {"sn": 90000, "jl": 0}})", messages.attackCastle, attack(foe.id),
         AttackCastle::NoOrders},
        {kTired, messages.attackCastle, attack(foe.id), AttackCastle::Cooling},
        {R"({"cd": {"cl": []}, "playerInfo": {"pc": 1900000000, "jl": 3}})", messages.attackCastle,
         attack(foe.id, true), Done, messages.player, R"([{"jl": 2, "at": 1, "pc": 0, "en": 2}])"},
    });
    // The push names the report, and the mail must name the same one, so that he can find the
    // battle again later.
    ASSERT_TRUE(lord.client.hears(messages.battleReport));
    const std::string report = lord.client.pushed[messages.battleReport][1].asString();
    const Json::Value mails = lord.state()["mails"]["in"];
    ASSERT_FALSE(mails.empty()) << "he finds it again among his attacks";
    EXPECT_TRUE(holds(mails[mails.size() - 1], json::parse("{\"iap\": true, \"pn\": \"" + foe.name +
                                                           "\", \"ba\": \"" + report + "\"}")));
    lord.client.get(lord.server.url("/reports/br_pvp/" + report));
    EXPECT_EQ(lord.client.json()["ww"], foe.level);
    EXPECT_GT(lord.client.json()["sl"], 0);
    lord.play({
        {"", messages.attackCastle, attack(foe.id),
         AttackCastle::IsProtected}, // he has lost, and is protected for a while
        {"", messages.lookUpPlayer, "[\"" + foe.name + "\"]", R"([0, {"bat": 1}])"},
    });
    // One second more than eight hours, after which the loser can be attacked again. kReady is
    // applied afresh, since the first attack has used up orders.
    lord.server.jump(8 * kHour + 1);
    lord.play({{kReady, messages.attackCastle, attack(foe.id), Done}});
}

// Who has fallen at home isn't there when the next one comes. Within the hour others have taken their places.
TEST(PracticeWorld, LordsNeedTimeToFillTheirRanks) {
    const Lord foe =
        findLord([](const Lord& lord) { return lord.kingdom > 0 && lord.city > 100 && lord.level >= 28; });
    PracticeLord lord;
    lord.play({{kReady, messages.lookUpPlayer, R"(["Zhang"])", R"([0, {"lv": 20}])"}});
    // Counts the defenders of the foe as the map shows them. The page is asked for with his id,
    // and only the page that has him carries a battle. If none has, the result is 0, and the
    // comparison after the attack fails instead of passing unnoticed.
    const auto countMen = [&]() -> int64_t {
        for (int page = 0; page < 9; ++page) {
            const Json::Value shown =
                lord.client.ask(messages.castlesOfCity, list({foe.city, page, foe.id}))[2];
            if (shown.isMember("battle")) return countSoldiers(Army(shown["battle"]["dad"]));
        }
        return 0;
    };
    const int64_t all = countMen();
    EXPECT_EQ(lord.client.ask(messages.attackCastle, list({foe.id}, ", false"))[0], int(Done));
    EXPECT_LT(countMen(), all);
    // An attack must leave a mark without emptying the castle.
    EXPECT_GT(countMen(), all / 2) << "most are only wounded";
    lord.server.jump(3600);
    EXPECT_EQ(countMen(), all);
}

// Each castle of a day brings less, and within the hour somebody comes for what was taken. He tells of it.
TEST(PracticeWorld, RobbersGetLessAndAreVisited) {
    PracticeLord lord;
    lord.play({{kReady, messages.lookUpPlayer, R"(["Zhang"])", R"([0, {"lv": 20}])"}});
    const auto isFoe = [](const Lord& one) { return one.kingdom > 0 && one.level >= 5 && one.level < 9; };
    std::vector<int> loot;
    World world({});
    for (const Lord& foe : world.realm.lords()) {
        if (!isFoe(foe) || loot.size() == 12) continue;
        // Orders, soldiers and cooldowns are restored before each attack, so that only the number
        // of castles robbed today can lower the loot.
        lord.edit([](Json::Value& player) { merge(player, json::parse(kReady)); });
        // A lord who can't be attacked now is passed over, and the next one takes his place in the
        // count of twelve.
        if (lord.client.ask(messages.attackCastle, list({foe.id}, ", false"))[0] != 0) continue;
        ASSERT_TRUE(lord.client.hears(messages.battleReport));
        lord.client.get(
            lord.server.url("/reports/br_pvp/" + lord.client.pushed[messages.battleReport][1].asString()));
        // Loot grows with the level of the foe, so it is measured by the levy of that level. With
        // a levy of 1000, 2000 silver give 100 and 200 silver give 10: the first castle brings two
        // levies, the twelfth a fifth of one.
        loot.push_back(
            int(std::lround(lord.client.json()["sl"].asDouble() * 50 / double(world.levyAt(foe.level)))));
    }
    ASSERT_EQ(loot.size(), 12u);
    EXPECT_EQ(loot.front(), 100);
    EXPECT_EQ(loot.back(), 10);
    // Neighbours may be equal, so the loot may stay at its lowest for several castles but must not
    // rise again.
    EXPECT_TRUE(std::ranges::is_sorted(loot, std::greater()));

    // One mail for each of the twelve attacks and a single further one.
    EXPECT_EQ(lord.state()["mails"]["in"].size(), loot.size() + 1);
    EXPECT_EQ(lord.countMails("bury their silver"), 1);
    for (int minute = 0; minute < 60; minute += 5) {
        // Twelve steps of five minutes make the hour, and a request after each lets the server
        // catch up in small steps, as with a player who stays.
        lord.server.jump(300);
        lord.client.ask(messages.hour);
    }
    // A visit is told in one of two wordings, depending on which mail was written, so both are
    // counted.
    const int visits = lord.countMails("wants his silver back") + lord.countMails("what you took from");
    EXPECT_GT(visits, 0);
    EXPECT_LT(visits, 5);
}

TEST(PracticeWorld, FieldsAreTakenRushedAndGivenUp) {
    PracticeLord lord;
    lord.play({{kReady, messages.farms, "[]", "[{}]"}});
    const std::vector<int> free = freeGrids(lord.client.ask(messages.farms)[0]["fgl"]);
    // The second free field is needed to show that a commoner may hold only one.
    ASSERT_GE(free.size(), 2u);
    const std::string first = list({free[0]});
    const auto attack = [](int grid) { return list({grid}, ", true"); };
    World tables({});
    // The expected yield comes from the same table and formula that the rules use, for the city
    // 101 and the grid he will take.
    const int food = ResourceUtil::getFarmlandGridOutPut(
        tables.table("baseValue")["farmlandOutputBase"].asInt(), 101, free[0]);
    // Grids run from 0 to 15, so -1 and 16 are just outside. Rushing costs 20 gold: with 19 it is
    // refused, with 20 nothing is left, and a second time is too late. The cooldown is cleared
    // before the field is asked for again, so that the refusal is for owning it.
    lord.play({
        {"", messages.takeFarm, attack(-1), Illegal},
        {"", messages.takeFarm, attack(16), Illegal},
        {R"({"playerInfo": {"olv": 0}})", messages.takeMine, list({0, 0}, ", true"),
         TakeField::HasMost}, // no mines for commoners
        {kTired, messages.takeFarm, attack(free[0]), TakeField::Cooling},
        {kNobodyStands, messages.takeFarm, attack(free[0]), TakeField::NoHeroes},
        {kNoSoldiers, messages.takeFarm, attack(free[0]), TakeField::NoSoldiers},
        {R"({"playerInfo": {"sn": 1}})", messages.takeFarm, attack(free[0]), TakeField::HasGaps},
        {R"({"playerInfo": {"sn": 90000, "jl": 0}})", messages.takeFarm, attack(free[0]),
         TakeField::NoOrders},
        {"", messages.rushFarm, first, RushField::Gone}, // not his yet
        {"", messages.leaveFarm, first, LeaveField::Gone},
        {R"({"playerInfo": {"jl": 9, "olv": 0}})", messages.takeFarm, attack(free[0]), Done, messages.player,
         R"([{"jl": 8}])"},
        {kRested, messages.takeFarm, attack(free[0]), Illegal},       // his already
        {"", messages.takeFarm, attack(free[1]), TakeField::HasMost}, // one for commoners
        {R"({"playerInfo": {"gl": 19}})", messages.rushFarm, first, RushField::NoGold},
        {R"({"playerInfo": {"gl": 20}})", messages.rushFarm, first, Done, messages.player, R"([{"gl": 0}])"},
        {"", messages.rushFarm, first, RushField::TooLate},
    });
    // He is set down in another city without giving up his field. It no longer counts against his
    // limit there, but one new field fills the limit again.
    lord.edit([](Json::Value& player) { player["playerInfo"]["cid"] = 102; });
    const std::vector<int> elsewhere = freeGrids(lord.client.ask(messages.farms)[0]["fgl"]);
    lord.play({
        {kRested, messages.takeFarm, attack(elsewhere.at(0)),
         Done}, // what he can't see any more is no obstacle
        {kRested, messages.takeFarm, attack(elsewhere.at(1)), TakeField::HasMost},
        {R"({"playerInfo": {"cid": 101}})", messages.farms, "[]", "[{}]"},
    });
    lord.server.jump(kTenMinutes);
    // What his castle has brought is booked now; the next change sets his food to 0, so that only
    // the harvest is counted afterwards.
    lord.client.ask(messages.hour); // the fields by his castle have brought something, too
    const Json::Value fields = lord.client.ask(messages.farms)[0]["fgl"];
    const auto own =
        std::ranges::find_if(fields, [&](const Json::Value& field) { return field["id"] == free[0]; });
    ASSERT_NE(own, fields.end());
    // A rushed field yields double, and the division is rounded down before the doubling: a yield
    // of 1000 an hour gives 166 in ten minutes and so 332, not 333.
    EXPECT_EQ((*own)["gr"], 2 * (food * kTenMinutes / kHour)) << "he reads what has grown";
    lord.play({{R"({"playerInfo": {"fd": 0}})", messages.leaveFarm, first, Done, messages.player,
                R"([{"fd": )" + std::to_string(2 * (food * kTenMinutes / kHour)) + "}]"}});
    // Time goes on for a second and he asks again. The field is gone, and the food stays as it
    // was.
    lord.server.jump(1);
    lord.play({{"", messages.leaveFarm, first, LeaveField::Gone}});
    EXPECT_EQ(lord.state()["playerInfo"]["fd"], 2 * (food * kTenMinutes / kHour)) << "once";
}

// Whoever opens a window behind a map finds there what it has promised, also when he has lost men since.
TEST(PracticeWorld, MapsTellWhatTheirWindowsTell) {
    World tables({});
    // Fights the battle that the window describes with the client's own rules until the trials are
    // done, and turns the chance into victories out of ten. The server's number on the map has to
    // be exactly the same, so both must reckon from equal armies and tables.
    const auto reckon = [&](const Json::Value& battle) { // as clients do
        FightDuel duel;
        EXPECT_TRUE(duel.init(battle, tables.fightTables));
        FightTrials trials(tables.fightTables, duel, 0);
        while (trials.fight()) {
        }
        return inTen(trials.getRecord(0).getChance());
    };
    PracticeLord lord;
    lord.edit([](Json::Value& player) {
        merge(player, json::parse(kReady));
        player["playerInfo"]["cid"] = 102;
        player["castle"]["bl"][0]["lv"] = 30;
        for (Json::Value& hero : player["general"]["agl"]) hero["glv"] = 30;
        for (Json::Value& science : player["science"]["scl"]) science = 30;
        // Set after the loop, which would overwrite it.
        player["science"]["scl"][1] = 10;
    });
    std::set<int> all;
    for (const bool isThinned : {false, true}) {
        if (isThinned)
            lord.edit([](Json::Value& player) {
                // With nobody in the barracks the gaps can't be filled, so the map has to reckon
                // with the thinned ranks. Each hero keeps four fifths, rounded down: 999 men
                // become 799.
                player["playerInfo"]["sn"] = 0;
                for (Json::Value& hero : player["general"]["agl"]) hero["scn"] = hero["scn"].asInt() * 4 / 5;
            });
        const Json::Value mines = lord.client.ask(messages.mines, "[0]")[0]["svi"];
        ASSERT_EQ(mines.size(), 16u);
        // Every third mine is enough. The start is 0 in the first round and 1 in the second, so
        // the two rounds look at different mines.
        for (int grid = isThinned; grid < 16; grid += 3) {
            const Json::Value seen = lord.client.ask(messages.mines, list({0, grid}))[0];
            all.insert(mines[grid].asInt());
            EXPECT_EQ(reckon(seen["battle"]), mines[grid].asInt()) << "mine " << grid << isThinned;
        }
        int castles = 0;
        for (const Json::Value& castle : lord.client.ask(messages.castlesOfCity, "[201, 0]")[2]["lpl"]) {
            // Castles without a forecast are skipped before they are counted; of the others the
            // first, the fourth, the seventh and so on are opened.
            if (!castle.isMember("vi") || castles++ % 3) continue;
            const Json::Value seen =
                lord.client.ask(messages.castlesOfCity, list({201, 0, castle["pi"].asInt()}))[2];
            all.insert(castle["vi"].asInt());
            EXPECT_EQ(reckon(seen["battle"]), castle["vi"].asInt()) << castle["nn"].asString() << isThinned;
        }
    }
    // Equal numbers would prove little if every battle ended alike.
    EXPECT_GT(all.size(), 4u) << "some are harder than others";
}

// Reading a member through a Json::Value that isn't const creates it. Requests for places that
// don't exist, or that nobody holds, must therefore not leave empty entries in the document, where
// they would pile up and be saved.
TEST(PracticeWorld, WhoeverAsksForNonsenseLeavesNothingBehind) {
    PracticeLord lord;
    lord.play({{"", messages.castlesOfCity, "[777, 0]", R"([777, 1, {"lpl": []}])"},
               {"", messages.rushFarm, "[99]", RushField::Gone},
               {"", messages.leaveMine, "[777, 3]", LeaveField::Gone}});
    lord.client.ask(messages.farms);
    // Taken as a const copy, so that the checks below don't create the very members they look for.
    const Json::Value realm = lord.server.document()["realm"];
    EXPECT_TRUE(realm["fields"].isNull());
    EXPECT_FALSE(realm["castles"].isMember("777"));
}

TEST(PracticeWorld, MinesHavePagesAndYieldSilver) {
    PracticeLord lord;
    // There are six pages, 0 to 5. Looking at page 99 shows the last one, but taking a mine on
    // page -1 or 6 is refused: only reading is forgiving.
    lord.play({{kReady, messages.mines, "[0]", R"([{"csp": 0}])"},
               {"", messages.mines, "[99]", R"([{"csp": 5}])"}, // the last one
               {"", messages.takeMine, "[-1, 0, true]", Illegal},
               {"", messages.takeMine, "[6, 0, true]", Illegal}});
    const std::vector<int> free = freeGrids(lord.client.ask(messages.mines, "[1]")[0]["sgl"]);
    ASSERT_FALSE(free.empty());
    const std::string mine = list({1, free[0]});
    lord.play({{"", messages.rushMine, mine, RushField::Gone},
               {"", messages.leaveMine, mine, LeaveField::Gone},
               {"", messages.takeMine, list({1, free[0]}, ", true"), Done, messages.player, R"([{"jl": 9}])"},
               {R"({"playerInfo": {"gl": 20}})", messages.rushMine, mine, Done, messages.player,
                R"([{"gl": 0}])"}});
    lord.server.jump(kTenMinutes);
    // Twice the yield of ten minutes, because the mine has been rushed, and rounded down before
    // the doubling as with fields.
    const int64_t silver =
        2 * (ResourceUtil::getSliverMineGridOutPut(kMineBase, 101, 1, free[0]) * kTenMinutes / kHour);
    // His silver is set to 0 first, so what he has after leaving is the harvest alone.
    lord.play({{R"({"playerInfo": {"sl": 0}})", messages.leaveMine, mine, Done, messages.player,
                R"([{"sl": )" + std::to_string(silver) + "}]"}});
}

namespace {

// A server without connections: players who come and go as they like.
struct Neighbourhood {
    World world{still()};
    Messages messages;

    // Enters a player as the server would find him in its document. Silver and food are set to 0
    // after the merge, so that whatever he has later comes from his mines.
    void add(int id, const char* name) {
        Json::Value& state = world.document["players"][std::to_string(id)];
        state = newPlayer(world, id, name);
        merge(state, json::parse(kReady));
        state["playerInfo"]["sl"] = state["playerInfo"]["fd"] = 0;
        state["seen"] = Json::Int64(world.now());
        Player(world, id).settle();
    }
    // Writes a mine on page 0 of city 101 straight into the document, without a battle. It isn't
    // rushed, so it yields the simple amount, and it ends after exactly one day.
    void hold(int id, int grid) { // a mine, from now on
        Json::Value& mine = field("0." + std::to_string(grid));
        mine = json::parse(R"({"farm": false, "ir": false, "at": [101, 0]})");
        mine["at"].append(grid);
        mine["pi"] = id;
        mine["since"] = Json::Int64(world.now());
        mine["ft"] = Json::Int64(world.now() + kDay);
    }
    // The key is the page and the grid, such as 0.3. A missing entry is created by the access,
    // which hold relies on.
    Json::Value& field(const std::string& name) { return world.document["realm"]["fields"]["101"][name]; }
    // Calls the handler for a request directly, as the given player, and returns its answer. The
    // request must be known, since the result of find is dereferenced unchecked.
    Json::Value ask(int id, RequestId request, const char* arguments) {
        Client client{.world = world, .player = id};
        return (*messages.find(int(request)))(client, json::parse(arguments)).msg;
    }
};

// The harvest of an unrushed mine on page 0, rounded down for each mine by itself, so sums must be
// built from these values and not from a total.
int64_t yieldOf(int grid, int64_t seconds) {
    return ResourceUtil::getSliverMineGridOutPut(kMineBase, 101, 0, grid) * seconds / kHour;
}

} // namespace

TEST(PracticeWorld, AHarvestIsPaidOnceToWhoeverIsAway) {
    Neighbourhood here;
    here.add(1001, "Zhang");
    here.add(1002, "Li");
    here.hold(1001, 0);
    // One second past the end of the mine. The yield expected below covers the day only, so the
    // extra second must bring nothing.
    here.world.clock.jump(kDay + 1); // nobody has asked meanwhile
    Player away(here.world, 1001);
    // Li's victory overwrites the entry with his own, so Zhang has to be paid at this moment or
    // his harvest would be lost.
    ASSERT_EQ(here.ask(1002, messages.takeMine, "[0, 0, false]")[0], 0);
    ASSERT_EQ(here.field("0.0")["pi"], 1002);
    EXPECT_EQ(away["sl"], yieldOf(0, kDay));
    // When Zhang's own turn comes he must not be paid for the same mine again.
    away.pass();
    EXPECT_EQ(away["sl"], yieldOf(0, kDay));
}

TEST(PracticeWorld, NeighboursDrivePlayersOutWhoGetTheirShare) {
    Neighbourhood here;
    here.add(1001, "Zhang");
    for (int grid = 0; grid < ResourceUtil::GRIDS; ++grid) here.hold(1001, grid);
    here.world.document["players"]["1001"]["formation"]["fl"][0] = Json::arrayValue; // nobody guards them
    // The time from which all his mines yield. It is kept here because the entry of a lost mine
    // holds the time of its new owner.
    const int64_t start = here.world.now();
    here.world.clock.jump(kDay);
    Player player(here.world, 1001);
    for (int looks = 0; looks < 2; ++looks) player.pass(); // a harvest is paid once
    int lost = 0;
    int64_t silver = 0, most = 0;
    for (int grid = 0; grid < ResourceUtil::GRIDS; ++grid) {
        const Json::Value& mine = here.field("0." + std::to_string(grid));
        const bool isLost = mine["pi"] != 1001;
        lost += isLost;
        most += yieldOf(grid, kDay);
        // A lost mine has paid until the new owner came, the others for the whole day. One that is
        // lost after six hours thus brings a quarter.
        silver += yieldOf(grid, isLost ? mine["since"].asInt64() - start : kDay);
    }
    EXPECT_GT(lost, 0);
    EXPECT_EQ(player["sl"], silver);
    // At least one mine has to be lost before the day is over, or this test would show nothing
    // about shares.
    EXPECT_LT(silver, most);
}

TEST(PracticeWorld, LandFarFromTheCapitalYieldsMore) {
    // With a base of 1000 each yield can be read as thousandths of the base. A field in city 107
    // gives 1000 on grid 0 and 350 on grid 10, while the same grid 0 gives 700 in city 105 and 200
    // in city 99.
    const struct {
        int city, page, grid, yield; // page -1: a field
    } cases[] = {
        {107, -1, 0, 1000}, {99, -1, 0, 200},   {105, -1, 0, 700}, {107, -1, 1, 900}, {107, -1, 2, 750},
        {107, -1, 9, 400},  {107, -1, 10, 350}, {107, 0, 0, 1000}, {107, 0, 2, 800},  {107, 0, 3, 750},
        {107, 0, 8, 500},   {107, 0, 10, 450},  {107, 0, 11, 400}, {107, 1, 0, 400},  {106, 0, 0, 800},
    };
    for (const auto& c : cases) {
        // Fields have no pages, so -1 selects their formula. Mines have one of their own, in which
        // the page counts as well: in city 107 grid 0 gives 1000 on page 0 but 400 on page 1.
        const int yield = c.page < 0 ? ResourceUtil::getFarmlandGridOutPut(1000, c.city, c.grid)
                                     : ResourceUtil::getSliverMineGridOutPut(1000, c.city, c.page, c.grid);
        EXPECT_EQ(yield, c.yield) << c.city << " " << c.page << " " << c.grid;
    }
}
