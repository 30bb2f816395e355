// What the scout says of an army, and whether it is worth listening to him: for a lord with heroes of his
// own.
#include "Classes/advice/PlaceNames.h"
#include "Classes/campaign/WarpathArmyView.h"
#include "Classes/heroes/FormationTroop.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/quests/ArrowGuideView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "practice/battles.h"
#include "practice/heroes.h"
#include "rules/CampaignRules.h"
#include "rules/battle/FightControl.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

using namespace engine;

namespace {

// The first three are hero ids, as the document and the formation use them. foeIn() names the
// table of this map and the place of this army in it by itself, and one test writes the army's
// number out, so a change here has to be made there as well.
constexpr int kPhysician = 26, kGongsunZan = 14, kZhouCang = 15, kMap = 1, kArmy = 2001;

// A lord with chosen heroes, whose chances can be had in two ways: outlook() reads the number from
// the screen, and fight() lets a hundred battles run on a copy of the server's players. Many tests
// hold one against the other. Changes go through the server's document, so the client needs a rest
// before its windows show them.
class Captain : public Player {
public:
    // Heroes stand where a beginner has put them.
    explicit Captain(const std::vector<std::pair<int, int>>& heroes) {
        start();
        play("Zhao");
        server.edit([&](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["gs"] = 1000 * kMap;
            player["playerInfo"]["sn"] = 50'000;
            player["castle"]["bl"][0]["lv"] = 12;
            player["science"]["scl"][1] = 10;          // all places
            player["gaps"][std::to_string(kArmy)] = 0; // he has lost there, so that he hears all
            Json::Value& all = player["general"]["agl"];
            // This has to be a copy. The list is cleared next, and a reference into it would then
            // point at nothing. The copy serves as the pattern for the new heroes, with their id,
            // level and men overwritten.
            const Json::Value one = all[0];
            all.clear();
            for (Json::Value& place : player["formation"]["fl"][0]) place = -1;
            // Each pair is a hero and his place from 0 to 8. He starts with five men, far fewer
            // than he can lead, while the camp has plenty.
            for (const auto& [hero, place] : heroes) {
                Json::Value& next = all.append(one);
                next["rid"] = hero;
                next["glv"] = 16;
                next["scn"] = 5;
                player["formation"]["fl"][0][place] = hero;
            }
        });
        // The edit reaches the client by messages. Both the heroes and the game step must have
        // come, or the map would open for the lord as he was before.
        EXPECT_TRUE(patiently([&] {
            return gameWorld()->getModelFormation()->getHeroNum() == int(heroes.size()) &&
                   gameWorld()->getModelPlayerInfo()->getGameStep() == 1000 * kMap;
        }));
        ActiveOption::openBattleView();
        rest();
    }
    // Takes the science of every formation but the first, so that advice cannot point to another
    // line-up.
    void keepOneFormation() { // then only a move can help
        server.edit([](Json::Value& document) {
            Json::Value& sciences = (*document["players"].begin())["science"]["scl"];
            for (const int science : ModelFormation::REFERENCE_SCIENCE_ID)
                if (science != ModelFormation::REFERENCE_SCIENCE_ID[0]) sciences[science] = 0;
        });
        rest();
    }
    // The dialog is hung on the map's window, which must therefore be open already. The map is
    // derived from the army's number, so that elites and armies of later maps work, too.
    void open(int army = kArmy) {
        WarpathArmyView* const dialog = WarpathArmyView::create();
        host.stage.find(WindowTag::Campaign)->addChild(dialog, 10, WindowTag::Army);
        dialog->setInfo(campaign::getMapOf(army), army);
    }
    // Finds the caption, waits until the Outlook around it has an exact number, and reads that
    // number beside it. If there is none it returns -1, so a test that expects at least 0 also
    // checks that a number is shown.
    int outlook() { // battles of ten that he would win, as he reads it when it has been reckoned out
        const Node* caption = nullptr;
        rest();
        EXPECT_TRUE(patiently([&] {
            // The caption is looked up again on each try, because the window may have been rebuilt
            // since the last one and an old pointer would be stale.
            caption = host.stage.find(text("LocalMapCityForm_Chances")); // the uppermost one
            const Node* shown = caption;
            while (shown && !dynamic_cast<const Outlook*>(shown)) shown = shown->getParent();
            return shown && dynamic_cast<const Outlook*>(shown)->isExact();
        }));
        // The number is the second child of the caption's parent. It is either a label itself or a
        // node whose last child is the label.
        const Node* shown = caption ? caption->getParent()->getChildren()[1].get() : nullptr;
        if (shown && !dynamic_cast<const Label*>(shown)) shown = shown->getChildren().back().get(); // a ring
        const auto* const number = dynamic_cast<const Label*>(shown);
        return number ? std::stoi(number->getString()) : -1;
    }
    void attackFromHere() { // under Formation, also where it is hopeless
        tapNamed("attack from here");
        rest();
        // The question comes up when the battle looks hopeless. Otherwise the attack has begun
        // already and there is nothing to confirm.
        if (host.stage.sees("Attack all the same?")) press("WarpathArmyView_Attack");
    }
    // Taps four times, one more than the three hints that HintsAtTheNextMove asks for one by one.
    // In the end the order itself is on offer, but none of these taps may have taken it: the
    // heroes still stand where they stood.
    void askForAll() { // as fast as he can
        EXPECT_TRUE(sees("ArmyFormationView_Hint"));
        const Node* const hint = host.stage.find(text("ArmyFormationView_Hint"));
        // The point is taken once. The later taps must land where the first hint was, whatever the
        // button there has become meanwhile.
        const Point at = hint ? hint->getWorldBox().centre() : Point();
        const auto places = gameWorld()->getModelFormation()->getDefaultFormation();
        for (int tap = 0; tap < 4; ++tap) {
            host.stage.press(at);
            pass(0.1f);
            host.stage.release(at);
            pass(0.1f);
        }
        EXPECT_TRUE(sees("ArmyFormationView_AsAdvised"));
        EXPECT_EQ(gameWorld()->getModelFormation()->getDefaultFormation(), places);
        pass(1);
    }
    // These are sums over the battles and not averages. The men whom he lost are counted whether
    // he fell or not.
    struct Course { // of a hundred battles, as he stands now, and of one of his heroes there
        int won = 0, fell = 0, fellFirst = 0;
        double rounds = 0, lost = 0;           // in which he fell, in sum; men
        std::map<std::string, double> to = {}; // of them, to each kind of their soldiers
    };
    // Fights with the line-up that the server has now, not with one that he is still trying out on
    // the screen. The fates run from 1 to 100 in a fixed world, so the same heroes get the same
    // battles each time.
    Course fight(int hero = kPhysician) {
        practice::World world({.seed = 4});
        server.edit([&](Json::Value& document) { world.document["players"] = document["players"]; });
        // The document keys its players by id, as text. The first key is this lord's.
        practice::Player lord(world, std::stoi(world.document["players"].getMemberNames()[0]));
        const practice::Army own = practice::fullArmyOf(lord), foe = foeIn(world);
        Course course;
        for (uint32_t fate = 1; fate <= 100; ++fate) {
            const practice::Battle battle = practice::fight(world, own, foe, false, fate);
            course.won += battle.grade > 0;
            FightDuel duel;
            // The grade alone doesn't tell who fell. So the report is played to its end, and the
            // hero is looked up among the troops as they are then.
            EXPECT_TRUE(duel.init(battle.report, world.fightTables));
            FightControl control(world.fightTables);
            control.loadData(duel);
            const FightDuel end = control.getEnd();
            const auto he = std::ranges::find(end.armies[0].troops, hero, &FightTroop::gid);
            // If this hero doesn't fight, the battle still counts as won or lost and the rest is
            // skipped. That is why victories() works without naming a hero, also for a lord who
            // doesn't have the physician.
            if (he == end.armies[0].troops.end()) continue;
            course.fell += !he->isAlive();
            course.fellFirst += !he->isAlive() && he->fellAfter == 0;
            // Rounds count from zero, hence the one more: falling in round 2 adds 3. Battles that
            // he survives add nothing.
            course.rounds += he->isAlive() ? 0 : he->fellIn + 1;
            course.lost += he->fallen;
            for (size_t place = 0; place < he->lostTo.size(); ++place) {
                // Losses are kept by the place of whoever struck. Two foes with the same kind of
                // soldiers are added up under one name.
                const int striker = end.armies[1].troops[place].gid;
                course.to[gameWorld()->getModelGeneral()->getHeroRaw(striker).getarms()] += he->lostTo[place];
            }
        }
        return course;
    }
    int victories() { return fight().won; } // of a hundred
    // Writes the level on the server and fights from there, so the number is right at once. The
    // windows learn of it later: tests that look at them rest first.
    int teach(int level) {                  // all of his heroes; his victories then
        server.edit([=](Json::Value& document) {
            for (Json::Value& hero : (*document["players"].begin())["general"]["agl"]) hero["glv"] = level;
        });
        return victories();
    }
    void loseMost() {
        // Goes down from level 16 until he wins at most 20 battles of a hundred. The call that
        // ends the search leaves the heroes at the level it has tried.
        int level = 16;
        while (level > 1 && teach(level) > 20) --level;
        rest();
    }
    // The foes as the tables describe them, taken from the first army of the first map. It is
    // static because some tests need just the foes, without a battle.
    static practice::Army foeIn(practice::World& world) {
        return practice::armyOnTheWay(world, world.table("wm_1")["armyDatas"][0]);
    }
};

} // namespace

// How he should stand he finds out himself: he reads what each order would bring, and that is true.
TEST(CampaignScout, TellsWhatAnOrderBringsAndLeavesItToHim) {
    // Points on the screen for places of the first formation: 1 in front, 4 in the middle, 3 and 5
    // on the wings.
    constexpr Point kFront{546, 220}, kMiddle{442, 220}, kUpper{450, 353}, kLower{434, 87};
    // If he reads 4 of ten, 27 to 53 victories of a hundred still agree with it.
    constexpr int kLuck = 13; // a hundred battles, and a number of ten
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    // The premise: the places 1, 4 and 7 are one row, as each leaves 1 when divided by 3, and
    // whoever stands last in it falls in more than half of the battles. Without that the later
    // words on Zhou Cang would have no ground.
    EXPECT_GT(player.fight(kZhouCang).fell, 50);
    player.keepOneFormation();
    player.open();
    EXPECT_TRUE(player.sees("FightScout_NotSo"));
    const int before = player.outlook();
    EXPECT_NEAR(10 * before, player.victories(), kLuck);
    player.save("scout");

    player.tapNamed("formation");
    player.rest();
    // Both windows reckon the same battle, so they must show the same number.
    EXPECT_EQ(player.outlook(), before);
    EXPECT_TRUE(player.patiently([&] { return player.reads(formatString("%d/10", before)); }))
        << "the formation tells its chances";
    EXPECT_TRUE(player.sees("ArmyFormationView_Hint"));
    EXPECT_FALSE(player.host.stage.sees(text("ArmyFormationView_AsAdvised")));
    // The row is broken up: the middle hero goes to the upper wing, and the one in front to the
    // lower. The second finger stays down, so his number is read before the move has been made.
    player.host.stage.drag(kMiddle, kUpper);
    player.host.stage.press(kFront);
    player.host.stage.move(kLower);
    const int better = player.outlook(); // while he still thinks it over
    EXPECT_TRUE(player.reads("Now Zhou Cang stands to the end")) << "he sees why";
    player.save("scout_formation");
    player.host.stage.release(kLower);
    EXPECT_GT(better, before + 2);
    // Letting go changes nothing any more. What he read while he held the hero is what he gets.
    EXPECT_EQ(player.outlook(), better);
    EXPECT_TRUE(player.reads(text("ArmyFormationView_Solved"))) << "without a hint";
    player.save("scout_solved");
    // Undoes the last move. The words must name the loss against the order just before, and the
    // way back must name the same number as a gain.
    player.host.stage.drag(kLower, kFront);
    const int fewer = better - player.outlook();
    EXPECT_GT(fewer, 0);
    EXPECT_TRUE(player.reads(text("ArmyFormationView_Worse", fewer))) << "than before this move";
    EXPECT_FALSE(player.host.stage.sees(text("ArmyFormationView_Solved")));
    player.save("scout_astray");
    player.press("ArmyFormationView_BestSoFar"); // and back again
    EXPECT_EQ(player.outlook(), better);
    EXPECT_TRUE(player.reads(text("ArmyFormationView_Better", fewer)));
    // Now the claim is tested by battles: the better number holds, and Zhou Cang falls in fewer
    // than half of them, where he fell in more before.
    const Captain::Course after = player.fight(kZhouCang);
    EXPECT_NEAR(10 * better, after.won, kLuck);
    EXPECT_LT(after.fell, 50);
    player.host.stage.back();
    EXPECT_FALSE(player.host.stage.sees("better")) << "no word against the numbers";
    EXPECT_EQ(player.outlook(), better);
    player.save("scout_followed");

    // Leaving with a worse order keeps that order, since nobody corrects him. The best one is
    // remembered beyond the closing of the window, so he can still return to it.
    player.tapNamed("formation");
    player.rest();
    player.host.stage.drag(kLower, kFront);
    EXPECT_LT(player.outlook(), better);
    // The lambda returns a copy, so the order noted here stays as it was when the window closes.
    const auto ordered = [] { return gameWorld()->getModelFormation()->getDefaultFormation(); };
    const ModelFormation::Places worse = ordered();
    player.host.stage.back();
    player.rest();
    EXPECT_EQ(ordered(), worse) << "he may have his reasons";
    player.tapNamed("formation");
    player.rest();
    player.press("ArmyFormationView_BestSoFar"); // he has only tried it
    EXPECT_EQ(player.outlook(), better);
    player.save("scout_restored");
}

// What another formation would bring he finds out there himself: it wears a number once he has looked, and
// keeps his best. From here he can attack.
TEST(CampaignScout, LeavesTheOtherFormationsToHimAndLeadsIntoTheBattle) {
    // The same index picks the formation's line-up and the science that unlocks it.
    constexpr int kGooseLine = 1;
    constexpr Point kFront{554, 353}, kMiddle{442, 220}, kRear{338, 220};
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    player.server.edit([](Json::Value& document) {
        Json::Value& lord = *document["players"].begin();
        lord["science"]["scl"][ModelFormation::REFERENCE_SCIENCE_ID[kGooseLine]] = 10;
        lord["formation"]["fl"][kGooseLine][0] = kPhysician; // an old line-up, and a bad one
    });
    player.rest();
    player.open();
    player.tapNamed("formation");
    // Collects the numbers that are on the screen, from 0/10 to 10/10. As it is a set, two
    // formations with the same chances count as one.
    const auto told = [&] {
        std::set<int> all;
        for (int won = 0; won <= 10; ++won) {
            if (player.host.stage.sees(formatString("%d/10", won))) all.insert(won);
        }
        return all;
    };
    const int own = player.outlook();
    // Leaves time for a number to appear that shouldn't. Without the pause the check could pass
    // just because it came too early.
    player.pass(5);
    EXPECT_EQ(told(), std::set{own}) << "nobody has looked there for him";
    player.tapNamed("formation 1");
    const int plain = player.outlook();
    // The premise for the next words: he loses in both formations, and still reads which one
    // brings him nearer.
    ASSERT_LE(std::max(own, plain), 2);
    EXPECT_TRUE(player.reads("Better: ")) << "he would lose there, too, but he gets nearer";
    EXPECT_FALSE(player.host.stage.sees("Stays at home")) << "the old line-up is forgotten";
    // If both bring 1, the set holds a single 1, and so does what is told. The check works for
    // equal and for different numbers.
    EXPECT_EQ(told(), (std::set{own, plain}));
    player.save("scout_shapes");
    player.host.stage.drag(kFront, kRear);
    const int moved = player.outlook(), best = std::max(plain, moved);
    EXPECT_NE(moved, plain);
    // Whether the move helps is left open, so he is put on the worse side either way. From 1 to 3
    // he moves back and reads 1. From 2 to 0 he stays and reads 0. After that the way to his best
    // has something to restore.
    if (moved > plain) player.host.stage.drag(kRear, kFront);
    EXPECT_EQ(player.outlook(), std::min(plain, moved));
    player.press("ArmyFormationView_BestSoFar");
    // The best is sought among both formations, so his own may come back here, too.
    EXPECT_EQ(player.outlook(), std::max(own, best)) << "of all formations";
    player.tapNamed("formation 0");
    EXPECT_EQ(player.outlook(), own);
    EXPECT_EQ(told(), (std::set{own, best}));
    player.tapNamed("formation 1");
    EXPECT_EQ(player.outlook(), best) << "he finds there what it says";

    player.press("ArmyFormationView_UseThisFormation");
    player.rest();
    for (int tap = 0; tap < 2; ++tap) player.host.stage.tap(kMiddle); // one of them stays at home
    const int fewer = player.outlook();
    EXPECT_LT(fewer, best);
    EXPECT_EQ(told(), (std::set{own, best})) << "a worse try takes nothing away";
    player.press("ArmyFormationView_BestSoFar");
    EXPECT_EQ(player.outlook(), best);

    // An attack costs one of these. The count on the server is how the tests know that the battle
    // has really begun, or that it hasn't.
    const int orders = player.purse("jl");
    // The first formation is put in use again, so that the last check means something: the other
    // one can become the default only through the attack itself.
    player.tapNamed("formation 0");
    player.press("ArmyFormationView_UseThisFormation");
    player.rest();
    player.tapNamed("formation 1");
    EXPECT_TRUE(player.sees("ArmyFormationView_UseAndAttack"));
    player.attackFromHere();
    EXPECT_TRUE(player.patiently([&] { return player.purse("jl") == orders - 1; }));
    EXPECT_EQ(gameWorld()->getModelFormation()->getDefaultId(), kGooseLine) << "as he saw it";
}

// As the army's own window does, which doesn't ask once more.
TEST(CampaignScout, AsksBeforeAHopelessAttackFromTheFormation) {
    // One hero of level 1 stands alone, which makes the battle hopeless.
    Captain player({{kPhysician, 1}});
    player.teach(1);
    player.rest();
    const int orders = player.purse("jl");
    player.open();
    player.tapNamed("formation");
    ASSERT_LE(player.outlook(), 1);
    // This doesn't go through attackFromHere(), which would answer the question by itself. Here
    // the question is what matters: while it is open no attack may have been paid for.
    player.tapNamed("attack from here");
    player.rest();
    player.save("scout_hopeless");
    EXPECT_EQ(player.purse("jl"), orders);
    player.press("WarpathArmyView_Attack");
    EXPECT_TRUE(player.patiently([&] { return player.purse("jl") == orders - 1; }));
}

TEST(CampaignScout, ShowsWhoLacksMenAndCallsThemUp) {
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    // A hundred men are left in the camp for three heroes with five men each, so gaps must remain.
    player.server.edit([](Json::Value& document) { // enough for one of them
        (*document["players"].begin())["playerInfo"]["sn"] = 100;
    });
    player.rest();
    ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training");
    EXPECT_TRUE(player.reads("Men missing: ")) << "also where heroes grow to lead more";
    player.host.stage.back();
    player.open();
    player.tapNamed("formation");
    player.outlook();
    EXPECT_TRUE(player.reads("Men missing: "));
    // The five are the men that the constructor gave him, set against the most that he can lead.
    EXPECT_TRUE(player.host.stage.sees(formatString(
        "5/%d", gameWorld()->getModelGeneral()->findHero(kZhouCang)->getSoldierNumMaxByCaclulateAtts())));
    player.save("scout_gaps");

    // After a defeat no army's window lies behind it.
    ModelFormation* const formation = gameWorld()->getModelFormation();
    // Closing the windows ends the facing of these foes. Both values are therefore copied first
    // and handed back by face(), which leaves a formation window with foes but no army's window
    // under it.
    const ModelFormation::Battle battle = formation->getBattle();
    const ModelFormation::Line foes = formation->getFoes();
    for (int window = 0; window < 2; ++window) player.host.stage.back();
    formation->face(foes, battle);
    ActiveOption::openInForm("ArmyFormationView", "ArmyView_Lineup");
    player.outlook();
    player.tapNamed("call up");
    player.press("ConscriptionView_Recruit");
    player.rest();
    player.host.stage.back();
    // With the camp refilled the same window must count the gaps again. The number comes from the
    // model, so the text has to agree with it.
    EXPECT_TRUE(player.reads(text("ArmyFormationView_Gaps", formation->countMissingMen()))) << "a full camp";
    player.outlook();
    EXPECT_FALSE(player.host.stage.sees("100% of them")) << "all foes would still stand";
    player.save("scout_called_up");

    // What his move has changed stands beside them, and is as easily read.
    constexpr Point kFront{546, 220}, kLower{434, 87};
    player.host.stage.drag(kFront, kLower);
    player.outlook();
    // Whether this move helps is of no matter here. One of the two captions must be there,
    // whichever it is.
    const Node* change = player.host.stage.find("Better: ");
    if (!change) change = player.host.stage.find("Worse: ");
    ASSERT_TRUE(change);
    // Text is shrunk where room is short. Below this scale it would be harder to read than the
    // rest.
    EXPECT_GT(change->getScale(), 0.85f);
    player.save("scout_gaps_moved");
}

// How strong an elite is he finds out in battle; until then he has only what he reads and sees.
TEST(CampaignScout, IsCaughtByElites) {
    constexpr int kElite = 2005;
    // The constructor has noted a defeat against kArmy but not against this elite, so its strength
    // is still hidden from him.
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    player.open(kElite);
    EXPECT_TRUE(player.sees("FightOutlook_Veiled"));
    EXPECT_FALSE(player.reads(text("FightScout_Veiled"))) << "he has read so before";
    player.save("scout_veiled");
    player.tapNamed("formation");
    EXPECT_TRUE(player.sees("FightOutlook_Veiled"));
    EXPECT_TRUE(player.reads(gameWorld()->getModelWarpath()->getRivalRaw().getWords()));
    player.save("scout_veiled_formation");

    // Of both sides he reads the same: what they do, what they are good and bad at, and whom they strike.
    const auto tapTroop = [&](FormationTroop::Side side, int place) {
        // The tap lands a little above the spot where the troop stands, on the figure rather than
        // at its feet.
        player.tapAt(FormationTroop::placeOf(place, side) + Point{0, 20});
        player.pass(1);
    };
    for (const auto& [side, place] : {std::pair(FormationTroop::Own, 4), {FormationTroop::Foe, 4}}) {
        tapTroop(side, place);
        for (const char* const words : {" leads ", "gainst ", "Strikes "})
            EXPECT_TRUE(player.reads(words)) << words;
        player.save(formatString("scout_veiled_%d", int(side)));
    }
    // Two windows are open, the formation and the army under it.
    for (int window = 0; window < 2; ++window) player.host.stage.back();

    // An entry for the army under "gaps" is what marks it as tried. With that the veil goes and a
    // number appears.
    player.server.edit([](Json::Value& document) { // he has lost there
        (*document["players"].begin())["gaps"][std::to_string(kElite)] = 0;
    });
    player.open(kElite);
    EXPECT_GE(player.outlook(), 0);
    EXPECT_FALSE(player.host.stage.sees(text("FightOutlook_Veiled")));
}

// How a first battle against an ordinary army ends he only hears where he is far from winning it, and not
// just short of men. What he has heard he doesn't forget.
TEST(CampaignScout, LeavesAFirstBattleToHim) {
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    // The constructor wrote down a defeat so that he hears everything. It is cleared here, as this
    // test is about armies that he has not fought yet.
    player.server.edit([](Json::Value& document) { (*document["players"].begin())["gaps"].clear(); });
    constexpr int kMany = 50'000;
    // The order of the rows matters. In the second he is strong and hears nothing. In the third he
    // is far too weak, so he is told. The fourth repeats the second, but now he is told as well,
    // because he has heard it once.
    const struct {
        int level, men;
        bool isForetold;
    } meetings[] = {{1, 0, false}, {40, kMany, false}, {1, kMany, true}, {40, kMany, true}};
    for (const auto& [level, men, isForetold] : meetings) {
        SCOPED_TRACE(formatString("level %d, %d men", level, men));
        player.server.edit(
            [men = men](Json::Value& document) { (*document["players"].begin())["playerInfo"]["sn"] = men; });
        player.teach(level);
        player.rest();
        player.open();
        if (isForetold) {
            EXPECT_TRUE(player.sees("WarpathArmyView_Help")); // once it has been tried
            // At level 1 he must read 0, and at level 40 more than that. So the number is reckoned
            // for his present heroes and not kept from the last visit.
            EXPECT_EQ(player.outlook() > 0, level > 1);
        } else {
            player.pass(5);
            EXPECT_TRUE(player.sees("FightOutlook_Veiled"));
            // The word about the ranks comes just where he has no men in the camp: then his gaps,
            // not his heroes, are the reason.
            EXPECT_EQ(player.host.stage.sees(text("FightScout_Ranks")), !men) << "why";
            EXPECT_FALSE(player.host.stage.sees(text("FightScout_Unfought"))) << "he has read that before";
        }
        player.save(formatString("scout_riddle_%d_%d", level, int(isForetold)));
        player.host.stage.back();
        player.rest();
        // Only the second row gets past this, strong and with men. He then looks at a veiled army
        // too, where he is told that he hasn't fought it.
        if (isForetold || !men) continue;
        player.open(campaign::kFirstVeiled);
        EXPECT_TRUE(player.sees("FightScout_Unfought"));
        player.host.stage.back();
        player.rest();
    }
}

// Nobody need lose for advice. Where his heroes belong he still finds out by himself.
TEST(CampaignScout, HelpsBeforeTheBattle) {
    // Weak heroes, and advice without a battle. He follows the first step into the formation,
    // improves things himself, and finds on his return that the number has grown.
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    player.loseMost();
    const int orders = player.purse("jl");
    player.host.stage.back();
    player.rest();
    ActiveOption::openBattleView(); // his castle has heard of the army, too
    player.open();
    EXPECT_LE(player.outlook(), 3);
    EXPECT_TRUE(player.sees("WarpathArmyView_Help"));
    EXPECT_TRUE(player.sees("FightScout_NotSo"));
    player.save("scout_help");
    player.tapNamed("help");
    EXPECT_TRUE(player.reads("The best line-up, costs nothing: then "));
    player.save("scout_help_list");
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    // Reading the list must not give away the order. Nothing is stored as advised until he asks in
    // the formation.
    EXPECT_TRUE(formation->getAdvised().empty());
    player.tapNamed("next step");
    EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
    // The formation opened from the advice must know whom he is up against, as it does when he
    // comes from the army's window.
    EXPECT_TRUE(formation->hasFoes());
    player.host.stage.drag({338, 220}, {546, 220}); // who stands last changes places with who is in front
    player.teach(30);                               // and meanwhile they have learned a lot
    player.rest();
    player.host.stage.back();
    EXPECT_TRUE(player.reads("you win "));
    EXPECT_TRUE(player.host.stage.sees("of 10 battles against ")) << "and whom he attacks then";
    player.save("scout_help_done");
    // The whole way has cost nothing, so no battle can have been fought in passing.
    EXPECT_EQ(player.purse("jl"), orders);
}

// The button stands where it does when he comes from the army itself, and means the same army.
TEST(CampaignScout, AttacksFromTheFormationThatTheAdviceOpens) {
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    player.loseMost();
    int orders = player.purse("jl");
    // Used from two places, the army's help and the window after a defeat. It counts the orders
    // down and checks that the battle is against the same army, as the formation gets no army
    // named by the tap.
    const auto attack = [&] {
        player.tapNamed("next step");
        EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
        player.attackFromHere();
        --orders;
        EXPECT_TRUE(player.patiently([&] { return player.purse("jl") == orders; }));
        EXPECT_EQ(gameWorld()->getModelWarpath()->getRival(), kArmy);
    };
    player.open();
    player.outlook();
    EXPECT_TRUE(player.sees("FightScout_NotSo"));
    player.tapNamed("help");
    EXPECT_TRUE(player.reads("The best line-up, costs nothing: then "));
    attack();
    player.leaveBattle();
    EXPECT_TRUE(player.sees("WarpathStrongView_EnhanceStrength"));
    player.save("scout_advice_again");
    // The second attack starts from the defeat, not from the map. The way must work there as well,
    // and bring him to one advice again.
    attack();
    player.leaveBattle();
    EXPECT_TRUE(player.sees("WarpathStrongView_EnhanceStrength")) << "one advice, and no window of the first";
}

// His castle offers it, too. Nothing there calls him to a lost battle meanwhile, and a finger for the road
// points at what comes first.
TEST(CampaignScout, AttacksFromTheFormationThatHisTownOpens) {
    // The same attack, begun in the town. He leaves the map first, so the formation must learn its
    // foes from the step itself and not from a window that is still open.
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    player.loseMost();
    const int orders = player.purse("jl");
    player.host.stage.back();
    player.rest();
    ActiveOption::openCastleView();
    EXPECT_TRUE(player.sees("NextSteps_Order"));
    EXPECT_TRUE(attention::hasStep);
    // The finger is asked for the campaign, but must point at the first step. This is checked by
    // geometry: the centre of the finger's first child has to lie within the box of that step.
    ArrowGuideView* const finger = ArrowGuideView::create();
    player.host.scene()->addChild(finger, SceneOrder::Lessons);
    finger->show("campaign");
    player.save("scout_town");
    const Node* const step = ui::named("next step 0");
    ASSERT_TRUE(step);
    EXPECT_TRUE(step->getWorldBox().contains(finger->getChildren().front()->getWorldBox().centre()));
    player.tapNamed("next step 0");
    EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
    player.attackFromHere();
    EXPECT_TRUE(player.patiently([&] { return player.purse("jl") == orders - 1; }));
    EXPECT_EQ(gameWorld()->getModelWarpath()->getRival(), kArmy);
}

// Who asks is told why he loses, then whom to move, and then which way. Whoever follows that, and looks where
// it is best, soon stands well.
TEST(CampaignScout, HintsAtTheNextMove) {
    constexpr int kMostMoves = 4, kGood = 8;
    // The five places that he can use in this formation. They are numbered by threes: a place
    // divided by 3 gives 0 in front, 1 in the middle and 2 in the rear.
    const std::map<int, Point> places = {
        {1, {546, 220}}, {3, {450, 353}}, {4, {442, 220}}, {5, {434, 87}}, {7, {338, 220}}};
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    // With other formations the best advice might be to change the line-up, and then no hint to
    // move a hero would come.
    player.keepOneFormation();
    player.open();
    player.tapNamed("formation");
    int now = player.outlook();
    EXPECT_LT(now, 6);
    EXPECT_TRUE(player.sees("ArmyFormationView_Hint"));
    for (const char* const hint : {" belongs elsewhere", " should stand "})
        EXPECT_FALSE(player.host.stage.sees(hint)) << "the riddle is his own";
    // Each round asks for the hints, tries the places that they allow, and makes the best move. It
    // ends at eight victories of ten or after four moves.
    for (int move = 0; move < kMostMoves && now < kGood; ++move) {
        // The reason why he loses comes once, before the first move. Later rounds begin with whom
        // to move, so they press one time less.
        if (move == 0) {
            player.press("ArmyFormationView_Hint");
            EXPECT_TRUE(player.reads("One blow hits a whole row."));
            player.save("scout_hint_why");
        }
        EXPECT_TRUE(player.sees("ArmyFormationView_Hint")) << "from where he stands now";
        player.press("ArmyFormationView_Hint");
        EXPECT_TRUE(player.reads(" belongs elsewhere. But where?"));
        EXPECT_FALSE(player.host.stage.sees(text("ArmyFormationView_AsAdvised")));
        player.press("ArmyFormationView_Hint");
        // The sign of the way: -1 is forward, 1 is back, and 0 is another row at the same depth.
        int hero = -1, way = 0; // to the front, or back
        // The hint is known by its text alone, so each possible wording is built for each hero and
        // looked for. The first match sets the hero and the way. Some wordings also name a row,
        // but the search below doesn't use that and goes by depth.
        ASSERT_TRUE(player.patiently([&] {
            for (const int one : {kPhysician, kGongsunZan, kZhouCang}) {
                const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(one).getName();
                for (const auto& [key, steps] : {std::pair("FightHint_Front", -1), {"FightHint_Back", 1}})
                    if (player.host.stage.sees(text(key, name))) return hero = one, way = steps, true;
                for (const char* row : {"FightHint_Row0", "FightHint_Row1", "FightHint_Row2"})
                    for (const auto& [key, steps] : {std::pair("FightHint_FrontElsewhere", -1),
                                                     {"FightHint_Row", 0},
                                                     {"FightHint_BackElsewhere", 1}})
                        if (player.host.stage.sees(text(key, name, text(row))))
                            return hero = one, way = steps, true;
            }
            return false;
        }));
        player.save("scout_hint" + std::to_string(move));
        const auto& line = formation->getDefaultFormation();
        const int from = int(std::ranges::find(line, hero) - line.begin());
        // While best equals from, no better place has been found.
        int best = from;
        for (const auto& [to, point] : places) {
            // Compares depths by their sign. From place 7 with way -1, the places 4 and 1 qualify,
            // with -1 and -2 steps. From place 4 with way 0 it is 3 and 5.
            const int steps = to / 3 - from / 3;
            if (to == from || (steps > 0) - (steps < 0) != way) continue;
            // He tries the place without letting go. The finger returns to where it started before
            // it is lifted, so the order stays the same for the next try.
            player.host.stage.press(places.at(from));
            player.host.stage.move(point);
            const int chance = player.outlook();
            player.host.stage.move(places.at(from));
            player.host.stage.release(places.at(from));
            if (chance > now) now = chance, best = to;
        }
        // If no place in the direction of the hint is better than now, the hint was of no use and
        // the test stops.
        ASSERT_NE(best, from) << "it has helped";
        player.host.stage.drag(places.at(from), places.at(best));
        EXPECT_EQ(player.outlook(), now);
    }
    EXPECT_GE(now, kGood);
    EXPECT_FALSE(player.host.stage.sees(text("ArmyFormationView_AsAdvised"))) << "he has found it himself";
}

// He may well win, but the way to a better order shines, not the attack.
TEST(CampaignScout, AdvisesTheOrderBeforeTheAttack) {
    // He should win often, but not surely. Between these bounds there is still something for a
    // better order to gain.
    constexpr int kMayWin = 60, kSure = 75; // of a hundred
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    int won = 0;
    for (int level = 10; level <= 60 && won < kMayWin; ++level) won = player.teach(level);
    // Guards the premise. One more level might have carried him past the band, and then the scout
    // would rightly say something else.
    ASSERT_LT(won, kSure);
    player.rest();
    player.open();
    EXPECT_TRUE(player.sees("FightScout_MuchBetter"));
    EXPECT_TRUE(player.sees("WarpathArmyView_Riddle"));
    player.save("scout_order_first");
}

// Who wins anyhow reads that fewer men could fall, and can ask how.
TEST(CampaignScout, HintsWhereOnlyMenAreSaved) {
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    const auto sees = [&](const char* words) { return player.host.stage.sees(text(words)); };
    // Raises the level from 40 in steps of 8 until the scout says that just men can be saved.
    // Where that happens depends on the tables, so it is searched for and not written down.
    for (int level = 40; !sees("FightScout_Better") && level <= 80; level += 8) { // of his heroes
        if (level > 40) player.host.stage.back();
        player.server.edit([=](Json::Value& document) {
            for (Json::Value& hero : (*document["players"].begin())["general"]["agl"]) hero["glv"] = level;
        });
        player.rest();
        player.open();
        // One of the three verdicts must have appeared before the loop asks again. Otherwise it
        // would climb to the next level because the scout hasn't spoken yet.
        EXPECT_TRUE(player.patiently([&] {
            return sees("FightScout_Better") || sees("FightScout_MuchBetter") || sees("FightScout_NotSo");
        })) << level;
    }
    ASSERT_TRUE(sees("FightScout_Better"));
    player.save("scout_sure");
    player.tapNamed("formation");
    const int before = player.outlook();
    player.askForAll();
    player.save("scout_sure_hint");
    player.press("ArmyFormationView_AsAdvised");
    // Equal is enough here. The advice saves men, and the number of victories may already be as
    // high as it gets.
    EXPECT_GE(player.outlook(), before);
    EXPECT_FALSE(sees("ArmyFormationView_Hint"));
}

// Who wins anyhow may want more stars, or fewer fallen.
TEST(CampaignScout, HelpsToAGreaterVictory) {
    // He wins most battles, so the help is about how well he wins and not about whether he does.
    constexpr int kOften = 85; // of a hundred
    Captain player({{kZhouCang, 1}, {kGongsunZan, 4}, {kPhysician, 7}});
    for (const char* means : {"jg", "sl"}) player.own("playerInfo", means, 100'000);
    int level = 16;
    while (player.teach(level) < kOften) ++level;
    player.rest();
    player.open();
    // 85 of a hundred may be read as 7 of ten, given the luck in both numbers.
    EXPECT_GE(player.outlook(), 7);
    EXPECT_TRUE(player.sees("WarpathArmyView_Help"));
    EXPECT_FALSE(player.host.stage.sees(text("WarpathArmyView_NotYet"))) << "it isn't needed";
    player.tapNamed("help");
    EXPECT_TRUE(player.reads(": then "));
    player.save("scout_more_stars");
}

// Also where he only looks at a formation, and again as soon as he has come back.
TEST(CampaignScout, HintsInEveryFormation) {
    constexpr int kGooseLine = 1;
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    player.server.edit([](Json::Value& document) {
        Json::Value& sciences = (*document["players"].begin())["science"]["scl"];
        sciences[ModelFormation::REFERENCE_SCIENCE_ID[kGooseLine]] = 10;
    });
    player.rest();
    player.open();
    player.tapNamed("formation");
    const int own = player.outlook();
    // He goes to and fro twice, so both formations are seen anew after a look at the other. The
    // hint must come back each time.
    for (const char* formation : {"formation 0", "formation 1", "formation 0", "formation 1"}) {
        player.tapNamed(formation);
        player.outlook();
        EXPECT_TRUE(player.sees("ArmyFormationView_Hint")) << formation;
    }
    player.save("scout_hint_elsewhere");
    // These words compare his own last move with the order before it.
    const auto readsOfChange = [&] {
        return player.host.stage.sees("Better: ") || player.host.stage.sees("Worse: ");
    };
    EXPECT_TRUE(readsOfChange());
    player.askForAll();
    EXPECT_FALSE(readsOfChange()) << "it isn't what the advice would bring";
    player.press("ArmyFormationView_AsAdvised");
    // The advice was asked for in a formation that he was just looking at. Taking it must beat his
    // own order and put the advised formation in use.
    EXPECT_GT(player.outlook(), own);
    EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
}

// Nobody has to lose a battle for more than that: after the last hint he may have the order itself, also
// after a look elsewhere. Fast taps on hints don't take it.
TEST(CampaignScout, TellsWhoeverAsksAgain) {
    // He starts from an order of his own making, looks at a hero, and asks until the order itself
    // is offered.
    constexpr Point kFront{546, 220}, kMiddle{442, 220}, kRear{338, 220};
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    const auto isAdvised = [&] { return player.host.stage.sees(text("ArmyFormationView_AsAdvised")); };
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    player.open();
    player.tapNamed("formation");
    player.host.stage.drag(kMiddle, kRear);
    const int before = player.outlook();
    player.host.stage.tap(kFront); // whom he looks at is forgotten
    player.askForAll();
    // A copy of the order before he leaves. The offer must survive the closing of the window, and
    // coming back must not carry it out unasked.
    const ModelFormation::Places places = formation->getDefaultFormation();
    player.host.stage.back();
    player.tapNamed("formation");
    EXPECT_TRUE(player.patiently(isAdvised));
    EXPECT_EQ(formation->getDefaultFormation(), places);
    player.save("scout_helped");
    player.press("ArmyFormationView_AsAdvised");
    const int advised = player.outlook();
    EXPECT_GT(advised, before);
    // What was promised is held against a hundred battles, within the same bounds as in the first
    // test.
    EXPECT_NEAR(10 * advised, player.victories(), 13);
    EXPECT_FALSE(isAdvised());
    player.host.stage.drag(kFront, kMiddle);
    // The swap may turn out no worse, and then there is nothing to restore. If it is worse, the
    // way back must lead to the advised order.
    if (player.outlook() < advised) {
        player.press("ArmyFormationView_BestSoFar");
        EXPECT_EQ(player.outlook(), advised);
    }
    // The praise is for whoever solves it alone, even if he stands as well as he can.
    EXPECT_FALSE(player.host.stage.sees(text("ArmyFormationView_Solved"))) << "he had help";
}

// He thinks for himself: who stands there, who falls, and to whom.
TEST(CampaignScout, ShowsTheLineThatHeWillMeet) {
    constexpr Point kMiddle{442, 220}, kUpper{450, 353}, kTheirFront{670, 220}, kBetweenThem{731, 290},
        kGrass{600, 30};
    Captain player({{kGongsunZan, 1}, {kPhysician, 4}});
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    player.open();
    player.tapNamed("formation"); // he knows before the server has answered
    player.rest();
    practice::World world({.seed = 4});
    // Builds the line that he should see straight from the tables: the place is the key, with the
    // hero and his men as the value. It must equal what the client shows.
    ModelFormation::Line line;
    const Json::Value foe = Captain::foeIn(world);
    for (const Json::Value& troop : foe["trd"])
        line[troop["fid"].asUInt()] = {troop["gid"].asInt(), troop["scn"].asInt()};
    EXPECT_EQ(formation->getFoes(), line);
    const Captain::Course course = player.fight(kPhysician);
    // The battles must bear out the words that follow: he falls first in more than half of them,
    // and more than half of his lost men fall to the spearmen.
    EXPECT_GT(course.fellFirst, 50);
    EXPECT_GT(course.to.at("Spearmen"), course.lost / 2);
    EXPECT_TRUE(player.reads("Hua Tuo falls first, mostly to their spearmen."));
    player.save("scout_line");
    player.host.stage.drag(kMiddle, kUpper);
    // Place 3 is the upper wing. The order in the model must have changed before the words about
    // the move are read.
    EXPECT_TRUE(player.patiently([&] { return formation->getDefaultFormation()[3] == kPhysician; }));
    EXPECT_TRUE(player.reads("Now Hua Tuo holds out longer"));
    player.save("scout_line_moved");
    // Three spots that are none of his places: on a foe, between the foes, and on bare ground.
    // Dropping him there must leave him where he stood.
    for (const Point beside : {kTheirFront, kBetweenThem, kGrass}) {
        player.host.stage.drag(kUpper, beside);
        player.rest();
        EXPECT_EQ(formation->getDefaultFormation()[3], kPhysician) << "nobody sends him home";
    }
    player.tapAt(kTheirFront);
    EXPECT_TRUE(player.reads("They pierce a whole row"));
    EXPECT_TRUE(player.reads("Strikes Gongsun Zan most.")) << "who stands before him";
    player.save("scout_line_one");
    player.host.stage.back();
    player.host.stage.back();
    player.rest();
    // With both windows closed the foes are forgotten. Otherwise the formation opened from
    // elsewhere would still reckon against this army.
    EXPECT_FALSE(formation->isFacing()) << "elsewhere he arranges them against nobody";
}

// Nobody reads that all is well while heroes sit at home.
TEST(CampaignScout, NamesEmptyPlacesFirst) {
    Captain player({{kGongsunZan, 1}, {kPhysician, 3}, {kZhouCang, 4}});
    // Saves the tests below from finding the lord in the document each time.
    const auto change = [&](const std::function<void(Json::Value&)>& act) {
        player.server.edit([&](Json::Value& document) { act(*document["players"].begin()); });
    };
    // Place 4 is Zhou Cang's. He still belongs to the lord but stands nowhere, so one hero is
    // missing from the line.
    change([](Json::Value& lord) { lord["formation"]["fl"][0][4] = -1; });
    player.open();
    EXPECT_TRUE(player.reads(text("WarpathArmyView_Missing", 1)));
    EXPECT_TRUE(player.sees("FightScout_Heroes"));
    player.save("scout_missing");
    player.host.stage.back();
    change([](Json::Value& lord) { // two places, and enough merit for the next one
        for (const int science : ModelFormation::REFERENCE_SCIENCE_ID) lord["science"]["scl"][science] = 0;
        lord["science"]["scl"][1] = 1;
        lord["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 12})"));
        lord["playerInfo"]["jg"] = 1000;
    });
    player.rest();
    player.open();
    EXPECT_TRUE(player.reads(text("WarpathArmyView_PlaceToStudy", "Diamond", 2)));
    player.save("scout_places");
    player.host.stage.back();
    // Sums up the men that the heroes in the line can lead, skipping empty places, which hold -1.
    // With just that many in the camp the scout has no reason to speak of men instead of places.
    int64_t men = 0;
    for (const int hero : gameWorld()->getModelFormation()->getDefaultFormation()) {
        if (hero >= 0)
            men += gameWorld()->getModelGeneral()->getActiveHero(hero).getSoldierNumMaxByCaclulateAtts();
    }
    change([=](Json::Value& lord) { // Plum Blossom's third place is dearer than that of another formation
        constexpr int kPlumBlossom = 6;
        lord["playerInfo"]["sn"] = Json::Int64(men); // and nobody waits at home any more
        lord["science"]["scl"][ModelFormation::REFERENCE_SCIENCE_ID[kPlumBlossom]] = 1;
        lord["formation"]["df"] = kPlumBlossom;
        Json::Value& places = lord["formation"]["fl"][kPlumBlossom];
        // Gongsun Zan and the physician are written out by their ids here, on the first and the
        // last of nine places.
        places = json::parse("[14, -1, -1, -1, -1, -1, -1, -1, 26]");
    });
    player.rest();
    player.open();
    // The formation in use has changed, but the words stay the same: the scout names the place
    // that costs less, though it belongs to another formation.
    EXPECT_TRUE(player.reads(text("WarpathArmyView_PlaceToStudy", "Diamond", 2)));
    player.save("scout_place_to_study");
    player.tapNamed("call men");
    EXPECT_TRUE(player.sees("ArmyScienceView_RequiredMilitaryMedals")) << "a tap leads to what he has read";
    player.host.stage.back();
    player.host.stage.back();
    // Back to the first formation with its few places, while another one is fully studied. Now the
    // scout should point to that one instead of asking him to pay again.
    change([](Json::Value& lord) { lord["formation"]["df"] = 0; });
    change([](Json::Value& lord) { lord["science"]["scl"][ModelFormation::REFERENCE_SCIENCE_ID[1]] = 10; });
    player.rest();
    player.open();
    EXPECT_TRUE(player.reads(" has places for 5.")) << "he has paid for them already";
    player.save("scout_other_places");
}

// Whoever follows the advice to train sees at once what that has brought.
TEST(CampaignScout, ReckonsAnewWhenHeComesBack) {
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    player.open();
    const int before = player.outlook();
    EXPECT_LT(before, 8);
    // The training opens above the army's window, which stays where it is. The heroes learn
    // meanwhile, and the number under it is out of date when he returns.
    ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training");
    player.rest();
    player.server.edit([](Json::Value& document) {
        for (Json::Value& hero : (*document["players"].begin())["general"]["agl"]) {
            hero["glv"] = 60;
            hero["aa"] = json::parse("[300, 300, 300, -1, -1, -1]");
        }
    });
    player.rest();
    player.host.stage.back();
    // outlook() waits for an exact number, so the old one must have been dropped and reckoned
    // again for this to grow.
    EXPECT_GT(player.outlook(), before);
    player.save("scout_learned");
}

TEST(CampaignScout, HasRoomForTheLargestArmies) {
    constexpr int kCrowd = 17028;
    // Five heroes fill the places of the formation, against an army that fills its own.
    Captain player({{1, 1}, {9, 3}, {11, 4}, {kPhysician, 5}, {kGongsunZan, 7}});
    player.server.edit([](Json::Value& document) {
        Json::Value& player = *document["players"].begin();
        player["castle"]["bl"][0]["lv"] = 150;
        player["equip"]["el"] = Json::arrayValue; // or he would read of that
        for (const int science : ModelFormation::REFERENCE_SCIENCE_ID) player["science"]["scl"][science] = 10;
    });
    // The lord's level follows that of his first building. The client must know it before the army
    // is opened.
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelPlayerInfo()->getLevel() == 150; }));
    player.open(kCrowd);
    EXPECT_TRUE(player.sees("FightScout_FarTooStrong"));
    EXPECT_EQ(player.outlook(), 0);
    player.save("scout_crowd");
    player.tapNamed("formation");
    player.rest();
    // All nine places of the foes are taken, the most that a line can hold.
    EXPECT_EQ(
        std::ranges::count_if(gameWorld()->getModelFormation()->getFoes(), &ModelFormation::Foe::isThere), 9);
    player.save("scout_crowd_formation");
}

// After a defeat he reads what went wrong, and that he could stand better. How is told only to whoever asks.
TEST(CampaignScout, AgreesWithTheAdviceAfterADefeat) {
    constexpr int kSeldom = 15, kHighest = 24;
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    // Unlike the member of the same name this changes one hero, by his index in the list, and
    // fights no battles.
    const auto teach = [&](int hero, int level) {
        player.server.edit([=](Json::Value& document) {
            (*document["players"].begin())["general"]["agl"][hero]["glv"] = level;
        });
    };
    for (int hero = 0; hero < 3; ++hero) teach(hero, kHighest);
    // Lowers the three in turn, so that his strength falls in small steps and he ends just below
    // the bound. With i = 4 it is hero 1, who goes to level 24 - 1 - 1 = 22.
    for (int i = 0; i < 3 * kHighest && player.victories() > kSeldom; ++i)
        teach(i % 3, kHighest - 1 - i / 3); // one of them a level less, then the next
    const int before = player.victories();
    player.open();
    player.rest();
    player.tapNamed("attack");
    if (player.host.stage.sees("Attack all the same?")) player.press("WarpathArmyView_Attack");
    player.leaveBattle();
    EXPECT_TRUE(player.sees("WarpathStrongView_EnhanceStrength"));
    player.save("scout_advice");
    // Finds the promised number by trying the sentence with 0 to 10. If none fits it ends at 11,
    // and the comparison further down fails.
    int promised = 0;
    while (promised <= 10 && !player.host.stage.sees(formatString("With this you win %d of 10", promised)))
        ++promised;
    EXPECT_TRUE(player.host.stage.sees("could stand better") || player.host.stage.sees("would do better"));
    // Two ways of giving the order away. After the defeat he may read that there is a better one,
    // but neither of these.
    const auto isTold = [&] {
        return player.host.stage.sees(" stand so: ") || player.host.stage.sees("change places");
    };
    EXPECT_FALSE(isTold());
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    gameWorld()->getModelFormation()->faceVictors(); // as the way from the advice does
    // Kept as a copy, because opening the army's window from the map sets the foes anew.
    const ModelFormation::Line victors = formation->getFoes();
    player.host.stage.back();
    player.open();
    player.tapNamed("formation");
    EXPECT_EQ(formation->getFoes(), victors) << "the same men on both ways";
    player.outlook();
    EXPECT_FALSE(player.host.stage.sees(text("ArmyFormationView_AsAdvised")));
    player.askForAll();
    player.press("ArmyFormationView_AsAdvised");
    player.rest();
    // The number of the advice and that of the formation may differ by one. The hundred battles
    // then have to show a clear gain as well.
    EXPECT_NEAR(player.outlook(), promised, 1);
    EXPECT_FALSE(player.host.stage.sees(text("ArmyFormationView_Solved"))) << "others have";
    EXPECT_GT(player.victories(), before + 10);
}

// The window of an army lies open while he arranges his heroes against somebody else.
TEST(CampaignScout, LeavesTheFormationOfAnotherBattleAlone) {
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}});
    player.open();
    player.outlook();
    ModelFormation* const formation = gameWorld()->getModelFormation();
    // A line with a single foe, unlike that of the open army, so that an overwritten line would
    // show.
    ModelFormation::Line others;
    others[4] = {kZhouCang, 300};
    formation->face(others, nullptr);
    player.own("playerInfo", "sn", 40'000); // then it asks anew how he would fare
    player.rest();
    player.outlook();
    // The window behind has reckoned again by now. Its answer must not have replaced the foes that
    // were set for somebody else.
    EXPECT_EQ(formation->getFoes(), others);
}

// Who changes places with whom, and then with whom: nobody could follow that.
TEST(CampaignScout, ReadsWhereAllStandInsteadOfAChainOfChanges) {
    Captain player({{kPhysician, 1}, {kGongsunZan, 4}, {kZhouCang, 7}});
    const Advice first = {Remedy::Places, "first"}, gear = {Remedy::Gear, "gear"},
                 second = {Remedy::Places, "second"};
    // Compared with the line-up at the start, Zhou Cang and the physician have moved while Gongsun
    // Zan still stands on place 4. That is why the sentence below leaves him out.
    const std::vector<int> places = {-1, kZhouCang, -1, kPhysician, kGongsunZan, -1, -1, -1, -1};
    EXPECT_EQ(withPlacesAtOnce({first, gear}, places)[0].words, "first") << "that is plain";
    // Two changes of places are merged into one sentence that names where they stand in the end.
    // The advice on gear stays and comes before it.
    const std::vector<Advice> plan = withPlacesAtOnce({first, gear, second}, places);
    ASSERT_EQ(plan.size(), 2u);
    EXPECT_EQ(plan[0].words, "gear");
    EXPECT_EQ(plan[1].words, "Let them stand so: Zhou Cang in front, Hua Tuo on the upper wing.");
    const std::vector<int> present = gameWorld()->getModelFormation()->getDefaultFormation();
    // If the places at the end are those of now, the changes cancel out. Both are dropped and just
    // the gear is left.
    EXPECT_EQ(withPlacesAtOnce({first, gear, second}, present).size(), 1u) << "there and back";
}

TEST(CampaignScout, CountsWhoIsThereNow) {
    Captain player({{kGongsunZan, 1}});
    // A quarter of that army has fallen already, so 75 of a hundred are still there.
    player.server.edit([](Json::Value& document) { (*document["players"].begin())["gaps"]["2001"] = 25; });
    practice::World world({.seed = 4});
    const Json::Value foe = Captain::foeIn(world);
    int men = 0;
    // Rounded down for each troop and not for the sum: two troops of 150 leave 112 each, 224
    // together, where the sum would give 225.
    for (const Json::Value& troop : foe["trd"]) men += troop["scn"].asInt() * 75 / 100;
    player.open();
    EXPECT_TRUE(player.reads(formatString("%'d men", men)));
}

// Who has learned nothing pays for the victory: the scout names him.
TEST(CampaignScout, NamesWhomToTrain) {
    Captain player({{kPhysician, 5}, {kGongsunZan, 3}, {kZhouCang, 7}});
    player.server.edit([](Json::Value& document) {
        // One hero stays at level 1 among two of level 24. They win for him, so the scout has to
        // speak of his losses and not of a defeat.
        for (Json::Value& hero : (*document["players"].begin())["general"]["agl"])
            hero["glv"] = hero["rid"] == kGongsunZan ? 1 : 24;
    });
    player.open();
    EXPECT_GT(player.outlook(), 7);
    EXPECT_TRUE(player.reads("Most men of Gongsun Zan fall there"));
    player.save("scout_train");
    player.host.stage.back();
    // With no place to train in, the advice would lead nowhere.
    player.own("train", "pn", 0); // no place for him
    player.rest();
    player.open();
    EXPECT_GT(player.outlook(), 7);
    // Gives the words time to appear before the test relies on their absence.
    player.rest();
    EXPECT_FALSE(player.host.stage.sees("Training helps")) << "he could do nothing there";
}
