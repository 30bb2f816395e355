// What the runtime offers to all screens: the sizes of the screen, texts and numbers, alarms, the version
// check.
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/AutoUpdate.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/GameStepDefine.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/TextConstant.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"
#include "tests/host.h"
#include "tests/server.h"
#include "tests/webserver.h"

#include <gtest/gtest.h>

using namespace engine;

using Texts = std::vector<std::string>;

// A row holds a frame in pixels and what the layout makes of it. The design of 960 x 640 is
// enlarged evenly until it covers the visible area, and what sticks out is cut equally on both
// sides. For 1280 x 720 the visible size is 1137.78 x 640, so the design grows by 1137.78 / 960 =
// 1.1852 to a height of 758.52, and half of the surplus 118.52 gives the origin's y of 59.26.
TEST(RuntimeServices, screenShapes) {
    const struct {
        Size frame;
        int type;
        Size visible;
        // Both points come from (10, 5), which is doubled to (20, 10) and moved by the origin.
        // UpLeft then adds the whole visible height beyond 640, Centre half of the visible width
        // and height beyond 960 x 640. At 1024 x 768 that makes y 10 + 80 = 90 for UpLeft and 10 +
        // 40 = 50 for Centre.
        Point origin, upLeft, centre;
        // The offsets are the enlarged design less 960 x 640, so yOffset can be 118.52 while the
        // visible height is still 640. The scales compare the visible size with the design, one
        // axis at a time.
        float xOffset, yOffset, scaleX, scaleY;
    } cases[] = {
        {{960, 640}, 1, {960, 640}, {0, 0}, {20, 10}, {20, 10}, 0, 0, 1, 1},
        {{1280, 720},
         0,
         {1137.78f, 640},
         {0, 59.26f},
         {20, 69.26f},
         {108.89f, 69.26f},
         177.78f,
         118.52f,
         1.1852f,
         1},
        {{1024, 768}, 3, {960, 720}, {60, 0}, {80, 90}, {80, 50}, 120, 80, 1, 1.125f},
    };
    // The table is rounded to a few decimals, hence the tolerance.
    const auto expectNear = [](float x, float y, float wantedX, float wantedY) {
        EXPECT_NEAR(x, wantedX, 0.01f);
        EXPECT_NEAR(y, wantedY, 0.01f);
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.frame.width);
        const Host host(c.frame);
        EXPECT_EQ(adapterGetDeviceType(), c.type);
        const auto [width, height] = adapterGetVisibleSize();
        expectNear(width, height, c.visible.width, c.visible.height);
        expectNear(adapterGetdScnVisibleOrigin().x, adapterGetdScnVisibleOrigin().y, c.origin.x, c.origin.y);
        expectNear(adapterPoint(10, 5, UpLeft).x, adapterPoint(10, 5, UpLeft).y, c.upLeft.x, c.upLeft.y);
        expectNear(adapterPoint(10, 5, Centre).x, adapterPoint(10, 5, Centre).y, c.centre.x, c.centre.y);
        expectNear(adapterGetXOffset(), adapterGetYOffset(), c.xOffset, c.yOffset);
        expectNear(adapterGetScaleX(), adapterGetScaleY(), c.scaleX, c.scaleY);
    }
}

TEST(RuntimeServices, textsAndNumbers) {
    const Host host;
    // Has to come before the table, whose rows already look this key up while they are built.
    Stage::missing = "NoView_NoKey";
    // The new text contains the old one, so a replacement that searched its own output again would
    // not end. A count of -1 replaces all that is found.
    const auto replace = [](int count) { return LangBundleMgr::m_replace("--a-", "-", "->", count); };
    // The rows are computed in full before the first comparison. The expected times are those of
    // UTC: 1'700'000'000 is 22:13:20 there.
    const struct {
        std::string is, wanted;
    } cases[] = {
        {convertToString(-15), "-15"},
        {convertToString(2.5), "2.5"},
        {convertToString(int64_t(1) << 40), "1099511627776"},
        {formatString("%d-%s", 7, "a"), "7-a"},
        {convertToString(parseInt("104b")), "104"},
        {replace(1), "->-a-"},
        {replace(-1), "->->a->"},
        {text("NoView_NoKey"), "Error"},
        {text("KindomFightBattleHistory_Year", 1000), "The year 1000"}, // and no "1,000"
        {DataConfig::shared()->getQd_code(), "0100000000"},
        {TarroShare::getChineseFirstName("魏国"), "魏"},
        {TarroShare::getChineseFirstName("Wei"), "W"},
        {TarroShare::getChineseFirstName("-"), ""},
        {TarroShare::Trim(" \ta b "), "a b"},
        {TarroShare::Trim("  "), ""},
        {TarroShare::getTimeToString(7), "07"},
        {TarroShare::getStandardTime(3725), "01:02:05"},
        {TarroShare::getStandardTime(360'000), "100:00:00"},
        {TarroShare::formatTime(1'700'000'000, TarroShare::Seconds), "2023-11-14 22:13:20"},
        {TarroShare::getHourMinuteSecond(1'700'000'000, TarroShare::HoursAndMinutes), "22:13"},
        {TarroShare::getRefineAttribute(11), ""},
        {GameStepDefine::getCompletedMapName(-1), text("GameStepDefine_Force1")},
        {GameStepDefine::getCompletedMapName(2500), text("GameStepDefine_Force2")},
        {GameStepDefine::getCompletedMapName(40'000), text("GameStepDefine_Force17")},
    };
    for (const auto& [is, wanted] : cases) EXPECT_EQ(is, wanted);

    EXPECT_EQ(TarroShare::getStrLength("魏国a"), 3);
    // A Chinese character counts as two and a Latin letter as one: 2 + 2 + 1.
    EXPECT_EQ(TarroShare::getChineseLength("魏国a"), 5);
    // The limit is in bytes. Five would end inside the second character, which takes bytes 3 to 5,
    // so the cut moves back to 3; seven is the whole text.
    EXPECT_EQ(TarroShare::segmentation("魏国a", 5), 3);
    EXPECT_EQ(TarroShare::segmentation("魏国a", 7), 7);
    EXPECT_TRUE(TarroShare::checkLegal("a.B@9"));
    EXPECT_FALSE(TarroShare::checkLegal("魏"));
    EXPECT_TRUE(TarroShare::validateLettersInASCIIToChinese("魏é9"));
    // Refused are a space, a three-byte character that lacks its last byte, and a character that
    // needs four bytes.
    for (const char* bad : {"a b", "\xe9\xad", "😀"})
        EXPECT_FALSE(TarroShare::validateLettersInASCIIToChinese(bad));
    EXPECT_EQ(TarroShare::getBuyStoreHouseCapacityPrice(0), 5);
    EXPECT_EQ(TarroShare::getBuyStoreHouseCapacityPrice(6), 15);
    // Ten times this count no longer fits into an int, yet the price must come out as 100.
    EXPECT_EQ(TarroShare::getBuyStoreHouseCapacityPrice(300'000'000), 100);
    // Zero stands for a text that gives no time. The second one has the least int as its year,
    // from which 1900 cannot be taken without an overflow.
    for (const char* never : {"tomorrow", "-2147483648-01-01 00:00:00"})
        EXPECT_EQ(TarroShare::getStringToTime(never), 0) << never;

    const std::string dodge = text("TarroShare_DodgeRate");
    // The first number of a pair picks the name and the way to write the second: 1250 becomes
    // 12.50% for one attribute, while 30 stays a plain number for the other. The order of the
    // pairs is kept.
    EXPECT_EQ(TarroShare::getRefineAttribute(json::parse("[[8, 1250], [0, 30]]")),
              (Texts{dodge + "+12.50%", text("TarroShare_CommonAttack") + "+30"}));
}

TEST(RuntimeServices, cutTexts) {
    const Host host;
    // Turns a pair into a list, so that the functions that return pairs share one table with those
    // that return lists.
    const auto list = [](const TextConstant::Pair& pair) { return Texts{pair[0], pair[1]}; };
    // The rows fix where a separator goes and what a missing one means. splitEx drops the empty
    // piece at the end but keeps the one at the start. The colon stays with the first half and
    // only the first colon cuts; without a colour sign the text lands in the second half. A
    // closing line break adds no line, but an empty text is still one line.
    const struct {
        Texts is, wanted;
    } cases[] = {
        {TarroShare::splitEx("a\\b\\", "\\"), {"a", "b"}},
        {TarroShare::splitEx("\\a", "\\"), {"", "a"}},
        {TarroShare::subString("short", 500), {"short"}},
        {TarroShare::subString("魏国", 1), {"魏", "国"}}, // a narrow line still takes one character
        {list(TextConstant::getTextByColon("a:b:c")), {"a:", "b:c"}},
        {list(TextConstant::getTextByColon("a")), {"a", ""}},
        {list(TextConstant::getTextByColorSign("a#b")), {"a", "b"}},
        {list(TextConstant::getTextByColorSign("a")), {"", "a"}},
        {list(TextConstant::getTextBySpaceSign("a b  c")), {"a b", "c"}},
        {list(TextConstant::getRechargeNameAndContent("a：b")), {"a", "：b"}},
        {list(TextConstant::getRechargeTitleNameAndTitleContent("3星b")), {"3", "星b"}},
        {TextConstant::getRechargeInfoListByEnter("a\n\nb\n"), {"a", "", "b"}},
        {TextConstant::getRechargeInfoListByEnter(""), {""}},
    };
    for (const auto& [is, wanted] : cases) EXPECT_EQ(is, wanted);

    const Texts lines = TarroShare::subString("the quick brown fox jumps over the lazy dog", 200);
    // Must stop the test on failure, because the second line is read below.
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_LE(TarroShare::getLableWidth(lines[0]), 200);
    // With the next letter the first line would be too wide, so it was filled as far as it goes.
    EXPECT_GT(TarroShare::getLableWidth(lines[0] + lines[1][0]), 200);
}

TEST(RuntimeServices, lastServers) {
    const Host host;
    // The entry lists the newest server first, with a backslash between the two.
    settings().setString("server_id", "7\\3");
    // Saving the server that is already in front must not list it twice. Saving 9 then pushes 7
    // back and 3 out.
    TarroShare::saveServer(7);
    EXPECT_EQ(TarroShare::getServerId(), (Texts{"7", "3"}));
    TarroShare::saveServer(9);
    EXPECT_EQ(TarroShare::getServerId(), (Texts{"9", "7"}));
    settings().remove("server_id");
}

namespace {

class Sleeper : public Node {
public:
    static Sleeper* create() { return make<Sleeper>(); }
    void setAlarms() { // 23:59:50, 0:00:10 and 14:00
        // The arguments come in threes: the second of the day, the object and its method. 86'390
        // is 23 * 3600 + 59 * 60 + 50.
        clock_.addAlarm(86'390, this, &Sleeper::wakeLate, 10, this, &Sleeper::wakeEarly, 50'400, this,
                        &Sleeper::wakeLate);
    }
    std::string heard;

private:
    void wakeLate() { heard += 'L'; }
    // Replaces the alarms from within one of them, so the clock must bear a change of its list
    // while it is ringing.
    void wakeEarly() {
        heard += 'E';
        clock_.removeAlarm();
        setAlarms(); // as a screen that is shown again
    }
    AlarmClock clock_;
};

} // namespace

TEST(RuntimeServices, alarms) {
    Host host;
    constexpr int64_t kMidnight = 1'700'006'400;
    const Ref<Sleeper> sleeper = Sleeper::create();
    sleeper->setAlarms();
    sleeper->setAlarms(); // changes nothing

    // Feeds the model a device time and a server time 3600 seconds apart. kStrikesLate is added
    // beforehand, so that the times in the calls below can be read as if alarms struck on the
    // second.
    const auto setTime = [&](int64_t seconds) { // the clock that players see, an hour before the device's
        seconds += kStrikesLate;
        Json::Value times;
        times["lst"] = Json::Int64(seconds + 3599); // the answer took a second
        times["sst"] = Json::Int64(seconds - 1);
        gameWorld()->getModelGameInfo()->load(times);
        sleeper->heard.clear();
    };
    // Moves the clock, runs one frame of no length and compares what rang. The exchange empties
    // the record, so a call sees only its own rings.
    const auto hearsAfter = [&](int seconds, const std::string& heard) {
        clock::advance(seconds);
        host.stage.frame(0);
        EXPECT_EQ(std::exchange(sleeper->heard, ""), heard);
    };

    host.stage.frame();
    hearsAfter(86'400, ""); // the clock is not known yet
    // It is now 23:59:30. The steps lead to 23:59:49, 23:59:51, 23:59:54 and 0:00:24, so the first
    // alarm rings in the second step and the early one in the last.
    setTime(kMidnight - 30);
    hearsAfter(19, "");
    hearsAfter(2, "L");
    hearsAfter(3, "");
    hearsAfter(30, "E"); // over midnight
    // The early alarm has just set all alarms anew, its own time included, and must not ring a
    // second time for it.
    hearsAfter(0, "");
    hearsAfter(50'000, "");
    // Goes from 13:53:44 to 0:02:04 of the next day, past all three. They ring in the order in
    // which they were added, not by their time, and the last one still rings after wakeEarly has
    // replaced the list.
    hearsAfter(36'500, "LEL"); // all that was missed, once each

    setTime(kMidnight + 50'395);
    hearsAfter(10, "L");
    // From 14:00:05 back to 13:59:45. Going back rings nothing, but makes 14:00 due again.
    hearsAfter(-20, ""); // set back
    hearsAfter(20, "L");
    setTime(kMidnight + 86'395); // set forward, over one that still rings
    hearsAfter(1, "L");
}

// One call of isAsked plays a start of the client: the web service gives its answer, and either
// the connection begins without a question or the named question appears. The client may be told
// to update by the service's version or by the one the game server requires.
TEST(RuntimeServices, versionCheck) {
    WebServer web;
    Server game;
    const auto isAsked = [&](int required, const WebServer::Answer& answer, const std::string& question) {
        Host host;
        Json::Value settings, server;
        settings["upgradeUrl"] = web.url("/upgrade/");
        Setting::shared()->load(settings);
        server["rqVer"] = required;
        server["state"] = 2;
        server["address"] = "127.0.0.1";
        server["port"] = game.getPort();
        ServerConfigInfo::serverData.load(server);
        // The server's data must be in place before checkout, which may go on to connect by
        // itself.
        TcpConnector::shared()->setServerData(ServerConfigInfo::serverData);
        web.set("/upgrade/practice/0100000000.json", answer);
        const auto isConnecting = [] { return TcpConnector::shared()->getState() != kIdle; };
        AutoUpdate::shared()->checkout();
        EXPECT_FALSE(isConnecting());
        // For a silent service up to 100 frames of 0.1 seconds go by, ten seconds of play, before
        // the usual wait below begins.
        for (int i = 0; !answer.comes && !isConnecting() && i < 100; ++i) host.stage.frame(0.1f);
        if (question.empty()) {
            EXPECT_TRUE(host.stage.until(isConnecting));
            return;
        }
        ASSERT_TRUE(host.stage.until([&] { return host.stage.sees(text(question)); }));
        host.look(question);
        // Cancel exists only while the client's version 100 is enough for the server. If 101 is
        // required there is nothing to tap, and no connection begins.
        EXPECT_EQ(host.stage.tap(text("AutoUpdate_Cancel")), required <= 100);
        EXPECT_EQ(isConnecting(), required <= 100);
    };
    const auto announced = [](int version) {
        return WebServer::Answer{
            format("{\"newVerCode\": %d, \"apkDlLink\": [\"http://127.0.0.1/%s.apk%d\"]}", version, "%s")};
    };
    isAsked(100, announced(100), ""); // the client has version 100
    isAsked(100, announced(110), "AutoUpdate_FindNewVersion");
    isAsked(101, announced(0), "AutoUpdate_UpdateTip");
    isAsked(100, {"sorry", 500}, "");
    isAsked(100, {.comes = false}, ""); // nobody waits long for a silent service
    // This is static and would carry the last case's server into later tests.
    ServerConfigInfo::serverData = {};
}

TEST(RuntimeServices, wayBackToTheCastle) {
    for (const Size shape : kShapes) {
        Host host(shape);
        BackCastleUserControl* back = BackCastleUserControl::backCastleUserControl();
        host.scene()->addChild(back);
        host.stage.step();
        host.look("back_button");
        // Covered first, so that the second round has to bring the button back.
        for (const int covered : {1, 0}) {
            SFGameSimulator::sendLocal(-947, covered);
            host.stage.step();
            EXPECT_EQ(back->isVisible(), covered == 0);
        }
    }
}
