/*
 * Calls functions of objects each frame or after an interval. Two lists hold them, updates and
 * timers, and a callback stands in one of them at most, because adding it first takes it out.
 * step() is to be called once a frame with the time passed; it walks the updates, then the timers,
 * and passes over those whose target is paused.
 */
#include "engine/scene/scheduler.h"

#include "engine/base/walklist.h"

#include <cmath>
#include <unordered_set>

namespace engine {

namespace {
struct Timer {
    Callback callback;
    double interval = 0;
    bool once = false;
    bool counting = false; // the time of the next step counts for it
    double elapsed = 0;    // since the call was last due
    double late = 0;       // of it, what had passed when the call came

    explicit operator bool() const { return bool(callback); }
};
} // namespace

struct Scheduler::Impl {
    WalkList<Callback> updates;
    WalkList<Timer> timers;
    // Addresses to compare with, not references: nothing here looks into the objects.
    std::unordered_set<const Object*> paused;
    bool inTimers = false;

    void add(const Callback& callback, float interval, bool once) {
        if (!callback) return;
        remove(callback);
        // The time of this frame lies before the call, unless the timers are already being stepped by it.
        timers.add({callback, interval, once, inTimers});
    }

    void remove(const Callback& callback) {
        updates.remove([&](const Callback& update) { return update == callback; });
        timers.remove([&](const Timer& timer) { return timer.callback == callback; });
    }

    void step(Timer& timer, float dt) {
        // A timer that isn't counting yet leaves out this first dt. With an interval of 0 it is
        // still called now, and told 0 seconds.
        if (std::exchange(timer.counting, true)) timer.elapsed += dt;
        if (timer.elapsed < timer.interval) return;
        // One call however slow the frame, and the next one in the old rhythm.
        const float sinceLast = float(timer.elapsed - timer.late);
        // With an interval of 1 and 2.5 elapsed there is one call, told 2.5, and 0.5 stays in both
        // fields. The next is due at 1.0, half a second later, and is told 1.0 - 0.5.
        timer.elapsed = timer.late = timer.interval > 0 ? std::fmod(timer.elapsed, timer.interval) : 0;
        // A copy, since the call may stop or reschedule this very timer. One that runs once is
        // emptied before the call, so that its function can schedule itself again.
        const Callback callback = timer.callback;
        if (timer.once) timer = Timer();
        callback(nullptr, sinceLast);
    }
};

Scheduler::Scheduler() : impl_(std::make_unique<Impl>()) {}
Scheduler::~Scheduler() = default;

void Scheduler::everyFrame(const Callback& update) {
    // One that is already updated each frame keeps its place in the list.
    if (!update || impl_->updates.find([&](const Callback& known) { return known == update; })) return;
    impl_->remove(update);
    impl_->updates.add(update);
}

void Scheduler::every(float interval, const Callback& callback) {
    impl_->add(callback, interval, false);
}

void Scheduler::once(float delay, const Callback& callback) {
    impl_->add(callback, delay, true);
}

void Scheduler::stop(const Callback& callback) {
    impl_->remove(callback);
}

void Scheduler::stopAll(const Object* target) {
    impl_->updates.remove([target](const Callback& update) { return update.isOf(target); });
    impl_->timers.remove([target](const Timer& timer) { return timer.callback.isOf(target); });
    // The pause goes too, or a later object at the same address would begin paused.
    impl_->paused.erase(target);
}

void Scheduler::stopAll() {
    impl_->updates.clear();
    impl_->timers.clear();
    impl_->paused.clear();
}

bool Scheduler::isScheduled(const Callback& callback) const {
    return impl_->updates.find([&](const Callback& update) { return update == callback; }) ||
           impl_->timers.find([&](const Timer& timer) { return timer.callback == callback; });
}

// Pauses aren't counted: one resume() ends them however often this was called. The target needs no
// timers yet.
void Scheduler::pause(const Object* target) {
    impl_->paused.insert(target);
}

void Scheduler::resume(const Object* target) {
    impl_->paused.erase(target);
}

void Scheduler::step(float dt) {
    // Asked just before each call, so a pause set by one callback already holds for those after it
    // in the same step.
    const auto stands = [this](const Callback& callback) {
        return impl_->paused.contains(callback.getTarget());
    };
    impl_->updates.walk([&](const Callback& update) {
        if (!stands(update)) update(nullptr, dt);
    });
    impl_->inTimers = true;
    impl_->timers.walk([&](Timer& timer) {
        if (!stands(timer.callback)) impl_->step(timer, dt);
    });
    impl_->inTimers = false;
}

Scheduler& scheduler() {
    static Scheduler& scheduler = *new Scheduler; // lives as long as the process
    return scheduler;
}

} // namespace engine
