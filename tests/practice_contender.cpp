// The lord who began on the same evening as a player: when he comes for his place in the arena, and what he
// takes.
#include "practice/arena.h"
#include "practice/contender.h"
#include "practice/foes.h"
#include "practice/grown.h"
#include "practice/ladder.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "rules/ChatLines.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <set>

using namespace practice;

namespace {

constexpr int kPlayer = 1001, kPlace = 200;

// A player in the arena, without a server round him. Nobody else challenges him.
struct ArenaWorld : World {
    // Builds a grown player with the given number of won duels and puts him at place 200 by an
    // exchange with whoever stood there. The records are emptied first, so the next duel gets the
    // index duelsWon.
    explicit ArenaWorld(int duelsWon, Options options = still(), int level = 18) : World(options) {
        document["players"][std::to_string(kPlayer)] = newPlayer(*this, kPlayer, "Zhang");
        Player player(*this, kPlayer);
        player.info.kingdom = 1;
        grow(player, level);
        Json::Value& records = player.state["arena"]["rs"] = Json::arrayValue;
        for (int i = 0; i < duelsWon; ++i)
            records.append(json::parse(R"({"ia": true, "iw": true, "bri": 0})"));
        Ladder(*this).exchange(place(), kPlace);
        present = {kPlayer};
    }
    int place() { return Ladder(*this).placeOf(kPlayer); }
    int contender() { return contenderOf(*this, kPlayer); }
    // Goes forward in steps of a minute instead of one jump, so that what falls due in a minute is
    // done and heard in it. A busy player is marked anew each time, so his mark is never older
    // than that minute.
    void live(int minutes, bool isBusy = false) {
        for (; minutes > 0; --minutes) {
            clock.jump(60);
            if (isBusy) occupied[kPlayer] = now();
            Player player(*this, kPlayer);
            passContender(player);
            player.settle();
            talk.pass();
            // The exchange empties pushes, so that no line is heard twice.
            for (const Push& push : std::exchange(pushes, {})) {
                if (push.message == messages.speak && push.msg[1] == realm.nameOf(contender()))
                    heard.push_back(push.msg[3].asString());
            }
        }
    }
    // His heroes go home, so that nobody guards his place.
    void giveUp() { document["players"][std::to_string(kPlayer)]["formation"]["fl"][0] = Json::arrayValue; }
    std::vector<std::string> heard;
};

} // namespace

// Both have sent their heroes home, so nobody would defend either place. The newcomer has won only
// two duels; the other has the three that suffice in the next test, and only being busy keeps his
// place.
TEST(PracticeContender, TakesNothingFromNewcomersNorFromThoseWhoAreBusy) {
    ArenaWorld newcomer(2), busy(3);
    newcomer.giveUp();
    busy.giveUp();
    newcomer.live(240);
    busy.live(240, true);
    EXPECT_EQ(newcomer.place(), kPlace);
    EXPECT_EQ(busy.place(), kPlace);
}

TEST(PracticeContender, TakesOnePlaceAndWaitsUntilItIsWonBack) {
    ArenaWorld world(3);
    world.live(11);
    ASSERT_FALSE(world.heard.empty()) << "he says that he will come";
    EXPECT_NE(writeJson(world.document["players"]).find("In ten minutes"), std::string::npos)
        << "and writes the first time";
    EXPECT_EQ(world.place(), kPlace);
    // A copy, because giveUp empties the formation in the document. It is put back below, before
    // the odds of winning the place back are reckoned.
    const Json::Value formation = Player(world, kPlayer).state["formation"];
    world.giveUp();
    world.live(20);
    const Json::Value news = world.document["players"][std::to_string(kPlayer)]["mails"]["in"];
    EXPECT_TRUE(std::ranges::any_of(news, [&](const Json::Value& mail) {
        return mail["iap"] == false && !world.findReport(mail["ba"].asString()).empty();
    })) << "he hears of it, and can watch it";
    world.document["players"][std::to_string(kPlayer)]["formation"] = formation;
    // Ten hours more must cost him nothing: a second loss would move him away from 201.
    world.live(10 * 60);
    EXPECT_EQ(world.place(), kPlace + 1);
    EXPECT_EQ(Ladder(world).at(kPlace), world.contender());

    Player player(world, kPlayer);
    settleArena(player);
    bool isOffered = false;
    for (const Json::Value& enemy : player.state["arena"]["es"])
        isOffered |= enemy["pid"] == world.contender();
    EXPECT_TRUE(isOffered);
    // Index 3 comes after the three records of the constructor. He stood at 200 before the duel
    // and at 201 after it.
    EXPECT_TRUE(holds(player.state["arena"]["rs"][3],
                      json::parse(R"({"ia": false, "iw": false, "br": 200, "cr": 201})")));
    EXPECT_GE(foretell(world, fullArmyOf(player), contendingArmy(player)), 5) << "he can win it back";

    // Stands for his winning the place back. Three old records, the loss and at least one new
    // visit make the 5 below.
    Ladder(world).exchange(kPlace, kPlace + 1);
    world.live(60);
    EXPECT_GE(player.state["arena"]["rs"].size(), 5u) << "then he comes again";
    EXPECT_EQ(std::set(world.heard.begin(), world.heard.end()).size(), world.heard.size())
        << "each time in other words";
}

TEST(PracticeContender, IsTheSameAtAnyHourAndInAnyZone) {
    Options late = still();
    late.hour = 23;
    ArenaWorld noon(3), night(3, late);
    for (ArenaWorld* const world : {&noon, &night}) world->live(180);
    // Two zeros would be equal as well, so it must be shown first that there is a contender.
    EXPECT_TRUE(noon.contender());
    EXPECT_EQ(noon.contender(), night.contender());
    EXPECT_GT(noon.heard.size(), 2u);
    EXPECT_EQ(noon.heard.size(), night.heard.size());
    EXPECT_EQ(noon.place(), night.place());
}

TEST(PracticeContender, ComesToGrownLordsBeforeTheSieges) {
    Options evening = still();
    evening.hour = 18;
    ArenaWorld world(0, evening, 24);
    world.live(59);
    EXPECT_EQ(Player(world, kPlayer).state["arena"]["rs"].size(), 0u);
    // What was said in the first 59 minutes is dropped, so exactly one line must come in minutes
    // 60 to 64, and the duel by minute 75.
    world.heard.clear();
    world.live(5);
    EXPECT_EQ(world.heard.size(), 1u) << "he says that he will come";
    world.live(11);
    EXPECT_EQ(Player(world, kPlayer).state["arena"]["rs"].size(), 1u) << "and does";
}

TEST(PracticeContender, GoesTheSameRoad) {
    ArenaWorld world(0);
    world.live(2);
    world.heard.clear();
    int changes = 0;
    for (int army = 0; army < 60; ++army) {
        Player player(world, kPlayer);
        Json::Value& beaten = player.state["campaign"][0]["dai"];
        // One more entry counts as beaten each round, while the army he meets stays the same.
        beaten.append(beaten[0]);
        // Must be a copy: meetOnRoad changes the state, and a reference would show the new value
        // on both sides of the comparison.
        const Json::Value before = player.state["contender"]["leadsOnRoad"];
        meetOnRoad(player, player.table("wm_0")["armyDatas"][5]); // the Stones; then come the Raiders
        changes += before != player.state["contender"]["leadsOnRoad"];
        world.live(2);
    }
    for (const std::string& words : world.heard)
        EXPECT_EQ(words.find("Stones"), words.npos) << words << " So has the player.";
    EXPECT_EQ(int(world.heard.size()), changes) << "once each time";
    // Over sixty rounds that is a change about once in five to ten.
    EXPECT_GE(changes, 6);
    EXPECT_LE(changes, 12);
}
