// The lords who live on the practice server.
#include "practice/messages.h"
#include "practice/player.h"
#include "practice/world.h"

#include <gtest/gtest.h>

#include <map>
#include <set>
#include <utility>

using namespace practice;

// The roll taken here refers to the same Lord objects as the realm, or the address check against
// findByName would fail. The second world has another seed, and the names must still agree by id.
TEST(Realm, isInhabitedByLordsWhoAreTheSameEverywhereAndGrow) {
    World world({}), other({.seed = 7});
    const Roll<Lord> before = world.realm.lords();
    std::map<int, int> kingdoms, cities;
    for (const Lord& lord : before) {
        EXPECT_EQ(lord.name, other.realm.find(lord.id)->name);
        EXPECT_EQ(world.realm.findByName(lord.name).get(), &lord);
        EXPECT_FALSE(lord.heroes.empty()) << lord.name;
        EXPECT_LE(lord.level, world.table("ct_" + std::to_string(lord.city))["levelLimit"].asInt());
        ++kingdoms[lord.kingdom];
        ++cities[lord.city];
    }
    EXPECT_EQ(kingdoms.size(), 3u);
    // With three kingdoms an even share is a third of kLords, so more than a quarter each leaves
    // room for some unevenness.
    for (const auto& [kingdom, count] : kingdoms) EXPECT_GT(count, Realm::kLords / 4);
    EXPECT_GT(cities[1], 2 * Realm::kCastlesAPage) << "neighbours for beginners";
    const auto looksLike = [&](int one, int other) {
        return world.realm.find(one)->portrait == world.realm.find(other)->portrait;
    };
    // Only neighbours in the order of lordsByZeal() are compared, so a portrait may return further
    // down. Both calls must give the same container, or the iterators could not be compared.
    EXPECT_EQ(std::ranges::adjacent_find(lordsByZeal(), looksLike), lordsByZeal().end()) << "in lists";
    for (const Legion& legion : world.realm.legions()) EXPECT_GT(legion.members.size(), 5u) << legion.name;

    for (const int days : {30, 30}) { // whoever looks at them may finish, whatever happens meanwhile
        world.clock.jump(days * kDay);
        world.realm.find(1);
    }
    int grown = 0;
    for (const Lord& lord : world.realm.lords()) {
        // Ids run from 1 without gaps in the order of the roll, so lord 1 stands at index 0.
        const Lord& then = before[size_t(lord.id) - 1];
        EXPECT_GE(lord.level, then.level);
        grown += lord.level > then.level;
    }
    EXPECT_GT(grown, Realm::kLords / 2);
}

TEST(Realm, neighboursFightInDifferentManners) {
    World world({});
    std::set<std::vector<int>> lineups;
    Manner last = Manner::None;
    for (const int id : lordsByZeal()) {
        const Lord& lord = *world.realm.find(id);
        // std::exchange hands back the manner of the lord before and stores this one's for the
        // next turn. Since it begins with None, the first lord must have a real manner.
        EXPECT_NE(world.realm.armyOf(id).manner, std::exchange(last, world.realm.armyOf(id).manner)) << id;
        EXPECT_EQ(lord.heroes.size(), countHeroes(lord.level)) << id;
        if (lord.heroes.size() > 2) lineups.insert(lord.heroes);
    }
    EXPECT_GT(lineups.size(), 100u);
}

TEST(Realm, hasLordsInEveryCityAndTheBestStayAheadOfPlayers) {
    World world({});
    // How far somebody comes who plays each day: `beginner_days` of bench/ tells it.
    for (const auto& [day, player] : {std::pair{0, 30}, {10, 66}, {20, 101}, {30, 120}, {45, 146}}) {
        // The jump is relative, so the time since the opening is taken off: with 10 days gone, day
        // 20 needs a jump of 10 days.
        world.clock.jump(double(day * kDay) - double(world.clock.now() - world.document["opened"].asInt64()));
        std::map<int, int> cities;
        int ahead = 0;
        for (const Lord& lord : world.realm.lords()) {
            ++cities[lord.city];
            ahead += lord.level > player;
        }
        EXPECT_GE(ahead, 3) << day;
        for (int kingdom = 1; kingdom <= kKingdoms; ++kingdom) {
            // A kingdom's cities are numbered without gaps from 100 times its number plus 1, so
            // kingdom 2 begins at 201, and the first missing table ends the loop.
            for (int city = 100 * kingdom + 1; !world.table("ct_" + std::to_string(city)).isNull(); ++city)
                EXPECT_GE(cities[city], 1) << "city " << city << " on day " << day;
        }
    }
}

TEST(Realm, keepsEverybodysCastleInItsPlaceWhileOthersComeAndGo) {
    World world({});
    const std::vector<int> before = world.realm.castles(1);
    world.document["players"]["1001"] = newPlayer(world, 1001, "Zhao");
    const std::vector<int> with = world.realm.castles(1);
    EXPECT_EQ(std::ranges::count(with, 1001), 1);
    world.clock.jump(30 * kDay); // many have moved on
    const std::vector<int> after = world.realm.castles(1);
    int stayed = 0;
    for (size_t place = 0; place < after.size(); ++place) {
        const auto old = std::ranges::find(with, after[place]);
        // A 0 marks an empty place. Lords who are new in the city are not in the old list and may
        // take any place.
        if (after[place] && old != with.end()) {
            EXPECT_EQ(size_t(old - with.begin()), place) << after[place];
            ++stayed;
        }
    }
    // Without this the loop above would also pass if nobody had stayed.
    EXPECT_GT(stayed, 10);
    EXPECT_LT(std::ranges::count(after, 0), int(after.size()));
}
