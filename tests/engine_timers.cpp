/*
 * Checks when the scheduler calls back, by feeding it made-up frame times and counting what a
 * Clock or a node writes down. The scheduler is shared by the tests, so the fixture empties it
 * after each one. Several tests put an action into the clock's then, which changes the timers, or
 * ends the object, in the middle of a call.
 */
#include "engine/scene/node.h"
#include "engine/scene/scheduler.h"

#include <gtest/gtest.h>

#include <functional>

using namespace engine;

namespace {

struct Clock : Object {
    std::vector<float> ticks; // the time that each call was told
    std::vector<int> notes;
    int updates = 0;
    // Runs last in a call, after the call has been counted, because it may release the clock
    // itself.
    std::function<void()> then;

    bool init() { return true; }
    void tick(float dt) {
        ticks.push_back(dt);
        if (then) then();
    }
    void note(int value) { notes.push_back(value); }
    void update(float) {
        ++updates;
        if (then) then();
    }
};

class TimerTest : public testing::Test {
protected:
    ~TimerTest() override {
        // The members are destroyed after this body, so the timers end while the clock they point
        // to still lives.
        scheduler().stopAll();
        Object::releaseFrame();
    }

    static void step(int frames, float dt) {
        while (frames-- > 0) scheduler().step(dt);
    }
    size_t ticksIn(int frames, float dt) {
        clock_->ticks.clear();
        step(frames, dt);
        return clock_->ticks.size();
    }

    const Ref<Clock> clock_ = make<Clock>();
    const Callback tick_{clock_.get(), &Clock::tick}, update_{clock_.get(), &Clock::update};
};

} // namespace

TEST_F(TimerTest, KeepTheirRhythmInSlowFrames) {
    scheduler().every(1, tick_);
    step(1, 5); // what passed before doesn't count
    // The sums are 0.75, 1.5 and 2.25, so the second and third frames pass a full second. Each
    // call is told the time since the last one, not the interval.
    EXPECT_EQ(ticksIn(3, 0.75f), 2u);
    EXPECT_EQ(clock_->ticks, (std::vector<float>{1.5f, 0.75f}));
    // 0.25 was left over, and 3.5 more makes 3.75. The whole seconds are spent on one call and
    // 0.75 is kept, so the next 0.25 is enough for another.
    EXPECT_EQ(ticksIn(1, 3.5f), 1u); // one call, however slow
    EXPECT_EQ(ticksIn(1, 0.25f), 1u);

    for (const float everyFrame : {0.0f, 0.0001f}) {
        scheduler().every(everyFrame, tick_);
        step(1, 0.1f);
        EXPECT_EQ(ticksIn(10, 0.1f), 10u);
    }
    scheduler().once(0.2f, tick_);
    step(1, 0.1f);
    EXPECT_EQ(ticksIn(10, 0.1f), 1u);
}

TEST_F(TimerTest, TheSameFunctionAgainCountsAnew) {
    scheduler().every(1, tick_);
    step(2, 0.75f);
    scheduler().every(2, tick_);
    step(1, 0.75f);
    EXPECT_EQ(ticksIn(7, 0.25f), 0u);
    EXPECT_EQ(ticksIn(1, 0.25f), 1u);

    // From inside itself, and once only.
    clock_->then = [&] { scheduler().once(0.5f, tick_); };
    scheduler().once(0.5f, tick_);
    step(1, 0.25f);
    // Calls come in frames 2, 4 and 6. A timer set from inside its own call counts the very next
    // frame; if that one were skipped, there would be only two.
    EXPECT_EQ(ticksIn(6, 0.25f), 3u);

    clock_->then = [&] { scheduler().everyFrame(update_); };
    scheduler().everyFrame(update_);
    step(3, 0.25f);
    EXPECT_EQ(clock_->updates, 3);
}

TEST_F(TimerTest, AnotherValueMakesAnotherTimer) {
    const Callback first(clock_.get(), &Clock::note, 1), second(clock_.get(), &Clock::note, 2);
    scheduler().every(0, first);
    scheduler().every(0, second);
    step(2, 0.1f);
    scheduler().stop(first);
    step(1, 0.1f);
    EXPECT_EQ(clock_->notes, (std::vector{1, 2, 1, 2, 2}));
}

TEST_F(TimerTest, MayEndThemselvesOrTheirObject) {
    const std::function<void()> ends[] = {[&] { scheduler().stop(tick_); },
                                          [&] { scheduler().stopAll(clock_); }};
    for (const auto& end : ends) {
        clock_->then = end;
        scheduler().every(0, tick_);
        step(1, 1);
        EXPECT_EQ(ticksIn(3, 1), 0u);
        EXPECT_FALSE(scheduler().isScheduled(tick_));
    }

    // An object that goes takes its timers along, also in the middle of one.
    auto* shortLived = new Clock;
    const Weak<Clock> seen(shortLived);
    // Both timers run this action, so once the first has released the object the second must not
    // be called.
    shortLived->then = [shortLived] { shortLived->release(); };
    scheduler().everyFrame({shortLived, &Clock::update});
    scheduler().every(0, {shortLived, &Clock::tick});
    step(2, 1);
    EXPECT_FALSE(seen);
}

TEST_F(TimerTest, OfNodesStandStillOffTheStage) {
    struct Counter : Node {
        int ticks = 0;
        void tick() { ++ticks; }
    };
    const Ref<Counter> node = make<Counter>();
    node->schedule({node.get(), &Counter::tick}, 1);
    step(5, 1);
    EXPECT_EQ(node->ticks, 0);
    node->onEnter();
    step(3, 1);
    // The first frame on the stage only starts the count. After the pause below, the count goes on
    // instead of starting again, so a single frame brings the third tick.
    EXPECT_EQ(node->ticks, 2);
    node->onExit();
    step(5, 1);
    node->onEnter();
    step(1, 1);
    EXPECT_EQ(node->ticks, 3);
    node->cleanup();
    step(2, 1);
    EXPECT_EQ(node->ticks, 3);
    node->onExit();
}
