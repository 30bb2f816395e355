// Two players live through a game week together, by taps, each with a whole game in a process of his own. At
// the worst moments one of them loses his connection: right after his word was done, before he hears so; in
// the midst of a battle; as the hour strikes. Nothing may be lost, doubled or told differently to the two.
// Says PASSED or FAILED; pictures: pictures/week_*.
#include "battle/Calendar.h"
#include "practice/world.h"
#include "tests/neighbour.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr Point kChat{60, 20}, kLetters{346, 562};
enum Card { Siege = 2001, War = 2003, Mines }; // buttons among the war events

struct TwoPlayers : testing::Test {
    TwoPlayers() {
        for (const char* const name : {"Zhao", "Liuyan"}) edit(name, grow);
        pass();
    }

    static practice::Server& prepare(practice::Server& server) {
        server.answer("9999", Json::arrayValue); // see tests/player.cpp
        server.setup([](Json::Value& setup) { setup["skipsTutorial"] = true; });
        return server;
    }
    static void grow(Json::Value& player) { // a lord of level 40 with five famous heroes
        practice::merge(player, practice::parseJson(R"({"playerInfo": {"gs": 8000, "cid": 102, "sl": 200000,
            "sn": 60000, "jg": 3000, "gl": 500, "olv": 10}, "formation": {"fl": [[-1, 1, -1, 43, 37, 42, -1, 36, -1]]},
            "science": {"scl": [40, 10, 40, 0, 40, 0, 40, 40, 0, 40, 0, 40]}})"));
        player["castle"]["bl"][0]["lv"] = 40;
        Json::Value hero = player["general"]["agl"][0];
        hero["glv"] = hero["slv"] = 40;
        player["general"]["agl"].clear();
        for (const int id : {1, 43, 37, 42, 36}) {
            hero["rid"] = id;
            player["general"]["agl"].append(hero);
        }
    }
    void edit(const std::string& name, const std::function<void(Json::Value&)>& change) {
        server.edit([&](Json::Value& document) {
            for (Json::Value& player : document["players"]) {
                if (player["playerInfo"]["nn"] == name) change(player);
            }
        });
    }
    int64_t has(const std::string& name, const char* good) {
        const Json::Value players = server.document()["players"];
        for (const Json::Value& player : players) {
            if (player["playerInfo"]["nn"] == name) return player["playerInfo"][good].asInt64();
        }
        return -1;
    }
    void pass() { zhao.pass(1), liu.pass(1); }
    void wait(int day, int hour, int minute = 0, int second = 0) {
        const int64_t opened = server.document()["opened"].asInt64();
        server.jump(
            double(opened + day * calendar::kDay + 60 * calendar::at(hour, minute) + second - server.now()));
        pass();
    }
    // The server does what he asks for, but he never hears of it.
    void unheard(Neighbour& who, const char* request, const std::function<void()>& ask) {
        server.fail(request, practice::Fault::Unheard);
        ask();
        who.comeBack();
        server.fail(request, practice::Fault::None);
    }
    void enter(Neighbour& who, Card card) {
        who.tapNamed("events");
        who.tap(card);
    }
    void readLetter(Neighbour& who, const std::string& words) {
        who.tapAt(kLetters);
        who.tap(words.substr(0, 20));
        EXPECT_TRUE(who.reads(words));
        who.back();
    }

    practice::Server server{{.seed = 3}};
    Neighbour zhao{prepare(server), "Zhao"}, liu{server, "Liuyan"};
    Neighbour* const both[2] = {&zhao, &liu};
};

} // namespace

TEST_F(TwoPlayers, FoundALegionAndStormACity) {
    zhao.tapNamed("legion");
    zhao.press("legion_legionFound");
    zhao.write({455, 364}, "Otters");
    unheard(zhao, "1705", [&] { zhao.press("Common_Comfirm"); });
    EXPECT_EQ(has("Zhao", "jg"), 2500);
    liu.tapNamed("legion");
    for (int i = 0; i < 3 && !liu.reads("Otters"); ++i) liu.drag({480, 200}, {480, 500});
    liu.tap("Otters");
    liu.press("legion_legionApplyIn");
    liu.write({480, 294}, "I can swim");
    unheard(liu, "1706", [&] { liu.press("Common_Comfirm"); });
    zhao.tapNamed("legion");
    zhao.press("legion_legionApplyInfo");
    EXPECT_TRUE(zhao.reads("I can swim"));
    unheard(zhao, "1714", [&] { zhao.press("legion_legionApplyAgree"); });
    for (Neighbour* const one : both) {
        one->tapNamed("legion");
        one->press("legion_legionMember");
        EXPECT_TRUE(one->reads("Zhao") && one->reads("Liuyan"));
        one->back();
    }

    // Next day it may storm. Nobody holds the city.
    server.edit([](Json::Value& document) {
        document["realm"]["legions"]["records"]["13"]["lv"][0] = 12;
        document["realm"]["sieges"]["0"]["ol"] = 0;
    });
    wait(1, 14);
    enter(zhao, Siege);
    constexpr int kCity = 100, kAttack = 81;
    zhao.tap(kCity);
    zhao.tap(kAttack);
    unheard(zhao, "2801", [&] { zhao.press("Common_Comfirm"); });
    wait(1, 20, 5);
    for (Neighbour* const one : both) {
        enter(*one, Siege);
        EXPECT_TRUE(one->sees("SeigeTeamView_Quit"));
    }
    zhao.pass(16);
    zhao.save("week_siege");
    unheard(liu, "2805", [&] { liu.tapAbove("10 Gold", -50); });
    EXPECT_EQ(has("Liuyan", "gl"), 490);
    const int64_t merit = has("Liuyan", "jg");
    wait(1, 20, 14, 59);
    liu.hangUp();
    wait(1, 20, 15, 1);
    EXPECT_TRUE(zhao.awaits("Result"));
    zhao.hangUp();
    for (Neighbour* const one : both) {
        one->comeBack();
        readLetter(*one, "You receive " + std::to_string(has("Liuyan", "jg") - merit) + " merit");
    }
}

TEST_F(TwoPlayers, AttackOneAnother) {
    edit("Liuyan",
         [](Json::Value& player) { player["playerInfo"]["kid"] = 1, player["playerInfo"]["cid"] = 201; });
    pass();
    const std::pair<Neighbour*, const char*> kVisits[] = {{&zhao, "Liuyan"}, {&liu, "Zhao"}};
    for (const auto& [one, other] : kVisits) {
        one->tapAt(kChat);
        one->write({406, 36}, "Here I am");
        one->press("ChatRoomView_Btn_Send");
        one->back();
    }
    constexpr Point kAttack{284, 186};
    for (const auto& [one, other] : kVisits) {
        one->tapAt(kChat);
        one->tap(std::string(other) + ":");
        one->tap("district");
        one->tapAbove(other, 45);
        one->pass(1);
    }
    unheard(zhao, "1103", [&] { zhao.tapAt(kAttack); });
    EXPECT_EQ(has("Zhao", "jl"), 49);
    liu.tapAt(kAttack);
    liu.hangUp();
    liu.comeBack();
    readLetter(zhao, "You have attacked Liuyan");
    readLetter(zhao, "Liuyan has attacked you");
    readLetter(liu, "You have attacked Zhao");
    readLetter(liu, "Zhao has attacked you");
    EXPECT_EQ(has("Zhao", "sl") + has("Liuyan", "sl"), 400000) << "what one has taken the other lacks";
}

TEST_F(TwoPlayers, MeetInTheWarAndInTheMines) {
    edit("Liuyan", [](Json::Value& player) { player["playerInfo"]["kid"] = 1; });
    wait(1, 0, 1);
    server.edit([](Json::Value& document) { // so that Wei meets Shu first
        document["realm"]["war"]["kings"][0] =
            practice::parseJson(R"({"id": 1, "na": "Sun", "hi": 5, "ki": 2, "ti": "Huangwu", "sy": 1})");
    });
    wait(1, 19);
    for (Neighbour* const one : both) {
        enter(*one, War);
        unheard(*one, "3300", [&] { one->press("KindomFightApplyListView_BaoMing"); });
        enter(*one, War);
        EXPECT_TRUE(one->sees("KindomFightApplyListView_Exist")) << "he is on the list";
        one->back(), one->back();
    }
    wait(1, 21, 1);
    constexpr int kJoin = 13;
    for (Neighbour* const one : both) {
        enter(*one, War);
        one->tap(kJoin);
        EXPECT_TRUE(one->reads("Zhao") && one->reads("Liuyan"));
    }
    zhao.save("week_war");
    const int64_t merit = has("Liuyan", "jg");
    wait(1, 21, 14, 59);
    liu.hangUp();
    wait(1, 21, 15, 1);
    liu.comeBack();
    readLetter(liu, "You receive " + std::to_string(has("Liuyan", "jg") - merit) + " merit");
    zhao.hangUp();
    zhao.comeBack();

    wait(10, 21, 0, 1);
    for (Neighbour* const one : both) enter(*one, Mines), one->pass(1);
    liu.hangUp();
    liu.comeBack();
    enter(liu, Mines);
    wait(10, 21, 30, 1);
    for (Neighbour* const one : both) EXPECT_TRUE(one->sees("MineFightRewardView_KingResult"));
    zhao.save("week_mines");
}
