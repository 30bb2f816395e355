// The contest for the thrones on the practice server.
#include "practice/court.h"
#include "practice/goods.h"
#include "practice/messages.h"
#include "practice/player.h"
#include "rules/Messages.h"
#include "tests/practice_evenings.h"

#include <gtest/gtest.h>

#include <set>

using namespace practice;

namespace {

// Plays the contest for a throne against the practice server and checks who gets the seats, the
// crown, the offices and the prizes. Candidate puts the clock at noon and makes one player very
// strong; the tests then jump forward, so their times of day add up from that noon: seats can be
// taken by 14:01, bets placed by 21:01, and the winner is known by 22:01. Where a test needs a
// certain outcome, it writes the seats into the server's document through change. Answers are
// mostly status numbers whose meaning depends on the request: 3 is a free seat taken for a
// challenge, but too little silver for a bet.
constexpr int64_t kMinute = 60;

// A lord of Wei who is stronger than all who want the crown, at noon of a contest's day.
struct Candidate : PracticeLord {
    // The heroes are merged in before the loops below, which raise whatever heroes the player has
    // by then. Castle level 150 is far above the 30 that a challenge asks for, and 100000 silver
    // covers a bet of 40000.
    Candidate() {
        server.jump(12 * kDay);
        edit([](Json::Value& player) {
            const Json::Value ready = json::parse(kReady); // five heroes
            for (const char* part : {"general", "formation"}) merge(player[part], ready[part]);
            player["castle"]["bl"][0]["lv"] = 150;
            player["playerInfo"]["sn"] = 60000;
            player["playerInfo"]["sl"] = 100000;
            for (Json::Value& hero : player["general"]["agl"]) {
                hero["glv"] = hero["slv"] = 150;
                for (Json::ArrayIndex i = 0; i < 3; ++i) hero["aa"][i] = 1000;
            }
            for (Json::Value& science : player["science"]["scl"]) science = 150;
        });
    }
    // Gives the first element of the answer as a number, so it suits requests that begin their
    // answer with a status. For the rest of an answer, use client.ask.
    int asks(RequestId request, const std::string& arguments = "[]") {
        return client.ask(request, arguments)[0].asInt();
    }
    Json::Value contest() { return client.ask(messages.throne, "[0]")[0]; }
    int has(const char* good) { return state()["playerInfo"][good].asInt(); }
    // Changes throne 0 in the server's own document, past all the rules of the contest. Seats
    // count from 0 here but from 1 in the messages, so seats[1] is the seat that a challenge calls
    // 2.
    void change(const std::function<void(Json::Value& throne)>& how) {
        server.edit([&](Json::Value& document) { how(document["realm"]["thrones"]["0"]); });
    }
};

// All but the numbers of reports, which count what else has happened.
Json::Value kingsOf(const World& world) {
    Json::Value all;
    for (const Json::Value& throne : world.document["realm"]["thrones"]) {
        all.append(throne["kings"]);
        all.append(throne["court"]);
    }
    return all;
}

} // namespace

// Two worlds with different seeds, one looked at every seven hours and one just once at the end,
// must come to the same kings and courts. So neither the seed nor the number of calls to
// passThrones may have a say in who wins.
TEST(PracticeThrone, HasItsKingsWhoeverLooks) {
    World often({}), seldom({.seed = 9});
    // Seven hours don't divide a day, so the looks fall at changing hours, during contests as well
    // as between them. The loop ends after 138 steps, at 966 hours.
    for (int64_t hours = 0; hours < 40 * 24; hours += 7, often.clock.jump(7 * kHour)) passThrones(often);
    // Both clocks must agree before the last look, or one world could have held a contest more.
    seldom.clock.jump(double(often.now() - seldom.now()));
    passThrones(often);
    passThrones(seldom);
    EXPECT_EQ(kingsOf(often), kingsOf(seldom));

    for (const Json::Value& throne : seldom.document["realm"]["thrones"]) {
        // Contests are four days apart, so forty days hold at least ten.
        EXPECT_GE(throne["kings"].size(), 10u);
        std::set<int> court;
        // A set drops repeats: twelve offices with one lord in two of them would leave eleven ids.
        for (const Json::Value& id : throne["court"]) court.insert(id.asInt());
        EXPECT_EQ(court.size(), 12u) << "nobody holds two offices, and none is free";
    }
}

// They are the strongest, and whoever has lost his office hears of it while he plays.
TEST(PracticeThrone, AllHearWhoIsAtTheNewCourt) {
    Candidate zhang;
    const int id = zhang.state()["playerInfo"]["pi"].asInt();
    // Zhang gets an office by hand, so that he has one to lose when the new court is formed. The
    // check below that no official has his id depends on this.
    zhang.change([=](Json::Value& throne) { throne["court"][3] = id; });
    // It is now 21:50, and the court must reach him as a push, without his asking for it.
    zhang.server.jump(9 * kHour + 50 * kMinute);
    ASSERT_TRUE(zhang.client.hears(messages.court));
    const Json::Value court = zhang.client.pushed[messages.court][1]["ol"];
    ASSERT_EQ(court.size(), 12u);

    World world(still());
    world.document = zhang.server.document();
    // A second world is built from the server's document to read the lords' levels. Its clock is
    // brought to the server's time first, so that both speak of the same moment.
    world.clock.jump(double(zhang.server.now() - world.now()));
    std::vector<int> levels;
    for (const Lord& lord : world.realm.lords()) {
        if (lord.kingdom == 0) levels.push_back(lord.level);
    }
    std::ranges::sort(levels, std::greater());
    for (const Json::Value& official : court) {
        EXPECT_NE(official["player_id"], id);
        // Levels are sorted from the highest down, so the entry a quarter of the way in is the
        // bar: with 40 lords it is index 10, the eleventh highest. Ties with it are enough.
        EXPECT_GE(world.realm.record(official["player_id"].asInt()).level, levels[levels.size() / 4]);
    }
}

TEST(PracticeThrone, TheLastContestIsStillToBeSeenByANewServer) {
    EventDay day(22, 12);
    Warrior zhang(day.server, "Zhang", Wei);
    // The reports must outlast a restart: their numbers come from the answer given after it, and
    // each must still lead to a page.
    day.restart();
    zhang.comeBack();
    const Json::Value duels = zhang.ask(messages.throne, "[0]")[0]["dbr"];
    // Two wins decide a contest, so it has two duels or three when both princes appear.
    ASSERT_GE(duels.size(), 2u);
    for (const Json::Value& duel : duels)
        EXPECT_EQ(zhang.get(day.server.url("/reports/br_pvp/" + duel.asString())), 200) << duel.asString();
}

TEST(PracticeThrone, SeatsAreFoughtForByWhoMay) {
    Candidate zhang;
    EXPECT_EQ(zhang.asks(messages.challengePrince, "[1]"), 4) << "at noon";
    // It is 14:01 and the seats are open, so the refusals that follow come from the arguments or
    // from his own state, no longer from the hour.
    zhang.server.jump(2 * kHour + kMinute);
    // Only seats 1 and 2 exist, and a missing number is refused like a wrong one.
    for (const char* nobody : {"[0]", "[3]", "[-1]", "[]"})
        EXPECT_EQ(zhang.asks(messages.challengePrince, nobody), -1);
    // Kept because the formation is emptied twice below and put back each time.
    const Json::Value formation = zhang.state()["formation"];
    zhang.edit([](Json::Value& player) {
        for (Json::Value& hero : player["formation"]["fl"][0]) hero = -1;
    });
    EXPECT_EQ(zhang.asks(messages.challengePrince, "[1]"), 5) << "without heroes";
    zhang.edit([&](Json::Value& player) {
        player["formation"] = formation;
        // Level 29 is refused and level 30 accepted, which pins the limit from both sides. The
        // formation is restored in the same edit, so the castle alone can be the reason.
        player["castle"]["bl"][0]["lv"] = 29;
    });
    EXPECT_EQ(zhang.asks(messages.challengePrince, "[1]"), -1) << "a beginner";
    zhang.edit([](Json::Value& player) { player["castle"]["bl"][0]["lv"] = 30; });
    EXPECT_EQ(zhang.asks(messages.challengePrince, "[1]"), 3) << "a free seat";
    zhang.server.jump(kMinute);
    ASSERT_TRUE(zhang.client.hears(messages.speak));
    EXPECT_EQ(writeJson(zhang.client.pushed[messages.speak]), R"([10005,29,"Zhang",0,1])")
        << "and all hear it";
    EXPECT_EQ(zhang.asks(messages.challengePrince, "[2]"), 2) << "he has one";
    EXPECT_EQ(zhang.contest()["p1"]["na"], "Zhang");
    EXPECT_EQ(zhang.contest()["cft"], 0) << "nobody has fought";

    zhang.edit([](Json::Value& player) { // his heroes go home
        for (Json::Value& hero : player["formation"]["fl"][0]) hero = -1;
    });
    // It is 20:42. He left his seat undefended a minute after taking it, before he had held it
    // against anybody, so a lord has it by now.
    zhang.server.jump(6 * kHour + 40 * kMinute);
    EXPECT_NE(zhang.contest()["p1"]["na"], "Zhang");
    zhang.edit([&](Json::Value& player) { player["formation"] = formation; });
    const std::string prince = zhang.contest()["p2"]["na"].asString();
    EXPECT_NE(prince, "") << "lords want it too";
    const std::string rival = zhang.contest()["p2"]["id"].asString();
    // Naming the holder's id when asking for the throne brings a second element, the report of the
    // battle against him, before any challenge is made.
    const Json::Value ahead = zhang.client.ask(messages.throne, "[0, " + rival + "]");
    EXPECT_GE(ahead[0]["p2"]["vi"], 9) << "he hears it before he risks anything";
    EXPECT_EQ(ahead[1]["battle"]["dad"]["nam"], prince);
    // The time the prince was last seen must fit his taking the seat: either it is -1, or it is no
    // earlier than the moment he took it.
    const int64_t seen = zhang.client.ask(messages.lookUpPlayer, "[\"" + prince + "\"]")[1]["lt"].asInt64();
    EXPECT_TRUE(seen == -1 || seen >= zhang.contest()["p2"]["since"].asInt64()) << "he was there";
    // The second number is the id of the holder he expects to meet. If somebody else holds the
    // seat, the answer is 6 and there is no battle; only the true id, below, starts one.
    for (const char* another : {"[2, 0]", "[2, 1]"})
        EXPECT_EQ(zhang.asks(messages.challengePrince, another), 6) << "he would meet a stranger";
    EXPECT_EQ(zhang.asks(messages.challengePrince, "[2, " + rival + "]"), 0);
    EXPECT_TRUE(zhang.client.hears(messages.battleReport));
    // The newest battle is the last in the list. The second variable reads the first, so their
    // order matters.
    const Json::Value contest = zhang.contest(), victory = contest["rs"][contest["rs"].size() - 1];
    EXPECT_EQ(contest["p2"]["na"], "Zhang");
    EXPECT_EQ(victory["atkn"], "Zhang");
    EXPECT_EQ(victory["defn"], prince);
    EXPECT_EQ(victory["defp"], 2);
    EXPECT_EQ(zhang.client.get(zhang.server.url("/reports/br_pvp/" + victory["bri"].asString())), 200);

    // His heroes rest for ten minutes, or for eleven gold.
    zhang.change([](Json::Value& throne) { throne["seats"][1] = Json::nullValue; });
    // The seat has just been emptied by hand, so he no longer holds one and the seat is free. What
    // stops him is the rest his heroes need after the battle.
    EXPECT_EQ(zhang.asks(messages.challengePrince, "[2]"), 1);
    zhang.edit([](Json::Value& player) { player["playerInfo"]["gl"] = 10; });
    EXPECT_EQ(zhang.asks(messages.restForThrone), 1);
    zhang.edit([](Json::Value& player) { player["playerInfo"]["gl"] = 12; });
    // The second request finds nothing left to shorten and must cost nothing: 12 gold less 11
    // leaves 1, as checked below.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(zhang.asks(messages.restForThrone), 0);
    EXPECT_EQ(zhang.has("gl"), 1);
    EXPECT_EQ(zhang.asks(messages.challengePrince, "[2]"), 3);
}

// The counterpart of the undefended seat above: there the heroes left before any rival came and
// the seat was lost, here they leave after the first defence and it is kept.
TEST(PracticeThrone, WhoHasHeldHisSeatOnceMayGoHome) {
    constexpr int64_t kFirstLord = 70 * kMinute; // he has come by then
    Candidate zhang;
    zhang.server.jump(2 * kHour + kMinute);
    ASSERT_EQ(zhang.asks(messages.challengePrince, "[1]"), 3);
    // The wait has to outlast the first lord's challenge. With a shorter one Zhang might not yet
    // have defended his seat, and would lose it once his heroes are gone.
    zhang.server.jump(kFirstLord);
    ASSERT_EQ(zhang.contest()["p1"]["na"], "Zhang");
    zhang.edit([](Json::Value& player) {
        for (Json::Value& hero : player["formation"]["fl"][0]) hero = -1;
    });
    zhang.server.jump(5 * kHour + 40 * kMinute);
    EXPECT_EQ(zhang.contest()["p1"]["na"], "Zhang");
    EXPECT_GE(zhang.contest()["rs"].size(), 1u) << "all others fight for the other seat";
}

TEST(PracticeThrone, BetsArePaidOnce) {
    for (const bool isRight : {true, false}) {
        Candidate zhang;
        // At 20:00 bets are still closed; the next jump leads to 21:01, when they are open.
        zhang.server.jump(8 * kHour);
        EXPECT_EQ(zhang.asks(messages.betOnPrince, "[1, 2]"), -1) << "too early";
        zhang.server.jump(kHour + kMinute);
        // Both numbers must be 1 or 2, and both must be given.
        for (const char* nonsense : {"[0, 1]", "[3, 1]", "[1, 0]", "[1, 3]", "[1]"})
            EXPECT_EQ(zhang.asks(messages.betOnPrince, nonsense), -1) << nonsense;
        // The bet costs 40000, so 39999 is one too few, and 50000 leaves 10000.
        zhang.edit([](Json::Value& player) { player["playerInfo"]["sl"] = 39999; });
        EXPECT_EQ(zhang.asks(messages.betOnPrince, "[1, 2]"), 3);
        zhang.edit([](Json::Value& player) { player["playerInfo"]["sl"] = 50000; });
        EXPECT_EQ(zhang.asks(messages.betOnPrince, "[1, 2]"), 0);
        EXPECT_EQ(zhang.asks(messages.betOnPrince, "[2, 1]"), -1) << "one bet";
        EXPECT_EQ(zhang.has("sl"), 10000);
        EXPECT_EQ(zhang.asks(messages.claimBet), -1) << "nobody has won";
        EXPECT_EQ(zhang.asks(messages.throneDuel, "[0, 0]"), 1) << "nor fought";

        // Emptying a seat gives the other prince the crown without a duel. The bet is on seat 1,
        // so he is right when seat 2 is emptied and wrong when seat 1 is.
        zhang.change([&](Json::Value& throne) { throne["seats"][isRight ? 1 : 0] = Json::nullValue; });
        zhang.server.jump(kHour);
        EXPECT_EQ(zhang.client.ask(messages.throneDuel, "[0, 0]"), json::parse(R"([0, ""])"))
            << "without a rival";
        EXPECT_EQ(zhang.asks(messages.claimBet), isRight ? 0 : -1);
        // A right bet answers 1 the second time and pays no more; a wrong one answers -1 both
        // times. The prize is four times the stake: 10000 and 160000 make 170000.
        EXPECT_EQ(zhang.asks(messages.claimBet), isRight ? 1 : -1);
        EXPECT_EQ(zhang.has("sl"), isRight ? 170000 : 10000);
    }
}

TEST(PracticeThrone, WhatNobodyFetchesIsPaidWhenTheNextContestBegins) {
    for (const auto& [isKing, silver] :
         {std::pair(false, 160000), {true, 200000}}) { // as the game has told him
        Candidate zhang;
        const std::string prize = "You receive " + grouped(silver) + " silver.";
        zhang.server.jump(9 * kHour + kMinute);
        // The second case places no bet: its empty request is refused, so the money he gets later
        // can only be the king's.
        EXPECT_EQ(zhang.asks(messages.betOnPrince, isKing ? "[]" : "[1, 2]"), isKing ? -1 : 0);
        const Json::Value id = zhang.state()["playerInfo"]["pi"];
        zhang.change([&](Json::Value& throne) {
            if (isKing) throne["seats"][0]["id"] = id;
            throne["seats"][1] = Json::nullValue;
        });
        // From 21:01 this leads to 13:59 four days later, one minute before the next contest
        // begins.
        zhang.server.jump(3 * kDay + 16 * kHour + 58 * kMinute);
        // The answer isn't used. The request gives the server an occasion to pay too early, which
        // the next line rules out.
        zhang.contest();
        EXPECT_EQ(zhang.countMails(prize), 0) << "he can still fetch it";
        const int before = zhang.has("sl");
        zhang.server.jump(2 * kMinute);
        EXPECT_EQ(zhang.asks(messages.claimBet), -1);
        EXPECT_EQ(zhang.countMails(prize), 1);
        EXPECT_EQ(zhang.has("sl"), before + silver);
        // Two more contests begin in eight days, and neither may pay the same prize again.
        zhang.server.jump(8 * kDay);
        zhang.contest();
        EXPECT_EQ(zhang.countMails(prize), 1);
    }
}

TEST(PracticeThrone, WhoeverMissesManyContestsIsPaidForHisOwn) {
    Candidate zhang;
    zhang.server.jump(9 * kHour + kMinute);
    ASSERT_EQ(zhang.asks(messages.betOnPrince, "[1, 2]"), 0);
    zhang.change([](Json::Value& throne) { throne["seats"][1] = Json::nullValue; });
    // Ten further contests begin in forty days without a request from him. His prize belongs to
    // the first one and must come as a single letter.
    zhang.server.jump(40 * kDay);
    zhang.contest();
    EXPECT_EQ(zhang.countMails("Your prize from the last contest for the throne"), 1);
}

TEST(PracticeThrone, TheKingChoosesHisCourtBetweenTheContests) {
    Candidate zhang;
    zhang.server.jump(8 * kHour + 40 * kMinute);
    EXPECT_EQ(zhang.asks(messages.appoint, R"([3, "Zhang", 0])"), -1) << "he isn't king yet";
    // At 20:40 a lord already holds the seat, so Zhang has to fight and the answer is 0. The free
    // seat at 14:01 gave 3.
    ASSERT_EQ(zhang.asks(messages.challengePrince, "[1]"), 0);
    zhang.server.jump(30 * kMinute);
    EXPECT_EQ(zhang.asks(messages.betOnPrince, "[1, 1]"), -1) << "princes don't bet";
    zhang.server.jump(kHour);
    // It is 22:10 and the contest is decided.
    const Json::Value contest = zhang.contest();
    ASSERT_EQ(contest["k"]["na"], "Zhang");
    EXPECT_EQ(contest["p1"]["dwn"], 2);
    EXPECT_EQ(contest["dbr"].size(), 2u) << "the third battle was not needed";
    const int silver = zhang.has("sl");
    EXPECT_EQ(zhang.asks(messages.claimBet), 0);
    EXPECT_EQ(zhang.asks(messages.claimBet), 1);
    EXPECT_EQ(zhang.has("sl"), silver + 80000);

    // The names come from a fresh world, so its lords must bear the same names as those of the
    // server.
    World world({});
    std::vector<std::string> lords[2]; // of his kingdom, and others
    for (const Lord& lord : world.realm.lords()) lords[lord.kingdom != 0].push_back(lord.name);
    const auto appoint = [&](int office, const std::string& name) {
        return zhang.asks(messages.appoint, "[" + std::to_string(office) + ", \"" + name + "\", 0]");
    };
    // Offices 1 to 11 can be given. The refusals have their own numbers: 2 for an unknown name, 4
    // for a lord of another kingdom, 5 for himself, 1 for an office already filled and 3 for a
    // lord who has one.
    EXPECT_EQ(appoint(0, lords[0][0]), -1) << "the crown is not given away";
    EXPECT_EQ(appoint(12, lords[0][0]), -1);
    EXPECT_EQ(appoint(1, "Nobody Of That Name"), 2);
    EXPECT_EQ(appoint(1, lords[1][0]), 4);
    EXPECT_EQ(appoint(1, "Zhang"), 5);
    EXPECT_EQ(appoint(1, lords[0][0]), 0);
    EXPECT_EQ(appoint(1, lords[0][1]), 1);
    EXPECT_EQ(appoint(2, lords[0][0]), 3);
    const Json::Value court = zhang.client.ask(messages.court, "[0]")[1]["ol"];
    ASSERT_EQ(court.size(), 12u);
    EXPECT_EQ(court[0]["on"], "Zhang");
    EXPECT_EQ(court[1]["on"], lords[0][0]);
    // The refused appointment must have left this office empty.
    EXPECT_EQ(court[2]["on"], "");

    // Kings draw four salaries.
    zhang.edit([](Json::Value& player) { player["playerInfo"]["olv"] = 10; });
    const int before = zhang.has("sl");
    EXPECT_EQ(zhang.asks(messages.drawSalary), 0);
    EXPECT_EQ(zhang.has("sl"), before + 4 * world.table("office")[10]["salary"].asInt());

    // From 22:10 this leads to 15:10 on the fourth day, while seats are fought for. The court is
    // closed to changes then, though Zhang is still shown as king.
    zhang.server.jump(4 * kDay - 7 * kHour); // the next contest
    EXPECT_EQ(appoint(2, lords[0][1]), -1);
    EXPECT_EQ(zhang.contest()["k"]["na"], "Zhang");
    EXPECT_EQ(zhang.contest()["igr"], 0);
    zhang.server.jump(kDay);
    const Json::Value history = zhang.client.ask(messages.pastKings, "[0, 0, 0]")[1];
    EXPECT_EQ(history["kls"], 4);
    // The list counts from 0, so he is the fourth and last of the past kings.
    EXPECT_EQ(history["history_kinglist"][3]["kn"], "Zhang");
}
