// The formation's screen tells what each place is for. Here it is counted, over thousands of first rounds.
#include "practice/battles.h"
#include "rules/ModelScienceDefine.h"
#include "rules/battle/FightControl.h"
#include "rules/battle/FightRanks.h"

#include <gtest/gtest.h>

#include <numeric>
#include <random>

using namespace practice;

// Plays random fights in FightControl and compares who loses men with what the functions in ranks
// foretell. Each fight is built as a JSON report, one army under aad, the other under dad and a
// random number under rs, then loaded, started by play() and driven on by update(). The first test
// stops after one round and tallies hits by the rows that getLot() expects; the second stops at
// the first loss and asks strikes() about each place. The seeds are fixed, so that a failure can
// be repeated.
TEST(PracticePlaces, AreStruckAndShotAtAsTheyAreCalled) {
    constexpr int kFights = 1000, kOver = 0, kLast = 5; // whom a soldier reaches
    constexpr int kFormations = ModelFormationDefine::COUNT, kHighest = 10;
    World world({.seed = 4});
    std::mt19937 random(1);
    for (const int range : {kOver, kLast}) {
        std::vector<int> fighters, foes;
        for (int hero = 1; hero <= 48; ++hero) {
            const FightSoldier& soldier = world.fightTables.hero(hero).soldier;
            if (soldier.soldierType) continue;
            fighters.push_back(hero);
            if (soldier.actionEffectRangeType == range) foes.push_back(hero);
        }
        ASSERT_FALSE(foes.empty());
        // Repeats the foes from the front until there are nine. The index also runs over what has
        // just been added, so that even one foe is enough; with four, the ninth is the first once
        // more.
        for (size_t i = 0; foes.size() < 9; ++i) foes.push_back(foes[i]);
        std::array<double, 4> hits{}, men{}; // by the number of the foe's rows that a man has to expect
        for (int i = 0; i < kFights; ++i) {
            std::vector<int> places;
            for (int place = 0; place < ranks::kAll; ++place) {
                if (ModelFormationDefine::isOpen(i % kFormations, place, kHighest)) places.push_back(place);
            }
            std::ranges::shuffle(places, random);
            // Two to five places stay, as random() % 4 is 0 to 3.
            places.resize(2 + random() % 4);
            std::ranges::shuffle(fighters, random);
            Json::Value report;
            report["aad"] = armyOf(world, "", 20, {fighters.begin(), fighters.begin() + int(places.size())});
            report["dad"] = armyOf(world, "", 20, foes);
            // The generator yields 32 bits; without the shift the upper half of its numbers would
            // not fit into an int.
            report["rs"].append(int(random() >> 1));
            for (Json::ArrayIndex one = 0; one < places.size(); ++one)
                report["aad"]["trd"][one]["fid"] = places[one];

            FightControl fight(world.fightTables);
            ASSERT_TRUE(fight.loadData(report.toStyledString()));
            fight.play();
            while (fight.isRunning() && fight.getBout() < 1) fight.update(fight.getBoutInterval());
            for (const int place : places) {
                const ranks::Lot lot =
                    ranks::getLot(place, [&](int other) { return std::ranges::count(places, other) > 0; });
                const size_t rows = size_t(range == kLast ? lot.arrows : lot.blows);
                // Here men is a loss and hides the tally of the same name. One man can count
                // several hits, one for each entry above zero, so that the quotients below may
                // exceed 1.
                for (const int men : fight.duelData().armies[0].troops[size_t(place)].lostTo)
                    hits[rows] += men > 0;
                ++men[rows];
            }
        }
        std::printf("hits in the first round, by rows that strike there: %.2f %.2f %.2f %.2f\n",
                    hits[0] / men[0], hits[1] / men[1], hits[2] / men[2], hits[3] / men[3]);
        // If men whom one row strikes take 0.5 hits on average, those whom no row strikes must
        // stay below 0.175, and those whom two strike must have 0.7 to 1.3. For three rows the
        // figure is printed but not checked.
        EXPECT_LT(hits[0] / men[0], 0.35 * hits[1] / men[1]) << range;
        EXPECT_NEAR(hits[2] / men[2], 2 * hits[1] / men[1], 0.6 * hits[1] / men[1]) << range;
    }
}

// Whoever lines up his heroes sees by arrows whom each of them would strike first.
TEST(PracticePlaces, AreStruckFirstByWhomTheArrowsName) {
    constexpr int kFights = 2000, kRanges = 6;
    World world({.seed = 4});
    std::mt19937 random(1);
    std::array<int, kRanges> seen{};
    for (int i = 0; i < kFights; ++i) {
        const int hero = 1 + int(random() % 48), from = int(random() % ranks::kAll);
        const FightSoldier& soldier = world.fightTables.hero(hero).soldier;
        if (soldier.soldierType) continue; // stratagems may fail
        std::vector<int> places(ranks::kAll);
        std::iota(places.begin(), places.end(), 0);
        std::ranges::shuffle(places, random);
        places.resize(1 + random() % 8);
        Json::Value report;
        report["aad"] = armyOf(world, "", 20, {hero});
        report["aad"]["trd"][0]["fid"] = from;
        report["dad"] = armyOf(world, "", 60, std::vector<int>(places.size(), 1));
        for (Json::ArrayIndex one = 0; one < places.size(); ++one)
            report["dad"]["trd"][one]["fid"] = places[one];
        report["rs"].append(int(random() >> 1));

        FightControl fight(world.fightTables);
        ASSERT_TRUE(fight.loadData(report.toStyledString()));
        const auto& foes = fight.duelData().armies[1].troops;
        const auto isHit = [](const FightTroop& troop) { return troop.fallen > 0; };
        fight.play();
        const FightTroop& own = fight.duelData().armies[0].troops[size_t(from)];
        // Stops at the first step in which anybody falls, so that later blows don't blur whom the
        // first one struck.
        while (fight.isRunning() && !isHit(own) && std::ranges::none_of(foes, isHit))
            fight.update(fight.getBoutInterval());
        if (std::ranges::none_of(foes, isHit)) continue; // dodged
        ++seen[size_t(soldier.actionEffectRangeType)];
        // Empty places are asked about as well: strikes() must not name one where nobody can fall.
        for (int place = 0; place < ranks::kAll; ++place)
            EXPECT_EQ(isHit(foes[size_t(place)]),
                      ranks::strikes(soldier.actionEffectRangeType, ranks::rowOf(from), place,
                                     [&](int other) { return std::ranges::count(places, other) > 0; }))
                << hero << " from " << from << " at " << place;
    }
    // Without this, a range that hardly came up would pass unnoticed.
    for (const int range : {ranks::kTarget, ranks::kLine, ranks::kRow, ranks::kLastOfRow})
        EXPECT_GT(seen[size_t(range)], 20) << range;
}
