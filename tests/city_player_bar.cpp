// The bar above the castle: what the player owns, the calendar with its weather, and what waits for him.
#include "Classes/city/PlayerInfoView.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sqlite3.h>

using namespace engine;

namespace {

// Every Bar starts from these fields, and change() overrides only the ones it names. Silver (sl)
// at 900 lies under its limit (slm) of 1000.
constexpr char kLord[] = R"([{"pi": 7, "kid": 1, "nn": "Zhao", "lv": 20, "gl": 50, "sl": 900, "slm": 1000,
    "fd": 300, "fdm": 1000, "sn": 400, "snm": 1000, "jg": 1, "ww": 2, "jl": 50}])";

enum Tags { Silver = 10, Gold = 11, NewMails = 32 };

std::string mails(const Node* bar) { // what their badge says
    const auto* badge = bar->getChildByTag<SFMenuItemImage>(NewMails);
    return badge->isShown() ? badge->getCaption()->getString() : "";
}

class Bar : public Host {
public:
    // The player's fields arrive before the view is created, so its first refresh() already has
    // them to show.
    explicit Bar(Size shape = kShapes[0]) : Host(shape) {
        gameWorld()->getModelPlayerInfo();
        receiveArguments(messages.player, kLord);
        scene()->addChild(bar = PlayerInfoView::create());
        bar->refresh();
        rest();
    }
    // Moves time on in frames of a tenth of a second, about ten by default. One second outlasts a
    // blink, which the colour checks after change() rely on.
    void rest(float seconds = 1) { // no server answers here
        LoadingMgr::shared()->reset();
        for (float time = 0; time < seconds; time += 0.1f) stage.frame(0.1f);
    }
    void change(const char* fields) {
        receiveArguments(messages.player, formatString("[{%s}]", fields));
        rest();
    }
    Label* value(int tag) const { return bar->getChildByTag<Label>(tag); }
    PlayerInfoView* bar;
};

} // namespace

TEST(CityPlayerBar, standsInEveryShape) {
    for (const Size shape : kShapes) {
        Bar bar(shape);
        bar.change(
            R"("kid": 2, "nn": "Wang Zhaojun II", "gl": 12345678, "sl": 9999999, "slm": 9999999, "fd": 1234567, "jl": 200)");
        receiveArguments(messages.hour, R"([{"lst": 1, "sst": 86340, "ost": 0}])");
        receiveArguments(messages.effects, R"([[{"time": 1700000000}, {"time": 0}, {"time": 1700000001}]])");
        receiveArguments(messages.gifts, R"([{"items": [{"id": 1}]}])");
        receive(messages.countMails, R"({"msg": [], "num": 12})");
        SFGameSimulator::sendLocal(LocalMessage::ShowLottery);
        bar.rest();
        bar.look("player_bar");
    }
}

TEST(CityPlayerBar, showsWhatThePlayerOwns) {
    constexpr Colour kSome{255, 251, 204}, kFull{163, 255, 59};
    // The cases build on one another. Raising only slm to 2000 leaves silver at 1,000 but no
    // longer full, and 2500 over that limit is shown whole, not cut to 2,000.
    const struct {
        const char *change, *silver;
        Colour colour;
    } kCases[] = {
        {R"("sl": 999)", "999", kSome},
        {R"("sl": 1000)", "1,000", kFull},
        {R"("slm": 2000)", "1,000", kSome},
        {R"("sl": 2500)", "2,500", kFull},
    };
    Bar bar;
    for (const auto& [change, silver, colour] : kCases) {
        bar.change(change);
        EXPECT_EQ(bar.value(Silver)->getString(), silver) << change;
        EXPECT_EQ(bar.value(Silver)->getColor(), colour) << change;
    }

    // Only what has changed blinks, and shows the new amount from the first moment on.
    receiveArguments(messages.player, R"([{"gl": 60, "sl": 2500}])");
    // Gold goes from 50 to 60 while silver is sent again at its old 2500, so only gold may turn
    // red. A single step is taken because rest() would outlast the blink.
    bar.stage.step(0.1f);
    EXPECT_EQ(bar.value(Gold)->getString(), "60");
    EXPECT_EQ(bar.value(Gold)->getColor(), Colour(255, 0, 0));
    EXPECT_EQ(bar.value(Silver)->getColor(), kFull);
    // This arrives while gold is still red. The blink must end in the usual colour, not in the red
    // that was showing when the second change came.
    receiveArguments(messages.player, R"([{"gl": 70}])");
    bar.rest();
    EXPECT_EQ(bar.value(Gold)->getString(), "70");
    EXPECT_EQ(bar.value(Gold)->getColor(), kSome);

    // The player leaves the castle while it blinks.
    receiveArguments(messages.player, R"([{"gl": 80}])");
    bar.stage.step(0.1f);
    // The reference keeps the bar alive while it has no parent, since the same object is added
    // again.
    const Ref<Node> stays = bar.bar;
    stays->removeFromParent();
    bar.scene()->addChild(stays);
    bar.bar->refresh();
    bar.rest();
    EXPECT_EQ(bar.value(Gold)->getString(), "80");
    EXPECT_EQ(bar.value(Gold)->getColor(), kSome);
}

TEST(CityPlayerBar, turnsItsClockWithTheMinute) {
    Bar bar;
    receiveArguments(messages.hour, R"([{"lst": 43250, "sst": 43250, "ost": 0}])"); // 12:00:50
    bar.rest();
    EXPECT_TRUE(bar.stage.sees("12:00"));
    // The clock starts at 50 seconds; one of the earlier rest() and twelve here make 63, so the
    // minute must turn without another message.
    bar.rest(12);
    EXPECT_TRUE(bar.stage.sees("12:01"));
}

TEST(CityPlayerBar, countsMails) {
    // The 7 is the player's pi in kLord. The unreadable file must be on disk before the Bar is
    // built, and the temporary stream closes at the end of its statement.
    const std::string mailFile = "home/7mail.db";
    std::filesystem::create_directories("home");
    std::ofstream(mailFile) << "Once this was a list of mails, and now it is anything but that.";
    Bar bar; // which sets it aside
    EXPECT_EQ(mails(bar.bar), "");
    sqlite3* file = nullptr;
    ASSERT_EQ(sqlite3_open(mailFile.c_str(), &file), SQLITE_OK);
    const auto write = [&](const char* change) {
        EXPECT_EQ(sqlite3_exec(file, change, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(file);
        SFGameSimulator::sendLocal(LocalMessage::CountMail); // the mail window has closed
        bar.rest();
    };
    // Rows a and c are unread and count, whatever their team; b is read and does not, which makes
    // 2.
    write("insert into email (is_readed, team, content) values (0, 0, 'a'), (1, 0, 'b'), (0, 101, 'c')");
    EXPECT_EQ(mails(bar.bar), "2");
    receive(messages.countMails, R"({"msg": [], "num": 3})"); // wait at the server
    EXPECT_EQ(mails(bar.bar), "5");
    // The badge must vanish, not fall to 3: the count after the window closes also drops the three
    // that waited at the server.
    write("delete from email");
    EXPECT_EQ(mails(bar.bar), "");
    sqlite3_close(file);
}

TEST(CityPlayerBar, asksHowManyMailsHaveCome) {
    Player player;
    player.start();
    player.play("Zhao");
    const Node* bar =
        SFGameSimulator::shared()->getSceneMgr()->getScene("playerInfoView")->getChildByTag(200);
    // The notice carries no number, so the badge shows 1 first, and the server's answer then takes
    // it away. The two waits below depend on that order.
    player.server.push(messages.newMail, Json::arrayValue);
    EXPECT_TRUE(player.patiently([=] { return mails(bar) == "1"; }));
    EXPECT_TRUE(player.patiently([=] { return mails(bar).empty(); })); // this server has none
    EXPECT_FALSE(player.isBusy());
}

TEST(CityPlayerBar, sellsMilitaryOrders) {
    constexpr Point kPlus{400, 600};
    Player player;
    player.start();
    player.play("Zhao");
    // The first order takes 40 gold and leaves 39, too little for the second, so the same tap
    // gives both outcomes. The failed one must take nothing.
    player.fill("gl", 79);
    for (const char* result : {"PlayerInfoView_PurchasingSuccess", "PlayerInfoView_GoldCcoinShortage"}) {
        player.tapAt(kPlus);
        player.save("player_bar_orders");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees(result));
    }
    EXPECT_TRUE(player.sees("RechargeView_NeedBindAccound")); // he is a guest, and offered more gold
    EXPECT_TRUE(player.reads("51"));
    EXPECT_EQ(player.has("playerInfo", "gl"), 39);
}

TEST(CityPlayerBar, offersNoGoldToWhoeverMeansToCloseAWindow) {
    Player player;
    player.start();
    player.play("Zhao");
    Stage& stage = player.host.stage;
    const auto opensAfter = [&](float seconds, Point place) {
        stage.step(seconds);
        stage.press(place);
        stage.release(place);
        return touches().getUppermostWindow() != nullptr;
    };
    const auto openWindow = [&] {
        ActiveOption::openOver("BuffPage");
        player.rest(); // what the server answers would be news under his finger
        player.pass(2);
        return ui::named("close")->getWorldBox().centre();
    };
    // Both phases are queued before one frame of 0.3 seconds, so the whole tap is handled at once.
    const auto tapWithinAFrame = [&](Point place) { // a slow one
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) touches().put(0, phase, place);
        stage.frame(0.3f);
    };
    for (const bool isSlow : {false, true}) {
        for (const float apart : {0.3f, 0.5f, 0.8f, 1.1f}) {
            const Point cross = openWindow();
            isSlow ? tapWithinAFrame(cross) : void(stage.tap(cross));
            EXPECT_FALSE(opensAfter(apart, cross)) << apart << (isSlow ? ", slow" : "");
            // Both waits add up to 2 seconds after the closing tap, when the place must work
            // again. With 1.1 only 0.9 seconds follow the ignored tap, so that one must not start
            // the wait over.
            EXPECT_TRUE(opensAfter(2 - apart, cross)) << "now he means it: " << apart;
            stage.back();
            player.pass(2);
        }
    }
    const Point cross = openWindow();
    // Going back closes the window without a touch, so 0.6 seconds is long enough here, though 0.8
    // was too soon after a tap on the cross.
    stage.back();
    EXPECT_TRUE(opensAfter(0.6f, cross)) << "no finger has closed that one";
}

// A gift or a find without a place lies in the store house for a day, and nobody else says so.
TEST(CityPlayerBar, tellsHowLongGearWaits) {
    Player player;
    player.start();
    player.play("Zhao");
    player.rest();
    const auto receive = [&](int id, int64_t until) {
        receiveArguments(messages.gearChanged,
                         formatString(R"([%d, {"id": %d, "rid": 1001, "lv": 1, "ddl": %lld}])", id, id,
                                      static_cast<long long>(until)));
        player.pass(0.5f);
    };
    const std::string words = text("PlayerInfoView_GearWaits", 24);
    receive(8, 0);
    EXPECT_FALSE(player.host.stage.sees(words)) << "that one has a place";
    // The deadline lies 86400 seconds ahead, the 24 hours in the words; the 0 above stands for no
    // deadline.
    receive(9, player.server.now() + 86400);
    EXPECT_TRUE(player.host.stage.sees(words));
    player.look("player_bar_gear_waits");
}

TEST(CityPlayerBar, bringsTheWeather) {
    constexpr int kWeather = 108, kThreeDays = 3 * 86400;
    Player player;
    // The minute beyond three days puts the start inside a snowfall that ends within the next 62
    // seconds.
    const Json::Int64 opened = player.server.now() - kThreeDays - 60; // it is winter
    player.server.edit([=](Json::Value& document) { document["opened"] = opened; });
    player.start();
    player.play("Zhao");
    player.rest();
    const auto snows = [&] { return !player.host.stage.find(kWeather)->getChildren().empty(); };
    EXPECT_TRUE(snows());
    player.pass(62);
    EXPECT_FALSE(snows());
    // These 240 frames of 60 seconds pass four hours, after which it must snow again.
    for (int minute = 0; minute < 240; ++minute) player.host.stage.frame(60);
    player.pass(1);
    EXPECT_TRUE(snows());
    player.save("player_bar_weather");
    player.pass(62);
    // The clock jumps back a whole day while the game runs, and snow must still be showing 62
    // seconds later.
    clock::stopAt(clock::seconds() - 86400); // the device's was a day ahead
    player.pass(62);
    EXPECT_TRUE(snows());
}
