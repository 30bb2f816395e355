// What the game advises after a defeat is tried here: a lord does it, and fights the same foe again, with
// other luck.
#include "Classes/CommonFunction.h"
#include "Classes/advice/FreeOrder.h"
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/NamedHeroes.h"
#include "Classes/advice/NextBattle.h"
#include "Classes/battle/FightResult.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGiftBag.h"
#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "practice/heroes.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/loser.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

namespace {
// The number right behind these words counts victories in ten. The tests below find the phrase and
// read the number with atoi, so a change of the wording has to be made here too.
constexpr std::string_view kPromise = "With this you win ";
}

// And what can't be done just then isn't advised.
TEST(BattleAdvice, RaisesTheChance) {
    // One hero on place 1 against a single foe: with nobody else to move or call up, the case's
    // own remedy is what can help. The level is lowered to 2 where drills are to be worth
    // something.
    const auto standAlone = [](Loser& lord, int level = 10) {
        lord.command(kLiaoHua, 1, level);
        lord.meet({11});
    };
    const auto goShopping = [&](Loser& lord) {
        lord->info["gl"] = 30;
        standAlone(lord);
    };
    // Gives him the building and the means for science. Cases that want less of "jg" or a lower
    // building overwrite these values afterwards, so they have to call this first.
    const auto study = [](Loser& lord) {
        lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 10})"));
        lord->info["gs"] = 1000;
        lord->info["jg"] = 2000;
    };
    const auto leaveTwoPlaces = [](Loser& lord) {
        for (const auto& [science, level] : {std::pair(1, 1), {3, 0}, {14, 0}}) // no other formation either
            lord->state["science"]["scl"][science] = level;
    };
    // In each row "stand" builds a lord for whom the remedy should be the first step. "prevent"
    // then takes away one thing that it needs, and the remedy must vanish from the counsel. The
    // row for Places has no such check.
    const struct {
        Remedy remedy;
        std::function<void(Loser&)> stand, prevent = {};
    } cases[] = {
        {Remedy::Places,
         [](Loser& lord) {
             lord.command(kHuaTuo, 1);
             lord.command(kLiaoHua, 4);
             lord.command(kZhouCang, 3);
             lord.meet({11, 2, 15});
         }},
        {Remedy::Reserve,
         [](Loser& lord) {
             // A place of -1 leaves a hero at home. He comes second in "agl", after the one who
             // fights, so cutting the list to one entry removes just him.
             lord.command(kLiaoHua, 1);
             lord.command(kZhouCang, -1);
             lord.meet({11, 2});
         },
         [](Loser& lord) { lord->state["general"]["agl"].resize(1); }},
        {Remedy::Recruit,
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord->state["general"]["crl"].append(kZhouCang);
             lord->info["gs"] = 1000;
             // The two values enclose the price: with 30'000 he can be recruited, with 20'000 the
             // tavern must not be mentioned.
             lord->info["sl"] = 30'000;
             lord.meet({11, 2});
         },
         [](Loser& lord) { lord->info["sl"] = 20'000; }},
        {Remedy::Soldiers,
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             // Set after command(), which puts the hero into the list: entry 0 is the first one
             // commanded. The zeros in "sn" and "fd" below then leave nothing to fill his ranks
             // with.
             lord->state["general"]["agl"][0]["scn"] = 150;
             lord.meet({11});
         },
         [](Loser& lord) { lord->info["sn"] = lord->info["fd"] = 0; }},
        {Remedy::Gear,
         [&](Loser& lord) {
             // The sword lies in the store, as no hero's "ee" refers to its id 5. That makes it a
             // matter of Gear; the case for the smiths has it worn instead.
             lord->state["equip"]["el"] = json::parse(R"([{"id": 5, "rid": 1, "lv": 10, "rf": []}])");
             standAlone(lord);
         },
         [](Loser& lord) { lord->state["equip"]["el"][0]["rid"] = 1013; }}, // a master's sword
        {Remedy::Shop, goShopping, [](Loser& lord) { lord->info["gl"] = 3; }},
        {Remedy::Shop, goShopping, [](Loser& lord) { lord->state["equip"]["stc"] = 0; }}, // no place for it
        {Remedy::Smiths,
         [&](Loser& lord) {
             lord->state["equip"]["el"] = json::parse(R"([{"id": 5, "rid": 1, "lv": 1, "rf": []}])");
             lord->info["sl"] = 100'000;
             lord->state["castle"]["bl"][1]["lv"] = 10;
             lord.command(kLiaoHua, 1);
             // The id of the sword goes into his first slot, so he wears it already. If it lay in
             // the store, putting it on would be the advice, and not the smiths' work.
             lord->state["general"]["agl"][0]["ee"][0] = 5;
             lord.meet({11});
         },
         [](Loser& lord) { lord->info["sl"] = 10; }},
        {Remedy::Levels,
         [&](Loser& lord) {
             lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 5})"));
             lord->info["jg"] = 1000;
             standAlone(lord, 2);
         },
         [](Loser& lord) { lord->state["train"]["pn"] = 0; }},
        {Remedy::Academy, // the drills that follow are worth more then
         [&](Loser& lord) {
             lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 1})"));
             lord->info["gs"] = 1000;
             lord->info["jg"] = 200;
             lord->info["sl"] = 20'000;
             standAlone(lord, 2);
         },
         [](Loser& lord) { lord->info["sl"] = 0; }},
        {Remedy::Science,
         [&](Loser& lord) {
             study(lord);
             standAlone(lord);
         },
         [](Loser& lord) { lord->info["jg"] = 5; }},
        {Remedy::Formation,
         [&](Loser& lord) {
             study(lord);
             // Comes after study(), which sets 2000. The smaller sum is what this case is tried
             // with, and 5 is too little for any such advice.
             lord->info["jg"] = 60;
             leaveTwoPlaces(lord);
             lord.command(kZhouCang, 1);
             lord.command(kLiaoHua, 3);
             lord.command(kHuaTuo, -1);
             lord.meet({11, 2, 15});
         },
         [](Loser& lord) { lord->info["jg"] = 5; }},
        {Remedy::Academy,
         [&](Loser& lord) {
             study(lord);
             // Lowers the building that study() has just appended. The index fits as long as the
             // lord starts with three others in his list; with more or fewer the case would change
             // the wrong one.
             lord->state["castle"]["bl"][3]["lv"] = 1;
             lord->info["jg"] = 60;
             lord->info["sl"] = 1'000'000;
             leaveTwoPlaces(lord);
             lord->state["castle"]["bl"][1]["lv"] = 10;
             lord.command(kZhouCang, 1);
             lord.command(kLiaoHua, 3);
             lord.command(kHuaTuo, -1);
             lord.meet({11, 2, 15});
         },
         [](Loser& lord) { lord->info["sl"] = 10; }},
        {Remedy::Barracks,
         [&](Loser& lord) {
             // Entry 1 of the list is the barracks here. At level 1 there is much to gain, and the
             // huge "sl" keeps the price from deciding, until "prevent" sets it to 0.
             lord->state["castle"]["bl"][1]["lv"] = 1;
             lord->info["sl"] = 10'000'000;
             standAlone(lord);
         },
         [](Loser& lord) { lord->info["sl"] = 0; }},
    };
    for (const auto& [remedy, stand, prevent] : cases) {
        SCOPED_TRACE(rowOf(remedy).name);
        Loser lord;
        stand(lord);
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        // Victories are counted of a hundred. They have to be counted before follow(), which
        // changes the lord for good.
        const int before = lord.victories();
        lord.follow(*advice);
        const int after = lord.victories();
        ASSERT_FALSE(advice->getSteps().empty());
        EXPECT_EQ(advice->getSteps()[0].remedy, remedy) << advice->getWords();
        // With 30 victories before, 41 are needed after. The margin keeps a step that hardly does
        // anything from passing.
        EXPECT_GT(after, before + 10) << advice->getWords();

        if (!prevent) continue;
        // A fresh lord is needed, as the first one has followed the advice already. "prevent" runs
        // after "stand" because it changes or removes what that has put in place.
        Loser other;
        stand(other);
        prevent(other);
        // The whole counsel is searched here, not just the steps: what he can't do mustn't turn up
        // even as a lesser idea.
        EXPECT_FALSE(other.lose()->getCounsel().names(remedy));
    }
}

// Whoever has left the battle may change his army before the generals have found out anything.
TEST(BattleAdvice, IsSilentWhenTheArmyIsAnotherOneMeanwhile) {
    Loser lord;
    lord.command(kHuaTuo, 1);
    lord.command(kLiaoHua, 4);
    lord.command(kZhouCang, 3);
    lord.meet({11, 2, 15});
    // The formation is loaded anew while the advice is still being worked out. Its result would
    // fit an army that no longer stands there, so both the words and the steps have to stay empty.
    const std::unique_ptr<FightAdvice> advice = lord.lose([] {
        gameWorld()->getModelFormation()->load(
            json::parse(R"({"df": 0, "fl": [[-1, 2, -1, 15, 26, -1, -1, -1, -1]]})"));
    });
    EXPECT_TRUE(advice->getWords().empty()) << advice->getWords();
    EXPECT_TRUE(advice->getSteps().empty());
}

// The stronger the foe, the more has to be done. Where that isn't enough, nobody is sent to his defeat.
TEST(BattleAdvice, LeadsToVictoryOrElsewhere) {
    size_t most = 0;
    int sentElsewhere = 0;
    std::string story;
    // Percent by which the foes are more than usual. The small numbers should bring promises, and
    // 400 is there so that at least one lord is sent elsewhere.
    for (const int more : {0, 25, 50, 80, 120, 400}) {
        Loser lord;
        // The list is replaced as a whole and not added to, so the castle is the same for each
        // strength of the foe, whatever a new lord owns.
        lord->state["castle"]["bl"] = json::parse(
            R"([{"rid": 0, "lv": 10}, {"rid": 2, "lv": 6}, {"rid": 6, "lv": 10}, {"rid": 8, "lv": 5}])");
        lord->state["equip"]["el"] = json::parse(R"([{"id": 5, "rid": 1, "lv": 10, "rf": []}])");
        lord->info["sl"] = 20'000;
        lord->info["jg"] = 400;
        lord->info["gs"] = 1000;
        lord.command(kLiaoHua, 1, 3);
        lord.command(kHuaTuo, 4, 3);
        lord.meet({11, 2, 15}, more);
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        const std::string& words = advice->getWords();
        story += formatString("%d: %s\n", more, words);
        const size_t promise = words.find(kPromise);
        // Without a promise there is nothing to hold him to: the case is counted as sent
        // elsewhere, and the advice isn't followed.
        if (promise == words.npos) {
            ++sentElsewhere;
            continue;
        }
        // atoi stops at the first character that is no digit: "8 of 10" gives 8. Less than 6
        // mustn't be promised at all.
        const int said = std::atoi(words.c_str() + promise + kPromise.size());
        EXPECT_GE(said, 6) << words;
        lord.follow(*advice);
        // For a promise of 8 in ten more than 60 victories of a hundred are needed. The 20 allow
        // for chance in both the search and these battles.
        EXPECT_GT(lord.victories(), 10 * said - 20) << words;
        most = std::max(most, advice->getSteps().size());
    }
    // Both ends must have been seen: a lord who needed two steps or more, and one for whom nothing
    // was enough. Otherwise the loop would prove little, and the story shows all the words.
    EXPECT_GE(most, 2) << story;
    EXPECT_GE(sentElsewhere, 1) << story;
}

// None can rise above his lord, so one of them can't use all lessons.
TEST(BattleAdvice, DrillsAllWhoFight) {
    Loser lord;
    lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 60})"));
    lord->info["jg"] = 100'000;
    lord.command(kLiaoHua, 1, 4);
    lord.command(kZhouCang, 3, 4);
    lord.meet({11}, 20);
    const std::unique_ptr<FightAdvice> advice = lord.lose();
    // The comparison breaks off before the level, so the test doesn't depend on how far the drills
    // take him, but it does depend on the wording and on whose name comes first.
    const auto isMeant = [](const Advice& step) {
        return step.words.starts_with("Train them all, and drill them: Liao Hua up to level ");
    };
    EXPECT_TRUE(std::ranges::any_of(advice->getSteps(), isMeant)) << advice->getWords();
}

// The cause is asked for twice of the same lord. Once the hero at home is cut from the list, the
// place is still free but nobody could take it, and the sentence must go.
TEST(BattleAdvice, NamesTheFreePlaceBeforeAllOtherCauses) {
    Loser lord;
    lord.command(kLiaoHua, 1);
    lord.command(kZhouCang, -1);
    lord.meet({11, 2});
    EXPECT_EQ(lord.lose()->getCause(), "Zhou Cang sits at home, and a place is free.");
    lord->state["general"]["agl"].resize(1);
    EXPECT_EQ(lord.lose()->getCause().find("at home"), std::string::npos);
}

TEST(BattleAdvice, IsForWhoeverHasLost) {
    const struct {
        const char *what, *attacker, *defender;
        // "isWon" is told from the attacker's side. In the last row it is true and Zhang Liao is
        // the defender, so he is the one who has lost and gets advice.
        bool isWon, isAdvised;
    } cases[] = {{"he has won", "Zhang Liao", "Gan Ning", true, false},
                 {"he has lost", "Zhang Liao", "Gan Ning", false, true},
                 {"others have fought", "Xu Huang", "Gan Ning", false, false},
                 {"he has held his castle", "Gan Ning", "Zhang Liao", false, false},
                 {"he has not", "Gan Ning", "Zhang Liao", true, true}};
    Battlefield field;
    // This name decides whose battle it is. In the row where others have fought it is on neither
    // side, and create() has to return null there.
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao", "lv": 5})"));
    Json::Value report = reportOf({.attackers = {1}, .defenders = {1}});
    FightDuel duel;
    for (const auto& [what, attacker, defender, isWon, isAdvised] : cases) {
        report["aad"]["nam"] = attacker;
        report["dad"]["nam"] = defender;
        // The losses alone settle who has won: one side gets 0 and the other a million, while the
        // troops in the report stay the same.
        report["al"] = isWon ? 0 : 1'000'000;
        report["dl"] = isWon ? 1'000'000 : 0;
        ASSERT_TRUE(duel.init(report, fightTables()));
        EXPECT_EQ(FightAdvice::create(duel) != nullptr, isAdvised) << what;
    }

    // The same army wins every other time; a smaller one never does, and hears what helps most at his level,
    // in battles of that kind.
    std::unique_ptr<FightAdvice> advice;
    // Writes into the report and leaves its result in "advice", so each call builds on the one
    // before. At 5 percent a troop of 1000 has 50 men, and the kind of battle stays as set until
    // something overwrites it.
    const auto advise = [&](int percent, int type) {
        for (Json::Value& troop : report["dad"]["trd"]) troop["scn"] = troop["smn"].asInt() * percent / 100;
        report["tp"] = type;
        EXPECT_TRUE(duel.init(report, fightTables()));
        advice = FightAdvice::create(duel);
        while (!advice->isReady()) advice->update();
        return fightTips(duel, *advice);
    };
    report["aad"]["trd"][0]["scn"] = report["aad"]["trd"][0]["smn"].asInt() / 2;
    EXPECT_EQ(advise(100, 0), "Bad luck."); // whoever is attacked can't try again
    EXPECT_NE(advise(5, 0), "");
    // Two kinds of battle with the same thin army: kind 5 has a tip for him and kind 2 has none,
    // so the silence comes from the kind and not from the army.
    EXPECT_NE(advise(5, 5), "");
    EXPECT_EQ(advise(5, 2), "");

    // Of missing men only who has come without them.
    for (const bool isFull : {false, true}) {
        // The tips may differ from call to call, so 200 of them are joined before the search. One
        // call alone could miss the tip and would prove nothing about its absence.
        constexpr int kOften = 200;
        Json::Value& troop = report["dad"]["trd"][0];
        // The first pass still has the 5 percent from the last call of advise(). This filling
        // isn't undone, which is why the thin army has to come first.
        if (isFull) troop["scn"] = troop["smn"];
        report["tp"] = 1;
        ASSERT_TRUE(duel.init(report, fightTables()));
        std::string tips;
        for (int i = 0; i < kOften; ++i) tips += fightTips(duel, *advice);
        EXPECT_EQ(tips.find("Fill your ranks") == tips.npos, isFull);
    }
}

TEST(BattleAdvice, NamesAWeakerRival) {
    Host host;
    // Whoever has beaten him is the key, and the words name somebody easier from the same
    // surroundings: against Gan Ning with 5 it is Xu Huang with 9. The other way round nobody is
    // easier, and the words stay empty.
    const struct {
        const char* victor;
        std::string words;
    } kCases[] = {{"Gan Ning", text("FightView_Else_Rival", "Xu Huang", 9)},
                  {"Xu Huang", ""}, // nobody there is
                  {"Lu Meng", text("FightView_Else_Lord", "Man Chong", 8)},
                  {"Zhang Jiao", ""}}; // is neither in the arena nor around his castle
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    gameWorld()->getModelArena()->load(json::parse(R"({"cn": 1, "es": [{"pid": 1, "en": "Zhang Liao"},
        {"pid": 2, "en": "Gan Ning", "vi": 5}, {"pid": 3, "en": "Xu Huang", "vi": 9}]})"));
    // The third neighbour has the highest number, 10, but stands under protection until the
    // largest 32-bit time. Man Chong with 8 must be named instead of him.
    gameWorld()->getModelLocal()->load(json::parse(
        R"({"lpl": [{"pi": 4, "nn": "Lu Meng", "vi": 1}, {"pi": 5, "nn": "Man Chong", "vi": 8},
            {"pi": 6, "nn": "Under protection", "vi": 10, "pc": 2147483647}]})"));
    for (const auto& [victor, words] : kCases) {
        FightArmy army;
        army.name = victor;
        EXPECT_EQ(findRival(army).words, words) << victor;
    }
}

// Where nothing that he can do beats his rival he needs another one, and no dear building. Without one he
// reads what it costs and brings.
TEST(BattleAdvice, SendsWhoeverLosesInTheArenaToAnotherRival) {
    constexpr int kMuch = 400; // percent more of them
    // What the rival Xu Huang is worth trying: with 7 he is to be advised, with 0 he is no help,
    // and the lord reads about the price of better troops instead.
    for (const int chances : {7, 0}) {
        Loser lord;
        lord->state["castle"]["bl"][1]["lv"] = 9; // the hall is at 10 already
        lord->info["sl"] = 1'000'000;
        lord.command(kLiaoHua, 1);
        lord.meet({11}, kMuch);
        gameWorld()->getModelArena()->load(
            json::parse(formatString(R"({"cn": 5, "es": [{"pid": 2, "en": "Gan Ning", "vi": 0},
                             {"pid": 3, "en": "Xu Huang", "vi": %d}]})",
                                     chances)));
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        const std::string words = advice->getWords();
        const std::vector<Counsel::Part>& parts = advice->getCounsel().getParts();
        // "about" holds the rival's "pid", and 3 is Xu Huang's. Gan Ning, who stands at 0 in both
        // passes, would not satisfy this.
        const auto isRival = [](const Counsel::Part& part) {
            return part.advice.remedy == Remedy::Rival && part.advice.about == 3;
        };
        // The two checks turn on the same condition in opposite ways, so exactly one of the two
        // answers is accepted in each pass.
        EXPECT_EQ(std::ranges::any_of(parts, isRival), chances > 0) << words;
        EXPECT_EQ(words.find("silver for troops that fight 1% better") != words.npos, !chances) << words;
        EXPECT_FALSE(advice->getCounsel().names(Remedy::Duel)) << "he is there";
    }
}

// Only marches take orders, also those of a lord whose people have lost all patience.
TEST(BattleAdvice, AsksForNoOrderWhereNoneIsNeeded) {
    // "isFree" says that nothing hinders him although he has no order left. "isFull" is what
    // init() makes of the report: the last row says nothing about it and still counts as full,
    // while "lo" in the row before changes both.
    const struct {
        const char* report;
        bool isFree, isFull;
    } kCases[] = {{R"({"tp": 0})", false, false},
                  {R"({"tp": 1, "deaths": [1, 0.3], "lo": 0})", false, false},    // a castle
                  {R"({"tp": 1, "deaths": [0, 0], "full": true})", true, true},   // the arena
                  {R"({"tp": 1, "deaths": [0, 0], "full": false})", true, false}, // the throne
                  {R"({"tp": 1, "lo": 0})", false, false}, // older reports don't say it
                  {R"({"tp": 1})", true, true}};
    Host host;
    // With no order left, any battle that asks for one meets an obstacle. With orders in hand the
    // rows could not be told apart.
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"jl": 0})"));
    for (const auto& [known, isFree, isFull] : kCases) {
        Json::Value report = json::parse(known);
        // The rows hold just what matters to them. Two empty sides and one entry in "rs" are added
        // to all, so that init() accepts such a short report.
        report["aad"] = report["dad"] = Json::objectValue;
        report["rs"].append(0);
        FightDuel next;
        ASSERT_TRUE(next.init(report, fightTables()));
        EXPECT_EQ(!findObstacle(next, next.armies[0]), isFree) << known;
        EXPECT_EQ(next.isFull, isFull) << known;
    }
}

// It has won twice, but is thinner now. The next one comes with all its men.
TEST(BattleAdvice, HelpsAgainstTheNextArmyToo) {
    // A negative number makes the foes fewer: 48 of a hundred are there. The army has to be thin
    // enough that his chances now differ from those against the next one.
    constexpr int kFewer = -52; // percent
    Loser lord;
    lord.command(kLiaoHua, 1);
    // Plenty of it, so that the shop can be paid for. The last check asks for that remedy, and it
    // would fail for want of means alone.
    lord->state["playerInfo"]["gl"] = 999;
    lord.meet({11, 2, 15}, kFewer);
    lord.holdOutOnTheWay();
    const std::unique_ptr<FightAdvice> advice = lord.lose();
    EXPECT_TRUE(advice->getWords().starts_with("They are fewer now.")) << advice->getWords();
    EXPECT_TRUE(advice->getCounsel().names(Remedy::Shop)) << advice->getWords();
}

// Not only bad luck: what costs nothing would have won two more battles of ten.
TEST(BattleAdvice, SaysThatHeCouldHaveStoodBetter) {
    constexpr int kFewer = -45, kUpper = 3;
    // The words must be the same whether or not he is known to have stood that way before. The
    // pass without it comes first, because what is kept goes into a shared store.
    for (const bool hasStoodSo : {false, true}) {
        Loser lord;
        lord.command(kLiaoHua, 1);
        lord.meet({11, 2, 15}, kFewer);
        lord.holdOutOnTheWay();
        FightArmy before;
        // An army of one hero on place 3, while he stands on place 1 now. The index and "fid" have
        // to agree, as both tell the place.
        before.troops[kUpper].fid = kUpper;
        before.troops[kUpper].gid = kLiaoHua;
        if (hasStoodSo) KnownBattles::shared()->keep({}, "Gan Ning", {before, {}});
        const std::string words = lord.lose()->getWords();
        // The 7 here and the 9 below come out of simulated battles. Another share of foes, or new
        // rules of battle, can move them, and then "kFewer" has to be chosen anew.
        EXPECT_TRUE(words.starts_with("Bad luck: you win 7 of 10")) << words;
        EXPECT_NE(words.find("could stand better"), words.npos) << "where is his own riddle: " << words;
        EXPECT_NE(words.find("With this you win 9 of 10"), words.npos) << words;
    }
}

// Who has read before that he would lose had no bad luck: next time some of the foes are missing.
TEST(BattleAdvice, SaysWhyHisChancesHaveChanged) {
    // He has read 4 or 8 of ten before the battle. The battle itself is the same in both passes,
    // so the different words can come only from what he was told.
    for (const int before : {4, 8}) {
        Loser lord;
        lord.command(kLiaoHua, 1);
        lord.meet({11, 2, 15}, -45);
        lord.holdOutOnTheWay();
        lord.readsBefore(before);
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        const std::string& words = advice->getWords();
        // Comparing two truths checks both directions: bad luck must be named after 8, and must
        // not be named after 4.
        EXPECT_EQ(advice->getCause() == "Bad luck.", before == 8) << advice->getCause();
        EXPECT_EQ(words.starts_with("Bad luck: "), before == 8) << words;
        EXPECT_EQ(words.starts_with("They have "), before == 4) << words;
    }
}

// Nobody may have foretold it to him; and against those who are left he may win all the same.
TEST(BattleAdvice, SpeaksOfBadLuckOnlyWhereHeWinsMostSuchBattles) {
    std::set<bool> seen;
    // Four strengths around the point where the chance crosses the threshold. The check on "seen"
    // at the end fails if they all lie on one side of it.
    for (const int fewer : {-50, -45, -40, -30}) { // percent
        Loser lord;
        lord.command(kLiaoHua, 1);
        lord.meet({11, 2, 15}, fewer);
        lord.holdOutOnTheWay();
        // The chance is found here by trials of its own, before lose() goes on with the lord, and
        // the advice has to draw the line at the same threshold as this test.
        FightTrials trials(fightTables(), lord.lookAhead(), 0);
        while (trials.fight()) {
        }
        const double chance = trials.getRecord(0).getChance();
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        EXPECT_EQ(advice->getCause() == "Bad luck.", chance >= kChanceWorthAnOrder)
            << chance << " " << advice->getWords();
        seen.insert(chance >= kChanceWorthAnOrder);
    }
    EXPECT_EQ(seen.size(), 2u);
}

// After other steps they may stand better. But nobody is sent to Formation where it has no hint for him yet.
TEST(BattleAdvice, SpeaksOfTheLineUpAsFormationDoes) {
    std::set<bool> seen;
    for (const int level : {8, 16}) {
        Loser lord(grownTo(level));
        ASSERT_TRUE(lord.meetOnTheWay(2));
        lord.meetMore(30);
        const std::string words = lord.lose()->getWords();
        // The first letter is left out because the sentence may begin with "Your" or go on with
        // "your". A hint for later contains similar words, so it is ruled out explicitly.
        const bool isThen = words.find("After that your heroes") != words.npos,
                   isNow = words.find("our heroes could stand better. Try") != words.npos && !isThen;
        if (!isThen && !isNow) continue;
        // The search that Formation shows is run to its end on the same battle. A hint for now
        // must appear just where its best order is worth a word against the present one.
        FreeOrder order(lord.lookAhead());
        while (order.seek()) {
        }
        const bool isBetter = prospectOf(order.getRecord()).isWorthAWord(prospectOf(order.getPresent()));
        EXPECT_EQ(isNow, isBetter) << words;
        seen.insert(isNow);
    }
    // A level whose words speak of neither is skipped. This makes sure that at least one of them
    // was really compared.
    EXPECT_FALSE(seen.empty());
}

// The lord is at level 10. A hero at 3 is far enough below him to be worth a word, one at 8 isn't,
// and without "jg" no drill can be paid for, so the words can't come from that.
TEST(BattleAdvice, HasAWordForAHeroFarBelowHisLord) {
    for (const int level : {3, 8}) {
        Loser lord;
        lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 5})"));
        lord->info["jg"] = 0; // no drills
        lord->info["lv"] = 10;
        lord.command(kLiaoHua, 1, level);
        lord.meet({11, 2});
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        EXPECT_EQ(advice->getCounsel().names(Remedy::Levels), level == 3) << advice->getWords();
    }
}

// Nobody whom one change helps, and who has silver for his smiths: a patient lord finds out under Formation
// that he needs none.
TEST(BattleAdvice, TriesAllHeroesAndFormationsBeforeHePays) {
    constexpr int kWanted = 60; // victories of a hundred
    Loser lord(grownTo(18));
    lord.standBadly();
    const std::unique_ptr<FightAdvice> advice = lord.lose();
    // The first idea has to be a change of the order, which is free, although he could pay for
    // others. The victories below show that it was also enough.
    EXPECT_TRUE(Advice{advice->getCounsel().getFirst()}.isOrder()) << advice->getWords();
    lord.follow(*advice);
    EXPECT_GE(lord.victories(), kWanted) << advice->getWords();
}

// What he can only pay with the silver of a levy begins with that levy, also when it won't beat them yet.
// The hall waits until his barracks have caught up with it.
TEST(BattleAdvice, SendsHimToTheLevyFirstWhereHeNeedsIt) {
    constexpr int kMuch = 400; // percent more of them
    // The second step depends on the barracks: at level 1 they can still grow to 10, and at 10 the
    // hall has to be raised before them. The first step is the levy in both rows.
    const struct {
        int barracks;
        const char* says;
    } cases[] = {{1, "2. Raise your Barracks to level 10"},
                 {10, "2. Raise your Main Hall, and after it your Barracks"}};
    for (const auto& [level, says] : cases) {
        Loser lord;
        lord->state["castle"]["bl"][1]["lv"] = level;
        // With nothing in hand each building needs the levy. Any silver here could let him build
        // at once, and the levy would lose its place as the first step.
        lord->info["sl"] = 0;
        lord.command(kLiaoHua, 1);
        lord.meet({11}, kMuch);
        gameWorld()->getModelTax()->learn(json::parse(R"({"rt": 5, "sn": 100000})"));
        const std::string words = lord.lose()->getWords();
        const size_t levy = words.find("1. Levy taxes first"), buildings = words.find(says);
        EXPECT_TRUE(levy != words.npos && buildings != words.npos) << words;
        // The levy is a numbered step already, so the separate reminder of it mustn't appear as
        // well.
        EXPECT_EQ(words.find("A levy is due"), words.npos) << words;
    }
}

// He has done a part of it. What is left stays as long as he can do it.
TEST(BattleAdvice, KeepsNamingWhatIsLeftToDo) {
    constexpr int kFewer = -60, kMuch = 400; // percent more of them
    for (const int left : {100'000, 100}) {
        Loser lord;
        lord.command(kLiaoHua, 1);
        lord.meet({11}, kFewer);
        // With all his men he wins clearly. Without this the words about thin ranks below could
        // just as well come from a foe who is too strong.
        ASSERT_GT(lord.victories(), 80);
        lord->state["general"]["agl"][0]["scn"] = left;
        practice::settleHeroes(lord.get());
        // Nothing is left to fill the ranks with, so the thin army has to hear of both the missing
        // soldiers and their food. The full one hears just how often he wins now.
        lord->info["sn"] = lord->info["fd"] = 0;
        const std::string words = lord.thinkAgain();
        const bool isThin = left == 100;
        EXPECT_EQ(words.find("soldiers are missing, and food for them") != words.npos, isThin) << words;
        EXPECT_EQ(words.find(kPromise) != words.npos, isThin) << words;
        EXPECT_EQ(words.starts_with("Now you win "), !isThin) << words;
    }
    Loser lord;
    lord->state["castle"]["bl"][1]["lv"] = 9; // the hall is at 10 already
    lord->info["sl"] = 0;
    lord.command(kLiaoHua, 1);
    lord.meet({11}, kMuch);
    // The same lord is asked twice. First he has no means and gets the plain text, then the silver
    // arrives and the barracks turn up, so the advice has to be worked out anew and not
    // remembered.
    EXPECT_EQ(lord.thinkAgain(), text("FightView_Tip_TooStrong")); // he can't pay for his barracks
    lord->info["sl"] = 1'000'000;
    EXPECT_NE(lord.thinkAgain().find("Raise your Barracks to level 10"), std::string::npos);
}

// A hero of his own, and a sword that he has, come before all that he would pay for.
TEST(BattleAdvice, BeginsWithWhatHeHas) {
    constexpr int kMore = 40, kMany = 120; // percent
    Loser lord;
    // Somebody whom he could recruit, with the means for it. He is there as a temptation: two
    // heroes at home have to be taken instead, and the tavern mustn't be mentioned.
    lord->state["general"]["crl"].append(11);
    lord->info["gs"] = 1000;
    lord->info["sl"] = 1'000'000;
    lord.command(kLiaoHua, 1);
    lord.command(kZhouCang, -1);
    lord.command(kHuaTuo, -1);
    lord.meet({11, 2, 15}, kMany);
    const std::unique_ptr<FightAdvice> heroes = lord.lose();
    EXPECT_EQ(std::ranges::count(heroes->getSteps(), Remedy::Reserve, &Advice::remedy), 2)
        << heroes->getWords();
    EXPECT_EQ(heroes->getWords().find("tavern"), std::string::npos) << heroes->getWords();
    // Giving the advice has to leave a note of whom it has named against this foe, so that he can
    // be praised later when he follows it.
    advisePlaces(*heroes);
    EXPECT_TRUE(NamedHeroes::shared()->has(kZhouCang, heroes->getFoe()))
        << "nobody praises him for that idea";

    Loser other;
    other->state["equip"]["el"] =
        json::parse(R"([{"id": 5, "rid": 1, "lv": 1, "rf": []}, {"id": 6, "rid": 2, "lv": 1, "rf": []}])");
    other->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 10})"));
    other->info["gs"] = 1000;
    other->info["jg"] = 2000;
    other.command(kLiaoHua, 1);
    other.meet({11}, kMore);
    const std::unique_ptr<FightAdvice> gear = other.lose();
    // The steps are counted before the first is looked at. There must be a second one, or it would
    // not be shown that the gear comes before something that costs.
    ASSERT_GE(gear->getSteps().size(), 2u) << gear->getWords();
    EXPECT_EQ(gear->getSteps()[0].remedy, Remedy::Gear) << gear->getWords();
}

TEST(BattleAdvice, RemindsOfSilverThatWaitsWhenNothingElseIsEnough) {
    // The goal is the same in both passes, and its state alone differs: at 0 there is nothing to
    // collect yet, at 1 the reminder has to appear.
    for (const int state : {0, 1}) {
        Loser lord;
        lord.command(kLiaoHua, 1);
        lord.meet({11, 2, 15});
        gameWorld()->getModelMainTarget()->load(json::parse(formatString(R"({"id": 3, "ts": %d})", state)));
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        EXPECT_EQ(advice->getWords().find("collect its silver") != std::string::npos, state == 1)
            << advice->getWords();
    }
}

TEST(BattleAdvice, NamesWhatIsMissingForAnotherTry) {
    // Neighbouring rows differ in little: 40 of "gl" buys an order and 39 doesn't, and the market
    // is mentioned at level 20 with silver but not at level 5.
    const struct {
        const char *lord, *says;
    } cases[] = {
        {R"({"jl": 1, "sn": 9999})", "Bad luck. Try again."},
        {R"({"jl": 0, "sn": 9999, "gl": 40})",
         "need an order. One comes back every twenty minutes. Or buy one"},
        {R"({"jl": 0, "sn": 9999, "gl": 39})", "One comes back every twenty minutes."},
        {R"({"jl": 1, "sn": 9, "fd": 9999})", "Call up soldiers: "},
        {R"({"jl": 1, "sn": 9, "fd": 0, "lv": 5})", "More comes by the hour."},
        {R"({"jl": 1, "sn": 9, "fd": 0, "lv": 20, "sl": 99999})", "The market sells it for "},
    };
    Battlefield field;
    Json::Value report = reportOf({.attackers = {1}, .defenders = {1}});
    report["aad"]["nam"] = "Zhang Liao";
    // The foe keeps half of his men, so that the first row is a battle that he should have won and
    // hears of bad luck. The losses below make it a defeat all the same.
    report["dad"]["trd"][0]["scn"] = report["dad"]["trd"][0]["smn"].asInt() / 2;
    report["al"] = 1'000'000;
    report["dl"] = 0;
    FightDuel duel;
    ASSERT_TRUE(duel.init(report, fightTables()));
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao", "lv": 5})"));
    for (const auto& [lord, says] : cases) {
        // These rows carry no name. The one loaded before the loop has to last through them, since
        // advice is created just for whoever is named as the loser.
        gameWorld()->getModelPlayerInfo()->load(json::parse(lord));
        const std::unique_ptr<FightAdvice> advice = FightAdvice::create(duel);
        while (!advice->isReady()) advice->update();
        EXPECT_NE(advice->getWords().find(says), std::string::npos) << advice->getWords();
    }

    // Nobody pays for what a chest brings in a moment.
    constexpr int kWithOrders = 3, kMoment = 30;
    // The result isn't used: the call is there so that the model exists when the message arrives.
    gameWorld()->getModelOnlineRewardData();
    const int64_t now = gameWorld()->getModelGameInfo()->getCurrentServerTime();
    receiveArguments(messages.onlineChest, formatString("[0, %d, %d]", kWithOrders, int(now) + kMoment));
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"jl": 0, "sn": 9999, "gl": 40})"));
    const std::unique_ptr<FightAdvice> advice = FightAdvice::create(duel);
    while (!advice->isReady()) advice->update();
    EXPECT_NE(advice->getWords().find("In 1 min the chest above your castle brings"), std::string::npos)
        << advice->getWords();
    // He has the 40 for which the second row above offers an order. With the chest due so soon,
    // buying mustn't be mentioned.
    EXPECT_EQ(advice->getWords().find("gold"), std::string::npos) << advice->getWords();
}

// An army that he has beaten while it was thin has all its men again. What the game reckons of it is right.
TEST(BattleAdvice, KnowsHowStrongBeatenArmiesAre) {
    constexpr int kMap = 2, kGameStep = 2500, kStars = 3, kKnown = 9;
    Battlefield field;
    practice::World world({.seed = 7});
    gameWorld()->getModelPlayerInfo()->load(json::parse(formatString(R"({"gs": %d, "lv": 22})", kGameStep)));
    const Json::Value road = world.table("wm_2")["armyDatas"];
    Json::Value map;
    map["mid"] = kMap;
    // The first nine armies of the road count as beaten, and the tenth, at index 9, is the one
    // that he now faces.
    for (Json::ArrayIndex i = 0; i < kKnown; ++i) {
        map["dai"][i]["id"] = road[i]["id"];
        map["dai"][i]["sl"] = kStars;
    }
    gameWorld()->getModelWarpath();
    receiveArguments(messages.campaignMap, formatString("[%d, %s]", kMap, practice::writeJson(map)));
    const auto armyOf = [](const Json::Value& army) {
        FightArmy known;
        known.init(army, fightTables());
        return known;
    };
    const std::vector<Beaten> beaten = findBeaten(armyOf(practice::armyOnTheWay(world, road[kKnown])));
    ASSERT_GE(beaten.size(), 3u);
    double reckoned = 0, real = 0;
    int tried = 0;
    for (const auto& [advice, army] : beaten) {
        // The advice names an army by its id, so its row is looked up in the road's table. That
        // row gives the army with all its men, to set against what the game has reckoned.
        const auto row = std::ranges::find(road, Json::Value(advice.about),
                                           [](const Json::Value& row) { return row["id"]; });
        const FightArmy foe = armyOf(practice::armyOnTheWay(world, *row));
        for (const int percent : {8, 12, 18, 30}) {
            FightDuel duel;
            // Both armies meet the same troops in trials that are set up alike, so a difference in
            // the chances comes from the foe.
            const auto chance = [&](const FightArmy& other) {
                duel.armies = {armyOf(practice::armyOf(world, "Zhang Liao", 22, {1, 10, 13, 26}, percent)),
                               other};
                FightTrials trials(fightTables(), duel, 0);
                while (trials.fight()) {
                }
                return trials.getRecord(0).getChance();
            };
            reckoned += chance(army);
            real += chance(foe);
            ++tried;
        }
    }
    // The means over all pairs are compared and not each pair, so single errors may cancel out.
    // With three armies and four strengths at least twelve go into them.
    EXPECT_NEAR(reckoned / tried, real / tried, 0.1);
    // If he nearly always won or lost, any two armies would look equally strong. The real mean has
    // to lie between 0.1 and 0.9 for the comparison to say something.
    EXPECT_GT(real / tried, 0.1) << "else it proves nothing";
    EXPECT_LT(real / tried, 0.9);
}

// Lords meet those who would beat them, do what they read, and win as often as it says. Whoever is too weak
// for that brings more men, so that it doesn't depend on how hard the road is.
TEST(BattleAdvice, KeepsItsWordOnTheRoad) {
    constexpr int kSeldom = 40, kAhead = 6, kFewPoints = 7;
    double before = 0, after = 0, said = 0, read = 0;
    int promises = 0;
    std::string story;
    for (const int level : {5, 7, 9, 11, 13, 15, 17, 20}) {
        const int known = promises;
        // Looks further along the road until a level has given one promise, so that each level
        // counts once at most. A lord is grown anew for each army ahead.
        for (int ahead = 0; ahead < kAhead && promises == known; ++ahead) {
            Loser lord(grownTo(level));
            if (!lord.meetOnTheWay(ahead)) break;
            lord.meetMore(kSeldom);
            const std::unique_ptr<FightAdvice> advice = lord.lose();
            const std::string& words = advice->getWords();
            const size_t promise = words.find(kPromise);
            if (words.empty() || words.starts_with("They are too strong")) break; // so are the next ones
            if (promise == words.npos) continue;
            // Has to be found before follow(), which changes his army. Both chances are of the
            // same battle, once as he stands and once after he has done what he read.
            const double chance = lord.chance(); // next time
            lord.follow(*advice);
            const double better = lord.chance(),
                         promised = std::atoi(words.c_str() + promise + kPromise.size()) / 10.0;
            ++promises;
            before += chance;
            after += better;
            said += promised;
            // Rounded to tenths like the promise, so that the rounding of the words doesn't count
            // as a broken one.
            read += inTen(better) / 10.0; // before the next battle
            story += formatString("%d: %.2f, then %.2f: %s\n", level, chance, better, words);
        }
    }
    EXPECT_GE(promises, 5) << story;
    // On average each promise must have raised the chance by 0.15: with 5 promises the sum has to
    // grow by more than 0.75.
    EXPECT_GT(after, before + 0.15 * promises) << story;
    // The means are compared in percentage points: 80 said and 74 read would pass, 80 and 72 would
    // not.
    EXPECT_NEAR(100 * read / promises, 100 * said / promises, kFewPoints) << story;
}

// Better gear from his store is free, and no smith works on what he will put aside for it.
TEST(BattleAdvice, TakesGearFromTheStoreBeforeTheSmiths) {
    constexpr int kWeapon = 0;
    const Means rich{.silver = 1'000'000};
    Loser lord;
    lord.command(kLiaoHua, 1);
    lord->state["equip"] = json::parse(R"({"mv": 88, "stc": 20, "el": [
        {"id": 5, "rid": 1, "lv": 1, "pn": 0}, {"id": 6, "rid": 7, "lv": 1, "pn": 0}]})");
    lord.meet({11});
    // A reference into the lord's own state: assigning an id changes what he wears, and the next
    // lookAhead() shows it.
    Json::Value& weapon = lord->state["general"]["agl"][0]["ee"][kWeapon];
    weapon = 5;
    const FightArmy before = lord.lookAhead().armies[0];
    const auto gear = fightideas::wearWhatLiesInStore(before, rich);
    ASSERT_EQ(gear.size(), 1u);
    // The worn sword could be improved, but the better one in the store would replace it, so the
    // smiths have to be left out although he is rich.
    EXPECT_TRUE(fightideas::strengthenGear(before, rich).empty());
    weapon = 6;
    const FightArmy now = lord.lookAhead().armies[0];
    // What was foretold for the better weapon must be just what he gets when he puts it on. The
    // index is the place on which he was commanded.
    EXPECT_EQ(now.troops[1].attack, gear[0].army.troops[1].attack);
    EXPECT_GT(now.troops[1].attack, before.troops[1].attack);
    EXPECT_TRUE(fightideas::wearWhatLiesInStore(now, rich).empty());
    EXPECT_FALSE(fightideas::strengthenGear(now, rich).empty());
}
