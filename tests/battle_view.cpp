// What the player sees of a battle, and what he can do with it.
#include "Classes/battle/FightAnimations.h"
#include "Classes/battle/FightCurtain.h"
#include "Classes/battle/FightEffects.h"
#include "Classes/battle/FightEye.h"
#include "Classes/battle/FightMgr.h"
#include "Classes/battle/FightResult.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSoldierRaw.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/FamilySigns.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Words.h"
#include "engine/system/files.h"
#include "engine/system/settings.h"
#include "practice/battles.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/battlefield.h"
#include "tests/models.h"
#include "tests/players/player.h"
#include "tests/strip.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

namespace {

// A battle fills the whole screen, and some phones are much wider, or stand upright.
constexpr Size kFields[] = {kShapes[0], kShapes[1], kShapes[2], {2400, 1080}, {720, 1280}};
// Three against one, which is soon over. Without arguments reportOf gives nine against nine, and
// that takes far longer.
const Armies kQuick = {.attackers = {1, 10, 13}, .defenders = {24}};

// Names a picture by the width alone, such as "_2400". Shapes that are tested together therefore
// need different widths.
std::string shapeName(Size shape) {
    return "_" + std::to_string(int(shape.width));
}

// Hears what a battle tells other screens when it is left.
class Campaign : public Object {
public:
    // Listens to four local messages and to the hook for the end of a battle. It must be made
    // before the battle is left, or it misses what it is there for.
    bool init() {
        for (const auto id : {LocalMessage::BattleLeft, LocalMessage::AdviseAfterBattle,
                              LocalMessage::RewardAfterBattle, LocalMessage::BattleLost})
            notify_.addObserver(id, this, &Campaign::hear);
        hooks::FightView::ended.observe({this, &Campaign::end});
        return true;
    }
    // All that has been heard, in the order of its coming, with a blank after each entry. One
    // comparison thus checks what was told, how often and in which order. A test that goes on to
    // another battle empties it first.
    std::string heard;

private:
    void hear(SFActionEvent* event) { heard += std::to_string(int(event->getSourceMsgId())) + " "; }
    void end() { heard += "end "; }
    ViewNotify notify_;
};

// Goes through the tree in depth, a child before its own children, and so keeps the order in which
// the troops were added. The pointers own nothing: they hold only as long as the battle does, and
// tests ask again where troops may have changed.
std::vector<FightTroopSprites*> troopsBelow(const Node* node) {
    std::vector<FightTroopSprites*> troops;
    for (const Ref<Node>& child : node->getChildren()) {
        if (auto* const one = dynamic_cast<FightTroopSprites*>(child.get())) troops.push_back(one);
        const auto more = troopsBelow(child);
        troops.insert(troops.end(), more.begin(), more.end());
    }
    return troops;
}

// Of the captain of a troop who strikes or is struck.
bool hasMovedFace(const Node* node) {
    // A moving face is known by the name of its texture. Nodes that are no sprites, or have no
    // texture yet, count as still, and the search goes on among their children.
    const auto* const sprite = dynamic_cast<const Sprite*>(node);
    return (sprite && sprite->getTexture() &&
            sprite->getTexture()->getName().find("_moves") != std::string::npos) ||
           std::ranges::any_of(node->getChildren(), hasMovedFace);
}

// Counts the node itself as well, so a leaf gives 1. Tests compare two counts to learn how many
// nodes an action has added.
int countNodes(const Node* node) {
    int count = 1;
    for (const Ref<Node>& child : node->getChildren()) count += countNodes(child);
    return count;
}

} // namespace

TEST(BattleView, IsWatchedToItsEndReplayedAndLeft) {
    for (Size shape : kShapes) {
        Battlefield field(shape);
        Ref<Campaign> campaign = make<Campaign>();
        Json::Value report = reportOf(kQuick);
        // Numbers that the result has to show again: the 45 with a plus. The booty is looked at
        // later by tapping on it.
        report["jg"] = 45;
        report["di"] = 12;
        field.open(report);
        Strip entrance(field.stage, {0, 0, shape.width, shape.height}, 3);
        for (int i = 0; i < 6; ++i) entrance.add(0.45f);
        entrance.save("battle_entrance" + shapeName(shape));

        const auto isOver = [&] { return field.stage.sees("Replay"); };
        const auto watch = [&] {
            // Frames of a twentieth of a second, 1200 of them at most, which is one minute. The
            // loop ends as soon as a replay is offered.
            for (int i = 0; i < 1200 && !isOver(); ++i) {
                field.stage.frame(0.05f);
                // Once, some five seconds after the start, the back key is tried. The battle must
                // answer with a word and go on.
                if (i != 100) continue;
                field.stage.back(); // not while they fight
                EXPECT_TRUE(field.stage.sees(text("FightView_Stay")));
            }
        };
        watch();
        Strip result(field.stage, {0, 0, shape.width, shape.height}, 3);
        for (int i = 0; i < 6; ++i) result.add(0.5f);
        result.save("battle_result" + shapeName(shape));
        EXPECT_TRUE(field.stage.sees("+45"));
        EXPECT_TRUE(field.stage.sees("-" + report["dl"].asString()));

        EXPECT_TRUE(field.stage.tap("Replay"));
        field.stage.step(0.5f);
        // The result must have gone, or the second watching would end before its first frame.
        EXPECT_FALSE(isOver());
        watch();
        EXPECT_TRUE(isOver());
        field.stage.step(1);
        field.stage.tap(Point{555, 290} + adapterGetLeftBottomOffset()); // the booty
        field.stage.step(0.2f);
        EXPECT_TRUE(field.stage.sees("Bronze Tally"));
        // A tap far from the booty closes what was opened by the tap on it.
        field.stage.tap(Point{10, 10});
        field.stage.step(0.5f);
        // Neither the end, nor the replay, nor the booty tells the other screens anything. They
        // hear of the battle when he leaves it.
        EXPECT_EQ(campaign->heard, "");
        field.stage.back();
        field.stage.step(0.1f);
        EXPECT_FALSE(field.battle());
        // The end comes first and the messages follow in this order. Listeners may rely on it, so
        // a change of the order fails here.
        EXPECT_EQ(campaign->heard, "end -1000 -998 -948 ");
    }
}

TEST(BattleView, ReadsTheSignOfAStatusOnce) {
    const Host host;
    // Hands out the bare pointer: the same address twice means that the animation was kept and not
    // read again.
    const auto sign = [] { return AnimationStatusMgr::shared()->getAnimationStatus(0).animation.get(); };
    // Two null pointers would be equal as well, so there has to be an animation at all.
    EXPECT_TRUE(sign());
    EXPECT_EQ(sign(), sign());
}

TEST(BattleView, IsSkippedAtAnyMoment) {
    Battlefield field;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    Ref<Campaign> campaign = make<Campaign>();
    for (float moment : {1.7f, 2.2f, 3.0f, 3.6f, 5.0f, 9.0f}) { // from when he sees the field
        // All battles are opened on one field, so each pass also shows that the one before has
        // been left properly.
        field.open(reportOf({.attackers = {1, 10}}));
        field.stage.step(moment);
        EXPECT_TRUE(field.stage.tap("Skip")) << moment;
        field.stage.step(moment < 3 ? 2 : 1);                             // until they would have begun
        // The log is emptied while it is compared. The defeat is told as soon as he skips; what
        // leaving adds is dropped at the end of the pass.
        EXPECT_EQ(std::exchange(campaign->heard, ""), "-997 ") << moment; // it is lost
        // A troop would stand here. If it still took the tap, its box with the morale would open
        // behind the result.
        field.stage.tap(Point{370, 370});
        EXPECT_FALSE(field.stage.sees(text("FightView_Morale"))) << "troops behind the result";
        EXPECT_TRUE(field.stage.tap("Back")) << moment;
        field.stage.step(0.1f);
        EXPECT_FALSE(field.battle()) << moment;
        campaign->heard.clear();
    }
}

// He knows where the button will be.
TEST(BattleView, IsSkippedFromBehindTheCurtain) {
    for (const float moment : {0.3f, 0.7f, 1.2f}) {
        Battlefield field;
        field.open(reportOf());
        // At these moments the button is not yet to be seen, and the tap goes to the place where
        // it will appear. It has to be remembered: three seconds later the result is there.
        field.stage.step(moment);
        field.stage.tap(Point{480, 30});
        field.stage.step(3);
        EXPECT_TRUE(field.stage.sees("Replay")) << moment;
    }
}

TEST(BattleView, DrawsNothingOfTheScreenBelow) {
    Battlefield field;
    field.enter(reportOf(kQuick), true);
    const auto count = [&] {
        // A frame of no length draws everything and moves nothing, so two counts differ only by
        // what is drawn.
        field.stage.frame(0);
        return canvas().getCount().quads;
    };
    const int alone = count();
    // The layer goes into the scene under the battle. If that scene were still drawn, the count
    // would rise by at least the quad of this layer.
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(ColourLayer::create({255, 0, 0}));
    EXPECT_EQ(count(), alone);
}

// Lancers ride through their foes. Whoever is called again on his way home must not lose it.
TEST(BattleView, ComesHomeFromEveryCharge) {
    constexpr int kLancer = 11, kAxeman = 10, kShield = 13, kHorseArcher = 14;
    Battlefield field;
    field.enter(reportOf({.attackers = {kLancer, kAxeman, kShield, kHorseArcher}, .defenders = {24}}), true);
    IFightView* const view = field.view();
    for (const FightTroopSprites* const one : troopsBelow(field.battle())) {
        // A tag holds the army, counted from one, in its hundreds and the place in the rest: 207
        // is army 1, place 7.
        const int army = one->getTag() / 100 - 1, grid = one->getTag() % 100;
        const int place = one->getZOrder();
        for (int i = 0; i < 3; ++i) {
            // Called every 0.45 seconds, so the second and the third call reach him while he is
            // still on his way.
            view->playTroopActionWithJump(army, grid, 1 - army, 4, 0, IFightView::kNormal, 0, {});
            field.stage.step(0.45f);
            // Only the first call is checked here, to show that he leaves his place at all. Later
            // he may be anywhere.
            EXPECT_TRUE(i || one->getPosition() != Point{}) << grid;
        }
        field.stage.step(1);
        // Home is the origin of his parent. A way back that was reckoned from the middle of a
        // charge would leave him beside it.
        EXPECT_EQ(one->getPosition(), Point{}) << grid;
        // The order of drawing is changed for a charge, too. If it were not restored, he would
        // stand before troops that belong in front of him.
        EXPECT_EQ(one->getZOrder(), place) << grid;
    }
}

TEST(BattleView, KeepsTracesOfTheFallenUntilItIsReplayed) {
    Battlefield field;
    field.enter(reportOf(kQuick));
    const auto countTraces = [&] {
        // The traces have a node of their own, a sister of the troops, which is found by its tag.
        // It is there from the beginning, though empty.
        const Node* const ground = troopsBelow(field.battle()).front()->getParent();
        return ground->getChildByTag(FightTroopSprites::kTraces)->getChildren().size();
    };
    EXPECT_EQ(countTraces(), 0);
    for (int i = 0; i < 3600 && !field.stage.sees("Replay"); ++i) field.stage.frame();
    EXPECT_GT(countTraces(), 0);
    field.stage.tap("Replay");
    field.stage.step(0.1f);
    // The same field is used again for the replay, so the traces have to be removed; nothing else
    // would take them away.
    EXPECT_EQ(countTraces(), 0);
}

// Whoever is told that it has failed sees nobody burn there.
TEST(BattleView, BurnsTheGroundOnlyWhereItHasWorked) {
    constexpr int kFireSetter = 8, kReached = 3; // a line
    Battlefield field;
    field.enter(reportOf({.attackers = {kFireSetter}}), true);
    IFightView* const view = field.view();
    const auto troops = troopsBelow(field.battle());
    int place = 0;
    for (const FightTroopSprites* const one : troops) {
        // The attackers' tags lie between 100 and 200. There is one attacker, and the rest of his
        // tag is the place from which he acts.
        if (one->getTag() < 200) place = one->getTag() - 100;
    }
    const Node* const ground = troops.front()->getParent();
    const auto countMarks = [&] {
        return ground->getChildByTag(FightTroopSprites::kTraces)->getChildren().size();
    };
    view->playTroopActionWithJump(0, place, 1, 1, 0, IFightView::kStratagem, 0, {});
    // The marks are there at once, before it is known whether the stratagem works.
    EXPECT_EQ(countMarks(), kReached);
    view->playTroopActionResult(IFightView::kFailure, 1, 1, {});
    field.stage.step(1);
    // The failure is told for one place. Its mark has gone after a second, while the two beside it
    // stay.
    EXPECT_EQ(countMarks(), kReached - 1);
    field.stage.save("battle_fire");
}

// However many there are: all of them are in the picture, and few are seen from nearer.
TEST(BattleView, FillsThePictureWithWhoIsThere) {
    for (const Size shape : kFields) {
        // The scale from the first pass, with few troops, kept for the comparison in the second.
        // The order of the two passes matters.
        float few = 0;
        for (const bool isFull : {false, true}) {
            Battlefield field(shape);
            field.enter(reportOf(isFull ? Armies{} : kQuick), true);
            field.stage.step(2);
            const auto troops = troopsBelow(field.battle());
            ASSERT_EQ(troops.size(), isFull ? 18 : 4);
            const Rect screen(director().getVisibleOrigin(), director().getVisibleSize());
            for (const FightTroopSprites* const one : troops) {
                // The place is given in the coordinates of the troop's parent, which is scaled and
                // moved. Two opposite corners are taken to the screen; if it contains both, it
                // contains all of the box.
                const Rect place = one->getPlace();
                const Point low = one->getParent()->toWorld(place.origin),
                            high = one->getParent()->toWorld(place.origin +
                                                             Point{place.size.width, place.size.height});
                EXPECT_TRUE(screen.contains(low) && screen.contains(high));
            }
            const float size = troops.front()->getParent()->getScale();
            // With few troops the scale has to stay below 2 / 1.1, or about 1.8. With all of them
            // it must be so much smaller that the earlier one is more than 1.1 times as large.
            EXPECT_GT(isFull ? few : 2, 1.1f * size);
            few = size;
        }
    }
}

// Nor that of a commander, who is taller than all others.
TEST(BattleView, NobodysNameLiesOverAnothers) {
    for (const std::string lord : {"Zhang Liao", "Dian Wei", "Xiahou Yuan"}) {
        Battlefield field;
        // The player is the attacking lord himself, so his own army has a commander whose name
        // needs room, too.
        gameWorld()->getModelPlayerInfo()->load(json::parse(formatString(R"({"nn": "%s"})", lord)));
        Json::Value report = reportOf({.defenders = {24, 11, 2, 30, 60, 15, 5, 17, 22}});
        report["aad"]["nam"] = lord;
        report["dad"]["nam"] = "Lu Bu";
        field.enter(report, true);
        field.stage.step(1);
        const std::vector<Rect> words = ui::wordsIn(field.battle()->getField()->getGround());
        EXPECT_EQ(words.size(), 18 + 10) << "flags and names";
        for (size_t i = 0; i < words.size(); ++i) {
            // Each pair is compared once: 28 words make 28 * 27 / 2 = 378 pairs.
            for (size_t other = 0; other < i; ++other)
                EXPECT_FALSE(words[i].meets(words[other])) << lord << ": " << i << " and " << other;
        }
        field.stage.save("battle_names");
    }
}

// Who defends his walls stands there already. All others are there before the first blow falls.
TEST(BattleView, BeginsAsTheLandWantsIt) {
    // The number of a land, and how many of the 18 troops stand ready in the first moment. The
    // nine of land 12 are one whole army.
    constexpr struct {
        int land;
        int there; // at once
    } kBeginnings[] = {{0, 0}, {1, 0}, {14, 0}, {12, 9}};
    for (const auto& [land, there] : kBeginnings) {
        Battlefield field;
        Json::Value report = reportOf();
        report["bid"] = land;
        field.open(report);
        const auto countReady = [&] { // they have raised their flags
            return std::ranges::count_if(troopsBelow(field.battle()), [](const FightTroopSprites* one) {
                // A flag is a child drawn at order 1, and it is visible only when it has been
                // raised. A troop without one is still on its way.
                return std::ranges::any_of(one->getChildren(), [](const Ref<Node>& part) {
                    return part->getZOrder() == 1 && part->isVisible();
                });
            });
        };
        // Stops at the first frame in which there are troops. A later look would count some who
        // have just arrived. The battle is asked for first, as there is none while it is still
        // being opened.
        for (int i = 0; i < 600 && !(field.battle() && !troopsBelow(field.battle()).empty()); ++i)
            field.stage.frame();
        ASSERT_TRUE(field.battle());
        EXPECT_EQ(countReady(), there) << land;
        Strip beginning(field.stage, {0, 0, 960, 640}, 4);
        // Eight pictures, 0.12 seconds apart: within about one second all 18 must have raised
        // their flags.
        for (int i = 0; i < 8; ++i) beginning.add(0.12f);
        EXPECT_EQ(countReady(), 18) << land;
        beginning.save("battle_beginning_" + std::to_string(land));
    }
}

TEST(BattleView, EndsWithTheVictorsCheerUnlessItIsSkipped) {
    for (const bool isSkipped : {false, true}) {
        Battlefield field;
        field.enter(reportOf(kQuick));
        const auto isBeaten = [&] {
            // Tags from 200 on belong to the defenders. They are beaten when none of them is
            // visible any more.
            return std::ranges::none_of(troopsBelow(field.battle()), [](const FightTroopSprites* one) {
                return one->getTag() >= 200 && one->isVisible();
            });
        };
        for (int i = 0; i < 3600 && !isBeaten(); ++i) field.stage.frame();
        ASSERT_TRUE(isBeaten());
        // The last of them has just vanished. The result must not cover the field at this moment
        // already.
        EXPECT_FALSE(field.stage.sees("Replay"));
        if (isSkipped) {
            field.stage.tap("Skip");
            field.stage.step(0.9f); // the result unrolls
            EXPECT_TRUE(field.stage.sees("Replay"));
            // Who skips gets the result without the cheer, so the checks below are not for him.
            continue;
        }
        Strip end(field.stage, {0, 0, 960, 640}, 3);
        for (int i = 0; i < 9; ++i) {
            // The first picture is taken at once and eight more follow, which makes 1.6 seconds
            // without a result. One second later it has to be there.
            end.add(i ? 0.2f : 0);
            EXPECT_FALSE(field.stage.sees("Replay")) << i;
        }
        end.save("battle_end");
        field.stage.step(1);
        EXPECT_TRUE(field.stage.sees("Replay"));
    }
}

// A physician who comes to somebody in good health has not failed.
TEST(BattleView, SaysNothingWhereNobodyNeedsHelp) {
    constexpr int kPhysician = 26;
    for (const int missing : {0, 10}) {
        Battlefield field;
        Json::Value report = reportOf({.attackers = {1, kPhysician}, .defenders = {24}});
        Json::Value& heroes = report["aad"]["trd"];
        // The patient gets his full number of men less those who are missing. With 0 there is
        // nothing to heal.
        heroes[0]["scn"] = heroes[0]["smn"].asInt() - missing;
        // The places are read from the report, where reportOf has put the heroes, and are not
        // assumed.
        const int patient = heroes[0]["fid"].asInt(), physician = heroes[1]["fid"].asInt();
        field.enter(report, true);
        IFightView* const view = field.view();
        view->playTroopActionWithJump(0, physician, 1, 0, 0, IFightView::kStratagem, 0, {});
        const int before = countNodes(field.battle());
        view->playTroopActionResult(IFightView::kFailure, 0, patient, {});
        // The same failure is told in both passes. It adds one node, the word above the patient,
        // only where men were missing.
        EXPECT_EQ(countNodes(field.battle()) - before, missing ? 1 : 0);
    }
}

TEST(BattleView, SaysOnceWhatHappensToNeighbours) {
    Battlefield field;
    field.enter(reportOf(), true);
    const Node* const ground = troopsBelow(field.battle()).front()->getParent();
    const auto countWords = [&] {
        return std::ranges::count_if(ground->getChildren(), [](const Ref<Node>& child) {
            // Words lie on the ground among many other nodes. They are told from them by their
            // order of drawing, by being sprites and by being shown.
            return child->getZOrder() == FightOrder::Words && dynamic_cast<const Sprite*>(child.get()) &&
                   child->isShown();
        });
    };
    for (const int place : {1, 4, 7}) // a row, from the front on
        field.view()->playTroopActionResult(IFightView::kFailure, 1, place, {});
    // Three troops, one behind the other, suffer the same thing at once. Two words remain, since
    // all three would cover each other.
    EXPECT_EQ(countWords(), 2);
    field.stage.save("battle_no_effect");
}

// Nine against nine strike some two hundred blows.
TEST(BattleView, EndsWhileOneStillLikesToWatch) {
    Battlefield field;
    field.enter(reportOf());
    Strip strip(field.stage, {0, 0, 960, 640}, 4);
    int frames = 0;
    for (; frames < 60 * 60 && !field.stage.sees("Replay"); ++frames) {
        field.stage.frame();
        // One picture after every 120 frames, the first of them after frame number 119.
        if (frames % 120 == 119) strip.add();
    }
    // Of the 3600 frames for which the loop has patience, 2820 are allowed. A battle that never
    // ends fails here as well.
    EXPECT_LT(frames, 47 * 60);
    strip.save("battle_crowded");
}

TEST(BattleView, IsHastenedWhileAFingerStaysThere) {
    settings().remove("BATTLE_HINTS"); // earlier battles count, too
    // Watches a whole battle and returns its length in frames. The hint is expected in the held
    // battle alone: that one comes first after the hints were reset, and it teaches him, so the
    // second battle must not show it.
    const auto watch = [](bool isHeld) {
        Battlefield field;
        field.enter(reportOf());
        EXPECT_EQ(field.stage.sees(text("FightView_Hasten")), isHeld) << "until he knows it";
        if (isHeld) field.look("battle_hint");
        // The finger goes down and is not lifted before the battle is over.
        if (isHeld) field.stage.press({480, 120});
        int frames = 0;
        for (; frames < 60 * 60 && !field.stage.sees("Replay"); ++frames) field.stage.frame();
        return frames;
    };
    // Kept in a variable so that this battle surely comes first. In one expression with the other,
    // the order would be left to the compiler.
    const int held = watch(true);
    // Holding has to save a good deal: if the held battle takes 1000 frames, the other must take
    // more than 1400.
    EXPECT_LT(1.4f * float(held), float(watch(false)));
}

TEST(BattleView, TellsOthersThanTheAttackerWhoHasWon) {
    for (const std::string lord : {"Zhang Liao", "Gan Ning", "Xu Huang"}) { // attacks, defends, looks on
        Battlefield field;
        gameWorld()->getModelPlayerInfo()->load(json::parse("{\"nn\": \"" + lord + "\"}"));
        const Ref<Campaign> campaign = make<Campaign>();
        ModelFormation* const formation = gameWorld()->getModelFormation();
        // An empty duel is enough. It only stands for an earlier defeat that watching this battle
        // must not wipe out.
        formation->remember({}, std::make_shared<const FightDuel>()); // who has beaten him before
        field.enter(reportOf({.attackers = {1, 10}}));
        field.stage.tap("Skip");
        field.stage.step(4);
        EXPECT_EQ(field.stage.sees("Gan Ning has defeated Zhang Liao!"), lord != "Zhang Liao") << lord;
        // The player who attacks hears of his defeat. For the defender and the onlooker nothing
        // may be told, or they would be treated as beaten.
        EXPECT_EQ(campaign->heard, lord == "Zhang Liao" ? "-997 " : "") << "whose defeat it is";
        formation->faceVictors();
        // He can still face somebody, so what was remembered above has survived the battle.
        EXPECT_TRUE(formation->isFacing()) << "an old battle takes nobody away";
        formation->turnAway();
        field.stage.save("battle_told_to_" + lord.substr(0, lord.find(' ')));
    }
}

TEST(BattleView, AnOldVictoryLeavesHimTheAdviceAgainstWhoeverHasBeatenHim) {
    Battlefield field;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    ModelFormation* const formation = gameWorld()->getModelFormation();
    const auto victor = std::make_shared<const FightDuel>();
    formation->remember({}, victor);
    // The duel and the advice are both in place before he looks at the victory.
    formation->advise({1}, "Lu Meng");
    field.enter(reportOf(kQuick));
    field.stage.tap("Skip");
    field.stage.step(4);
    EXPECT_TRUE(field.stage.sees("Replay"));
    // Two shared pointers are equal when they point to the same object: it has to be the very duel
    // that was remembered, not one like it.
    EXPECT_EQ(formation->getLost(), victor);
    EXPECT_EQ(formation->getAdvisedAgainst(), "Lu Meng");
}

TEST(BattleView, AFamousFoesFallIsTheHeadline) {
    const struct {
        int army;
        const char* name;
        bool isFamous;
    } kCases[] = {{1020, "Zhang Jiao", true}, {1001, "Rabble of Zhuo", false}};
    for (const auto& [army, name, isFamous] : kCases) {
        Battlefield field;
        gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
        // Both cases fight the same quick battle and win it. They differ in the rival's number and
        // in his name.
        gameWorld()->getModelWarpath()->setRival(army);
        Json::Value report = reportOf(kQuick);
        report["dad"]["nam"] = name;
        field.enter(report);
        field.stage.tap("Skip");
        field.stage.step(2);
        EXPECT_TRUE(field.stage.sees("Replay"));
        EXPECT_EQ(field.stage.sees(text("FightView_IsBeaten", name)), isFamous) << name;
    }
}

TEST(BattleView, SaysWhyNobodyHasWon) {
    constexpr int kPhysician = 26;
    Battlefield field;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    // A physician on each side: neither can bring the other down, so the battle runs until its
    // rounds are used up.
    field.enter(reportOf({.attackers = {kPhysician}, .defenders = {kPhysician}}));
    field.stage.tap("Skip");
    field.stage.step(4);
    EXPECT_TRUE(field.stage.sees("After 30 rounds nobody has won."));
    field.stage.save("battle_drawn");
}

// Also of a battle that he has not watched to its end.
TEST(BattleView, TellsWhoDidWhat) {
    constexpr int kPhysician = 26;
    Battlefield field;
    const Json::Value report = reportOf({.attackers = {1, 10, 13, kPhysician}, .defenders = {24, 11}});
    GameFight fight;
    // The same report is fought to its end without a screen. What comes out is the measure for
    // what the player reads after he has skipped.
    ASSERT_TRUE(fight.loadData(json::write(report)));
    const FightDuel end = fight.getEnd();
    std::array<int64_t, 2> killed = {}, fallen = {};
    const FightTroop* most = nullptr;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    field.enter(report);
    field.stage.tap("Skip");
    field.stage.step(4);
    for (const size_t army : {0, 1}) {
        for (const FightTroop& troop : end.armies[army].troops) {
            // A place without a troop has a negative id and is passed over.
            if (troop.fid < 0) continue;
            // The round in which a troop fell is negative as long as it lives, so the two must say
            // the same of everyone.
            EXPECT_EQ(troop.isAlive(), troop.fellIn < 0);
            // A physician is praised for those whom he has healed, all others for those whom they
            // have felled.
            EXPECT_TRUE(field.stage.sees(troop.gid == kPhysician ? text("FightView_Healed", troop.healed)
                                                                 : text("FightView_Kills", troop.felled)));
            killed[army] += troop.felled;
            fallen[army] += troop.fallen;
            // Only his own army is searched. The comparison is strict, so of two with equal losses
            // the first one stays.
            if (!army && (!most || troop.fallen > most->fallen)) most = &troop;
        }
    }
    EXPECT_GT(killed[0], 0);
    // What one side has felled must be what the other has lost, so the two sums are compared
    // crosswise.
    EXPECT_EQ(killed, (std::array{fallen[1], fallen[0]})) << "nobody there changes sides";
    // Without a troop the pointer below would be null. Somebody of his army must also be left, as
    // the line about the heaviest loss is expected for an army that has survived.
    ASSERT_TRUE(most && !end.armies[0].isDieAll());
    const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(most->gid).getName();
    EXPECT_TRUE(field.stage.sees(text("FightView_LostMost", name)));
    field.stage.save("battle_deeds");
}

TEST(BattleView, TellsWhoDidWhatAmongMany) {
    Battlefield field;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    field.enter(reportOf({.attackers = {1, 10, 13, 26}, .defenders = {24, 11, 2, 3, 4, 5}}));
    field.stage.tap("Skip");
    field.stage.step(4);
    EXPECT_TRUE(field.stage.sees("Kills ")) << "in the same words as among few";
    field.stage.save("battle_deeds_of_many");
}

TEST(BattleView, GivesWayToTheNextOne) {
    Battlefield field;
    const Json::Value first = reportOf(kQuick);
    Json::Value second = first;
    second["dad"]["nam"] = "Lu Meng";
    field.enter(first);
    // A weak pointer does not keep the old view alive. It becomes null when the view is gone,
    // which is how the test learns that nothing else holds it.
    Weak<FightView> old = field.battle();
    field.open(second);
    field.stage.step(0.2f);
    FightMgr::shared()->play("t1"); // not while the curtain moves
    // Both ways to open a battle are tried at the wrong moment, by id and with a whole report.
    // Neither may push aside the one that is coming.
    FightMgr::shared()->fightReportWithContent(json::write(first));
    field.stage.step(3);
    EXPECT_FALSE(old);
    EXPECT_FALSE(FightCurtain::get());
    // The second battle has won: this name stands in its report alone.
    EXPECT_TRUE(field.stage.sees("Lu Meng Lv. 20"));

    FightMgr::shared()->fightReportWithContent(json::write(first));
    field.stage.step(1.2f);
    EXPECT_TRUE(FightCurtain::get());
    // The battle goes while the curtain is still moving. The curtain has to finish without it and
    // must not stay on the screen.
    field.battle()->leave(); // from behind the curtain
    field.stage.step(5);
    EXPECT_FALSE(FightCurtain::get());
}

TEST(BattleView, IsNotOpenedByWhatIsNoReport) {
    // The pattern names the pictures for the two numbers that the strange report uses below: land
    // 999 and portrait 99999.
    Stage::missing = "@(bg_999|general_99999).webp";
    const Json::Value report = reportOf(kQuick);
    // Three copies, each damaged in its own way. The first two lack something without which there
    // is no battle; the third has all its parts, but odd values in them.
    Json::Value noArmy = report, noNumbers = report, strange = report;
    noArmy.removeMember("dad");
    noNumbers["rs"] = Json::arrayValue;
    strange["bid"] = 999;
    strange["aad"]["hid"] = 99999;
    strange["dad"]["hid"] = 100000;
    strange["aad"]["nam"] = std::string(60, 'W');
    strange["aad"]["trd"][0]["gid"] = 98765;
    // The full number of men is zero, so a share that is reckoned from it would divide by zero.
    strange["aad"]["trd"][0]["smn"] = 0;
    const struct {
        std::string text;
        bool isBattle;
    } cases[] = {
        {"", false},
        {"<h1>Not Found</h1>", false},
        {json::write(noArmy), false},
        {json::write(noNumbers), false},
        {json::write(strange), true},
    };
    for (const auto& one : cases) {
        Battlefield field;
        FightMgr::shared()->fightReportWithContent(one.text);
        field.stage.step(0.2f);
        // The notice has to come at once, and for the strange report it must not come at all.
        EXPECT_EQ(field.stage.sees(text("FightMgr_NullTips")), !one.isBattle) << one.text;
        field.stage.step(6);
        // Six seconds later the curtain has had its time, so a battle that was going to open is
        // there now.
        EXPECT_EQ(field.battle() != nullptr, one.isBattle) << one.text;
        if (one.isBattle) field.look("battle_strange");
    }
}

// As the campaign will do it: attack, and watch what the server reports.
TEST(BattleView, ComesFromTheServer) {
    Player player;
    player.start();
    player.play("Zhao");
    FightMgr::shared()->play("t999");
    // The server knows no such battle. The player reads that, and no curtain is drawn over his
    // screen for nothing.
    EXPECT_TRUE(player.sees("FightMgr_NullTips"));
    EXPECT_FALSE(FightCurtain::get());

    // The attack goes through the real request, and the battle opens from the server's answer
    // without any call to show it.
    SFGameSimulator::shared()->sendActionRequest(messages.attackArmy, 0, 1001, false, true);
    EXPECT_TRUE(player.reads("Zhao Lv. 1"));
    player.pass(3);
    player.press("FightView_Result");
    EXPECT_TRUE(player.sees("FightView_Btn_Replay"));
    player.press("FightView_Btn_Back");
    player.pass(0.5f);
    EXPECT_FALSE(player.host.stage.sees("Zhao Lv. 1"));

    player.server.push(messages.battleReport,
                       json::parse(R"([7, "t1", 100])")); // a silver mine shows the result itself
    EXPECT_TRUE(player.reads("Zhao Lv. 1"));
    player.pass(3);
    player.press("FightView_Result");
    player.pass(1);
    // Here the result button closes the battle at once. The view has no result of its own, so
    // there must be no replay, either.
    EXPECT_FALSE(player.host.stage.sees("Zhao Lv. 1"));
    EXPECT_FALSE(player.host.stage.sees(text("FightView_Btn_Replay")));
}

TEST(BattleView, ShowsTheSpoilsOfARaid) {
    Battlefield field;
    Json::Value report = reportOf(kQuick);
    report["ww"] = 12;
    // The sum is written with a comma between the thousands: 34000 is read as +34,000.
    report["sl"] = 34000;
    field.enter(report);
    field.stage.tap("Skip");
    field.stage.step(4);
    EXPECT_TRUE(field.stage.sees("+12"));
    EXPECT_TRUE(field.stage.sees("+34,000"));
    EXPECT_TRUE(field.stage.sees("Advice: ")) << "what helps him next time";
    field.stage.save("battle_spoils");
}

TEST(BattleView, NamesWhatIsTheVictorsSinceThen) {
    const struct {
        int kind;
        // The field of the report that holds the number, and the sentence that names the prize.
        // For the lords there is no such sentence, which is why it may be null.
        const char *key, *tells;
        std::string words;
    } kCases[] = {
        {FightDuel::Farm, "fy", "FightView_FarmIsYours", text("ResourceInfoView_AvailableForFood", "24,000")},
        {FightDuel::Mine, "fy", "FightView_MineIsYours",
         text("ResourceInfoView_AvailableForSilver", "24,000")},
        {FightDuel::Lords, "rk", nullptr, text("FightView_NewRank", 24000)},
    };
    for (const auto& [kind, key, tells, words] : kCases) {
        Battlefield field;
        gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
        Json::Value report = reportOf(kQuick);
        report["tp"] = kind;
        report[key] = 24000;
        field.enter(report);
        field.stage.tap("Skip");
        field.stage.step(4);
        EXPECT_TRUE(field.stage.sees(words)) << words;
        // Where there is no sentence, the first half is true and text is not called with a null
        // pointer.
        EXPECT_TRUE(!tells || field.stage.sees(text(tells)));
        field.stage.save(formatString("battle_prize_%d", kind));
    }
}

TEST(BattleView, TellsTheAttackerWhatItChangesAtHome) {
    constexpr int kZhangJiao = 49, kPhysician = 26, kLevy = 2400;
    // The change of loyalty, who the player is, and which words he should read. Null means that
    // none of this news is for him: he was not the attacker.
    const struct {
        int change;
        const char *name, *words;
    } kCases[] = {{-113, "Zhang Liao", "FightView_LoyaltyFalls"},
                  {96, "Zhang Liao", "FightView_LoyaltyRises"},
                  {96, "Gan Ning", nullptr}}; // has watched it
    for (const auto& [change, name, words] : kCases) {
        Battlefield field;
        gameWorld()->getModelPlayerInfo()->load(json::parse("{\"nn\": \"" + std::string(name) + "\"}"));
        ModelGeneral* const roster = gameWorld()->getModelGeneral();
        // His roster already holds hero 26. The report below offers him and hero 49, and only the
        // one whom he lacks may wait for him.
        roster->load(json::parse(R"({"agl": [{"rid": 26}]})"));
        Json::Value report = reportOf(kQuick);
        report["jg"] = 45;
        report["lo"] = 72;
        report["les"] = kLevy;
        report["lec"] = change;
        report["rec"].append(kZhangJiao);
        report["rec"].append(kPhysician);
        field.enter(report);
        field.stage.tap("Skip");
        field.stage.step(4);
        // A recruit waits if there is a node with his name and his price can be read. Either of
        // them alone would not be enough.
        const auto waits = [&](int hero) {
            const ModelHeroRaw& row = roster->getHeroRaw(hero);
            return ui::named(formatString("new recruit %d", hero)) &&
                   field.stage.sees(text("FightView_RecruitPrice", row.getRecruitCost()));
        };
        EXPECT_EQ(waits(kZhangJiao), words != nullptr);
        EXPECT_FALSE(waits(kPhysician)) << "he has recruited him since";
        // The report writes a fall as -113, and he reads it as 113. Each pass checks both
        // sentences, so the wrong one may not appear beside the right one.
        EXPECT_EQ(field.stage.sees(text("FightView_LoyaltyFalls", 72, 113, 8)), words && change < 0);
        EXPECT_EQ(field.stage.sees(text("FightView_LoyaltyRises", 72, 96)), words && change > 0);
        field.stage.save(std::string("battle_news_") + (words ? words : "watched"));
    }
}

// Whoever is raided reads how many have fallen, and that few of them are dead.
TEST(BattleView, SaysWhoWasOnlyWounded) {
    const struct {
        const char *deaths, *name;
        // The second number belongs to the defender, who is the player here. If 0.3 of the fallen
        // are dead, 7 in ten were only wounded; with 0 all of them come back.
        std::string words;
    } kCases[] = {{"[1, 0.3]", "raided", text("FightView_OnlyWounded", 7)},
                  {"[0, 0]", "duel", text("FightView_AllBack")}};
    for (const auto& [deaths, name, words] : kCases) {
        Battlefield field;
        gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Gan Ning"})"));
        Json::Value report = reportOf(kQuick);
        report["tp"] = 1;
        report["deaths"] = json::parse(deaths);
        field.enter(report);
        field.stage.tap("Skip");
        field.stage.step(4);
        EXPECT_TRUE(field.stage.sees(words)) << words;
        field.stage.save(std::string("battle_losses_") + name);
    }
}

// A new lord's first battle, and his tenth with two friends: as long as a story, not as a blink.
TEST(BattleView, IsWorthWatchingFromTheFirstOneOn) {
    // The seed and the number given to the fight are fixed, so the battles and their lengths are
    // the same in each run.
    practice::World world({.seed = 7});
    const Json::Value& road = world.table("wm_0")["armyDatas"];
    // Positions on the road, counted from zero: its first army and its tenth.
    for (const Json::ArrayIndex army : {0, 9}) {
        std::vector<int> heroes = {2};
        // For the tenth battle two friends join the first hero, and the lord below is of level 8
        // instead of 1.
        if (army) heroes.insert(heroes.end(), {15, 11});
        Json::Value report = practice::fight(world, practice::armyOf(world, "Zhao", army ? 8 : 1, heroes),
                                             practice::armyOnTheWay(world, road[army]), false, 7919)
                                 .report;
        report["tp"] = 0;
        Battlefield field;
        field.enter(report);
        Strip strip(field.stage, {0, 0, 960, 640}, 4);
        int frames = 0;
        for (; frames < 60 * 60 && !field.stage.sees("Replay"); ++frames) {
            field.stage.frame();
            // A picture in the middle of every 60 frames.
            if (frames % 60 == 30) strip.add();
        }
        // Both ends are checked: more than 420 frames and fewer than 1800.
        EXPECT_GT(frames, 7 * 60) << army;
        EXPECT_LT(frames, 30 * 60) << army;
        strip.save(army ? "battle_tenth" : "battle_first");
    }
}

// The same heroes on both sides: whose they are is seen by what their men wear.
TEST(BattleView, TellsBothSidesApart) {
    Battlefield field;
    field.enter(reportOf({.attackers = {1, 10, 13}, .defenders = {1, 10, 13}}), true);
    const Image screen = field.stage.picture();
    const auto count = [&](int from, int to, int colour, int other) {
        int found = 0;
        for (int y = 200; y < 560; ++y) {
            for (int x = from; x < to; ++x) {
                const uint8_t* const pixel = screen.at(x, y);
                // The wanted channel must exceed green and the opposite colour by more than 70.
                // For red, (200, 100, 60) counts, as 200 > 170; (200, 140, 60) does not, as 200 <
                // 210.
                found += pixel[colour] > std::max(pixel[1], pixel[other]) + 70; // more than a face
            }
        }
        return found;
    };
    constexpr int kRed = 0, kBlue = 2;
    // Each half is searched for both colours. It holds 240 by 360 = 86,400 pixels, so 1600 are
    // less than two in a hundred: the colour has to be plain, but not everywhere. The other side's
    // colour may reach 500 for what strays across the middle.
    EXPECT_GT(count(240, 480, kBlue, kRed), 1600);
    EXPECT_LT(count(480, 720, kBlue, kRed), 500);
    EXPECT_GT(count(480, 720, kRed, kBlue), 1600);
    EXPECT_LT(count(240, 480, kRed, kBlue), 500);
    field.stage.save("battle_sides");
}

// Two lords with one face are told apart by a hero's; who has none stays without.
TEST(BattleView, ShowsOnlyLeadersWhoHaveAPortrait) {
    for (const int face : {73, 100000}) {
        Battlefield field;
        Json::Value report = reportOf(kQuick);
        // Both leaders get the same face, first one that has a portrait and then one that has
        // none.
        for (const char* const army : {"aad", "dad"}) report[army]["hid"] = face;
        field.enter(report, true);
        for (const char* const leader : {"Zhang Liao Lv. ", "Gan Ning Lv. "})
            EXPECT_EQ(field.stage.sees(leader), face < 100000) << leader << face;
    }
}

// Each captain's flag bears the sign of his family, not a letter.
TEST(BattleView, KnowsTheFamilyOfEveryCaptain) {
    const Battlefield field;
    int captains = 0;
    for (int id = 1; id < 400; ++id) {
        const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(id);
        // The numbers have gaps. For a missing one the row that comes back bears another id, and
        // it is passed over.
        if (hero.getId() != id) continue;
        ++captains;
        // A single letter has size 1. A family that is not known would fall back to something so
        // short and fail with the hero's name.
        EXPECT_GT(familySign(hero.getName()).size(), 1) << hero.getName();
    }
    // If no hero were found, the loop would check nothing and the test would pass. This prevents
    // it.
    EXPECT_GT(captains, 60);
    // Both names begin alike in Latin letters, but the families are different ones. The first word
    // alone is therefore not enough to find the sign.
    EXPECT_NE(familySign("Lu Su"), familySign("Lu Bu"));
}

// Nine heroes are more than a column holds: a picture of the last one makes a difference.
TEST(BattleView, ListsAllWhoHaveFought) {
    // A set keeps equal columns once. If the ninth hero were not drawn, both battles would give
    // the same bytes and one entry.
    std::set<std::vector<uint8_t>> columns;
    for (int last : {17, 41}) {
        Battlefield field;
        field.enter(reportOf({.attackers = {1, 10, 13, 36, 23, 27, 20, 33, last}}));
        field.stage.tap("Skip");
        field.stage.step(6);
        const Image screen = field.stage.picture();
        std::vector<uint8_t> column;
        // The two pointers mark a stretch of one row of the picture, from x = 70 up to but without
        // 180. 500 such rows make the column.
        for (int y = 60; y < 560; ++y) column.insert(column.end(), screen.at(70, y), screen.at(180, y));
        columns.insert(column);
        field.stage.save("battle_all_heroes");
    }
    EXPECT_EQ(columns.size(), 2);
}

// Who is parried is hurt where he stands: before his foe, not on the lawn from which he came.
TEST(BattleView, MeetsTheCommander) {
    for (const std::string leader : {"Lu Bu", "Gan Ning"}) {
        Battlefield field;
        Json::Value report = reportOf({.attackers = {1, 10, 43}, .defenders = {24, 60, 48}});
        report["dad"]["nam"] = leader;
        field.open(report);
        // What is told of hero 60, who fights in both passes. It may be read only where the leader
        // bears his name.
        const std::string& fame = gameWorld()->getModelGeneral()->getHeroRaw(60).getDescription();
        bool isWelcomed = false;
        Strip entrance(field.stage, {0, 0, 960, 640}, 4);
        for (int i = 0; i < 16; ++i) {
            entrance.add(0.2f);
            // Looked for after each of 16 pictures, 3.2 seconds in all. It is enough if it was
            // there once, since it goes again by itself.
            isWelcomed |= field.stage.sees(fame);
        }
        entrance.save("battle_commander_" + leader.substr(0, 2));
        EXPECT_EQ(isWelcomed, leader == "Lu Bu") << "only who leads the army himself";
        field.stage.step(2);
        EXPECT_FALSE(field.stage.sees(fame));
    }
}

TEST(BattleView, ShowsALossWhereItIsSuffered) {
    Battlefield field;
    Json::Value report = reportOf({.attackers = {1}, .defenders = {24}});
    report["dad"]["blr"] = 1;
    field.enter(report);
    // Finds the first words with a minus, which is how a loss is written, or null while nobody has
    // lost anything.
    const auto loss = [&] { return field.stage.find("-"); };
    Strip parry(field.stage, {0, 130, 960, 440}, 4);
    for (int i = 0; i < 600 && !loss(); ++i) field.stage.frame();
    ASSERT_TRUE(loss());
    // Attackers at home stand to the left of 450. A loss to the right of it is shown where the two
    // have met.
    EXPECT_GT(loss()->toWorld({}).x, 450);
    for (int i = 0; i < 12; ++i) parry.add(0.05f);
    parry.save("battle_parry");
}

// Nor does it stay behind on the lawn when he leaps at a foe.
TEST(BattleView, WhatHappensToSomebodyGoesAlongWithHim) {
    Battlefield field;
    field.enter(reportOf({.attackers = {1}, .defenders = {24}}), true);
    IFightView* const view = field.view();
    // The place on the screen, not the one in the parent, which would hide whether the words
    // travel with the troop.
    const auto place = [&] { return field.stage.find("+12")->toWorld({}).x; };
    view->playTextGoUp(false, "12", 0, 1, false);
    field.stage.step(0.05f);
    // He has not moved yet, so his words are above his own place on the left.
    EXPECT_LT(place(), 450);
    view->playTroopActionWithJump(0, 1, 1, 1, 0, IFightView::kNormal, 0, {});
    field.stage.step(0.3f);
    // He has leapt to his foe on the right while the words were still rising, and they have to be
    // there, too.
    EXPECT_GT(place(), 450);
}

TEST(BattleView, ABlowIsSeenInACaptainsFace) {
    Battlefield field;
    field.enter(reportOf({.attackers = {1}, .defenders = {24}}), true);
    // The defender was added after the attacker, so he is the last one of the list.
    const Node* const troop = troopsBelow(field.battle()).back();
    EXPECT_FALSE(hasMovedFace(troop));
    field.view()->playTroopBehitted(1, 1, {});
    field.stage.step(0.3f);
    EXPECT_TRUE(hasMovedFace(troop));
    // Altogether 0.8 seconds after the blow the captain must look as before, or his face would
    // stay distorted for the rest of the battle.
    field.stage.step(0.5f);
    EXPECT_FALSE(hasMovedFace(troop));
}

// The eye comes nearer after they have been said.
TEST(BattleView, WhatIsSaidOfHeroesStaysOnTheScreen) {
    Battlefield field;
    field.enter(reportOf({.attackers = {1}, .defenders = {24}}), true);
    // A ground of its own, which the test can scale and move without the battle's eye interfering.
    Node* const ground = Node::create();
    field.battle()->addChild(ground);
    FightSkillSprite* const skills = FightSkillSprite::create();
    ground->addChild(skills);
    skills->showToll(text("FightView_Toll", "Liao Hua", 307), {60, 40});
    ground->setScale(1.3f);
    // The toll at (60, 40) would now lie at 60 * 1.3 - 150 = -72 and 40 * 1.3 - 90 = -38, beyond
    // the left and the lower edge. It has to be brought back.
    ground->setPosition(-150, -90);
    field.stage.step(0.2f);
    const Rect words = skills->getChildren().front()->getWorldBox();
    // The way into the screen is zero only for a box that is already wholly inside.
    EXPECT_EQ(ui::wayInto(words, {0, 0, 960, 640}), Point()) << words.origin.x << " " << words.origin.y;

    // The ground is put back, so that the second half of the test can reckon in coordinates of the
    // screen.
    ground->setScale(1);
    ground->setPosition(0, 0);
    Node* const hero = Node::create();
    hero->setPosition(480, 200);
    ground->addChild(hero);
    skills->showSkillName(1, {480, 200}, hero);
    field.stage.step(0.1f);
    // The name follows the hero downwards, but it has to stop above the button for skipping, with
    // one unit of tolerance.
    hero->setPosition(480, 50); // he strikes in the lowest row
    field.stage.step(0.1f);
    const Node* const skip = ui::named("skip battle");
    ASSERT_TRUE(skip);
    EXPECT_GE(skills->getChildren().front()->getWorldBox().bottom(), skip->getWorldBox().top() - 1);
}

// Nor do the flags of the first one slide under the round's plate.
TEST(BattleView, NoGreatDeedHidesTheLowestRow) {
    const Rect kTroops{{62, 78}, {836, 420}}; // among them a commander on his horse
    constexpr float kPlate = 500;
    Stage stage;
    Node *const field = stage.show(Node::create()), *const ground = Node::create();
    field->addChild(ground);
    FightEye eye(field, ground, {{-200, -200}, {1360, 1040}});
    eye.see(kTroops);
    eye.closeUp({600, 380}, 0.22f);
    // Three seconds in small steps, time enough for the eye to come to rest. The checks below are
    // about where it ends.
    for (int i = 0; i < 60; ++i) eye.update(0.05f);
    EXPECT_GE(ground->toWorld(kTroops.origin).y, -1);
    // The upper edge of the troops is 78 + 420 = 498, only two below the plate. Coming nearer to a
    // hero must therefore not push the others upwards under it.
    EXPECT_LE(ground->toWorld({480, kTroops.top()}).y, kPlate + 1);
}

TEST(BattleView, OfTheTutorialIsAShowWithoutAResult) {
    Battlefield field;
    int told = 0;
    // Counts the one event with which the tutorial learns that its show is over; other events add
    // nothing.
    const Answering guide(hooks::GuideMgr::triggerGuideEvent, [&](int event) { told += event == 61; });
    Strip show(field.stage, {0, 0, 960, 640}, 4);
    for (const bool isSkipped : {false, true}) {
        told = 0;
        hooks::FightMgr::playTutorial();
        float seconds = 0;
        // Ends when the event has come, or after 60 seconds if it never does. The limit of 30
        // below then fails.
        for (; seconds < 60 && !told; seconds += 0.05f) {
            field.stage.frame(0.05f);
            EXPECT_FALSE(field.stage.sees("Replay"));
            // Twenty frames make a second, so about every 30th frame, or every 1.5 seconds, gives
            // a picture.
            if (!isSkipped && int(seconds * 20) % 30 == 0) show.add();
            // After five seconds he skips. The tap is repeated in each frame until the event ends
            // the loop.
            if (isSkipped && seconds > 5) field.stage.tap("Skip");
        }
        EXPECT_LT(seconds, 30);
        field.stage.step();
        EXPECT_FALSE(field.battle());
    }
    show.save("battle_tutorial");
    // The show must leave no trace in what is shared by all battles: an ordinary one afterwards
    // has to have its result again.
    field.enter(reportOf(kQuick));
    field.stage.tap("Skip");
    field.stage.step(1);
    EXPECT_TRUE(field.stage.sees("Replay")) << "the next one is real";
}

TEST(BattleView, TellsOfTheTroopUnderTheFinger) {
    Battlefield field;
    field.enter(reportOf(), true);
    // Tells whether the tap has opened the box of a troop, which is known by its line about
    // morale.
    const auto tap = [&](Point at) {
        field.stage.tap(at);
        return field.stage.sees(text("FightView_Morale"));
    };
    EXPECT_TRUE(tap({370, 370}));
    // Here is nothing but lawn. The tap opens no box, and it also closes the one that was open.
    EXPECT_FALSE(tap({480, 60 + 60}));
    EXPECT_TRUE(tap({600, 300}) && field.stage.sees("Ma Chao")); // a rider's head, high before the row behind
    EXPECT_TRUE(tap({600, 215}) && field.stage.sees("Ma Chao")); // and his horse's feet
    // The box opened by the tap before may take the first tap for itself, and so a second spot may
    // answer instead.
    EXPECT_TRUE(tap({950, 150}) || tap({850, 130}));             // the last of the right army
    field.look("battle_troop");
    // The tutor calls the player away, and the battle has to leave without being asked by a
    // button.
    SFGameSimulator::sendLocal(LocalMessage::Tutor, 4);
    field.stage.step(0.1f);
    EXPECT_FALSE(field.battle());
}

TEST(BattleView, TellsAllOfATroopOnEveryScreen) {
    for (const Size shape : kFields) {
        Battlefield field(shape);
        field.enter(reportOf(), true);
        const Rect screen(director().getVisibleOrigin(), director().getVisibleSize());
        for (const FightTroopSprites* const one : troopsBelow(field.battle())) {
            // The centre is reckoned in the parent and then taken to the screen, because the
            // ground is scaled differently on each shape.
            field.stage.tap(one->getParent()->toWorld(one->getPlace().centre()));
            const Node* box = field.stage.find(text("FightView_Morale"));
            // The climb below starts from this node, so a box that has not opened must end the
            // test here.
            ASSERT_TRUE(box);
            while (box->getParent() != field.battle()) box = box->getParent();
            // From the line about morale it has climbed to the child of the battle that holds it,
            // the whole box. Its way into the screen must be nothing, even for troops at the edge.
            EXPECT_LT(ui::wayInto(box->getWorldBox(), screen).length(), 0.1f)
                << shape.width << " " << one->getTag();
        }
        field.look("battle_troop_last");
    }
}

// Each skill and each state looks like nothing else; the strips are there to be looked at.
TEST(BattleView, ShowsEachSkill) {
    Battlefield field;
    field.enter(reportOf({.defenders = {33, 7, 8, 9, 45, 13, 46, 57, 47}}), true);
    IFightView* view = field.view();
    FightSteps steps;
    std::set<int> seen;
    // Counts upwards until there is no file for a skill. A gap in the numbers would end the loop
    // early.
    for (int skill = 0; files().exists(formatString("sk_%d.json", skill)); ++skill) {
        const int model = gameWorld()->getModelGeneral()->getSkillRaw(skill).getModelId();
        // Several skills may share one look. It is shown for the first of them only.
        if (!seen.insert(model).second) continue;
        int ready = 0;
        // Makes a callback that counts, so that the test sees not only that a step has ended, but
        // that it has done so exactly once.
        const auto next = [&] { return steps.after([&] { ++ready; }); };
        Strip strip(field.stage, {0, 130, 960, 440}, 3);
        view->playTroopActionWithJump(0, 1, 1, 1, 0, IFightView::kSkill, skill, next());
        view->playSkillName(skill, 0, 1, 1);
        strip.add(0.6f);
        field.stage.step(0.9f);
        // He has 0.6 + 0.9 = 1.5 seconds to reach his foe. The skill itself may not begin before
        // that.
        EXPECT_EQ(ready, 1) << skill;
        view->playSkill(skill, 0, 1, 1, next());
        for (int i = 0; i < 5; ++i) strip.add(0.12f);
        // Whoever has leapt for a skill stays with his foe until he is called back. Without this
        // the next skill would begin there.
        view->playSkillActionJumpBack(0, 1);
        field.stage.step(1);
        EXPECT_EQ(ready, 2) << skill;
        EXPECT_TRUE(strip.isMoving());
        strip.save("skill_" + std::to_string(skill));
    }

    Strip blows(field.stage, {0, 130, 960, 440}, 4); // a spear, and arrows from afar
    constexpr int kFromAfar = 6;                     // a skill
    for (const auto& [grid, skill] : {std::pair{3, 0}, {7, kFromAfar}}) {
        // The effect is started by the callback, when the blow has arrived, and not together with
        // the leap.
        view->playTroopActionWithJump(0, grid, 1, 4, 0, IFightView::kNormal, skill,
                                      steps.after([&] { view->playActionEffect(1, 1, 4, {}); }));
        for (int i = 0; i < 7; ++i) blows.add(i ? 0.11f : 0.25f);
        view->playTroopActionResult(IFightView::kCritical, 1, 4, {});
        blows.add(0.1f);
        field.stage.step(1);
    }
    EXPECT_TRUE(blows.isMoving());
    blows.save("battle_blows");

    Strip blow(field.stage, {300, 230, 400, 220}, 6); // one of them, from frame to frame
    view->playTroopActionWithJump(0, 1, 1, 1, 0, IFightView::kNormal, 0, steps.after([&] {
        view->playActionEffect(1, 1, 1, {});
        view->playTroopBehitted(1, 1, {});
        view->playTroopDie(1, 1, 1, {});
    }));
    // 24 pictures at 30 in a second: 0.8 seconds hold the leap, the blow and the fall.
    for (int i = 0; i < 24; ++i) blow.add(1 / 30.0f);
    EXPECT_TRUE(blow.isMoving());
    blow.save("battle_blow");

    Strip stratagems(field.stage, {0, 130, 960, 440}, 4);
    for (int grid : {0, 2, 3, 7}) { // lightning, fire, a flood, confusion
        view->playTroopActionWithJump(1, grid, 0, 0, 0, IFightView::kStratagem, 0, {});
        for (int target : {3, 4, 5}) view->playActionEffect(1, 0, target, {});
        stratagems.add(0.15f);
        stratagems.add(0.2f);
        // Two seconds for the signs to fade, so that the next stratagem has the field for itself.
        field.stage.step(2);
    }
    EXPECT_TRUE(stratagems.isMoving());
    stratagems.save("battle_stratagems");

    view->playTextGoUp(false, "12", 1, 0, false);
    view->playTextGoUp(false, "0", 1, 4, false); // nobody was hurt there
    // A number is written with its sign. The zero, which was asked for in the same way, must have
    // produced nothing.
    EXPECT_TRUE(field.stage.sees("+12") && !field.stage.sees("+0"));
    field.stage.step(2);

    Strip states(field.stage, {0, 130, 960, 440}, 4);
    // Four troops, each with a state of its own: the number serves as the place and as the state.
    for (int status : {0, 1, 2, 3}) view->updateTroopStatus(0, status, status, true);
    // A number beyond those above, on a troop that already has a state. Nothing is checked; the
    // call only has to do no harm.
    view->updateTroopStatus(0, 0, 99, true);
    for (int i = 0; i < 4; ++i) states.add(0.2f);
    for (int grid : {0, 4, 8}) view->playTextGoUp(grid == 4, "1234", 1, grid, grid != 8);
    view->playTroopDie(1, 0, 0, {});
    for (int i = 0; i < 8; ++i) states.add(0.1f);
    states.save("battle_states");
}
