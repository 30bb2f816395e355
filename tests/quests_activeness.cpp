// The day's activeness, played by taps: tasks with their links, and the six chests.
#include "Classes/models/ActiveRawMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Reward.h"
#include "practice/deeds.h"
#include "rules/ActivenessRules.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"
#include "tests/steps.h"

#include <gtest/gtest.h>

using namespace engine;
using practice::Deed;

namespace {

class Citizen : public Player {
public:
    // Enters the game first and grows afterwards, so the level is raised in a running game. The
    // shape is that of the screen.
    explicit Citizen(int level, Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        grow(level);
    }
    // The limits are exclusive: level 20 gives step 1000 and level 21 gives 2000. This method
    // hides the one of Player, which therefore has to be named in full.
    void grow(int level) { // the campaign has come as far as such a hall needs
        Player::grow(level, level > 40 ? 4000 : level > 20 ? 2000 : level > 9 ? 1000 : 0);
    }
    void open() {
        hooks::MissionView::switchToActiveView();
        rest();
    }
    // Replaces the day's list and adds nothing to it: after Levy 7, a call with Levy 5 leaves 5,
    // and a deed not named loses its count. The list is indexed by the deed's number, and places
    // skipped on the way stay null.
    void did(std::initializer_list<std::pair<Deed, int>> deeds) { // today
        Json::Value today = Json::arrayValue;
        for (const auto& [deed, times] : deeds) today[Json::ArrayIndex(deed)] = times;
        own("deeds", "today", today);
        hearOut();
        rest();
    }
    void followLink(int task) { // from wherever it stands in the list
        constexpr Point kLower{500, 240}, kHigher{500, 440};
        const std::string name = formatString("task %d", task);
        const Point corner = adapterGetLeftBottomOffset();
        // Drags the list upwards by 200 points at a time until the task's link exists, at most
        // eight times. The corner is added because the visible area starts elsewhere on other
        // screen shapes.
        for (int i = 0; i < 8 && !ui::named(name); ++i) host.stage.drag(corner + kLower, corner + kHigher);
        tapNamed(name);
        pass(1);
    }
    void tapChest(int chest) {
        host.stage.tap(ui::named(formatString("chest %d", chest)));
        rest();
    }
    bool isOpen() const { return host.stage.sees(text("ActiveView_ProjectContent")); }
};

std::string today(int points, int most) {
    const std::string words = text("ActiveProgressCell_TodayActive", points, most, std::string());
    // Keeps what stands before the first bracket, so the checks do not depend on what follows it.
    // If there is no bracket, the whole text remains.
    return words.substr(0, words.find('('));
}

} // namespace

TEST(QuestsActiveness, opensSixChestsADay) {
    for (const Size shape : kShapes) {
        Citizen player(21, shape);
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        player.open();
        EXPECT_TRUE(player.reads(today(0, 210)));
        player.look("activeness_morning");
        // Worked out by the rules for chest 3 at level 21, so the expected sum follows the tables
        // when they change.
        const int silver =
            activeness::getContents(
                3, "sl", ActiveRewardRawMgr::shared()->getActiveRewardRawByIndex(3).getRewardValue(), 21, 1)
                .amount;
        EXPECT_TRUE(player.reads(Reward{Reward::Silver, silver}.inWords())) << "on the chest itself";
        // With no points yet, the tap must name the contents and say that the activeness is not
        // enough.
        player.tapChest(3);
        EXPECT_TRUE(player.reads(text("ActiveView_ActiveNotEnough", silver, text("Common_SilverCoin"))));

        // These deeds make 88 points. The next chest is 12 away, at 100, so four chests can be
        // opened and two must wait.
        player.did(
            {{Deed::Levy, 7}, {Deed::CampaignVictory, 10}, {Deed::Strengthen, 5}, {Deed::Conscript, 3}});
        EXPECT_TRUE(player.reads(today(88, 210)));
        EXPECT_TRUE(player.reads(text("ActiveGiftCell_Next", 12)));
        player.pass(3);
        player.look("activeness_noon");    // four of them shine
        if (shape != kShapes[0]) continue; // it goes on alike in all of them

        const int before = player.purse("sl");
        // Many quick taps on one chest: the silver may be paid once, which the exact sum below
        // checks.
        player.hammer(ui::named("chest 3")->getWorldBox().centre());
        player.rest();
        EXPECT_EQ(player.purse("sl"), before + silver);
        player.pass(3); // he has read it
        player.tapChest(3);
        EXPECT_TRUE(player.sees("ActiveGiftCell_PacksGetOnce"));
        // The earlier deeds are named again because did() replaces the list; the online gifts are
        // what is new, and they bring the last two chests within reach.
        player.did({{Deed::Levy, 5},
                    {Deed::CampaignVictory, 10},
                    {Deed::Strengthen, 5},
                    {Deed::Conscript, 3},
                    {Deed::OnlineGift, 3}});
        const int gold = player.purse("gl");
        // Chest 3 is left out, having been opened above. The other five together must bring 20
        // gold.
        for (const int chest : {0, 1, 2, 4, 5}) {
            player.host.stage.tap(ui::named(formatString("chest %d", chest)));
            // Looked for right after the tap, before rest() gives the reward time to go away.
            EXPECT_TRUE(player.reads("+"));
            if (chest == 5) player.host.stage.save("activeness_reward");
            player.rest();
        }
        EXPECT_EQ(player.purse("gl"), gold + 20);
        EXPECT_EQ(player.has("activeness", "rw"), json::parse("[1, 1, 1, 1, 1, 1]"));
        player.pass(3);
        player.look("activeness_evening");

        // A day in seconds. The open window must go back to 0 points by itself, and chest 0 must
        // no longer count as taken.
        player.server.jump(86400); // and the window stays open
        EXPECT_TRUE(player.reads(today(0, 210)));
        player.tapChest(0);
        EXPECT_FALSE(player.host.stage.sees(text("ActiveGiftCell_PacksGetOnce")));
    }
}

TEST(QuestsActiveness, opensAllByOneTap) {
    Citizen player(21);
    player.open();
    player.did({{Deed::Levy, 7}, {Deed::CampaignVictory, 10}, {Deed::Strengthen, 5}, {Deed::Conscript, 3}});
    player.pass(1);
    // The button is hit repeatedly, yet the result must be the same as from one tap: the four
    // chests that 88 points allow, and not the last two.
    player.hammer(ui::named("collect all")->getWorldBox().centre());
    EXPECT_TRUE(player.patiently(
        [&] { return player.has("activeness", "rw") == json::parse("[1, 1, 1, 1, 0, 0]"); }));
    player.rest();
    EXPECT_EQ(getActiveness()->countRewards(), 0) << "nothing calls him there any more";
    EXPECT_TRUE(player.patiently([] { return !ui::named("collect all"); })) << "nor to his quests";
}

TEST(QuestsActiveness, opensChestsWhileTheFingerStays) {
    Citizen player(21);
    player.open();
    player.did({{Deed::Levy, 7}, {Deed::CampaignVictory, 10}, {Deed::Strengthen, 5}, {Deed::Conscript, 3}});
    EXPECT_TRUE(player.reads(today(88, 210)));
    player.pass(2);
    // Taken before the press, so that the finger is lifted at the very same point even if the
    // chest has changed by then.
    const Point chest = ui::named("chest 1")->getWorldBox().centre();
    player.host.stage.press(chest);
    const Json::Value all = json::parse("[1, 1, 1, 1, 0, 0]");
    EXPECT_TRUE(player.patiently([&] { return player.has("activeness", "rw") == all; }));
    player.save("activeness_all");
    player.pass(2);
    player.host.stage.release(chest);
    // Lifting the finger must not count as a tap on the chest, which is open by now and would
    // answer that it can be had once.
    EXPECT_FALSE(player.sees("ActiveGiftCell_PacksGetOnce"));
}

// Each link closes the window and leads to its place, as soon as its task is listed.
TEST(QuestsActiveness, leadsToWhereItsTasksAreDone) {
    Citizen player(1);
    // What he reads in the place of each task.
    const std::string kThere[] = {
        text("TaxView_ImproveLeviedNumMethod"),
        text("TaxView_ImproveLeviedNumMethod"),
        text("PlayerInfoView_OrderS"),
        text("EuipUpdateList_NoneEquipment_Tips"),
        text("ArmyView_Culture"),
        text("ResourceView_Own", 0, 1),
        text("FoodMarketView_FoodPrices"),
        text("CityPanelView_RemainTimes"),
        text("AppointView_HowToBuy"),
        text("ArenaView_MyWarReport"),
        text("WorldView_Raid"),
        text("ResourceView_GoFarm"),
        text("OfficialView_Promotion"),
        text("WorldView_NoFoe"),
        text("WorkShopView_FreeProductTimes"),
        text("WorkShopView_FreeProductTimes"),
        text("DailyTaskView_TodayCompleteTasks"),
        text("OnlineRewardDialogView_OnlineCountdown"),
        text("legion_legionDeclaration"),
        text("legion_legionDeclaration"),
        text("ArmyScienceView_MilitaryAircraft"),
    };
    // The texts are matched to the rows by index. A task added to the table needs its text at the
    // same place in the list, and the test stops here if the lengths differ.
    ASSERT_EQ(ActiveRawMgr::shared()->getLength(), int(std::size(kThere)));
    for (int task = 0; task < int(std::size(kThere)); ++task) {
        const ModelActiveRaw& row = ActiveRawMgr::shared()->getActiveRawByIndex(task);
        SCOPED_TRACE(row.getCondition());
        // Brings him to the very level the row requires, so a link that works later than its task
        // is listed will fail.
        player.grow(row.getRequireLevel());
        player.open();
        player.followLink(task);
        EXPECT_FALSE(player.isOpen());
        EXPECT_TRUE(player.reads(kThere[task]));
        player.save(formatString("activeness_link_%d", task));
        goHome(player);
        // Neighbouring tasks can share a text, as tasks 0 and 1 do. It must be gone before the
        // next turn, or the old screen would pass for the new one.
        EXPECT_FALSE(player.host.stage.sees(kThere[task]));
    }
}

TEST(QuestsActiveness, leadsAnImpatientGuestNoFarther) {
    Citizen player(1);
    player.open();
    const Json::Value before = player.has("playerInfo", "sl");
    // The first tap closes the window and leads to the hall; the later ones fall on whatever is
    // now under the finger. Unchanged silver shows that they collected nothing there.
    player.hammer(ui::named("task 0")->getWorldBox().centre()); // where the hall has its buttons
    player.rest();
    EXPECT_FALSE(player.isOpen());
    EXPECT_EQ(player.has("playerInfo", "sl"), before);
}

TEST(QuestsActiveness, bearsWhatTheServerSays) {
    Citizen player(10);
    player.open();
    // Lists longer than there are chests, an empty object, a bare number, and wrong types inside.
    // After each, the chests are tapped, since a wrong value may do its harm when it is used and
    // not when it arrives.
    for (const char* const day : {R"({"ms": [5, 1, 99], "rw": [1, 1, 1, 1, 1, 1, 1, 1], "rt": 1})", "{}", "7",
                                  R"({"ms": 4, "rw": {"a": 1}})"}) {
        receiveArguments(messages.activeness, formatString("[0, %s]", day));
        player.pass(0.2f);
        for (int chest = 0; chest < activeness::kChests; ++chest) player.tapChest(chest);
    }
    // The window is closed and opened again while the request hangs, so it has to report the
    // failure. Once the server answers, the window must fill without being opened anew.
    player.server.fail(messages.activeness, practice::Fault::Hanging);
    player.host.stage.back();
    hooks::MissionView::switchToActiveView();
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("LoadingMgr_ObtainDataFail")); }));
    player.server.fail(messages.activeness, practice::Fault::None);
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees("0/5"); })); // it asks again
}
