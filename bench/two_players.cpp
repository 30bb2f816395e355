// Two players live through a game week together, by taps, each with a whole game in a process of his own. At
// the worst moments one of them loses his connection: right after his word was done, before he hears so; in
// the midst of a battle; as the hour strikes. His game dies, and so does the server. Nothing may be lost,
// doubled or told differently to the two: each evening their books are compared.
// Says PASSED or FAILED; pictures: pictures/week_*.
#include "bench/famous.h"
#include "practice/ladder.h"
#include "practice/world.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"
#include "tests/players/neighbour.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

using namespace engine;

namespace {

constexpr Point kChat{60, 20}, kLetters{346, 562}, kWords{406, 36}, kAddressee{670, 484}, kLetter{689, 274};
constexpr char kSave[] = "week/practice.json";
enum Card { Siege = 2001, Throne, War, Mines }; // buttons among the war events

// The days of the server on which it happens. It is old enough for all events.
enum Day { Spring = 12, Summer, Autumn, Winter, NextSpring, NextSummer, NextAutumn };

class TwoPlayers : public testing::Test {
protected:
    TwoPlayers() {
        for (const char* const name : {"Zhao", "Liuyan"}) edit(name, makeFamous);
        pass();
    }

    static practice::Options options(int port) { return {.port = port, .save = kSave, .seed = 3}; }
    static practice::Options anew() {
        std::filesystem::remove_all(std::filesystem::path(kSave).parent_path());
        return options(0);
    }
    static practice::Server& prepare(practice::Server& server) {
        welcome(server);
        server.edit([](Json::Value& document) {
            document["opened"] = Json::Int64(document["opened"].asInt64() - Spring * calendar::kDay);
        });
        return server;
    }
    void edit(const std::string& name, const std::function<void(Json::Value&)>& change) {
        server.edit([&](Json::Value& document) {
            for (Json::Value& player : document["players"]) {
                if (player["playerInfo"]["nn"] == name) change(player);
            }
        });
    }
    Json::Value stateOf(const std::string& name) {
        const Json::Value players = server.document()["players"];
        for (const Json::Value& player : players) {
            if (player["playerInfo"]["nn"] == name) return player;
        }
        return {};
    }
    int64_t has(const std::string& name, const char* good) {
        return stateOf(name)["playerInfo"][good].asInt64();
    }
    void pass() { zhao.pass(1), liu.pass(1); }
    void wait(int day, int hour, int minute = 0, int second = 0) {
        const int64_t opened = server.document()["opened"].asInt64();
        server.jump(
            double(opened + day * calendar::kDay + 60 * calendar::at(hour, minute) + second - server.now()));
        pass();
    }
    // The server does what he asks for, but he never hears of it.
    void unheard(Neighbour& who, RequestId request, const std::function<void()>& ask) {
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
        EXPECT_TRUE(who.reads(words)) << words;
        who.back();
    }
    static testing::AssertionResult keeps(Neighbour& who, const std::string& letter) { // under others, too
        who.tapAt(kLetters);                                                           // which fetches them
        const std::string mails = practice::writeJson(who.knows()["mails"]);
        who.back();
        if (mails.find(letter) != std::string::npos) return testing::AssertionSuccess();
        return testing::AssertionFailure() << "no \"" << letter << "\" in " << mails;
    }
    static int countBattles(Neighbour& who, const std::string& other) { // of which he has letters
        who.tapAt(kLetters);
        const Json::Value mails = who.knows()["mails"];
        who.back();
        return int(std::ranges::count_if(mails, [&](const Json::Value& mail) {
            const std::string words = mail["ct"].asString();
            const auto says = [&](const std::string& part) { return words.find(part) != words.npos; };
            return says(other) && (says("attacked") || says("defeated"));
        }));
    }
    void writeLetter(Neighbour& who, const std::string& to, const std::string& words) {
        who.tapAt(kLetters);
        who.press("MailView_WriteLetter");
        who.write(kAddressee, to);
        who.write(kLetter, words);
        who.press("Common_Send");
        EXPECT_TRUE(who.sees("MailView_SendSuccess"));
        who.back();
    }
    static Point placeOf(int tab) { return {80 + 142 * float(tab), 600}; } // in the chat
    void say(Neighbour& who, int tab, const std::string& words) {
        who.tapAt(placeOf(tab));
        who.write(kWords, words);
        who.press("ChatRoomView_Btn_Send");
        who.tapAt(placeOf(0));
    }

    void compareBooks(const char* evening) {
        SCOPED_TRACE(evening);
        for (const char* const name : {"Zhao", "Liuyan"}) {
            Neighbour& one = name == std::string("Zhao") ? zhao : liu;
            Json::Value knows;
            std::string difference;
            for (int i = 0; i < 5; ++i) { // what changes at this moment is still on its way
                knows = one.knows();
                difference = differenceOf(stateOf(name), knows);
                if (difference.empty()) break;
            }
            EXPECT_EQ(difference, "") << name;
            std::set<std::string> mails;
            for (Json::Value mail : knows["mails"]) {
                mail.removeMember("id"), mail.removeMember("ir");
                EXPECT_TRUE(mails.insert(practice::writeJson(mail)).second)
                    << "twice: " << practice::writeJson(mail);
            }
        }
        constexpr bool kHimselfFirst = true;
        showTheSame(20, kHimselfFirst, [](Neighbour& one) {
            one.tapNamed("legion");
            one.press("legion_legionMember");
        });
        showTheSame(45, !kHimselfFirst, [](Neighbour& one) {
            one.tapNamed("arena");
            one.press("ArenaView_ViewArmory");
        });
        for (Neighbour* const one : both) one->back(); // out of the arena
    }
    // The first words there, in the same order, unless each finds himself first.
    void showTheSame(size_t words, bool isHimselfFirst, const std::function<void(Neighbour&)>& open) {
        std::vector<Json::Value> shown[2];
        for (int i = 0; i < 2; ++i) {
            open(*both[i]);
            const Json::Value all = both[i]->shows();
            both[i]->back();
            EXPECT_GE(all.size(), words);
            shown[i] = {all.begin(), all.end()};
            shown[i].resize(words);
            if (isHimselfFirst) std::ranges::sort(shown[i]);
        }
        EXPECT_EQ(shown[0], shown[1]);
    }
    static std::string differenceOf(const Json::Value& state, const Json::Value& knows) {
        std::string difference;
        const Json::Value& info = state["playerInfo"];
        for (const std::string& name : info.getMemberNames()) {
            if (info[name].isBool() || knows["info"][name].isBool()) continue; // told as 0 and 1, too
            if (knows["info"].isMember(name) && knows["info"][name] != info[name])
                difference += name + ": " + practice::writeJson(info[name]) + ", he believes " +
                              practice::writeJson(knows["info"][name]) + "; ";
        }
        if (state["equip"]["el"].size() != knows["goods"].size()) difference += "goods";
        return difference;
    }

    // As with kill -9: the server has only what it has saved.
    void killServer() {
        const int port = std::stoi(server.url("").substr(server.url("").rfind(':') + 1));
        const std::string copy = kSave + std::string(".copy");
        std::filesystem::copy_file(kSave, copy, std::filesystem::copy_options::overwrite_existing);
        std::destroy_at(&server);
        std::filesystem::rename(copy, kSave);
        std::construct_at(&server, options(port));
        ASSERT_TRUE(server.isRunning());
        welcome(server);
    }

    // --- what they do

    void foundLegion() {
        zhao.tapNamed("legion");
        zhao.press("legion_legionFound");
        zhao.write({455, 364}, "Otters");
        unheard(zhao, messages.foundLegion, [&] { zhao.press("Common_Comfirm"); });
        EXPECT_EQ(has("Zhao", "jg"), 2500);
        liu.tapNamed("legion");
        for (int i = 0; i < 3 && !liu.reads("Otters"); ++i) liu.drag({480, 200}, {480, 500});
        liu.tap("Otters");
        liu.press("legion_legionApplyIn");
        liu.write({480, 294}, "I can swim");
        unheard(liu, messages.applyToLegion, [&] { liu.press("Common_Comfirm"); });
        zhao.tapNamed("legion");
        zhao.press("legion_legionApplyInfo");
        EXPECT_TRUE(zhao.reads("I can swim"));
        unheard(zhao, messages.acceptApplicant, [&] { zhao.press("legion_legionApplyAgree"); });
    }

    void talk() {
        for (Neighbour* const one : both) one->tapAt(kChat);
        constexpr const char* kSpeeches[] = {"", "All under heaven", "Men of Wei", "Neighbours",
                                             "Otters all"};
        for (int tab = 1; tab < 5; ++tab) {
            const std::string words = kSpeeches[tab], answer = words + "? Here I am";
            say(zhao, tab, words);
            EXPECT_TRUE(liu.reads(words));
            say(liu, tab, answer);
            EXPECT_TRUE(zhao.reads(answer));
        }
        liu.hangUp();
        zhao.tap("Liuyan:");
        zhao.press("PlayerDetailInfoView_Whisper");
        zhao.write(kWords, "Between us");
        zhao.press("ChatRoomView_Btn_Send");
        EXPECT_TRUE(zhao.sees("ModelChatMessage_NoOnline"));
        zhao.save("week_whisper");
        zhao.back();
        writeLetter(zhao, "Liuyan", "Where have you gone?");
        liu.comeBack();
        readLetter(liu, "Where have you gone?");
        unheard(liu, messages.writeMail, [&] {
            liu.tapAt(kLetters);
            liu.press("MailView_WriteLetter");
            liu.write(kAddressee, "Zhao");
            liu.write(kLetter, "I am back.");
            liu.press("Common_Send");
        });
        readLetter(zhao, "I am back.");
    }

    void contendForTheThrone() {
        wait(Spring, 20, 58);
        server.edit([](Json::Value& document) { // the lords who had them have gone home
            Json::Value& seats = document["realm"]["thrones"]["0"]["seats"];
            for (Json::Value& seat : seats) seat = Json::nullValue;
        });
        constexpr const char* kSeats[] = {"KingFightView_ClickRivalryLeftCrownPrince",
                                          "KingFightView_ClickRivalryRightCrownPrince"};
        for (int side = 0; side < 2; ++side) {
            Neighbour& one = *both[side];
            enter(one, Throne);
            unheard(one, messages.challengePrince, [&] { one.press(kSeats[side]); });
        }
        wait(Spring, 21, 1);
        for (Neighbour* const one : both) {
            enter(*one, Throne);
            one->save("week_princes" + std::to_string(one == &liu));
            one->back(), one->back();
        }
        wait(Spring, 21, 34, 59);
        liu.hangUp();
        wait(Spring, 21, 50, 1);
        liu.comeBack();
        for (Neighbour* const one : both) {
            enter(*one, Throne);
            one->save("week_king" + std::to_string(one == &liu));
            one->back(), one->back();
        }
    }

    void raid() {
        constexpr int kHost = 1021;
        constexpr Point kJoin{418, 0};
        wait(Summer, 11);
        const auto found = [&] {
            zhao.openRaid(kHost);
            zhao.press("TeamNpcView_Create");
            EXPECT_TRUE(zhao.sees("TeamNpcView_Attack"));
        };
        const auto join = [&] {
            liu.openRaid(kHost);
            liu.save("week_teams");
            liu.tapBeside("Zhao", kJoin);
            EXPECT_TRUE(liu.sees("TeamNpcView_Quit"));
            EXPECT_TRUE(zhao.reads("Liuyan"));
        };
        server.setSpeed(0); // so that lords leave a place, however long it takes the two
        found();
        join();
        zhao.hangUp(); // who leads them
        EXPECT_TRUE(liu.sees("TeamNpcView_Create"));
        zhao.comeBack();
        liu.back();
        found();
        join();
        liu.hangUp();
        EXPECT_EQ(practice::writeJson(zhao.shows()).find("Liuyan"), std::string::npos);
        liu.comeBack();
        join();
        server.setSpeed(1);
        server.jump(60); // lords take the other places
        EXPECT_TRUE(zhao.awaits("Your team is full"));
        const int64_t merits[] = {has("Zhao", "jg"), has("Liuyan", "jg")};
        unheard(zhao, messages.attackAsTeam, [&] { zhao.press("TeamNpcView_Attack"); });
        liu.pass(5);
        liu.save("week_raid");
        liu.press("MultiFightView_Result");
        liu.back(); // home
        const char* const kNames[] = {"Zhao", "Liuyan"};
        for (int i = 0; i < 2; ++i)
            EXPECT_TRUE(keeps(*both[i], std::to_string(has(kNames[i], "jg") - merits[i]) + " merit"));
    }

    void stormACity() {
        server.edit([](Json::Value& document) { // nobody holds it
            document["realm"]["legions"]["records"]["13"]["lv"][0] = 12;
            document["realm"]["sieges"]["0"]["ol"] = 0;
        });
        wait(Summer, 14);
        enter(zhao, Siege);
        constexpr int kCity = 100, kAttack = 81;
        zhao.tap(kCity);
        zhao.tap(kAttack);
        unheard(zhao, messages.signUpForSiege, [&] { zhao.press("Common_Comfirm"); });
        wait(Summer, 20, 5);
        for (Neighbour* const one : both) {
            enter(*one, Siege);
            EXPECT_TRUE(one->sees("SeigeTeamView_Quit"));
        }
        zhao.pass(16);
        zhao.save("week_siege");
        const int64_t gold = has("Liuyan", "gl");
        unheard(liu, messages.boostSiege, [&] { liu.tapBeside("10 Gold", {0, -50}); });
        EXPECT_EQ(has("Liuyan", "gl"), gold - 10);
        const int64_t merit = has("Liuyan", "jg");
        wait(Summer, 20, 14, 59);
        liu.hangUp();
        wait(Summer, 20, 15, 1);
        EXPECT_TRUE(zhao.awaits("Skip")) << "the battle comes by itself";
        zhao.hangUp();
        for (Neighbour* const one : both) {
            one->comeBack();
            std::string earned = std::to_string(has("Liuyan", "jg") - merit);
            if (earned.size() > 3) earned.insert(earned.size() - 3, ","); // as it is read
            EXPECT_TRUE(keeps(*one, "You earned " + earned + " merit"));
        }
    }

    void digForSilver() {
        wait(Autumn, 21, 0, 1);
        for (Neighbour* const one : both) enter(*one, Mines), one->pass(1);
        liu.hangUp();
        liu.comeBack();
        enter(liu, Mines);
        wait(Autumn, 21, 30, 1);
        for (Neighbour* const one : both) EXPECT_TRUE(one->sees("MineFightRewardView_KingResult"));
        zhao.save("week_mines");
        for (Neighbour* const one : both) one->back();
    }

    // Both at once, each for the place of the other.
    void meetInTheArena() {
        wait(Winter, 12);
        practice::World world({});
        const practice::Ladder ladder(world);
        server.edit([&](Json::Value& document) {
            Json::Value &places = document["realm"]["ladder"]["places"] = Json::objectValue,
                        &players = document["realm"]["ladder"]["players"];
            for (int place = 1; place <= 6; ++place) places[std::to_string(place)] = ladder.at(place);
            for (int i = 0; i < 2; ++i) {
                places[std::to_string(501 + i)] = places[std::to_string(1 + i)];
                places[std::to_string(1 + i)] = players[i];
            }
        });
        pass();
        constexpr Point kHead{0, 75};
        for (Neighbour* const one : both) one->tapNamed("arena"), one->save("week_arena");
        liu.tapBeside("Zhao", kHead);
        unheard(liu, messages.fightInArena, [&] { liu.press("ArenaView_Duel"); });
        zhao.tapBeside("Liuyan", kHead);
        zhao.press("ArenaView_Duel");
        zhao.endBattle();
        for (const char* const name : {"Zhao", "Liuyan"})
            EXPECT_EQ(stateOf(name)["arena"]["rs"].size(), 2u) << name << " has fought both duels";
        zhao.back();
        if (zhao.sees("ArenaView_MyWarReport")) zhao.back(); // whoever has lost leaves the advice first
    }

    void killTheirGames() {
        wait(NextSpring, 12);
        edit("Liuyan", [](Json::Value& player) { player["activities"]["thanked"] = true; });
        const int64_t gold = has("Liuyan", "gl");
        server.fail("verify", practice::Fault::Failing);
        liu.buyGold("0.99");
        liu.save("week_buying");
        ASSERT_FALSE(server.document()["orders"].empty());
        liu.die();
        server.fail("verify", practice::Fault::None);
        writeLetter(zhao, "Liuyan", "Are you dead?");
        liu.rise();
        EXPECT_TRUE(liu.reads("gold"));
        liu.save("week_purchase");
        liu.press("Common_Comfirm");
        EXPECT_GT(has("Liuyan", "gl"), gold);
        readLetter(liu, "Are you dead?");
        EXPECT_TRUE(keeps(liu, "Where have you gone?")); // since days
    }

    void killTheServer() {
        writeLetter(zhao, "Liuyan", "The end is near.");
        liu.tapAt(kLetters);
        killServer();
        for (Neighbour* const one : both) one->comeBack();
    }

    void attackOneAnother() {
        edit("Liuyan", [](Json::Value& player) {
            player["playerInfo"]["kid"] = 1;
            player["playerInfo"]["cid"] = 201;
        });
        pass();
        const int64_t silver = has("Zhao", "sl") + has("Liuyan", "sl");
        const int64_t orders = has("Zhao", "jl");
        const std::pair<Neighbour*, const char*> kVisits[] = {{&zhao, "Liuyan"}, {&liu, "Zhao"}};
        for (const auto& [one, other] : kVisits) {
            one->tapAt(kChat);
            one->write(kWords, "Here I am");
            one->press("ChatRoomView_Btn_Send");
            one->back();
        }
        for (const auto& [one, other] : kVisits) {
            one->tapAt(kChat);
            one->tapAt(placeOf(1)); // where no line is half hidden
            one->tap(std::string(other) + ":");
            one->tap("district");
            one->tapBeside(other, {0, 45});
            one->pass(1);
        }
        unheard(zhao, messages.attackCastle, [&] { zhao.tapNamed("attack"); });
        EXPECT_EQ(has("Zhao", "jl"), orders - 1);
        liu.tapNamed("attack");
        liu.hangUp();
        liu.comeBack();
        EXPECT_EQ(countBattles(zhao, "Liuyan"), 2) << "his own attack, and the other's";
        EXPECT_EQ(countBattles(liu, "Zhao"), 2);
        EXPECT_EQ(has("Zhao", "sl") + has("Liuyan", "sl"), silver) << "what one has taken the other lacks";
    }

    void fightForTheCrown() {
        server.edit([](Json::Value& document) { // so that Wei meets Shu first
            document["realm"]["war"]["kings"] =
                json::parse(R"([{"id": 1, "na": "Sun", "hi": 5, "ki": 2, "ti": "Huangwu", "sy": 1}])");
        });
        wait(NextSummer, 19);
        for (Neighbour* const one : both) {
            enter(*one, War);
            unheard(*one, messages.signUpForWar, [&] { one->press("KindomFightApplyListView_BaoMing"); });
            enter(*one, War);
            EXPECT_TRUE(one->sees("KindomFightApplyListView_Exist")) << "he is on the list";
            one->back(), one->back();
        }
        wait(NextSummer, 21, 1);
        constexpr int kJoin = 13;
        for (Neighbour* const one : both) {
            enter(*one, War);
            one->tap(kJoin);
            EXPECT_TRUE(one->reads("Zhao") && one->reads("Liuyan"));
        }
        zhao.save("week_war");
        const int64_t merit = has("Liuyan", "jg");
        wait(NextSummer, 21, 14, 50); // whoever is there when it ends sees it, and has no letter
        liu.hangUp();
        zhao.pass(1); // the server notices
        wait(NextSummer, 21, 15, 1);
        liu.comeBack();
        EXPECT_TRUE(keeps(liu, std::to_string(has("Liuyan", "jg") - merit) + " merit"));
        zhao.hangUp();
        zhao.comeBack();
    }

    void loseAField() { // to one another
        constexpr int kGrid = 12;
        wait(NextAutumn, 12);
        edit("Liuyan", [](Json::Value& player) { player["playerInfo"]["cid"] = 102; });
        edit("Zhao", [](Json::Value& player) { // one hero can't hold it
            player["formation"]["fl"] = json::parse("[[-1, 1, -1, -1, -1, -1, -1, -1, -1]]");
        });
        const int64_t ids[] = {has("Zhao", "pi"), has("Liuyan", "pi")}, now = server.now();
        server.edit([&](Json::Value& document) {
            Json::Value& field = document["realm"]["fields"]["102"]["-1.12"];
            field = json::parse(R"({"farm": true, "ir": false, "since": 0, "at": [102, -1, 12]})");
            field["pi"] = Json::Int64(ids[0]);
            field["ft"] = Json::Int64(now + calendar::kDay / 2);
        });
        pass();
        zhao.openFields();
        unheard(liu, messages.takeFarm, [&] {
            liu.openFields();
            liu.tap(20 + kGrid);
            liu.save("week_field");
            liu.tapNamed("attack");
        });
        EXPECT_EQ(server.document()["realm"]["fields"]["102"]["-1.12"]["pi"].asInt64(), ids[1]);
        EXPECT_TRUE(zhao.awaits("Liuyan")) << "when his map looks again";
        zhao.save("week_field_lost");
        zhao.back();
    }

    practice::Server server{anew()};
    Neighbour zhao{prepare(server), "Zhao"}, liu{server, "Liuyan"};
    Neighbour* const both[2] = {&zhao, &liu};
};

} // namespace

TEST_F(TwoPlayers, LiveThroughAWeek) {
    foundLegion();
    talk();
    contendForTheThrone();
    compareBooks("the first evening");
    raid();
    stormACity();
    compareBooks("the second evening");
    digForSilver();
    compareBooks("the third evening");
    meetInTheArena();
    compareBooks("the fourth evening");
    killTheirGames();
    killTheServer();
    compareBooks("the fifth evening");
    attackOneAnother();
    fightForTheCrown();
    compareBooks("the sixth evening");
    loseAField();
    compareBooks("the seventh evening");
}
