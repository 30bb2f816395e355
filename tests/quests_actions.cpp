// What the tutorial does in the player's place: each action does what the button under its hole would have
// done, and each screen tells the tutorial when it is there.
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideActions.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/quests/GuideView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "tests/answering.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

using enum buildings::Building;

// A lord with a castle, and what the tutorial hears of him.
class Pupil : public Player {
public:
    // The hall gets the full level and the other buildings stop at 10, so level 40 gives a hall of
    // 40 among buildings of 10. The constructor returns after the client's model has been given
    // time to report the new level, so a test begins with the level it asked for.
    explicit Pupil(int level = 40, int gameStep = 5000) {
        start();
        play("Zhao");
        Json::Value buildings;
        for (const int building :
             {Hall, Barracks, Armoury, FolkHouses, Academy, Granary, CountingHouse, Treasury, Workshop}) {
            Json::Value& one = buildings.append({});
            one["rid"] = building;
            one["lv"] = building == Hall ? level : std::min(level, 10);
        }
        own("castle", "bl", buildings);
        own("playerInfo", "gs", gameStep);
        own("playerInfo", "lv", level);
        EXPECT_TRUE(patiently([=] { return gameWorld()->getModelPlayerInfo()->getLevel() == level; }));
        rest();
    }
    // Rests after the action so that a check sees its outcome. A test that needs the moment in
    // between calls guide::perform itself, as the one with the curtain does.
    void perform(int action) {
        guide::perform(action);
        rest();
    }
    bool tells(int event) const { return std::ranges::count(events, event) > 0; }
    // The main screen can be the uppermost form too, and it does not count as a window here.
    static bool isInWindow() {
        const CCWinForm* const window = CCWinForm::uppermost();
        return window && !window->getisMainScrene();
    }
    // Events in order of arrival, repeats included, since one test counts them. Clear it before a
    // step whose own events matter, or an earlier one will satisfy tells().
    std::vector<int> events;

private:
    // Keep this below events: members are destroyed in reverse order, so the lambda's holder goes
    // before the vector it writes to.
    const Answering<void(int)> tutorial_{hooks::GuideMgr::triggerGuideEvent,
                                         [this](int event) { events.push_back(event); }};
};

} // namespace

// An action stands in several rows when it has several events to tell: action 0 must tell both
// 10000 and 20011, and its two rows play it afresh. An empty text means that no text is looked
// for.
TEST(TutorialActions, openEachWindowOnce) {
    constexpr struct {
        int action;
        const char* shows; // a text's key
        // 0 means that no event is checked.
        int tells = 0;     // the tutorial
    } kWindows[] = {
        {0, "", 10000},
        {0, "", 20011},
        {1, "CityPanelView_RemainTimes"},
        {2, "", 10001},
        {2, "", 20010},
        {3, "", 10007},
        {4, "", 20014},
        {5, "", 10004},
        {5, "", 14},
        {6, "ArmyView_Culture", 33},
        {7, "ArmyTrainningView_StartTraining", 20002},
        {8, "ArmyEducateView_WashProperties", 20007},
        {9, "InheritView_begin_Inherit"},
        {10, "ArmyView_Equipment", 20004},
        {11, "EuipUpdateList_NoneEquipment_Tips"},
        {12, "storeHouseView_titleName"},
        {13, "", 20004},
        {14, "", 29},
        {15, "ArmyRecruitView_GeneralsNum"},
        {16, "ArmyFormationView_InUse", 20008},
        {17, "ArmyView_ScienceTechnology"},
        {18, "MissionView_MainlineTarget"},
        {19, "MissionView_MainlineQuest"},
        {20, "MissionView_DailyTasks"},
        {21, "MissionView_ActiveDaily"},
        {22, "QunYingHuiView_Majestic", 17},
        {22, "", 72000},
        {23, "TaxView_Levy", 20000},
        {24, "OfficialView_Promotion"},
        {25, "", 20015},
        {26, "FoodMarketView_BlackMarket", 20005},
        {27, "ConscriptionView_Recruit"},
        {29, "legion_legionFound", 80},
        {30, "", 20001},
        {35, "ActiveView_InsideQuick"},
    };
    Pupil player;
    for (const auto& [action, shows, tells] : kWindows) {
        player.events.clear();
        player.perform(action);
        // One back() follows the two performances, so a second window opened by the repetition
        // would still stand there and fail the check on isInWindow().
        player.perform(action); // an impatient guest
        EXPECT_TRUE(!*shows || player.sees(shows)) << action;
        player.host.stage.back();
        player.rest();
        EXPECT_FALSE(player.isInWindow()) << action;
        EXPECT_TRUE(!tells || player.tells(tells)) << action << " " << tells;
    }
    player.perform(23);
    player.perform(26); // another tab of the same window
    EXPECT_TRUE(player.sees("FoodMarketView_BlackMarket"));
    // 238 closes the uppermost window. One is enough here because 26 changed the tab of the window
    // that 23 had opened and did not lay another over it.
    player.perform(238);
    EXPECT_FALSE(player.isInWindow());
    // None of these may open a window. They lie outside the table above, on both sides of it: -1
    // is below its first code and 36 just past its last. The window was closed before, so whatever
    // stands there afterwards would be theirs.
    for (const int nothing : {-1, 36, 99, 110, 212, 223, 252, 253}) player.perform(nothing);
    EXPECT_FALSE(player.isInWindow());

    constexpr struct {
        int action;
        const char* scene;
        int tells = 0;
    } kScreens[] = {{103, "battleScene", 1},
                    {104, "worldScene", 30001},
                    {101, "resView"},
                    {102, "resView"},
                    {100, "castleScene", 4}};
    for (const auto& [action, scene, tells] : kScreens) {
        player.events.clear();
        player.perform(action);
        player.perform(238); // there is no window to close
        // Read after 238, so closing without a window must also leave the screen where the action
        // led. The castle comes last in the table so that another screen has to be left for it.
        EXPECT_EQ(SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->getContext(), scene);
        EXPECT_TRUE(!tells || player.tells(tells)) << action;
    }
}

// The same action does two things. With no panel open, the first 200 brings up the panel with its
// button; the second presses that button. Going from 15 to 16 asks for consent, so the level must
// still be 15 until the player confirms.
TEST(TutorialActions, raiseBuildingsAsTheirPanelsDo) {
    Pupil player(15);
    player.fill("sl", 100000);
    const auto level = [] { return gameWorld()->getModelMainCastle()->getBuilding(Hall).getLv(); };
    player.perform(200); // the panel has been closed meanwhile
    EXPECT_TRUE(ui::named("shengji"));
    player.perform(200);
    EXPECT_TRUE(player.sees("CityPanelView_level16SureUpdate"));
    EXPECT_EQ(level(), 15);
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.patiently([=] { return level() == 16; }));
}

TEST(TutorialActions, recruitHeroesAndPlaceThem) {
    constexpr int kGongsunZan = 14;
    Pupil player(10, 400);
    player.fill("sl", 100000);
    // Asks the client's model, which learns of the hero some time after the consent; hence the
    // patient wait below.
    const auto serves = [] { return gameWorld()->getModelGeneral()->isActiveHeroExist(kGongsunZan); };
    player.perform(15);
    player.perform(231);
    player.perform(234);
    EXPECT_FALSE(serves()) << "he has a price";
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.patiently([=, &player] { return serves() && player.tells(6); }));
    player.rest();
    player.events.clear();
    // The events were cleared just before, so the 6 expected below must come from this second
    // performance, although nothing is recruited by it.
    player.perform(234);
    EXPECT_TRUE(serves()) << "the button would dismiss him now";
    EXPECT_TRUE(player.tells(6)) << "and the tutorial goes on";

    // His bowmen stand behind, even where the front alone has room.
    Json::Value sciences = player.has("science", "scl");
    sciences[1] = 1;
    player.own("science", "scl", sciences);
    Json::Value formations = player.has("formation", "fl");
    // Puts the swordsman of place 1 into place 3, where the bowman belongs. Action 236 must then
    // do two things: bring the swordsman back to place 1 and put hero 14 into place 3. Had the
    // line been left as it was, the test would not show that somebody is moved to make room.
    std::swap(formations[0][1], formations[0][3]);
    const int swordsman = formations[0][3].asInt();
    player.own("formation", "fl", formations);
    player.perform(238);
    player.perform(16);
    player.perform(236);
    EXPECT_TRUE(player.patiently([&] { return player.tells(74000); }));
    // Read after 74000 has been waited for, since the new line is not there at once.
    const Json::Value line = player.has("formation", "fl")[0];
    EXPECT_EQ(line[1], swordsman);
    EXPECT_EQ(line[3], kGongsunZan);
    // Closing the formation window is a step of its own for the tutorial, told as 75000.
    player.perform(238);
    EXPECT_TRUE(player.tells(75000));

    player.perform(10);
    player.perform(209);
    EXPECT_TRUE(player.patiently([&] { return player.tells(77000); }));
}

TEST(TutorialActions, challengeAnArmyWithItsTalk) {
    std::string talk;
    // Stands in for the story and writes down the army and the scene it is called with, as "1001
    // fightView ". The test looks at how the record begins, so later talk may follow without harm.
    const Answering stories(hooks::StoryMgr::defeated, [&](int army, const std::string& scene) {
        talk += formatString("%d %s ", army, scene);
    });
    Pupil player(5, 0);
    player.fill("sn", 1000);
    player.perform(103);
    // 33 chooses the army and tells 2; 206 then begins the fight. The same pair is performed again
    // below for the second battle.
    player.perform(33);
    EXPECT_TRUE(player.tells(2));
    player.perform(206);
    EXPECT_TRUE(talk.starts_with("1001 fightView ")) << talk;
    player.endBattle();
    EXPECT_TRUE(player.tells(24));
    EXPECT_TRUE(player.tells(3));

    player.own("playerInfo", "gs", 260);
    // The way back is judged by the game step, so the client must know 260 before the button is
    // pressed.
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelPlayerInfo()->getGameStep() == 260; }));
    player.events.clear();
    player.press("FightView_Btn_Back");
    player.rest();
    EXPECT_TRUE(player.tells(1) && player.tells(1000));

    // Without this, the 1000 from the first return would still be in the list and the check for
    // its absence at the end would fail.
    player.events.clear();
    player.server.jump(600); // his army rests
    player.perform(33);
    player.perform(206);
    player.leaveBattle();
    EXPECT_TRUE(player.tells(1));
    EXPECT_FALSE(player.tells(1000)) << "once is enough";
}

TEST(TutorialActions, showABattleThatNobodyFights) {
    constexpr int kMask = 199;
    Pupil player;
    const Node* const scene = SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
    // Called without the rest that Pupil::perform adds, because the mask is there for a short
    // while and would be missed.
    guide::perform(105);
    EXPECT_TRUE(scene->getChildByTag(kMask)) << "until the curtain falls";
    // Comes while the first battle is still beginning. It must not start another, which the count
    // of event 24 proves at the end, after three more seconds in which a second battle could have
    // shown itself.
    guide::perform(105);
    player.endBattle();
    EXPECT_FALSE(scene->getChildByTag(kMask));
    EXPECT_TRUE(player.patiently([&] { return player.tells(61); }));
    player.rest();
    player.pass(3);
    EXPECT_EQ(std::ranges::count(player.events, 24), 1) << "there is one battle";
}

// Levels rise in the main hall's panel, over the buttons that come with them.
TEST(TutorialActions, leadToWhatIsNewBehindTheHallsPanel) {
    constexpr struct {
        int level, step;
        const char* shows;
    } kNews[] = {{13, 200205, "QunYingHuiView_Majestic"},
                 {21, 200211, "legion_legionFound"},
                 {24, 200208, "ActiveView_InsideQuick"}};
    Player player;
    player.start();
    player.play("Zhao");
    constexpr int kInArena = 200306; // whoever has been there needs nobody to show him its button
    Json::Value progress;
    // Marks the tutorial's steps as done, apart from the three under test and kInArena. Thus the
    // lesson that appears at a new level is the one expected, with no older step in its way.
    // Marking kInArena as well would keep step 200205 from being shown.
    for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) {
        if (step.getid_() != kInArena &&
            !std::ranges::count(kNews, step.getid_(), [](const auto& news) { return news.step; }))
            progress["guide"].append(convertToString(step.getid_()));
    }
    GuideProgressMgr::shared()->loadData(progress);
    for (const auto& [level, step, shows] : kNews) {
        // The panel is opened before the level rises, so the lesson has to deal with a window
        // lying over the button it points to.
        SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, int(Hall));
        player.rest();
        player.own("castle", "bl", json::parse(formatString(R"([{"rid": 0, "lv": %d}])", level)));
        player.own("playerInfo", "lv", level);
        const auto lesson = [] { return GuideMgr::getView(); };
        // A view may exist before it is built, and its step and centre are used right after this.
        ASSERT_TRUE(player.patiently([=] { return lesson() && lesson()->isBuilt(); })) << level;
        EXPECT_EQ(lesson()->getStep().getid_(), step);
        player.pass(1);
        player.hammer(lesson()->getCentre());
        EXPECT_TRUE(player.sees(shows)) << level;
        // Clears the screen for the next level. While a lesson is up, a tap in the middle carries
        // it on; otherwise back() closes a window. Five turns are the limit, so a window that
        // stays open cannot hold the test for good.
        for (int i = 0; i < 5 && touches().getUppermostWindow(); ++i) {
            if (lesson())
                player.host.stage.tap(adapterGetScreenCenter());
            else
                player.host.stage.back();
            player.rest();
        }
    }
}

TEST(TutorialActions, soundTheAlarmForNewcomersAlone) {
    constexpr int kAlarm = 10, kStart = 106, kStop = 107;
    for (const bool isTaught : {false, true}) {
        Player player;
        // Has to come before start(), because the alarm is already looked for once the player is
        // in the castle.
        if (isTaught) player.beTaught();
        // Swallows the events, so that no lesson follows from them while the alarm is watched.
        const Answering tutorial(hooks::GuideMgr::triggerGuideEvent, [](int) {});
        player.start();
        player.play("Zhao");
        const Node* const scene = SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
        const auto isBurning = [=] { return scene->getChildByTag(kAlarm) != nullptr; };
        EXPECT_EQ(isBurning(), isTaught);
        if (isTaught) player.look("tutorial_alarm");
        // Stopping twice must be harmless. Starting again lights the alarm just for the player who
        // is being taught; for the other one kStart changes nothing.
        guide::perform(kStop);
        EXPECT_FALSE(isBurning());
        guide::perform(kStop);
        guide::perform(kStart);
        EXPECT_EQ(isBurning(), isTaught);
    }
}
