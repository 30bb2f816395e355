// Legions on the practice server: players found and join them, lords come, give and go.
#include "battle/LegionRules.h"
#include "practice/conquests.h"
#include "practice/messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <map>

using namespace practice;

namespace {

struct Legionnaires {
    World world{still()};
    Legions legions{world};

    Player add(int id, const char* name, int kingdom = 0) {
        Json::Value& state = world.document["players"][std::to_string(id)];
        state = newPlayer(world, id, name);
        merge(state, parseJson(R"({"playerInfo": {"gs": 3000, "jg": 600, "sl": 90000, "gl": 100},
                                   "castle": {"bl": [{"rid": 0, "lv": 30}]}})"));
        state["playerInfo"]["kid"] = kingdom;
        Player player(world, id);
        player.settle();
        return player;
    }
    void wait(int64_t seconds) {
        for (const int64_t end = world.now() + seconds; world.now() < end;) {
            world.clock.jump(double(std::min(kHour, end - world.now())));
            legions.pass();
        }
    }
    int levelOf(int legion, size_t technology) { return legions.technologiesOf(legion)[technology].level; }
};

} // namespace

TEST(Legions, AreFoundedGrowByWhatLordsGiveAndEndWithTheLastMember) {
    Legionnaires here;
    Legions& legions = here.legions;
    Player zhao = here.add(1001, "Zhao");
    const struct {
        const char *name, *declaration;
        int answer;
    } kRefused[] = {{"", "We", 4},
                    {"A name beyond all measure", "We", 3},
                    {"Geese", "", 6},
                    {"North Wind", "We", 2},
                    {"龙龙龙龙龙龙龙龙龙龙龙龙龙", "We", 3}};
    for (const auto& c : kRefused) EXPECT_EQ(legions.found(zhao, c.name, c.declaration), c.answer) << c.name;
    EXPECT_EQ(legions.found(zhao, "龙龙龙龙龙龙龙龙龙龙龙龙", "We honk."), 0) << "twelve letters, not bytes";
    EXPECT_EQ(zhao[kMerit], 100);
    EXPECT_EQ(legions.found(zhao, "Ducks", "We quack."), -1);
    const int id = zhao["legionId"];
    ASSERT_TRUE(here.world.realm.findLegion(id));
    EXPECT_EQ(legions.leaderOf(id), 1001);
    EXPECT_GT(here.levelOf(id, 1), 0) << "what isn't listed nobody could give to";
    EXPECT_EQ(here.levelOf(id, 2), 0);

    // Lords come and wait for his word; whom he takes in belongs to it everywhere.
    here.wait(3 * kDay);
    EXPECT_EQ(legions.countMembers(id), 1);
    const std::vector<Applicant> applicants = legions.applicantsOf(id);
    ASSERT_GE(applicants.size(), 3u);
    EXPECT_EQ(legions.refuse(zhao, applicants[0].id), 0);
    EXPECT_EQ(legions.accept(zhao, applicants[0].id), 2);
    for (size_t i = 1; i < applicants.size(); ++i) EXPECT_EQ(legions.accept(zhao, applicants[i].id), 0);
    const int lord = applicants[1].id;
    EXPECT_EQ(here.world.realm.find(lord)->legion, id);
    EXPECT_EQ(here.world.realm.record(lord)["ln"], here.world.realm.findLegion(id)->name);
    here.wait(10 * kDay);
    EXPECT_GT(here.levelOf(id, legion::kHall), 1);
    EXPECT_GT(legions.membersOf(id)[0].given, legion::kLeastGiven);
    EXPECT_EQ(here.world.realm.findLegion(id)->level, here.levelOf(id, legion::kHall));

    EXPECT_EQ(legions.leave(zhao), 2) << "he leads it";
    Player later(here.world, 1001);
    for (const Member& member : legions.membersOf(id)) {
        EXPECT_EQ(legions.expel(later, member.id), member.id == 1001 ? -1 : 0);
    }
    EXPECT_EQ(here.world.realm.find(lord)->legion, 0);
    here.world.document["realm"]["sieges"]["0"]["ol"] = id;
    EXPECT_EQ(legions.leave(later), 0);
    EXPECT_FALSE(here.world.realm.findLegion(id));
    EXPECT_EQ(here.world.document["realm"]["sieges"]["0"]["ol"], 0);
}

TEST(Legions, LordsAnswerWithinTheHourAndPlayersWhenTheyPlease) {
    Legionnaires here;
    Legions& legions = here.legions;
    Player zhao = here.add(1001, "Zhao"), qian = here.add(1002, "Qian"), sun = here.add(1003, "Sun", 1);
    legions.pass();
    EXPECT_EQ(legions.apply(zhao, 1, ""), 1);
    EXPECT_EQ(legions.apply(zhao, 1, std::string(41, 'x')), 2);
    EXPECT_EQ(legions.apply(zhao, 99, "Me!"), 3);
    EXPECT_EQ(legions.apply(sun, 1, "Me!"), -1) << "of another kingdom";
    EXPECT_EQ(legions.withdraw(zhao), 1);
    EXPECT_EQ(legions.apply(zhao, 1, "Me!"), 0);
    EXPECT_EQ(legions.apply(zhao, 2, "Me!"), 4);
    here.wait(kHour);
    ASSERT_EQ(zhao["legionId"], 1);
    EXPECT_NE(legions.leaderOf(1), 1001);
    EXPECT_EQ(legions.accept(zhao, 1002), -1) << "he has no office";
    EXPECT_EQ(legions.leave(zhao), 0);

    ASSERT_EQ(legions.found(zhao, "Geese", "We honk."), 0);
    const int id = zhao["legionId"];
    EXPECT_EQ(legions.apply(qian, id, "Me!"), 0);
    here.wait(kDay);
    EXPECT_EQ(qian["legionId"], 0);
    EXPECT_EQ(legions.accept(zhao, 1002), 0);
    EXPECT_EQ(qian["legionId"], id);
    EXPECT_EQ(legions.rename(qian, "Ducks"), 1);
    EXPECT_EQ(legions.handOver(zhao, 1002), 0);
    EXPECT_EQ(legions.leaderOf(id), 1002);
    EXPECT_EQ(legions.rename(qian, "Ducks"), 0);
    EXPECT_EQ(here.world.realm.findLegion(id)->name, "Ducks");
    EXPECT_EQ(legions.expel(zhao, 1002), -1);
    EXPECT_EQ(legions.expel(qian, 1001), 0);
    EXPECT_EQ(zhao["legionId"], 0);
    EXPECT_EQ(here.world.pushes.back().message, 11721);
}

TEST(Legions, GiftsRaiseTechnologiesWithinTheDaysMeasure) {
    Legionnaires here;
    Legions& legions = here.legions;
    Player zhao = here.add(1001, "Zhao");
    EXPECT_EQ(legions.donate(zhao, 0, 100), 5);
    ASSERT_EQ(legions.found(zhao, "Geese", "We honk."), 0);
    const int id = zhao["legionId"];
    EXPECT_EQ(legions.donate(zhao, 0, 0), -1);
    EXPECT_EQ(legions.donate(zhao, 2, 100), -1) << "not discovered yet";
    EXPECT_EQ(legions.donate(zhao, 1, 100), 3) << "as high as the hall";
    EXPECT_EQ(legions.donate(zhao, 0, legion::getMostGiven(30) + 1), 2);
    EXPECT_EQ(legions.donate(zhao, 0, legion::getMostGiven(30)), 0);
    EXPECT_EQ(legions.donate(zhao, 0, 1), 2);
    EXPECT_EQ(zhao[kSilver], 84000);
    EXPECT_EQ(legions.membersOf(id)[0].given, 600);

    // The second level costs 20 * 2210.
    here.world.document["realm"]["legions"]["records"][std::to_string(id)]["cv"][0] = 44199;
    zhao.state["givenToday"] = 0;
    EXPECT_EQ(legions.donate(zhao, 0, 11), 0);
    EXPECT_EQ(here.levelOf(id, 0), 2);
    EXPECT_EQ(legions.technologiesOf(id)[0].silver, 10);
    EXPECT_EQ(here.levelOf(id, 2), 1) << "a higher hall has more to offer";
    zhao.info[kSilver] = 5;
    EXPECT_EQ(legions.donate(zhao, 1, 100), 1);
    EXPECT_EQ(legions.raiseEmblem(zhao), 0);
    EXPECT_EQ(legions.raiseEmblem(zhao), 1);
    EXPECT_EQ(here.world.realm.findLegion(id)->emblem, 2);

    // Into a legion of lords he brings his gifts without setting it back.
    Player qian = here.add(1002, "Qian");
    qian.info["legionId"] = 2;
    const std::vector<Technology> before = legions.technologiesOf(2);
    EXPECT_EQ(legions.donate(qian, 0, 5000), 0);
    const std::vector<Technology> after = legions.technologiesOf(2);
    for (size_t i = 1; i < before.size(); ++i) EXPECT_EQ(after[i].level, before[i].level);
    EXPECT_GT(std::pair(after[0].level, after[0].silver), std::pair(before[0].level, before[0].silver));
}

TEST(Legions, OfLordsHoldTheCitiesAndNeverChangeARichOneForAPoorOne) {
    World world(still());
    const Json::Value& cities = world.table("seige");
    std::map<int, int> own; // by legion: the silver of its city
    int held = 0, conquered = 0;
    int64_t seen = world.now();
    passSieges(world);
    for (const Json::Value& city : cities)
        own[world.document["realm"]["sieges"][city["id"].asString()]["ol"].asInt()] = city["output"].asInt();
    constexpr int kDays = 40;
    for (int day = 0; day < kDays; ++day) {
        world.clock.jump(kDay);
        passSieges(world);
        for (const Event& event : world.chronicle.tell(seen, world.now())) {
            if (event.kind != Event::City) continue;
            const int silver = cities[Json::ArrayIndex(event.at[0])]["output"].asInt();
            EXPECT_GT(silver, own[event.who]) << event.who << " on day " << day;
            if (!event.isWon) continue;
            own[event.whom] = 0;
            own[event.who] = silver;
            ++conquered;
        }
        seen = world.now();
        for (const Json::Value& city : world.document["realm"]["sieges"]) held += city["ol"].asInt() > 0;
    }
    EXPECT_GT(held, 3 * kDays) << "of the five within their reach";
    EXPECT_GT(conquered, kDays / 2) << "and they change hands";

    // Where a player leads, nobody else decides.
    Json::Value& player = world.document["players"]["1001"];
    player = newPlayer(world, 1001, "Zhao");
    player["playerInfo"]["legionId"] = 5;
    player["legion"]["si"]["lo"] = legion::kLeader;
    for (int day = 0; day < 8; ++day) {
        for (const Campaign& campaign : chooseCities(world, world.realm.legions(), day))
            EXPECT_NE(campaign.legion, 5);
    }
}
