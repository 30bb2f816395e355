// The tasks of a day, played by taps: taken, given up, finished for gold and collected.
#include "Classes/models/ModelDailyQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/DailyQuestDataMgr.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Named.h"
#include "rules/DailyQuestRules.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The number itself goes into the field rg of playerInfo, so a test can change the lord's grade
// later by writing another of these values there.
enum VipGold { kVip0 = 0, kVip2 = 500, kVip4 = 2000 }; // bought in all

// A player with a grown castle and exactly 100 gold. The tests count from that sum: one paid step
// of 10 leaves 90, a second leaves 80.
class Lord : public Player {
public:
    explicit Lord(VipGold vip = kVip0, Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 45}, {"rid": 2, "lv": 20}])"));
        own("playerInfo", "rg", int(vip));
        fill("gl", 100);
    }
    // Puts a list of tasks on the server and waits until the client's model agrees. accepted is an
    // index into tasks, with -1 for none. The wait compares that index, the finished count and the
    // length of the list, not the tasks themselves, so the rest afterwards has to stay.
    void offer(const char* tasks, int accepted = -1, int finished = 0) {
        own("dailyQuest", "ai", accepted);
        own("dailyQuest", "cn", finished);
        own("dailyQuest", "cl", json::parse(tasks));
        const size_t count = json::parse(tasks).size();
        EXPECT_TRUE(patiently([=] {
            const ModelDailyQuest* const daily = gameWorld()->getModelDailyQuest();
            return daily->getAcceptedQuestIndex() == accepted && daily->getTodayCompletedNum() == finished &&
                   daily->getCurrentCanChoiceQuestList().size() == count;
        }));
        rest();
    }
    void open() {
        hooks::MissionView::switchToDailyView();
        rest();
    }
    int accepted() const { return has("dailyQuest", "ai").asInt(); }
    int finished() const { return has("dailyQuest", "cn").asInt(); }
    // The button has to be on the stage, since the result of the lookup is used unchecked. What
    // comes back is a point, not the button: hammering it goes on hitting the same place after the
    // button has made way for another.
    Point placeOf(const char* button) { return ui::named(button)->getWorldBox().centre(); }
    // The names come in the order of the array below, wherever the buttons stand on the screen, so
    // an expected string has to keep that order: "finish task" comes before "give up task".
    std::string buttons() const {
        std::string shown;
        for (const char* const name :
             {"other tasks", "finish task", "accept task", "give up task", "draw task"})
            if (ui::named(name)) shown += std::string(shown.empty() ? "" : ", ") + name;
        return shown;
    }
    // Finds the row of each task by its description and lists the ids by height. A task without a
    // row is left out. Two tasks of the same type and level would find the same row, so the lists
    // used here must differ in one of them.
    std::string order() const { // of the tasks, from the top
        std::vector<std::pair<float, int>> rows;
        for (const ModelDailyQuestData& task :
             gameWorld()->getModelDailyQuest()->getCurrentCanChoiceQuestList()) {
            const Node* const row =
                host.stage.find(DailyQuestDataMgr::getDescription(task.getType(), task.getLevel()));
            // The height is negated because y grows upwards: rows at 400 and 300 become -400 and
            // -300, and sorting puts the higher one first.
            if (row) rows.emplace_back(-row->getWorldBox().centre().y, task.getId());
        }
        std::ranges::sort(rows);
        return join(rows, [](const auto& row) { return convertToString(row.second); });
    }
};

// Tasks are known by their index in this list. The levels 3, 7, 5, 7 belong to 0, 1, 2, 3, and the
// two sevens show what happens to equals.
constexpr char kTasks[] = R"([{"tp": 0, "lv": 3, "ft": 0}, {"tp": 5, "lv": 7, "ft": 0},
                              {"tp": 8, "lv": 5, "ft": 0}, {"tp": 1, "lv": 7, "ft": 0}])";

} // namespace

TEST(QuestsDaily, leadFromTheListToTheReward) {
    for (const Size shape : kShapes) {
        Lord player(kVip4, shape);
        player.offer(kTasks);
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        player.open();
        // Levels 7, 7, 5, 3 from the top: 1 and 3 are equal and keep the order of the list.
        EXPECT_EQ(player.order(), "1 3 2 0"); // by their stars
        EXPECT_EQ(player.buttons(), "other tasks, accept task");
        player.look("daily_offered");

        player.tap(DailyQuestDataMgr::getDescription(daily::AttackLord, 5));
        // The place is taken once, before the first tap. The taps that follow the accepting one
        // land on whatever has come there, and must not open the question about giving up, which
        // is checked below.
        player.hammer(player.placeOf("accept task"));
        player.rest();
        EXPECT_EQ(player.accepted(), 2);
        // The accepted task moves to the top, and the others keep their order.
        EXPECT_EQ(player.order(), "2 1 3 0");
        EXPECT_EQ(player.buttons(), "other tasks, finish task, give up task");
        EXPECT_FALSE(player.host.stage.sees(text("DailyTaskView_ComfirmGiveUpCurrentTasks")));
        player.look("daily_accepted");
        // Every shape gets as far as the two pictures; the rest runs in the first shape alone.
        if (shape != kShapes[0]) continue; // it goes on alike in all of them

        player.tap(DailyQuestDataMgr::getDescription(daily::Levy, 3)); // another one
        player.tapNamed("accept task");
        EXPECT_TRUE(player.sees("DailyTaskView_GiveUpAndTryAgain"));
        player.pass(2);
        player.look("daily_other");
        // The accepted task has to be chosen again, because with another one chosen the window
        // offers "accept task" in place of "give up task".
        player.tap(DailyQuestDataMgr::getDescription(daily::AttackLord, 5));
        player.tapNamed("give up task");
        player.save("daily_question");
        player.press("Common_Comfirm");
        player.rest();
        EXPECT_EQ(player.accepted(), -1);

        // The first task has ft equal to its lv, 5 of 5, which turns "finish task" into "draw
        // task". With five finished already, its reward makes the sixth and last of the day.
        player.offer(R"([{"tp": 0, "lv": 5, "ft": 5}, {"tp": 5, "lv": 1, "ft": 0}])", 0, 5);
        EXPECT_EQ(player.buttons(), "other tasks, draw task");
        player.look("daily_done");
        // Taken before the hammering, so that a reward paid twice would show as 1200 in place of
        // 600.
        const int merit = player.purse("jg");
        player.hammer(player.placeOf("draw task"));
        EXPECT_TRUE(player.reads("+" + convertToString(daily::getMerit(daily::Levy, 5))));
        player.host.stage.save("daily_reward");
        player.rest();
        EXPECT_EQ(player.purse("jg"), merit + 600);
        EXPECT_EQ(player.accepted(), -1); // a tap too many takes no other task
        EXPECT_TRUE(player.reads("6/6"));
        player.tapNamed("accept task");
        EXPECT_TRUE(player.reads(text("DailyTaskView_DailyTasksOver", "6", "6")));
        player.press("Common_Comfirm");

        // A whole day in seconds: the count of finished tasks starts again at 0.
        player.server.jump(86400);
        EXPECT_TRUE(player.reads("0/6"));
    }
}

TEST(QuestsDaily, areFinishedAndExchangedForGold) {
    Lord player(kVip4);
    player.offer(kTasks, 1);
    player.open();
    player.tapNamed("finish task");
    EXPECT_TRUE(player.reads(text("DailyTaskView_ComfirmCompleteSpendGold", "10")));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.reads("+840"));
    player.rest();
    EXPECT_EQ(player.finished(), 1);
    EXPECT_EQ(player.purse("gl"), 90);

    // Asks for other tasks, looks for the price in the question and agrees. It doesn't rest at the
    // end, so that a caller can still read the message that answers; whoever wants the purse or
    // the new list has to rest first.
    const auto exchange = [&](int price = 10) {
        player.tapNamed("other tasks");
        EXPECT_TRUE(player.reads(convertToString(price)));
        player.press("Common_Comfirm");
    };
    player.offer(kTasks);
    exchange();
    player.rest();
    EXPECT_EQ(player.purse("gl"), 80);
    // The list on the server is no longer the one that was written there, so the 10 gold did buy
    // something.
    EXPECT_NE(player.has("dailyQuest", "cl"), json::parse(kTasks));

    // From here on every exchange is refused, each for its own reason: a task is accepted, the
    // day's six are done, the lord has bought no gold, and at last the purse is too small. Each
    // offer clears the reason before it.
    player.offer(kTasks, 0);
    exchange();
    EXPECT_TRUE(player.sees("DailyTaskView_GiveUpAndTryAgain"));
    player.offer(kTasks, -1, 6);
    exchange();
    EXPECT_TRUE(player.reads(text("DailyTaskView_DailyTasksOver", "6", "6")));
    player.own("playerInfo", "rg", int(kVip0));
    player.fill("gl", 9);
    exchange();
    EXPECT_TRUE(player.sees("DailyGoalList_RefreshDailyView_None_Vip"));
    // An open list with nothing accepted and nothing finished, so that the 8 gold against a price
    // of 10 are what is left to refuse.
    player.offer(R"([{"tp": 0, "lv": 9, "ft": 0}])");
    player.own("playerInfo", "rg", int(kVip2));
    player.fill("gl", 8);
    player.tapNamed("other tasks");
    EXPECT_TRUE(player.reads(text("DailyTaskView_TaskListRefreshComfirm", "10")));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("DailyTaskView_GoldNotEnough"));
    EXPECT_EQ(player.purse("gl"), 8);
}

TEST(QuestsDaily, bearAnImpatientGuest) {
    Lord player(kVip4);
    // Hammers a button, then the answer to its question, and rests after both. The question must
    // still be open after the first round, so those taps neither agree nor close it, and gone
    // after the second, so that no further one has opened.
    const auto hammerOut = [&](const char* button) { // and its question
        player.hammer(player.placeOf(button));
        player.rest();
        EXPECT_TRUE(player.host.stage.sees(text("Common_Comfirm"))) << button;
        player.hammer(player.host.stage.find(text("Common_Comfirm"))->getWorldBox().centre());
        player.rest();
        EXPECT_FALSE(player.host.stage.sees(text("Common_Comfirm"))) << button;
    };
    player.offer(kTasks, 2);
    player.open();
    hammerOut("give up task");
    EXPECT_EQ(player.accepted(), -1);
    hammerOut("other tasks");
    // One exchange at 10 from 100: giving up before it was free, and the hammering paid once.
    EXPECT_EQ(player.purse("gl"), 90);
    player.offer(kTasks, 2);
    hammerOut("finish task");
    EXPECT_EQ(player.purse("gl"), 80);
    EXPECT_EQ(player.finished(), 1);
    EXPECT_EQ(player.accepted(), -1);

    // The request gets no answer at all. The client has to stop waiting by itself and say so, and
    // the same button must work again afterwards.
    player.server.fail(messages.acceptDailyQuest, practice::Fault::Hanging);
    player.tapNamed("accept task");
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("LoadingMgr_ObtainDataFail")); }));
    player.server.fail(messages.acceptDailyQuest, practice::Fault::None);
    player.tapNamed("accept task");
    player.rest();
    // Which task it is doesn't matter here, as long as one is accepted.
    EXPECT_GE(player.accepted(), 0);

    // A question outlives its task: nothing is paid for it.
    player.tapNamed("finish task");
    // Taken away on the server while the question is open, so the confirmation asks for a task
    // that is no longer accepted.
    player.own("dailyQuest", "ai", -1);
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("Common_IllegalOperate"));
    EXPECT_EQ(player.purse("gl"), 80);
}

TEST(QuestsDaily, areNotFinishedForGoldThatIsGone) {
    Lord player(kVip4);
    player.offer(kTasks, 1);
    player.open();
    // The lord has 100 gold and the price is 10, so the message can't come from his own purse: it
    // has to come from this answer.
    player.server.answer(messages.finishDailyQuest, json::parse("[1]"));
    player.tapNamed("finish task");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("DailyTaskView_GoldNotEnough"));
}

// A question left open overnight: the new day's tasks cost nothing, and nobody has seen them yet.
TEST(QuestsDaily, areNotExchangedUnseen) {
    Lord player(kVip4);
    player.offer(kTasks);
    player.open();
    player.tapNamed("other tasks");
    EXPECT_TRUE(player.host.stage.sees(text("Common_Comfirm")));
    player.server.jump(86400);
    // Nobody presses anything: the question has to close by itself when the day changes.
    EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees(text("Common_Comfirm")); }));
    EXPECT_NE(player.has("dailyQuest", "cl"), json::parse(kTasks));
    EXPECT_EQ(player.purse("gl"), 100);
}

// The list with the accepted task may come after the answer.
TEST(QuestsDaily, showTheAcceptedOne) {
    Lord player(kVip4);
    player.offer(kTasks);
    player.open();
    player.tap(DailyQuestDataMgr::getDescription(daily::Levy, 3));
    // Task 0 is chosen when the list arrives with task 2 accepted. The choice has to move to 2, or
    // "accept task" would still be shown.
    player.offer(kTasks, 2);
    EXPECT_EQ(player.buttons(), "other tasks, finish task, give up task");
}

// Nothing, too little, or what no table knows: no button minds. And a server that falls silent is asked
// again.
TEST(QuestsDaily, bearWhatTheServerSays) {
    Lord player(kVip4);
    player.server.fail(messages.dailyQuests, practice::Fault::Hanging);
    // Not through open(), which would rest before the message about the silence is looked for.
    hooks::MissionView::switchToDailyView();
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("LoadingMgr_ObtainDataFail")); }));
    player.server.fail(messages.dailyQuests, practice::Fault::None);
    // Types and a level beyond the tables, a list with a single task, and entries that aren't
    // tasks. Together with the accepted indexes -1, 0 and 7 they make nine messages, and 7 lies
    // beyond the end of every list.
    const char* const kLists[] = {R"([{"tp": 99, "lv": 5}, {"tp": -1, "lv": 3}, {"tp": 2, "lv": 99}])",
                                  R"([{"tp": 0, "lv": 1}])", "[1, [], null]"};
    for (const char* const list : kLists) {
        for (const int accepted : {-1, 0, 7}) {
            // Handed to the client directly, so the server's own state stays as it was and can be
            // asked for again at the end.
            receiveArguments(messages.dailyQuests,
                             formatString(R"([{"ai": %d, "hl": 99, "cl": %s}])", accepted, list));
            player.pass(0.2f);
            for (const char* const button : {"accept task", "give up task", "draw task", "finish task"}) {
                if (!ui::named(button)) continue;
                player.host.stage.tap(ui::named(button));
                player.pass(0.2f);
                // A question that has come up is answered here, so that it doesn't lie over the
                // next button.
                player.press(player.host.stage.sees(text("Common_Comfirm"))
                                 ? "Common_Comfirm"
                                 : "DailyTaskView_TodayCompleteTasks");
            }
        }
    }
    EXPECT_TRUE(player.complaint().empty()) << player.complaint();
    player.host.stage.back();
    player.open();
    EXPECT_EQ(player.buttons(), "other tasks, accept task");
}

// Outside types 0 to 8 and stars 1 to 10, the cases expect zero merit, no equipment and an empty
// description rather than a neighbour's row. Type 6 shows that a valid task may bring merit
// without equipment.
TEST(QuestsDaily, haveNamesAndRewardsWithinTheirTables) {
    const struct {
        int kind, stars, merit, gear;
        std::string words;
    } kCases[] = {
        {0, 5, 600, 4001, text("DailyQuestDataMgr_Desc_Levy", 5)},
        {1, 10, 6000, 4017, text("DailyQuestDataMgr_Desc_Other", text("DailyQuestDataMgr_GrainTrading"), 10)},
        {6, 5, 1500, 0, text("DailyQuestDataMgr_Desc_Arrive", 5)},
        {8, 10, 6000, 4018, text("DailyQuestDataMgr_Desc_Attack", 10)},
        {9, 1, 0, 0, ""},
        {-1, 1, 0, 0, ""},
        {0, 0, 0, 0, ""},
        {8, 11, 0, 0, ""},
    };
    for (const auto& [kind, stars, merit, gear, words] : kCases) {
        EXPECT_EQ(daily::getMerit(kind, stars), merit) << kind << " " << stars;
        EXPECT_EQ(daily::getEquipment(kind, stars), gear) << kind << " " << stars;
        EXPECT_EQ(DailyQuestDataMgr::getDescription(kind, stars), words);
    }
    // The result stays between 1 and 10, the range of stars that the cases above accept: 9 gives
    // 10, and 15 gives no more.
    EXPECT_EQ(daily::getMostStars(0), 1);
    EXPECT_EQ(daily::getMostStars(9), 10);
    EXPECT_EQ(daily::getMostStars(15), 10);
}
