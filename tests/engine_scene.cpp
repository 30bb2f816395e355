// The node tree, the stage and the order of a frame.
#include "engine/input/touches.h"
#include "engine/system/notices.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Global, so that an actor that is being destroyed or replaced can still write to it.
std::string heard;

struct Actor : Node {
    std::string name;
    static Actor* create(const std::string& name) {
        Actor* actor = make<Actor>();
        actor->name = name;
        return actor;
    }
    void onEnter() override {
        Node::onEnter();
        heard += name + ":enter ";
    }
    void onExit() override {
        Node::onExit();
        heard += name + ":exit ";
    }
    void update(float) override { heard += "update "; }
    void draw() override { heard += name + ":draw "; }
    void act() { heard += "action "; }
    void tick(float) { heard += "timer "; }
    void job() { heard += "job "; }
    // Returning false leaves the touch unclaimed, so only its beginning is noted.
    bool ccTouchBegan(Touch*) override {
        heard += "touch ";
        return false;
    }
    bool keyBackClicked() override {
        heard += "key ";
        return true;
    }
    // The reset may free this very actor. What follows therefore uses only the global string and a
    // static function, no member.
    void resetAll() {
        director().reset();
        heard += "reset ";
        director().runScene(Actor::create("next"));
    }
};

struct Scene : testing::Test {
    Stage stage;
    // Needs the stage, so it must stay declared after it.
    Node* root = stage.show(Node::create());
    void SetUp() override { heard.clear(); }
    std::string frame() {
        heard.clear();
        stage.frame();
        return heard;
    }
};

TEST_F(Scene, AFrameHasItsOrder) {
    Actor* actor = Actor::create("a");
    root->addChild(actor);
    touches().add(actor, 0, false);
    director().addKeyTarget(actor);
    actor->runAction(act::forever(act::call({actor, &Actor::act})));
    actor->schedule({actor, &Actor::tick});
    actor->scheduleUpdate();
    // Takes up what was just registered, so that the next frame is an ordinary one. The touch, the
    // key and the job are then queued by hand and worked off in that frame.
    stage.frame();
    touches().put(0, TouchPhase::Began, {1, 1});
    director().keyBack();
    director().later({actor, &Actor::job});
    EXPECT_EQ(frame(), "touch key job action update timer a:draw ");
    // While paused, actions, updates and timers rest but the scene is still drawn. The director is
    // shared, so it is resumed for the tests that follow.
    director().pause();
    EXPECT_EQ(frame(), "a:draw ");
    director().resume();
}

TEST_F(Scene, ChildrenStandByDepthThenByOrderOfAdding) {
    const auto add = [&](const char* name, int z, int tag) { root->addChild(Actor::create(name), z, tag); };
    add("b", 1, 7);
    add("c", 1, 7);
    add("front", 2, 7);
    add("a", 0, 8);
    EXPECT_EQ(frame(), "a:draw b:draw c:draw front:draw ");
    EXPECT_EQ(root->getChildByTag<Actor>(7)->name, "b");
    // Of the three children with tag 7 the first in order is found, which is b; with depth 3 it
    // moves behind "front" in the drawing order.
    root->getChildByTag(7)->setZOrder(3);
    EXPECT_EQ(frame(), "a:draw c:draw front:draw b:draw ");
    // A tag that no child has is simply passed over.
    root->removeChildByTag(99);
}

// A subtree moves to another parent, leaves without clean-up and comes back: what ran goes on.
TEST_F(Scene, OffTheStageActionsAndTimersStandStill) {
    // The Ref keeps the actor alive while it has no parent.
    const Ref<Actor> actor(Actor::create("a"));
    Node* box = Node::create();
    box->addChild(actor);
    actor->schedule({actor.get(), &Actor::tick}, 1); // counts from the moment it is shown
    EXPECT_EQ(heard, "");
    root->addChild(box);
    EXPECT_EQ(heard, "a:enter ");
    heard.clear();
    // Adding a node that already has a parent moves it: it exits and enters, but its timer is
    // kept.
    root->getParent()->addChild(box);
    EXPECT_EQ(heard, "a:exit a:enter ");
    stage.step(0.6f);
    // Without clean-up the timer only stands still. Of its one second 0.6 have passed, the five
    // seconds off the stage don't count, 0.3 more make 0.9, and the last 0.2 let it fire.
    box->removeFromParent(false);
    stage.step(5);
    heard.clear();
    root->addChild(actor);
    stage.step(0.3f);
    EXPECT_EQ(heard.find("timer"), std::string::npos);
    stage.step(0.2f);
    EXPECT_NE(heard.find("timer"), std::string::npos);
    // With clean-up, as by default, the timer is gone for good, and coming back does not revive
    // it.
    actor->removeFromParent();
    root->addChild(actor);
    heard.clear();
    stage.step(3);
    EXPECT_EQ(heard.find("timer"), std::string::npos);
}

TEST_F(Scene, SpacesFollowTheWholeChain) {
    Node *outer = Node::create(), *inner = Node::create();
    root->addChild(outer);
    outer->addChild(inner);
    outer->setPosition(100, 50);
    outer->setScale(2);
    inner->setContentSize({10, 20});
    inner->setAnchor(0.5f, 0.5f);
    inner->setPosition(30, 0);
    inner->setRotation(90); // clockwise: the top points right
    // The point lies 10 above the anchor at (5, 10). Turned clockwise that is 10 to the right, so
    // (40, 0) in the outer node; doubled and moved by (100, 50) it gives (180, 50).
    const Point top = inner->toWorld({5, 20});
    EXPECT_NEAR(top.x, 180, 1e-3);
    EXPECT_NEAR(top.y, 50, 1e-3);
    const Point back = inner->toLocal(top);
    EXPECT_NEAR(back.x, 5, 1e-3);
    EXPECT_NEAR(back.y, 20, 1e-3);
}

// The wish of a button handler or of the tick, carried out when nobody stands on the stage any more.
TEST_F(Scene, AResetBetweenFramesLeavesNothingBehind) {
    const int before = Object::countAlive();
    for (int i = 0; i < 3; ++i) {
        Actor* old = Actor::create("old");
        director().getScene()->addChild(old);
        touches().add(old, 0, true);
        notices().observe("news", {old, &Actor::job});
        // Watches the actor without keeping it alive.
        const Weak<Actor> gone(old);
        // The job runs inside the frame and before the drawing, so the same frame already draws
        // the next scene.
        director().later({old, &Actor::resetAll});
        heard.clear();
        stage.frame();
        EXPECT_TRUE(heard.ends_with("exit reset next:enter next:draw ")) << heard;
        EXPECT_FALSE(gone);
        // The actor never takes back its notice or its touch registration; the reset has to drop
        // both.
        EXPECT_EQ(notices().count("news"), 0);
        EXPECT_FALSE(touches().has(old));
    }
    // At most as many rather than just as many, because the scene that stood there at the start is
    // gone too.
    EXPECT_LE(Object::countAlive(), before);
}

TEST(Screen, ShowsTheMiddleOfTheResolutionWithOneScale) {
    // The larger of the two scales wins, so the frame is filled and the resolution loses its
    // edges. Second row: 1280 / 1137.78 = 1.125 beats 720 / 758.52, so 720 / 1.125 = 640 of the
    // height is seen, and half of the remaining 118.52 lies below it.
    const struct {
        Size frame, resolution, visible;
        Point origin;
    } cases[] = {
        {{960, 640}, {960, 640}, {960, 640}, {0, 0}},
        {{1280, 720}, {1137.78f, 758.52f}, {1137.78f, 640}, {0, 59.26f}},
        {{1024, 768}, {1080, 720}, {960, 720}, {60, 0}},
    };
    for (const auto& c : cases) {
        director().setFrameSize(c.frame);
        director().setResolution(c.resolution);
        EXPECT_NEAR(director().getVisibleSize().width, c.visible.width, 0.01);
        EXPECT_NEAR(director().getVisibleSize().height, c.visible.height, 0.01);
        EXPECT_NEAR(director().getVisibleOrigin().x, c.origin.x, 0.01);
        EXPECT_NEAR(director().getVisibleOrigin().y, c.origin.y, 0.01);
        // Pixels count from the top, so the frame's height is its lower edge and maps to the
        // visible origin.
        const Point corner = director().toScene({0, c.frame.height});
        EXPECT_NEAR(corner.x, c.origin.x, 0.01);
        EXPECT_NEAR(corner.y, c.origin.y, 0.01);
    }
}

// As large as fits, in the middle; the bars beside it take no fingers.
TEST(Screen, StaysWholeWhenTheFrameChangesItsShape) {
    struct Listener : Node {
        bool ccTouchBegan(Touch* touch) override {
            heard.push_back(touch->getLocation());
            return false;
        }
        std::vector<Point> heard;
    };
    Stage stage;
    Listener* listener = make<Listener>();
    stage.show(listener);
    touches().add(listener, 0, false);
    // Here the smaller scale wins. First row: 1080 / 640 = 1.6875 makes the scene 1620 wide and
    // leaves bars of 150, so pixel 149 is just outside. Second row: 640 of 1640 leaves 500 above
    // and below, so 1141 is past the lower edge at 1140.
    const struct {
        Size frame;
        Point corner, outside; // of the frame, y down
    } cases[] = {
        {{1920, 1080}, {150, 0}, {149, 500}},
        {{960, 1640}, {0, 500}, {300, 1141}},
        {{480, 320}, {0, 0}, {-1, 100}},
    };
    for (const auto& [frame, corner, outside] : cases) {
        director().setFrameSize(frame);
        EXPECT_EQ(director().getVisibleSize(), (Size{960, 640}));
        EXPECT_EQ(director().toFrame({0, 640}), corner);
        listener->heard.clear();
        for (const Point pixel : {corner, outside, Point{frame.width / 2, frame.height / 2}}) {
            director().touch(0, TouchPhase::Began, pixel);
            director().touch(0, TouchPhase::Ended, pixel);
        }
        stage.frame();
        // Of the three pixels only the corner and the middle arrive, at the same scene points for
        // every frame size.
        EXPECT_EQ(listener->heard, (std::vector<Point>{{0, 640}, {480, 320}}));
    }
}

// The scene moves under it: whatever it was about to do, it hasn't meant what lies there now.
TEST(Screen, LetsGoOfAFingerWhenTheFrameChangesItsSize) {
    struct Listener : Node {
        bool ccTouchBegan(Touch*) override {
            heard += '+';
            // Claims the touch, as its moves and its end are to be heard too.
            return true;
        }
        void ccTouchMoved(Touch*) override { heard += '~'; }
        void ccTouchEnded(Touch*) override { heard += '-'; }
        void ccTouchCancelled(Touch*) override { heard += 'x'; }
        std::string heard;
    };
    Stage stage;
    Listener* const listener = make<Listener>();
    stage.show(listener);
    touches().add(listener, 0, false);
    const auto pass = [&](TouchPhase phase) {
        director().touch(0, phase, {100, 100});
        stage.frame();
    };
    pass(TouchPhase::Began);
    director().setFrameSize({960, 640}); // as it is: a surface that was only made anew
    pass(TouchPhase::Moved);
    // The finger is cancelled by the change, and its later move and end reach nobody, so x stays
    // the last sign.
    director().setFrameSize({1920, 1280});
    pass(TouchPhase::Moved);
    pass(TouchPhase::Ended);
    EXPECT_EQ(listener->heard, "+~x");
}

} // namespace
