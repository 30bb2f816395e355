// The mission window with its targets and main quests, the ways to where they are done, and the icon in the
// castle.
#include "Classes/models/MainTargetMgr.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/ComonTag.h"
#include "Classes/quests/MissionView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFFontManager.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <cstdio>

using namespace engine;

namespace {

// A beginner with five buildings at level 1. Tests that need more call grow, which also takes the
// quests' rewards out of the way.
class Lord : public Player {
public:
    explicit Lord(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        own("castle", "bl",
            json::parse(
                R"([{"rid": 0, "lv": 1}, {"rid": 2, "lv": 1}, {"rid": 6, "lv": 1}, {"rid": 8, "lv": 1},
                            {"rid": 10, "lv": 1}])"));
    }
    // Sets the current target and waits for its state alone, not its id. Where the new state
    // equals the old one the wait may end at once, and the rest brings the new id.
    void target(int id, int state) {
        own("mainTarget", "id", id);
        own("mainTarget", "ts", state);
        EXPECT_TRUE(patiently([=] { return gameWorld()->getModelMainTarget()->getTargetState() == state; }));
        rest();
    }
    // Hides the method of Player. Growing finishes quests, and their rewards would take the card
    // in the castle that most tests want to read.
    void grow(int hall, int step) {
        Player::grow(hall, step);
        collectQuests();
    }
    void collectQuests() { // so that the castle's card shows what is to be done
        // Goes round again because collecting may bring quests that are already done as well. It
        // ends when the client's model counts no more rewards, so the rest inside is what lets it
        // end.
        while (gameWorld()->getModelMainQuest()->countRewards()) {
            edit([](Json::Value& state) {
                for (const Json::Value& quest : state["mainQuest"]["al"])
                    if (quest["ic"] == 1) state["drawnQuests"].append(quest["id"]);
            });
            rest();
        }
    }
    // Takes the hook of the tab to open, since the window has one way in for each.
    void open(const hooks::Hook<void()>& tab) {
        tab();
        rest();
    }
    std::string scene() const {
        return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->getContext();
    }
};

// The tabs that are there by their numbers, the chosen one in brackets, and a "!" behind those with a reward.
std::string tabsOf(const Host& host) {
    // The place in this array is the number in the result. It is counted for missing tabs too, so
    // "[1]24" means that the third is absent and the first is chosen. Without the window the
    // result is empty, which many tests use to ask whether it is closed.
    constexpr const char* kTabs[] = {"MissionView_MainlineTarget", "MissionView_MainlineQuest",
                                     "MissionView_DailyTasks", "MissionView_ActiveDaily"};
    std::string tabs;
    int number = 0;
    for (const char* const tab : kTabs) {
        ++number;
        const auto* const caption = dynamic_cast<const Label*>(host.stage.find(text(tab)));
        // What is found has to be a label with exactly this text, or the tab counts as absent.
        if (!caption || caption->getString() != text(tab)) continue;
        // The chosen tab is known by the colour of its caption alone, so it has to differ from
        // that of the others.
        const bool isChosen = caption->getColor() == SFFontManager::shared()->getFontColor("selFormLabColor");
        tabs += formatString(isChosen ? "[%d]" : "%d", number);
        // The mark hangs beside the caption, on the same parent.
        if (caption->getParent()->getChildByTag(SFTableView::kBadge)) tabs += "!";
    }
    return tabs;
}

} // namespace

TEST(QuestsMission, standsInEveryShape) {
    for (const Size shape : kShapes) {
        Lord player(shape);
        // High enough for all four tabs to be there, with an unfinished target for the first.
        player.grow(45, 8000);
        player.target(136, 0);
        player.look("mission_castle");
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        player.open(hooks::MissionView::switchToMainTargetView);
        player.look("mission_targets");
        for (const char* const tab :
             {"MissionView_MainlineQuest", "MissionView_DailyTasks", "MissionView_ActiveDaily"}) {
            player.press(tab);
            player.look(tab);
        }
    }
}

TEST(QuestsMission, hasTheTabsThatHaveSomethingForHim) {
    using Way = const hooks::Hook<void()>&;
    // The tasks of the day come at level 40, and the first tab goes when the target's state is 2.
    // The quests go when their list is empty and the level is above 120. Asked for a tab that
    // isn't there, the window chooses another: at 39 the daily one becomes "12[4]".
    const struct {
        int level, target; // its state
        bool hasNoQuests;
        Way way;
        const char* tabs;
    } kCases[] = {
        {39, 0, false, hooks::MissionView::switchToMainTargetView, "[1]24"},
        {39, 0, false, hooks::MissionView::switchToDailyView, "12[4]"},
        {40, 1, false, hooks::MissionView::switchToDailyView, "1!2[3]4"},
        {40, 2, false, hooks::MissionView::switchToMainTargetView, "[2]34"},
        {120, 2, true, hooks::MissionView::switchToMainTargetView, "[2]34"},
        {121, 2, true, hooks::MissionView::switchToMainQuestView, "[3]4"},
        {121, 2, true, hooks::MissionView::switchToActiveView, "3[4]"},
    };
    Host host;
    // Called for their effect, as the results aren't used: the models have to exist before the
    // messages below are handed to them.
    gameWorld()->getModelPlayerInfo();
    gameWorld()->getModelMainTarget();
    gameWorld()->getModelMainQuest();
    const auto rest = [&] { // no server answers here
        // Drops the requests that are still waited for, which would otherwise keep the window
        // locked.
        LoadingMgr::shared()->reset();
        host.stage.step(0.5f);
    };
    for (const auto& [level, target, hasNoQuests, way, tabs] : kCases) {
        receiveArguments(messages.player, formatString(R"([{"lv": %d}])", level));
        receiveArguments(messages.target, formatString(R"([0, {"id": 101, "ts": %d}])", target));
        receiveArguments(messages.quests,
                         hasNoQuests ? R"([{"al": []}])" : R"([{"al": [{"id": 7, "ic": 0}]}])");
        way();
        rest();
        EXPECT_EQ(tabsOf(host), tabs) << level;
        // Asks for another tab while the window is open. If that opened a second window, one step
        // back would leave the first one behind.
        hooks::MissionView::switchToActiveView();
        rest();
        host.stage.back();
        rest();
        EXPECT_EQ(tabsOf(host), "") << "there was one window";
    }
}

// Wherever a reward waits: a mark shows the way to it.
TEST(QuestsMission, opensOnTheTasksOfTheDay) {
    // The target and a quest have a reward in both cases, yet neither pulls the window to the
    // first tab. At 40 it opens on the daily tasks; at 39, without them, on the quests.
    for (const auto& [level, tabs] : {std::pair{39, "1![2]!4"}, {40, "1!2![3]4"}}) {
        Host host;
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelMainTarget();
        gameWorld()->getModelMainQuest();
        receiveArguments(messages.player, formatString(R"([{"lv": %d}])", level));
        receiveArguments(messages.target, R"([0, {"id": 101, "ts": 1}])");
        receiveArguments(messages.quests, R"([{"al": [{"id": 7, "ic": true}]}])");
        // Opens the window without naming a tab, so that it has to choose by itself.
        ActiveOption::openOver("MissionView");
        LoadingMgr::shared()->reset(); // no server answers here
        host.stage.step(0.5f);
        EXPECT_EQ(tabsOf(host), tabs) << level;
    }
}

// A tap collects what waits, and a finger that goes on hammering doesn't press what has come there since.
TEST(QuestsMission, paysEachRewardOnce) {
    Lord player;
    constexpr Point kFirstRow{824, 483}; // its button
    // Hammers the first row and compares the purse with exactly one payment. The taps after the
    // first hit a row that has changed and may now lead away, so the scene and the window must
    // still be the same.
    const auto hammerFirst = [&](int silver) {
        const int before = player.purse("sl");
        player.hammer(kFirstRow);
        player.rest();
        EXPECT_EQ(player.purse("sl"), before + silver);
        EXPECT_EQ(player.scene(), "castleScene");
        EXPECT_NE(tabsOf(player.host), "") << "it is still open";
    };
    // Taken from the game's own table, so a change of the rewards doesn't break the test.
    const auto silverOf = [](int quest) {
        return MainQuestRawDataMgr::shared()->getMainQuestRawData(quest).getRewardSilver();
    };
    player.target(102, 1);
    player.open(hooks::MissionView::switchToMainTargetView);
    player.save("mission_reached");
    hammerFirst(MainTargetMgr::shared()->getMainTargetRawDataByKey(102).getRewardSilver());
    EXPECT_EQ(player.has("mainTarget", "id"), 103);
    // The new target isn't reached, so an order to claim it has to be answered with words and not
    // with a payment.
    SFGameSimulator::sendLocal(LocalMessage::Tutor, int(TutorOrder::ClaimTarget));
    EXPECT_TRUE(player.sees("MainTargetView_NotFinishTarget"));

    // The rewards lie behind an unfinished quest in the list. One tap on the first row has to
    // collect both.
    player.own("mainQuest", "al",
               json::parse(R"([{"id": 7, "ic": 0}, {"id": 3, "ic": 1}, {"id": 1, "ic": 1}])"));
    player.press("MissionView_MainlineQuest");
    player.rest();
    player.save("mission_quests_reached");
    hammerFirst(silverOf(1) + silverOf(3)); // all that wait
    player.pass(3);
    player.save("mission_quests_collected");
    // A single tap, after three seconds of quiet: even then the collected row must not have turned
    // into a way out of the window.
    player.tapAt(kFirstRow);
    player.rest();
    EXPECT_NE(tabsOf(player.host), "") << "what he has collected stays where it was";
    player.press("mainTaskView_Tofinish_Btn");
    player.rest();
    EXPECT_EQ(tabsOf(player.host), "") << "he is on his way";
    // The same place now holds target 103, which isn't reached. Its button leads to where it is
    // done, so here one tap does close the window.
    player.open(hooks::MissionView::switchToMainTargetView);
    player.tapAt(kFirstRow);
    player.rest();
    EXPECT_EQ(tabsOf(player.host), "");
}

// The castle's card collects what it promises, and whoever hammers it isn't led to what stands there next.
TEST(QuestsMission, paysOnTheCard) {
    Lord player;
    player.target(102, 1);
    const int silver = player.purse("sl");
    // The place is fixed before the first tap. When the reward is paid the card shows the next
    // target, and the remaining taps hit that without following it.
    player.hammer(ui::named("target")->getWorldBox().centre());
    player.look("mission_card_collected");
    player.rest();
    EXPECT_EQ(player.purse("sl"),
              silver + MainTargetMgr::shared()->getMainTargetRawDataByKey(102).getRewardSilver());
    EXPECT_EQ(player.has("mainTarget", "id"), 103);
    // The button of a building's window, which would be there if a tap had gone through to what
    // the card leads to.
    EXPECT_FALSE(ui::named("shengji")) << "no building has opened";
    EXPECT_EQ(tabsOf(player.host), "");
}

// Before he is sent to the next battle.
TEST(QuestsMission, showsTheRewardOfAQuestInTheCastle) {
    Lord player;
    const std::string reward =
        text("MainTargetIcon_Done", MainQuestRawDataMgr::shared()->getMainQuestRawData(1).getRewardSilver());
    EXPECT_FALSE(player.host.stage.sees(reward));
    // The finished quest stands behind an unfinished one, and the card has to find it there.
    player.own("mainQuest", "al", json::parse(R"([{"id": 7, "ic": 0}, {"id": 1, "ic": 1}])"));
    EXPECT_TRUE(player.reads(reward));
    player.save("mission_card_quest");
    const int silver = player.purse("sl");
    player.tapNamed("target");
    player.rest();
    EXPECT_EQ(player.purse("sl"),
              silver + MainQuestRawDataMgr::shared()->getMainQuestRawData(1).getRewardSilver());
    EXPECT_EQ(tabsOf(player.host), "") << "it leads nowhere";
    EXPECT_FALSE(player.host.stage.sees(reward));
}

TEST(QuestsMission, collectsWhileTheFingerStays) {
    Lord player;
    player.own("mainQuest", "al",
               json::parse(R"([{"id": 7, "ic": 0}, {"id": 3, "ic": 1}, {"id": 1, "ic": 1}])"));
    player.open(hooks::MissionView::switchToMainQuestView);
    player.pass(2);
    // The sum is worked out beforehand from both finished quests, so that the wait below ends when
    // the whole of it has arrived.
    int silver = player.purse("sl");
    for (const int quest : {1, 3})
        silver += MainQuestRawDataMgr::shared()->getMainQuestRawData(quest).getRewardSilver();
    constexpr Point first{824, 483};
    // Pressed and not released. The silver has to come while the finger is down.
    player.host.stage.press(first);
    EXPECT_TRUE(player.patiently([&] { return player.purse("sl") == silver; }));
    player.pass(2);
    player.save("mission_collected");
    // Letting go after the rows have changed must not count as a tap on what lies under the finger
    // now.
    player.host.stage.release(first);
    player.rest();
    EXPECT_NE(tabsOf(player.host), "") << "nobody has sent him away";
}

// First what he sees, in one sum, and then what waits in the other tabs.
TEST(QuestsMission, collectsAllByOneTap) {
    Lord player;
    player.target(102, 1);
    player.own("mainQuest", "al",
               json::parse(R"([{"id": 7, "ic": 0}, {"id": 3, "ic": 1}, {"id": 1, "ic": 1}])"));
    player.open(hooks::MissionView::switchToMainQuestView);
    int silver = 0;
    for (const int quest : {1, 3})
        silver += MainQuestRawDataMgr::shared()->getMainQuestRawData(quest).getRewardSilver();
    // Rewards wait in the first and second tabs, which is what makes "collect all" appear.
    EXPECT_EQ(tabsOf(player.host), "1![2]!4");
    player.hammer(ui::named("collect all")->getWorldBox().centre());
    // One figure for quests 1 and 3 together, with separators for the thousands. The target's
    // silver isn't part of it, as it lies in another tab.
    EXPECT_TRUE(player.reads(formatString("+%'d", silver)));
    // The window then goes to the first tab by itself and collects there, until no mark is left.
    EXPECT_TRUE(player.patiently([&] { return tabsOf(player.host) == "[1]24"; }));
    EXPECT_FALSE(ui::named("collect all"));
}

TEST(QuestsMission, goesOnWithoutAnAnswer) {
    Lord player;
    player.target(102, 1);
    player.open(hooks::MissionView::switchToMainTargetView);
    EXPECT_FALSE(ui::named("collect all")) << "one reward has its own button";
    player.server.fail(messages.claimTarget, practice::Fault::Hanging);
    player.tapNamed("claim");
    // Long enough for the client to give up waiting. Without it the next tap would meet a window
    // that still waits for the first answer.
    player.pass(40);
    player.server.fail(messages.claimTarget, practice::Fault::Failing);
    player.tapNamed("claim");
    EXPECT_TRUE(player.sees("Common_IllegalOperate"));
    player.server.fail(messages.claimTarget, practice::Fault::None);
    // Taken after both failures, so the silver that follows comes from the third claim.
    const int silver = player.purse("sl");
    player.tapNamed("claim");
    player.rest();
    EXPECT_GT(player.purse("sl"), silver);
}

// From wherever the window was opened, each way leads to the very place, or to what opens it.
TEST(QuestsMission, leadsToWhereAQuestIsDone) {
    using enum ComonTag::Kind;
    // The rows are run in this order by one lord, and each begins where the one before it ended,
    // such as in the world. Moving a row can change what it tests. The levels also choose the
    // preparations in the loop: 31 moves his city and 32 makes him a member of a legion.
    const struct {
        int hall, gameStep;
        ComonTag::Kind kind;
        int building;
        const char *scene, *sight; // a button's name, or a text's key
    } kCases[] = {
        {5, 300, Building, 8, "battleScene", "That opens after this battle: Raiders of Julu."},
        {5, 300, Tavern, 0, "battleScene", "That opens after this battle: Raiders of Julu."},
        {5, 300, Building, 0, "castleScene", "zhengshou"}, // the levy is there, too
        {5, 300, Building, 2, "castleScene", "zhengbing"},
        {12, 1000, Building, 19, "castleScene", "zhengshou"}, // the main hall opens it
        {12, 1000, Building, 10, "castleScene", "liangshi"},
        {12, 1000, Tavern, 14, "castleScene", "recruit 14"}, // whom the target names, not the newest one
        {12, 1000, World, 0, "battleScene", ""},
        {12, 1000, Arena, 0, "castleScene", "Raise the Main Hall to level 13 first."},
        {30, 8000, Building, 8, "castleScene", "keji"},
        {30, 8000, Campaign, 2, "battleScene", "GameStepDefine_Force2"}, // its own map, not the last one
        {30, 8000, Campaign, 1, "battleScene", "GameStepDefine_Force1"},
        {30, 8000, Campaign, 0, "battleScene", ""},
        {30, 8000, Tavern, 0, "battleScene", "ArmyView_Recruit"},
        {30, 8000, Science, 0, "battleScene", "science 0"},
        {30, 8000, World, 0, "worldScene", ""},
        {30, 8000, Building, 6, "castleScene", "qianghua"}, // from the world
        {30, 8000, Invest, 0, "worldScene", "move"},        // first
        {31, 8000, Invest, 0, "worldScene", "invest"},
        {31, 8000, Capital, 0, "worldScene", "move"},
        {31, 8000, Offices, 0, "worldScene", "OfficialView_Promotion"},
        {31, 8000, Legion, 0, "worldScene", "legion_legionList"},
        {31, 8000, Arena, 0, "worldScene", "QunYingHuiView_Majestic"},
        {31, 8000, School, 0, "worldScene", "ArmyView_Culture"},
        {31, 8000, Drill, 0, "worldScene", "train"},
        {32, 8000, Legion, 0, "worldScene", "legion_legionTechnologyRequire"}, // a member gives silver there
        {14, 8000, Legion, 0, "worldScene", "legion_legionTechnologyRequire"}, // however young he is
    };
    Lord player;
    // Makes 26 the hero offered last, so that the row with "recruit 14" shows that the number in
    // the target is followed.
    receiveArguments(messages.heroOffered, "[26]");
    for (const auto& [hall, gameStep, kind, building, scene, sight] : kCases) {
        constexpr int kMoved = 31, kMember = 32, kBeyondCapital = 102;
        if (hall == kMoved) player.own("playerInfo", "cid", kBeyondCapital);
        // Grows when the level differs, so rows of the same level share one state. Growing takes
        // nothing back: the last row, at level 14, relies on the membership from level 32.
        if (gameWorld()->getModelPlayerInfo()->getLevel() != hall) player.grow(hall, gameStep);
        if (hall == kMember) {
            player.own("playerInfo", "legionId", 1);
            // The legion's data has to be asked for, because the client doesn't learn it from the
            // changed id alone.
            gameWorld()->getModelLegion()->requesetModelData();
            player.rest();
        }
        SCOPED_TRACE(formatString("level %d, kind %d, building %d", hall, int(kind), building));
        player.open(hooks::MissionView::switchToMainTargetView);
        // Called with the kind and number that a quest would have, which spares finding a quest
        // for every row.
        MissionView::leaveFor(kind, building);
        player.rest();
        EXPECT_EQ(player.scene(), scene);
        EXPECT_EQ(tabsOf(player.host), "");
        EXPECT_TRUE(!*sight || player.patiently([&, sight] {
            // A sight with an underscore is the key of a text, such as "GameStepDefine_Force2";
            // without one it is taken as written. A button of that name is looked for first, so
            // "science 0" needs no mark of its own.
            const bool isKey = std::string_view(sight).find('_') != std::string_view::npos;
            return ui::named(sight) || player.host.stage.sees(isKey ? text(sight) : sight);
        })) << sight;
        player.save(formatString("mission_way_%d_%d_%d", hall, int(kind), building));
        // An empty sight means that the scene itself is the goal and nothing lies over it, so
        // there is nothing to go back from.
        if (*sight) player.host.stage.back();
        player.rest();
    }
}

TEST(QuestsMission, showTheTargetInTheCastle) {
    Host host;
    gameWorld()->getModelMainTarget();
    // Placed on a bare stage without a castle, so that messages alone decide what it shows.
    Node* const icon = host.add(screens::create("MainTargetIcon"));
    icon->setPosition(400, 300);
    const auto receiveState = [&](int id, int state) {
        receiveArguments(messages.target, formatString(R"([0, {"id": %d, "ts": %d}])", id, state));
        LoadingMgr::shared()->reset();
        host.stage.step(0.5f);
    };
    host.stage.step();
    EXPECT_FALSE(icon->isShown()) << "nothing is known yet";
    // State 0 is a target still to be reached, 1 one that waits to be claimed, and with 2 the icon
    // goes away.
    receiveState(136, 0);
    const ModelMainTargetRawData& row = MainTargetMgr::shared()->getMainTargetRawDataByKey(136);
    // Two spaces in the name part the lines of the icon. The row used here has to contain them,
    // and the second line begins two characters after the place found.
    const size_t end = row.getName().find("  ");
    EXPECT_TRUE(host.stage.sees(row.getName().substr(0, end)));
    EXPECT_TRUE(host.stage.sees(row.getName().substr(end + 2)));
    host.stage.save("mission_icon");
    receiveState(102, 1);
    host.stage.save("mission_icon_reached");
    receiveState(102, 2);
    EXPECT_FALSE(icon->isShown());
}

// What can't be done now gives way, and the campaign doesn't call whoever has no orders.
TEST(QuestsMission, leadsToWhatCanBeDoneWithoutOrders) {
    Lord player;
    constexpr char kXuHuang[] = "Xu Huang";
    player.grow(20, 2500);
    player.target(126, 0);
    EXPECT_TRUE(player.reads(kXuHuang));
    // Without orders there can be no battle, so the card turns from the hero who has to be fought
    // for to the levy.
    player.own("playerInfo", "jl", 0);
    EXPECT_TRUE(player.sees("Worthwhile_Levy"));
    EXPECT_FALSE(player.host.stage.sees(kXuHuang));
    player.look("mission_without_orders");
    player.tapNamed("target");
    player.rest();
    EXPECT_TRUE(player.reads("Levies left today:"));
    player.host.stage.back();
    player.tapNamed("more orders");
    // Either sentence will do, as which one comes depends on how the next order is to be had.
    EXPECT_TRUE(player.reads("The next one comes in ") || player.reads("the chest above your castle brings"));
    player.save("mission_more_orders");
    player.host.stage.back();
    // One order is enough to bring the target back.
    player.own("playerInfo", "jl", 1);
    EXPECT_TRUE(player.reads(kXuHuang));
}

// A science has opened it, and somebody sits at home.
TEST(QuestsMission, leadsToAFreePlaceBeforeTheNextBattle) {
    Lord player;
    player.grow(12, 1000);
    player.target(126, 0);
    EXPECT_TRUE(player.reads("Xu Huang"));
    player.server.edit([](Json::Value& document) {
        Json::Value& lord = *document["players"].begin();
        // Raises the science that opens another place in the formation.
        lord["science"]["scl"][1] = 10;
        Json::Value& heroes = lord["general"]["agl"];
        heroes.resize(1);
        // A copy, not a reference, because the append below may move what lies in the array.
        Json::Value other = heroes[0];
        other["rid"] = 26;
        heroes.append(other);
        // Nine cells with the first hero in the second and -1 for the empty ones. Hero 26 stands
        // in none of them, so he is the one at home whom the card names.
        lord["formation"]["fl"][0] =
            json::make(std::vector{-1, heroes[0]["rid"].asInt(), -1, -1, -1, -1, -1, -1, -1});
    });
    player.rest();
    // The changes may have finished quests, whose rewards would stand on the card before the
    // advice.
    player.collectQuests();
    EXPECT_TRUE(player.reads(text("Worthwhile_Place", "Hua Tuo")));
    player.save("mission_free_place");
    player.tapNamed("target");
    EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
}

// While those who would do it rest, he is led to what can be done meanwhile.
TEST(QuestsMission, leadsOnWhileBuildersRest) {
    Lord player;
    player.own("playerInfo", "sl", 100'000);
    player.grow(10, 400); // no host waits for a team yet
    player.target(112, 0);
    EXPECT_TRUE(player.reads("Main Hall Lv. 12"));
    // No levies and no free conscription left, or the card would name one of them while the
    // builders rest.
    player.own("tax", "rt", 0);
    player.own("conscription", "ft", 0);
    // Twelve minutes ahead on the server's clock, which is the one that the cooldowns are measured
    // by.
    const std::string later = std::to_string(player.server.now() + 720);
    // There are two builders, and both have to be busy: with one of them free the hall could still
    // be raised.
    for (const int builders : {20, 21})
        receiveArguments(messages.cooldownChanged,
                         formatString(R"([{"id": %d, "ft": %s, "lc": true}])", builders, later));
    EXPECT_TRUE(player.reads("Train ") || player.sees("Worthwhile_Battle"));
    EXPECT_FALSE(player.reads("Main Hall Lv. 12"));
    player.look("mission_builders_rest");
}

// Who has done all that he can reads when to look again.
TEST(QuestsMission, tellsWhoIsBackFirst) {
    constexpr int kLevy = 0, kSmiths = 30;
    Lord player;
    // Silver, orders, conscription, lessons and equipment are taken away in turn, until the levy
    // is the one thing left. Whatever is left in by mistake takes the card and hides the advice to
    // wait.
    player.own("playerInfo", "sl", 0);
    player.own("playerInfo", "jl", 0);
    player.own("conscription", "ft", 0);
    player.own("train", "pn", 0);
    player.own("equip", "el", Json::arrayValue);
    player.grow(10, 400);
    player.target(112, 0);
    EXPECT_TRUE(player.sees("Worthwhile_Levy"));
    // The smiths are back after 9 minutes and the levy after 4. The card has to name the 4, though
    // that message comes second.
    for (const auto& [who, minutes] : {std::pair(kSmiths, 9), std::pair(kLevy, 4)})
        receiveArguments(messages.cooldownChanged,
                         formatString(R"([{"id": %d, "ft": %s, "lc": true}])", who,
                                      std::to_string(player.server.now() + 60 * minutes)));
    EXPECT_TRUE(player.reads(text("Worthwhile_Rest", 4)));
    EXPECT_TRUE(player.reads("Main Hall Lv. 12")) << "his target is still there";
    player.save("mission_rest");
}

// What his silver is good for stands below the card; what rests gives way to the next best.
TEST(QuestsMission, tellsAGrownLordWhatHeCanAfford) {
    Lord player;
    player.own("playerInfo", "sl", 0);
    // At level 19 there is nothing below the card; at 21, two steps further on, there is.
    player.grow(19, 2500);
    player.target(126, 0);
    EXPECT_FALSE(ui::named("worthwhile 0"));
    player.grow(21, 2500);
    EXPECT_TRUE(player.sees("Worthwhile_Levy"));
    EXPECT_FALSE(player.reads("Granary Lv. 2")) << "without silver";
    player.own("playerInfo", "sl", 10'000);
    EXPECT_TRUE(player.reads("Granary Lv. 2"));
    player.look("mission_worthwhile");
    // The line is a way as well: a tap on it opens the building that it names.
    player.tapNamed("worthwhile 0");
    player.rest();
    EXPECT_TRUE(player.reads("Stores your food."));
    player.host.stage.back();
    // With a hundred times the silver the main hall can be paid for, and it goes before the
    // granary. The smaller sum afterwards brings the granary back.
    player.own("playerInfo", "sl", 1'000'000);
    EXPECT_TRUE(player.reads("Main Hall Lv. 22")) << "which makes room for all others";
    player.own("playerInfo", "sl", 10'000);
    EXPECT_TRUE(player.reads("Granary Lv. 2"));
    const std::string later = std::to_string(player.server.now() + 720);
    // Both builders again, since one who is free would keep the granary on the card.
    for (const int builders : {20, 21})
        receiveArguments(messages.cooldownChanged,
                         formatString(R"([{"id": %d, "ft": %s, "lc": true}])", builders, later));
    player.rest();
    EXPECT_FALSE(player.reads("Granary Lv. 2")) << "the builders rest";
}

// A hero who would change his army, and an office within reach, come before any science.
TEST(QuestsMission, namesGreatHeroesAndOfficesFirst) {
    constexpr int kWenChou = 51, kPrice = 33'900;
    Lord player;
    player.grow(24, 2500);
    player.target(126, 0);
    player.edit([](Json::Value& lord) {
        // The heroes who can be recruited: him alone, so that no other offer competes.
        lord["general"]["crl"] = json::make(std::vector{kWenChou});
        Json::Value& heroes = lord["general"]["agl"];
        // Copied before the list is emptied, because heroes refers to that very list. The copy
        // then serves as the pattern for five heroes who differ in nothing but their number.
        const Json::Value first = heroes[0];
        heroes = Json::arrayValue;
        for (const int id : {2, 48, 14, 26, 49}) heroes.append(first)["rid"] = id;
    });
    player.own("playerInfo", "sl", kPrice);
    EXPECT_TRUE(player.reads(text("Worthwhile_Recruit", "Wen Chou")));
    EXPECT_TRUE(player.reads("-33,900 Silver"));
    // 29,900 against a price of 33,900: the hero is still named, with the 4,000 that are missing.
    player.own("playerInfo", "sl", kPrice - 4000);
    EXPECT_TRUE(player.reads(text("Worthwhile_Missing", "4,000 Silver")));
    // One short of what the office asks for. With 153 the line changes from the next office to one
    // that can be had now.
    player.own("playerInfo", "ww", 152);
    EXPECT_TRUE(player.reads(text("Worthwhile_NextOffice", "Village Elder")));
    player.look("mission_rise");
    player.own("playerInfo", "ww", 153);
    EXPECT_TRUE(player.sees("Worthwhile_Office"));
    // 16,950, so half the price is missing. A hero that far off is no longer named.
    player.own("playerInfo", "sl", kPrice / 2);
    player.rest();
    EXPECT_FALSE(player.reads(text("Worthwhile_Recruit", "Wen Chou"))) << "that is far away";
}

// Merit for which nothing waits is told of once.
TEST(QuestsMission, namesTheBestUseOfIdleMerit) {
    Lord player;
    player.grow(12, 400);
    // A small sum isn't worth a word, and the target stays on the card.
    player.own("playerInfo", "jg", 100);
    player.target(126, 0);
    EXPECT_TRUE(player.reads("Xu Huang"));
    player.own("playerInfo", "jg", 1642);
    EXPECT_TRUE(player.reads("1,642 Merit idle"));
    player.look("mission_idle");
    player.tapNamed("target");
    player.rest();
    // The merit can go into a science or into training. Which is better depends on the tables, so
    // either window is accepted.
    EXPECT_TRUE(player.host.stage.sees(text("ArmyScienceView_RequiredMilitaryMedals")) ||
                player.host.stage.sees(text("ArmyTrainningView_StartTraining")));
    player.host.stage.back();
    // One more than before, and still idle. Since he has been told, the card keeps to his target.
    player.own("playerInfo", "jg", 1643);
    EXPECT_TRUE(player.reads("Xu Huang"));
}

// What a victory's merit is good for.
TEST(QuestsMission, tellsHowFarTheNextScienceIs) {
    Lord player;
    player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 12}, {"rid": 8, "lv": 12}])"));
    player.own("playerInfo", "gs", 1000);
    // Sets the merit and waits until the client's model has it, because tellNextStudy is called
    // directly and reads what the client knows at that moment.
    const auto hasMerit = [&](int merit) {
        player.own("playerInfo", "jg", merit);
        return player.patiently([=] { return gameWorld()->getModelPlayerInfo()->getJunGond() == merit; });
    };
    ASSERT_TRUE(hasMerit(0));
    player.rest();
    int price = 0;
    // Reads the price out of the sentence, so the test needs no figure from the tables. The price
    // has to be written without separators, as %d stops at the first character that is no digit.
    ASSERT_EQ(std::sscanf(tellNextStudy(0).c_str(), "0 of %d merit for", &price), 1) << tellNextStudy(0);
    ASSERT_TRUE(hasMerit(price));
    // The argument is the merit just won. With 1 he had one less than the price before, so this
    // victory brought him there. With 0 he had the price already, and nothing is said.
    EXPECT_TRUE(tellNextStudy(1).starts_with("You have the merit")) << tellNextStudy(1);
    EXPECT_EQ(tellNextStudy(0), "") << "he could have had it before";
}

// Who can't call up another army any more hears where there is food: at the market, as long as he can pay.
TEST(QuestsMission, leadsTheHungryToFood) {
    Lord player;
    player.own("playerInfo", "sl", 10'000);
    player.grow(21, 2500);
    player.target(126, 0);
    // Conscription is used up first, while there is still food: that alone must not send him to
    // the market.
    player.own("conscription", "ft", 0);
    player.own("playerInfo", "sn", 0);
    EXPECT_FALSE(player.sees("Worthwhile_Food"));
    player.own("playerInfo", "fd", 0);
    EXPECT_TRUE(player.sees("Worthwhile_Food"));
    player.look("mission_hungry");
    player.tapNamed("target");
    player.rest();
    EXPECT_TRUE(player.sees("FoodMarketView_FoodPrices"));
    player.host.stage.back();
    // Without silver the market is no help, so the card returns to the target.
    player.own("playerInfo", "sl", 0);
    EXPECT_TRUE(player.reads("Xu Huang")) << "there is nothing to buy it with";
}

// Who saves for his target hears of what is free first, and then of the host that he has never beaten.
TEST(QuestsMission, leadsWhoeverHasToSaveToWhatIsFree) {
    Lord player;
    // Silver, free conscription and the arena are closed before he grows, which leaves the free
    // things to be named one after the other: the levy, then the training, then the host.
    player.own("conscription", "ft", 0);
    player.own("arena", "cn", 0);
    player.own("playerInfo", "sl", 0);
    player.grow(20, 2000);
    player.target(130, 0); // the next levels of his hall
    EXPECT_TRUE(player.sees("Worthwhile_Levy"));
    // Uses up the levies, so the next free thing has to take their place.
    player.own("tax", "rt", 0);
    EXPECT_TRUE(player.reads(text("Worthwhile_Train", "Yue Jin")));
    player.own("train", "pn", 0); // no place for lessons
    EXPECT_TRUE(player.reads("Host of Luoyang"));
    player.look("mission_host");
    // One free call goes before the host again. Taken away, it gives the card back, so the order
    // depends on what is there now and not on what was shown before.
    player.own("conscription", "ft", 1);
    EXPECT_TRUE(player.sees("Worthwhile_Call"));
    player.look("mission_free_call");
    player.own("conscription", "ft", 0);
    EXPECT_TRUE(player.reads("Host of Luoyang"));
    player.tapNamed("target");
    player.rest();
    // The host is met on the battle map, and the tap has to lead there from the castle.
    EXPECT_EQ(player.scene(), "battleScene");
    player.save("mission_host_road");
}
