// What a player ticks, picks, drags and waits for.
#include "Classes/runtime/AlarmClock.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/Gestures.h"
#include "Classes/ui/SFCheckBox.h"
#include "Classes/ui/SFDropDownBox.h"
#include "Classes/ui/SFForm.h"
#include "Classes/ui/SFLayerBase.h"
#include "Classes/ui/SFRadio.h"
#include "Classes/ui/SFRadioButton.h"
#include "Classes/ui/SFSlider.h"
#include "Classes/ui/SFTabView.h"
#include "engine/system/clock.h"
#include "tests/host.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace ui;

namespace {

// One of each, in a form; what they report is written down.
struct Choices : Node {
    std::string heard;
    // These point into the tree that fill() builds and mean nothing before it has run. The tree
    // owns the nodes.
    SFCheckBox* box;
    SFSlider* slider;
    SFSlider_V* lever;
    SFRadioButtonGroup* group;
    SFRadio* radio;
    SFDropDownBox *level, *hero;
    CountDownNode* clock;

    static Choices* create(Host& host) {
        Choices* choices = make<Choices>();
        SFForm* form = SFForm::formWithWidthAndHeight(900, 600, {.anim = false});
        choices->fill(form->getContainer());
        choices->addChild(form);
        return host.add(choices);
    }

    // The assignments inside the list keep a pointer to each thing while add() places it. Entries,
    // values and most callbacks follow through these pointers; only the buttons of the group and
    // the clock get theirs at birth.
    void fill(Node* container) {
        const auto word = [](const char* text) { return label(std::string(text), {.font = "font4"}); };
        add(container,
            {
                {box = SFCheckBox::checkBox(std::string("Tell all players")),
                 {.at = {60, 480}, .anchor = MiddleLeft}},
                {slider =
                     SFSlider::sliderFromFiles("set_slider_b.png", "set_slider_p.png", "food_select.png"),
                 {.at = {60, 400}, .anchor = MiddleLeft}},
                {lever =
                     SFSlider_V::sliderFromFiles("slider_bg.webp", "slider_bg.webp", "choujiang_yaogan.webp"),
                 {.at = {820, 420}, .anchor = Centre}},
                {group = SFRadioButtonGroup::radionButtonGroupWith(
                     {SFRadioButton::radioButtonWithLabel(word("8 hours"), {this, &Choices::hours}),
                      SFRadioButton::radioButtonWithLabel(word("24 hours"), {this, &Choices::hours})}),
                 {.at = {60, 330}, .anchor = UpLeft}},
                {radio = SFRadio::create(), {60, 30}},
                {level = SFDropDownBox::create(), {450, 460}},
                {hero = SFDropDownBox::getSFDropDownBox({260, 40}), {450, 60}},
                {clock = CountDownNode::countDownNode(3725, {.size = "size3", .colour = "yellow_2"},
                                                      {this, &Choices::timeUp}),
                 {600, 480}},
            });
        for (const char* limit : {"Everybody", "My kingdom", "My legion"})
            radio->radioAddMessage(std::string(limit));
        for (int i = 0; i <= 100; i += 10) level->boxAddItem(convertToString(i));
        for (int i = 1; i <= 20; ++i) hero->boxAddItem(text("Hero %d", i));
        hero->setTouchArea({0, 0, 260, 210});
        slider->setContentSize({300, 0});
        // Set before the callback is connected, so the starting value is not heard.
        slider->setValue(50);
        box->setClickCallBack({this, &Choices::tick});
        slider->addTargetWithActionForControlEvents({this, &Choices::slide}, SFControl::ValueChanged);
        lever->seTouchEndCallBack({this, &Choices::pull});
        radio->setRadioTarget({this, &Choices::limit});
        level->setDropTarget({this, &Choices::drop});
        hero->setDropTarget({this, &Choices::drop});
    }

    // The parameter hides the function of the same name, hence the engine:: in front of the call.
    static std::string text(const char* format, int number) { return engine::format(format, number); }
    void tick(SFCheckBox* sender) { heard += sender->getIsSelected() ? "ticked " : "cleared "; }
    // Replaces what was heard instead of adding to it: a drag may report many values on its way,
    // and only the last one counts. Anything heard earlier is lost too, so call taken() before
    // moving the slider.
    void slide(SFSlider* sender) { heard = text("%d ", int(sender->getValue())); }
    // Reads the lever itself and takes no sender, so a long press can use it as its target as
    // well.
    void pull() { heard += text("pulled to %d ", int(lever->getValue())); }
    void hours() { heard += "hours "; }
    void limit(MenuItem* item) { heard += text("limit %d ", item->getTag()); }
    // Serves both boxes; the text of the entry tells which one spoke.
    void drop(SFDropDownBox* sender) { heard += sender->getString() + " "; }
    void timeUp() { heard += "time up "; }
    // Hands over the reports and empties the string, so each check sees only what came since the
    // last one.
    std::string taken() { return std::exchange(heard, ""); }
};

TEST(Choices, Look) {
    for (const Size shape : kShapes) {
        Host host(shape);
        Choices* choices = Choices::create(host);
        host.look("choices");
        choices->level->openBox();
        choices->hero->openBox();
        host.stage.save(engine::format("choices_open_%d", int(shape.width)));
    }
}

TEST(Choices, TellWhatThePlayerDoes) {
    Host host;
    Stage& stage = host.stage;
    Choices* choices = Choices::create(host);
    EXPECT_EQ(choices->taken(), "hours "); // a group chooses its first button while it is made

    stage.tap("Tell all players");
    stage.tap("Tell all players");
    EXPECT_EQ(choices->taken(), "ticked cleared ");

    // The track is 300 wide, so left + 150 is its middle.
    const Rect track = choices->slider->getWorldBox();
    stage.tap(Point{track.left() + 150, track.centre().y});
    EXPECT_EQ(choices->taken(), "50 "); // 1 + 0.5 x 99 = 50.5: halves go to the even number
    // The finger ends far to the right of the track and below it: the slider must still follow and
    // stop at its end.
    stage.drag(track.centre(), {track.right() + 200, track.bottom() - 100});
    EXPECT_EQ(choices->taken(), "100 ");
    // The range shrinks to the single value 5. The old 100 has to come down to it, and a range
    // without width must not upset the slider.
    choices->slider->setMaximumValue(5);
    choices->slider->setMinimumValue(5);
    EXPECT_EQ(choices->taken(), "5 ");

    const Rect lever = choices->lever->getWorldBox();
    stage.tap(Point{lever.centre().x, lever.top() + 10}); // on the knob, above the track
    // From the top down to the origin of the box, the lower end, where the value is 1. The tap
    // before it moved nothing and still reports, since it is the end of a touch that counts.
    stage.drag({lever.centre().x, lever.top()}, lever.origin);
    EXPECT_EQ(choices->taken(), "pulled to 100 pulled to 1 ");

    // Counted from 0, so this is "My kingdom". The tap on it must neither choose nor report, and
    // only the 2 of "My legion" is heard.
    choices->radio->radioDisable(1);
    stage.tap("My kingdom");
    stage.tap("My legion");
    EXPECT_EQ(choices->radio->getRadioSelectIndex(), 2);
    stage.tap("24 hours");
    EXPECT_EQ(choices->group->getSelectedIndex(), 1);
    EXPECT_EQ(choices->taken(), "limit 2 hours ");
}

TEST(Choices, DropDownBoxesLieOverTheRest) {
    Host host;
    Stage& stage = host.stage;
    Choices* choices = Choices::create(host);
    choices->taken();
    stage.tap("0");
    // 100 is the last of the entries and not the chosen one, so seeing it means that the list is
    // open.
    EXPECT_TRUE(stage.sees("100"));
    stage.tap(choices->level);
    EXPECT_FALSE(stage.sees("100"));
    stage.tap("0");
    stage.tap("Tell all players"); // beside it: that only closes it
    EXPECT_FALSE(stage.sees("100"));
    // Opening and closing choose nothing, and the tap on the check box did not reach it: otherwise
    // "ticked " would be here.
    EXPECT_EQ(choices->taken(), "");

    stage.tap("Hero 1");
    const Node* fourth = stage.find("Hero 4");
    // A drag that begins on an entry scrolls the list and must not choose that entry. Both points
    // are worked out before the list moves.
    stage.drag(fourth->getWorldBox().centre(), fourth->getWorldBox().centre() + Point{0, 100});
    EXPECT_EQ(choices->taken(), "");
    stage.tap("Hero 7");
    EXPECT_EQ(choices->taken(), "Hero 7 ");
    // Counted from 0, while the names begin with 1.
    EXPECT_EQ(choices->hero->getIndex(), 6);
    EXPECT_FALSE(choices->hero->getIsOpen());
}

TEST(Choices, GoToANeighbourWhenTheyAreGone) {
    // The choice moves along this old order. With 13 gone, 14 comes next and is taken, at place 2
    // of {10, 11, 14}. With 14 gone nothing follows it, so 13 is taken, and the new 15 is passed
    // over. If no old neighbour is left, or the choice was never in the list, the first place is
    // taken.
    const std::vector<int> kBefore = {11, 12, 13, 14};
    const struct {
        int chosen;
        std::vector<int> now;
        // An index into now, or -1 if that is empty.
        int place;
    } kCases[] = {
        {13, {10, 11, 12, 13, 14}, 3},
        {13, {10, 11, 14}, 2},
        {14, {10, 11, 13, 15}, 2},
        {12, {10, 11}, 1},
        {13, {20, 21}, 0},
        {0, {10, 11}, 0},
        {13, {}, -1},
    };
    for (const auto& [chosen, now, place] : kCases)
        EXPECT_EQ(followChoice(kBefore, chosen, now), place) << chosen << " of " << now.size();
}

TEST(Choices, ClocksRunOnInTheBackground) {
    Host host;
    Choices* choices = Choices::create(host);
    choices->taken();
    CountDownNode* clock = choices->clock;
    // 3725 seconds are 1 h 2 min 5 s. The shorter styles drop the larger units instead of adding
    // them in: Minutes shows 02:05, not 62:05. Hours comes last because the checks further down
    // read that style.
    struct {
        CountDownNode::Style style;
        const char* text;
    } const kStyles[] = {{CountDownNode::Seconds, "05"},
                         {CountDownNode::Minutes, "02:05"},
                         {CountDownNode::Hours, "01:02:05"}};
    for (const auto& [style, text] : kStyles) {
        clock->setStyle(style);
        EXPECT_EQ(clock->getString(), text);
    }
    clock->setZeroShowText(std::string("soon"), {});
    EXPECT_EQ(clock->getString(), "soon"); // until it goes on

    director().pause();
    // The local pointer named clock is no obstacle: before :: only namespaces and types are looked
    // up. No frame runs during the pause, so the clock must go by the time itself and not by
    // counting frames: 3725 - 3723 = 2.
    clock::advance(3723);
    director().resume();
    host.stage.frame();
    EXPECT_EQ(clock->getString(), "00:00:02");
    // 0.1 s past the end, and still silent; the callback comes only after kStrikesLate more.
    host.stage.step(2.1f);
    EXPECT_EQ(choices->taken(), "") << "the server's clock may be behind";
    host.stage.step(kStrikesLate);
    EXPECT_EQ(choices->taken(), "time up ");
    clock->setSecond(0);
    host.stage.step(0.1f);
    EXPECT_EQ(choices->taken(), "time up ");

    // 100 x 365.25 x 86400 seconds, too many for a 32-bit int: cut down to one, they would turn
    // negative, which the check for more than 0 would catch.
    constexpr int64_t kCentury = 3'155'760'000;
    CountDownNode::skip(-kCentury); // by a server that has lost its way
    EXPECT_GT(clock->getSecond(), 0);
    // skip() is called on the class, not on one clock, so the shift is taken back for the tests
    // that follow.
    CountDownNode::skip(kCentury);
}

TEST(Choices, LongPressesAndDoubleTaps) {
    Host host;
    Choices* choices = Choices::create(host);
    choices->taken();
    CheckLongPress* press = CheckLongPress::checkWithTarget({choices, &Choices::pull});
    choices->addChild(press);
    // 0.75 s is too short and 0.9 s is enough, so one report is expected from two presses. The
    // second of waiting after each release shows that a press let go does not strike later. The
    // lever was never touched and stands at 100.
    for (const float seconds : {0.75f, 0.9f}) {
        press->Pressed();
        host.stage.step(seconds);
        press->Unpress();
        host.stage.step(1);
    }
    EXPECT_EQ(choices->taken(), "pulled to 100 ");

    CheckDoubleClick clicks;
    // Each tap is compared with the one just before it, even if that one completed a double tap:
    // the third pairs with the second. A distance of 20 still counts and 21 does not; 0.25 s
    // counts and 0.31 s does not. The last tap stays in place, so that only the time decides.
    struct {
        double after;
        Point at;
        bool isDouble;
    } const kTaps[] = {{0, {0, 0}, false},
                       {0.25, {0, 20}, true},
                       {0.25, {0, 0}, true},
                       {0.25, {0, 21}, false},
                       {0.31, {0, 21}, false}};
    for (const auto& [after, at, isDouble] : kTaps) {
        clock::advance(after);
        EXPECT_EQ(clicks.checkAndUpdate(at), isDouble) << after << ", " << at.y;
    }
}

TEST(Choices, TabsAndTipsChangeWhatShows) {
    Host host;
    Stage& stage = host.stage;
    SFTabView* tabs = host.add(SFTabView::tabViewWithArea({100, 100, 600, 400}));
    for (const char* name : {"Rules", "Prizes"}) {
        Node* page = Node::create();
        add(page, label(std::string(name) + " page"), {{100, 100}});
        tabs->addTab(std::string(name), page);
    }
    stage.frame();
    EXPECT_TRUE(stage.sees("Rules page") && !stage.sees("Prizes page"));
    stage.tap("Prizes");
    EXPECT_TRUE(!stage.sees("Rules page") && stage.sees("Prizes page"));

    // What is shown stays, whatever comes and goes beside it.
    Node* news = label(std::string("News page"));
    // The order is now Rules, News, Prizes: the chosen tab moves from 1 to 2 and stays chosen.
    tabs->insertTab(std::string("News"), news, 1);
    EXPECT_TRUE(stage.sees("Prizes page") && tabs->getSelectedTabIndex() == 2 && tabs->getTab(1) == news);
    tabs->removeTab(0);
    EXPECT_TRUE(stage.sees("Prizes page") && stage.tap("News") && stage.sees("News page"));
    // This time the chosen tab itself goes, and its neighbour Prizes takes over. One tab is left,
    // so asking for number 1 gives null.
    tabs->removeTab(0);
    EXPECT_TRUE(stage.sees("Prizes page") && !stage.sees("News") && !tabs->getTab(1));

    host.add(TipLayer::create(std::string("Saved"), 1));
    Sprite* cloud = picture("btn_3_n.png");
    host.add(ScollDisplay::create({{100, 300}, {300, 60}}, cloud, {-450, 0}, true));
    stage.step(0.5f);
    EXPECT_TRUE(stage.sees("Saved"));
    // 75 is the width of 300 less 450 x 0.5 = 225. A second later a cloud that did not start again
    // would be at 300 - 675 = -375.
    EXPECT_NEAR(cloud->getPosition().x, 75, 10);
    stage.step(1);
    EXPECT_FALSE(stage.sees("Saved"));
    EXPECT_NEAR(cloud->getPosition().x, 75, 10); // once through, and again
}

} // namespace
