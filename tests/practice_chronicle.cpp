// What happens in the practice server's world while nobody looks, and that all screens tell the same of it.
#include "practice/messages.h"
#include "practice/sieges.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"
#include "rules/ResourceUtil.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace practice;

namespace {

// The wall clock stands still, so time passes only by clock.jump, and worlds with different seeds
// still begin at the same kNoon.
Options frozen(uint32_t seed) {
    return {.start = kNoon, .clock = [] { return int64_t(1'800'000'000); }, .seed = seed};
}

} // namespace

// One world is told of in ten pieces of 7 hours, the other in one of 70 hours and with another
// seed. The pieces put together must equal the whole, so no event may be lost or told twice where
// two spans meet, and none may depend on the seed.
TEST(Chronicle, IsTheSameWhoeverLooksAndHowever) {
    World often(frozen(1)), seldom(frozen(9));
    const int64_t start = often.now();
    std::vector<Event> pieces;
    for (int i = 0; i < 10; ++i) {
        const int64_t before = often.now();
        often.clock.jump(7 * kHour);
        passSieges(often);
        for (const Event& event : often.chronicle.tell(before, often.now())) pieces.push_back(event);
    }
    seldom.clock.jump(70 * kHour);
    passSieges(seldom);
    EXPECT_EQ(seldom.chronicle.tell(start, seldom.now()), pieces);

    std::set<Event::Kind> kinds;
    for (const Event& event : pieces) kinds.insert(event.kind);
    EXPECT_EQ(kinds.size(), 6u) << "a bit of everything happens in three days";
}

TEST(Chronicle, NeighboursKnowHowOftenSomebodyWasAttackedAndNobodyBreaksHisPeace) {
    constexpr int64_t kPeace = 8 * kHour;
    World world(frozen(1));
    world.clock.jump(9 * kDay);
    const int64_t opened = world.document["opened"].asInt64();

    // A player has beaten somebody who would have had a visitor soon.
    const auto isVisited = [](const Event& event) { return event.kind == Event::Attack; };
    // Asks for the coming eight hours, so these events are foretold. The vector must outlive
    // visit, which points into it.
    const std::vector<Event> next = world.chronicle.tell(world.now(), world.now() + kPeace);
    const auto visit = std::ranges::find_if(next, isVisited);
    ASSERT_NE(visit, next.end());
    const int64_t peace = world.now() + kPeace;
    world.chronicle.protect(visit->whom, peace);
    // The same eight hours again: after protect, the foretold attack on him must be gone.
    for (const Event& event : world.chronicle.tell(world.now(), peace))
        EXPECT_FALSE(isVisited(event) && event.whom == visit->whom);
    world.clock.jump(kDay);

    std::map<int, int> attacks, attacked;
    std::map<int, int64_t> beaten;
    for (const Event& event : world.chronicle.tell(opened, world.now())) {
        if (!isVisited(event)) continue;
        ++attacks[event.who];
        ++attacked[event.whom];
        EXPECT_NE(world.realm.find(event.who)->kingdom, world.realm.find(event.whom)->kingdom);
        // A lord not yet beaten gets 0 from the map, so his first attack passes. After a defeat at
        // time T the next attack must come later than T plus eight hours. An attack that was
        // beaten off starts no peace.
        EXPECT_GT(event.time, beaten[event.whom] + kPeace) << event.whom;
        if (event.isWon) beaten[event.whom] = event.time;
    }
    // The size is read before the loop below, where attacks[lord.id] adds an entry for each lord
    // who has not attacked.
    EXPECT_GT(attacks.size(), size_t(Realm::kLords / 5));
    for (const Lord& lord : world.realm.lords()) {
        const Chronicle::Fame fame = world.chronicle.fameOf(lord.id);
        EXPECT_EQ(fame.attacks, attacks[lord.id]) << lord.name;
        EXPECT_EQ(fame.attacked, attacked[lord.id]) << lord.name;
        // The peace given by protect ended 16 hours ago, as a whole day has passed since, so one
        // that still lasts must come from a lost fight. Those that are over are not compared.
        if (fame.safeUntil > world.now()) {
            EXPECT_EQ(fame.safeUntil, beaten[lord.id] + kPeace) << lord.name;
        }
    }
}

namespace {

// Each screen has its own message, and all of them speak of the same people to somebody who comes back after
// three days.
class NumbersThatFit : public testing::Test {
protected:
    using Castles = std::map<std::string, Json::Value>; // by their lords

    void SetUp() override {
        const Json::Value account = client.play("Zhang");
        server.edit([](Json::Value& document) {
            Json::Value& player = only(document);
            player["playerInfo"]["kid"] = 0;
            player["playerInfo"]["cid"] = 101;
            player["playerInfo"]["gs"] = 12000;
            player["playerInfo"]["legionId"] = 3;
            player["playerInfo"]["en"] = 20;
            player["castle"]["bl"][0]["lv"] = 30;
        });
        // Taken down before he leaves, so that CastlesAndProfiles can compare it with what he
        // finds three days later.
        before = neighbours();
        client.leave();
        server.jump(3 * kDay);
        ASSERT_EQ(client.enter(account), 0);
        ASSERT_EQ(client.ask(messages.findRole)[0]["nn"], "Zhang");
    }

    Castles neighbours() {
        Castles all;
        // Page 0 is asked for twice, first for the number of pages and then for its castles. City
        // 101 is where SetUp has put the player, so he is found among them.
        const int pages = client.ask(messages.castlesOfCity, "[101, 0]")[1].asInt();
        for (int page = 0; page < pages; ++page) {
            const Json::Value shown =
                client.ask(messages.castlesOfCity, "[101, " + std::to_string(page) + "]");
            for (const Json::Value& castle : shown[2]["lpl"]) all[castle["nn"].asString()] = castle;
        }
        return all;
    }
    Json::Value profileOf(const Json::Value& name) {
        // writeJson puts the name in quotes and escapes it, so Zhang is asked for as ["Zhang"].
        return client.ask(messages.lookUpPlayer, "[" + writeJson(name) + "]")[1];
    }
    std::map<std::string, Json::Value> legions() {
        std::map<std::string, Json::Value> all;
        const Json::Value list = client.ask(messages.legions, "[0, 1, 50]");
        for (const Json::Value& legion : list[4]) all[legion["na"].asString()] = legion;
        return all;
    }

    Server server{still()};
    PracticeClient client{server};
    Castles before;
};

} // namespace

TEST_F(NumbersThatFit, CastlesAndProfiles) {
    int attacked = 0;
    for (const auto& [name, castle] : neighbours()) {
        const Json::Value profile = profileOf(name);
        for (const char* part : {"pi", "lv", "olv", "ln", "cid", "lp", "lg", "en", "pc", "at", "bat", "rk"})
            EXPECT_EQ(castle[part], profile[part]) << name << " " << part;
        const auto old = before.find(name);
        // Whoever was not there before has no older numbers to compare.
        if (old == before.end()) continue;
        EXPECT_GE(castle["at"], old->second["at"]) << name;
        // A lord with 2 before and 5 now adds 3. The sum must end above 0, or the screens would
        // agree only about a world in which nothing had happened.
        attacked += castle["bat"].asInt() - old->second["bat"].asInt();
    }
    EXPECT_GT(attacked, 0);
}

// As many members as it says, all of whom name it, and a leader among them.
TEST_F(NumbersThatFit, LegionsAndTheirMembers) {
    const Json::Value own = client.ask(messages.legion)[0];
    EXPECT_EQ(own["ji"], legions()[own["ji"]["na"].asString()]);
    const Json::Value members = client.ask(messages.legionMembers, "[0, 1, 50]");
    EXPECT_EQ(members[3], own["ji"]["mn"]);
    // The count is held against the list itself, so this one answer has to contain all the
    // members.
    EXPECT_EQ(members[3].asUInt(), members[4].size());
    int leaders = 0;
    for (const Json::Value& member : members[4]) {
        EXPECT_EQ(profileOf(member["na"])["ln"], own["ji"]["na"]) << member["na"].asString();
        EXPECT_EQ(profileOf(member["na"])["lv"], member["lv"]) << member["na"].asString();
        if (member["pi"] == own["si"]["pi"]) {
            EXPECT_EQ(member, own["si"]);
        }
        // Adds 1 only for a member with lo 0 who also bears the name that the legion gives for its
        // leader.
        leaders += member["lo"] == 0 && member["na"] == own["ji"]["ln"];
    }
    EXPECT_EQ(leaders, 1);
}

TEST_F(NumbersThatFit, SiegeCitiesAndTheirFlagsOnTheMap) {
    const auto known = legions();
    const Json::Value flags = client.ask(messages.world)[0]["bln"];
    int held = 0;
    // The place in the list of flags is also the number by which the siege is asked for.
    for (Json::ArrayIndex city = 0; city < flags.size(); ++city) {
        const Json::Value shown = client.ask(messages.siege, "[" + std::to_string(city) + "]")[1];
        const std::string holder = shown["ol"].asString();
        EXPECT_EQ(flags[city], naming::getFirstLetter(holder));
        EXPECT_TRUE(holder.empty() || known.contains(holder)) << holder;
        held += !holder.empty();
        for (Json::ArrayIndex i = 0; i < 2; ++i) {
            const std::string attacker = shown["an"][i].asString();
            // Where nobody attacks, the level must be -1. For an attacker who is not among the
            // legions, at throws and the test fails.
            EXPECT_EQ(shown["al"][i], attacker.empty() ? Json::Value(-1) : known.at(attacker)["lv"]);
        }
    }
    EXPECT_GT(held, 1);
}

TEST_F(NumbersThatFit, FarmersRivalsAndThePlayerHimself) {
    const Castles castles = neighbours();
    const Json::Value fields = client.ask(messages.farms), arena = client.ask(messages.arena);
    for (const Json::Value& field : fields[0]["fgl"]) { // whose farmers live there
        const Json::Value& farmer = field["pi"];
        // at throws for a farmer who has no castle in city 101.
        EXPECT_EQ(castles.at(farmer["nn"].asString())["lv"], farmer["lv"]);
    }
    for (const Json::Value& enemy : arena[1]["es"])
        EXPECT_EQ(profileOf(enemy["en"])["rk"], enemy["er"]) << enemy["en"].asString();

    const Json::Value info = client.ask(messages.player)[0];
    EXPECT_EQ(castles.at("Zhang")["lg"], info["lg"]);
    EXPECT_EQ(info["ln"], client.ask(messages.legion)[0]["ji"]["na"]);
    // SetUp gave him 20, and three days have passed.
    EXPECT_EQ(info["en"], 17) << "a day, a point";
}
