// Actions that are made of others.
//
// Whatever a part does may stop the whole action or free its node. Then there is no target any more, and the
// other parts don't run.
#include "engine/actions/action.h"

#include <limits>
#include <numbers>

namespace engine {

namespace {

// An action inside another one, copied with it.
struct Part : Ref<Action> {
    using Ref<Action>::Ref;
    Part() = default;
    // Makes copyOf() go deep: a copied compound gets parts of its own, so the two don't share
    // progress or target.
    Part(const Part& other) : Ref<Action>(other->copy()) {}
    // Declaring the copy takes away the implicit move. Without this one, a growing vector would
    // copy the parts, and so replace the actions, instead of moving them.
    Part(Part&&) noexcept = default;
    Part& operator=(Part&&) noexcept = default;
};

class Group : public Action {
public:
    // A group may end up without parts. It then ends in its first step and gives back all the time
    // it got.
    bool init(const std::vector<Action*>& actions) {
        for (Action* action : actions) {
            if (action) parts_.emplace_back(action);
        }
        return true;
    }
    void attach(Node* node) override {
        Action::attach(node);
        for (const Part& part : parts_) part->attach(node);
    }

protected:
    std::vector<Part> parts_;
};

class Sequence : public Group {
public:
    float getDuration() const override {
        float sum = 0;
        for (const Part& part : parts_) sum += part->getDuration();
        return sum;
    }
    // Needed for a copy as well as for another round: a copy of a sequence at work takes over
    // current_, which still points to a part of the original.
    void start() override {
        next_ = 0;
        current_ = nullptr;
    }
    // Goes through as many parts as the time allows. If a fade has 0.01 s to go and dt is 0.03,
    // the part after it starts at once and gets 0.02. Parts without length, such as calls, run in
    // the same step as what comes before them.
    float step(float dt) override {
        while (getTarget() && (current_ || next_ < parts_.size())) {
            if (!current_) {
                current_ = parts_[next_++];
                current_->start();
            }
            const float left = current_->step(dt);
            if (left < 0) return left;
            // If the part has stopped the whole sequence, current_ is empty already and this does
            // nothing. The loop then ends because the target has gone.
            stop();
            dt = left;
        }
        return dt;
    }
    void stop() override {
        if (Action* current = std::exchange(current_, nullptr)) current->stop();
    }
    Action* copy() const override { return copyOf(*this); }

private:
    size_t next_ = 0;
    Action* current_ = nullptr; // between its start and its end
};

class Together : public Group {
public:
    float getDuration() const override {
        float longest = 0;
        for (const Part& part : parts_) longest = std::max(longest, part->getDuration());
        return longest;
    }
    void start() override {
        running_.assign(parts_.size(), true);
        for (const Part& part : parts_) part->start();
    }
    // Every part still running gets the full dt, and the smallest remainder counts. Parts with
    // 0.03 and 0.08 s to go leave 0.07 and 0.02 of a dt of 0.1, so 0.02 goes on to what follows.
    // One part below 0 keeps the whole going.
    float step(float dt) override {
        float left = dt;
        for (size_t i = 0; i < parts_.size() && getTarget(); ++i) {
            if (!running_[i]) continue;
            const float leftOfPart = parts_[i]->step(dt);
            if (leftOfPart >= 0) end(i);
            left = std::min(left, leftOfPart);
        }
        return left;
    }
    void stop() override {
        for (size_t i = 0; i < parts_.size(); ++i) end(i);
    }
    Action* copy() const override { return copyOf(*this); }

private:
    // The flag falls before stop() is called, so a part is stopped once, even if it ends the whole
    // action from its own step.
    void end(size_t i) {
        if (!running_[i]) return;
        running_[i] = false;
        parts_[i]->stop();
    }

    std::vector<bool> running_;
};

class Repeat : public Action {
public:
    static constexpr int kForever = -1;

    bool init(Action* action, int times) {
        part_ = action;
        times_ = times;
        return true;
    }
    float getDuration() const override {
        return times_ == kForever ? std::numeric_limits<float>::infinity()
                                  : part_->getDuration() * float(times_);
    }
    void attach(Node* node) override {
        Action::attach(node);
        part_->attach(node);
    }
    void start() override {
        rounds_ = 0;
        running_ = false;
    }
    // A round passes its remainder to the next, so the rhythm doesn't drift: with 0.1 s of a round
    // to go and a dt of 0.3, the next one begins with 0.2. Several short rounds fit in one step.
    // With a fixed number, rounds without length all run in one step; with 0 times the part isn't
    // even started.
    float step(float dt) override {
        while (getTarget() && (times_ == kForever || rounds_ < times_)) {
            if (!std::exchange(running_, true)) part_->start();
            const float left = part_->step(dt);
            if (left < 0) return left;
            stop();
            if (times_ != kForever)
                ++rounds_;
            else if (!(left < dt))
                return -1; // a round without length: one a frame
            dt = left;
        }
        return dt;
    }
    void stop() override {
        if (std::exchange(running_, false)) part_->stop();
    }
    Action* copy() const override { return copyOf(*this); }

private:
    Part part_;
    int times_ = 0, rounds_ = 0;
    bool running_ = false;
};

// Another action that waits for the frames in which scenery moves.
class Scenery : public Action {
public:
    bool init(Action* action) {
        part_ = action;
        return true;
    }
    float getDuration() const override { return part_->getDuration(); }
    void attach(Node* node) override {
        Action::attach(node);
        part_->attach(node);
    }
    void start() override {
        stood_ = 0;
        part_->start();
    }
    // Time is saved up while scenery stands and handed over in one piece, so nothing runs slower:
    // two frames of 0.017 s become one step of 0.033. Until then -1 says that it goes on. The
    // clock that decides belongs to Actions, which is why all scenery moves together.
    float step(float dt) override {
        stood_ += dt;
        const bool isFirst = stood_ == 0; // shows how it begins
        return isFirst || actions().isSceneryDue() ? part_->step(std::exchange(stood_, 0)) : -1;
    }
    void stop() override { part_->stop(); }
    Action* copy() const override { return copyOf(*this); }

private:
    Part part_;
    float stood_ = 0;
};

// Another action whose time runs by a curve.
class Curved : public IntervalAction {
public:
    // The length is read once, here, so the part must have its final duration before it is
    // wrapped.
    bool init(Action* action) {
        part_ = action;
        return initWithDuration(action->getDuration());
    }
    void attach(Node* node) override {
        IntervalAction::attach(node);
        part_->attach(node);
    }
    void start() override {
        IntervalAction::start();
        part_->start();
    }
    // The curves ignore whether the part has ended, so its stop() comes from here, when the curve
    // ends or is taken off.
    void stop() override { part_->stop(); }

protected:
    Part part_;
};

class Ease : public Curved {
public:
    bool init(Action* action, float power) {
        power_ = power;
        return Curved::init(action);
    }
    void start() override {
        Curved::start();
        passed_ = 0;
    }
    // Turns the curve into steps of time, so a part of many kinds will do, a sequence too. With 2
    // s and a power of 2, t = 0.5 stands for 0.5 s and t = 0.75 for 1.125 s, a step of 0.625. The
    // power must be above 0, or time would not run forwards from 0.
    void update(float t) override {
        // At the end more than it takes, so that no rounding leaves it short.
        const float now = getDuration() * (t < 1 ? std::pow(t, power_) : 2);
        part_->step(now - std::exchange(passed_, now));
    }
    Action* copy() const override { return copyOf(*this); }

private:
    float power_ = 1, passed_ = 0;
};

// Beyond the end and back, so it takes an action that can go there.
class ElasticOut : public Curved {
public:
    bool init(IntervalAction* action, float period) {
        period_ = period;
        return Curved::init(action);
    }
    // Starts at 0, as the sine is -1 there, and swings around 1 ever more weakly. With a period of
    // 0.3, t = 0.15 gives 2^-1.5 + 1, about 1.35. The period must not be 0.
    void update(float t) override {
        const float swing = std::sin((t - period_ / 4) * 2 * std::numbers::pi_v<float> / period_);
        // Goes past the part's step(), which couldn't run backwards or beyond the end. The cast
        // holds because init() takes nothing but an IntervalAction.
        static_cast<IntervalAction*>(part_.get())->update(t < 1 ? std::exp2(-10 * t) * swing + 1 : 1);
    }
    Action* copy() const override { return copyOf(*this); }

private:
    float period_ = 0;
};

} // namespace

namespace act {

Action* sequence(const std::vector<Action*>& actions) {
    return make<Sequence>(actions);
}
Action* together(const std::vector<Action*>& actions) {
    return make<Together>(actions);
}
Action* repeat(Action* action, int times) {
    // A negative number becomes 0, so that -1 from a caller isn't taken for kForever.
    return make<Repeat>(action, std::max(times, 0));
}
Action* forever(Action* action) {
    return make<Repeat>(action, Repeat::kForever);
}
Action* scenery(Action* action) {
    return make<Scenery>(action);
}
Action* loop(Animation* animation) {
    // Scenery is the outer one, so the time it saves up may reach over the end of one round into
    // the next.
    return scenery(forever(animate(animation)));
}
Action* easeIn(Action* action, float rate) {
    return make<Ease>(action, rate);
}
Action* easeOut(Action* action, float rate) {
    // A rate of 2 gives the power 0.5: after a quarter of the time, half of the way is done. The
    // rate must not be 0.
    return make<Ease>(action, 1 / rate);
}
Action* elasticOut(IntervalAction* action, float period) {
    return make<ElasticOut>(action, period);
}

} // namespace act

} // namespace engine
