// Who gets a finger: priorities, swallowing, and nodes that come and go in the middle of it.
#include "engine/input/touches.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

using namespace engine;

namespace {

std::string heard;

// A node that writes down what it hears: "a+" began, "a~" moved, "a-" ended, "ax" cancelled.
struct Hand : Node {
    std::string name;
    bool wants = true, isFast = false;
    Ref<Touch> latest;
    Callback onBegan, onEnded;

    static Hand* create(const std::string& name, int priority, bool swallows, bool wants = true) {
        Hand* hand = make<Hand>();
        hand->name = name;
        hand->wants = wants;
        director().getScene()->addChild(hand);
        touches().add(hand, priority, swallows);
        return hand;
    }
    bool ccTouchBegan(Touch* touch) override {
        latest = touch;
        heard += name + "+ ";
        onBegan(touch);
        return wants;
    }
    void ccTouchMoved(Touch*) override { heard += name + "~ "; }
    void ccTouchEnded(Touch* touch) override {
        heard += name + "- ";
        onEnded(touch);
    }
    void ccTouchCancelled(Touch*) override { heard += name + "x "; }
    bool isPressedFast() const override { return isFast; }

    void leave() {
        touches().remove(this);
        removeFromParent();
    }
    void makeOther() { Hand::create("new", -1000, true); }
    void removeOther() { other->leave(); }
    Weak<Hand> other;
};

struct Touches : testing::Test {
    Stage stage;
    void SetUp() override {
        stage.show(Node::create());
        heard.clear();
    }
    std::string tapped() {
        heard.clear();
        while (!touches().isSeen({100, 100})) stage.frame();
        stage.press({100, 100});
        stage.move({120, 100});
        stage.release({120, 100});
        return heard;
    }
};

TEST_F(Touches, GoByPriorityThenToTheOneRegisteredLast) {
    Hand::create("low", 0, true);
    Hand::create("first", -128, false, false);
    Hand* last = Hand::create("last", -128, false, false);
    Hand::create("high", -200, false);
    EXPECT_EQ(tapped(), "high+ last+ first+ low+ high~ low~ high- low- ");

    touches().setPriority(last, -300); // at once, and back among its equals where it was
    EXPECT_EQ(tapped(), "last+ high+ first+ low+ high~ low~ high- low- ");
    touches().setPriority(last, -128);
    EXPECT_EQ(tapped().substr(0, 19), "high+ last+ first+ ");
}

TEST_F(Touches, SwallowedAreHiddenFromAllLaterOnes) {
    Hand::create("below", 0, true);
    Hand::create("above", -1, true);
    EXPECT_EQ(tapped(), "above+ above~ above- ");
}

// A button that closes its window, and opens another, in the middle of the touch.
TEST_F(Touches, ChangesDuringADispatchHoldForTheNextTouch) {
    Hand* below = Hand::create("below", 0, true);
    Hand* above = Hand::create("above", -1, false);
    above->other = below;
    above->onBegan = {above, &Hand::removeOther};
    above->onEnded = {above, &Hand::makeOther};
    const Weak<Hand> gone(below);
    EXPECT_EQ(tapped(), "above+ above~ above- ");
    EXPECT_FALSE(gone);
    above->onBegan = above->onEnded = {};
    EXPECT_EQ(tapped(), "new+ new~ new- ");

    Hand* self = Hand::create("self", -2000, true);
    self->onEnded = {self, &Hand::leave}; // it swallows all the same, although it is gone
    EXPECT_EQ(tapped(), "self+ self~ self- ");
}

// A list and its rows: the rows hear the beginning and the end of each touch, the list alone the moves.
struct List : Hand {
    const Touch* tracked = nullptr;
    bool ccTouchBegan(Touch* touch) override {
        if (touch == tracked) return false;
        tracked = touch;
        touches().setSwallows(this, true);
        touches().sendAgain(touch, TouchPhase::Began);
        return Hand::ccTouchBegan(touch);
    }
    void ccTouchEnded(Touch* touch) override {
        tracked = nullptr;
        touches().setSwallows(this, false);
        Hand::ccTouchEnded(touch);
    }
};

TEST_F(Touches, AListSharesThemWithItsRows) {
    Hand::create("map", 0, true);
    Hand::create("row", -128, true);
    List* list = make<List>();
    list->name = "list";
    stage.getScene()->addChild(list);
    touches().add(list, -129, true);
    Hand::create("spark", -1000, false);
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(tapped(), "spark+ spark+ row+ list+ spark~ list~ spark- list- row- ");
    }
}

// A second tap means what the first one saw. What has come under the finger since has to be seen first.
TEST_F(Touches, MeanWhatCouldBeSeen) {
    struct Button : Hand {
        bool ccTouchBegan(Touch* touch) override { return holds(touch) && Hand::ccTouchBegan(touch); }
    };
    const auto button = [&](const char* name, Point place) {
        Hand* const hand = make<Button>();
        hand->name = name;
        hand->setTag(name[0]);
        stage.getScene()->addChild(hand);
        touches().add(hand, -128, true);
        hand->setContentSize({60, 60});
        hand->setPosition(place);
        return hand;
    };
    const auto tapsAfter = [&](float seconds, Point place) {
        stage.step(seconds);
        heard.clear();
        stage.press(place);
        stage.release(place);
        return heard;
    };
    const Point here{110, 110}, there{410, 110};
    Hand* const buy = button("buy", {80, 80});
    button("other", {380, 80});
    EXPECT_EQ(tapsAfter(1, here), "buy+ buy- ");
    EXPECT_EQ(tapsAfter(0.1f, here), "buy+ buy- ") << "it is still the same";

    // Something else has come there; who goes on hammering doesn't look.
    buy->setPosition(80, 300);
    button("sell", {80, 80});
    EXPECT_EQ(tapsAfter(0.1f, here), "");
    EXPECT_EQ(tapsAfter(0.1f, there), "other+ other- ");
    buy->setPosition(80, 80);
    touches().add(buy, -129, true);
    EXPECT_EQ(tapsAfter(1, here), "buy+ buy- ");
    touches().surprise();
    for (int i = 0; i < 4; ++i) EXPECT_EQ(tapsAfter(0.2f, here), "") << i;
    EXPECT_EQ(tapsAfter(0.5f, here), "buy+ buy- ");
    touches().surprise(); // but what has stood there for a second is meant, however fast he goes on
    std::string taps;
    for (int i = 0; i < 6; ++i) taps += tapsAfter(0.2f, here);
    EXPECT_EQ(taps, "buy+ buy- buy+ buy- ");
    touches().surprise(1); // and who taps on slowly for a second hasn't looked
    for (int i = 0; i < 2; ++i) EXPECT_EQ(tapsAfter(0.6f, here), "") << i;
    EXPECT_EQ(tapsAfter(0.6f, here), "buy+ buy- ");

    // What a button means has changed while a finger was on its way from elsewhere.
    EXPECT_EQ(tapsAfter(1, there), "other+ other- ");
    touches().surprise(buy);
    EXPECT_EQ(tapsAfter(0.2f, here), "");
    EXPECT_EQ(tapsAfter(0, there), "other+ other- ");
    EXPECT_EQ(tapsAfter(0.3f, here), "buy+ buy- ");
    touches().surprise(buy, 1);
    EXPECT_EQ(tapsAfter(1.4f, here), "");
    EXPECT_EQ(tapsAfter(0.2f, here), "buy+ buy- ");

    // A drag is no mistake, and neither is what is meant to be pressed fast.
    touches().surprise();
    heard.clear();
    stage.press(here);
    stage.move(here + Point{30, 0});
    stage.release(here + Point{30, 0});
    EXPECT_EQ(heard, "buy+ buy~ buy- ");
    EXPECT_EQ(tapsAfter(1, here), "buy+ buy- ");
    buy->isFast = true;
    touches().surprise();
    EXPECT_EQ(tapsAfter(0, here), "buy+ buy- ");

    // Whoever closes windows one after the other presses once too often, and not in a hurry.
    buy->isFast = false;
    Layer* const window = Layer::create();
    stage.getScene()->addChild(window, 1);
    window->setModal(-128);
    EXPECT_EQ(tapsAfter(1, here), "");
    window->removeFromParent();
    EXPECT_EQ(tapsAfter(0.7f, here), "");
    EXPECT_EQ(tapsAfter(0.5f, here), "buy+ buy- ");

    // Nor has he seen what changes behind one.
    Layer* const letter = Layer::create();
    stage.getScene()->addChild(letter, 1);
    letter->setModal(-128);
    touches().surprise(buy);
    stage.step(2);
    touches().surprise(letter->getParent()); // with the window, which he sees
    stage.step(0.5f);
    EXPECT_TRUE(touches().isSeen(there));
    letter->removeFromParent();
    EXPECT_EQ(tapsAfter(0.2f, there), "other+ other- ");
    EXPECT_EQ(tapsAfter(0, here), "");
    EXPECT_EQ(tapsAfter(0.5f, here), "buy+ buy- ");
}

// A slow device: a tap that comes while the next picture is drawn means the one before, however long that
// takes.
TEST_F(Touches, MeanThePictureThatLiesThere) {
    const auto button = [](const char* name) {
        Hand* const hand = Hand::create(name, -128, true);
        hand->setTag(name[0]);
        hand->setContentSize({200, 200});
        return hand;
    };
    const auto tapDuring = [this](float seconds) {
        heard.clear();
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
            touches().put(0, phase, {100, 100});
        stage.frame(seconds);
        return heard;
    };
    Hand* const opener = button("open");
    stage.step(1);
    EXPECT_EQ(tapDuring(0.02f), "open+ open- ");
    opener->leave();
    button("list");
    EXPECT_EQ(tapDuring(3), "");
    EXPECT_EQ(tapDuring(3), "") << "it has only just come";
    stage.step(1);
    EXPECT_EQ(tapDuring(3), "list+ list- ");
}

// Rows of a list move up under the finger that collects one after the other.
TEST_F(Touches, EndASeriesWhereItsButtonsEnd) {
    const auto row = [](const char* words) {
        Hand* const hand = Hand::create(words, -125, true);
        hand->setContentSize({200, 200});
        hand->addChild(Label::create(words, "Arial", 24));
        return hand;
    };
    const auto tap = [this](float seconds) {
        stage.step(seconds);
        heard.clear();
        stage.press({100, 100});
        stage.release({100, 100});
        return heard;
    };
    for (const int collected : {1, 4}) {
        for (int i = 0; i < collected; ++i) {
            Hand* const reward = row("collect");
            reward->setTag(i);
            EXPECT_EQ(tap(0.7f), "collect+ collect- ");
            reward->leave();
        }
        Hand* const next = row("go");
        EXPECT_EQ(tap(0.7f), collected == 1 ? "go+ go- " : "");
        EXPECT_EQ(tap(0.7f), "go+ go- ") << "by now he must have seen it";
        next->leave();
        stage.step(3);
    }
}

// A map made anew is the same one under the finger, whatever has changed elsewhere on it.
TEST_F(Touches, ReadNothingElsewhere) {
    const auto map = [](const char* ribbon) {
        Hand* const hand = Hand::create("map", -125, true);
        hand->setContentSize({960, 640});
        Label* const words = Label::create(ribbon, "Arial", 24);
        words->setPosition(480, 600);
        hand->addChild(words);
        return hand;
    };
    Hand* const before = map("New");
    stage.step(1);
    const auto tap = [this] {
        heard.clear();
        stage.press({100, 100});
        stage.release({100, 100});
        return heard;
    };
    EXPECT_EQ(tap(), "map+ map- ");
    before->leave();
    map("New in your town");
    stage.step(0.1f);
    EXPECT_EQ(tap(), "map+ map- ");
}

// An order whose answer is on its way: who goes on tapping its button means it once more.
TEST_F(Touches, WaitForAnAnswer) {
    for (const bool isFast : {true, false}) {
        Hand* const buy = Hand::create("buy", -128, true);
        buy->setContentSize({200, 200});
        buy->isFast = isFast;
        stage.step(1);
        heard.clear();
        const auto tap = [&](Point place) {
            touches().put(0, TouchPhase::Began, place);
            touches().put(0, TouchPhase::Ended, place);
            stage.frame();
        };
        const auto tapBehindCurtain = [&](float seconds) {
            Hand* const curtain = Hand::create("", 0, true, false);
            touches().addCurtain(curtain, 0);
            tap({100, 100});
            tap({104, 100});
            stage.step(seconds);
            curtain->leave();
            stage.step(0.1f);
        };
        tap({100, 100});
        tapBehindCurtain(0.1f);
        EXPECT_EQ(std::ranges::count(heard, '-'), isFast ? 3 : 1);
        tapBehindCurtain(1.2f); // by then he has seen that he must wait
        EXPECT_EQ(std::ranges::count(heard, '-'), isFast ? 3 : 1);
        stage.show(Node::create());
    }
}

// The game begins anew while taps wait, and with a finger on the screen: the new one hears of neither.
TEST_F(Touches, EndWithTheirGame) {
    const auto begin = [this] {
        director().runScene(Node::create());
        Hand* const button = Hand::create("button", -128, true);
        button->setContentSize({200, 200});
        button->isFast = true;
        stage.frame();
    };
    begin();
    stage.press({100, 100});
    stage.release({100, 100});
    touches().addCurtain(Hand::create("curtain", 0, true), 0);
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) touches().put(0, phase, {100, 100});
    touches().put(1, TouchPhase::Began, {100, 100});
    stage.frame();

    director().reset();
    heard.clear();
    begin();
    stage.move({150, 100}, 1);
    stage.release({150, 100}, 1);
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(touches().isTouched());
    EXPECT_EQ(tapped(), "button+ button~ button- ");
}

// What a finger can't reach isn't asked, whatever its priority and whenever it came.
TEST_F(Touches, ReachWhatIsOpenToThem) {
    Node* page = Node::create();
    page->setContentSize({300, 300});
    stage.getScene()->addChild(page);
    const Ref<Hand> button = Hand::create("button", -500, true);
    button->removeFromParent();
    page->addChild(button);
    Layer* window = Layer::create();
    stage.getScene()->addChild(window, 1);

    const std::pair<const char*, std::function<void(bool)>> obstacles[] = {
        {"hidden", [&](bool on) { page->setVisible(!on); }},
        {"scrolled away", [&](bool on) { page->setScrolledAway(on); }},
        {"cut off",
         [&](bool on) {
             page->setClipping(on);
             page->setContentSize(on ? Size{50, 300} : Size{300, 300});
         }},
        {"behind a window",
         [&](bool on) {
             window->setVisible(on);
             window->setModal(-128);
         }},
    };
    for (const auto& [name, put] : obstacles) {
        SCOPED_TRACE(name);
        put(true);
        EXPECT_EQ(tapped(), "");
        put(false);
        EXPECT_EQ(tapped(), "button+ button~ button- ");
    }

    // A window that opens under the finger ends the press.
    heard.clear();
    stage.press({100, 100});
    window->setVisible(true);
    stage.release({100, 100});
    EXPECT_EQ(heard, "button+ buttonx ");
    EXPECT_EQ(tapped(), "");

    // What stands in it is asked before it, whatever its own priority; what lies over it too.
    Hand* inside = Hand::create("inside", 0, false);
    inside->removeFromParent();
    window->addChild(inside);
    touches().add(inside, 0, false);
    Hand* over = Hand::create("over", -128, false);
    over->setZOrder(2);
    EXPECT_EQ(tapped(), "over+ inside+ over~ inside~ over- inside- ");
    window->setTouchPriority(-700);
    EXPECT_EQ(touches().getPriority(inside), -700);

    // A curtain takes them from all of these, wherever it hangs.
    Hand* curtain = Hand::create("curtain", 0, true);
    curtain->setZOrder(-1);
    touches().addCurtain(curtain, 0);
    EXPECT_EQ(tapped(), "curtain+ curtain~ curtain- ");
}

// Answers wait for a finger that may be about to tap, and for no other one.
TEST_F(Touches, AreNoTapsOnceTheyAreTakenBack) {
    const Hand* const button = Hand::create("button", 0, true);
    stage.press({100, 100});
    EXPECT_TRUE(touches().isTapping());
    touches().takeBack(button->latest, button);
    EXPECT_FALSE(touches().isTapping());
    stage.release({100, 100});
    EXPECT_EQ(heard, "button+ buttonx ");
    stage.press({300, 300});
    EXPECT_TRUE(touches().isTapping());
}

// However often a phone tells where they are, a frame hears of it once.
TEST_F(Touches, MoveOnceAFrame) {
    Hand::create("map", 0, true);
    for (const int finger : {0, 1}) stage.press({100, 100.0f * float(finger)}, finger);
    heard.clear();
    for (const float x : {110, 120, 130}) {
        for (const int finger : {0, 1}) touches().put(finger, TouchPhase::Moved, {x, 100.0f * float(finger)});
    }
    stage.frame();
    EXPECT_EQ(heard, "map~ map~ ");
}

// Two fingers on a map: both come together, a resting one too, and never one that a button swallowed.
TEST_F(Touches, ComeTogetherForWhoeverWantsAll) {
    struct Map : Layer {
        std::string heard;
        void ccTouchesBegan(const Touches& t) override { heard += "+" + std::to_string(t.size()); }
        void ccTouchesMoved(const Touches& t) override { heard += "~" + std::to_string(t.size()); }
        void ccTouchesEnded(const Touches& t) override { heard += "-" + std::to_string(t.size()); }
        void ccTouchesCancelled(const Touches& t) override { heard += "x" + std::to_string(t.size()); }
    };
    Map* map = make<Map>();
    map->setTouchEnabled(true);
    stage.getScene()->addChild(map);
    touches().put(0, TouchPhase::Began, {10, 10});
    touches().put(1, TouchPhase::Began, {20, 10});
    stage.frame();
    stage.move({30, 10}, 1);
    stage.release({30, 10}, 1);
    touches().cancelAll();
    EXPECT_EQ(map->heard, "+2~2-1x1");

    map->heard.clear();
    Hand::create("button", -128, true);
    tapped();
    EXPECT_EQ(map->heard, "");
}

} // namespace
