// Heroes on the practice server: what each step costs, what clients hear of it, and what it is worth in
// battle.
#include "practice/battles.h"
#include "practice/messages.h"
#include "practice/recruits.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

// Each row may first change the lord, then sends a request and names the status expected, and some
// rows also name a message and its content. The rows build on one another: hero 14 can only be
// lined up because an earlier row recruited him. Moving a row therefore changes what the later
// ones mean.
TEST(PracticeHeroes, ComeGoAndTakeTheirPlaces) {
    // Hero 14 costs 1390 silver: 1000 is too little, 2000 leaves 610, and exactly 1390 is enough
    // later on. In a formation -1 is an empty place. The answer to his dismissal still shows hero
    // 1 where the one accepted line-up put him, so none of the refused line-ups has left a trace.
    PracticeLord().play({
        {R"({"playerInfo": {"sl": 1000}})", messages.recruitHero, "[14]", RecruitHero::NoSilver},
        {"", messages.recruitHero, "[1]", Illegal},  // he serves already
        {"", messages.recruitHero, "[60]", Illegal}, // nobody offers him
        {R"({"playerInfo": {"sl": 2000}})", messages.recruitHero, "[14]", Done, messages.player,
         R"([{"sl":610}])"},
        {"", messages.lineUp, "[0, [-1, 1, -1, 14, -1, -1, -1, -1, -1]]", Done, messages.formationChanged,
         "[0,[-1,1,-1,14,-1,-1,-1,-1,-1]]"},
        {"", messages.lineUp, "[0, [-1, 1, -1, 1, -1, -1, -1, -1, -1]]", Illegal},   // twice
        {"", messages.lineUp, "[0, [14, 1, -1, -1, -1, -1, -1, -1, -1]]", Illegal},  // never open
        {"", messages.lineUp, "[0, [-1, 1, -1, -1, -1, -1, -1, 14, -1]]", Illegal},  // not yet open
        {"", messages.lineUp, "[0, [-1, 60, -1, -1, -1, -1, -1, -1, -1]]", Illegal}, // not his
        {"", messages.lineUp, "[8, [-1, 1, -1, -1, -1, -1, -1, -1, -1]]", Illegal},
        {"", messages.lineUp, "[0, [-1, 1]]", Illegal},
        {"", messages.chooseFormation, "[1]", {ChooseFormation::NotStudied, 1}},
        {"", messages.chooseFormation, "[-9]", {Illegal, -9}},
        {R"({"castle": {"bl": [{"rid": 0, "lv": 10}]}})",
         messages.chooseFormation,
         "[2]",
         {ChooseFormation::NotStudied, 2}},
        {"", messages.chooseFormation, "[1]", {ChooseFormation::NoHeroes, 1}}, // nobody stands there
        {"", messages.dismissHero, "[14]", Done, messages.formationChanged,
         "[0,[-1,1,-1,-1,-1,-1,-1,-1,-1]]"},
        {"", messages.dismissHero, "[1]", DismissHero::IsLast}, // somebody must stay
        {R"({"general": {"gm": 1}, "playerInfo": {"sl": 5000}})", messages.recruitHero, "[14]",
         RecruitHero::Full},
        {R"({"general": {"gm": 2}, "playerInfo": {"sl": 1390}})", messages.recruitHero, "[14]", Done},
        {R"({"playerInfo": {"gl": 50}})", messages.choosePortrait, "[77]", Illegal},
        {"", messages.choosePortrait, "[14]", Done, messages.player, R"([{"gl":0,"hi":14}])"},
    });
}

// So he can compare two formations, and has nobody to carry over before.
TEST(PracticeHeroes, StandInANewFormationAsInTheOneInUse) {
    // Hero 14 serves but stands nowhere, so the new formation 1 opens with hero 1 alone. After
    // that the two formations are changed separately. When science 3 rises again, hero 14, by now
    // in formation 0, takes the last place of formation 1, and hero 1 stays in the middle where
    // his lord moved him.
    PracticeLord().play({
        {R"({"castle": {"bl": [{"rid": 0, "lv": 10}, {"rid": 8, "lv": 10}]},
             "playerInfo": {"sl": 5000, "jg": 5000}, "science": {"scl": [0, 1, 0, 0]}})",
         messages.recruitHero, "[14]", Done},
        {"", messages.lineUp, "[0, [-1, 1, -1, -1, -1, -1, -1, -1, -1]]", Done},
        {"", messages.raiseScience, "[3]", Done, messages.formationChanged,
         "[1,[1,-1,-1,-1,-1,-1,-1,-1,-1]]"},
        {"", messages.lineUp, "[1, [-1, -1, -1, -1, 1, -1, -1, -1, -1]]", Done},
        {"", messages.lineUp, "[0, [-1, 1, -1, 14, -1, -1, -1, -1, -1]]", Done},
        {"", messages.raiseScience, "[3]", Done,
         messages.formationChanged, // he wanted the first place empty
         "[1,[-1,-1,-1,-1,1,-1,-1,-1,14]]"},
    });
}

// So that no choice among the formations costs him a hero. Whoever has studied more keeps it.
TEST(PracticeHeroes, StandByFoursInEachFormationFromOneHallOn) {
    PracticeLord lord;
    lord.edit([](Json::Value& player) {
        player["castle"]["bl"] = json::parse(R"([{"rid": 0, "lv": 10}])");
        player["playerInfo"]["gs"] = 2000;
        player["playerInfo"]["sl"] = 1'000'000;
        player["science"]["scl"][3] = 7;
    });
    const auto getLevels = [&] {
        const Json::Value levels = lord.state()["science"]["scl"];
        return std::pair(levels[1].asInt(), levels[3].asInt());
    };
    ASSERT_EQ(lord.client.ask(messages.raiseBuilding, "[0]")[0], Done);
    EXPECT_EQ(getLevels(), std::pair(2, 7));
    // The hall goes from 10 to 12 in two steps. Only the second lifts science 1 from 2 to 5, while
    // science 3 keeps its 7 both times, because the hall raises a science but never lowers one
    // that is further on.
    ASSERT_EQ(lord.client.ask(messages.raiseBuilding, "[0]")[0], Done);
    EXPECT_EQ(getLevels(), std::pair(5, 7));
}

// Once, whoever sends him away and calls him back, and however full the store house is.
TEST(PracticeHeroes, ComeInTheirOwnGear) {
    constexpr int kFighter = 14;
    PracticeLord zhang;
    zhang.edit([](Json::Value& player) {
        player["playerInfo"]["sl"] = 5000;
        // Without any room in the store, the recruit's gear has to arrive all the same.
        player["equip"]["stc"] = 0;
    });
    const Json::ArrayIndex before = zhang.state()["equip"]["el"].size();
    const std::string hero = "[" + std::to_string(kFighter) + "]";
    ASSERT_EQ(zhang.client.ask(messages.recruitHero, hero)[0], Done);
    const Json::Value state = zhang.state();
    std::vector<int> worn;
    for (const Json::Value& item : state["equip"]["el"]) {
        EXPECT_EQ(item["ddl"], 0);
        // Slots hold the ids of items, not their kinds, so each item of the list is looked for
        // among the slots of the second hero, who is the recruit. The kinds are gathered in the
        // order of the list, and the comparison below depends on that order.
        for (const Json::Value& slot : state["general"]["agl"][1]["ee"]) {
            if (slot == item["id"]) worn.push_back(item["rid"].asInt());
        }
    }
    EXPECT_EQ(worn, (std::vector{1, 2, 6})) << "sword, coat and tally";

    zhang.edit([](Json::Value& player) { player["equip"]["stc"] = 20; });
    // His three pieces stay with the lord when he goes, and he brings no others when he returns.
    // So the list is three longer than at first, not six. The 5000 silver pay for both
    // recruitments at 1390 each.
    ASSERT_EQ(zhang.client.ask(messages.dismissHero, hero)[0], Done);
    ASSERT_EQ(zhang.client.ask(messages.recruitHero, hero)[0], Done);
    EXPECT_EQ(zhang.state()["equip"]["el"].size(), before + 3);
}

// Scholars by their manuals, whether they harm foes or help friends, and all others by their swords.
TEST(PracticeHeroes, BringWhatTheyStrikeWith) {
    World world({});
    world.document["players"]["1001"] = newPlayer(world, 1001, "Zhang");
    Player zhang(world, 1001);
    const auto rowOf = [&](int id) -> const Json::Value& { return world.table("gen_" + std::to_string(id)); };
    // Walks the table from 1 to the first id without a row, so a hero added at the end is tested
    // without a change here, but one behind a gap would not be. Those who serve a new player from
    // the start are not enlisted twice.
    for (int id = 1; !rowOf(id).isNull(); ++id) {
        if (!zhang.findHero(id)) enlist(zhang, id);
        EXPECT_GT(troopOf(zhang, *zhang.findHero(id)).attack, 0) << rowOf(id)["name"].asString();
    }
}

// Most prices are tried from both sides, with one too little and then with exactly enough, so that
// the answer shows 0 left. Whoever changes a price has to change the purses in these rows, too.
TEST(PracticeHeroes, LearnForMeritTimeAndGold) {
    // Science 0 takes 50 of 60 merit and science 1 takes 60 of 70. The 10 left are too few for
    // science 0 but enough for science 2. A better training costs 5 gold (99 to 94), a drill 25
    // merit, a third training place 100 gold, and the lesson of kind 3 costs 20 gold. While a
    // lesson waits for his decision, another one is illegal; only after the refusal does the lack
    // of gold show.
    PracticeLord().play({
        // Sciences: kind, base price and level decide, and the academy.
        {R"({"playerInfo": {"jg": 60}})", messages.raiseScience, "[0]",
         RaiseScience::BuildingTooLow}, // there is no academy yet
        {R"({"castle": {"bl": [{"rid": 0, "lv": 10}, {"rid": 8, "lv": 2}]}})", messages.raiseScience, "[0]",
         Done, messages.player, R"([{"jg":50}])"},
        {R"({"playerInfo": {"jg": 70}, "castle": {"bl": [{"rid": 0, "lv": 10}, {"rid": 8, "lv": 3}]}})",
         messages.raiseScience, "[1]", Done, messages.player, R"([{"jg":10}])"},
        {"", messages.raiseScience, "[0]", RaiseScience::NoMerit},
        {"", messages.raiseScience, "[2]", Done, messages.heroChanged,
         R"([1, {"rid": 1}])"}, // his strength has changed
        {"", messages.raiseScience, "[31]", Illegal},
        {"", messages.raiseScience, "[-1]", Illegal},
        // Training: 8 hours at castle level 10 cost 20 merit.
        {"", messages.drill, "[1, false]", Drill::NotInTraining},
        {R"({"playerInfo": {"jg": 19, "gl": 99}})", messages.train, "[1, 1]", Train::NoMerit},
        {"", messages.train, "[1, 3]", Illegal}, // not before VIP 3
        {R"({"playerInfo": {"jg": 20}})", messages.train, "[1, 1]", Done, messages.player, R"([{"jg":0}])"},
        {"", messages.train, "[1, 0]", Illegal},
        {"", messages.train, "[14, 0]", Illegal},
        {"", messages.changeTraining, "[1, 2]", Illegal}, // not before VIP 2
        {"", messages.changeTraining, "[1, 1]", Done, messages.player, R"([{"gl":94}])"},
        {"", messages.changeTraining, "[1, 0]", Illegal}, // never a worse one
        {"", messages.drill, "[1, false]", Drill::NoMerit},
        {"", messages.drill, "[1, true]", Illegal}, // not before VIP 5
        {R"({"playerInfo": {"jg": 25}})", messages.drill, "[1, false]", Done, messages.player,
         R"([{"jg":0}])"},
        {"", messages.endTraining, "[1]", Done, messages.training, "[1]"},
        {"", messages.endTraining, "[1]", Illegal},
        {"", messages.training, "[1]", "[1,null]"},
        {R"({"playerInfo": {"gl": 100}})", messages.buyTrainingPlace, "[]", Done, messages.trainings,
         R"([{"cd":0,"cl":false,"pn":3,"tf":0}])"},
        {"", messages.buyTrainingPlace, "[]", Illegal}, // no more before VIP 1
        // Education: the old values hold until he decides.
        {R"({"playerInfo": {"jg": 39, "gl": 20}})", messages.educate, "[1, 0]", Educate::NoMerit},
        {"", messages.educate, "[1, 3]", Done, messages.player, R"([{"gl":0}])"},
        {"", messages.educate, "[1, 1]", Illegal},
        {"", messages.refuseEducation, "[1]", Done},
        {"", messages.educate, "[1, 1]", Educate::NoGold},
        {"", messages.educate, "[1, 4]", Illegal},
        // 48 hours of training take gold in place of merit.
        {R"({"playerInfo": {"gl": 9, "rg": 100000}})", messages.train, "[1, 3]", Train::NoGold},
        {R"({"playerInfo": {"gl": 10}})", messages.train, "[1, 3]", Done, messages.player, R"([{"gl":0}])"},
    });
}

// Giver and heir are marked separately, by ihi and ihia. The last two rows try each mark: hero 1
// can't give again, and hero 14 can't receive again, even from hero 26, who has given nothing.
TEST(PracticeHeroes, AreRebornAndInheritOnce) {
    // Rebirth takes hero 26 from level 51 to 31. Hero 1 then passes on 80 percent of his level 60,
    // which makes 48. Of his values 20, 9 and 7 only the first helps: it brings the heir 10 in
    // place of 5, while his own 6 and 8 stay. The heir also keeps his 7 exp, and the giver begins
    // again at level 1 with nothing.
    PracticeLord().play({
        {R"({"playerInfo": {"sl": 73999, "gl": 999}, "castle": {"bl": [{"rid": 0, "lv": 40}]},
             "general": {"agl": [{"rid": 1, "glv": 60, "exp": 5, "rnl": 61, "aa": [20, 9, 7, -1, -1, -1]},
                                 {"rid": 14, "glv": 40, "exp": 7, "aa": [5, 6, 8, -1, -1, -1]},
                                 {"rid": 26, "glv": 51}]}})",
         messages.rebirth, "[1]", Rebirth::LevelTooLow},
        {"", messages.rebirth, "[26]", Done, messages.heroChanged,
         R"([26, {"glv": 31, "exp": 0, "rnl": 61}])"},
        {"", messages.inherit, "[1, 1, 0, false]", Illegal},
        {"", messages.inherit, "[1, 14, 2, false]", Illegal},
        {"", messages.inherit, "[1, 14, 0, false]", Inherit::NoSilver}, // 32000 + 42000 + 20000
        {"", messages.inherit, "[1, 14, 1, true]", Inherit::NoGold},
        {R"({"playerInfo": {"sl": 94000, "gl": 500}})", messages.inherit, "[1, 14, 0, true]", Done,
         messages.player, R"([{"gl": 0, "sl": 0}])"},
        {"", messages.heroes, "[]",
         R"([{"agl": [{"glv": 1, "exp": 0, "rnl": 0, "aa": [0, 0, 0, -1, -1, -1], "ihi": 1},
                      {"glv": 48, "exp": 7, "rnl": 59, "aa": [10, 6, 8, -1, -1, -1], "ihia": 1}, {}]}])"},
        {"", messages.inherit, "[1, 26, 0, false]", Inherit::HasGiven},
        {"", messages.inherit, "[26, 14, 0, false]", Inherit::HasInherited},
    });
}

// Nothing is paid for what brings nothing.
TEST(PracticeHeroes, AreSoldOnlyWhatTheyCanTake) {
    // From level 40 kind 0 would hand on 32, just what hero 14 has already, so it is refused
    // although the giver's values are far higher. Kind 1 is accepted for the same two and takes
    // 500 of the 600 gold. Training is still sold to a hero as high as his lord, until his exp is
    // full as well; the row with 29000000 brings him there.
    PracticeLord().play({
        {R"({"playerInfo": {"sl": 200000, "jg": 1000, "gl": 600}, "castle": {"bl": [{"rid": 0, "lv": 40}]},
             "general": {"agl": [{"rid": 1, "glv": 40, "aa": [40, 30, 30, -1, -1, -1]},
                                 {"rid": 14, "glv": 32, "aa": [5, 6, 8, -1, -1, -1]}]}})",
         messages.inherit, "[1, 14, 0, false]", Inherit::NoGain},    // 80 per cent of his level
        {"", messages.inherit, "[14, 1, 1, true]", Inherit::NoGain}, // from below
        {"", messages.educate, "[1, 0]", Educate::Complete},         // a plain lesson reaches 30
        {"", messages.train, "[1, 1]", Done, messages.player,
         R"([{"jg": 680}])"}, // up to the next level's threshold
        {R"({"general": {"agl": [{"rid": 1, "glv": 40, "exp": 29000000}, {"rid": 14, "glv": 32}]}})",
         messages.changeTraining, "[1, 1]", ChangeTraining::Complete},
        {"", messages.drill, "[1, false]", Drill::Complete},
        {"", messages.inherit, "[1, 14, 1, false]", Done, messages.player, R"([{"gl": 100}])"},
    });
}

TEST(PracticeHeroes, LearnWhileTheirLordIsAway) {
    Server server(still());
    PracticeClient client(server);
    const Json::Value account = client.play("Lu");
    const auto hero = [&] { return client.ask(messages.heroes)[0]["agl"][0]; };
    server.edit([](Json::Value& document) {
        // The level of the main hall is the limit for the hero: 4 here, and 5 at the end.
        only(document)["castle"]["bl"][0]["lv"] = 4;
        only(document)["playerInfo"]["jg"] = 999;
    });

    // A lesson takes ten minutes. The first hour is worth a level.
    ASSERT_EQ(client.ask(messages.train, "[1, 0]")[0], Done);
    // One second before the ten minutes are over nothing may have been learned. The next second
    // brings the whole lesson of 10 exp at once.
    server.jump(599);
    client.ask(messages.hour);
    EXPECT_EQ(hero()["exp"], 0);
    server.jump(1);
    ASSERT_TRUE(client.hears(messages.trainingChanged));
    EXPECT_EQ(client.pushed[messages.heroChanged][1]["exp"], 10);
    client.leave();
    // The training lasts an hour, so a day away brings no more than six lessons. Their 60 exp are
    // just the first level, which leaves him at level 2 with 0 exp and no training running.
    server.jump(86400);
    ASSERT_EQ(client.enter(account), 0);
    client.ask(messages.findRole, "[\"\"]");
    EXPECT_EQ(hero()["glv"], 2);
    EXPECT_EQ(hero()["exp"], 0);
    EXPECT_EQ(client.ask(messages.trainings)[0]["tl"].size(), 0);

    // Seven drills in a row tire him. He stops at his lord's level, and goes on when that has risen.
    client.ask(messages.train, "[1, 2]");
    for (int i = 0; i < 7; ++i) EXPECT_EQ(client.ask(messages.drill, "[1, false]")[0], Done);
    EXPECT_EQ(hero()["glv"], 4); // as high as his lord
    EXPECT_EQ(client.ask(messages.drill, "[1, false]")[0], Drill::Cooling);
    // At his lord's level he goes on gathering exp, but only up to 309. Then the training ends by
    // itself, and a new one is refused as complete.
    server.jump(12 * 3600);
    EXPECT_TRUE(client.hears(messages.training));
    EXPECT_EQ(hero()["exp"], 309);
    EXPECT_EQ(client.ask(messages.train, "[1, 0]")[0], Train::Complete);
    // No further lesson is needed: the exp he has saved lifts him as soon as the hall allows it.
    server.edit([](Json::Value& document) { only(document)["castle"]["bl"][0]["lv"] = 5; });
    client.ask(messages.hour);
    EXPECT_EQ(hero()["glv"], 5);
}

TEST(PracticeHeroes, AreEducatedUpToTheirLevelAndTwenty) {
    Server server(still());
    PracticeClient client(server);
    client.play("Xun");
    Json::Value now;
    // The hero is at level 1. Kind 0 ends at 10, and kind 3 goes on from there to 21, which is his
    // level and twenty. The order matters, since kind 0 would have nothing left to teach after
    // kind 3.
    for (const auto& [kind, most] : {std::pair(0, 10), std::pair(3, 21)}) {
        server.edit([](Json::Value& document) {
            only(document)["playerInfo"]["gl"] = only(document)["playerInfo"]["jg"] = 100'000;
        });
        // A hundred lessons are the limit, so that a value which never gets there fails at the end
        // of the loop instead of running on.
        for (int i = 0; i < 100; ++i) {
            const std::string arguments = "[1, " + std::to_string(kind) + "]";
            const int status = client.ask(messages.educate, arguments)[0].asInt();
            if (status == 3) break; // he has learned all of it
            ASSERT_EQ(status, 0);
            now = client.pushed[messages.heroChanged][1]["aa"];
            // The first three values are his own and the last three are on offer, with -1 when
            // nothing is. He takes an offer only for a higher sum: with 4, 4, 4 he takes 6, 3, 5
            // but refuses 5, 3, 4. So his sum never falls, even if one value does.
            const bool isBetter = now[3].asInt() + now[4].asInt() + now[5].asInt() >
                                  now[0].asInt() + now[1].asInt() + now[2].asInt();
            ASSERT_EQ(client.ask(isBetter ? messages.takeEducation : messages.refuseEducation, "[1]")[0], 0);
            now = client.pushed[messages.heroChanged][1]["aa"];
            ASSERT_EQ(now[3], -1);
        }
        for (int i = 0; i < 3; ++i) EXPECT_EQ(now[i], most);
    }
}

// So he has to know what serves him. Whoever takes gold knows it, too.
TEST(PracticeHeroes, LearnOneThingAtThePriceOfAnother) {
    PracticeLord zhang;
    // At level 30 the limit lies far above 14, so no offer is cut short by it.
    zhang.edit([](Json::Value& lord) {
        lord["playerInfo"]["gl"] = 10'000;
        Json::Value& hero = lord["general"]["agl"][0];
        hero["glv"] = 30;
        for (int i = 0; i < 3; ++i) hero["aa"][i] = 14;
    });
    for (int lesson = 0; lesson < 40; ++lesson) {
        ASSERT_EQ(zhang.client.ask(messages.educate, lesson % 2 ? "[1, 1]" : "[1, 3]")[0], Done);
        const Json::Value now = zhang.state()["general"]["agl"][0]["aa"];
        // Three things hold for each offer: one value falls below 14, the sum still rises above
        // 42, and the first two together gain at least 3 for kind 3 or 1 for kind 1. An offer of
        // 17, 15, 12 meets all of them for either kind.
        EXPECT_LT(std::min({now[3].asInt(), now[4].asInt(), now[5].asInt()}), 14);
        EXPECT_GT(now[3].asInt() + now[4].asInt() + now[5].asInt(), 3 * 14);
        EXPECT_GE(now[3].asInt() + now[4].asInt(), 2 * 14 + (lesson % 2 ? 1 : 3))
            << "gold pays for what serves him";
        // The refusal puts him back to 14, 14, 14, so each of the forty lessons is measured from
        // the same start.
        zhang.client.ask(messages.refuseEducation, "[1]");
    }
}

// Four times they are thrown back. Then one thing is made better, and they win.
TEST(PracticeHeroes, WinWhatTheyHaveLost) {
    constexpr char kLord[] = R"({
        "playerInfo": {"sn": 90000, "jg": 99999, "gl": 999, "gs": 1000},
        "castle": {"bl": [{"rid": 0, "lv": 50}, {"rid": 2, "lv": 3}, {"rid": 8, "lv": 50}]},
        "train": {"pn": 3},
        "general": {"agl": [{"rid": 13, "glv": 8}, {"rid": 26, "glv": 8}, {"rid": 48, "glv": 8}]},
        "formation": {"fl": [[-1, 13, -1, 26, 48, -1, -1, -1, -1]]},
        "science": {"scl": [3, 2, 3, 0, 3, 0, 3, 3, 0, 3, 0, 3]}})";
    // Each case names the army, what is taken from the lord above, and the requests that make up
    // for it. They stand for training, line-up and science, one in each case, so a failure shows
    // which of them no longer decides a battle.
    const struct {
        int army;
        const char* worse; // than that lord
        struct Step {
            RequestId request;
            const char* arguments;
            int times = 1;
        };
        std::vector<Step> better;
    } cases[] = {
        {2026,
         R"({"general": {"agl": [{"rid": 13, "glv": 1}, {"rid": 26, "glv": 1}, {"rid": 48, "glv": 1}]},
             "science": {"scl": [1, 2, 1, 0, 1, 0, 1, 1, 0, 1, 0, 1]}})",
         {{messages.train, "[13, 2]"},
          {messages.train, "[26, 2]"},
          {messages.train, "[48, 2]"},
          {messages.changeTraining, "[13, 1]"},
          {messages.changeTraining, "[26, 1]"},
          {messages.changeTraining, "[48, 1]"}}},
        {2001,
         R"({"general": {"agl": [{"rid": 13, "glv": 8}, {"rid": 26, "glv": 8}, {"rid": 48, "glv": 8}]},
             "science": {"scl": [0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]},
             "formation": {"fl": [[-1, 26, -1, 48, -1, -1, -1, -1, -1]]}})", // the strongest at home
         {{messages.lineUp, "[0, [-1, 13, -1, 26, 48, -1, -1, -1, -1]]"}}},
        {2026,
         R"({"general": {"agl": [{"rid": 13, "glv": 12}, {"rid": 26, "glv": 12}, {"rid": 48, "glv": 12}]},
             "science": {"scl": [0, 2]}})",
         {{messages.raiseScience, "[0]", 10}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.worse);
        Server server(still());
        PracticeClient client(server);
        client.play("Jin");
        server.edit([&](Json::Value& document) {
            // The order counts, as the later merge wins: first the common lord, then what makes
            // him worse. The campaign comes last and names the army before the target as beaten,
            // 2025 for 2026, so that the target is next.
            merge(only(document), json::parse(kLord));
            merge(only(document), json::parse(c.worse));
            const std::string before = std::to_string(c.army - 1);
            merge(only(document),
                  json::parse(R"({"campaign": [{"mid": 1, "dai": [{"id": )" + before + R"(, "sl": 5}]}]})"));
        });
        // Attacks four times without looking at the answers, and then counts the beaten armies of
        // the map. Two means the earlier one and the target, so a single victory in four is
        // enough, whichever attack brought it.
        const auto wins = [&] {
            for (int attack = 0; attack < 4; ++attack)
                client.ask(messages.attackArmy, "[1, " + std::to_string(c.army) + ", false, false]");
            return client.ask(messages.campaignMap, "[1]")[1]["dai"].size() == 2;
        };
        EXPECT_FALSE(wins());
        for (const auto& step : c.better) {
            for (int i = 0; i < step.times; ++i) EXPECT_EQ(client.ask(step.request, step.arguments)[0], 0);
        }
        // The trainings of the first case need this time to work. The other cases wait as well,
        // though their change holds at once.
        server.jump(12 * 3600);
        client.ask(messages.hour);
        EXPECT_TRUE(wins());
    }
}
