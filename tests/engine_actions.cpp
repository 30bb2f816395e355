/*
 * Steps actions by hand and looks at what their nodes have become at exact moments. A fixture
 * enters a stage with one node on it; run() starts an action on that node, and step() moves all
 * running actions on by a given time. The first step after a start only sets the clock of an
 * action that takes time, so a test takes it before the steps that it measures. Two small helpers
 * count calls and stops, to show when an action reaches its target and when it lets go of its
 * node.
 */
#include "engine/actions/action.h"
#include "engine/scene/sprite.h"

#include <gtest/gtest.h>

#include <functional>

using namespace engine;

namespace {

// A node on the stage whose actions are stepped by hand.
class ActionTest : public testing::Test {
protected:
    // Actions stand still on a node that isn't on an entered stage, so the stage is entered by
    // hand.
    ActionTest() {
        stage_->onEnter();
        stage_->addChild(node_);
    }
    // The clean-up ends the actions still running, which would otherwise go on into the next test,
    // as actions() is shared. Then the objects left to the frame are let go.
    ~ActionTest() override {
        stage_->onExit();
        stage_->cleanup();
        Object::releaseFrame();
    }

    void run(Action* action) { node_->runAction(action); }
    static void step(float dt = 0.1f) { actions().step(dt); }

    const Ref<Node> stage_ = Node::create();
    const Ref<Node> node_ = Node::create();
};

// Counts what is called on it, and does something then.
struct Receiver : Object {
    int calls = 0;
    std::function<void()> then;

    bool init() { return true; }
    void call() {
        ++calls;
        if (then) then();
    }
};

// Pushes its node aside and puts it back when it stops.
struct Push : IntervalAction {
    // Shared by all, since the count has to outlive the action and take in its copies. A test sets
    // it to 0 before it counts.
    static inline int stops = 0;

    void update(float t) override { getTarget()->setPosition(10 * t, 0); }
    void stop() override {
        ++stops;
        if (Node* node = getTarget()) node->setPosition(0, 0);
    }
    Action* copy() const override { return copyOf(*this); }
};

Push* push(float seconds) {
    Push* push = new Push;
    push->autorelease();
    push->initWithDuration(seconds);
    return push;
}

} // namespace

TEST_F(ActionTest, ChangesTheNodeOverItsTime) {
    struct Case {
        const char* name;
        Action* action; // of one second, for a node at (10, 10) with opacity 200
        std::function<float(const Node&)> value;
        float first, half, last;
    };
    const auto x = [](const Node& n) { return n.getPosition().x; };
    const auto y = [](const Node& n) { return n.getPosition().y; };
    const auto opacity = [](const Node& n) { return float(n.getOpacity()); };
    // Halfway, a single jump is at its top, 10 + 8 = 18, while two jumps touch down there and
    // leave only the way, 10 + 5 = 15. Easing in with 3 gives 0.5 ^ 3 = 0.125 of 100, thus 22.5.
    // The elastic one is already beyond its goal by then.
    const Case cases[] = {
        {"move to", act::moveTo(1, {30, 10}), x, 10, 20, 30},
        {"move by", act::moveBy(1, {30, 10}), x, 10, 25, 40},
        {"jump to", act::jumpTo(1, {30, 10}, 8, 1), y, 10, 18, 10},
        {"jump by", act::jumpBy(1, {30, 10}, 8, 2), y, 10, 15, 20},
        {"jump back", act::jumpBy(1, {30, 10}, 8, 1)->reverse(), y, 10, 13, 0},
        {"scale to", act::scaleTo(1, 3), [](const Node& n) { return n.getScaleX(); }, 1, 2, 3},
        {"rotate by", act::rotateBy(1, 90), [](const Node& n) { return n.getRotation(); }, 0, 45, 90},
        {"fade in", act::fadeIn(1), opacity, 0, 128, 255},
        {"fade out", act::fadeOut(1), opacity, 200, 100, 0},
        {"fade to", act::fadeTo(1, 100), opacity, 200, 150, 100},
        {"ease in", act::easeIn(act::moveBy(1, {100, 0}), 3), x, 10, 22.5f, 110},
        {"ease out", act::easeOut(act::moveBy(1, {100, 0}), 0.5f), x, 10, 35, 110},
        {"eased group", act::easeIn(act::together(act::wait(0.5f), act::moveTo(1, {110, 0})), 2), x, 10, 35,
         110},
        {"eased sequence", act::easeIn(act::sequence(act::wait(0.5f), act::moveBy(0.5f, {8, 0})), 1), x, 10,
         10, 18},
        {"elastic", act::elasticOut(act::moveBy(1, {100, 0})), x, 10, 10 + 101.5625f, 110},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        const Ref<Node> node = Node::create();
        stage_->addChild(node);
        node->setPosition(10, 10);
        node->setOpacity(200);
        node->runAction(c.action);
        step(5); // the clock starts here, however slow the frame before was
        EXPECT_FLOAT_EQ(c.value(*node), c.first);
        step(0.5f);
        EXPECT_NEAR(c.value(*node), c.half, 0.001f);
        // 1.1 seconds in all, past the end: the last value has to be met exactly and not overshot.
        step(0.6f);
        EXPECT_EQ(c.value(*node), c.last);
    }
}

TEST_F(ActionTest, PlaysTheFramesOfAnAnimation) {
    Animation* animation = Animation::create(0.25f);
    for (const float width : {1, 2, 3, 4}) animation->add(Frame::create(nullptr, {0, 0, width, 1}));
    Sprite* sprite = Sprite::create();
    stage_->addChild(sprite);
    sprite->runAction(act::repeat(act::animate(animation), 2));
    step();
    std::string widths;
    // Each width is the number of its frame. Two rounds of four frames of 0.25 s fill the first
    // eight looks.
    for (int i = 0; i < 10; ++i, step(0.25f)) widths += std::to_string(int(sprite->getContentSize().width));
    EXPECT_EQ(widths, "1234123444"); // the last one stays
}

TEST_F(ActionTest, WaitsForTheNextStepAlsoInsideOne) {
    const Ref<Receiver> target = make<Receiver>();
    // Every call starts the next one. If that ran within the same step, the step would never end.
    target->then = [&] { run(act::call({target.get(), &Receiver::call})); };
    run(act::call({target.get(), &Receiver::call}));
    for (int frame = 0; frame < 4; ++frame) {
        EXPECT_EQ(target->calls, frame);
        step();
    }
}

TEST_F(ActionTest, PassesOnTheTimeLeftOver) {
    // The waits take 0.25 + 3 * 0.25 = 1 s, then comes the long move. At 0.6 s one round is done
    // and x is 1; at 1.5 s all three are, and half of the move: 3 + 50. The nullptr in between is
    // passed over.
    run(act::sequence(act::wait(0.25f),
                      act::repeat(act::sequence(act::wait(0.25f), act::moveBy(0, {1, 0})), 3), nullptr,
                      act::moveBy(1, {100, 0})));
    step();
    step(0.6f); // 0.1 s into the second of three rounds
    EXPECT_EQ(node_->getPosition().x, 1);
    step(0.9f); // half a second into the move
    EXPECT_NEAR(node_->getPosition().x, 3 + 50, 0.001f);
}

TEST_F(ActionTest, EndlessRepeatsOfNothingDoOneRoundAFrame) {
    const Ref<Receiver> target = make<Receiver>();
    // None of these rounds takes any time, so a repeat that went on while time was left would hang
    // the step.
    run(act::forever(act::animate(Animation::create(0.1f))));
    run(act::forever(act::sequence({})));
    run(act::forever(act::sequence(act::wait(0), act::call({target.get(), &Receiver::call}))));
    for (int frame = 0; frame < 3; ++frame) step();
    EXPECT_EQ(target->calls, 3);
}

TEST_F(ActionTest, ACalledFunctionMayStopAllAndStartAnew) {
    const Ref<Receiver> target = make<Receiver>();
    // Stops the very sequence that is calling, and the hide() started beside it, before either
    // hides the node. The new move waits for the next step, so x is still 0 after the first.
    target->then = [&] {
        node_->stopAllActions();
        run(act::moveTo(0, {7, 0}));
    };
    run(act::sequence(act::call({target.get(), &Receiver::call}), act::hide()));
    run(act::hide());
    step();
    EXPECT_EQ(node_->getPosition().x, 0);
    step();
    EXPECT_EQ(node_->getPosition().x, 7);
    EXPECT_TRUE(node_->isVisible());
}

TEST_F(ActionTest, TheNodeMayBeFreedInTheMiddle) {
    const Ref<Receiver> target = make<Receiver>();
    // What was left to the frame earlier must go first, or it would be counted before and not
    // after.
    Object::releaseFrame();
    const int before = Object::countAlive();
    for (Action* end : {act::removeSelf(), act::call({target.get(), &Receiver::call})}) {
        Node* node = new Node; // owned by the stage alone
        target->then = [node] { node->removeFromParent(); };
        stage_->addChild(node);
        node->release();
        // Beside the removal a move is under way in the same group, and a second action on the
        // same node: both still have work to do when the node goes.
        node->runAction(act::together(act::sequence(end, act::moveTo(1, {9, 9})), act::moveTo(1, {9, 9})));
        node->runAction(act::forever(act::fadeIn(1)));
    }
    step();
    step();
    Object::releaseFrame();
    EXPECT_EQ(stage_->getChildren().size(), 1u);
    EXPECT_EQ(Object::countAlive(), before);
}

TEST_F(ActionTest, ACallHoldsItsTargetUntilItHasRunOrWasStopped) {
    for (const bool stopped : {false, true}) {
        Ref<Receiver> target = new Receiver;
        target->release();
        const Weak<Receiver> seen(target.get());
        // Once the Ref is cleared, only the call holds the target. The first step just sets the
        // clock; the next ends the wait of 0.1 s and makes the call, and the target goes though
        // the wait of 9 s still runs.
        run(act::sequence(act::wait(0.1f), act::call({target.get(), &Receiver::call}), act::wait(9)));
        target = nullptr;
        step();
        EXPECT_TRUE(seen);
        if (stopped)
            node_->stopAllActions();
        else
            step();
        EXPECT_FALSE(seen);
    }

    // The node itself would keep itself alive.
    Node* node = new Node;
    const Weak<Node> seen(node);
    // So a call on the node that runs it doesn't hold it, and the release below, the last one,
    // frees the node at once.
    node->runAction(act::sequence(act::wait(1), act::call({node, &Node::cleanup})));
    node->release();
    EXPECT_FALSE(seen);
}

TEST_F(ActionTest, StandsStillOffTheStageAndEndsWithCleanUp) {
    run(act::moveBy(1, {10, 0}));
    step();
    step(0.5f);
    // Without clean-up the action is kept and goes on where it stood: 0.5 s before and 0.25 s
    // after make 7.5. The removal with clean-up further down drops it for good.
    node_->removeFromParent(false);
    step(0.5f);
    EXPECT_FLOAT_EQ(node_->getPosition().x, 5);
    stage_->addChild(node_);
    step(0.25f);
    EXPECT_FLOAT_EQ(node_->getPosition().x, 7.5f);
    node_->removeFromParent();
    stage_->addChild(node_);
    step(0.25f);
    EXPECT_FLOAT_EQ(node_->getPosition().x, 7.5f);
}

TEST_F(ActionTest, OwnActionsAreToldOnceThatTheyStop) {
    // Gives how often stop() was called. The half second brings the node to 10 * 0.5 = 5 and
    // stop() puts it back to 0. The last stopAllActions() ends what still waits around the push,
    // and mustn't stop the push a second time.
    const auto stopsOf = [&](Action* action, const std::function<void()>& end) {
        Push::stops = 0;
        action->setTag(5);
        run(action);
        step();
        step(0.5f);
        EXPECT_EQ(node_->getPosition().x, 5);
        end();
        EXPECT_EQ(node_->getPosition().x, 0);
        node_->stopAllActions();
        return Push::stops;
    };
    const auto byTime = [] { step(0.6f); };
    const auto byTag = [&] { node_->stopAction(5); };
    EXPECT_EQ(stopsOf(push(1), byTime), 1);
    EXPECT_EQ(stopsOf(push(1), byTag), 1);
    EXPECT_EQ(stopsOf(act::sequence(act::repeat(push(1), 1), act::wait(1)), byTime), 1);
    EXPECT_EQ(stopsOf(act::together(act::easeIn(push(1), 1), act::wait(2)), byTag), 1);
}

TEST_F(ActionTest, OneActionCanServeSeveralNodes) {
    // Each node keeps its own time: node_ comes to 1.5 + 0.1 + 0.5 = 2.1 s and has ended at 20,
    // while the other, after a step for its clock, is at 0.5 s and 5.
    const Ref<Action> walk = act::sequence(act::moveBy(1, {10, 0}), act::moveBy(1, {10, 0}));
    run(walk);
    step();
    step(1.5f);
    const Ref<Node> other = Node::create();
    stage_->addChild(other);
    other->runAction(walk)->setTag(1);
    EXPECT_TRUE(other->getAction(1));
    step();
    step(0.5f);
    EXPECT_FLOAT_EQ(node_->getPosition().x, 20);
    EXPECT_FLOAT_EQ(other->getPosition().x, 5);
}
