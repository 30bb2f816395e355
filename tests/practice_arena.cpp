// The arena on the practice server: ranks, challenges and what they cost, records, and the year's reward.
#include "practice/arena.h"
#include "practice/foes.h"
#include "practice/grown.h"
#include "practice/ladder.h"
#include "practice/messages.h"
#include "rules/ArenaRules.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

// He stands at the end of the ladder, and those above him are no match for him.
struct Challenger : PracticeLord {
    // He has no gold to begin with, so a test that buys something sets just what he can spend.
    Challenger() {
        edit([](Json::Value& player) {
            player["castle"]["bl"][0]["lv"] = 40;
            Json::Value& hero = player["general"]["agl"][0];
            hero["glv"] = hero["slv"] = 40;
            player["playerInfo"]["gl"] = 0;
        });
    }
    Json::Value arena() { return client.ask(messages.arena)[1]; }
    // The request repeats both ranks as the player last saw them, so the server can refuse when
    // one doesn't hold: 3 for the rival's, 4 for his own.
    int challenge(int enemy, int enemyRank, int rank) {
        return client.ask(messages.fightInArena, writeJson(Reply(enemy, enemyRank, rank).msg))[0].asInt();
    }
    // Place 0 of the offers is he himself, 1 to 5 are the rivals from the highest rank to the
    // nearest. The arena is asked for anew, so the ranks sent are current.
    int challenge(Json::ArrayIndex offered) {
        const Json::Value own = arena(), target = own["es"][offered];
        return challenge(target["pid"].asInt(), target["er"].asInt(), own["cr"].asInt());
    }
};

// A world with one player on the ladder, without a server round it.
struct Seldom : World {
    Seldom() : World(still()) {
        document["players"]["1001"] = newPlayer(*this, 1001, "Zhang");
        Ladder(*this).join(1001);
        passArena(*this);
    }
    const Json::Value& own() { return document["players"]["1001"]["arena"]; }
};

} // namespace

// A year lasts four days and ends at 22:00 (second 79200) of its last day: day 3 at 79199 still
// belongs to the first, a second later the next has begun.
TEST(PracticeArena, RewardsGrowWithTheServerAndPricesWithTheWait) {
    struct {
        int days, second;
        double last, next; // the server's age by which the scale is reckoned
    } constexpr kDays[] = {{0, 0, 0, 4},       {1, 79200, 0, 4},  {2, 86399, 0, 4},    {3, 79199, 0, 4},
                           {3, 79200, 4, 8},   {4, 0, 4, 8},      {27, 79199, 24, 28}, {27, 79200, 28, 32},
                           {110, 0, 108, 112}, {170, 0, 168, 172}};
    // Straight lines between fixed points: 20/24 at the opening, 1 on day 4, 2 on day 28, 3 on day
    // 112, and 4 from day 168 on. Day 108, for one, gives (108 + 140) / 84, about 2.95.
    const auto scaleAt = [](double day) {
        return day <= 27 ? (day + 20) / 24 : day <= 111 ? (day + 140) / 84 : day <= 167 ? (day + 56) / 56 : 4;
    };
    for (const auto& [days, second, last, next] : kDays) {
        const int year = arena::getYearsRewarded(days, second);
        EXPECT_DOUBLE_EQ(arena::getRewardScale(year - 1), scaleAt(last)) << days;
        EXPECT_DOUBLE_EQ(arena::getRewardScale(year), scaleAt(next)) << days;
    }
    // One gold for each minute begun: 60 seconds cost 1, 61 cost 2. Full hours don't count, so
    // 3900 seconds cost 5 like 300.
    constexpr std::pair<int, int> kWaits[] = {{-5, 0}, {0, 0},   {1, 1},    {60, 1},
                                              {61, 2}, {300, 5}, {3600, 0}, {3900, 5}};
    for (const auto& [seconds, price] : kWaits) EXPECT_EQ(arena::getClearCdPrice(seconds), price) << seconds;
    // Starts at 5, rises by 1 with each try bought, and stays at 100 once 95 have been bought.
    constexpr std::pair<int, int> kTries[] = {{0, 5}, {10, 15}, {94, 99}, {95, 100}, {500, 100}};
    for (const auto& [bought, price] : kTries) EXPECT_EQ(arena::getTryPrice(bought), price) << bought;
}

TEST(PracticeArena, RanksChangeHandsAndOnlyWhoMovedIsSaved) {
    World world({});
    Ladder ladder(world);
    // 0 means no place, or nobody there. A newcomer comes last, behind 500 lords.
    EXPECT_EQ(ladder.placeOf(1001), 0);
    ladder.join(1001);
    EXPECT_EQ(ladder.placeOf(1001), 501);

    const int rival = ladder.at(440);
    ladder.exchange(501, 440);
    EXPECT_EQ(ladder.at(440), 1001);
    EXPECT_EQ(ladder.placeOf(1001), 440);
    EXPECT_EQ(ladder.placeOf(rival), 501);
    EXPECT_EQ(world.realm.record(rival).rank, 501);
    // Just the places that differ from the order at the start are stored: the exchange leaves two
    // entries, the way back none.
    EXPECT_EQ(world.document["realm"]["ladder"]["places"].size(), 2u);
    ladder.exchange(440, 501);
    EXPECT_EQ(world.document["realm"]["ladder"]["places"].size(), 0u);
    for (const int beyond : {0, -1, 502}) EXPECT_EQ(ladder.at(beyond), 0);
}

// The further down, the longer the steps; the first of all are offered those who follow them.
TEST(PracticeArena, EverybodyIsOfferedFiveRivals) {
    Seldom world;
    // From 300 the steps are 7, so the five run from 265 to 293; from 501 they are 50. At 3 there
    // are two above him, and 4, 5 and 6 behind him fill up the five.
    struct {
        int place;
        std::vector<int> offered;
    } const kPlaces[] = {{1, {2, 3, 4, 5, 6}},
                         {3, {1, 2, 4, 5, 6}},
                         {50, {45, 46, 47, 48, 49}},
                         {200, {175, 180, 185, 190, 195}},
                         {300, {265, 272, 279, 286, 293}},
                         {501, {251, 301, 351, 401, 451}}};
    for (const auto& [place, offered] : kPlaces) {
        Ladder ladder(world);
        ladder.exchange(ladder.placeOf(1001), place);
        Player player(world, 1001);
        settleArena(player);
        std::vector<int> places;
        for (const Json::Value& enemy : player.state["arena"]["es"]) places.push_back(enemy["er"].asInt());
        EXPECT_EQ(places.front(), place);
        EXPECT_EQ(std::vector(places.begin() + 1, places.end()), offered);
    }
}

// Lords are no ladder of equals: above the first one who is too strong there are others worth a try.
TEST(PracticeArena, NobodyStandsBeforeAWall) {
    for (const int level : {38, 60}) {
        Seldom world;
        Player player(world, 1001);
        player.info.kingdom = 1;
        grow(player, level);
        Army own = armyOf(player);
        fillRanks(own);
        int tooStrong = 0, worthATry = 0;
        // Goes up the ladder. Chances count from the first rival who can't be beaten, for just
        // those show that he isn't a wall.
        for (int place = 180; place > 20; place -= 5) { // lords of all manners
            const int won = foretell(world, own, world.realm.armyOf(Ladder(world).at(place)));
            tooStrong += won == 0;
            worthATry += tooStrong && won > 2;
        }
        EXPECT_GE(tooStrong, 2) << level;
        EXPECT_GT(worthATry, 1) << level;
    }
}

// Whoever comes back as a grown lord has a fight that he probably wins and one that he might, also after his
// first victories.
TEST(PracticeArena, SomebodyIsAMatchForWhoeverComesBack) {
    // 5 counts as likely and as hard, so a single rival may meet both wishes; 10 and more is a
    // sure thing and counts as neither.
    constexpr int kVictories = 3, kLikely = 5, kSure = 10;
    for (const int level : {14, 18, 24, 30, 38, 50, 70}) {
        Options options = still();
        options.days = worldAgeFor(level);
        Server server{options};
        server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
        PracticeClient client{server};
        client.play("Zhang");
        // Looks at the offers after 0, 1, 2 and 3 victories; the limit of 50 duels ends a run of
        // bad luck.
        for (int won = 0, duels = 0; won <= kVictories && duels < 50; ++duels) {
            const Json::Value arena = client.ask(messages.arena)[1];
            SCOPED_TRACE(std::to_string(level) + " after " + std::to_string(won) + ": " +
                         writeJson(arena["es"]));
            std::vector<int> chances;
            Json::Value next;
            // The first offer is he himself. What stays in next is the last rival with a chance of
            // 5 or more, the lowest placed of them.
            for (Json::ArrayIndex i = 1; i < arena["es"].size(); ++i) {
                chances.push_back(arena["es"][i]["vi"].asInt());
                if (chances.back() >= kLikely) next = arena["es"][i];
            }
            const auto isLikely = [](int chance) { return chance >= kLikely && chance < kSure; };
            const auto isHard = [](int chance) { return chance > 0 && chance <= kLikely; };
            EXPECT_TRUE(std::ranges::any_of(chances, isLikely));
            EXPECT_TRUE(std::ranges::any_of(chances, isHard));
            ASSERT_FALSE(next.isNull());
            // Takes away the wait and gives the tries back, or the second duel would be refused.
            server.edit([](Json::Value& document) {
                only(document)["arena"]["ncd"] = 0;
                only(document)["arena"]["cn"] = 10;
            });
            client.ask(messages.fightInArena, writeJson(Reply(next["pid"], next["er"], arena["cr"]).msg));
            // A smaller number is a higher rank, so the comparison adds 1 for a victory.
            won += client.ask(messages.arena)[1]["cr"] < arena["cr"];
        }
    }
}

TEST(PracticeArena, AChallengeIsForARankAboveOnesOwn) {
    Challenger lord;
    const Json::Value before = lord.arena();
    ASSERT_EQ(before["cr"], 501);
    ASSERT_EQ(before["es"].size(), 6u);
    EXPECT_EQ(before["es"][0]["en"], "Zhang");
    // From 501 the offers are 251, 301, 351, 401 and 451, so best is at 401 and next at 451.
    const Json::Value best = before["es"][4], next = before["es"][5];
    EXPECT_LT(best["er"], next["er"]);

    const int enemy = best["pid"].asInt(), rank = best["er"].asInt();
    EXPECT_EQ(lord.challenge(enemy, rank + 1, 501), 3);
    EXPECT_EQ(lord.challenge(enemy, rank, 500), 4);
    const Json::Value first = lord.client.ask(messages.arenaRanks)[0]["hrl"][0];
    EXPECT_EQ(lord.challenge(first["pid"].asInt(), 1, 501), -1) << "too far above him";
    // None of the three refusals may cost a try or leave a record.
    EXPECT_EQ(lord.arena(), before);

    const int prestige = lord.state()["playerInfo"]["ww"].asInt();
    EXPECT_EQ(lord.challenge(enemy, rank, 501), 0);
    EXPECT_TRUE(lord.client.hears(messages.battleReport));
    EXPECT_GT(lord.state()["playerInfo"]["ww"], prestige) << "also when there is no rank to win";
    const Json::Value after = lord.arena();
    EXPECT_EQ(after["cr"], best["er"]);
    EXPECT_EQ(after["cn"], 9);
    EXPECT_TRUE(holds(after["rs"], json::parse(R"([{"iw": true, "ia": true, "br": 501}])")));
    EXPECT_EQ(lord.state()["playerInfo"]["rk"], best["er"]);
    EXPECT_EQ(lord.client.ask(messages.arenaRanks)[0]["mr"]["er"], best["er"]);

    // He is as strong as he was: the battle costs nobody a soldier.
    const Json::Value hero = lord.state()["general"]["agl"][0];
    // 1 tells him to rest first. One gold is too little and two are just enough, which by
    // getClearCdPrice means a wait of more than one minute and at most two.
    EXPECT_EQ(lord.challenge(1), 1);
    lord.edit([](Json::Value& player) { player["playerInfo"]["gl"] = 1; });
    EXPECT_EQ(lord.client.ask(messages.restForArena)[0], Pay::NoGold);
    lord.edit([](Json::Value& player) { player["playerInfo"]["gl"] = 2; });
    EXPECT_EQ(lord.client.ask(messages.restForArena)[0], Done);
    EXPECT_EQ(lord.state()["playerInfo"]["gl"], 0);
    EXPECT_EQ(lord.challenge(1), 0);
    EXPECT_EQ(lord.state()["general"]["agl"][0]["scn"], hero["scn"]);
}

TEST(PracticeArena, TriesAreBoughtOneByOneAndComeBackEachDay) {
    Challenger lord;
    // The first try costs 5, so 4 gold are too few. Of 11 there remain 6, the price of the second,
    // and the purse ends at 0.
    lord.play(
        {{"", messages.buyArenaFight, "[]", Illegal}, // there are some
         {R"({"arena": {"cn": 0}, "playerInfo": {"gl": 4}})", messages.buyArenaFight, "[]", Pay::NoGold},
         {R"({"playerInfo": {"gl": 11}})", messages.buyArenaFight, "[]", Done, messages.arena,
          R"([0, {"cn": 1, "bcn": 1}])"},
         {R"({"arena": {"cn": 0}})", messages.buyArenaFight, "[]", Done, messages.player, R"([{"gl": 0}])"}});
    EXPECT_EQ(lord.challenge(1), 0);
    // Ten minutes end the rest, so that the 2 can be about nothing but the tries.
    lord.server.jump(600);
    EXPECT_EQ(lord.challenge(1), 2);
    lord.server.jump(double(kDay));
    EXPECT_TRUE(holds(lord.arena(), json::parse(R"({"cn": 10, "bcn": 0})")));
    lord.edit([](Json::Value& player) { player["formation"]["fl"][0] = json::parse("[-1, -1, -1]"); });
    EXPECT_EQ(lord.challenge(1), 5);
}

TEST(PracticeArena, RecordsPlayTheSameBattleForEver) {
    Challenger lord;
    const auto reportOf = [&](const Json::Value& record) {
        const std::string path = "/reports/arena/" + lord.state()["playerInfo"]["pi"].asString() + "/";
        EXPECT_EQ(lord.client.get(lord.server.url(path + record["bri"].asString())), 200);
        return lord.client.body;
    };
    Json::Value records;
    std::string third;
    // Two of the twelve records fall out at the old end, so the third duel moves from place 2 to
    // place 0. Its report must still read the same, letter for letter.
    for (int duel = 0; duel < 12; ++duel) {
        lord.edit([](Json::Value& player) { player["arena"]["ncd"] = 0, player["arena"]["cn"] = 1; });
        ASSERT_EQ(lord.challenge(5), 0);
        records = lord.arena()["rs"];
        if (duel == 2) third = reportOf(records[2]);
    }
    EXPECT_EQ(reportOf(records[0]), third);
    EXPECT_EQ(records.size(), 10u);
    EXPECT_EQ(lord.server.document()["realm"]["arena"]["reports"].begin()->size(), 10u);
    EXPECT_EQ(lord.client.get(lord.server.url("/reports/arena/1001/999")), 404);
}

TEST(PracticeArena, TheYearIsRewardedWhoeverLooksAndWhenever) {
    Seldom often, seldom;
    // Looks in every hour for four days. Counted in full hours from the opening, the year is over
    // after 3 * 24 + 22 = 94, which is 22:00 of the fourth day.
    for (int hour = 0; hour < 4 * 24; ++hour) {
        often.clock.jump(kHour);
        passArena(often);
        const int64_t shown = (often.now() + often.clock.zone()) / kHour;
        const int64_t opened = (often.document["opened"].asInt64() + often.clock.zone()) / kHour;
        EXPECT_EQ(often.own()["lr"] == -1, shown - opened < 3 * 24 + 22) << hour;
    }
    // However long nobody plays, each year is paid, and one letter tells of all that he hasn't drawn.
    for (int year = 1; year < 6; ++year, often.clock.jump(4 * kDay)) passArena(often);
    passArena(often);
    // One jump over the 24 days that the other took in steps: 4 by the hour, then 5 times 4.
    seldom.clock.jump(double(often.now() - seldom.now()));
    passArena(seldom);
    for (const char* const good : {kGold, kSilver, kPrestige})
        EXPECT_EQ(seldom.realm.deeds(1001)[good], often.realm.deeds(1001)[good]) << good;
    EXPECT_EQ(seldom.own()["lr"], often.own()["lr"]);
    EXPECT_EQ(seldom.document["players"]["1001"]["mails"]["in"].size(), 1u);
}

TEST(PracticeArena, ARewardThatNobodyDrawsIsPaidAYearLater) {
    Seldom world;
    const Json::Value& row = world.table("arena_reward")[2];
    // Returns a copy, as the deduced type drops the reference of own().
    const auto livesOn = [&world] {
        world.clock.jump(4 * kDay);
        passArena(world);
        return world.own();
    };
    livesOn();
    // The third place has row 2, as the rows count from 0. After the next year that reward is paid
    // by the scale of its own year, 1 on day 4, not by the 28/24 of day 8.
    world.document["players"]["1001"]["arena"]["lr"] = 3;
    const int gold = world.realm.deeds(1001)[kGold], prestige = world.realm.deeds(1001)[kPrestige];
    EXPECT_GT(livesOn()["lr"], 3) << "the next one waits";
    EXPECT_EQ(world.realm.deeds(1001)[kGold], gold + row["gold"].asInt());
    EXPECT_EQ(world.realm.deeds(1001)[kPrestige], prestige + row["weiwang"].asInt())
        << "as it was worth in its own year";
    // Marked as drawn, the reward of the year that has just passed isn't paid again, and the gold
    // stays at the former sum.
    world.document["players"]["1001"]["arena"]["igr"] = 1;
    livesOn();
    EXPECT_EQ(world.realm.deeds(1001)[kGold], gold + row["gold"].asInt()) << "he has drawn that one";
}

TEST(PracticeArena, TheRewardIsDrawnOnce) {
    Challenger lord;
    EXPECT_EQ(lord.client.ask(messages.claimArenaPrize)[0], Illegal);
    lord.edit([](Json::Value& player) { player["playerInfo"]["ww"] = 0; });
    lord.server.jump(4.0 * kDay); // the first year is over
    // Copied out of the table, for this World is gone at the end of the line.
    const Json::Value row = World({}).table("arena_reward")[lord.arena()["lr"].asInt() > 300 ? 299 : 249];
    const int gold = lord.state()["playerInfo"]["gl"].asInt();
    EXPECT_EQ(lord.client.ask(messages.claimArenaPrize)[0], Done);
    EXPECT_EQ(lord.state()["playerInfo"]["gl"], gold + row["gold"].asInt());
    EXPECT_EQ(lord.state()["playerInfo"]["ww"], row["weiwang"]) << "in the first year as the table says";
    EXPECT_EQ(lord.client.ask(messages.claimArenaPrize)[0], Illegal);
}

TEST(PracticeArena, LordsChallengePlayersNowAndThen) {
    for (const bool isAlone : {false, true}) { // without anybody in his formation
        Seldom world;
        // An empty formation must neither keep the lords away nor stop passArena.
        if (isAlone) world.document["players"]["1001"]["formation"]["fl"][0] = Json::arrayValue;
        Ladder(world).exchange(501, 200);
        for (int day = 0; day < 4; ++day, world.clock.jump(kDay)) passArena(world);
        const Json::Value& records = world.own()["rs"];
        EXPECT_GE(records.size(), 2u);
        for (const Json::Value& record : records) {
            EXPECT_EQ(record["ia"], false);
            // A defence is won if and only if he kept his rank.
            EXPECT_EQ(record["iw"].asBool(), record["br"] == record["cr"]);
        }
        EXPECT_GT(Ladder(world).placeOf(1001), 200) << "a beginner doesn't stay so high";
    }
}
