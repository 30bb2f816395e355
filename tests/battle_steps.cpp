// What the game says before a battle: how it would go, why, and which steps would help. Whoever takes one
// wins as often as it says.
#include "Classes/CommonFunction.h"
#include "Classes/advice/FightReasons.h"
#include "Classes/advice/FreeOrder.h"
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/OrderParts.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Scout.h"
#include "rules/battle/FightRanks.h"
#include "tests/players/loser.h"

#include <gtest/gtest.h>

#include <set>
#include <span>

using namespace engine;

namespace {

// Reads how a battle would go. While he hears how some of the trials went, or all, men join him.
class Reader : public Node {
public:
    bool init(const FightDuel& duel, bool isAtTheEnd) {
        battle_ = std::make_shared<const FightDuel>(duel);
        isAtTheEnd_ = isAtTheEnd;
        addChild(outlook.get());
        outlook->onTold({this, &Reader::hear});
        show();
        return true;
    }
    std::optional<Prospect> recall() const { return outlook->recall(battle_, places_); }
    const Ref<Outlook> outlook = Outlook::create();

private:
    void show() { outlook->show(battle_, places_, {kZhouCang, -1, -1, -1, kLiaoHua}); }
    void hear() {
        if (hasMen_ || outlook->isExact() != isAtTheEnd_) return;
        hasMen_ = true;
        gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"sn": 100000})"));
        show();
    }
    ModelFormation::Battle battle_;
    const ModelFormation::Places places_ = gameWorld()->getModelFormation()->getDefaultFormation();
    bool isAtTheEnd_ = false, hasMen_ = false;
};

} // namespace

// Two who stand side by side are hit by one blow of whoever strikes a line: that is why the new order is
// worse, and nothing that was so before.
TEST(BattleReasons, NameWhatAMoveHasChanged) {
    constexpr int kFront = 1, kBehind = 4, kBeside = 0;
    Loser lord;
    int sweeper = 1;
    while (fightTables().hero(sweeper).soldier.actionEffectRangeType != ranks::kLine) ++sweeper;
    lord.command(kZhouCang, kFront);
    lord.command(kLiaoHua, kBehind);
    lord.meet({sweeper});
    FightDuel duel = lord.lookAhead();
    const FightArmy behind = duel.armies[0], beside = fightideas::afterMove(behind, kBehind, kBeside);
    const auto fight = [&](const FightArmy& army) {
        duel.armies[0] = army;
        FightTrials trials(fightTables(), duel, 0);
        while (trials.fight()) {
        }
        return trials.getRecord(0);
    };
    const FightTrials::Record one = fight(behind), other = fight(beside);
    const std::string worse = reasons::findChange({behind, one}, {beside, other}, duel.armies[1]).words,
                      better = reasons::findChange({beside, other}, {behind, one}, duel.armies[1]).words;
    EXPECT_TRUE(worse.starts_with("one blow of their ")) << worse;
    EXPECT_TRUE(worse.ends_with(" hits Liao Hua and Zhou Cang")) << worse;
    EXPECT_NE(better.find("Liao Hua"), better.npos) << better;
}

// Spearmen do strike whoever stands first, and bows the last: but that is no reason for the fall of somebody
// whom they have found in another way.
TEST(BattleReasons, NameAHabitOnlyWhereItIsTheCause) {
    constexpr int kFront = 1, kBehind = 4;
    Loser lord;
    lord.command(kZhouCang, kFront);
    lord.command(kLiaoHua, kBehind);
    std::set<std::string> arms; // one captain of each
    int told = 0;
    for (int captain = 1; captain < 60; ++captain) {
        const int kind = fightTables().hero(captain).soldier.actionEffectRangeType;
        if ((kind != ranks::kTarget && kind != ranks::kLastOfRow) || arms.size() == 8) continue;
        const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(captain).getarms();
        if (!arms.insert(name).second) continue;
        lord.meet({captain});
        const FightDuel duel = lord.lookAhead();
        FightTrials trials(fightTables(), duel, 0);
        while (trials.fight()) {
        }
        const Reason cause = reasons::findCause({duel.armies[0], trials.getRecord(0)}, duel.armies[1]);
        const bool isFirst = cause.words.find("first in a row") != cause.words.npos,
                   isLast = cause.words.find("last man of a row") != cause.words.npos;
        told += isFirst || isLast;
        EXPECT_FALSE(isFirst && cause.hero != kZhouCang) << cause.words;
        EXPECT_FALSE(isLast && cause.hero != kLiaoHua) << cause.words;
    }
    EXPECT_GT(told, 0);
}

TEST(BattleOutlook, CountsMenWhoArriveWhileItTells) {
    for (const bool isAtTheEnd : {false, true}) {
        SCOPED_TRACE(isAtTheEnd);
        Loser lord;
        lord.command(kZhouCang, 1);
        lord.command(kLiaoHua, 4);
        EXPECT_TRUE(lord.meetOnTheWay(1));
        for (Json::Value& hero : lord->state["general"]["agl"]) hero["scn"] = 50; // of hundreds
        lord->info["sn"] = 0;
        const FightDuel duel = lord.lookAhead();
        const Ref<Reader> reader = make<Reader>(duel, isAtTheEnd);
        scenes()->getCurrentScene()->addChild(reader.get());
        EXPECT_TRUE(lord.stage().until([&] { return reader->outlook->isExact() && reader->recall(); }));
        EXPECT_EQ(reader->outlook->getProspect(), reader->recall());
        EXPECT_EQ(reader->outlook->countMissing(), 0);
    }
}

// What the castle offers before a hard battle: whoever takes one of the steps wins as often as it says. What
// he has already comes first, and the others follow it.
TEST(BattleSteps, KeepTheirPromise) {
    constexpr int kSeldom = 30, kLuck = 15; // a hundred battles, and a number of ten
    int promises = 0;
    for (const int level : {13, 16, 20}) {
        Loser lord(grownTo(level));
        ASSERT_TRUE(lord.meetOnTheWay(0));
        lord.meetMore(kSeldom);
        Json::Value before = lord->state;
        const StepSearch search = lord.choose();
        for (const auto& [idea, prospect] : search.getSteps()) {
            SCOPED_TRACE(formatString("level %d, first %s", level, idea.first ? "another step" : "nothing"));
            if (idea.first) lord.follow(idea.first);
            const bool isWholeOrder = idea.advice.words.find("stand so: ") != std::string::npos;
            isWholeOrder ? lord.standAs(idea.army) : lord.follow(idea.advice);
            EXPECT_NEAR(lord.choose().getProspect().won, prospect.won, 1) << idea.advice.words;
            EXPECT_NEAR(lord.victories(), 10 * prospect.won, kLuck) << idea.advice.words;
            EXPECT_GT(prospect.won, search.getProspect().won);
            if (search.hasFirst() && &prospect == &search.getSteps()[0].prospect) before = lord->state;
            for (const std::string& part : before.getMemberNames()) lord->state[part] = before[part];
            ++promises;
        }
    }
    EXPECT_GE(promises, 3);
}

// Whoever has neglected what they fear is sent there, and then his army is as it was foretold.
TEST(BattleSteps, RaiseTheBuildingThatTheyFear) {
    constexpr int kPoor = 10;
    for (const auto& [building, remedy] : {std::pair{buildings::Armoury, Remedy::FearedArmoury},
                                           {buildings::Academy, Remedy::FearedAcademy}}) {
        SCOPED_TRACE(building);
        Loser lord(grownTo(20));
        int ahead = 0;
        do ASSERT_TRUE(lord.meetOnTheWay(ahead++));
        while (lord.getFeared() != building);
        (*lord->findBuilding(building))["lv"] = kPoor;
        const FightArmy before = lord.lookAhead().armies[0];
        const auto ideas = fightideas::raiseFeared(before, {.silver = 10'000'000, .work = 1'000'000});
        ASSERT_EQ(ideas.size(), 1u);
        EXPECT_EQ(ideas[0].advice.remedy, remedy);
        lord.follow(ideas[0].advice);
        const FightArmy now = lord.lookAhead().armies[0];
        EXPECT_GT(now.damageRatio + now.skillRatio, before.damageRatio + before.skillRatio);
        EXPECT_DOUBLE_EQ(now.damageRatio, ideas[0].army.damageRatio);
        EXPECT_DOUBLE_EQ(now.skillRatio, ideas[0].army.skillRatio);
    }
}

// Where he loses in the formation that he has, the hall's next level may bring the right one.
TEST(BattleSteps, RaiseTheHallForAnotherFormation) {
    constexpr int kWoodcutters = 1014, kGooseLine = 1, kYueJin = 1, kGongsunZan = 14;
    Loser lord;
    lord.command(kZhouCang, 1);
    lord.command(kGongsunZan, 3);
    lord.command(kYueJin, 4);
    lord->state["castle"]["bl"] = json::parse(R"([{"rid": 0, "lv": 2}, {"rid": 2, "lv": 2}])");
    lord->state["science"]["scl"][3] = 2;
    lord->info["sl"] = 10'000;
    lord->info["jg"] = 0;
    for (const Json::Value& army : lord->table("wm_0")["armyDatas"]) {
        if (army["id"] < kWoodcutters) lord->state["campaign"][0]["dai"].append(army);
    }
    ASSERT_TRUE(lord.meetOnTheWay(0));
    const StepSearch search = lord.choose();
    ASSERT_EQ(search.getSteps().size(), 1u);
    const auto& [idea, prospect] = search.getSteps()[0];
    EXPECT_EQ(idea.advice.remedy, Remedy::Hall);
    EXPECT_LT(search.getProspect().won, 3);
    lord->state["castle"]["bl"][0]["lv"] = 3;
    lord->state["formation"]["df"] = kGooseLine;
    lord.standAs(idea.army);
    EXPECT_NEAR(lord.victories(), 10 * prospect.won, 15) << idea.advice.words;
}

// Whoever reads that no line-up does better may try them all.
TEST(BattleSteps, KnowTheBestOrderOfAllFormations) {
    for (const int level : {13, 16, 20}) {
        SCOPED_TRACE(level);
        Loser lord(grownTo(level));
        ASSERT_TRUE(lord.meetOnTheWay(0));
        const FightDuel duel = lord.lookAhead();
        FreeOrder order(duel);
        while (order.seek()) {
        }
        FightTrials all(fightTables(), duel, 0);
        for (const int formation : orders::findFormations()) {
            Places places = formations::takeOver(placesOf(duel.armies[0]), formation), heroes = places;
            std::erase_if(heroes, [](int hero) { return hero < 0; });
            std::ranges::sort(heroes);
            do {
                auto next = heroes.begin();
                for (int& hero : places) hero = hero < 0 ? -1 : *next++;
                all.add(fightideas::lineUp(duel, places));
            } while (std::ranges::next_permutation(heroes).found);
        }
        while (all.fight()) {
        }
        const Prospect best = prospectOf(all.getRecord(all.getBest())), known = prospectOf(order.getRecord());
        EXPECT_FALSE(best.isWorthAWord(known)) << best.won << " not " << known.won;
    }
}

TEST(BattleSteps, BeginWithAnotherOrderWhereThatIsEnough) {
    Loser lord(grownTo(18));
    lord.standBadly();
    const StepSearch search = lord.choose();
    ASSERT_FALSE(search.getSteps().empty());
    const auto& [idea, prospect] = search.getSteps()[0];
    EXPECT_EQ(idea.price.silver + idea.price.merit, 0) << idea.advice.words;
    lord.standAs(idea.army);
    EXPECT_NEAR(lord.victories(), 10 * prospect.won, 15) << idea.advice.words;
}

// Also when somebody would come from home with hardly any men.
TEST(BattleSteps, PromiseTheNumberThatFormationShowsThen) {
    for (const bool hasMen : {true, false}) {
        SCOPED_TRACE(hasMen);
        std::optional<StepSearch::Step> found;
        for (int level = 14; level <= 26 && !found; ++level) { // whom another order would help
            Loser lord(grownTo(level));
            lord.standBadly();
            if (!hasMen) {
                lord->info["sn"] = 0;
                for (Json::Value& hero : lord->state["general"]["agl"])
                    if (!std::ranges::count(lord.places(), hero["rid"])) hero["scn"] = 10;
            }
            const FightDuel ahead = lord.lookAhead();
            const StepSearch search = lord.choose();
            for (const StepSearch::Step& step : search.getSteps())
                if (step.idea.advice.isOrder()) found = step;
            if (!found) continue;
            FightDuel then = ahead;
            then.armies[0] = fightideas::lineUp(ahead, placesOf(found->idea.army));
            FightTrials trials(fightTables(), then, 0);
            while (trials.fight()) {
            }
            EXPECT_EQ(inTen(trials.getRecord(0).getChance()), found->prospect.won)
                << found->idea.advice.words;
        }
        EXPECT_TRUE(found);
    }
}

// He may look for a better order, or pay for what does as well. Without the silver there is no choice. With
// thin ranks he would lose in any order: once he has called up men, another one is enough all the same.
TEST(BattleSteps, LeaveTheChoiceToHim) {
    for (const auto& [silver, isThin] : {std::pair{10'000'000, false}, {0, false}, {10'000'000, true}}) {
        SCOPED_TRACE(formatString("%d silver%s", silver, isThin ? ", few men" : ""));
        Loser lord;
        lord.command(kHuaTuo, 1); // who should stand behind them
        lord.command(kLiaoHua, 4);
        lord.command(kZhouCang, 3);
        lord.meet({11, 2, 15});
        lord->info["sl"] = silver;
        lord->state["castle"]["bl"][1]["lv"] = 5;
        if (isThin) {
            lord->info["sn"] = 0;
            lord->info["snm"] = lord->info["fd"] = 100'000;
            for (Json::Value& hero : lord->state["general"]["agl"]) hero["scn"] = 50; // of hundreds
        }
        const StepSearch search = lord.choose();
        std::span<const StepSearch::Step> steps = search.getSteps();
        EXPECT_EQ(search.hasFirst(), isThin);
        if (search.hasFirst()) {
            EXPECT_EQ(steps[0].idea.advice.remedy, Remedy::Soldiers);
            steps = steps.subspan(1);
        }
        ASSERT_EQ(steps.size(), silver ? 2u : 1u);
        EXPECT_TRUE(steps[0].idea.advice.isOrder());
        EXPECT_EQ(steps.back().idea.price.silver > 0, silver > 0);
    }
}
