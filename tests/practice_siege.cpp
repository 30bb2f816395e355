// The evenings' sieges on the practice server.
#include "practice/messages.h"
#include "practice/muster.h"
#include "practice/player.h"
#include "practice/sieges.h"
#include "rules/EncouragementRules.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace practice;

namespace {

constexpr int64_t kMinute = 60;

// Reduces the siege records to city and holder, so that two worlds can be compared by outcome
// alone. A siege without "ol" gives null, which asInt() reads as 0, the same as a city that nobody
// holds.
Json::Value holders(World& world) {
    Json::Value all;
    for (const std::string& city : world.document["realm"]["sieges"].getMemberNames())
        all[city] = world.document["realm"]["sieges"][city]["ol"];
    return all;
}

// A legion that may storm cities, and one of its leaders at a practice server.
class Leader : public PracticeClient {
public:
    // play() must come first, because the edit takes the first entry of "players" and expects it
    // to be this one. So a Leader has to be the first to play on his server.
    explicit Leader(Server& server) : PracticeClient(server), server(server) {
        play("Zhao");
        World world({});
        const Roll<Legion> legions = world.realm.legions();
        // The legion comes from a separate default World, not from the server. This holds as long
        // as both number their legions alike, and the roll must not be empty, since the iterator
        // is read at once.
        legion = std::ranges::max_element(legions, {}, &Legion::level)->id;
        server.edit([&](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["gs"] = 12000;
            player["playerInfo"]["legionId"] = legion;
            player["playerInfo"]["gl"] = 100;
            player["playerInfo"]["sn"] = 1000;
            player["castle"]["bl"][0]["lv"] = 40;
            player["legion"]["si"]["lo"] = 0;
        });
    }
    Json::Value city(int id) { return ask(messages.siege, "[" + std::to_string(id) + "]")[1]; }
    // Tries the cities 0 to 9 in order. An empty first name in "an" means that no legion has
    // signed up, an empty "ol" that none holds the city. If all are taken it returns -1, which
    // callers must check before they put the number into a request.
    int freeCity() { // that nobody storms or holds
        for (int id = 0; id < 10; ++id) {
            if (city(id)["an"][0] == "" && city(id)["ol"] == "") return id;
        }
        return -1;
    }

    Server& server;
    int legion = 0;
};

} // namespace

// Nobody watches: it costs next to nothing, and it doesn't matter when somebody looks.
TEST(PracticeSiege, EveningsThatNobodyWatchedAreCheapAndAlike) {
    // The seeds differ on purpose: the holders must depend neither on chance nor on how often
    // somebody looks.
    World often({}), seldom({.seed = 9});
    passSieges(often);
    passSieges(seldom);
    // The hours 0, 5, ... 355 make 72 rounds of 5 hours, 360 hours in all, which is exactly the 15
    // days that the other world jumps at once. Both clocks must end alike, or the holders couldn't
    // be compared.
    for (int hour = 0; hour < 15 * 24; hour += 5) {
        often.clock.jump(5 * kHour);
        passSieges(often);
    }
    seldom.clock.jump(15 * kDay);
    // A copy, not a reference, so that it keeps the number from before the 15 days are made up
    // for.
    const Json::Value reports = seldom.document["nextReport"];
    passSieges(seldom);
    EXPECT_EQ(seldom.document["nextReport"], reports) << "no battle is fought out";
    EXPECT_EQ(holders(often), holders(seldom));

    std::map<int, int> cities;
    // Turns the list round, from city and holder to holder and number of cities. Key 0 gathers the
    // cities without a holder, which is why it alone may count more than one below.
    for (const Json::Value& holder : holders(seldom)) ++cities[holder.asInt()];
    EXPECT_GT(cities.size(), 2u) << "legions hold cities";
    for (const auto& [legion, count] : cities) EXPECT_TRUE(legion == 0 || count == 1) << legion;
}

TEST(PracticeSiege, ALegionStormsOneCityADay) {
    World world({});
    // The clock jumps after each round, so day 0 is looked at before any time has passed.
    for (int day = 0; day < 12; ++day, world.clock.jump(kDay)) {
        passSieges(world);
        std::map<int, int> storms;
        for (const Json::Value& siege : world.document["realm"]["sieges"]) {
            for (const Json::Value& legion : siege["tonight"]["by"]) ++storms[legion.asInt()];
        }
        // Of the twelve days 4 and 8 must be without storms. Day 0 is a multiple of 4 as well, and
        // the leading "day &&" excepts it.
        EXPECT_EQ(storms.empty(), day && day % 4 == 0) << "only in winter, on day " << day;
        for (const auto& [legion, count] : storms) EXPECT_EQ(count, 1) << legion << " on day " << day;
    }
}

// Players come before lords, who read it in their channel.
TEST(PracticeSiege, TellsALegionWhoTakesItsPlace) {
    Server server;
    Leader leader(server);
    server.jump(5 * kHour);
    const std::string own = leader.ask(messages.lookUpPlayer, R"(["Zhao"])")[1]["ln"].asString();
    std::string other;
    int city = 0;
    // Looks for a city where another legion has the first place and the second is still empty. The
    // loop adds one to city before it tests other again: if city 3 fits, it ends with city at 4,
    // hence the city - 1 in the request.
    for (; city < 10 && other.empty(); ++city) {
        const Json::Value names = leader.city(city)["an"];
        if (names[0] != "" && names[0] != own && names[1] == "") other = names[0].asString();
    }
    ASSERT_FALSE(other.empty());
    EXPECT_EQ(leader.status(messages.signUpForSiege, "[" + std::to_string(city - 1) + ", true]"), Done);
    // The answer to this request comes after what was pushed before it, so the line about the lost
    // place has arrived when pushed is read.
    leader.ask(messages.hour);
    EXPECT_EQ(writeJson(leader.pushed[messages.speak]), "[10002,12,\"" + own + "\",\"" + other + "\"]");
}

TEST(PracticeSiege, ALegionHoldsOneCityAndTwoStormIt) {
    Server server;
    Leader leader(server);
    server.jump(2 * kHour);
    const int city = leader.freeCity();
    ASSERT_GE(city, 0);
    // Writes the holder straight into the document, as no battle is needed to test what signing up
    // answers.
    const auto hold = [&](int id, int legion) {
        server.edit(
            [&](Json::Value& document) { document["realm"]["sieges"][std::to_string(id)]["ol"] = legion; });
    };
    // The second argument of the request says whether the legion is ready to give up the city that
    // it holds.
    const auto signUp = [&](bool givesUp) {
        return leader.status(messages.signUpForSiege,
                             "[" + std::to_string(city) + (givesUp ? ", true]" : ", false]"));
    };
    hold(city, leader.legion);
    EXPECT_EQ(signUp(true), SignUpForSiege::HoldsIt);
    hold(city, 0);
    // The remainder keeps the number between 0 and 9: after city 9 comes city 0. Now the legion
    // holds a city other than the one it wants, so the answer hangs on givesUp alone.
    hold((city + 1) % 10, leader.legion);
    EXPECT_EQ(signUp(false), SignUpForSiege::HoldsOther);
    EXPECT_EQ(signUp(true), Done);
    server.edit([&](Json::Value& document) { // two others were faster
        Json::Value& legions = document["realm"]["sieges"][std::to_string(city)]["signed"]["by"];
        // Both places go to legions other than the leader's, which overwrites his own entry from
        // the sign-up just before. Otherwise the answer would be that he has signed up already.
        legions[0] = leader.legion + 1;
        legions[1] = leader.legion + 2;
    });
    EXPECT_EQ(signUp(true), SignUpForSiege::Full);
}

TEST(PracticeSiege, NobodyIsSignedUpTwiceOrStandsInTwoPlaces) {
    Server server;
    Leader leader(server);
    server.jump(2 * kHour);
    const int city = leader.freeCity();
    ASSERT_GE(city, 0);
    const std::string here = "[" + std::to_string(city) + "]";
    const std::string sign = "[" + std::to_string(city) + ", true]";
    EXPECT_EQ(leader.status(messages.joinSiege, here), JoinSiege::NotNow);
    EXPECT_EQ(leader.status(messages.signUpForSiege, sign), Done);
    EXPECT_EQ(leader.status(messages.signUpForSiege, sign), SignUpForSiege::HasSignedUp);
    EXPECT_EQ(leader.status(messages.signUpForSiege, "[" + std::to_string((city + 1) % 10) + ", true]"),
              SignUpForSiege::StormsOther);

    // With the 2 hours from above this is 8 hours and 5 minutes after the start. Signing up is
    // over by then and the armies gather; 11 minutes later, further down, the battle has been
    // fought.
    server.jump(6 * kHour + 5 * kMinute);
    EXPECT_EQ(leader.status(messages.signUpForSiege, sign), Illegal);
    // Counts the name instead of looking for it, so that a second entry for the same player would
    // show.
    const auto standing = [&] {
        const Json::Value names = leader.ask(messages.siegeTeams, here)[1]["an"];
        return std::count(names.begin(), names.end(), "Zhao");
    };
    EXPECT_EQ(standing(), 0);
    EXPECT_EQ(leader.status(messages.boostSiege, "[" + std::to_string(city) + ", true]"), Illegal);
    // Joining again is answered with Done, too, but must not add him again: after three requests
    // he still stands there once.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(leader.status(messages.joinSiege, here), Done);
    EXPECT_EQ(standing(), 1);
    const Json::Value teams = leader.ask(messages.siegeTeams, here)[1];
    EXPECT_EQ(teams["an"][teams["an"].size() - 1], "Zhao") << "behind those who were there";
    EXPECT_EQ(teams["alv"].size(), teams["an"].size());
    EXPECT_GT(teams["amn"], 0);
    EXPECT_TRUE(teams["vi"] >= 0 && teams["vi"] <= 10);

    // Keeps the first entry of the team and puts copies of it behind, with ids from 1000000 on so
    // that no two are alike. Somebody must have joined before, or there is no entry to copy.
    // fill(0) takes the copies away again.
    const auto fill = [&](int lords) { // who have come, too
        server.edit([&](Json::Value& document) {
            Json::Value& there = document["realm"]["sieges"][std::to_string(city)]["team"];
            Json::Value lord = there[0];
            there.resize(1);
            for (int i = 0; i < lords; ++i) {
                lord["pi"] = 1000000 + i;
                there.append(lord);
            }
        });
    };
    fill(Muster::kRoom);
    EXPECT_EQ(leader.status(messages.joinSiege, here), Done) << "he only lets others go first";
    fill(0);

    // Whoever leaves his legion leaves its ranks.
    const auto serve = [&](int legion, int office, int64_t since = 0) {
        // Sets legion, office and the time of entry together. Without a time he has belonged to
        // the legion since 0, which is long enough for any siege.
        server.edit([&](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["legionId"] = legion;
            player["legion"]["si"]["lo"] = office;
            player["legionSince"] = Json::Int64(since);
        });
    };
    // 2^40 seconds are more than 30,000 years, later than any time the server's clock shows here,
    // so he counts as having just entered.
    constexpr int64_t kJustNow = int64_t(1) << 40;
    serve(leader.legion, legion::kPrivate, kJustNow);
    EXPECT_EQ(leader.status(messages.joinSiege, here), Done) << "his first legion";
    EXPECT_EQ(leader.status(messages.leaveLegion, "[]"), Done);
    EXPECT_EQ(standing(), 0);
    // The same time of entry as before his first legion, yet he is refused now: since then he has
    // left one. With since at 0, two lines on, he may join again.
    serve(leader.legion, legion::kLeader, kJustNow);
    EXPECT_EQ(leader.status(messages.joinSiege, here), JoinSiege::IsNewcomer) << "he comes from another";
    serve(leader.legion, legion::kLeader);
    EXPECT_EQ(leader.status(messages.joinSiege, here), Done);

    // What he paid for stays his when he goes and comes back.
    EXPECT_EQ(leader.status(messages.boostSiege, "[" + std::to_string(city) + ", true]"), Done);
    const Json::Value boosts = leader.ask(messages.siegeBoosts, here)[1];
    // One payment raises exactly one of the three numbers. Which one isn't fixed, so the test
    // looks at their sum.
    EXPECT_EQ(boosts["aa"].asInt() + boosts["da"].asInt() + boosts["wa"].asInt(), 1);
    EXPECT_EQ(leader.status(messages.leaveSiege, here), Done);
    EXPECT_EQ(standing(), 0);
    EXPECT_EQ(leader.status(messages.joinSiege, here), Done);
    EXPECT_EQ(leader.ask(messages.siegeBoosts, here)[1], boosts);

    server.edit([&](Json::Value& document) { // against the garrison
        document["realm"]["sieges"][std::to_string(city)]["ol"] = 0;
    });
    server.jump(11 * kMinute);
    ASSERT_TRUE(leader.hears(messages.battleReport));
    EXPECT_EQ(leader.pushed[messages.battleReport][2], 300);
    leader.get(server.url("/reports/br_kfteam/" + leader.pushed[messages.battleReport][1].asString()));
    std::set<std::string> garrison;
    // The second list of armies in the report belongs to the defenders, here the garrison, since
    // the holder was set to 0 before the battle.
    const Json::Value armies = leader.json()["ai"][1];
    for (const Json::Value& army : armies) garrison.insert(army["na"].asString());
    EXPECT_GT(garrison.size(), 1u);
    // The set drops repeated names, so the sizes agree only if no two armies share one.
    EXPECT_EQ(garrison.size(), armies.size()) << "clients know them by their names";
    EXPECT_EQ(leader.status(messages.joinSiege, here), JoinSiege::NotNow);
}

TEST(PracticeSiege, AMusterFillsUntilTheHourStrikes) {
    World world({});
    for (const int id : {1001, 1002}) {
        world.document["players"][std::to_string(id)] = newPlayer(world, id, "Zhao" + std::to_string(id));
        Player(world, id).settle();
    }
    Json::Value known;
    // Builds a new Muster for each question. What one call changes, such as who has joined or
    // paid, reaches the next through world and known, and the minute may go backwards from one
    // call to the next.
    const auto muster = [&](int battle, int minute) {
        const calendar::Hours& hours = calendar::siege::kGatherings[battle];
        return Muster(world, known, hours, {.hour = 20, .minute = minute, .day = 3});
    };
    const Muster::Side few{1, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}};
    // 60 lords are enough to fill kRoom, as the check at minute 15 shows, while the ten of the
    // other side all find room.
    Muster::Side many{2, {}};
    for (int id = 1; id <= 60; ++id) many.lords.push_back(id);

    EXPECT_LT(muster(0, 0).who(few).size(), 3u);
    size_t before = 0;
    for (int minute = 0; minute <= 15; minute += 5) {
        EXPECT_GE(muster(0, minute).who(few).size(), before);
        before = muster(0, minute).who(few).size();
    }
    EXPECT_EQ(before, few.lords.size()) << "nobody is late";
    EXPECT_EQ(muster(0, 15).who(many).size(), size_t(Muster::kRoom));
    EXPECT_FALSE(muster(0, 15).isWatched());

    // A player stands on one side, in one battle, and what he has paid for is his in the next one too.
    EXPECT_FALSE(muster(0, 14).join(1001, many)) << "no room";
    EXPECT_TRUE(muster(0, 0).join(1001, many));
    EXPECT_TRUE(muster(0, 14).isWatched());
    EXPECT_EQ(muster(0, 14).who(many).size(), size_t(Muster::kRoom)) << "a lord finds no room for him";
    EXPECT_TRUE(muster(0, 1).join(1002, few));
    Player zhao(world, 1001);
    // Enough for five boosts and no more: the rounds 0 to 4 succeed and round 5 finds no gold
    // left.
    zhao.info[kGold] = 5 * encouragement::kGold;
    for (int i = 0; i < 6; ++i) EXPECT_EQ(muster(0, 2).encourage(zhao, true).has_value(), i < 5);
    muster(0, 3).leave(1001);
    EXPECT_FALSE(muster(0, 4).has(1001));
    EXPECT_TRUE(muster(0, 4).has(1002));
    // 1002 joined the first battle and hasn't left it, but that doesn't put him into the second.
    EXPECT_FALSE(muster(1, 20).has(1002));
    EXPECT_TRUE(muster(1, 20).join(1001, few));
    const std::vector<Fighter> side = muster(1, 20).who(few);
    ASSERT_EQ(side.front().id, 1001);
    EXPECT_EQ(side.front().countBoosts(), 5);

    // Those who watch cheer once in each battle, those who fight have other worries.
    EXPECT_FALSE(muster(1, 21).cheer(1001, few.banner));
    EXPECT_TRUE(muster(1, 21).cheer(1002, many.banner));
    EXPECT_FALSE(muster(1, 22).cheer(1002, few.banner));
    EXPECT_EQ(muster(1, 23).whoCheers(many.banner), std::vector{1002});
    EXPECT_TRUE(muster(1, 23).whoCheers(few.banner).empty());
    EXPECT_TRUE(muster(0, 14).whoCheers(many.banner).empty());

    // Whoever is encouraged strikes harder and stands firmer.
    const std::vector<Army> armies = muster(1, 20).armies(side);
    // Starts at 1 because the player stands in front; the lords behind him have a plain army in
    // the realm to compare with. armies and side run in parallel.
    for (size_t i = 1; i < side.size(); ++i) {
        const Troop troop = armies[i].troops[0], plain = world.realm.armyOf(side[i].id).troops[0];
        const auto [attack, defence, streak] = side[i].boosts;
        // The boost is a percentage and the result is cut off, not rounded: 33 with 10 percent
        // gives 36.3 and so 36.
        EXPECT_EQ(troop.courage, int(plain.courage * (1 + attack / 100.0)));
        EXPECT_EQ(troop.defence, int(plain.defence * (1 + defence / 100.0)));
        EXPECT_EQ(armies[i].boosts, side[i].countBoosts());
    }
}
