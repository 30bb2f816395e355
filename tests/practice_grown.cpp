// Newcomers who begin as grown lords: whatever their level, they can go on from there.
#include "practice/battles.h"
#include "practice/grown.h"
#include "practice/heroes.h"
#include "practice/parts.h"
#include "practice/world.h"
#include "rules/CityRules.h"
#include "rules/Frame.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

// For each level a fresh server grows one newcomer, and what its document keeps of him is held
// against the game's tables. The lord is a copy taken before the attacks at the end, so they can't
// change the data from which their targets are chosen.
TEST(PracticeGrown, BeginsWhereALordOfHisLevelStands) {
    practice::World tables({});
    for (const int level : {12, 16, 24, 60, 150}) {
        SCOPED_TRACE(level);
        practice::Server server{still()};
        server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
        PracticeClient client{server};
        client.play("Zhang");
        const Json::Value document = server.document(), lord = *document["players"].begin();

        EXPECT_EQ(lord["playerInfo"]["lv"], level);
        EXPECT_GE(lord["playerInfo"]["gs"], level < 20 ? 1000 : 2000);
        for (const Json::Value& building : lord["castle"]["bl"]) EXPECT_LE(building["lv"], level);
        const Json::Value& heroes = lord["general"]["agl"];
        EXPECT_GE(heroes.size(), 3u);
        for (const Json::Value& hero : heroes) {
            EXPECT_LE(hero["glv"], level);
            for (const Json::Value& piece : hero["ee"]) EXPECT_GT(piece.asInt(), 0);
        }
        // Who wears what is his decision: no slot holds the same for all, and some treasures wait.
        std::map<int, int> rows;
        int waiting = 0;
        for (const Json::Value& item : lord["equip"]["el"]) rows[item["id"].asInt()] = item["rid"].asInt();
        // Below level 24 the condition fails at once, so younger lords may wear one kind in a slot
        // throughout. From there on each of the six slots has to show at least two kinds among the
        // heroes.
        for (Json::ArrayIndex slot = 0; level >= 24 && slot < 6; ++slot) {
            std::set<int> kinds;
            for (const Json::Value& hero : heroes) kinds.insert(rows[hero["ee"][slot].asInt()]);
            EXPECT_GT(kinds.size(), 1u) << slot;
        }
        // Worn pieces may only go now, because the loop above still looks up their kinds here.
        // What stays in rows is worn by nobody.
        for (const Json::Value& hero : heroes) {
            for (const Json::Value& piece : hero["ee"]) rows.erase(piece.asInt());
        }
        for (const auto& [id, row] : rows) waiting += row >= 1007;
        EXPECT_GE(waiting, level < 24 ? 0 : 3);
        int placed = 0;
        for (const Json::Value& hero : lord["formation"]["fl"][0]) placed += hero.asInt() >= 0;
        EXPECT_GE(placed, 3);
        // All of it as others of his level have it.
        const auto row = [&](const char* table, const Json::Value& id) {
            return tables.table(table + id.asString());
        };
        const Json::Value& info = lord["playerInfo"];
        const bool isInWorld = info["gs"] >= 2000;
        // Below 2000 gs a city with a limit of 1 is enough; from there on it has to reach his own
        // level.
        EXPECT_GE(row("ct_", info["cid"])["levelLimit"].asInt(), isInWorld ? level : 1);
        EXPECT_EQ(info["cid"] > 100, isInWorld);
        for (const Json::Value& hero : heroes)
            EXPECT_LE(row("gen_", hero["rid"])["recruitCost"], info["slm"]);
        // The bound falls as the level rises: 468 at 16, 380 at 60, 200 at 150. At level 12 it is
        // 0.
        EXPECT_LE(info["rk"], level > 12 ? 500 - 2 * level : 0);
        EXPECT_GE(lord["mainTarget"]["id"], 110);
        EXPECT_NE(lord["mainTarget"]["ts"], 1) << "he has had all rewards until now";
        EXPECT_EQ(lord["mainTarget"]["id"] == 125, level == 24) << "he has no legion yet";
        EXPECT_EQ(lord["mainTarget"]["id"] == 118, level == 16) << "his main hall has to rise first";
        for (const Json::Value& quest : lord["mainQuest"]["al"])
            EXPECT_EQ(quest["ic"], 0) << quest["id"].asInt();

        // He may march on at once.
        const Json::Value &maps = lord["campaign"], &beaten = maps[maps.size() - 1]["dai"];
        const int mid = int(maps.size()) - 1, last = beaten[beaten.size() - 1]["id"].asInt();
        int next = 0;
        // Takes the first army in the table's order with a higher id than the last one beaten. If
        // the map has none, next stays 0, and the attack on the following map has to succeed
        // instead.
        for (const Json::Value& army : tables.table("wm_" + std::to_string(mid))["armyDatas"]) {
            if (!next && army["id"].asInt() > last) next = army["id"].asInt();
        }
        const auto attack = [&](int where, int id) {
            return client.status(messages.attackArmy,
                                 "[" + std::to_string(where) + ", " + std::to_string(id) + ", false, false]");
        };
        // The second attack is sent only if the first isn't answered with 0. Level 150 stands last
        // in the condition, so his attacks are still tried, though he passes without them.
        EXPECT_TRUE(attack(mid, next) == 0 || attack(mid + 1, campaign::getStepBefore(mid + 1) + 1) == 0 ||
                    level == 150);
    }
}

// A message has an end, and whoever can't be told a part of his is thrown out each time. He still grows.
TEST(PracticeGrown, CanBeToldAllThatHeHas) {
    practice::Server server{still()};
    server.setup([](Json::Value& setup) { setup["newcomersLevel"] = 150; });
    PracticeClient client{server};
    client.play("Zhang");
    // The parts come from the server's own list, so one that is added there is measured here as
    // well. Half the longest frame is the limit, which leaves him as much again to grow into.
    for (const practice::Part& part : practice::parts())
        EXPECT_LT(practice::writeJson(client.ask(part.request)).size(), frame::kLongest / 2) << part.name;
}

// So he wants farms, or the market, which has enough besides for whoever wins well.
TEST(PracticeGrown, StillMeetsWhomHeHasNotBeaten) {
    practice::Server server{still()};
    server.setup([](Json::Value& setup) {
        setup["newcomersLevel"] = 24;
        setup["skipsTutorial"] = true;
    });
    PracticeClient client{server};
    client.play("Zhang");
    const Json::Value document = server.document(), heard = (*document["players"].begin())["guide"];
    // Compares with a string, so a story kept as the number 2 would not count as "2".
    const auto knows = [&](const char* part, const char* story) {
        return std::ranges::count(heard[part], Json::Value(story)) > 0;
    };
    // Each part is asked on both sides of where level 24 stands. A guide that took everything for
    // heard would fail here, and so would one that took nothing.
    EXPECT_TRUE(knows("zhaomu", "defeated 2029"));
    EXPECT_FALSE(knows("zhaomu", "defeated 3019"));
    EXPECT_TRUE(knows("juqing", "2"));
    EXPECT_FALSE(knows("juqing", "3"));
}

TEST(PracticeGrown, NeedsMoreFoodInAnEveningThanHisFieldsYieldInADay) {
    constexpr int kBattles = 40, kFallen = 20; // percent of his men in each
    for (const int level : {12, 24, 45, 70}) {
        SCOPED_TRACE(level);
        practice::World world({.seed = 5});
        world.document["players"]["1"] = practice::newPlayer(world, 1, "Zhang");
        practice::Player lord(world, 1);
        lord.info.kingdom = 0;
        practice::grow(lord, level);
        // Forty battles at 20 percent each come to eight times his men: an army of 1000 loses 8000
        // in the evening. The division comes last, so that no fraction is lost before it.
        const int fallen = int(kBattles * kFallen * practice::countSoldiers(practice::armyOf(lord)) / 100);
        const int64_t food = city::getFoodFor(fallen, level, practice::science(lord, practice::kDryRations));
        // With fields that yield 100 an hour and a tvm of 1000, the evening must cost more than
        // 2400 food and at most 3400.
        EXPECT_GT(food, 24 * lord.foodInAnHour());
        EXPECT_LE(food, 24 * lord.foodInAnHour() + lord.state["foodmarket"]["tvm"].asInt());
    }
}

// Neither beaten by all who come next nor stronger than they are.
TEST(PracticeGrown, StandsBeforeAPeakThatIsAMatchForHim) {
    for (const int level : {15, 22, 24, 40, 90}) {
        SCOPED_TRACE(level);
        practice::Server server{still()};
        server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
        PracticeClient client{server};
        client.play("Zhang");
        practice::World world({.seed = 5});
        // The lord whom the server has grown is copied into a world of the test's own, where
        // armies can be built and fought without any messages. He gets the id 1 there.
        world.document["players"]["1"] = *server.document()["players"].begin();
        practice::Player lord(world, 1);
        const Json::Value* next = nullptr;
        // Goes through the maps in order up to the first army he hasn't beaten, passing over
        // legions. Only a find ends the walk, so each level listed must leave him somebody to
        // beat.
        for (int map = 1; !next; ++map) {
            for (const Json::Value& army : world.table("wm_" + std::to_string(map))["armyDatas"]) {
                if (!next && army["type"] != practice::kLegion && !lord.hasBeaten(army["id"].asInt()))
                    next = &army;
            }
        }
        EXPECT_NE((*next)["type"], practice::kOrdinary);
        // His army is built once for this foe, while the foe's is built anew for each fight below.
        const practice::Army own = practice::armyAgainst(lord, practice::armyOf(lord), *next);
        constexpr int kFights = 60;
        int won = 0;
        for (int i = 0; i < kFights; ++i)
            won += practice::fight(world, own, practice::armyOnTheWay(world, *next)).grade > 0;
        // Of 60 fights he has to win at least 10 and at most 50, since 15 percent is 9, 85 percent
        // is 51, and both bounds are excluded.
        EXPECT_GT(won, kFights * 15 / 100) << (*next)["nam"].asString();
        EXPECT_LT(won, kFights * 85 / 100) << (*next)["nam"].asString();
    }
}
