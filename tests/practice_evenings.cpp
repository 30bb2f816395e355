// Two players and the great evenings: whoever loses his connection, and whenever the server begins anew, each
// has in the end what is his, once.
#include "tests/practice_evenings.h"
#include "rules/Messages.h"

#include "practice/mails.h"
#include "practice/messages.h"

#include <gtest/gtest.h>

#include <map>

using namespace practice;

// Works out the side that won, 0 or 1, from the armies' counts. Each win on side 1 has removed an
// army of side 0, and an army of side 0 whose wn has reached its mw is gone too. If side 0 has
// three armies, side 1 has won twice and one of the three has reached its mw, then 2 + 1 = 3 and
// side 1 is the victor. With no army on side 0 it is side 1 as well.
int victorIn(const Json::Value& report) {
    Json::ArrayIndex gone = 0;
    for (const Json::Value& army : report["ai"][1]) gone += army["wn"].asUInt();
    for (const Json::Value& army : report["ai"][0]) gone += army["wn"] == army["mw"];
    return gone == report["ai"][0].size();
}

kingdomwar::Reward rewardIn(const Json::Value& report, const std::string& name) {
    for (const int side : {0, 1}) {
        for (const Json::Value& army : report["ai"][side]) {
            if (army["na"] == name)
                return kingdomwar::getReward(army["lv"].asInt(), army["wn"].asInt(),
                                             side == victorIn(report));
        }
    }
    // He wasn't in this battle. keep() enters only rewards with silver in them, so such a report
    // isn't counted as his.
    return {};
}

namespace {

// Goes to war as a client does, and keeps count of what he is shown.
class Fighter : public Warrior {
public:
    Fighter(EventDay& day, const std::string& name, Kingdom kingdom)
        : Warrior(day.server, name, kingdom), day_(day) {
        // Only notes the report's id; live() fetches the reports afterwards. The listener holds
        // this, so a Fighter must stay where it was made.
        listener = [this](ReplyId message, const Json::Value& msg) {
            if (message == messages.warBattle && msg[1].isString()) seen_.push_back(msg[1].asString());
        };
    }
    void live() { // looks round, and does what he can
        if (!isHere) return;
        ask(messages.hour);
        if (status(messages.joinWar) == 0) {
            status(messages.volunteer);
        } else if (status(messages.watchWar) == 0) {
            // He cheers for his own kingdom if it defends, and otherwise for the attacker, even
            // when neither side is his. The battle is noted as 1 if Wu defends and as 0 if not,
            // which is its index among the war's battles.
            const Json::Value war = told(messages.warTeams);
            const int chosen = war[war["dki"] == kingdom ? "dki" : "aki"].asInt();
            if (status(messages.cheer, "[" + std::to_string(chosen) + ", 5000]") == 0)
                cheers.emplace_back(war["dki"] == Wu, chosen);
        }
        // Empties the list before the first report is fetched, so an id that arrives meanwhile is
        // kept for the next time and doesn't disturb the loop.
        for (const std::string& id : std::exchange(seen_, {})) keep(id);
    }
    void readMails() { // of battles that he hasn't seen, and of his duels
        const std::string reward = "You receive ";
        for (const Json::Value& mail : mails()) {
            const std::string id = mail["ba"].asString(), words = mail["ct"].asString();
            EXPECT_FALSE(shown.contains(id)) << name << " knows it already";
            ASSERT_NE(words.find(reward), std::string::npos) << words;
            // A mail with a report's id is about a battle, whose reward is read from the report.
            // Without one it is about a duel, and its merit stands only in the words.
            if (!id.empty()) {
                keep(id);
                continue;
            }
            std::string number = words.substr(words.find(reward) + reward.size()); // "1,002 merit."
            // std::stoi stops at the first character that is no digit: "1,002 merit." would give
            // 1, and without the comma it gives 1002.
            std::erase(number, ',');
            merit += std::stoi(number);
        }
    }

    bool isHere = true;
    int merit = 0;                                   // from duels
    std::vector<std::pair<int, int>> cheers;         // a battle, and for whom
    // Kept by the report's id, so a battle that is shown to him twice still counts once.
    std::map<std::string, kingdomwar::Reward> shown; // in the results, by the reports

private:
    void keep(const std::string& id) {
        ASSERT_EQ(get(day_.server.url("/reports/br_kfteam/" + id)), 200);
        if (const kingdomwar::Reward reward = rewardIn(json(), name); reward.silver) shown[id] = reward;
    }

    EventDay& day_;
    std::vector<std::string> seen_;
};

// Lost and Back happen to Guan alone, Restart to the server and so to both. Nothing is just a
// moment at which they look round.
enum Mishap { Nothing, Lost, Back, Restart };

} // namespace

TEST(PracticeEvenings, TheWarPaysEverybodyOnce) {
    const struct {
        const char* what;
        Kingdom kingdoms[2];
        // Two mishaps may share a second, as Restart and Back do at 2160. Equal keys keep the
        // order in which they were put in, so the server is new before Guan returns.
        std::multimap<int, Mishap> mishaps; // by seconds after nine
    } cases[] = {
        {"away until the first battle, and a new server each time",
         {Wei, Shu},
         {{-600, Lost}, {-300, Restart}, {60, Back}, {600, Restart}, {2160, Restart}}},
        {"gone in the last second", {Wei, Wei}, {{899, Lost}, {901, Back}}},
        {"gone while each battle plays",
         {Wei, Wu},
         {{910, Lost}, {930, Restart}, {1320, Back}, {2099, Lost}, {2160, Restart}, {2160, Back}}},
    };
    for (const auto& [what, kingdoms, mishaps] : cases) {
        SCOPED_TRACE(what);
        EventDay day(20);
        Fighter zhang(day, "Zhang", kingdoms[0]), guan(day, "Guan", kingdoms[1]);
        Fighter* const both[] = {&zhang, &guan};
        for (Fighter* const one : both)
            EXPECT_EQ(one->status(messages.signUpForWar, "[" + std::to_string(one->kingdom) + "]"), Done);
        const std::pair<int, int> before[] = {{zhang.has("jg"), zhang.has("sl")},
                                              {guan.has("jg"), guan.has("sl")}};

        std::multimap<int, Mishap> evening = mishaps;
        for (const int minute : {1, 15, 21, 35}) evening.emplace(60 * minute, Nothing);
        for (const auto& [second, mishap] : evening) {
            // Seconds before nine are negative: -600 gives 75000 seconds of the day, which is
            // 20:50:00. The map is sorted, so the clock only moves forward.
            const int time = 21 * 3600 + second;
            day.at(time / 3600, time / 60 % 60, time % 60);
            if (mishap == Restart) day.restart();
            if (mishap == Lost) guan.leave();
            guan.isHere = mishap == Lost ? false : mishap == Back ? true : guan.isHere;
            for (Fighter* const one : both) {
                // After a restart everybody who is here must connect again, after Back only Guan.
                // If he is away during a restart, he stays away until his own Back.
                if (one->isHere && (mishap == Restart || (mishap == Back && one == &guan))) one->comeBack();
                one->live();
            }
        }

        // What he may ask for he gets once. What he doesn't ask for comes by mail.
        const Json::Value war = day.server.document()["realm"]["war"];
        const auto winnerOf = [](const Json::Value& battle) {
            return battle["sides"][battle["victor"].asInt()].asInt();
        };
        int64_t silver[2] = {};
        for (const int i : {0, 1}) {
            Fighter& one = *both[i];
            SCOPED_TRACE(one.name);
            // Must come before the counting, since the mails add the battles that he missed to
            // shown.
            one.readMails();
            size_t battles = 0;
            for (const Json::Value& battle : war["battles"])
                battles += battle["sides"][0] == one.kingdom || battle["sides"][1] == one.kingdom;
            EXPECT_EQ(one.shown.size(), battles);
            int64_t merit = before[i].first + one.merit;
            silver[i] = before[i].second;
            for (const auto& [report, reward] : one.shown) {
                merit += reward.merit;
                silver[i] += reward.silver;
            }
            // What he had, and each reward once. A reward paid twice or lost at a restart would
            // make the sums differ.
            EXPECT_EQ(one.has("jg"), merit);
            EXPECT_EQ(one.has("sl"), silver[i]);

            int cheered = 0;
            for (const auto& [battle, kingdom] : one.cheers)
                cheered += winnerOf(war["battles"][battle]) == kingdom;
            // Only Guan asks for what his cheers have won. Zhang never does, yet the same reward
            // is added to his sum below, so by ten o'clock it must have reached him unasked.
            if (&one == &guan) {
                EXPECT_EQ(one.status(messages.claimCheer), cheered ? 0 : 1);
            }
            const int spoils = one.ask(messages.claimWarReward)[1].asInt();
            EXPECT_EQ(spoils > 0, winnerOf(war["battles"][1]) == one.kingdom);
            silver[i] += spoils + cheered * kingdomwar::getCheerReward(events::kWar.level);
        }
        // Nothing may be paid a second time, neither on asking again nor when midnight has passed.
        for (const int hour : {22, 24}) {
            day.at(hour);
            for (const int i : {0, 1}) {
                EXPECT_EQ(both[i]->status(messages.claimCheer), Once::Had);
                EXPECT_GT(both[i]->status(messages.claimWarReward), 0);
                EXPECT_EQ(both[i]->has("sl"), silver[i]) << both[i]->name;
            }
        }
    }
}

// In the first second no lord has left his camp yet: each counts a hundred of them there, and himself.
TEST(PracticeEvenings, TheMinesKnowEverybodyOnce) {
    EventDay day(20, kDayOfMines);
    Warrior zhao(day.server, "Zhao", Wei), sun(day.server, "Sun", Shu);
    sun.edit([](Json::Value& player) { // he has one weak hero
        player["formation"]["fl"][0] = json::parse("[-1, 1, -1, -1, -1, -1, -1, -1, -1]");
        player["general"]["agl"][0]["glv"] = 5;
    });
    day.at(21);
    const auto enter = [](Warrior& one, bool isReady = true) {
        EXPECT_EQ(one.status(messages.enterMineFight), Done);
        EXPECT_EQ(one.ask(messages.mineFight)[5], 101) << one.name;
        if (!isReady) return;
        one.edit([](Json::Value& player) {
            merge(player, json::parse(R"({"playerInfo": {"gl": 10}, "mines": {"tokens": [1, 1, 1, 1]}})"));
        });
    };
    enter(zhao);
    enter(sun);
    EXPECT_EQ(zhao.status(messages.moveToMine, "[7, true]"), Done);
    EXPECT_EQ(sun.status(messages.moveToMine, "[11, true]"), Done);
    EXPECT_EQ(sun.status(messages.boostMiners, "[true]"), Done);
    // The silver is read before he digs. What he digs stays with the mines and reaches his purse
    // only at the end, where the last check adds it to this sum.
    const int silver = sun.has("sl"), dug = sun.ask(messages.dig)[2].asInt();
    EXPECT_GT(dug, 0);

    // Both attack in the same second. The slower one is in his camp by then.
    for (Warrior* const one : {&zhao, &sun})
        one->edit([](Json::Value& player) { player["mines"]["mvc"] = 0; });
    EXPECT_EQ(zhao.ask(messages.attackMine, "[11]")[5], 1) << "he has won";
    EXPECT_EQ(sun.status(messages.attackMine, "[7]"), Illegal);
    EXPECT_EQ(sun.ask(messages.mineFight)[5], 101);
    EXPECT_EQ(sun.ask(messages.mineFight)[1], zhao.ask(messages.mineFight)[1]) << "one map for all";

    // However he comes back, he stands there once, with all that he had.
    const Json::Value own = sun.state()["mines"];
    EXPECT_EQ(own["silver"], dug);
    sun.leave();
    sun.comeBack();
    enter(sun, false);
    enter(sun, false);
    EXPECT_EQ(sun.state()["mines"], own);
    day.restart();
    zhao.comeBack();
    sun.comeBack();
    EXPECT_EQ(sun.status(messages.dig), Illegal) << "he isn't there yet";
    enter(zhao, false);
    enter(sun, false);
    EXPECT_EQ(sun.state()["mines"], own);
    const Json::Value men = sun.ask(messages.mineBoosts);
    EXPECT_TRUE(holds(own, men[1]));
    EXPECT_EQ(men[2], own["tokens"]);

    // Whoever has sent his heroes home by then can hold nothing.
    for (Warrior* const one : {&zhao, &sun}) one->makeReady();
    EXPECT_EQ(sun.status(messages.moveToMine, "[18, true]"), Done);
    // Empties the place of his only hero, so that nobody is left to defend the mine.
    sun.edit([](Json::Value& player) { player["formation"]["fl"][0][1] = -1; });
    EXPECT_EQ(zhao.ask(messages.attackMine, "[18, true]")[5], 1);
    ASSERT_TRUE(sun.hears(messages.attackedAtMine));
    EXPECT_EQ(sun.pushed[messages.attackedAtMine][1], true);

    // He is away when it ends.
    sun.leave();
    day.at(21, 30);
    // Waits until the results are out, so that Sun comes back after the end and not in the midst
    // of it.
    ASSERT_TRUE(zhao.hears(messages.mineResults));
    sun.comeBack();
    EXPECT_EQ(sun.status(messages.enterMineFight), EnterMines::NotNow);
    EXPECT_EQ(sun.has("sl"), silver + dug);
}

// Whatever somebody asks who has no right to it, and in whatever words: nothing happens, and he hears so.
TEST(PracticeEvenings, NonsenseIsRefused) {
    constexpr const char* kNonsense[] = {
        "[]",      R"(["1"])",      "[-1]",         "[3, true]", "[2147483647, 1]",
        "[1e300]", R"(["a\n<b>"])", "[true, true]", "{}",        "[0, 5000]"};
    const struct { int day, hour, minute; } kHours[] = {{1, 20, 0}, {1, 21, 5}, {kDayOfMines, 21, 5}};
    for (const auto& [today, hour, minute] : kHours) {
        EventDay day(8, today);
        day.at(hour, minute);
        PracticeClient stranger(day.server); // has no lord yet
        stranger.enter(stranger.account("guestRegister", "username=&password="));
        Warrior beginner(day.server, "Ma", Wei); // of no kingdom yet
        Warrior guest(day.server, "Guan", Shu);  // without gold, and on no list
        beginner.edit([](Json::Value& player) {
            // He has plenty of gold and merit, so that it isn't poverty that keeps him from
            // changing anything.
            merge(player, json::parse(R"({"playerInfo": {"kid": -1, "gl": 1000, "jg": 10000}})"));
            player["castle"]["bl"][0]["lv"] = 1;
        });
        // Neither answer is checked. Where the hour allows it he is let in, and the nonsense then
        // comes from somebody inside.
        guest.status(messages.enterMineFight);
        guest.status(messages.watchWar);
        // The type is written out because the pointers are of two types, from which a plain list
        // in braces can't deduce one.
        for (PracticeClient* const one :
             std::initializer_list<PracticeClient*>{&stranger, &beginner, &guest}) {
            for (const MessageNumbers& message : kMessages) {
                const RequestId request = message.request;
                const int subject = int(request) / 100; // the mines, and the war
                if ((subject != 31 && subject != 33) || request == messages.guards) continue;
                // The whole document is compared, once for each request after all the nonsense has
                // been sent. A failure therefore names the request, but not the arguments that
                // caused it.
                const Json::Value before = day.server.document();
                for (const char* const arguments : kNonsense)
                    ASSERT_TRUE(one->ask(request, arguments).isArray()) << request << arguments;
                EXPECT_TRUE(day.server.document() == before) << "at " << hour << ", " << request;
            }
        }
    }
}
