// Raids on the practice server: teams gather with its lords, and what their battles bring.
#include "practice/messages.h"
#include "practice/raids.h"
#include "rules/Messages.h"
#include "tests/players/raid.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <climits>

using namespace practice;

namespace {

// Takes a lord through raids by the client's requests: he founds or joins a team, waits for the
// server's lords, orders them, marches and reads the report. Time is moved with jump(), and each
// look at a team asks the server again, so the tests see who has come or gone since. Raider
// prepares the lord for the host and finds his team by the founder's name; the other helpers build
// on that. One test leaves the server out and lets lords fight in a World of its own.
constexpr const char* kHost = "[0, 1021]";

// The constructor brings the lord to the host before his first request, so a test can found a team
// at once.
struct Raider : PracticeLord {
    Raider() { edit(bringToHost); }
    int status(RequestId request, const std::string& arguments) {
        return client.ask(request, arguments)[0].asInt();
    }
    // Recognises his team by the founder's name, so it doesn't find one that he has merely joined.
    // Without a team it returns an empty text, and number() then sends an empty list of arguments.
    std::string team() { // his own, or none
        // Kept in a variable because the loop runs over a part of it; before C++23 a loop over
        // ask(...)[2] would outlive the answer.
        const Json::Value teams = client.ask(messages.raidTeams, kHost);
        for (const Json::Value& team : teams[2]) {
            if (team["fn"] == "Zhang") return team["id"].asString();
        }
        return "";
    }
    std::string number() { return "[" + team() + "]"; }
    // The founder comes first, the others follow in the order in which they march.
    Json::Value members() { return client.ask(messages.raidTeam, number())[3]; }
};

} // namespace

TEST(PracticeRaid, LordsComeToAPlayersTeamUntilItIsFull) {
    Raider lord;
    // The third number is the lowest level the team takes. The fourth says who may join: 0 for
    // everybody, 1 for his kingdom, 2 for his legion.
    ASSERT_EQ(lord.status(messages.foundTeam, "[0, 1021, 10, 0, true]"), Done);
    EXPECT_EQ(lord.members().size(), 1u);
    EXPECT_EQ(lord.status(messages.attackAsTeam, lord.number()), AttackAsTeam::TooFew)
        << "alone he would only lose his soldiers";
    ASSERT_EQ(lord.status(messages.foundTeam, "[0, 1021, 10, 0, true]"), Done)
        << "a new one takes the old one's place";

    ASSERT_EQ(lord.client.ask(messages.speak, R"([55, "", "Come!", "1021,0", 1001])")[3], "Come!");
    EXPECT_EQ(lord.client.ask(messages.speak, R"([6, null, "Anybody?"])")[3], "Anybody?");
    lord.server.jump(2);
    // Two seconds after the call at least one has come; the next jump makes it twenty in all.
    EXPECT_GE(lord.members().size(), 2u) << "whoever calls needn't wait";
    lord.server.jump(18);
    const Json::Value members = lord.members();
    ASSERT_EQ(members.size(), 5u) << "within twenty seconds";
    // Starts at 1, since the founder is not held to the level he asks for.
    for (Json::ArrayIndex i = 1; i < 5; ++i) EXPECT_GE(members[i]["lv"], 10);

    const std::string second = members[1]["pi"].asString();
    EXPECT_EQ(lord.status(messages.expelFromTeam, "[" + lord.team() + ", " + second + "]"), Done);
    // Ten minutes are ample time for the empty place to be filled again, but not by the one he
    // sent away.
    lord.server.jump(600);
    for (const Json::Value& member : lord.members()) EXPECT_NE(member["pi"].asString(), second);

    EXPECT_EQ(lord.status(messages.disbandTeam, lord.number()), Done);
    EXPECT_EQ(lord.team(), "");
}

TEST(PracticeRaid, TellsHowATeamWouldFareWithHim) {
    Raider lord;
    // One number for each team that gathers, or -1 where the server names none.
    const auto chances = [&] {
        std::vector<int> all;
        const Json::Value teams = lord.client.ask(messages.raidTeams, kHost);
        for (const Json::Value& team : teams[2]) all.push_back(team.get("vi", -1).asInt());
        return all;
    };
    const std::vector<int> weak = chances();
    ASSERT_FALSE(weak.empty());
    EXPECT_EQ(chances(), weak) << "the same armies, the same number";
    for (const int wins : weak) EXPECT_TRUE(wins >= 0 && wins <= 10) << wins;
    // With -1 on each place of each formation he has no army, so there is nothing to reckon with.
    lord.edit([](Json::Value& player) { // he has nobody to lead
        for (Json::Value& places : player["formation"]["fl"]) {
            for (Json::Value& hero : places) hero = -1;
        }
    });
    for (const int wins : chances()) EXPECT_EQ(wins, -1);
}

// Whatever it advises comes true as soon as the founder does it.
TEST(PracticeRaid, NamesWhoWouldFallAndWhoShouldMarchAhead) {
    Raider lord;
    const auto own = [&] {
        const Json::Value teams = lord.client.ask(messages.raidTeams, kHost);
        for (const Json::Value& team : teams[2]) {
            if (team["fn"] == "Zhang") return team;
        }
        return Json::Value();
    };
    // Who gathers is left to chance, and not each team has something to gain from another order. A
    // new team is founded up to twelve times until one gets advice.
    bool isAdvised = false;
    for (int tries = 0; tries < 12 && !isAdvised; ++tries) {
        ASSERT_EQ(lord.status(messages.foundTeam, "[0, 1021, 0, 0, true]"), Done);
        lord.server.jump(20);
        // Members and forecast are asked for one after the other without a jump between them, so
        // that both speak of the same team.
        const Json::Value members = lord.members(), team = own();
        ASSERT_EQ(team["du"].size(), members.size());
        EXPECT_LT(team["du"][0]["vi"], 5) << "a newcomer before a captain of the host";
        // The forecast in du must list the members in marching order. The one named by up should
        // move one place ahead: if he stands at 3, he is sent to 2. Then uv, the number promised
        // for that order, must be what the server gives as vi.
        for (Json::ArrayIndex place = 0; place < members.size(); ++place) {
            EXPECT_EQ(team["du"][place]["pi"], members[place]["pi"]);
            if (members[place]["pi"] != team["up"]) continue;
            isAdvised = true;
            EXPECT_GT(team["uv"], team["vi"]);
            EXPECT_EQ(lord.status(messages.placeInTeam, "[" + lord.team() + ", " + team["up"].asString() +
                                                            ", " + std::to_string(place - 1) + "]"),
                      0);
            EXPECT_EQ(own()["vi"], team["uv"]);
        }
    }
    EXPECT_TRUE(isAdvised);
}

TEST(PracticeRaid, NobodyStandsAboutForEver) {
    Raider lord;
    ASSERT_EQ(lord.status(messages.foundTeam, "[0, 1021, 0, 0, true]"), Done);
    lord.server.jump(20);
    // Remembers the last of the five, to see how long this very lord stays.
    const Json::Value last = lord.members()[4]["pi"];
    const auto isThere = [&] {
        const Json::Value members = lord.members();
        return std::any_of(members.begin(), members.end(),
                           [&](const auto& one) { return one["pi"] == last; });
    };
    // He has been there for up to 120 seconds when the founder opens his formations. A hundred
    // seconds after that he still waits, two hundred after it he has left: preparing buys time,
    // but not for ever.
    lord.server.jump(100);
    lord.client.ask(messages.formations); // he prepares himself
    lord.server.jump(100);
    EXPECT_TRUE(isThere());
    lord.server.jump(100);
    EXPECT_FALSE(isThere());
    lord.server.jump(10);
    EXPECT_EQ(lord.members().size(), 5u) << "others still come";
}

// Whoever closes the game, or loses it with the server, has nobody who could tell him at once.
TEST(PracticeRaid, ATeamThatHasNotWaitedIsToldInALetter) {
    const PracticeFile file;
    Options kept = still();
    // Both servers save to the same file, which is how the second learns of a team that the first
    // one had.
    kept.save = file.path;
    Json::Value account;
    const auto found = [](PracticeClient& client) {
        EXPECT_EQ(client.status(messages.foundTeam, "[0, 1021, 0, 0, true]"), Done);
    };
    // Comes back as a player would and counts the letters about his team. It uses account, which
    // is filled in further down, so it can't be called before he has registered.
    const auto hears = [&](Server& server, PracticeClient& client) {
        client.enter(account);
        client.ask(messages.findRole);
        server.jump(1);
        EXPECT_EQ(client.ask(messages.countMails)[0], Done);
        int told = 0;
        const Json::Value mails = client.ask(messages.mails);
        for (const Json::Value& mail : mails[0]["ml"])
            told += mail["ct"].asString().starts_with("Your team against the Host of Guangzong");
        client.ask(messages.mails); // he has kept them
        return told;
    };
    {
        Server server(kept);
        PracticeClient client(server);
        account = client.play("Zhang");
        server.edit([](Json::Value& document) { bringToHost(only(document)); });
        found(client);
        // He goes while his team still gathers, so a letter must tell him what became of it.
        client.leave();
        EXPECT_EQ(hears(server, client), 1);
        client.leave();
        EXPECT_EQ(hears(server, client), 0) << "once";
        // This team is still waiting when the block ends, and client and server go with it.
        found(client);
    }
    Server server(kept);
    PracticeClient client(server);
    EXPECT_EQ(hears(server, client), 1) << "the server has begun anew";
}

TEST(PracticeRaid, VictoryBringsMeritAndOpensTheRoad) {
    Raider lord;
    // The levels are raised this far so that the victory doesn't hang on who happens to join him.
    lord.edit([](Json::Value& player) { // he is no burden
        player["castle"]["bl"][0]["lv"] = player["general"]["agl"][0]["glv"] = 150;
        for (Json::Value& science : player["science"]["scl"]) science = 50;
    });
    lord.status(messages.foundTeam, "[0, 1021, 0, 0, true]");
    lord.server.jump(600);
    // Read after the team was founded, so the order that is missing below was spent on marching.
    const int orders = lord.state()["playerInfo"]["jl"].asInt();
    ASSERT_EQ(lord.status(messages.attackAsTeam, lord.number()), Done);
    ASSERT_TRUE(lord.client.hears(messages.battleReport));
    EXPECT_TRUE(lord.client.pushed[messages.battleReport][1].asString().starts_with("mfd"));
    EXPECT_GT(lord.state()["playerInfo"]["jg"], 0);
    lord.client.get(
        lord.server.url("/reports/br_legion/" + lord.client.pushed[messages.battleReport][1].asString()));
    // The first list holds the team's armies, the founder's in front, the second those of the
    // host.
    const Json::Value armies = lord.client.json()["ai"];
    // The two agree because he had no merit before this raid.
    EXPECT_EQ(armies[0][0]["rd"], lord.state()["playerInfo"]["jg"]) << "what he reads is what he has";
    ASSERT_FALSE(armies[1].empty());
    for (const Json::Value& army : armies[1]) EXPECT_EQ(army["rd"], 0) << "the host's fight for their bread";
    EXPECT_EQ(lord.state()["playerInfo"]["jl"], orders - 1);
    // The host is now among the armies he has beaten.
    EXPECT_EQ(lord.state()["campaign"][0]["dai"][1]["id"], 1021);
    EXPECT_EQ(lord.team(), "");

    std::string praise;
    // Notes whispers from here on. They are pushed without being asked for, so a request follows
    // each jump to have them read.
    lord.client.listener = [&](ReplyId message, const Json::Value& line) {
        if (message == messages.speak && line[0] == chat::kWhisper) praise = line[3].asString();
    };
    lord.server.jump(30);
    lord.client.ask(messages.player);
    EXPECT_EQ(praise, "") << "he still sees the battle";
    // Ninety seconds after the battle in all; after thirty there must be no word yet.
    lord.server.jump(60);
    lord.client.ask(messages.player);
    EXPECT_NE(praise, "") << "from one who stood beside him";
}

TEST(PracticeRaid, WhoeverBeatsNobodyHasHalfTheMerit) {
    Raider lord;                  // a newcomer: the others must do it without him
    int own = 0, least = INT_MAX; // of those who have beaten somebody
    // Needs a raid that is won while the founder himself beats nobody, which is left to chance. It
    // tries up to twelve times and stops at the first that fits; own stays 0 if none does, and the
    // test fails after the loop.
    for (int raid = 0; raid < 12 && !own; ++raid) {
        // Fills up his orders before each raid, as every march costs one.
        lord.edit([](Json::Value& player) { player["playerInfo"]["jl"] = 9; });
        ASSERT_EQ(lord.status(messages.foundTeam, "[0, 1021, 0, 0, true]"), Done);
        lord.server.jump(600);
        ASSERT_EQ(lord.status(messages.attackAsTeam, lord.number()), Done);
        ASSERT_TRUE(lord.client.hears(messages.battleReport));
        lord.client.get(
            lord.server.url("/reports/br_legion/" + lord.client.pushed[messages.battleReport][1].asString()));
        const Json::Value armies = lord.client.json()["ai"];
        const auto hasFallen = [](const Json::Value& army) { return army.isMember("by"); };
        // An army of the host that carries by has been beaten. The raid is passed over if one of
        // them still stands or if the founder has a victory of his own in wn.
        if (!std::all_of(armies[1].begin(), armies[1].end(), hasFallen) || armies[0][0]["wn"] != 0) continue;
        own = armies[0][0]["rd"].asInt();
        // Looks for the smallest merit among those who won a fight. If the founder has 50, even
        // that one must have 100 or more.
        for (const Json::Value& army : armies[0]) {
            if (army["wn"].asInt() > 0) least = std::min(least, army["rd"].asInt());
        }
    }
    ASSERT_GT(own, 0);
    EXPECT_GE(least, 2 * own);
}

TEST(PracticeRaid, TheFounderSaysInWhichOrderTheyMarch) {
    Raider lord;
    ASSERT_EQ(lord.status(messages.foundTeam, "[0, 1021, 0, 0, true]"), Done);
    lord.server.jump(20);
    const std::string team = lord.team();
    // Asks for a member to be moved to a place, counted from 0, where the founder stands.
    const auto places = [&](const Json::Value& member, int place) {
        return lord.status(messages.placeInTeam,
                           "[" + team + ", " + member.asString() + ", " + std::to_string(place) + "]");
    };
    const Json::Value before = lord.members();
    ASSERT_EQ(before.size(), 5u);
    const Json::Value &founder = before[0]["pi"], &last = before[4]["pi"];
    // With five in the team the places run from 0 to 4. Nobody may take the founder's place 0, and
    // -1 and 5 lie outside.
    for (const int place : {-1, 0, 5}) EXPECT_EQ(places(last, place), -1) << place;
    EXPECT_EQ(places(founder, 1), -1) << "he leads";
    EXPECT_EQ(places(77, 1), -1) << "a stranger";
    // The last moves to place 1 and those between move back by one: of 0 1 2 3 4 it makes 0 4 1 2
    // 3.
    EXPECT_EQ(places(last, 1), 0);
    const Json::Value now = lord.members();
    EXPECT_EQ(now[1]["pi"], last);
    EXPECT_EQ(now[2]["pi"], before[1]["pi"]);

    const Json::Value ahead = lord.client.ask(messages.raidTeams, "[0, 1021, 1021]")[3]["battle"];
    EXPECT_EQ(ahead["dad"]["nam"], "Zhang Liang") << "whom he would meet";
    ASSERT_EQ(lord.status(messages.attackAsTeam, "[" + team + "]"), Done);
    ASSERT_TRUE(lord.client.hears(messages.battleReport));
    lord.client.get(
        lord.server.url("/reports/br_legion/" + lord.client.pushed[messages.battleReport][1].asString()));
    // The report must list the armies in the order he chose, not in the order in which they came.
    EXPECT_EQ(lord.client.json()["ai"][0][1]["na"], now[1]["na"]);

    // His own team has marched, so the first in the list belongs to someone else. There he is a
    // mere member and may not move anybody.
    const std::string others = lord.client.ask(messages.raidTeams, kHost)[2][0]["id"].asString();
    ASSERT_EQ(lord.status(messages.joinTeam, "[" + others + ", true]"), Done);
    EXPECT_EQ(lord.status(messages.placeInTeam, "[" + others + ", " + founder.asString() + ", 1]"),
              LeadTeam::IsNoFounder);
}

TEST(PracticeRaid, ACallReachesThoseWhomTheTeamTakes) {
    Raider lord;
    // Without a legion he could not found the third team, which takes members of his legion alone.
    lord.edit([](Json::Value& player) { player["playerInfo"]["legionId"] = 1; });
    // He calls in form 55 each time, but the server answers with the form that fits whom the team
    // takes: 55 for everybody, 54 for his kingdom, 52 for his legion.
    for (const auto& [restriction, form] : {std::pair("0", 55), {"1", 54}, {"2", 52}}) {
        ASSERT_EQ(lord.status(messages.foundTeam, "[0, 1021, 0, " + std::string(restriction) + ", true]"),
                  Done);
        EXPECT_EQ(lord.client.ask(messages.speak, R"([55, "", "Come!", "1021,0", 1001])")[0], form);
        lord.server.jump(20); // nobody calls without a pause
    }
}

TEST(PracticeRaid, LordsMarchWithWhoeverJoinsThem) {
    Raider lord;
    const Json::Value teams = lord.client.ask(messages.raidTeams, kHost)[2];
    ASSERT_EQ(teams.size(), 2u);
    EXPECT_EQ(lord.status(messages.joinTeam, "[" + teams[0]["id"].asString() + ", true]"), Done);
    EXPECT_EQ(lord.status(messages.attackAsTeam, lord.number()), Illegal) << "the founder decides";
    // The moment of departure on the server's clock, about twenty-five seconds after he has
    // joined.
    const int64_t march = lord.client.ask(messages.raidTeams, kHost)[2][0]["mt"].asInt64();
    EXPECT_NEAR(double(march - lord.server.now()), 25, 2) << "and tells when";
    // Four jumps of five seconds make twenty, fewer than the twenty-five announced. The request
    // after each lets the client read what has been pushed.
    for (int i = 0; i < 4; ++i) {
        lord.server.jump(5);
        lord.client.ask(messages.hour);
    }
    EXPECT_TRUE(lord.client.hears(messages.battleReport)) << "nobody waits once all are there";
}

// But not for ever.
TEST(PracticeRaid, LordsWaitForWhoeverLinesUpHisHeroes) {
    Raider lord;
    const std::string team = lord.client.ask(messages.raidTeams, kHost)[2][0]["id"].asString();
    ASSERT_EQ(lord.status(messages.joinTeam, "[" + team + ", true]"), Done);
    // Lets time pass and checks that he is still in the team, which also means that it has not
    // marched. Forty seconds are more than the twenty-five a team would otherwise wait, so each of
    // these checks needs what he did just before it.
    const auto waits = [&](const char* when, int seconds = 40) {
        lord.server.jump(seconds);
        EXPECT_EQ(lord.status(messages.raidTeam, "[" + team + "]"), Done) << when;
    };
    waits("he has just come", 9);
    lord.client.ask(messages.formations);
    waits("he has opened his formation");
    lord.client.ask(messages.chooseFormation, "[0]");
    waits("he has changed it");
    // Opening his formation every twenty seconds no longer helps: after another hundred seconds
    // they have left with him.
    for (int i = 0; i < 5; ++i) {
        lord.client.ask(messages.formations);
        lord.server.jump(20);
    }
    EXPECT_EQ(lord.status(messages.raidTeam, "[" + team + "]"), InTeam::NotInTeam)
        << "he has had time enough";
}

// He has lost his connection without the server's knowing, so that what it told him there piles up.
TEST(PracticeRaid, AnOldConnectionTakesNobodyAlong) {
    Raider lord;
    lord.status(messages.foundTeam, "[0, 1021, 0, 0, true]");
    constexpr int kMoreThanFits = 600;
    // The old client reads none of this. 600 messages of 32,000 characters are over 19 million,
    // more than the connection holds, so the server is left with a client that takes nothing more.
    for (int i = 0; i < kMoreThanFits; ++i) lord.server.push(ReplyId(9998), std::string(32000, '.'));
    PracticeClient anew(lord.server);
    // The same account enters a second time while the old connection is still open.
    ASSERT_EQ(anew.enter(lord.account), 0);
    anew.ask(messages.findRole);
    EXPECT_EQ(anew.ask(messages.raidTeams, kHost)[2].size(), 2u)
        << "his team has ended; those of the lords gather";
    // The new team belongs to the new connection. When the old one closes at last, the server must
    // not end this team too, so three are expected: his and the two of the lords.
    ASSERT_EQ(anew.status(messages.foundTeam, "[0, 1021, 0, 0, true]"), Done);
    lord.client.leave();
    anew.ask(messages.hour);
    EXPECT_EQ(anew.ask(messages.raidTeams, kHost)[2].size(), 3u);
}

TEST(PracticeRaid, WhomATeamDoesNotWantHearsWhy) {
    Raider lord;
    PracticeClient other(lord.server);
    other.play("Liu");
    lord.server.edit([](Json::Value& document) {
        for (Json::Value& player : document["players"]) bringToHost(player);
    });
    // Gives the founder a kingdom and a legion that the other player doesn't share, so that both
    // restrictions can turn him away.
    lord.edit([](Json::Value& player) {
        player["playerInfo"]["kid"] = 1;
        player["playerInfo"]["legionId"] = 3;
    });
    constexpr struct {
        const char* team;
        // Twenty seconds are enough for lords to fill the team. The other teams are tried at once,
        // before being full could become the reason.
        int age; // in seconds
        JoinTeam answer;
    } kTeams[] = {{"[0, 1021, 10, 0, true]", 0, JoinTeam::LevelTooLow},
                  {"[0, 1021, 0, 1, true]", 0, JoinTeam::OtherKingdom},
                  {"[0, 1021, 0, 2, true]", 0, JoinTeam::OtherLegion},
                  {"[0, 1021, 0, 0, true]", 20, JoinTeam::Full}};
    for (const auto& [team, age, answer] : kTeams) {
        ASSERT_EQ(lord.status(messages.foundTeam, team), Done);
        lord.server.jump(age);
        EXPECT_EQ(other.status(messages.joinTeam, "[" + lord.team() + ", true]"), answer) << team;
    }

    ASSERT_EQ(lord.status(messages.foundTeam, "[0, 1021, 0, 0, true]"), Done);
    const std::string team = lord.team(), joins = "[" + team + ", true]";
    ASSERT_EQ(other.status(messages.joinTeam, joins), Done);
    // The other player has joined before any time was let pass, so he stands right behind the
    // founder.
    const std::string member = lord.members()[1]["pi"].asString();
    EXPECT_EQ(lord.status(messages.expelFromTeam, "[" + team + ", " + member + "]"), Done);
    ASSERT_TRUE(other.hears(messages.joinTeam)) << "at once";
    // The refusal must last beyond the message, or he could walk in again at once.
    EXPECT_EQ(other.status(messages.joinTeam, joins), JoinTeam::IsSentAway) << "when he comes back, too";
}

// Also when the world has grown, and high up, where few lords are.
TEST(PracticeRaid, LordsBeatAHostInMostRaidsButNotInAll) {
    constexpr int kTries = 24;
    // Each pair is a host and the number of days the world has run before the raids begin; the
    // same host is tried early and late.
    for (const auto& [host, day] : {std::pair{3020, 5}, {3020, 60}, {10030, 25}}) {
        World world({.clock = [] { return int64_t(1'800'000'000); }, .seed = 3});
        world.clock.jump(double(day * kDay));
        int won = 0;
        for (int i = 0; i < kTries; ++i) {
            bool isWon = false;
            // Returns how many lords took part, six against the lower hosts and nine against those
            // from 10000 on, and reports the outcome through isWon.
            EXPECT_EQ(lordsAgainst(world, host, isWon), host < 10000 ? 6 : 9);
            won += isWon;
        }
        // Of 24 raids at least 3 and at most 23 must be won, so that a host is neither hopeless
        // nor a gift.
        EXPECT_GE(won, 3) << host << " on day " << day;
        EXPECT_LT(won, kTries) << host << " on day " << day;
    }
}

TEST(PracticeRaid, SaysWhyNot) {
    Raider lord;
    // Each case gives a change to his state, a request, its arguments and the answer expected. An
    // empty change leaves him as he was, so the nine orders of the second case also serve the
    // later ones, which must be refused for other reasons than a lack of orders.
    lord.play(
        {{R"({"playerInfo": {"jl": 0}})", messages.foundTeam, "[0, 1021, 0, 0, true]", FoundTeam::NoOrders},
         {R"({"playerInfo": {"jl": 9}})", messages.foundTeam, "[0, 1021, 0, 2, true]",
          Illegal}, // he has no legion
         {"", messages.foundTeam, "[0, 1021, 100, 0, true]",
          FoundTeam::NobodyComes},                                   // nobody has come so far
         {"", messages.foundTeam, "[0, 1020, 0, 0, true]", Illegal}, // no host
         {"", messages.foundTeam, "[1, 2030, 0, 0, true]", FoundTeam::NotOpen},
         {"", messages.joinTeam, "[77, true]", JoinTeam::Gone},
         {"", messages.leaveTeam, "[77]", InTeam::NotInTeam},
         {"", messages.disbandTeam, "[77]", LeadTeam::IsNoFounder}});
}
