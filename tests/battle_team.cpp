// Battles of many against many.
#include "Classes/battle/FightGame.h"
#include "Classes/battle/MultiFightResultView.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "practice/battles.h"
#include "rules/RaidRules.h"
#include "rules/WarRules.h"
#include "tests/battlefield.h"
#include "tests/players/loser.h"
#include "tests/strip.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Tests battles in which two rosters of lords meet in several duels side by side. Many tests let a
// battlefield show a team report, step the stage and look for words on the screen; others drive a
// single line, the layer for skills or the sums of the rewards directly. Tests of advice fight in
// a seeded practice world, choose strengths that give the wanted outcome, and ask for counsel
// about a lost battle. The world that has fought the battle must also answer for it, since the
// reports of its duels are looked up there by id.
Counsel adviseOn(const practice::TeamBattle& lost, practice::World& world) {
    MultiFightData battle;
    EXPECT_TRUE(battle.load(lost.report));
    // The team's report does not hold the blows of its duels. Each duel's own report is fetched by
    // its id and must be in place before the advice is created from the battle.
    for (const MultiFightLineReportData& duel : battle.duels)
        battle.reports[duel.getDuelId()].init(json::parse(world.findReport(duel.getDuelId())), fightTables());
    // There may be no advice for a battle. Then the loop below is skipped and an empty Counsel is
    // returned, so callers need no check for null.
    const std::unique_ptr<TeamAdvice> advice = TeamAdvice::create(battle);
    while (advice && !advice->isReady()) advice->update();
    return advice ? advice->getCounsel() : Counsel();
}

} // namespace

TEST(BattleTeam, isWatchedToItsEndAndAgain) {
    for (const Size shape : kShapes) {
        TeamBattlefield field(shape);
        ASSERT_TRUE(field.show());
        // The width alone tells the pictures of one shape from those of another, so two shapes of
        // equal width would overwrite each other's.
        const std::string name = "team_" + std::to_string(int(shape.width));
        field.stage.step(2);
        field.stage.save(name + "_march");
        field.stage.step(3);
        field.stage.save(name + "_clash");
        if (shape == kShapes[0]) {
            Strip strip(field.stage, {0, 0, 960, 640});
            for (int i = 0; i < 12; ++i) strip.add(0.2f);
            strip.save("team_strip");
            EXPECT_TRUE(strip.isMoving());
        }
        constexpr int kPatience = 36; // seconds, for duels of many soft blows
        // Two steps of half a second for each second of patience: 72 steps at most, and the loop
        // ends as soon as the result offers a replay.
        for (int i = 0; i < 2 * kPatience && !field.sees("FightView_Btn_Replay"); ++i) field.stage.step(0.5f);
        ASSERT_TRUE(field.sees("FightView_Btn_Replay"));
        field.look(name + "_result");
        // The pictures above are wanted of every shape. Replaying and leaving do not depend on it
        // and are tried on the first one alone.
        if (shape != kShapes[0]) continue;

        EXPECT_TRUE(field.stage.tap(text("FightView_Btn_Replay")));
        // The button belongs to the result, so its absence shows that the result has gone and the
        // duels run again.
        EXPECT_FALSE(field.sees("FightView_Btn_Replay"));
        field.stage.step(2);
        EXPECT_TRUE(field.stage.tap(text("MultiFightView_Result"))); // enough of it
        EXPECT_TRUE(field.stage.tap(text("FightView_Btn_Back")));
        field.stage.step(1);
        EXPECT_FALSE(field.view());

        // A second visit tries the back key. While the duels run it is answered with a word and
        // the view stays; once the result is there, the same key leaves.
        ASSERT_TRUE(field.show());
        field.stage.step(2);
        field.stage.back();
        EXPECT_TRUE(field.stage.sees(text("FightView_Stay"))) << "as in any battle";
        EXPECT_TRUE(field.stage.tap(text("MultiFightView_Result")));
        field.stage.back();
        EXPECT_FALSE(field.view());
    }
}

// Five lords against twice as many, one duel after the other.
TEST(BattleTeam, endsWhileOneStillLikesToWatch) {
    TeamBattlefield field;
    practice::World world({.seed = 5});
    // Builds a roster of numbered lords, "Lord 1" to "Lord 5" for a count of 5, all of level 20
    // and with the same three heroes. The percentage is handed to each army, and the 3 is the most
    // wins that one of them may have.
    const auto team = [&](const char* name, int count, int percent) {
        practice::Team made{name, {}, 3};
        for (int i = 1; i <= count; ++i)
            made.armies.push_back(
                practice::armyOf(world, formatString("%s %d", name, i), 20, {1, 10, 13}, percent));
        return made;
    };
    field.fight(team("Lord", 5, 100), team("Host", 10, 70), 3);
    ASSERT_TRUE(field.show());
    Strip strip(field.stage, {0, 0, 960, 640}, 4);
    float seconds = 0;
    // Halves are exact in a float, so the sum does not drift. The limit of 120 lies far above the
    // 50 that are allowed below: a battle that is too slow fails with its true length, and one
    // without an end still stops.
    for (; seconds < 120 && !field.sees("FightView_Btn_Replay"); seconds += 0.5f) {
        field.stage.step(0.5f);
        // Doubled, the time counts half seconds, and every sixth of them gives a picture: at 0, 3,
        // 6 seconds and so on.
        if (int(2 * seconds) % 6 == 0) strip.add();
    }
    EXPECT_LT(seconds, 50);
    strip.save("team_raid");
}

// Whatever a report says, what can be shown of it is shown to its end, and the rest is refused with a word.
TEST(BattleTeam, standsAbsurdReports) {
    TeamBattlefield field;
    // The untouched report. Each case changes a copy of it, so that no damage is carried over into
    // the next case.
    const Json::Value whole = field.report;
    const struct {
        const char* what;
        std::function<void(Json::Value&)> change;
        bool isShown;
    } cases[] = {
        {"too many lines", [](Json::Value& report) { report["lc"] = 9; }, true},
        {"lines that are not there",
         [](Json::Value& report) {
             // One number below the range of lines and one far above it.
             report["ri"][0]["ln"] = -1;
             report["ri"][1]["ln"] = 77;
         },
         true},
        {"nobody knows the lords",
         [](Json::Value& report) {
             for (Json::Value& side : report["ai"]) {
                 for (Json::Value& army : side) army["na"] = "Nobody";
             }
         },
         true},
        {"a duel that is lost", [](Json::Value& report) { report["ri"][2]["dd"] = "t404"; }, true},
        {"no attackers, and defenders for ever",
         [](Json::Value& report) {
             // A roster that is null instead of a list, and the largest number that a signed int
             // of 32 bits holds: one more would overflow.
             report["ai"][0] = Json::nullValue;
             report["ai"][1][0]["mw"] = 2147483647;
         },
         true},
        {"no rosters", [](Json::Value& report) { report.removeMember("ai"); }, false},
        {"no duels", [](Json::Value& report) { report["ri"] = 7; }, false},
        {"no report", [](Json::Value& report) { report = "Not Found"; }, false},
    };
    for (const auto& [what, change, isShown] : cases) {
        SCOPED_TRACE(what);
        Json::Value report = whole;
        change(report);
        // The changed report replaces the former one under the same path. This has to happen
        // before the battle is shown, which asks for it there.
        field.web.set("/br_kfteam/" + field.id, {json::write(report)});
        EXPECT_EQ(field.show() != nullptr, isShown);
        // Exactly one of the two happens: either there is a view, or the player reads why there is
        // none.
        EXPECT_EQ(field.sees("FightMgr_NullTips"), !isShown);
        // At most 600 half seconds, which is five minutes. A refused report skips the loop, as no
        // button will ever come.
        for (int i = 0; isShown && i < 600 && !field.sees("FightView_Btn_Back"); ++i) field.stage.step(0.5f);
        if (isShown) {
            EXPECT_TRUE(field.stage.tap(text("FightView_Btn_Back")));
        }
        field.stage.step(5); // the toast goes
    }
}

// A line moves with its armies: whoever comes later finds those who stand there.
TEST(BattleTeam, armiesMeetWhereverTheirLineHasBeenPushed) {
    Battlefield field;
    FightDuel duel;
    ASSERT_TRUE(duel.init(reportOf({.attackers = {1, 10}, .defenders = {24, 11}}), fightTables()));
    Ref<BattleLineSprite> line = BattleLineSprite::create();
    field.window()->addChild(line);
    line->setPosition(300, 160);
    // Lists where the armies stand, in the order of the line's children. The places are relative
    // to the line and so do not change when the line itself is moved.
    const auto armies = [&] {
        std::vector<Point> places;
        for (const auto& child : line->getChildren()) {
            if (dynamic_cast<MiniArmySprite*>(child.get())) places.push_back(child->getPosition());
        }
        return places;
    };
    // Nobody enters here, so both armies stand at once where they fight. These places are the
    // measure for all later duels.
    line->setDuel(duel, {false, false}, {0, 0});
    const std::vector<Point> fighting = armies();
    ASSERT_EQ(fighting.size(), 2U);
    const struct {
        int loser;
        // Says of each army whether it walks in for this duel or is still there from the one
        // before.
        std::array<bool, 2> enters;
    } duels[] = {
        {1, {true, true}}, {1, {false, true}}, {0, {true, false}}, {0, {true, true}}, {0, {true, false}}};
    for (const auto& [loser, enters] : duels) {
        // The duel is set first and tells the line who is still to come; then exactly those are
        // sent in. Nine seconds are enough for their way.
        line->setDuel(duel, enters, {0, 0});
        for (const int army : {0, 1}) {
            if (enters[size_t(army)]) line->playEnter(army, {});
        }
        field.stage.step(9);
        for (size_t army = 0; army < 2; ++army)
            EXPECT_LT((armies()[army] - fighting[army]).length(), 1)
                << army << " after " << line->getPosition().y;
        // All nine places of the loser are emptied, so that the end of the bout finds a beaten
        // army and pushes the line.
        for (int grid = 0; grid < 9; ++grid) line->updateTroopSoldierNum(loser, grid, 0);
        const Point before = line->getPosition();
        line->playBigBoutEnd({});
        field.stage.step(1);
        // Without this check the test would prove nothing: if the line stayed where it was, the
        // armies would meet at the old place in any case.
        EXPECT_NE(line->getPosition().y, before.y);
    }
}

TEST(BattleTeam, namesCanBeReadWhereverALineIsPushed) {
    const struct {
        Point place; // of the lowest line, and of the uppermost
        int loser;
    } cases[] = {{{560, 20}, 0}, {{40, 300}, 1}, {{560, 20}, 1}, {{40, 300}, 0}};
    // Both places are tried with either loser, so each line is pushed up as well as down.
    for (const auto& [place, loser] : cases) {
        Battlefield field;
        FightDuel duel;
        ASSERT_TRUE(duel.init(reportOf({.attackers = {1, 10}, .defenders = {24, 11}}), fightTables()));
        BattleLineSprite* const line = BattleLineSprite::create();
        line->setPosition(place);
        field.window()->addChild(line);
        // The same side loses five times running, and the pushes add up in one direction.
        for (int i = 0; i < 5; ++i) {
            line->setDuel(duel, {false, false}, {0, 0});
            for (int grid = 0; grid < 9; ++grid) line->updateTroopSoldierNum(loser, grid, 0);
            line->playBigBoutEnd({});
            field.stage.step(1);
        }
        for (const FightArmy& army : duel.armies) {
            const Rect name = field.stage.find(army.name)->getWorldBox();
            // A box that is cut by the screen comes back smaller. Only a name that lies wholly
            // inside 960 by 640 equals its own intersection; one that began at x = -10 would be
            // cut at 0 and fail.
            EXPECT_EQ(name.intersect({{}, {960, 640}}), name) << army.name << " of " << place.x;
        }
    }
}

// Three duels at once: the eye follows one skill after another, but never misses the player's own.
TEST(BattleTeam, skillsOfOthersWaitForEachOther) {
    Host host;
    TeamWonders* const wonders = TeamWonders::create(1);
    host.window()->addChild(wonders);
    const auto seen = [&] { return wonders->getChildren().front()->getChildren().size(); };
    // Plays a wonder and compares the number of nodes before and after: if it has grown, the
    // wonder has been let through.
    const auto isShown = [&](bool isPlayers) {
        const size_t before = seen();
        wonders->play({FightWonders::Fire, {}, {{300, 300}}, true}, isPlayers);
        return seen() > before;
    };
    // The first skill of others finds the layer free, the second comes while that one is still
    // seen and is left out, and the player's own is shown in spite of both.
    EXPECT_TRUE(isShown(false));
    EXPECT_FALSE(isShown(false));
    EXPECT_TRUE(isShown(true));
    host.stage.step(4);
    // After four seconds the layer has cleared itself, which is what lets the next skill of others
    // through.
    EXPECT_EQ(seen(), 0u);
    EXPECT_TRUE(isShown(false));
}

TEST(BattleTeam, advisesWhoeverHasLost) {
    for (const bool isLost : {true, false}) {
        TeamBattlefield field;
        practice::World world({.seed = 5});
        const auto team = [&](const char* name, const char* lord, int level) {
            return practice::Team{name, {practice::armyOf(world, lord, level, {1, 10, 13})}, 2};
        };
        // Against a host of level 20 a lord of level 5 loses and one of level 30 wins. Nothing
        // else differs between the two passes.
        field.fight(team("Tigers", "Zhang Liao", isLost ? 5 : 30), team("Host", "Zhang Jiao", 20), 3);
        // The player bears the name of the attacking lord, which makes this battle his own.
        gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
        ASSERT_TRUE(field.show());
        field.stage.step(3);
        field.stage.tap(text("MultiFightView_Result"));
        field.stage.step(3);
        EXPECT_EQ(field.stage.sees("Advice: " + text("FightView_Tip_Siege")), isLost);
        field.look(isLost ? "team_advice" : "team_no_advice");
    }
}

TEST(BattleTeam, tellsThePlayerHowHisArmyFares) {
    TeamBattlefield field;
    practice::World world({.seed = 5});
    const auto team = [&](const char* name, const char* lord, int level) {
        return practice::Team{name, {practice::armyOf(world, lord, level, {1, 10, 13})}, 2};
    };
    field.fight(team("Tigers", "Zhang Liao", 5), team("Host", "Zhang Jiao", 20), 3);
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    ASSERT_TRUE(field.show());
    // Steps until the words are there, for 40 seconds at most. Time only goes forward, so the
    // calls below must ask in the order in which things happen: first the meeting, then the
    // defeat.
    const auto comes = [&](const std::string& words) {
        for (int i = 0; i < 80 && !field.stage.sees(words); ++i) field.stage.step(0.5f);
        return field.stage.sees(words);
    };
    EXPECT_TRUE(comes(text("TeamHerald_YouMeet", "Zhang Jiao")));
    EXPECT_TRUE(comes(text("TeamHerald_BeatsYou", "Zhang Jiao")));
    // One lord on each side: his own is beaten, so none of one is left here and one of one there.
    EXPECT_TRUE(field.stage.sees("0/1"));
    EXPECT_TRUE(field.stage.sees("1/1"));
    field.look("team_own_defeat");
    EXPECT_TRUE(comes(text("FightView_Btn_Replay")));
    field.stage.step(0.5f);
    EXPECT_TRUE(field.stage.sees("Advice: ")) << "it has been sought while he watched";
    EXPECT_TRUE(field.sees("MultiFightResultView_NoSpoils"));
}

// So many lords as it wishes for win the raid.
TEST(BattleTeam, showsThePlayerHisPrize) {
    constexpr int kBlackArmour = 1012;
    TeamBattlefield field;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    // The prize is entered for the first lord of the first side. The report is served again
    // afterwards, since the field would otherwise show the one without it.
    field.report["ai"][0][0]["rii"].append(kBlackArmour);
    field.web.set("/br_kfteam/" + field.id, {json::write(field.report)});
    ASSERT_TRUE(field.show());
    field.stage.tap(text("MultiFightView_Result"));
    field.stage.step(0.6f);
    EXPECT_TRUE(field.sees("FightView_Prize"));
    EXPECT_TRUE(field.stage.sees(TarroShare::getWearCondition(8)));
    field.stage.save("team_prize");
    field.stage.step(8);
    field.stage.save("team_prize_later");
}

TEST(BattleTeam, saysHowManyLordsARaidLacks) {
    // Four lords come against a host of ten. Two victories in ten count as seldom.
    constexpr int kCorps = 2030, kHost = 10, kCame = 4, kSeldom = 2;
    Host host;
    practice::World world({.seed = 5});
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Lord 1", "lv": 20})"));
    gameWorld()->getModelTeam()->setCropId(kCorps);
    const auto team = [&](const char* name, int count, int percent, int mostWins) {
        practice::Team made{name, {}, mostWins};
        for (int i = 1; i <= count; ++i)
            made.armies.push_back(
                practice::armyOf(world, formatString("%s %d", name, i), 20, {1, 10, 13}, percent));
        return made;
    };
    // The raid below reads this by reference, so raising it makes all later raids harder. It grows
    // by 2 until four lords win no more than two of ten.
    int percent = 40;
    const auto raid = [&](int lords) {
        return practice::teamFight(world, team("Lord", lords, 100, 3), team("Rebel", kHost, percent, kHost),
                                   3, 3);
    };
    const auto victories = [&](int lords) { // of ten
        int won = 0;
        for (int i = 0; i < 10; ++i) won += raid(lords).isWon;
        return won;
    };
    while (victories(kCame) > kSeldom) percent += 2;
    // Even a hard raid is won now and then. It is fought again until one is lost, because advice
    // is wanted about a defeat.
    practice::TeamBattle lost = raid(kCame);
    while (lost.isWon) lost = raid(kCame);

    const Counsel raids = adviseOn(lost, world);
    const std::string words = raids.inWords();
    // Found at position 0: the words have to begin with this advice, not merely contain it.
    EXPECT_EQ(words.find(text("FightView_Tip_OneMore")), 0u) << words;
    // The advice is put to the test: a fifth lord must bring more than four victories in ten,
    // where four lords had two at most.
    EXPECT_GT(victories(kCame + 1), kSeldom + 2) << words;

    EXPECT_TRUE(raids.names(Remedy::Comrades)) << "and leads to the same host";
    // The same defeat with nothing changed but the number of lines, which now is that of the
    // kingdom war. This alone has to take the advice about comrades away.
    lost.report["lc"] = kingdomwar::kLines;
    EXPECT_FALSE(adviseOn(lost, world).names(Remedy::Comrades)) << "nobody storms a city there";
}

// With its own words, which go when he has done it.
TEST(BattleTeam, namesEachStepForHisOwnArmy) {
    constexpr int kSeldom = 2;
    Loser lord;
    // He needs some gear, or there would be no step about it whose words could be taken below.
    lord->state["equip"]["el"] =
        json::parse(R"([{"id": 5, "rid": 1, "lv": 20, "rf": []}, {"id": 6, "rid": 2, "lv": 20, "rf": []}])");
    lord.command(kLiaoHua, 1);
    lord.meet({11});
    lord.lose(); // the game knows him
    practice::World world({.seed = 5});
    const practice::Team own{"Lords", {practice::fullArmyOf(lord.get())}, 1};
    practice::Team rebels{"Rebels", {}, 1};
    // The empty roster lets the first pass through without asking for chances. That pass builds a
    // rebel of 20 percent; the strength is then 22, but the next question is still about the one
    // of 20.
    for (int percent = 20;
         rebels.armies.empty() || practice::chancesOf(world, own, rebels, 3).victories > kSeldom;
         percent += 2)
        rebels.armies = {practice::armyOf(world, "Rebel", 10, {11}, percent)};
    practice::TeamBattle lost = practice::teamFight(world, own, rebels, 3, 3);
    while (lost.isWon) lost = practice::teamFight(world, own, rebels, 3, 3);
    Counsel counsel = adviseOn(lost, world);
    // Taking a step hands over its words and removes it from the counsel, so they must be missing
    // from what the counsel says afterwards.
    const std::string gear = counsel.take(Remedy::Gear).words;
    EXPECT_TRUE(counsel.inWords().ends_with("of 10 such raids.")) << counsel.inWords();
    EXPECT_NE(gear, "") << counsel.inWords();
    EXPECT_EQ(counsel.inWords().find(gear), std::string::npos) << counsel.inWords();
}

TEST(BattleTeam, rewards) {
    const struct {
        // In the last two cases the report itself brings 250, and what is shown splits it: 200+50
        // after three wins, 250+0 after none. In the others it brings 0, and the sum follows from
        // the battle, the side, the level and the wins.
        int kind, side, level, wins, reward;
        const char* shown;
    } cases[] = {
        {1, 0, 10, 9, 0, "18,600"},    {1, 1, 10, 1, 0, "6,000"},   {2, 0, 10, 1, 0, "300+16,500"},
        {2, 1, 10, 4, 0, "195+6,000"}, {3, 0, 1, 3, 250, "200+50"}, {3, 0, 1, 0, 250, "250+0"},
    };
    for (const auto& c : cases) {
        MultiFightData battle; // without defenders: the attackers have won
        battle.background = c.kind;
        MultiFightArmyInfo army;
        army.load(json::parse(formatString(R"({"lv": %d, "wn": %d, "rd": %d})", c.level, c.wins, c.reward)));
        battle.rosters[0] = {army};
        EXPECT_EQ(MultiFightResultView::rewardOf(battle, c.side, army), c.shown);
    }
    // Adding a streak and taking it off again must give back exactly 933 for 0 to 11 wins. An
    // error of a single point in either direction fails.
    for (int wins = 0; wins < 12; ++wins)
        EXPECT_EQ(raids::getWithoutStreak(raids::addStreak(933, wins), wins), 933) << "as it was promised";
}
