// On which land, in whose colours and in what weather armies of the road meet.
#include "Classes/battle/FightAnimations.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/MultiFightData.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "practice/battles.h"
#include "practice/records.h"
#include "rules/CampaignRules.h"
#include "tests/battlefield.h"
#include "tests/strip.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

namespace {

// Searches the table of the army's map for its id and gives a null value if it isn't there. The
// reference points into the world's table, so the world must outlive it.
const Json::Value& rowOf(practice::World& world, int army) {
    for (const Json::Value& row :
         world.table("wm_" + std::to_string(campaign::getMapOf(army)))["armyDatas"]) {
        if (row["id"] == army) return row;
    }
    return Json::Value::nullSingleton();
}

// A lord of this kingdom attacks an army of the campaign.
Json::Value onTheRoad(int army, int kingdom) {
    // The fixed seed makes the fight come out the same in every run.
    practice::World world({.seed = 7});
    const Json::Value& row = rowOf(world, army);
    // The lord stands four levels above the army, so one of level 10 meets a lord of level 14.
    practice::Army lord = practice::armyOf(world, "Zhang Liao", row["lev"].asInt() + 4, {1, 10, 13, 36, 23});
    lord.kingdom = kingdom;
    Json::Value report = practice::fight(world, lord, practice::armyOnTheWay(world, row)).report;
    report["tp"] = 0;
    // The scene comes from the army's row, not from the fight, so it is written into the finished
    // report.
    practice::setScene(report, row);
    return report;
}

} // namespace

// Each after the one that one meets before it on the road.
TEST(BattleLands, NoTwoInARowLookAlike) {
    const Battlefield field; // pictures are there
    practice::World world({.seed = 7});
    // Maps are numbered without gaps from 0, and the first missing table ends the loop. The
    // previous scene starts as null on each map, so the first army is compared with nothing from
    // the map before.
    for (int map = 0; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        Json::Value before;
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            Json::Value scene;
            practice::setScene(scene, row);
            EXPECT_NE(scene, before) << row["nam"].asString();
            EXPECT_TRUE(Sprite::create("bg_" + scene["bid"].asString() + ".webp")->getTexture())
                << row["nam"].asString();
            before = scene;
        }
    }
}

// The map shows it around them, and so does the battle of a team.
TEST(BattleLands, HostsStandInTheSnowOfTheirMap) {
    const Battlefield field;
    practice::World world({.seed = 7});
    MultiFightData battle;
    for (int map = 0; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        // The host is the last army in the map's list, so the list must not be empty.
        const Json::Value& host = *std::prev(world.table("wm_" + std::to_string(map))["armyDatas"].end());
        battle.field = campaign::getBattlefield(host["id"].asInt());
        EXPECT_TRUE(Sprite::create(battle.getLand())->getTexture()) << host["nam"].asString();
    }
    // The loop only asks that some picture loads; this pins one army to its exact file.
    battle.field = campaign::getBattlefield(3020); // Chang'an
    EXPECT_EQ(battle.getLand(), "host_field_19.webp");
}

TEST(BattleLands, FriendAndFoeNeverWearTheSame) {
    // None lies below zero and means no colour of one's own; both sides must still get a real one.
    // If both come in the same colour, the attacker keeps it and the defender has to change.
    for (int one = int(Cloth::None); one < int(Cloth::Count); ++one) {
        for (int other = int(Cloth::None); other < int(Cloth::Count); ++other) {
            const auto [attacker, defender] = clothsFor(Cloth(one), Cloth(other));
            EXPECT_NE(attacker, defender) << one << " against " << other;
            EXPECT_TRUE(attacker > Cloth::None && defender > Cloth::None) << one << " against " << other;
            if (one >= 0) {
                EXPECT_EQ(attacker, Cloth(one)) << "whoever comes wears his own";
            }
        }
    }
}

// A sheet of their own has everything where the other one has it.
TEST(BattleLands, ArmiesOfTheFirstMapsAreToldByTheirGarb) {
    constexpr int kGarbed[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 11}; // kinds of soldiers
    const Battlefield field;
    std::set<Garb> seen;
    for (const int army : {1001, 2001, 3001, 4001, 5001}) {
        FightDuel duel;
        ASSERT_TRUE(duel.init(onTheRoad(army, 0), fightTables()));
        const Garb garb = duel.armies[1].garb;
        // The insert fails for a garb already seen, so the five armies need five different ones.
        EXPECT_TRUE(garb != Garb::Plain && seen.insert(garb).second) << army;
        // Army 0 is the lord, who attacks, and he keeps the plain garb.
        EXPECT_EQ(duel.armies[0].garb, Garb::Plain);
        for (const int kind : kGarbed) {
            AnimationsSoldierMgr* const soldiers = AnimationsSoldierMgr::shared();
            const Ref<AnimationsSoldier> plain = soldiers->getAnimationsSoldier(kind),
                                         dressed = soldiers->getAnimationsSoldier(kind, garb);
            const Texture* const usual = plain->getSheet(Cloth::Blue);
            const Texture* const own = dressed->getSheet(Cloth::Blue);
            // A different sheet proves that the garb has pictures of its own. The equal size is
            // needed because positions in one sheet must fit the other.
            EXPECT_NE(own, usual) << army << ", " << kind;
            EXPECT_EQ(own->getSize(), usual->getSize()) << army << ", " << kind;
        }
    }
}

// A lord of each kingdom in turn, on lands of all kinds.
TEST(BattleLands, MenWearTheirKingdomsColour) {
    constexpr int kArmies[] = {1001, 1002, 1008, 1016, 2001, 2007, 2010, 2016, 2026, 3001, 3012, 6004};
    Battlefield field;
    Strip strip(field.stage, {0, 0, 960, 640}, 3);
    int kingdom = 0;
    for (const int army : kArmies) {
        field.enter(onTheRoad(army, kingdom), true);
        const Image seen = field.stage.picture();
        std::array<int, 3> threads = {}; // of red, green and blue
        // Looks at 340 by 400 pixels in the left part of the picture, 136,000 in all, of which
        // more than 1000 must show the kingdom's colour.
        for (int y = 200; y < 600; ++y) {
            for (int x = 60; x < 400; ++x) {
                const uint8_t* const pixel = seen.at(x, y);
                const auto strongest = std::max_element(pixel, pixel + 3);
                const int others = pixel[0] + pixel[1] + pixel[2] - *strongest;
                // A pixel counts when one channel is above 90 and exceeds the other two together.
                // Red 150 with 60 and 50 counts, since 110 is less; with 90 and 80 it doesn't.
                // Grey never counts, whatever its brightness.
                if (*strongest > 90 && others < *strongest) ++threads[size_t(strongest - pixel)];
            }
        }
        // Maps the kingdom to its channel in the pixel: 0 to blue, 1 to green, 2 to red.
        constexpr int kColours[] = {2, 1, 0}; // of Wei, Shu and Wu
        EXPECT_GT(threads[size_t(kColours[kingdom])], 1000) << army;
        strip.add();
        // Twelve armies and three kingdoms give each kingdom four lands.
        kingdom = (kingdom + 1) % 3;
        // The old battle must be gone before the next one is entered, or its men could be counted
        // again.
        SFGameSimulator::shared()->getSceneMgr()->removeWith("fightView", true);
    }
    strip.save("battle_lands");
}
