// The war of the three kingdoms on the practice server.
#include "practice/mails.h"
#include "practice/messages.h"
#include "practice/war.h"
#include "rules/EncouragementRules.h"
#include "rules/Messages.h"
#include "tests/practice_evenings.h"

#include <gtest/gtest.h>

#include <set>

using namespace practice;

// Plays the war of an evening from signing up to the payment of rewards, mostly through the
// requests a client would send, and checks answers, pushed messages and the server's document
// against the rules. EventDay sets the clock, so the steps of a test follow the hours; a Warrior
// is one player, whose status, told and ask send requests and whose has and mails read what he
// owns. Where play alone wouldn't bring a state about, the document or the player is edited by
// hand. The first two tests need no server: one compares two worlds, the other sweeps getSpirit.
TEST(PracticeWar, YearsThatNobodyWatchedAreCheapAndAlike) {
    // Both worlds end at the same moment: the first is passed every five hours, 960 / 5 = 192
    // times, and once more at the end, while the second crosses the forty days in one step. Kings
    // and wars have to depend on the time alone, not on how often somebody looks.
    World often({}), seldom({.seed = 9});
    for (int hour = 0; hour < 40 * 24; hour += 5, often.clock.jump(5 * kHour)) passWar(often);
    passWar(often);
    seldom.clock.jump(double(often.now() - seldom.now()));
    // This has to be a copy: a reference would follow the document, and the comparison below would
    // hold whatever passWar did.
    const Json::Value reports = seldom.document["nextReport"];
    passWar(seldom);
    EXPECT_EQ(seldom.document["nextReport"], reports) << "no battle is fought out";
    const Json::Value &war = seldom.document["realm"]["war"], &same = often.document["realm"]["war"];
    EXPECT_EQ(war["kings"], same["kings"]);
    EXPECT_EQ(war["wars"], same["wars"]);
    EXPECT_EQ(war["wars"].size(), 3u);
    std::set<int> kingdoms;
    for (const Json::Value& king : war["kings"]) kingdoms.insert(king["ki"].asInt());
    EXPECT_EQ(kingdoms.size(), 3u) << "the crown goes round";
}

// Tries the states a battle can be in, by minutes, duels and boosts, and collects the distinct
// bonuses. Their number equals the size of each table only if every entry can be reached and no
// two entries give the same bonus.
TEST(PracticeWar, SpiritReachesEachBand) {
    constexpr int kOfLords = 175, kDuels = calendar::war::kDuels;
    std::set<int> morale, anger;
    for (int minute = 0; minute <= 15; ++minute) {
        for (int boosts = 0; boosts <= kOfLords + encouragement::kMost; boosts += 5) {
            for (int victories = 0; victories <= kDuels; ++victories) {
                // The duels not won count as lost, so both always add up to kDuels. The last
                // argument is an integer division: 0 up to minute 14 and 1 at minute 15.
                const auto spirit =
                    kingdomwar::getSpirit(minute, victories, kDuels - victories, boosts, minute / 15);
                morale.insert(kingdomwar::getMoraleBonus(spirit.morale));
                anger.insert(kingdomwar::getAngerBonus1(spirit.anger));
            }
        }
    }
    EXPECT_EQ(morale.size(), std::size(kingdomwar::kMorale));
    EXPECT_EQ(anger.size(), std::size(kingdomwar::kAnger));
}

TEST(PracticeWar, ListsFillThroughTheDay) {
    EventDay day;
    Warrior zhang(day.server, "Zhang", Wei);
    const auto page = [&](int first, int end) {
        return zhang.told(messages.warList,
                          "[0, " + std::to_string(first) + ", " + std::to_string(end) + "]");
    };
    const auto names = [&] {
        std::vector<std::string> names;
        // The list is copied before the loop, because page returns a temporary and a reference to
        // its member would outlive it.
        const Json::Value list = page(0, 100)["al"];
        for (const Json::Value& one : list) names.push_back(one["na"].asString());
        return names;
    };
    EXPECT_NE(zhang.status(messages.signUpForWar, "[0]"), Done) << "not yet";
    day.at(9, 30);
    const size_t early = names().size();
    EXPECT_GT(early, 0u);
    // Signing up twice is no error but adds nothing, whereas a second withdrawal further down is
    // refused.
    EXPECT_EQ(zhang.status(messages.signUpForWar, "[0]"), Done);
    EXPECT_EQ(zhang.status(messages.signUpForWar, "[0]"), Done);
    EXPECT_EQ(names().size(), early + 1) << "once";
    EXPECT_EQ(names().back(), "Zhang");
    EXPECT_EQ(zhang.told(messages.warKing)["il"], 1);
    EXPECT_EQ(zhang.status(messages.withdrawFromWar), Done);
    EXPECT_NE(zhang.status(messages.withdrawFromWar), Done);
    EXPECT_EQ(zhang.told(messages.warKing)["il"], 0);
    EXPECT_EQ(names().size(), early);

    day.at(20, 45);
    // The numbers below are worked out for a list of exactly 50, so the test stops here if it has
    // another length.
    ASSERT_EQ(names().size(), 50u);
    // Ranges are cut to the list instead of refused: 48 to 56 becomes 48 to 50, which leaves two
    // names, and 60 to -5 becomes 50 to 50, which is empty. Only an unknown kingdom such as 7 is
    // an error.
    const Json::Value part = page(48, 56), none = page(60, -5);
    EXPECT_EQ(part["al"].size(), 2u);
    EXPECT_EQ(part["si"], 48);
    EXPECT_EQ(part["ei"], 50);
    EXPECT_EQ(part["lsi"], 50);
    EXPECT_EQ(none["si"], 50);
    EXPECT_EQ(none["ei"], 50);
    EXPECT_NE(zhang.status(messages.warList, "[7, 0, 8]"), Done);

    // Now the arena decides, and the last of the lords has to go.
    EXPECT_EQ(zhang.status(messages.signUpForWar, "[0]"), SignUpForWar::Full);
    std::pair<int, std::string> last;
    const Json::Value list = page(0, 50)["al"];
    // Pairs compare by rank first, so this ends with the highest rank number and its name. That
    // lord has to make room when a better one comes to a full list.
    for (const Json::Value& one : list) last = std::max(last, {one["rk"].asInt(), one["na"].asString()});
    // Both sides of the exchange are written, so that Zhang holds place 1 and the lord he replaces
    // has the place behind the other lords. Only now does he outrank somebody on the full list.
    day.server.edit([&](Json::Value& document) {
        document["realm"]["ladder"]["players"].append(zhang.id());
        document["realm"]["ladder"]["places"]["1"] = zhang.id(); // he has changed with the first one
        document["realm"]["ladder"]["places"][std::to_string(Realm::kLords + 1)] = lordsByZeal()[0];
    });
    EXPECT_EQ(zhang.status(messages.signUpForWar, "[0]"), Done);
    const std::vector<std::string> now = names();
    EXPECT_EQ(now.size(), 50u);
    // A newcomer is put at the end even with the first place in the arena; the rank decides who
    // leaves, not where one is listed.
    EXPECT_EQ(now.back(), "Zhang");
    EXPECT_EQ(std::ranges::count(now, last.second), 0);
    day.at(20, 50);
    EXPECT_NE(zhang.status(messages.withdrawFromWar), Done) << "too late";
    EXPECT_EQ(zhang.told(messages.warKing)["il"], 1);
}

TEST(PracticeWar, StrangersAreRefused) {
    EventDay day(12);
    // Three kinds of outsiders: Zhang may fight tonight, Lusu has signed up but his kingdom isn't
    // in the first battle, and Guan's kingdom is in it though he hasn't signed up.
    Warrior zhang(day.server, "Zhang", Wei), sun(day.server, "Lusu", Wu), guan(day.server, "Guan", Shu);
    EXPECT_NE(zhang.status(messages.signUpForWar, "[1]"), Done) << "for his own kingdom alone";
    EXPECT_EQ(zhang.status(messages.signUpForWar, "[0]"), Done);
    EXPECT_EQ(sun.status(messages.signUpForWar, "[2]"), Done);
    for (const RequestId request :
         std::initializer_list<RequestId>{messages.joinWar, messages.watchWar, messages.volunteer,
                                          messages.claimWarReward, messages.claimCheer})
        EXPECT_NE(zhang.status(request), 0) << request;
    EXPECT_NE(zhang.status(messages.boostWar, "[0]"), Done);
    EXPECT_NE(zhang.status(messages.cheer, "[1, 5000]"), Done);

    day.at(21, 1);
    for (Warrior* const stranger : {&sun, &guan}) { // of the third kingdom, or not on the list
        for (const RequestId request : std::initializer_list<RequestId>{messages.joinWar, messages.volunteer})
            EXPECT_NE(stranger->status(request), 0) << request;
        EXPECT_NE(stranger->status(messages.boostWar, "[0]"), Done);
        EXPECT_EQ(stranger->status(messages.watchWar), Done);
    }
    EXPECT_NE(zhang.status(messages.cheer, "[0, 5000]"), Done) << "he fights";
    EXPECT_NE(guan.status(messages.cheer, "[0, 5000]"), Done) << "his own kingdom fights";
    EXPECT_NE(sun.status(messages.cheer, "[2, 5000]"), Done) << "it doesn't fight yet";
    EXPECT_NE(sun.status(messages.cheer, "[9, 5000]"), Done);
    // The argument chooses how one pays, 0 with gold and 1 with merit, so 2 is neither.
    EXPECT_NE(zhang.status(messages.boostWar, "[2]"), Done);
    EXPECT_NE(zhang.status(messages.nameReign, "[\"Mine\"]"), Done);
}

TEST(PracticeWar, TheYoungSendTheirMen) {
    EventDay day(12);
    Warrior zhang(day.server, "Zhang", Wei);
    // One level too low for the war. He may sign up all the same, and his men stand first in the
    // team, but he can't enter himself.
    zhang.edit([](Json::Value& player) { player["castle"]["bl"][0]["lv"] = events::kWar.level - 1; });
    EXPECT_EQ(zhang.status(messages.signUpForWar, "[0]"), Done);
    day.at(21, 1);
    EXPECT_NE(zhang.status(messages.joinWar), Done);
    EXPECT_EQ(zhang.told(messages.warTeams)["an"][0], "Zhang");
}

TEST(PracticeWar, TwoPlayersLiveThroughIt) {
    EventDay day(12);
    Warrior zhang(day.server, "Zhang", Wei), guan(day.server, "Guan", Shu), sun(day.server, "Lusu", Wu);
    // Statuses are added up to check several at once: Done is zero, so the sum is zero when each
    // request has gone well.
    EXPECT_EQ(zhang.status(messages.signUpForWar, "[0]") + guan.status(messages.signUpForWar, "[1]"), Done);
    day.at(20, 55);
    EXPECT_EQ(zhang.told(messages.warKing)["aki"], Wei);
    EXPECT_EQ(zhang.told(messages.warKing)["dki"], Shu);

    day.at(21);
    EXPECT_EQ(zhang.status(messages.joinWar) + guan.status(messages.joinWar) + sun.status(messages.watchWar),
              0);
    zhang.edit([](Json::Value& player) { player["playerInfo"]["gl"] = 1000; });
    for (int i = 0; i < encouragement::kMost; ++i) EXPECT_EQ(zhang.status(messages.boostWar, "[0]"), Done);
    EXPECT_EQ(zhang.status(messages.boostWar, "[0]"), BoostWar::HasMost);
    // Each boost costs ten gold, and the refused one above has cost nothing.
    EXPECT_EQ(zhang.has("gl"), 1000 - 10 * encouragement::kMost);
    EXPECT_EQ(guan.status(messages.boostWar, "[0]"), BoostWar::NoGold);
    EXPECT_EQ(guan.status(messages.boostWar, "[1]"), BoostWar::NoMerit);
    // Read before the cheers, since Lusu cheers twice for kingdom 1, the defender, and only the
    // first cheer may raise its morale.
    const int morale = zhang.told(messages.warTeams)["daf"].asInt();
    EXPECT_EQ(sun.status(messages.cheer, "[1, 5000]"), Done);
    EXPECT_EQ(sun.status(messages.cheer, "[1, 5000]"), Once::Had);
    EXPECT_EQ(sun.told(messages.warTeams)["hc"], 1);
    EXPECT_EQ(zhang.told(messages.warTeams)["daf"], morale + kingdomwar::kCheer.morale);

    // A duel, which all who look hear of, and none of them twice.
    EXPECT_EQ(zhang.status(messages.volunteer), Done);
    EXPECT_EQ(zhang.told(messages.warTeams)["apn"], "Zhang");
    const int honour = zhang.has("jg");
    day.at(21, 2);
    for (Warrior* const one : {&zhang, &guan, &sun}) {
        ASSERT_TRUE(one->hears(messages.warBattle));
        // The duel comes as a message of the war and must not come a second time as an ordinary
        // battle report.
        EXPECT_FALSE(one->pushed.contains(messages.battleReport));
        one->get(day.server.url("/reports/br_pvp/" + one->pushed[messages.warBattle][1]["ad"].asString()));
        EXPECT_EQ(one->json()["aad"]["nam"], "Zhang");
    }
    const Json::Value after = zhang.told(messages.warTeams);
    EXPECT_EQ(after["dsb"], 1);
    EXPECT_EQ(after["sbn"], 1);
    // Who wins the duel is left open: exactly one side has a victory, and the merit expected below
    // follows from which one it is.
    EXPECT_EQ(after["as"].asInt() + after["ds"].asInt(), 1);
    EXPECT_EQ(zhang.has("jg"), honour + kingdomwar::getDuelMerit(events::kWar.level, after["as"] == 1));
    EXPECT_NE(zhang.status(messages.volunteer), Done) << "once a battle";

    // One loses his connection, another one goes: both fight all the same.
    guan.leave();
    day.at(21, 14);
    EXPECT_EQ(sun.status(messages.leaveWar) + sun.status(messages.watchWar) + zhang.status(messages.leaveWar),
              0);
    EXPECT_EQ(zhang.told(messages.warTeams)["an"][0], "Zhang");
    EXPECT_EQ(zhang.told(messages.warTeams)["ab"][0], encouragement::kMost);
    // Read just before the battle, so that the differences afterwards are its rewards and nothing
    // of the duel.
    const std::pair before = {zhang.has("jg"), zhang.has("sl")}, other = {guan.has("jg"), guan.has("sl")};
    day.at(21, 15);
    ASSERT_TRUE(sun.hears(messages.warBattle));
    sun.get(day.server.url("/reports/br_kfteam/" + sun.pushed[messages.warBattle][1].asString()));
    const Json::Value report = sun.json();
    EXPECT_EQ(report["type"], 2);
    const int victor = victorIn(report);
    const auto own = rewardIn(report, "Zhang"), his = rewardIn(report, "Guan");
    EXPECT_GT(own.silver, 0);
    // What is paid has to agree with what the report says, for Guan as well, who has no connection
    // at this moment.
    EXPECT_EQ(zhang.has("jg") - before.first, own.merit);
    EXPECT_EQ(zhang.has("sl") - before.second, own.silver);
    EXPECT_EQ(guan.has("jg") - other.first, his.merit);
    EXPECT_EQ(guan.has("sl") - other.second, his.silver);
    for (const Warrior* const one : {&zhang, &guan}) {
        const Json::Value mails = one->mails();
        ASSERT_EQ(mails.size(), one == &zhang ? 2u : 1u) << "of the duel, and of the battle";
        EXPECT_EQ(mails[mails.size() - 1]["ba"], sun.pushed[messages.warBattle][1]);
    }
    // Lusu has cheered for kingdom 1, so his claim succeeds only if that side has won. A second
    // claim finds it used up either way.
    EXPECT_EQ(sun.status(messages.claimCheer), victor == 1 ? 0 : 1);
    EXPECT_EQ(sun.status(messages.claimCheer), Once::Had) << "once";

    // The victor goes on against the crown.
    guan.comeBack();
    const Json::Value king = guan.told(messages.warKing);
    EXPECT_EQ(king["wki"], victor);
    EXPECT_EQ(king["fki"], 1 - victor);
    EXPECT_EQ(king["aki"], victor);
    EXPECT_EQ(king["dki"], Wu);
    day.at(21, 21);
    // Either player may have won, so the rest speaks of winner and loser. With victor 1 the winner
    // is Guan, who never paid for a boost and therefore has 0.
    Warrior &winner = victor ? guan : zhang, &loser = victor ? zhang : guan;
    EXPECT_EQ(winner.status(messages.joinWar), Done);
    EXPECT_NE(loser.status(messages.joinWar), Done);
    EXPECT_EQ(winner.told(messages.warTeams)["ab"][0], victor ? 0 : encouragement::kMost)
        << "what he paid for stays";
    EXPECT_EQ(winner.told(messages.warTeams)["dsb"], 0);
    day.at(21, 35);
    ASSERT_TRUE(winner.hears(messages.warBattle));

    // Who has cheered for the victors and doesn't ask for his silver has it at ten.
    day.server.edit([&](Json::Value& document) { document["realm"]["war"]["cheers"].append(sun.id()); });
    const int silver = sun.has("sl");
    day.at(22, 1);
    sun.told(messages.warKing);
    EXPECT_EQ(sun.has("sl"), silver + kingdomwar::getCheerReward(events::kWar.level));
}

// Each has signed up for his own kingdom, and nobody is there in the evening.
TEST(PracticeWar, WhoeverWasAwayGetsWhatIsHis) {
    EventDay day(12);
    // The order matters: the index of a lord is the number of his kingdom, which serves as the
    // argument for signing up here and finds the winner further down.
    Warrior lords[] = {{day.server, "Zhang", Wei}, {day.server, "Guan", Shu}, {day.server, "Lusu", Wu}};
    for (Warrior& lord : lords) {
        EXPECT_EQ(lord.status(messages.signUpForWar, "[" + std::to_string(&lord - lords) + "]"), Done);
        lord.leave();
    }
    day.at(23);
    int fights = 0;
    for (Warrior& lord : lords) {
        lord.comeBack();
        EXPECT_EQ(lord.told(messages.warKing)["il"], 1);
        fights += int(lord.mails().size());
    }
    // Two battles with two sides each give four mails. If Shu wins the first and meets Wu, Guan
    // has two, Zhang and Lusu one each.
    EXPECT_EQ(fights, 4);
    const Json::Value king = lords[0].told(messages.warKing);
    EXPECT_EQ(king["ot"], 1);
    EXPECT_EQ(king["aki"], -1);
    EXPECT_NE(king["kn"], "");
    const Json::Value past = lords[0].told(messages.pastWars)["bh"][0];
    EXPECT_EQ(past["by"], 500);
    EXPECT_EQ(past["wki"], king["ki"]);
    for (const char* const report : {"fb", "sb"}) {
        lords[0].get(day.server.url("/reports/br_kfteam/" + past[report].asString()));
        EXPECT_EQ(lords[0].json()["type"], 2);
    }

    Warrior& winner = lords[king["ki"].asInt()];
    // Any other kingdom will do; the remainder leads from 2 back to 0.
    Warrior& loser = lords[(king["ki"].asInt() + 1) % 3];
    EXPECT_EQ(winner.told(messages.warKing)["re"], 0);
    EXPECT_EQ(loser.status(messages.claimWarReward), ClaimWarReward::IsStranger);
    const int silver = winner.has("sl");
    const Json::Value reward = winner.ask(messages.claimWarReward);
    EXPECT_EQ(reward[0], 0);
    EXPECT_GE(reward[1].asInt64(),
              kingdomwar::getKingsReward(0, false) * World({}).levyAt(events::kWar.level));
    EXPECT_EQ(winner.has("sl"), silver + reward[1].asInt());
    EXPECT_EQ(winner.status(messages.claimWarReward), ClaimWarReward::Had);
    EXPECT_EQ(winner.told(messages.warKing)["re"], 1);

    // What he has not asked for is paid when the next war begins, and not twice.
    day.server.edit([&](Json::Value& document) {
        document["realm"]["war"]["spoils"][std::to_string(winner.id())] = reward[1];
    });
    day.day += 4;
    day.at(8, 59);
    // This lets his castle earn for the four days before the silver is read. Only two minutes then
    // lie between both readings, and the tolerance of 2000 can stay small.
    winner.ask(messages.hour); // and all that has happened to him meanwhile
    const int before = winner.has("sl");
    day.at(9, 1);
    winner.told(messages.warKing);
    const Json::Value mails = winner.mails();
    EXPECT_EQ(
        std::ranges::count_if(mails, [](const Json::Value& mail) { return mail["tm"] == int(News::Words); }),
        1);
    EXPECT_NEAR(winner.has("sl"), before + reward[1].asInt(), 2000) << "his castle earns some as well";
    EXPECT_NE(winner.status(messages.claimWarReward), Done);
    EXPECT_EQ(winner.told(messages.warKing)["il"], 0);
}

TEST(PracticeWar, TheKingNamesHisReign) {
    EventDay day;
    Warrior zhang(day.server, "Zhang", Wei);
    EXPECT_EQ(zhang.status(messages.nameReign, "[\"Han\"]"), NameReign::IsNoKing);
    day.server.edit([&](Json::Value& document) {
        Json::Value& kings = document["realm"]["war"]["kings"];
        // The last entry is the reigning king. A copy of the first one with another id makes Zhang
        // king, and the former one stays in the list of past kings.
        kings.append(kings[0])["id"] = zhang.id();
    });
    EXPECT_EQ(zhang.told(messages.warKing)["ik"], 1);
    // Refused are the empty title, blanks of any kind, also a wide and a zero-width one, a title
    // of eleven characters, and a line break. The double backslashes leave the escapes to the JSON
    // parser.
    for (const char* const title : {"", "  ", "\\u3000\\u200b", "Ten letters", "a\\nb"})
        EXPECT_EQ(zhang.status(messages.nameReign, "[\"" + std::string(title) + "\"]"),
                  NameReign::NameForbidden)
            << title;
    EXPECT_EQ(zhang.status(messages.nameReign, "[\"大漢大漢大漢大漢大漢\"]"), Done)
        << "characters, not bytes";
    EXPECT_EQ(zhang.status(messages.nameReign, "[\"Great Han\"]"), Done);
    EXPECT_EQ(zhang.told(messages.warKing)["kt"], "Great Han");
    // The new title is as long as the accepted one, so only the hour can be the reason for the
    // refusal.
    day.at(9);
    EXPECT_EQ(zhang.status(messages.nameReign, "[\"Later Han\"]"), Illegal) << "there is a war";
    const Json::Value past = zhang.told(messages.warKings, "[0, 6]");
    EXPECT_EQ(past["ksi"], 1);
    EXPECT_EQ(past["ei"], 1);
    EXPECT_EQ(past["kl"][0]["na"], "Sun");
}

TEST(PracticeWar, IsAtTheSameHourEverywhere) {
    // Copied, since setenv may overwrite what getenv points to.
    const std::string zone = std::getenv("TZ") ? std::getenv("TZ") : "";
    // In POSIX notation the sign is turned round: +11 lies eleven hours behind UTC, -5:45 lies
    // ahead of it, and not by whole hours.
    for (const char* const place : {"XXX+11", "XXX-5:45"}) {
        setenv("TZ", place, 1);
        EventDay day(21);
        Warrior zhang(day.server, "Zhang", Wei);
        const int64_t shown = zhang.ask(messages.hour)[0]["sst"].asInt64();
        EXPECT_EQ(shown % kDay, 21 * kHour) << place;
        // At 21:00 the first duel is 120 seconds away and the battle 900, which is 21:02 and 21:15
        // on the clock of any place.
        EXPECT_EQ(zhang.told(messages.warTeams)["sbt"].asInt64() - shown, 120) << place;
        EXPECT_EQ(zhang.told(messages.warTeams)["mbt"].asInt64() - shown, 900) << place;
    }
    zone.empty() ? unsetenv("TZ") : setenv("TZ", zone.c_str(), 1);
}
