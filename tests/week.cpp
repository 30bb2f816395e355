// A game week of two players.
#include "Classes/CommonFunction.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "battle/Calendar.h"
#include "practice/world.h"
#include "tests/neighbour.h"
#include "tests/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

[[maybe_unused]] constexpr Point kChat{60, 20}, kWords{406, 36}, kLetters{346, 562};

// The server and both clients of one test. Members are built in this order: the server first, as
// both clients need it and are gone before it, and opened last, read after both clients were
// built.
struct Week {
    practice::Server server{{.seed = 3}};
    Neighbour zhao, liu;
    int64_t opened = server.document()["opened"].asInt64();

    // Called while zhao is being built, so that the settings hold before the first player comes;
    // it hands the server back to fit into that initialiser.
    static practice::Server& ready(practice::Server& server) {
        server.answer("9999", Json::arrayValue);
        server.setup([](Json::Value& setup) { setup["skipsTutorial"] = true; });
        return server;
    }
    Week() : zhao(ready(server), "Zhao"), liu(server, "Liuyan") {
        grow("Zhao", 40);
        grow("Liuyan", 40);
        rest();
    }
    void rest() { zhao.pass(1), liu.pass(1); }
    // Gives a copy of the record, so later changes on the server don't reach it. An unknown name
    // gives null, whose fields read as null too: books() then prints empty values rather than
    // failing.
    Json::Value state(const std::string& name) {
        const Json::Value players = server.document()["players"];
        for (const Json::Value& player : players)
            if (player["playerInfo"]["nn"] == name) return player;
        return {};
    }
    // Runs change on the server's own record, not on a copy. An unknown name changes nothing.
    void edit(const std::string& name, const std::function<void(Json::Value&)>& change) {
        server.edit([&](Json::Value& document) {
            for (Json::Value& player : document["players"])
                if (player["playerInfo"]["nn"] == name) change(player);
        });
    }
    void grow(const std::string& name, int level) {
        edit(name, [=](Json::Value& player) {
            player["castle"]["bl"][0]["lv"] = level;
            Json::Value& info = player["playerInfo"];
            info["gs"] = 8000;
            info["cid"] = 102;
            info["sl"] = 200000;
            info["sn"] = 60000;
            info["jg"] = 3000;
            info["gl"] = 500;
            info["olv"] = 10;
            constexpr int kHeroes[] = {43, 37, 42, 36}, kPlaces[] = {3, 4, 5, 7};
            Json::Value& heroes = player["general"]["agl"];
            // Before the loop: the four new heroes are copies of this first one and take its
            // levels along; only their rid differs.
            heroes[0]["glv"] = heroes[0]["slv"] = level;
            for (int i = 0; i < 4; ++i) {
                Json::Value hero = heroes[0];
                hero["rid"] = kHeroes[i];
                heroes.append(hero);
                // Hero 43 goes to place 3, 37 to 4, 42 to 5 and 36 to 7 of the first formation.
                // The other places keep what they held.
                player["formation"]["fl"][0][kPlaces[i]] = kHeroes[i];
            }
            // With level 40, these seven get 40 and number 1 gets 10. Numbers 3, 5, 8 and 10 stay
            // as they were.
            for (const int science : {0, 2, 4, 6, 7, 9, 11}) player["science"]["scl"][science] = level;
            player["science"]["scl"][1] = 10;
        });
    }
    // One line to compare by eye, such as "Zhao: sl 200000 gl 500 ... mails 2". Numbers become
    // text by asString(), and a field that is absent leaves its place empty.
    std::string books(const std::string& name) {
        const Json::Value p = state(name);
        std::string line = name + ":";
        for (const char* good : {"sl", "gl", "fd", "sn", "jg", "ww", "jl", "legionId", "rk"})
            line += " " + std::string(good) + " " + p["playerInfo"][good].asString();
        line += " mails " + std::to_string(p["mails"]["in"].size());
        return line;
    }
    // Checks nothing: it shows both books at one moment, so that gains and losses can be followed
    // from step to step. The flush keeps the lines even if the test dies afterwards.
    void tell(const char* when) {
        std::printf("--- %s\n%s\n%s\n", when, books("Zhao").c_str(), books("Liuyan").c_str());
        std::fflush(stdout);
    }
    void at(int day, int hour, int minute = 0, int second = 0) { // of the server's
        // at(0, 20, 5) means opened + 72000 + 300. Only the difference to the present goes to
        // jump(), so seconds that the clients used up since the last call don't add up.
        const int64_t now = server.now(), dawn = opened + day * 86400 + 3600 * hour + 60 * minute + second;
        server.jump(double(dawn - now));
        rest();
    }
};

} // namespace

// Founding, applying and admitting each lose their answer. Every time the server has done its
// part, and the client has to learn that when it comes back.
TEST(Week, isLived) {
    Week week;
    Neighbour &zhao = week.zhao, &liu = week.liu;
    week.tell("begin");
    const time_t o = week.opened;
    std::printf("opened %s", ctime(&o));

    // found; the answer is lost
    zhao.tapNamed("legion");
    zhao.press("legion_legionFound");
    zhao.write({455, 364}, "Otters");
    // Unheard lets the order through and loses the answer. It has to be set before the press and
    // lifted afterwards, or later orders of this kind would go unheard too.
    week.server.fail("1705", practice::Fault::Unheard);
    zhao.asks({"press", "Common_Comfirm"});
    EXPECT_TRUE(zhao.asks({"isLost"}));
    zhao.save("week_lost");
    week.server.fail("1705", practice::Fault::None);
    zhao.asks({"comeBack"});
    week.tell("founded");
    zhao.tapNamed("legion");
    // He hasn't pressed Comfirm a second time, so this view shows that the first order counted.
    EXPECT_TRUE(zhao.sees("legion_legionTechnology"));
    liu.tapNamed("legion");
    for (int i = 0; i < 3 && !liu.reads("Otters"); ++i) liu.drag({480, 200}, {480, 500});
    liu.tap("Otters");
    liu.press("legion_legionApplyIn");
    liu.write({480, 294}, "I can swim");
    week.server.fail("1706", practice::Fault::Unheard);
    liu.press("Common_Comfirm");
    EXPECT_TRUE(liu.asks({"isLost"}));
    week.server.fail("1706", practice::Fault::None);
    zhao.press("legion_legionApplyInfo");
    EXPECT_TRUE(zhao.reads("I can swim"));
    week.server.fail("1714", practice::Fault::Unheard);
    zhao.press("legion_legionApplyAgree");
    EXPECT_TRUE(zhao.asks({"isLost"}));
    week.server.fail("1714", practice::Fault::None);
    // Both are lost by now. Liu comes back as a member, though the approval happened while he was
    // away.
    liu.asks({"comeBack"});
    zhao.asks({"comeBack"});
    week.tell("joined");
    for (Neighbour* one : {&zhao, &liu}) {
        one->tapNamed("legion");
        one->press("legion_legionMember");
        one->asks({"texts"});
        one->save(one == &zhao ? "week_members_zhao" : "week_members_liu");
        one->back();
    }
}

// Both serve in one legion that may storm, with the leader's words.
namespace {
// Writes the legion straight into the server's document, which spares the tests the founding and
// the admission that isLived plays through. Each player of the document joins it.
void makeLegion(Week& week) {
    week.server.edit([&](Json::Value& document) {
        Json::Value& legions = document["realm"]["legions"];
        // One above the 13 that is taken here, so that a legion founded later gets its own number.
        legions["next"] = 14;
        Json::Value& legion = legions["records"]["13"];
        // This replaces the whole record, so ft can only be added afterwards.
        legion = practice::parseJson(R"({"na": "Otters", "ki": 0, "ll": 1, "dc": "We swim.", "fn": "Zhao",
                                     "lv": [12, 5, 4, 3, 10, 2, 1, 1, 0, 0], "cv": [900, 44000, 0, 7, 0, 0, 0, 0, 0, 0]})");
        legion["ft"] = Json::Int64(week.opened);
        for (Json::Value& player : document["players"]) {
            player["playerInfo"]["legionId"] = 13;
            // A day before the opening: both have belonged to it for at least 86400 seconds
            // whenever a test begins to play.
            player["legionSince"] = Json::Int64(week.opened - 86400);
            player["legion"]["si"]["lo"] = player["playerInfo"]["nn"] == "Zhao" ? 0 : 6;
            player["legion"]["si"]["co"] = 1500;
        }
    });
    week.rest();
}
// Tags of the cards among the events, counted up from 2001: kWarCard is 2003 and kMineCard 2004.
// kThroneCard holds 2002, so it can't be left out.
enum { kSiegeCard = 2001, kThroneCard, kWarCard, kMineCard };
} // namespace

// An evening in steps of the server's clock: signed up at 14:00, gathered at 20:05, fought at
// 20:15, levied at 20:37. The order is needed, as the same card leads on to what the hour allows.
TEST(Week, siege) {
    Week week;
    Neighbour &zhao = week.zhao, &liu = week.liu;
    makeLegion(week);
    week.at(0, 14);
    week.tell("before");
    zhao.tapNamed("events");
    EXPECT_TRUE(zhao.asks({"tag", kSiegeCard}));
    zhao.pass(2);
    zhao.save("week_world");
    EXPECT_TRUE(zhao.asks({"tag", 100})); // the first city
    zhao.pass(1);
    zhao.save("week_city");
    EXPECT_TRUE(zhao.asks({"tag", 81}));
    week.server.fail("2801", practice::Fault::Unheard);
    zhao.press("Common_Comfirm");
    EXPECT_TRUE(zhao.asks({"isLost"}));
    week.server.fail("2801", practice::Fault::None);
    zhao.asks({"comeBack"});
    liu.tapNamed("events");
    liu.pass(1);
    liu.save("week_events_liu");
    liu.back();
    // Taken from the server, not from a client: Zhao's order got no answer, and this shows what
    // came of it.
    std::printf("signed: %s\n", practice::writeJson(week.server.document()["realm"]["sieges"]["0"]).c_str());

    week.at(0, 20, 5);
    week.server.edit([&](Json::Value& document) { // nobody comes after them
        Json::Value& siege = document["realm"]["sieges"]["0"];
        std::printf("tonight: %s\n", practice::writeJson(siege).c_str());
    });
    for (Neighbour* one : {&zhao, &liu}) {
        one->tapNamed("events");
        EXPECT_TRUE(one->asks({"tag", kSiegeCard}));
        EXPECT_TRUE(one->sees("SeigeTeamView_Quit"));
    }
    zhao.save("week_room_zhao"), liu.save("week_room_liu");
    week.server.fail("2805", practice::Fault::Unheard);
    EXPECT_TRUE(liu.asks({"head", "10 Gold", 0, -50}));
    EXPECT_TRUE(liu.asks({"isLost"}));
    week.server.fail("2805", practice::Fault::None);
    week.tell("encouraged and lost");
    zhao.pass(16);
    zhao.save("week_room_zhao2");
    // First to ten seconds before the fight, then one second into it, so that the clients are
    // present when it begins instead of leaping over it.
    week.at(0, 20, 14, 50);
    week.at(0, 20, 15, 1);
    EXPECT_TRUE(zhao.asks({"waits", "Result"}));
    zhao.pass(3);
    zhao.save("week_siege_battle");
    week.tell("fought");
    // Only now: the battle began and was fought while Liu's client was still lost.
    liu.asks({"comeBack"});
    zhao.asks({"breaks"});
    zhao.asks({"comeBack"});
    week.tell("back");
    for (Neighbour* one : {&zhao, &liu}) {
        one->tapAt(kLetters);
        one->asks({"texts"});
        one->save(one == &zhao ? "week_mails_zhao" : "week_mails_liu");
        one->back();
    }
    week.at(0, 20, 37);
    for (Neighbour* one : {&zhao, &liu}) {
        one->tapNamed("events");
        EXPECT_TRUE(one->asks({"tag", kSiegeCard}));
        one->pass(2);
        one->save(one == &zhao ? "week_levy_zhao" : "week_levy_liu");
        one->back();
    }
    week.tell("levied");
}

// A team, unlike a legion, is gone when its founder is lost, and a member who breaks off has to
// join again. The march, once ordered, goes on without its leader's client.
TEST(Week, raid) {
    Week week;
    Neighbour &zhao = week.zhao, &liu = week.liu;
    makeLegion(week);
    week.server.edit([](Json::Value& document) {
        for (Json::Value& player : document["players"]) {
            player["playerInfo"]["gs"] = 1000;
            Json::Value& map = player["campaign"][0];
            map["mid"] = 0;
            map["dai"][0]["id"] = 1020;
            map["dai"][0]["sl"] = 3;
        }
    });
    week.rest();
    week.tell("before");
    const auto openHost = [](Neighbour& one) {
        one.tapNamed("campaign");
        one.pass(3);
        EXPECT_TRUE(one.asks({"raid", 1021}));
    };
    openHost(zhao);
    week.server.fail("2002", practice::Fault::Unheard); // found, unheard
    zhao.press("TeamNpcView_Create");
    EXPECT_TRUE(zhao.asks({"isLost"}));
    week.server.fail("2002", practice::Fault::None);
    openHost(liu);
    liu.save("week_raid_liu0"); // his team is gone
    zhao.asks({"comeBack"});
    openHost(zhao);
    zhao.press("TeamNpcView_Create");
    EXPECT_TRUE(zhao.sees("TeamNpcView_Disband"));
    // Liu doesn't reopen the host's view; the team has to appear in it while he waits.
    liu.pass(11);
    liu.save("week_raid_liu1");
    // He joins; the answer is lost; he comes back and joins again.
    EXPECT_TRUE(liu.asks({"beside", "Zhao", "TeamNpcView_Join"}));
    EXPECT_TRUE(liu.reads("Zhao leads the team"));
    zhao.pass(1);
    zhao.save("week_raid_zhao2");
    liu.save("week_raid_liu2");
    liu.asks({"breaks"});
    zhao.pass(1);
    zhao.save("week_raid_zhao3");
    liu.asks({"comeBack"});
    openHost(liu);
    EXPECT_TRUE(liu.asks({"beside", "Zhao", "TeamNpcView_Join"}));
    EXPECT_TRUE(liu.reads("Zhao leads the team"));
    week.server.jump(200);
    zhao.pass(11), liu.pass(1);
    zhao.save("week_raid_zhao4");
    liu.save("week_raid_liu4");
    week.tell("gathered");
    week.server.fail("2008", practice::Fault::Unheard); // the founder's order to march
    zhao.press("TeamNpcView_Attack");
    EXPECT_TRUE(zhao.asks({"isLost"}));
    week.server.fail("2008", practice::Fault::None);
    EXPECT_TRUE(liu.asks({"waits", "Result"}));
    liu.save("week_raid_battle");
    liu.asks({"breaks"}); // in the middle of it
    week.tell("fought");
    for (Neighbour* one : {&zhao, &liu}) {
        one->asks({"comeBack"});
        one->tapAt(kLetters);
        one->asks({"texts"});
        one->back();
    }
    week.tell("back");
}

TEST(Week, arena) {
    Week week;
    Neighbour &zhao = week.zhao, &liu = week.liu;
    week.tell("before");
    for (Neighbour* one : {&zhao, &liu}) one->tapNamed("arena"), one->pass(1), one->asks({"texts"});
    zhao.save("week_arena_zhao0"), liu.save("week_arena_liu0");
    // Both stand side by side, and challenge the same man, who is the other.
    week.server.edit([](Json::Value& document) {
        Json::Value& places = document["realm"]["ladder"]["places"];
        std::printf("%s\n", practice::writeJson(places).c_str());
    });
    // The offers carry tags from 1000 on, so offered 1 is tag 1001.
    const auto head = [](Neighbour& one, int offered) { return one.asks({"headTag", 1000 + offered, 0, 40}); };
    EXPECT_TRUE(head(zhao, 1));
    // Before either client gets time to pass, so that the two challenges overlap.
    EXPECT_TRUE(head(liu, 1)); // the same lord
    zhao.pass(2), liu.pass(2);
    zhao.save("week_arena_zhao1"), liu.save("week_arena_liu1");
    liu.asks({"breaks"}); // in its midst
    liu.asks({"comeBack"});
    liu.tapNamed("arena");
    liu.pass(1);
    liu.asks({"texts"});
    zhao.asks({"leaveBattle"});
    zhao.asks({"texts"});
    zhao.save("week_arena_zhao2"), liu.save("week_arena_liu2");
    week.tell("after");
}

// They attack one another: first at the same moment, then while the other is away.
TEST(Week, blows) {
    Week week;
    Neighbour &zhao = week.zhao, &liu = week.liu;
    // grow() put both into city 102. In another kingdom Liuyan becomes a foe whom Zhao can attack,
    // and the other way round.
    week.edit("Liuyan", [](Json::Value& player) {
        player["playerInfo"]["kid"] = 1;
        player["playerInfo"]["cid"] = 201;
    });
    week.rest();
    week.tell("before");
    // Goes from the chat to the other's profile, his castle and the form for the attack, and
    // leaves that form open for the taps that follow.
    const auto visit = [&](Neighbour& one, const std::string& other) { // by the ranking or the chat
        one.tapAt(kChat);
        one.tapAt({80 + 142, 600});
        one.asks({"beside2", other});
        one.pass(1);
        one.save("week_profile_" + other);
        one.tap("district");
        one.pass(2);
        one.save("week_castle_" + other);
        EXPECT_TRUE(one.asks({"head", other, 0, 45}));
        one.pass(1);
        one.save("week_form_" + other);
    };
    // visit() finds a player by his words in the chat, so each has to say something first.
    for (Neighbour* one : {&zhao, &liu}) {
        one->tapAt(kChat);
        one->tapAt({80 + 142, 600});
        one->write(kWords, "Here I am");
        one->press("ChatRoomView_Btn_Send");
        one->back();
    }
    visit(zhao, "Liuyan");
    // Both forms are open before the first blow falls, so Liu strikes from a view that is older
    // than Zhao's attack.
    visit(liu, "Zhao");
    week.server.fail("1103", practice::Fault::Unheard);
    zhao.tapAt({284, 186});
    EXPECT_TRUE(zhao.asks({"isLost"}));
    week.server.fail("1103", practice::Fault::None);
    week.tell("Zhao has attacked and doesn't know");
    liu.save("week_attacked");
    liu.tapAt({284, 186});
    liu.pass(2);
    liu.save("week_answer");
    week.tell("Liu has attacked");
    liu.asks({"endBattle"});
    liu.save("week_answer2");
    zhao.asks({"comeBack"});
    liu.asks({"comeBack"});
    for (Neighbour* one : {&zhao, &liu}) {
        one->tapAt(kLetters);
        one->asks({"texts"});
        one->save(one == &zhao ? "week_blows_zhao" : "week_blows_liu");
        one->back();
    }
    week.tell("back");
}

TEST(Week, war) {
    Week week;
    Neighbour &zhao = week.zhao, &liu = week.liu;
    week.edit("Liuyan", [](Json::Value& player) { player["playerInfo"]["kid"] = 1; });
    // Past the turn of the day first, so that whatever it does to the war is done before the king
    // is written in.
    week.at(1, 0, 1);
    week.server.edit([](Json::Value& document) {
        document["realm"]["war"]["kings"][0] =
            practice::parseJson(R"({"id": 1, "na": "Sun", "hi": 5, "ki": 2, "ti": "Huangwu", "sy": 1})");
    });
    week.at(1, 19);
    week.tell("before");
    zhao.tapNamed("events");
    EXPECT_TRUE(zhao.asks({"tag", kWarCard}));
    week.server.fail("3300", practice::Fault::Unheard);
    zhao.press("KindomFightApplyListView_BaoMing");
    EXPECT_TRUE(zhao.asks({"isLost"}));
    week.server.fail("3300", practice::Fault::None);
    liu.tapNamed("events");
    EXPECT_TRUE(liu.asks({"tag", kWarCard}));
    liu.press("KindomFightApplyListView_BaoMing");
    EXPECT_TRUE(liu.sees("KindomFightApplyListView_BaoMingSuccess"));
    liu.back(), liu.back();
    zhao.asks({"comeBack"});
    zhao.tapNamed("events");
    EXPECT_TRUE(zhao.asks({"tag", kWarCard}));
    // The unheard application counted: he finds it made and isn't offered another.
    EXPECT_TRUE(zhao.sees("KindomFightApplyListView_Exist"));
    zhao.back(), zhao.back();
    week.at(1, 21, 1);
    for (Neighbour* one : {&zhao, &liu}) {
        one->tapNamed("events");
        EXPECT_TRUE(one->asks({"tag", kWarCard}));
        one->pass(1);
        one->asks({"tag", 13});
        one->pass(1);
        one->asks({"texts"});
    }
    zhao.save("week_war_zhao"), liu.save("week_war_liu");
    // Liu breaks off ten seconds before 21:15 and returns after the first battle; Zhao sees that
    // one and breaks off only when all is over.
    week.at(1, 21, 14, 50);
    liu.asks({"breaks"});
    week.at(1, 21, 15, 2);
    zhao.pass(5);
    zhao.save("week_war_battle");
    week.tell("after the first");
    liu.asks({"comeBack"});
    week.at(1, 21, 36);
    zhao.asks({"breaks"});
    zhao.asks({"comeBack"});
    for (Neighbour* one : {&zhao, &liu}) {
        one->tapAt(kLetters);
        one->asks({"texts"});
        one->save(one == &zhao ? "week_warmail_zhao" : "week_warmail_liu");
        one->back();
    }
    week.tell("after all");
}

TEST(Week, mines) {
    Week week;
    Neighbour &zhao = week.zhao, &liu = week.liu;
    week.edit("Liuyan", [](Json::Value& player) { player["playerInfo"]["kid"] = 1; });
    week.at(10, 20, 50);
    week.tell("before");
    week.at(10, 21, 0, 1);
    for (Neighbour* one : {&zhao, &liu}) {
        one->tapNamed("events");
        EXPECT_TRUE(one->asks({"tag", kMineCard}));
        one->pass(2);
    }
    zhao.save("week_mine_zhao0"), liu.save("week_mine_liu0");
    // Both go for the same mine.
    EXPECT_TRUE(zhao.asks({"tag", 20 + 18}));
    // Grid n has tag 20 + n, so this is grid 18, tag 38. Both set out before time passes, and the
    // server has to choose between them.
    EXPECT_TRUE(liu.asks({"tag", 20 + 18}));
    zhao.pass(1), liu.pass(1);
    zhao.save("week_mine_zhao1"), liu.save("week_mine_liu1");
    week.tell("moved");
    liu.asks({"breaks"});
    zhao.pass(2);
    liu.asks({"comeBack"});
    liu.tapNamed("events");
    EXPECT_TRUE(liu.asks({"tag", kMineCard}));
    liu.pass(2);
    liu.save("week_mine_liu2");
    week.at(10, 21, 30, 1);
    zhao.pass(3), liu.pass(3);
    zhao.asks({"texts"}), liu.asks({"texts"});
    zhao.save("week_mine_zhao3"), liu.save("week_mine_liu3");
    week.tell("over");
}

// Letters and offices.
TEST(Week, legion) {
    Week week;
    Neighbour &zhao = week.zhao, &liu = week.liu;
    makeLegion(week);
    // makeLegion() took in both, so Liuyan is put out again to apply by himself.
    week.edit("Liuyan", [](Json::Value& player) {
        player["playerInfo"]["legionId"] = 0;
        player["legion"]["si"] = Json::nullValue;
    });
    week.rest();
    liu.tapNamed("legion");
    for (int i = 0; i < 3 && !liu.reads("Otters"); ++i) liu.drag({480, 200}, {480, 500});
    liu.tap("Otters");
    liu.press("legion_legionApplyIn");
    liu.write({480, 294}, "I can swim");
    liu.press("Common_Comfirm");
    zhao.pass(2);
    zhao.save("week_badge");
    zhao.tapNamed("legion");
    zhao.press("legion_legionApplyInfo");
    EXPECT_TRUE(zhao.reads("I can swim"));
    liu.press("legion_legionApplyCancel"); // while Zhao looks at it
    zhao.pass(2);
    zhao.save("week_withdrawn");
    zhao.asks({"texts"});
    liu.press("legion_legionApplyIn");
    // Other words than before, so the line that Zhao reads can't be left from the letter
    // withdrawn.
    liu.write({480, 294}, "I can dive");
    liu.press("Common_Comfirm");
    EXPECT_TRUE(zhao.reads("I can dive"));
    zhao.press("legion_legionApplyAgree");
    // Liu has touched nothing since he applied: his open view turns into a member's by itself.
    EXPECT_TRUE(liu.sees("legion_legionTechnology"));
    liu.press("legion_legionTechnology");
    liu.pass(1);
    liu.save("week_arts");
    zhao.press("legion_legionMember");
    zhao.pass(1);
    EXPECT_TRUE(zhao.asks({"head", "Liuyan", 200, 0}));
    zhao.press("legion_memberTransfer");
    week.server.fail("1717", practice::Fault::Unheard);
    zhao.press("Common_Comfirm");
    EXPECT_TRUE(zhao.asks({"isLost"}));
    week.server.fail("1717", practice::Fault::None);
    zhao.asks({"comeBack"});
    zhao.tapNamed("legion");
    zhao.press("legion_legionMember");
    liu.press("legion_legionMember");
    zhao.pass(1), liu.pass(1);
    zhao.asks({"texts"}), liu.asks({"texts"});
    // The roles have changed: that Liu finds the means to expel Zhao shows that the office passed
    // on, though Zhao's client lost the answer.
    EXPECT_TRUE(liu.asks({"head", "Zhao", 200, 0}));
    liu.press("legion_memberKick");
    liu.pass(1), zhao.pass(1);
    liu.save("week_kicker"), zhao.save("week_kicked");
    zhao.asks({"texts"}), liu.asks({"texts"});
}
