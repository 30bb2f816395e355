// What the operators tell the players: the notice board, and the line that runs over every screen.
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/models/Notice.h"
#include "Classes/runtime/Evening.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Setting.h"
#include "Classes/social/BroadcastView.h"
#include "Classes/social/ScrollBroadcastView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/system/clock.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"
#include "tests/webserver.h"

#include <gtest/gtest.h>

using namespace engine;
using practice::Fault;

namespace {

constexpr char kBoard[] = "The Practice Ground";

class Reader : public Player {
public:
    explicit Reader(Size shape = kShapes[0]) : Player(shape) {}
    void enter() {
        start();
        play("Zhao");
        hearNotice();
    }
    void tapNotice() { // the castle's button
        rest();
        // The spot is measured from the visible area, not the whole window, and keeps 78 from its
        // far end in height. With a visible height of 640 it lies 562 above the origin, so it
        // moves along with the shape of the screen.
        host.stage.tap(adapterGetdScnVisibleOrigin() + Point{386, adapterGetVisibleSize().height - 78});
    }
};

} // namespace

TEST(SocialNews, boardIsReadInTheCastle) {
    constexpr Point kBack{930, 610};
    for (const Size shape : kShapes) {
        Reader reader(shape);
        reader.enter();
        reader.tapNotice();
        EXPECT_TRUE(reader.reads(kBoard));
        reader.save("notice_board");
        reader.tapAt(kBack);
        EXPECT_FALSE(reader.host.stage.sees(kBoard));

        reader.tapNotice();
        reader.press("PayChannelView_SummitConfirm");
        reader.save("notice_board_question");
        EXPECT_FALSE(reader.host.stage.sees(kBoard));
    }
}

TEST(SocialNews, boardHoldsLongTitles) {
    Reader reader;
    reader.enter();
    std::string title = "What is new";
    while (title.size() < 150) title += " in the north and in the south";
    Json::Value board;
    // The mark at the end makes the main title differ from the entry's title. Both are looked up
    // by their text below, and two equal ones could not be told apart.
    board["MainTitle"] = title + "!";
    board["data"][0]["title"] = title;
    board["data"][0]["context"].append("Everything.");
    reader.server.answer("board", board);
    reader.tapNotice();
    EXPECT_TRUE(reader.reads(title));
    for (const std::string& text : {title, title + "!"})
        EXPECT_LT(reader.host.stage.find(text)->getWorldBox().right(), 900) << text;
    reader.save("notice_board_long");
}

TEST(SocialNews, boardThatIsNotThereDoesNoHarm) {
    Reader reader;
    const std::string board = reader.server.url("/notices/board.json");
    const struct {
        std::string url;
        Fault fault;
        const char* answer;
    } kCases[] = {
        {board, Fault::Stopped, "RegisterView_ConnError"},
        {board, Fault::Failing, "RegisterView_ConnError"},
        {"file://" SOURCE_FOLDER "/practice/setup.json", Fault::None, "RegisterView_ConnError"},
        {"", Fault::None, "BroadcastView_NoNotice"},
    };
    reader.start(); // not connected to a game yet
    EXPECT_TRUE(reader.logsIn());
    for (const bool isInGame : {false, true}) {
        if (isInGame) reader.play("Zhao");
        for (const auto& [url, fault, answer] : kCases) {
            // Set for each case, also when it is Fault::None, so that the fault of the case before
            // is taken back. The last case ends with none, and the board opened at the end of the
            // test needs that.
            reader.server.fail("board", fault);
            BroadcastView::open(url);
            EXPECT_TRUE(reader.sees(answer)) << url;
            // The first three cases expect the same words. The pause lets them disappear, or those
            // of one case would pass for the answer to the next.
            reader.pass(5);
        }
        EXPECT_EQ(reader.complaint(), "");
    }
    reader.tapNotice(); // nothing lies over it
    EXPECT_TRUE(reader.reads(kBoard));
}

TEST(SocialNews, boardComesWithTheStartScreen) {
    Reader reader;
    reader.server.setup([](Json::Value& setup) {
        // The assignment returns the copy under "settings", so the new beginDate goes there alone
        // and the top-level notice keeps its own date.
        Json::Value& notice = setup["settings"]["notice"] = setup["notice"];
        notice["beginDate"] = "2001-01-01 00:00:00";
    });
    reader.start();
    EXPECT_TRUE(reader.reads(kBoard));
    reader.host.stage.back();
    reader.play("Zhao");
}

TEST(SocialNews, boardOpensOnceADayForEachVersion) {
    constexpr char kUrl[] = "http://board";
    constexpr int kHour = 3600;
    const struct {
        int later, version;
        const char* url;
        bool opens;
    } kSteps[] = {{0, 1, kUrl, true},        {0, 1, kUrl, false}, {kHour, 1, kUrl, false}, {0, 2, kUrl, true},
                  {0, 3, "", false},         {0, 3, kUrl, false}, // asked for on this day already
                  {2 * kHour, 3, kUrl, true}};                    // midnight, by UTC, has passed
    Host host;
    // 1,700,000,000 is 22:13:20 by UTC. Taking off 13 minutes 20 seconds gives 22:00, and another
    // half hour gives 21:30. The steps add up from there: the third happens at 22:30 and the last
    // at 00:30 on the next day.
    clock::stopAt(1'700'000'000 - 13 * 60 - 20 - kHour / 2); // 21:30 by UTC
    for (const auto& [later, version, url, opens] : kSteps) {
        clock::advance(later);
        // A new object for each step, so what has been opened on which day must be kept outside of
        // it. With the memory in the Notice itself, the second step would open again.
        Notice notice;
        notice.load(json::parse(formatString(
            R"({"beginDate": "2001-01-01 00:00:00", "endDate": "2999-12-31 23:59:59", "url": "%s", "ver": %d})",
            url, version)));
        EXPECT_EQ(notice.isShow(), opens) << version;
    }
}

// --- the banner

namespace {

constexpr float kRun = ScrollBroadcastView::kScrollTime;

// The autumn line goes in as JSON, not as plain text, so a caller may also pass an empty object or
// null. By default the dates reach from 2001 to 2999, and only a test that sets them has to think
// of them.
std::string broadcast(const char* autumn, int pause = 0, const char* begin = "2001-01-01 00:00:00",
                      const char* end = "2999-12-31 23:59:59") {
    return formatString(R"({"beginDate": "%s", "endDate": "%s", "intervalSecond": %d, "txt2": %s})", begin,
                        end, pause, autumn);
}

// A game of which only the banner can be seen.
class Street : public Host {
public:
    Street() {
        add(screens::create("ScrollBroadcastView"));
        gameWorld()->getModelGameInfo();
        // 172801 seconds are two days of 86400 and one second, which puts the game on day 2,
        // counted from 0, and so on "txt2". 39600 is 11 times 3600.
        receiveArguments(messages.hour,
                         R"([{"ost": 0, "lst": 172801, "sst": 39600}])"); // it is autumn, 11:00
    }
    void load(const std::string& document) { hooks::ScrollBroadcast::loadData(json::parse(document)); }
    // Time passes in frames of half a second: read(2) runs four of them, and a rest shorter than
    // half a second is dropped. The result joins whatever texts are on the stage, so it equals the
    // banner's line only if nothing else is shown.
    std::string read(float later) {
        while ((later -= 0.5f) >= 0) stage.frame(0.5f);
        return join(stage.texts(), [](const std::string& text) { return text; });
    }
};

} // namespace

TEST(SocialNews, lineIsThatOfTheSeasonAndTheHour) {
    constexpr char kPlain[] = R"({"content": "Autumn!"})";
    // The tips go before "content", and at 11:00 the first one that fits wins. Dawn ended a second
    // earlier, at 10:59:59; Tea, 8:00 to 12:00, and Lunch, 10:00 to 14:00, both fit, and Tea is
    // listed first. Hours may come without minutes or seconds.
    const struct {
        std::string document, line;
    } kCases[] = {
        {broadcast(kPlain), "Autumn!"},
        {broadcast("{}"), "Autumn!"}, // stays from before
        {broadcast(R"({"content": "Day", "tipsByTime": [
            {"txt": "Dawn", "bginTime": "5", "endTime": "10:59:59"},
            {"txt": "Tea", "bginTime": "8:00:00", "endTime": "12"},
            {"txt": "Lunch", "bginTime": "10:00", "endTime": "14:00"}]})"),
         "Tea"},
        {broadcast(kPlain, 0, "2999-01-01 00:00:00"), ""},
        {broadcast(kPlain, 0, "2001-01-01 00:00:00", "2002-01-01 00:00:00"), ""},
        {broadcast(kPlain, 0, "2001-01-01 00:00:00", "for ever"), ""},
        {R"(["txt2"])", ""},
    };
    // One banner goes through the whole table, so the order of the rows counts: the second has no
    // line of its own and shows that of the first.
    Street street;
    for (const auto& [document, line] : kCases) {
        street.load(document);
        EXPECT_EQ(street.read(kRun + 3), line) << document;
    }
}

// Of what is on tonight he hears only where he may take part, and in which place he stands.
TEST(SocialNews, eveningIsToldToWhoeverHasAPartInIt) {
    // A ":" among the words left out stands for no time of day at all, so nothing is announced.
    // The levels 24 and 23 mark the border for what happens at 21:00. The 167 is the arena's "cr"
    // loaded below, expected in winter at 19 but no longer at 22.
    const struct {
        calendar::Season season;
        int hour, level;
        std::vector<std::string> says, leavesOut;
    } kCases[] = {
        {calendar::Winter, 19, 38, {"20:00 to 23:00", "22:00", "167"}, {"21:00"}},
        {calendar::Winter, 22, 38, {"20:00 to 23:00"}, {"167"}},
        {calendar::Summer, 9, 38, {"20:00 to 23:00", "21:00", "20:50"}, {"167"}},
        {calendar::Summer, 9, 24, {"20:00 to 23:00", "21:00", "20:50"}, {}},
        {calendar::Summer, 9, 23, {"20:00 to 23:00"}, {"21:00"}},
        {calendar::Spring, 9, 38, {"20:00 to 23:00"}, {"21:00"}}, // the server is too young for a throne
        {calendar::Summer, 23, 38, {}, {":"}},
        {calendar::Winter, 19, 9, {}, {":"}},
    };
    Street street;
    street.load(broadcast(R"({"content": "Autumn!"})"));
    for (const auto& [season, hour, level, says, leavesOut] : kCases) {
        const int64_t now = season * calendar::kDay + 3600 * hour + 60;
        receiveArguments(messages.hour, formatString(R"([{"ost": 0, "lst": %d, "sst": %d}])", now, now));
        gameWorld()->getModelPlayerInfo()->load(
            json::parse(formatString(R"({"lv": %d, "gs": 4000, "kid": 1})", level)));
        gameWorld()->getModelArena()->load(json::parse(R"({"cr": 167})"));
        const std::string line = tellEvening();
        for (const std::string& words : says) EXPECT_NE(line.find(words), line.npos) << line << hour;
        for (const std::string& words : leavesOut) EXPECT_EQ(line.find(words), line.npos) << line << hour;
    }
    street.read(2);
    hooks::ScrollBroadcast::say("Tonight!");
    EXPECT_EQ(street.read(2), "Tonight!");
    EXPECT_EQ(street.read(kRun), "Autumn!") << "and then the operators have their say";
}

TEST(SocialNews, ownLegionsSiegeIsToldWithItsFoe) {
    // The place in "an" decides the hour: an attacker in the first slot comes at 20:00, one in the
    // second at 20:20. In the third row the Cranes are neither owner nor attacker, so there is
    // nothing to tell.
    const struct {
        const char *siege, *words;
    } kCases[] = {
        {R"({"rid": 2, "ol": "", "an": ["Cranes", ""], "al": [12, -1]})",
         "Tonight: 20:00, your legion storms Xiapi, which Lu Bu defends."},
        {R"({"rid": 2, "ol": "Cranes", "an": ["", "Tigers"], "al": [-1, 12]})",
         "Tonight: 20:20, your legion defends Xiapi against Tigers."},
        {R"({"rid": 2, "ol": "Geese", "an": ["Tigers", ""], "al": [12, -1]})", ""},
    };
    Host host;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"legionId": 3, "ln": "Cranes"})"));
    receiveHour(calendar::Spring, 19, 0);
    for (const auto& [siege, words] : kCases) {
        gameWorld()->getModelSeigeCity()->load(json::parse(siege));
        EXPECT_EQ(tellSiege(), words);
    }
    receiveHour(calendar::Spring, 20, 40);
    EXPECT_EQ(tellSiege(), "");
}

TEST(SocialNews, lineRunsThroughAndComesBack) {
    const std::string line(300, 'x');
    Street street;
    street.load(broadcast(formatString(R"({"content": "%s"})", line).c_str(), 60));
    // Counted from the start, the line is there at 2 and at kRun - 1, gone at kRun + 1 and kRun +
    // 59, and back at kRun + 62, since the pause of 60 seconds begins when the run ends.
    EXPECT_EQ(street.read(2), line);
    EXPECT_EQ(street.read(kRun - 3), line);
    EXPECT_EQ(street.read(2), "");
    EXPECT_EQ(street.read(58), "");
    EXPECT_EQ(street.read(3), line);
    // The clock is put back an hour in the middle of the second run, yet the pause still lasts 60
    // seconds. A pause measured by this clock would keep the line away for an hour more.
    clock::stopAt(clock::seconds() - 3600); // the device's was fast
    EXPECT_EQ(street.read(kRun + 30), "");
    EXPECT_EQ(street.read(33), line);
}

// The operators change it line by line, and everybody hears of each change.
TEST(SocialNews, lineIsFetchedOnceForManyChanges) {
    WebServer web;
    Street street;
    Setting::shared()->load(json::parse(formatString(R"({"noticeUrl": "%s"})", web.url())));
    for (int i = 0; i < 50; ++i) {
        receiveArguments(messages.broadcastChanged, "[]");
        street.stage.frame();
    }
    street.read(2);
    EXPECT_TRUE(street.stage.until([&] { return !web.getRequests().empty(); }));
    EXPECT_EQ(web.getRequests().size(), 1u);
}

TEST(SocialNews, lineWaitsWhileSomebodySpeaks) {
    Street street;
    // With 600 seconds between two runs, a line that shows up again soon after it was hidden is
    // the same run going on and not a new one.
    street.load(broadcast(R"({"content": "Autumn!"})", 600));
    const auto isReadAfter = [&](float seconds) {
        street.read(seconds);
        return street.stage.sees("Autumn!");
    };
    EXPECT_TRUE(isReadAfter(5));
    auto* const speaker = street.add(make<Layer>());
    speaker->setModal(TouchPriority::Dialogs);
    EXPECT_FALSE(isReadAfter(kRun));
    speaker->removeFromParent();
    EXPECT_TRUE(isReadAfter(1)) << "and goes on where it was";
    const auto* const line = ScrollBroadcastView::shared();
    FlyWordView::playScoreAnimation({{Reward::Silver, 1660}}, line->getWorldBox().centre());
    EXPECT_FALSE(isReadAfter(0.5f)) << "nor does it run over a reward";
    // Six seconds of the run are over when the reward comes. This wait takes it to kRun - 2 at the
    // most, and the next six to kRun + 4, which leaves less than four seconds for the reward to
    // hold it up.
    EXPECT_TRUE(isReadAfter(kRun - 8));
    EXPECT_FALSE(isReadAfter(6));
}

TEST(SocialNews, lineIsReadInTheCastleAndRenewed) {
    constexpr double kTwoYears = 2 * 366 * 86400; // the practice server's own news begin after the tests' day
    for (const Size shape : kShapes) {
        Player player(shape);
        clock::advance(kTwoYears);
        player.server.jump(-kTwoYears);
        player.start();
        player.play("Zhao");
        EXPECT_TRUE(player.reads("It is spring"));
        player.pass(5);
        player.save("broadcast");
        hooks::MailViewTab::initMailLayer("");
        player.pass(1);
        EXPECT_FALSE(player.host.stage.sees("It is spring")) << "it would cover what one reads there";
        player.host.stage.back();
        EXPECT_TRUE(player.reads("It is spring"));

        // Nobody is interrupted by news that don't come.
        player.server.fail("scroll", Fault::Hanging);
        player.server.push(messages.broadcastChanged, Json::arrayValue);
        player.server.push(messages.operatorsNews, json::parse("[0, true]"));
        EXPECT_TRUE(player.sees("NoticeReceiveview_IsDischargedGag"));
        EXPECT_FALSE(player.isBusy());
        player.press("Common_Comfirm");
        player.server.fail("scroll", Fault::None);

        Json::Value news = json::parse(broadcast("null"));
        // "txt2" starts as null and the others are missing; JsonCpp turns each into an object when
        // it is indexed. With the same words in all four, the season at that moment doesn't
        // matter.
        for (const char* season : {"txt0", "txt1", "txt2", "txt3"}) news[season]["content"] = "Rebels!";
        player.server.answer("scroll", news);
        player.server.push(messages.broadcastChanged, Json::arrayValue);
        EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees("Rebels!"); }));
    }
}
