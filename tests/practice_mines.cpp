// The battle of the silver mines on the practice server.
#include "practice/gear.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/EncouragementRules.h"
#include "rules/Messages.h"
#include "tests/practice_evenings.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

constexpr int64_t kMinute = 60;
// The lowest castle level that may take part: the first test is turned away at one level less.
constexpr int kLevel = events::kMines.level;

// The battle opens at 21 o'clock, so a world with these options begins just when it does.
Options autumn() {
    Options options = still();
    options.season = calendar::Autumn;
    options.hour = 21;
    return options;
}

// An evening without sockets, second by second.
struct Evening {
    explicit Evening(int years) : world(autumn()) { // after the server opened
        // Moves the opening into the past, so that the world is that many years old. Whatever
        // depends on the age of the server can thus be tried without playing through the years.
        world.document["opened"] = Json::Int64(world.document["opened"].asInt64() - years * calendar::kYear);
        Json::Value& player = world.document["players"]["1001"] = newPlayer(world, 1001, "Zhao");
        merge(player, json::parse(kReady));
        player["castle"]["bl"][0]["lv"] = kLevel;
        Player(world, 1001).settle();
        // There is no connection that could announce him, so he is entered as present by hand.
        world.present.insert(1001);
    }
    Json::Value ask(RequestId request, const std::string& arguments = "[]") {
        return (*handlers.find(int(request)))(client, json::parse(arguments)).msg;
    }
    // Moves the world on and hands over everything queued since the last call, including what
    // commands have caused in between. The exchange leaves an empty queue, so no push is counted
    // twice.
    std::vector<World::Push> pass(int seconds = 1) {
        world.clock.jump(seconds);
        passWorld(world);
        return std::exchange(world.pushes, {});
    }

    // The world must stay before the client, which is set up with it; members are initialized in
    // the order of their declaration.
    World world;
    const Messages handlers;
    Client client{.world = world, .player = 1001};
};

} // namespace

TEST(PracticeMines, OpenForHalfAnHour) {
    EventDay day(20, kDayOfMines);
    Warrior miner(day.server, "Zhao", Wei);
    EXPECT_EQ(miner.status(messages.knockAtMineFight), EnterMines::NotNow);
    EXPECT_EQ(miner.status(messages.enterMineFight), EnterMines::NotNow);
    EXPECT_EQ(miner.status(messages.dig), Illegal) << "he isn't there";
    // An hour later it is 21 o'clock and the mines are open. The same commands that were refused
    // above are now judged by level and heroes.
    day.server.jump(kHour);
    EXPECT_EQ(miner.status(messages.knockAtMineFight), Done);
    EXPECT_EQ(miner.pushed[messages.speak][1], 27) << "all hear of it";
    miner.edit([](Json::Value& player) { player["castle"]["bl"][0]["lv"] = kLevel - 1; });
    EXPECT_EQ(miner.status(messages.knockAtMineFight), Illegal);
    EXPECT_EQ(miner.status(messages.enterMineFight), Illegal);
    miner.edit([](Json::Value& player) { player["castle"]["bl"][0]["lv"] = kLevel; });
    // Empties all places of the formation. The level was put right just before, so the refusal can
    // come from the missing heroes alone.
    miner.edit([](Json::Value& player) {
        for (Json::Value& place : player["formation"]["fl"][0]) place = -1;
    });
    EXPECT_EQ(miner.status(messages.knockAtMineFight), EnterMines::NoHeroes);
    EXPECT_EQ(miner.status(messages.enterMineFight), EnterMines::NoHeroes);
    // The battle has been open for exactly thirty minutes now, and that moment already counts as
    // closed.
    day.server.jump(30 * kMinute);
    EXPECT_EQ(miner.status(messages.knockAtMineFight), EnterMines::NotNow);
}

// In the first second no lord has moved yet: the two are alone on the map.
TEST(PracticeMines, TwoPlayersFightOverAMine) {
    EventDay day(21, kDayOfMines);
    Warrior zhao(day.server, "Zhao", Wei), sun(day.server, "Sun", Shu);
    // Both enter in the same second. Pointers are used because the loop must work on the two
    // warriors themselves.
    for (Warrior* const miner : {&zhao, &sun}) {
        ASSERT_EQ(miner->status(messages.enterMineFight), Done);
        miner->makeReady();
    }
    // With one hero of level 5 against a full formation, Sun is sure to lose, and the results
    // below can be written out exactly.
    sun.edit([](Json::Value& player) { // he has one weak hero
        player["formation"]["fl"][0] = json::parse("[-1, 1, -1, -1, -1, -1, -1, -1, -1]");
        player["general"]["agl"][0]["glv"] = 5;
    });
    EXPECT_EQ(zhao.status(messages.moveToMine, "[7]"), Illegal) << "too far without a token";
    EXPECT_EQ(zhao.status(messages.attackMine, "[7, true]"), MarchToMine::TooLate)
        << "nobody is there to be attacked";
    EXPECT_EQ(zhao.ask(messages.mineBoosts)[2], json::parse("[1, 1, 1, 1]")) << "and the token stays";

    // Every command with a token has its own place in the list of four: moving empties the third,
    // attacking the second. The number at the end of this answer is the place where he stands now.
    EXPECT_TRUE(holds(sun.ask(messages.moveToMine, "[7, true]"), json::parse("[0, {}, [1, 1, 0, 1], 1, 7]")));
    // Element 1 of the map has one entry for each place, the kingdom of whoever holds it: 1 for
    // Shu here, 0 for Wei after the attack, and -1 for nobody at the end.
    EXPECT_EQ(zhao.ask(messages.mineFight)[1][7], 1);
    EXPECT_EQ(zhao.status(messages.moveToMine, "[7, true]"), MarchToMine::TooLate) << "he was faster";

    // The victor stands there, and both can watch how it came to that.
    EXPECT_TRUE(holds(zhao.ask(messages.attackMine, "[7, true]"),
                      json::parse(R"([0, {}, 7, [1, 0, 1, 1], "Sun", 1, 1])")));
    ASSERT_TRUE(sun.hears(messages.attackedAtMine));
    // The second element says whether the defender has lost his place, the third how many attacks
    // he has held off there. Sun was beaten at once, so they are true and 0.
    EXPECT_EQ(sun.pushed[messages.attackedAtMine], json::parse(R"([1, true, 0, "Zhao", [1, 1, 0, 1]])"));
    const Json::Value report = sun.pushed[messages.battleReport];
    EXPECT_EQ(report[2], 400);
    ASSERT_TRUE(report[1].asString().starts_with("p"));
    // The push carries the name of the report, and the client fetches the battle itself over HTTP.
    // Both sides must be given the same name, as the comparison below shows.
    EXPECT_EQ(sun.get(day.server.url("/reports/br_pvp/" + report[1].asString())), 200);
    EXPECT_EQ(sun.json()["dad"]["nam"], "Sun");
    ASSERT_TRUE(zhao.hears(messages.battleReport));
    EXPECT_EQ(zhao.pushed[messages.battleReport], report);
    EXPECT_EQ(sun.ask(messages.mineFight)[1][7], 0);

    // Whoever is beaten goes back to his camp, where a hundred lords wait.
    sun.makeReady();
    // He attacks place 7 but the answer puts him at 27, his camp. The 2 means defeat where Zhao's
    // victory had a 1, and 101 are those who stand there: the hundred lords and he.
    EXPECT_TRUE(holds(sun.ask(messages.attackMine, "[7, true]"),
                      json::parse(R"([0, {}, 27, [1, 0, 1, 1], "Zhao", 2, 101])")));
    ASSERT_TRUE(zhao.hears(messages.attackedAtMine));
    EXPECT_EQ(zhao.pushed[messages.attackedAtMine], json::parse(R"([2, false, 1, "Sun", [1, 1, 1, 1]])"))
        << "his deeds have earned him a token";

    // In the end the men of the longest defence are relieved, and nobody holds the mine.
    for (int defences = 2; defences <= 10; ++defences) {
        sun.makeReady();
        sun.ask(messages.attackMine, "[7, true]");
        ASSERT_TRUE(zhao.hears(messages.attackedAtMine));
        const bool isRelieved = defences == 10;
        EXPECT_EQ(zhao.pushed[messages.attackedAtMine][1], isRelieved);
        EXPECT_EQ(zhao.pushed[messages.attackedAtMine][2], isRelieved ? 0 : defences);
    }
    EXPECT_EQ(sun.ask(messages.mineFight)[1][7], -1);
}

// Commands come without waiting for the last answer. What he waits for and what he has stays his, however
// often he comes and goes; only his token is back in the camp.
TEST(PracticeMines, NothingIsDoneTwice) {
    EventDay day(21, kDayOfMines);
    Warrior miner(day.server, "Zhao", Wei);
    // Gives him enough to pay for a boost, so that the second one further down is not refused for
    // want of money.
    miner.edit([](Json::Value& player) { player["playerInfo"]["gl"] = 100; });
    const int64_t begin = day.server.now();
    const Json::Value entered = miner.ask(messages.enterMineFight)[1];
    EXPECT_EQ(entered, json::parse(R"({"mvc": 0, "mic": 0, "isc": 0, "cis": true})"));

    EXPECT_EQ(miner.status(messages.dig), Illegal) << "no silver in a camp";
    EXPECT_EQ(miner.status(messages.moveToMine, "[4]"), Done);
    // The place is free, but he has only just moved and has to wait before the next step.
    EXPECT_EQ(miner.status(messages.moveToMine, "[7]"), Illegal);
    const int silver = miner.has("sl");
    const Json::Value dug = miner.ask(messages.dig);
    EXPECT_EQ(dug[0], 0);
    // The second command comes at once and must neither pay nor fail silently: the silver below
    // has grown by exactly one yield.
    EXPECT_EQ(miner.status(messages.dig), Illegal);
    EXPECT_EQ(miner.has("sl"), silver + dug[2].asInt());
    EXPECT_EQ(miner.status(messages.boostMiners, "[true]"), Done);
    EXPECT_EQ(miner.status(messages.boostMiners, "[true]"), Illegal);

    // A new login does not put him back into the battle. He has to enter again, and then finds the
    // same waiting times as before, so leaving is no way to shorten them.
    miner.comeBack();
    EXPECT_EQ(miner.status(messages.dig), Illegal) << "his token is gone";
    const Json::Value back = miner.ask(messages.enterMineFight)[1];
    EXPECT_EQ(back["mvc"], dug[1]["mvc"]);
    EXPECT_EQ(back["mic"], dug[1]["mic"]);
    EXPECT_GT(back["mvc"].asInt64(), begin) << "server time, whatever the clock on the wall says";
    EXPECT_EQ(back["cis"], false);
    const Json::Value men = miner.ask(messages.mineBoosts)[1];
    // Which of the three values a boost raises is left open, but one paid boost makes a sum of 1.
    // The refused second one has added nothing.
    EXPECT_EQ(men["aa"].asInt() + men["da"].asInt() + men["wa"].asInt(), 1);
    EXPECT_EQ(miner.state()["mines"]["silver"], dug[2]);
    EXPECT_EQ(miner.status(messages.moveToMine, "[4]"), Illegal);
    // Jumps exactly to the end of the waiting time. Before, a refusal could have come from the
    // wait; now distance alone can be the reason, since his token is back in the camp.
    day.server.jump(double(back["mvc"].asInt64() - begin));
    EXPECT_EQ(miner.status(messages.moveToMine, "[7]"), Illegal) << "too far from the camp";
    EXPECT_EQ(miner.status(messages.leaveMineFight), Done);
    EXPECT_EQ(miner.status(messages.moveToMine, "[4]"), Illegal);
}

TEST(PracticeMines, NobodyPaysForNothing) {
    EventDay day(21, kDayOfMines);
    Warrior miner(day.server, "Zhao", Wei);
    miner.status(messages.enterMineFight);
    // Merges a few values into the player and leaves the others as they are, so each step changes
    // just what its check is about.
    const auto with = [&](const char* state) {
        miner.edit([&](Json::Value& player) { merge(player, json::parse(state)); });
    };

    // Scouting costs 5: from 14 there remain 9, which is too little for a boost. Below, 4 is one
    // short for scouting and 189 one short for the other price.
    with(R"({"playerInfo": {"gl": 14}})");
    EXPECT_EQ(miner.ask(messages.scoutMines), json::parse("[0, [0, 0, 0, 0, 0, 0]]"));
    EXPECT_EQ(miner.has("gl"), 9);
    EXPECT_EQ(miner.status(messages.boostMiners, "[true]"), Illegal);
    with(R"({"playerInfo": {"gl": 4, "jg": 189}})"); // it costs 190
    EXPECT_EQ(miner.status(messages.scoutMines), Illegal);
    EXPECT_EQ(miner.status(messages.boostMiners, "[false]"), Illegal);
    // He has plenty of money now, so the refusal must come from the men he has already gained.
    // Both purses have to stay untouched.
    with(R"({"playerInfo": {"gl": 50, "jg": 900}, "mines": {"aa": 20, "wa": 10}})");
    EXPECT_EQ(miner.status(messages.boostMiners, "[true]"), Illegal);
    EXPECT_EQ(miner.has("gl"), 50);
    EXPECT_EQ(miner.has("jg"), 900);

    // Tokens are gone when they have done their work.
    EXPECT_EQ(miner.status(messages.callMiners), Illegal);
    EXPECT_EQ(miner.status(messages.disturbMine, "[4]"), Illegal);
    EXPECT_EQ(miner.status(messages.moveToMine, "[7, true]"), Illegal);
    miner.makeReady();
    // He has all his tokens, and still it is refused, as there is nobody to disturb. The next
    // answer shows the last three tokens unspent, so the attempt has cost nothing.
    EXPECT_EQ(miner.status(messages.disturbMine, "[4]"), Illegal) << "nobody is there";
    with(R"({"playerInfo": {"sn": 5}})");
    EXPECT_EQ(miner.ask(messages.callMiners), json::parse("[0, [0, 1, 1, 1]]"));
    // Calling the miners fills his men from 5 up to the maximum and spends the first token. The
    // move after it spends the third.
    EXPECT_EQ(miner.has("sn"), miner.has("snm"));
    EXPECT_EQ(miner.ask(messages.moveToMine, "[18, true]")[2], json::parse("[0, 1, 0, 1]"));
}

TEST(PracticeMines, AnEveningIsLivelyAndFairToTheWeak) {
    constexpr int kSeconds = 30 * 60, kYears = 3;
    int changes = 0, attacks = 0, alliances = 0;
    for (int year = 0; year < kYears; ++year) {
        // The three evenings are played on worlds two, three and four years old, so the result
        // does not hang on a single course of events.
        Evening evening(2 + year);
        ASSERT_EQ(evening.ask(messages.enterMineFight)[0], Done);
        Json::Value owners, ranking;
        bool isAllied = false;
        int64_t attackedAt = 0;
        int defeats = 0;
        for (int second = 0; second < kSeconds; ++second) {
            // Most of these commands are refused because he must wait or is too far away, and
            // their answers are ignored on purpose. Whatever is allowed in a second gets done.
            for (const int spot : {1, 2, 4, 3, 5}) // he goes out whenever he can
                evening.ask(messages.moveToMine, "[" + std::to_string(spot) + "]");
            evening.ask(messages.dig);
            for (const World::Push& push : evening.pass()) {
                if (push.message == messages.mineFight) {
                    // The first map differs from the empty value and counts as a change too, which
                    // hardly matters against the hundreds expected at the end.
                    changes += push.msg[1] != owners;
                    owners = push.msg[1];
                    const bool isAlliedNow = push.msg[2] != json::parse("[0, 0, 0]");
                    // Counts the moment an alliance begins, not each map on which it still stands.
                    alliances += isAlliedNow && !isAllied;
                    isAllied = isAlliedNow;
                } else if (push.message == messages.attackedAtMine) {
                    ++attacks;
                    defeats += push.msg[1].asBool();
                    // At least two minutes must lie between two attacks on him. The time starts at
                    // 0, so the first attack always passes.
                    EXPECT_GE(evening.world.now(), attackedAt + 2 * kMinute);
                    attackedAt = evening.world.now();
                } else if (push.message == messages.mineResults) {
                    ranking = push.msg[0];
                }
            }
        }
        // The ranking stays null until the results are pushed, so this fails if the battle has not
        // ended within its 1800 seconds.
        ASSERT_TRUE(ranking.isObject()) << "it ends by itself";
        // Starting from the largest int lets the first row pass. From then on nobody may have more
        // silver than the one before him; equal amounts are allowed.
        int last = INT_MAX;
        for (int place = 0; place < int(ranking["hrl"].size()); ++place) {
            const Json::Value& row = ranking["hrl"][place];
            EXPECT_EQ(row["er"], place);
            EXPECT_LE(row["sil"].asInt(), last);
            last = row["sil"].asInt();
        }
        EXPECT_EQ(ranking["hrl"].size(), 50u);
        EXPECT_EQ(ranking["mr"]["en"], "Zhao");
        EXPECT_GT(ranking["mr"]["sil"], 0);
        EXPECT_LE(defeats, 4) << "nobody is driven back again and again";
        std::vector<int64_t> kingdoms;
        for (const Json::Value& row : ranking["krl"]) kingdoms.push_back(row["et"].asInt64());
        ASSERT_EQ(kingdoms.size(), 3u);
        // The strongest kingdom must stay below twice the weakest: with 1000 for the last, the
        // first may have 1999.
        EXPECT_LT(std::ranges::max(kingdoms), 2 * std::ranges::min(kingdoms));
        EXPECT_EQ(evening.ask(messages.dig)[0], Illegal);
    }
    // Three evenings of 1800 seconds are 5400 seconds, so there must be more than 540 changes in
    // all.
    EXPECT_GT(changes, kYears * kSeconds / 10) << "something happens every ten seconds";
    EXPECT_GT(attacks, 0);
    EXPECT_GT(alliances, 0);
}

// Lords wear what fits their level. Whoever does the same can raid the middle, and a newcomer the edge.
TEST(PracticeMines, GearAndTrainingOpenTheMiddle) {
    constexpr int kEdge = 2, kMiddle = 4, kPlain = 7, kFine = 19; // depths, and the first pieces of two sets
    // The same level 30 with plain gear is tried at two depths: it must win at least 60 of 100
    // raids at the edge but at most 10 in the middle. At level 85 with fine gear the middle is
    // open, yet at 95 percent at most it is never a matter of course.
    const struct {
        int level, set, depth, least, most; // percent of his raids
    } kCases[] = {{30, kPlain, kEdge, 60, 100}, {30, kPlain, kMiddle, 0, 10}, {85, kFine, kMiddle, 40, 95}};
    for (const auto& [level, set, depth, least, most] : kCases) {
        Evening evening(2);
        Player player(evening.world, 1001);
        player.state["castle"]["bl"][0]["lv"] = level;
        for (Json::Value& hero : player.state["general"]["agl"]) {
            hero["glv"] = hero["slv"] = level;
            // The pieces of a set have consecutive numbers, one for each slot, so the first number
            // plus the slot gives the item. The hero wears the number that addItem returns, not
            // the number of the kind.
            for (int slot = 0; slot < ModelEquipmentDefine::TYPE_COUNT; ++slot) {
                const int item = addItem(player, set + slot);
                findItem(player, item)->level = level;
                hero["ee"][slot] = item;
            }
        }
        // Has to come after all gear is on, so that his men are worked out from what the heroes
        // wear.
        player.settle();
        ASSERT_EQ(evening.ask(messages.enterMineFight)[0], Done);
        int raids = 0, wins = 0;
        for (int tries = 0; tries < 60; ++tries) {
            // Sixty tries at 25 seconds are 1500 seconds, so the last raid still falls within the
            // half hour.
            evening.pass(25);
            // Gives back all tokens and ends the waiting before each try. The test measures
            // strength, and neither waiting nor earlier raids may get in its way. Calling the
            // miners then makes up for the men lost in the last raid.
            merge(player.state, json::parse(R"({"mines": {"tokens": [1, 1, 1, 1], "mvc": 0}})"));
            evening.ask(messages.callMiners);
            const mines::Field& field = evening.world.mines.getField();
            std::vector<int> foes;
            for (int spot = 0; spot < int(field.spots.size()); ++spot) {
                if (field.spots[size_t(spot)].level == depth && field.isEnemy(0, spot)) foes.push_back(spot);
            }
            if (foes.empty()) continue; // his kingdom and its ally hold them all
            // Goes round among the enemies instead of always raiding the first: with three of
            // them, try 7 takes index 1.
            const int spot = foes[size_t(tries) % foes.size()];
            const Json::Value raid = evening.ask(messages.attackMine, "[" + std::to_string(spot) + ", true]");
            // A refused command counts neither as a raid nor as a defeat, or it would spoil the
            // percentage.
            raids += raid[0] == 0;
            wins += raid[0] == 0 && raid[5] == 1;
        }
        ASSERT_GT(raids, 30);
        // Multiplies both sides instead of dividing, so nothing is rounded. With 40 raids and at
        // least 60 percent, 24 wins are just enough: 2400 against 2400.
        EXPECT_GE(100 * wins, least * raids) << level << " at " << depth;
        EXPECT_LE(100 * wins, most * raids) << level << " at " << depth;
    }
}

// Whoever has left keeps his place in the ranking; who comes late finds the same battle as anybody.
TEST(PracticeMines, ItIsOneBattleForAll) {
    EventDay day(21, kDayOfMines);
    Warrior zhao(day.server, "Zhao", Wei), sun(day.server, "Sun", Wu);
    zhao.status(messages.enterMineFight);
    zhao.status(messages.moveToMine, "[4]");
    const int silver = zhao.ask(messages.dig)[2].asInt();
    ASSERT_GT(silver, 0);
    zhao.status(messages.leaveMineFight);
    // Sun comes in the last minute, when the lords have been at it for 29 minutes without him. The
    // map he sees must show that.
    day.server.jump(29 * kMinute);
    ASSERT_EQ(sun.status(messages.enterMineFight), Done);
    const Json::Value map = sun.ask(messages.mineFight);
    EXPECT_LE(std::ranges::count(map[1], Json::Value(-1)), 2) << "lords are everywhere";
    EXPECT_NE(map[4], 0);
    EXPECT_GT(map[5], 0);
    day.server.jump(kMinute);
    ASSERT_TRUE(sun.hears(messages.mineResults));
    const Json::Value result = sun.pushed[messages.mineResults][0];
    // He has dug nothing and still gets a row of his own, with 0 silver and his kingdom, 2.
    EXPECT_TRUE(holds(result["mr"], json::parse(R"({"en": "Sun", "ek": 2, "sil": 0})")));
    int64_t total = 0;
    for (const Json::Value& kingdom : result["krl"]) total += kingdom["et"].asInt64();
    // The kingdoms together must have more than Zhao alone has dug, since the lords dig too.
    EXPECT_GT(total, silver);
    // This request gives anything still on its way to Zhao the chance to arrive. Without it the
    // check that he got no results could pass just because it came too early.
    zhao.ask(messages.hour);
    EXPECT_FALSE(zhao.pushed.contains(messages.mineResults)) << "he is back in his castle";
    EXPECT_EQ(sun.status(messages.enterMineFight), EnterMines::NotNow);
}
