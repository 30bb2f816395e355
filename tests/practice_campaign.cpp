// The campaign on the practice server: who has beaten its armies, and what the end of a map brings.
#include "practice/battles.h"
#include "practice/messages.h"
#include "practice/records.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

// The place is the position in the map's list, counted from 0, and not the army's number. The
// reference points into the world's table and is good only as long as that is.
const Json::Value& armyAt(World& world, int map, int place) {
    return world.table("wm_" + std::to_string(map))["armyDatas"][place];
}

} // namespace

// A victory is worth a second visit while it could be a greater one.
TEST(PracticeCampaign, PaysForEachStarOnce) {
    PracticeLord zhang;
    zhang.edit([](Json::Value& lord) {
        merge(lord, json::parse(kReady));
        lord["science"]["scl"][0] = 150; // nobody stands up to them
    });
    // The 0 has to come first, for he has no entry in the campaign before his first victory. After
    // that the entry is there, and its stars are set by hand to 3 and then to 5.
    for (const int known : {0, 3, 5}) {
        if (known) zhang.edit([=](Json::Value& lord) { lord["campaign"][0]["dai"][0]["sl"] = known; });
        const int merit = zhang.state()["playerInfo"]["jg"].asInt();
        ASSERT_EQ(zhang.client.ask(messages.attackArmy, "[0, 1001, false, true]")[0], Done);
        ASSERT_TRUE(zhang.client.hears(messages.battleReport));
        const std::string name = zhang.client.pushed[messages.battleReport][1].asString();
        ASSERT_EQ(zhang.client.get(zhang.server.url("/reports/br_temp/" + name)), 200);
        const Json::Value report = zhang.client.json();
        const int all = report["jg"].asInt(), forStars = report["jgs"].asInt();
        EXPECT_EQ(zhang.state()["playerInfo"]["jg"].asInt(), merit + all);
        // Only the stars he didn't have yet are paid: five at first, two when he had 3, and none
        // when he had 5. The price of a star follows from the merit of the battle itself, so the
        // part for stars is taken off first.
        EXPECT_EQ(forStars, (5 - known) * campaign::getMeritForStar(all - forStars)) << known;
        EXPECT_EQ(zhang.state()["campaign"][0]["dai"][0]["sl"], 5);
    }
}

TEST(PracticeRecords, tellOfVictoriesThatCanBeWatched) {
    World world({.seed = 5});
    // After a hundred days even the far armies have been beaten by somebody; the young world at
    // the end shows the opposite.
    world.clock.jump(100 * kDay);
    for (const auto& [map, place] : {std::pair{0, 0}, {0, 11}, {1, 4}, {5, 18}, {9, 9}}) {
        const Json::Value& army = armyAt(world, map, place);
        // A record is found under the map, the army's number and the kind: "0", "1001" and "fd"
        // make "01001fd".
        const std::string name = std::to_string(map) + army["id"].asString();
        const Json::Value records = recordsOf(world, army), &latest = records["nd"]["ndl"];
        std::vector<std::pair<std::string, Json::Value>> all = {{"fd", records["fd"]}, {"bd", records["bd"]}};
        ASSERT_EQ(latest.size(), 5u) << name;
        for (Json::ArrayIndex i = 0; i < latest.size(); ++i) {
            // The five latest ones take turns in five names, and "nsi" says which name the first
            // of the list has. With 3 the list runs nd3, nd4, nd0, nd1, nd2.
            all.emplace_back("nd" + std::to_string((i + records["nd"]["nsi"].asUInt()) % 5), latest[i]);
            EXPECT_LE(records["fd"]["dt"].asInt64(), latest[i]["dt"].asInt64());
            EXPECT_LE(latest[i]["dt"].asInt64(), world.now());
            EXPECT_LE(records["bd"]["lev"], latest[i]["lev"]);
        }
        for (const auto& [kind, victor] : all) {
            const std::string text = findRecord(world, name + kind);
            const Json::Value report = json::parse(text);
            EXPECT_EQ(report["aad"]["nam"], victor["nn"]) << name << kind;
            EXPECT_EQ(report["aad"]["lev"], victor["lev"]);
            // As many defenders have fallen as had come, so the one named in the record has really
            // won the fight that is shown.
            EXPECT_EQ(report["dl"], countSoldiers(Army(report["dad"]))) << "he won";
            EXPECT_EQ(findRecord(world, name + kind), text) << "and always in the same way";
        }
    }
    // Each name is wrong in its own way: empty, without a kind, with a number beyond the five
    // latest, of an unknown kind, of an unknown map, or for an army that only teams fight. Each
    // gives an empty text.
    for (const char* name : {"", "12005", "12005nd7", "12005xd", "99001fd", "01021fd"})
        EXPECT_EQ(findRecord(world, name), "") << name;
    World young({});
    EXPECT_EQ(recordsOf(young, armyAt(young, 16, 20))["fd"]["nn"], "") << "nobody has come so far";
    EXPECT_EQ(findRecord(young, "1617020fd"), "");
}

TEST(PracticeRecords, keepAPlayersVictory) {
    PracticeLord zhang;
    EXPECT_EQ(zhang.client.ask(messages.armyRecords, "[0, 1021]")[0], Illegal) << "teams have none";
    EXPECT_NE(zhang.client.ask(messages.armyRecords, "[0, 1001]")[0]["bd"]["nn"], "Zhang");
    ASSERT_EQ(zhang.client.ask(messages.attackArmy, "[0, 1001, false, true]")[0], Done);
    // Asked again after the battle, since the answer before was made without him. The newest
    // victory stands last in the list, at 4.
    const Json::Value records = zhang.client.ask(messages.armyRecords, "[0, 1001]")[0];
    EXPECT_EQ(records["bd"]["nn"], "Zhang") << "nobody was weaker";
    EXPECT_EQ(records["nd"]["ndl"][4]["nn"], "Zhang");
    ASSERT_EQ(zhang.client.get(zhang.server.url("/reports/story_ranking/01001bd")), 200);
    EXPECT_EQ(zhang.client.json()["aad"]["nam"], "Zhang");
    EXPECT_FALSE(zhang.client.json().isMember("jg")) << "whoever watches it wins nothing";

    World later({.seed = 3}); // after a new start his report is gone
    // Only the document is taken over, so whatever is needed to show the fight again has to be
    // kept in there.
    later.document = zhang.server.document();
    const Json::Value report = json::parse(findRecord(later, "01001bd"));
    EXPECT_EQ(report["aad"]["nam"], "Zhang");
    EXPECT_EQ(report["dl"], countSoldiers(Army(report["dad"])));
}

TEST(PracticeCampaign, AnArmyThatHoldsOutAgainAndAgainGetsThinnerUntilItIsBeaten) {
    PracticeLord zhang;
    // Sets the player up anew before each attack and returns how many soldiers the enemy began
    // with. Hero and first building get the same level, since both are raised by one assignment.
    const auto attack = [&](int heroLevel, int science) { // and how many stood against him
        zhang.edit([&](Json::Value& player) {
            player["playerInfo"]["sn"] = 90000;
            player["castle"]["bl"][0]["lv"] = player["general"]["agl"][0]["glv"] = heroLevel;
            for (const int known : {0, 2, 6, 11}) player["science"]["scl"][known] = science;
            // His road is set back to 1019 each time, so 1020 is always the next army. What that
            // army has lost isn't kept in this list, or the second attack would meet it at full
            // strength.
            player["campaign"] = json::parse(R"([{"mid": 0, "dai": [{"id": 1019, "sl": 1}]}])");
        });
        // Done says that the battle was fought and not that it was won; the first two attacks end
        // without a victory.
        EXPECT_EQ(zhang.client.ask(messages.attackArmy, "[0, 1020, false, true]")[0], Done);
        EXPECT_TRUE(zhang.client.hears(messages.battleReport));
        const std::string report = zhang.client.pushed[messages.battleReport][1].asString();
        EXPECT_EQ(zhang.client.get(zhang.server.url("/reports/br_temp/" + report)), 200);
        return countSoldiers(Army(zhang.client.json()["dad"]));
    };
    const int64_t all = attack(40, 10);
    // Asked between the first two attacks, because it tells what the second will find.
    const Json::Value gap = zhang.client.ask(messages.campaignMap, "[0]")[1]["gaps"][0];
    const int64_t left = attack(40, 10);
    EXPECT_EQ(gap["id"], 1020);
    // "ms" is the part that is missing, in percent: if 970 of 1000 were left, it would be 3.
    EXPECT_NEAR(gap["ms"].asDouble(), 100 - 100 * double(left) / double(all), 3)
        << "each troop lacks whole men";
    EXPECT_LT(left, all);
    EXPECT_GT(left, all * 95 / 100) << "a second blow alone doesn't help";
    const int64_t later = attack(150, 150);
    EXPECT_LT(later, left) << "but nobody stands before a wall";
    EXPECT_GT(later, all * 8 / 10) << "and a third one doesn't help much";
    // Reads whatever the client fetched last, which is the report of the latest attack, so it must
    // be called before anything else is fetched.
    const auto recruits = [&] { return writeJson(zhang.client.json()["rec"]); };
    EXPECT_EQ(recruits(), "[26,49]") << "the beaten commander, and a physician";
    // The victory has closed the gap: the next attack meets as many as the very first one did.
    EXPECT_EQ(attack(150, 150), all);
    EXPECT_EQ(recruits(), "null") << "he knows that they wait";
}

TEST(PracticeCampaign, BringsASecondHeroBehindTheFirstBattle) {
    // The lambda returns nothing because ASSERT_EQ needs that. It leaves only the lambda when it
    // fails, which keeps the line below from reading a hero who isn't there.
    const auto expectBoth = [](const Json::Value& state) {
        ASSERT_EQ(state["general"]["agl"].size(), 2u);
        EXPECT_EQ(state["general"]["agl"][1]["rid"], campaign::kFirstComrade);
        EXPECT_EQ(std::ranges::count(state["formation"]["fl"][0], Json::Value(campaign::kFirstComrade)), 1);
    };
    PracticeLord zhang;
    for (int victory = 0; victory < 2; ++victory) { // the second one changes nothing
        ASSERT_EQ(zhang.client.ask(messages.attackArmy, "[0, 1001, false, false]")[0], Done);
        expectBoth(zhang.state());
        // The first battle leaves an entry in this list that could hold up the next attack, so it
        // is emptied.
        zhang.edit([](Json::Value& lord) { lord["cd"]["cl"].clear(); });
    }
    PracticeLord early; // has beaten them when nobody came yet
    early.edit([](Json::Value& lord) { lord["playerInfo"]["gs"] = 100; });
    // No battle is needed for him: asking for his target is enough to bring the hero he has
    // missed.
    early.client.ask(messages.target);
    expectBoth(early.state());
}

// Some armies have left the road since he beat them. He goes on behind the last one.
TEST(PracticeCampaign, GoesOnWhereHeStoodOnALongerRoad) {
    // After 2003 he may attack 2004, but 2007 is still too far and gets 1. 2030 lies behind the
    // map's last commander, 2029, and is refused with -1 instead.
    constexpr struct {
        int last, next, beyond;
    } kCases[] = {{2003, 2004, 2007}, {2011, 2012, 2015}, {2013, 2014, 2016}, {2027, 2028, 2030}};
    for (const auto& [last, next, beyond] : kCases) {
        SCOPED_TRACE(last);
        PracticeLord zhang;
        zhang.edit([last = last](Json::Value& player) {
            player["playerInfo"]["gs"] = 1000;
            player["playerInfo"]["jl"] = 10;
            player["campaign"][0]["mid"] = 1;
            // Writes down every number up to the last one, also those that have no army on the
            // road any more, as in the state of someone who played before.
            for (int id = 2001; id <= last; ++id) {
                Json::Value& beaten = player["campaign"][0]["dai"].append({});
                beaten["id"] = id;
                beaten["sl"] = 4;
            }
        });
        const auto attack = [&](int army) {
            return zhang.client.ask(messages.attackArmy,
                                    "[1, " + std::to_string(army) + ", false, false]")[0];
        };
        // The refused order comes first, because it leaves his road as it is; a victory over the
        // next army could open more of it.
        EXPECT_EQ(attack(beyond), beyond == 2030 ? -1 : 1);
        EXPECT_EQ(attack(next), 0);
    }
}

TEST(PracticeCampaign, PaysForAMapOnce) {
    PracticeLord zhang;
    const std::string id = zhang.state()["playerInfo"]["pi"].asString(), claim = "[" + id + ", 1]";
    const std::string beaten = R"({"playerInfo": {"gl": 5, "ww": 0},
                                   "campaign": [{"mid": 1, "dai": [{"id": 2028, "sl": 3}, {"id": 2029, "sl": 1}]}]})";
    // The rows share one player. The first claim fails because the map isn't won yet, and the
    // second row merges in the victory. The good claim lifts gold from 5 to 35 and "ww" from 0 to
    // 220, and the same claim is refused right after it.
    zhang.play({
        {"", messages.claimMap, claim, Illegal},
        {beaten, messages.claimMap, "[7, 1]", Illegal}, // not his own
        {"", messages.claimMap, "[" + id + ", 2]", Illegal},
        {"", messages.claimMap, "[" + id + ", -1]", Illegal},
        {"", messages.claimMap, "[" + id + ", 99]", Illegal},
        {"", messages.claimMap, claim, "[0, 1]", messages.player, R"([{"gl": 35, "ww": 220}])"},
        {"", messages.claimMap, claim, Illegal},
    });
}

// The last commander of a map falls, and the client may hear of it or not.
TEST(PracticeCampaign, PaysForAMapUnaskedAndOnce) {
    // The second map is tried twice, once with the answer reaching the client and once without.
    // Both must end with the same gold, one mail and the same commander on offer.
    const struct {
        int map, last, before, commander, gold;
        bool isHeard;
    } cases[] = {
        {0, 1020, 1019, 49, 20, true}, {1, 2029, 2028, 60, 30, true}, {1, 2029, 2028, 60, 30, false}};
    for (const auto& [map, last, before, commander, gold, isHeard] : cases) {
        SCOPED_TRACE(last);
        PracticeLord zhang;
        zhang.edit([&, map = map, before = before](Json::Value& player) {
            player["general"]["agl"][0]["glv"] = 150;
            for (Json::Value& science : player["science"]["scl"]) science = 50;
            player["playerInfo"]["sn"] = 90000;
            player["playerInfo"]["gs"] = 1000 * map;
            // His only entry is turned into this map, with the army before the last one beaten, so
            // that the last one is open to him.
            Json::Value& road = player["campaign"][0];
            road["mid"] = map;
            road["dai"][0]["id"] = before;
            road["dai"][0]["sl"] = 5;
        });
        const int purse = zhang.state()["playerInfo"]["gl"].asInt();
        const std::string attack = writeJson(Reply(map, last, false, true).msg),
                          claim = writeJson(Reply(zhang.state()["playerInfo"]["pi"], map).msg);
        // The battle is fought all the same, and only its answer is lost: the client gets null.
        // The fault has to be taken away again right after, or the second attack would go
        // unanswered too.
        if (!isHeard) zhang.server.fail(messages.attackArmy, Fault::Unheard);
        EXPECT_EQ(zhang.client.ask(messages.attackArmy, attack)[0], isHeard ? Json::Value(0) : Json::Value());
        zhang.server.fail(messages.attackArmy, Fault::None);
        if (isHeard) {
            ASSERT_TRUE(zhang.client.hears(messages.battleReport));
            EXPECT_EQ(zhang.client.pushed[messages.claimMap], Reply(0, map).msg);
        } else {
            // He comes back with the same account, as a client does that has lost its connection.
            zhang.client.enter(zhang.account);
            zhang.client.ask(messages.findRole);
        }
        EXPECT_EQ(zhang.client.ask(messages.claimMap, claim)[0], Illegal) << "clients ask all the same";
        // Without this the message of the first victory would still lie there, and the check that
        // the second one brings none would fail.
        zhang.client.pushed.clear();
        ASSERT_EQ(zhang.client.ask(messages.attackArmy, attack)[0], Done);
        EXPECT_EQ(zhang.client.pushed[messages.claimMap], Json::Value());
        // Two victories over the same army lie behind him here, but the purse has grown by one
        // reward only.
        EXPECT_EQ(zhang.state()["playerInfo"]["gl"], purse + gold);
        EXPECT_EQ(zhang.countMails(std::to_string(gold) + " gold"), 1);
        const Json::Value offered = zhang.state()["general"]["crl"];
        EXPECT_EQ(offered[offered.size() - 1], commander) << "who looks for a better lord";
    }
}

// He has finished two maps, and got the reward of one.
TEST(PracticeCampaign, OwesNothingToWhoeverComesBack) {
    PracticeLord zhang;
    zhang.edit([](Json::Value& player) {
        player["playerInfo"]["fd"] = 12000; // his granary is full
        // The first map is marked as paid, the second is won but not paid, and the third has only
        // begun. So just the 30 gold of the second are due.
        player["paidMaps"][0] = 0;
        player["campaign"] = json::parse(R"([{"mid": 0, "dai": [{"id": 1020, "sl": 5}]},
                                           {"mid": 1, "dai": [{"id": 2029, "sl": 1}]},
                                           {"mid": 2, "dai": [{"id": 3001, "sl": 1}]}])");
    });
    const Json::Value before = zhang.state()["playerInfo"];
    // The state before is read once, outside the loop. The first visit pays and the second must
    // find the same sums, so nothing is paid twice. The 255 food arrive even above the 12000 he
    // has.
    for (int time = 0; time < 2; ++time) {
        zhang.client.ask(messages.target);
        const Json::Value now = zhang.state()["playerInfo"];
        EXPECT_EQ(now["gl"], before["gl"].asInt() + 30);
        EXPECT_EQ(now["fd"], before["fd"].asInt() + 255);
        EXPECT_EQ(zhang.countMails("Campaign won: Dong Zhuo. You receive 20,000 silver, 30 gold, 255 food"),
                  1);
    }
}

TEST(PracticeCampaign, KeepsTheBestDayAgainstAnArmy) {
    // This battle is worth 5 stars. One star rises to 5, while 9, more than the battle gives, must
    // stay.
    for (const int stars : {1, 9}) {
        PracticeLord zhang;
        zhang.edit([stars](Json::Value& player) {
            player["general"]["agl"][0]["glv"] = 50;
            player["playerInfo"]["sn"] = 9000;
            player["campaign"][0] = json::parse(R"({"mid": 0, "dai": [{"id": 1001}]})");
            player["campaign"][0]["dai"][0]["sl"] = stars;
        });
        ASSERT_EQ(zhang.client.ask(messages.attackArmy, "[0, 1001, false, false]")[0], Done);
        ASSERT_TRUE(zhang.client.hears(messages.armyBeaten));
        const Json::Value told = zhang.client.pushed[messages.armyBeaten][2];
        EXPECT_EQ(told["sl"], stars == 1 ? 5 : 9);
        // Reply puts the entry into a list of one, so this also shows that the old entry was
        // changed and no second one added.
        EXPECT_EQ(zhang.state()["campaign"][0]["dai"], Reply(told).msg);
    }
}
