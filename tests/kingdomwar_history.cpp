// The kingdom war's books: the past kings, the rules, and the last wars.
#include "Classes/kingdomwar/KindomFightBattleHistoryView.h"
#include "Classes/kingdomwar/KindomFightKingView.h"
#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The times in the replies below are counted from here, in seconds. They are formatted as int,
// which ends at 2,147,483,647 and so leaves about 447 million seconds above this value.
constexpr int kOpening = 1'700'000'000;

// The window alone: the test is the server.
struct Reader {
    explicit Reader(Size shape = kShapes[0]) : host(shape) {
        // Called for its effect alone, as the result is dropped, and before the hour's message is
        // received.
        gameWorld()->getModelGameInfo();
        receiveArguments(messages.hour, formatString(R"([{"lst": %d, "ost": %d}])",
                                                     kOpening + 20 * calendar::kDay, kOpening));
        requests = std::make_unique<Requests>(host);
        LoadingMgr::shared()->reset(); // nobody answers the login
    }
    // Hands a reply straight to the game's receivers, as if the server had sent it, then steps the
    // stage once so that a test sees the window after it has taken the reply in.
    void say(ReplyId id, const std::string& arguments) {
        receiveArguments(id, arguments);
        LoadingMgr::shared()->reset();
        host.stage.step();
    }
    // So many kings, each crowned a year after the one before him. Odd ones won the contest for the throne.
    void showKings(int first, int end, int count) {
        // The range is half open, and "odd" refers to the index, not to the name: index 0 is King
        // 1, who reigns a day from the opening, index 1 is King 2, who starts a year later and
        // reigns a whole year. That is why the first test expects 500 to 500 A.D. for the one and
        // 501 to 502 for the other. With first equal to end the list is empty.
        std::string kings;
        for (int i = first; i < end; ++i)
            kings += formatString(
                R"(%s{"hi": %d, "na": "King %d", "ti": "Han", "ki": %d, "sy": %d, "ey": %d, "htg": %d})",
                i > first ? "," : "", i + 1, i + 1, i % 3, kOpening + i * calendar::kYear,
                kOpening + i * calendar::kYear + (i % 2 ? calendar::kYear : calendar::kDay), i % 2);
        // count is the number of kings in the whole history, not in this reply, so it may exceed
        // end: 7 with the range 0 to 6 promises a second page.
        say(messages.warKings,
            formatString(R"([0, {"ksi": %d, "si": %d, "ei": %d, "kl": [%s]}])", count, first, end, kings));
    }

    Host host;
    // Made from host and declared after it, so it is destroyed first.
    std::unique_ptr<Requests> requests;
};

} // namespace

TEST(KingdomWarHistory, tellsOfThePastKings) {
    for (const Size shape : kShapes) {
        Reader reader(shape);
        Stage& stage = reader.host.stage;
        reader.host.scene()->addChild(screens::create("KindomFightKingView"));
        // Nothing answers by itself here: the window's request is checked first, and showKings
        // then plays the server's part.
        EXPECT_EQ(reader.requests->get(1), "warKings [0,6]");
        reader.showKings(0, 6, 7);
        EXPECT_TRUE(stage.sees("1/2"));
        EXPECT_TRUE(stage.sees(text("KindomFightKingHistoryItemView_GetFromSanGuo", "500 A.D.")));
        EXPECT_TRUE(stage.sees(text("KindomFightKingHistoryItemView_LianRen", "500 A.D.", "500 A.D.", 1)));
        EXPECT_TRUE(stage.sees(text("KindomFightKingHistoryItemView_GetFromKingWar", "501 A.D.")));
        EXPECT_TRUE(stage.sees(text("KindomFightKingHistoryItemView_LianRen", "501 A.D.", "502 A.D.", 2)));
        reader.host.look("kingdomwar_kings");

        stage.tap(text("ResourceView_NextZone"));
        // Pages hold six, so the second would run from 6 to 12, but the request stops at the 7
        // kings there are.
        EXPECT_EQ(reader.requests->get(1), "warKings [6,7]");
        reader.showKings(6, 7, 7);
        EXPECT_TRUE(stage.sees("King 7"));
        // The new page replaces the old one and is not added below it.
        EXPECT_FALSE(stage.sees("King 6"));

        // An empty history arriving in the open window clears the rows, shows the hint and takes
        // the paging button away.
        reader.showKings(0, 0, 0);
        EXPECT_TRUE(stage.sees(text("KingHistoryView_NullTips")));
        EXPECT_FALSE(stage.sees(text("ResourceView_NextZone")));
        reader.host.look("kingdomwar_no_kings");
    }
}

// Of a server on which many have worn the crown.
TEST(KingdomWarHistory, isTurnedToItsEndAndBack) {
    Player player;
    // Enough time for more than six kings to be crowned. With six or fewer there would be one page
    // and nothing to turn, which the ASSERT below guards against.
    player.server.jump(36.0 * calendar::kDay);
    player.start();
    player.play("Zhao");
    ActiveOption::openOver("KindomFightKingView");
    EXPECT_TRUE(player.reads("1/"));
    // A reference to the live model, so the loops below see the indexes move with each page. The
    // first name, in contrast, is copied while its page is loaded.
    const KingHistoryModelData& history = *gameWorld()->getKingHistoryModelData();
    ASSERT_GT(history.getkingHistoryListSize(), 6);
    const std::string first = history.getKingHistoryItemsItem(0).getname();
    // Turning back on the first page moves nothing and only brings up a hint; the last page
    // answers a further step forward in the same way.
    player.press("ResourceView_LastZone");
    EXPECT_TRUE(player.sees("KindomFightApplyListView_FirstPage"));
    while (history.getendIndex() < history.getkingHistoryListSize()) player.press("ResourceView_NextZone");
    // How many kings there are depends on the played server, so the loops turn pages by the
    // model's indexes and not a fixed number of times.
    EXPECT_FALSE(player.host.stage.sees(first));
    player.save("kingdomwar_last_kings");
    player.press("ResourceView_NextZone");
    EXPECT_TRUE(player.sees("KindomFightApplyListView_LastPage"));
    while (history.getstartIndex() > 0) player.press("ResourceView_LastZone");
    EXPECT_TRUE(player.reads(first));
    player.host.stage.back();
    EXPECT_FALSE(player.host.stage.sees(first));
}

TEST(KingdomWarHistory, explainsTheRules) {
    for (const Size shape : kShapes) {
        Reader reader(shape);
        Stage& stage = reader.host.stage;
        int event = 0;
        // Takes the place of triggerGuideEvent while it lives. It writes into event, which is
        // declared earlier and therefore outlives it.
        const Answering tutorial(hooks::GuideMgr::triggerGuideEvent, [&](int raised) { event = raised; });
        KindomFightKingView::switchTableViewBattleReportView();
        reader.showKings(0, 0, 0);
        reader.host.look("kingdomwar_rules");

        // Each band once, in rising order: from its first line on, the table reads like the rules.
        const std::vector<std::string> texts = stage.texts();
        // From here the cells are read on without a further search, five to a row, so a missing,
        // extra or misplaced cell shifts all that follow. If the first band is not found, each row
        // reads as an empty string and fails, and the iterator never passes the end.
        auto at = std::ranges::find(texts, "0-500");
        for (const char* const row :
             {"0-500 0% 0 0% 0%", "501-1000 1% 100 2% 1%", "1001-1500 3% 200 6% 3%",
              "1501-2000 5% 300 10% 5%", "2001-2500 7% 400 16% 8%", "2501-3500 9% 500 24% 12%",
              "3501-4500 11% 600 32% 16%", "4501-5500 13% 700 42% 21%", "5501-6500 15% 800 52% 26%",
              "6501-7500 17% 900 64% 32%", "7500+ 20% 1000+ 80% 40%"}) {
            std::string read;
            for (int cell = 0; cell < 5 && at != texts.end(); ++cell) read += (cell ? " " : "") + *at++;
            EXPECT_EQ(read, row);
        }
        stage.back();
        // event began at 0, so this number can only have come through the hook.
        EXPECT_EQ(event, 72000);
        EXPECT_FALSE(stage.sees(text("KindomFightKingView_Help")));
    }
}

TEST(KingdomWarHistory, playsTheBattlesOfTheLastWars) {
    for (const Size shape : kShapes) {
        Reader reader(shape);
        Stage& stage = reader.host.stage;
        std::string played;
        // Keeps the report that would be played, so no battle has to run in the test.
        const Answering replay(hooks::FightMgr::play, [&](const std::string& report) { played = report; });
        ui::add(reader.host.window(), KindomFightBattleHistoryView::getKindomFightBattleHistoryView(),
                {{96, 0}});
        EXPECT_EQ(reader.requests->get(1), "pastWars []");
        std::string wars;
        // The second report carries the index of its war, so what is played tells which row was
        // tapped. The war with index 2 gets no first report.
        for (int i = 0; i < 4; ++i)
            wars += formatString(
                R"(%s{"by": %d, "fwi": 0, "ffi": 1, "fb": "%s", "swi": 2, "sfi": 0, "sb": "second%d", "wki": 2, "kn": "Emperor %d"})",
                i ? "," : "", 501 + i, i == 2 ? "" : "first", i, i);
        reader.say(messages.pastWars, "[0, {\"bh\": [" + wars + "]}]");
        EXPECT_TRUE(stage.sees("Emperor 2"));
        // Four wars were sent, but the window shows no more than the first three of them.
        EXPECT_FALSE(stage.sees("Emperor 3"));
        reader.host.look("kingdomwar_wars");

        stage.tap(text("KindomFightBattleHistory_First")); // of the third war, whose report is gone
        EXPECT_EQ(played, "");
        // The same row still plays its other report: a missing one blocks only its own button.
        stage.tap(text("KindomFightBattleHistory_Second"));
        EXPECT_EQ(played, "second2");
    }
}
