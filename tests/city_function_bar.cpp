// The bar below the castle: its buttons come as the player grows, and badges say where something waits.
#include "Classes/city/FunctionView.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/BarButton.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "tests/answering.h"
#include "tests/host.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace calendar;

namespace {

using enum BarButton::Tag;

// What a button's badge says, "!" for one without a number.
std::string badgeOf(const Stage& stage, int button) {
    // The same tag marks the badge in its cell and the number within the badge.
    constexpr int kBadge = 20;
    // The badge hangs on the cell and not on the button, so the search climbs from the button
    // until some parent has one. A button that is not there, or has no such parent, gives an empty
    // string.
    const Node* cell = stage.find(button);
    while (cell && !cell->getChildByTag(kBadge)) cell = cell->getParent();
    const Node* badge = cell ? cell->getChildByTag(kBadge) : nullptr;
    // A hidden badge counts as none, since the bar may keep it for later.
    if (!badge || !badge->isShown()) return "";
    const auto* number = badge->getChildByTag<Label>(kBadge);
    return number ? number->getString() : "!";
}

// The bar alone, without town or server. Tests hand it the replies a server would send, and it
// listens to the notices that the bar sends out: their types are gathered in heard_, and the place
// the tutorial asked for is kept in found_.
class Bar : public Host, public Object {
public:
    Bar(int level, int step, Size shape = kShapes[0]) : Host(shape) {
        gameWorld()->getModelPlayerInfo();
        // The player's level and the hour are set before the bar is made, so that it starts with
        // the right buttons. The listening begins only afterwards, so what the bar sends while it
        // is being made is not heard.
        grow(level, step);
        setTime(Winter, 0, 0);
        scene()->addChild(bar = FunctionView::create());
        notify_.addObserver(LocalMessage::Tutor, this, &Bar::hear, LocalMessage::EventsChange, this,
                            &Bar::hear);
        rest();
    }
    void grow(int level, int step) {
        receiveArguments(messages.player,
                         formatString(R"([{"kid": 0, "pi": 1, "lv": %d, "gs": %d}])", level, step));
    }
    void setTime(int season, int hour, int minute, int second = 0) {
        receiveHour(season, hour, minute, second);
        stage.step(0.1f);
    }
    void rest() { // no server answers here
        LoadingMgr::shared()->reset();
        stage.step(0.5f);
    }
    // Forgets what was heard before, so the result holds only what this message has set off within
    // a tenth of a second. Tutor and EventsChange notices are heard, others are not.
    std::string listen(int id, int first, int second) {
        heard_.clear();
        SFGameSimulator::sendLocal(id, first, second);
        stage.step(0.1f);
        return heard_;
    }
    // Hands over what was heard and forgets it, so nothing is reported twice.
    std::string heard() { return std::exchange(heard_, ""); }

    // The row, from its left end on. The tutorial finds each of its buttons, and where it then stands.
    std::string row() {
        // Sorted by place, so the row reads from left to right whatever the tags are.
        std::map<float, int> places;
        for (int tag = World; tag <= Heroes; ++tag) {
            // With 41 the tutorial asks where a button is, and the bar answers with a notice that
            // begins with 39, which hear() picks up.
            listen(LocalMessage::Tutor, 41, tag);
            // Taking the answer also clears it. Otherwise a button that gives none would seem to
            // stand where the one before it does.
            if (const Point found = std::exchange(found_, {}); found != Point()) {
                const Node* const button = stage.find(tag);
                EXPECT_TRUE(button && button->getWorldBox().contains(found)) << tag;
                if (button) places[button->getParent()->getPosition().x] = tag;
            }
        }
        return join(places, [](const auto& place) { return std::to_string(place.second); });
    }
    std::string badge(int button) { return badgeOf(stage, button); }
    void tap(int button) {
        stage.tap(stage.find(button));
        stage.step(0.3f);
    }

    FunctionView* bar;

private:
    void hear(SFActionEvent* event) {
        heard_ += event->getType() + std::string(" ");
        // The question passes through here as well, as it is the same kind of notice. Only the
        // answer, 39, carries the place in its next two arguments.
        if (json::integer(event->getArgument(0)) == 39)
            found_ = {event->getArgument(1).asFloat(), event->getArgument(2).asFloat()};
    }
    std::string heard_;
    Point found_;
    // Declared last and therefore destroyed first, while the members that hear() writes to still
    // exist.
    ViewNotify notify_;
};

} // namespace

TEST(CityFunctionBar, growsWithThePlayer) {
    // The numbers are the buttons' tags from the left. Step 400 adds 10, level 13 adds 7, and
    // level 24 adds 6 and 5.
    constexpr struct {
        int level, step;
        const char* row;
    } kCases[] = {
        {12, 399, "12 11 9 8 4"},       {12, 400, "12 11 10 9 8 4"},        {13, 400, "12 11 10 9 8 7 4"},
        {20, 2000, "12 11 10 9 8 7 4"}, {24, 2000, "12 11 10 9 8 7 6 5 4"},
    };
    // Here each bar is made for a player who has already come so far. Below, one bar grows through
    // the same cases, and both ways must lead to the same row.
    for (const auto& [level, step, row] : kCases) EXPECT_EQ(Bar(level, step).row(), row) << level;
    Bar bar(1, 0);
    std::map<int, float> places; // a button keeps its own for good
    for (const auto& [level, step, row] : kCases) {
        bar.grow(level, step);
        bar.stage.step(2);
        EXPECT_EQ(bar.row(), row) << level;
        for (int tag = World; tag <= Heroes; ++tag) {
            const Node* const button = bar.stage.find(tag);
            if (!button) continue;
            const float place = button->getWorldBox().centre().x;
            // try_emplace stores a place only the first time and returns the stored one after
            // that. So each button is compared with where it first stood, and a slow drift would
            // show as well.
            EXPECT_NEAR(places.try_emplace(tag, place).first->second, place, 0.1f) << level << ": " << tag;
        }
    }
    // Two more than the longest row has: the stage also finds buttons for which the tutorial gets
    // no answer.
    EXPECT_EQ(places.size(), 11u);

    // Button 5 otherwise waits for level 24, and this player is at 14.
    bar.grow(14, 2000);
    receiveArguments(messages.player, R"([{"legionId": 3}])");
    bar.stage.step(2);
    EXPECT_EQ(bar.row(), "12 11 10 9 8 7 5 4") << "a member finds his legion, however young he is";
}

TEST(CityFunctionBar, standsInEveryShape) {
    for (const Size shape : kShapes) {
        for (int level : {1, 24}) {
            // The beginner is at step 0 and the other at 2000, for the bare bar and the full one.
            Bar bar(level, 2000 * (level > 1), shape);
            bar.setTime(Spring, 12, 0);
            // A finished quest, two applicants and noon in spring put badges on the bar for the
            // pictures.
            receiveArguments(messages.target, R"([0, {"id": 101, "ts": 1}])");
            receiveArguments(messages.legionApplicants,
                             R"([0, 0, 0, 2, [{"ai": 4, "na": "Guan"}, {"ai": 5, "na": "Zhang"}]])");
            bar.stage.step(1);
            bar.look(formatString("function_bar_%d", level));
        }
    }
}

TEST(CityFunctionBar, opensScreens) {
    int opened = 0;
    const Answering tavern(hooks::ArmyView::switchTableViewRecruit, [&] { ++opened; });
    // One step short of 2000, so the world is still closed below. The next test opens it with that
    // one step more.
    Bar bar(24, 1999);
    bar.tap(Tavern);
    EXPECT_EQ(opened, 1);
    const Rect gear = bar.stage.find(Gear)->getWorldBox(), inn = bar.stage.find(Tavern)->getWorldBox();
    EXPECT_LE(gear.right(), inn.left() + 0.1f) << "one finger, one button";
    // While a tab form is open the bar must not open another, so the count stays at 1.
    GlobalData::shared()->tabFormOpened();
    bar.tap(Tavern);
    GlobalData::shared()->tabFormClosed();
    EXPECT_EQ(opened, 1);

    bar.tap(World);
    EXPECT_TRUE(bar.stage.sees(text("Lv_LessThan_GotoWorld", text("GameStepDefine_Force2"))));
    bar.stage.step(10);
    bar.tap(Options);
    EXPECT_TRUE(bar.stage.sees(text("QuestionTab_SettingView_tab")));
    bar.look("function_bar_settings");
}

TEST(CityFunctionBar, opensTheWorldOnceTheSecondMapIsWon) {
    Bar bar(24, 2000);
    bar.tap(World);
    EXPECT_TRUE(SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("worldScene"));
}

TEST(CityFunctionBar, countsWhatWaits) {
    Bar bar(24, 2000, kShapes[1]);
    // One bar goes through all steps, and each builds on the ones before. For the quests: the
    // finished target makes 1, two finished quests make 3, and a daily quest whose "ft" reaches
    // its "lv" makes 4. Emptying the quest list leaves 2, and a target already rewarded leaves 1.
    // The chest adds one until it is taken.
    const struct {
        ReplyId id;
        const char* arguments;
        int button;
        const char* badge;
    } kSteps[] = {
        {messages.target, R"([0, {"id": 101, "ts": 0}])", Quests, ""},
        {messages.target, R"([0, {"id": 101, "ts": 1}])", Quests, "1"},
        {messages.quests, R"([{"al": [{"id": 1, "ic": 1}, {"id": 2, "ic": 0}, {"id": 3, "ic": 1}]}])", Quests,
         "3"},
        {messages.dailyQuests, R"([{"ai": 1, "cl": [{"lv": 1, "ft": 1}, {"lv": 3, "ft": 2}]}])", Quests, "3"},
        {messages.dailyQuests, R"([{"ai": 1, "cl": [{"lv": 1, "ft": 1}, {"lv": 3, "ft": 3}]}])", Quests, "4"},
        {messages.quests, R"([{"al": []}])", Quests, "2"},
        {messages.target, R"([0, {"id": 102, "ts": 2}])", Quests, "1"},
        {messages.activeness, R"([0, {"ms": [5], "rw": [0], "rt": 1}])", Quests, "2"}, // a chest of the day
        {messages.activeness, R"([0, {"ms": [5], "rw": [1], "rt": 1}])", Quests, "1"},
        {messages.legionApplicants, R"([0, 0, 0, 2, [{"ai": 4}, {"ai": 5}]])", Legion, "2"},
        {messages.legionApplicants, R"([0, 0, 0, 0, []])", Legion, ""},
        {messages.heroes, R"([{"agl": [{"rid": 1, "glv": 10, "ee": [-1]}]}])", Gear, ""},
        {messages.gear, R"([{"el": [{"id": 9, "rid": 1001, "lv": 1, "ddl": 0}]}])", Gear, "!"},
    };
    for (const auto& [id, arguments, button, badge] : kSteps) {
        receiveArguments(id, arguments);
        EXPECT_EQ(bar.badge(button), badge) << arguments;
    }
}

TEST(CityFunctionBar, callsTheWarEventsOfTheDay) {
    // Mostly the minutes around a beginning or an end. The last minute still counts: in spring the
    // badge is there at 21:50 and gone at 21:51.
    constexpr struct {
        int season, hour, minute;
        const char* badge;
    } kCases[] = {
        {Spring, 11, 59, ""},  {Spring, 12, 0, "!"},  {Spring, 21, 50, "!"}, {Spring, 21, 51, ""},
        {Summer, 8, 59, ""},   {Summer, 9, 0, "!"},   {Summer, 21, 40, "!"}, {Summer, 21, 50, ""},
        {Autumn, 20, 15, "!"}, {Autumn, 21, 29, "!"}, {Autumn, 21, 40, ""},  {Winter, 20, 15, ""},
        {Spring, 22, 0, ""},
    };
    Bar bar(24, 2000, kShapes[1]);
    for (const auto& [season, hour, minute, badge] : kCases) {
        SCOPED_TRACE(formatString("%d, %d:%d", season, hour, minute));
        bar.setTime(season, hour, minute, 30); // no alarm rings now
        EXPECT_EQ(bar.badge(Events), badge);
        // Asked to refresh, the bar passes on exactly one notice, whether or not an event is on.
        EXPECT_EQ(bar.listen(LocalMessage::RefreshFunctions, 0, 0), "-942 ");
    }

    // By themselves, whenever something begins or ends.
    for (const int minute : {at(14), at(20, 15), at(20, 50), at(21), at(21, 15), at(21, 20), at(21, 35)}) {
        // Three seconds before the minute: 20:15 is 1215, and 1214 gives 20:14:57. After one more
        // second nothing may have been heard, and 2.5 seconds later, past the full minute,
        // something must have been.
        bar.setTime(Autumn, (minute - 1) / 60, (minute - 1) % 60, 57);
        // Setting the clock may itself set off a notice, and that one does not count.
        bar.heard();
        bar.stage.step(1);
        EXPECT_EQ(bar.heard(), "") << minute;
        bar.stage.step(2.5f);
        EXPECT_NE(bar.heard(), "") << minute;
    }
    bar.setTime(Spring, 21, 50, 57);
    EXPECT_EQ(bar.badge(Events), "!");
    // From 21:50:57 this runs just past 21:51, and the badge has to go without being asked.
    bar.stage.step(3.5f);
    EXPECT_EQ(bar.badge(Events), "");
}

TEST(CityFunctionBar, asksAGuestToSecureHisAccountBeforeHeBuysGold) {
    Bar bar(1, 0);
    ServerConfigInfo::loginInfo.load(json::parse(R"({"guest": "1"})"));
    const std::string question = text("RechargeView_NeedBindAccound");
    // The question comes with a delay: not yet after half a second, but there after one and a
    // half.
    SFGameSimulator::sendLocal(LocalMessage::OfferGold);
    bar.stage.step(0.5f);
    EXPECT_FALSE(bar.stage.sees(question)); // he still reads what he lacks
    bar.stage.step(1);
    EXPECT_TRUE(bar.stage.sees(question));
    bar.look("function_bar_guest");
    bar.stage.tap(text("RechargeView_BindingNow"));
    bar.stage.step(0.5f);
    EXPECT_FALSE(bar.stage.sees(question));
    EXPECT_TRUE(bar.stage.sees(text("AccountViewMgr_BindAccount")));
    bar.look("function_bar_bind");

    bar.stage.back();
    // Opening the shop itself is not held up. Only the offer of gold leads to the question.
    bar.listen(LocalMessage::OpenGoldShop, 0, 0);
    EXPECT_TRUE(ui::named("goldShop")) << "he may see the prices";
    EXPECT_FALSE(bar.stage.sees(question));
}

// The way home lies where the way out does.
TEST(CityFunctionBar, sendsNobodyBackWhoHasJustComeHome) {
    constexpr Point kCorner{920, 40};
    Player player;
    player.start();
    player.play("Zhao");
    player.own("playerInfo", "gs", opening::kWorld);
    ActiveOption::openWorldView();
    player.pass(2);
    // Presses the corner itself and not a button, because what lies there changes with the screen.
    // Home is told by the "campaign" node, which is not there while he is out in the world.
    const auto isHomeAfter = [&](float seconds) {
        player.host.stage.step(seconds);
        player.host.stage.press(kCorner);
        player.host.stage.release(kCorner);
        player.host.stage.step(0.1f);
        return ui::named("campaign") != nullptr;
    };
    EXPECT_FALSE(ui::named("campaign"));
    EXPECT_TRUE(isHomeAfter(0));
    // He is home already, and these taps come too soon after the first. They fall on the way out
    // and must not take him there.
    EXPECT_TRUE(isHomeAfter(0.3f));
    EXPECT_TRUE(isHomeAfter(1.2f));
    player.rest(); // on a busy machine the castle still waits for answers
    EXPECT_FALSE(isHomeAfter(1)) << "now he means it";
}

TEST(CityFunctionBar, hasADebugMenuOnDemand) {
    for (const bool isOn : {false, true}) {
        // Loaded before the bar is made, which decides then whether to show the menu. The options
        // are shared, so the first round sets them empty instead of relying on what they hold.
        DebugOption::shared()->load(json::parse(isOn ? R"({"isShowTestView": true})" : "{}"));
        Bar bar(1, 0);
        EXPECT_EQ(bar.stage.sees(text("FunctionView_FarmLand")), isOn);
        if (isOn) bar.look("function_bar_debug");
        // The tap reports whether there was anything to hit, so without the menu it has to fail.
        EXPECT_EQ(bar.stage.tap("test"), isOn);
        bar.stage.step(0.2f);
        EXPECT_EQ(SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("testView"), isOn);
    }
}

// With a server, and over the town.
TEST(CityFunctionBar, belongsToTheCastle) {
    for (const Size shape : kShapes) {
        Player player(shape);
        player.start();
        player.play("Zhao");
        player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 24}, {"rid": 2, "lv": 5}])"));
        // Far enough for the full castle but short of the 2000 that the world asks for, so the tap
        // on it below is refused.
        player.own("playerInfo", "gs", 1000);
        const Stage& stage = player.host.stage;
        // These quests come from the server's answers, so the badge may take a while to reach 3.
        EXPECT_TRUE(player.patiently([&] { return badgeOf(stage, Quests) == "3"; }));
        player.pass(3);
        player.save("function_bar_castle");
        player.host.stage.tap(stage.find(World));
        EXPECT_TRUE(player.reads(text("Lv_LessThan_GotoWorld", text("GameStepDefine_Force2"))));
        // The refusal is the bar's own, and no request may be left waiting after it.
        EXPECT_FALSE(player.isBusy());
    }
}
