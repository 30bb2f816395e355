// Actions that change one thing of their node over a time.
#include "engine/actions/action.h"
#include "engine/scene/sprite.h"

namespace engine {

// Zero, negative and NaN seconds all end as 0. The first step with a dt of 0 or more then goes
// straight to update(1), and the division in step is not reached.
bool IntervalAction::initWithDuration(float seconds) {
    duration_ = seconds > 0 ? seconds : 0;
    return true;
}

// Returns -1 while the time runs, and otherwise the part of dt that was not needed: 0.9 of 1
// second done and a dt of 0.25 leave 0.15.
float IntervalAction::step(float dt) {
    elapsed_ += dt;
    if (elapsed_ < duration_) {
        update(elapsed_ / duration_);
        return -1;
    }
    const float left = elapsed_ - duration_;
    // A whole 1 and not the overshot quotient, whatever the step size; MoveTo compares against it.
    update(1);
    return left;
}

namespace {

// In hops on parabolas, or straight with none of them.
class MoveBy : public IntervalAction {
public:
    bool init(float seconds, Point by, float height, int jumps) {
        by_ = by;
        height_ = height;
        jumps_ = jumps;
        return initWithDuration(seconds);
    }
    void start() override {
        IntervalAction::start();
        from_ = last_ = getTarget()->getPosition();
    }
    void update(float t) override {
        Node* node = getTarget();
        // With 2 jumps, t 0.25 gives a hop of 0.5 and 4 * 0.5 * 0.5 = 1 whole height, and t 1
        // gives a hop of 0, back on the line. With 0 jumps the hop stays 0 and the way is
        // straight.
        const float hop = std::fmod(t * float(jumps_), 1.0f);
        // The start shifts by what the node moved since the last update: last_ at 10 and the node
        // found at 13 add 3. Two moves of one node therefore add up.
        from_ += node->getPosition() - last_; // something else may move it as well
        node->setPosition(from_ + by_ * t + Point{0, 4 * height_ * hop * (1 - hop)});
        last_ = node->getPosition();
    }
    // The height keeps its sign, so the way back hops to the same side.
    Action* reverse() const override { return make<MoveBy>(getDuration(), by_ * -1, height_, jumps_); }
    Action* copy() const override { return copyOf(*this); }

protected:
    Point by_;

private:
    Point from_, last_;
    float height_ = 0;
    int jumps_ = 0;
};

class MoveTo : public MoveBy {
public:
    bool init(float seconds, Point to, float height, int jumps) {
        to_ = to;
        // No distance yet: it depends on where the node stands at start, which also lets one
        // action be started again from elsewhere.
        return MoveBy::init(seconds, {}, height, jumps);
    }
    void start() override {
        MoveBy::start();
        by_ = to_ - getTarget()->getPosition();
    }
    void update(float t) override {
        // Without this, rounding and shifts by others during the move would leave the node beside
        // its goal.
        if (t == 1)
            getTarget()->setPosition(to_); // exactly there
        else
            MoveBy::update(t);
    }
    // The reverse has the same goal, as no starting place is given to init.
    Action* reverse() const override { return copy(); }
    Action* copy() const override { return copyOf(*this); }

private:
    Point to_;
};

class ScaleTo : public IntervalAction {
public:
    bool init(float seconds, Point to) {
        to_ = to;
        return initWithDuration(seconds);
    }
    void start() override {
        IntervalAction::start();
        from_ = {getTarget()->getScaleX(), getTarget()->getScaleY()};
    }
    void update(float t) override {
        getTarget()->setScale(std::lerp(from_.x, to_.x, t), std::lerp(from_.y, to_.y, t));
    }
    Action* copy() const override { return copyOf(*this); }

private:
    Point from_, to_;
};

class RotateBy : public IntervalAction {
public:
    bool init(float seconds, float degrees) {
        degrees_ = degrees;
        return initWithDuration(seconds);
    }
    void start() override {
        IntervalAction::start();
        from_ = std::fmod(getTarget()->getRotation(), 360.0f); // for ever, it would grow until it jerks
    }
    // Counted from the start and not from the last step: turns by others in between are
    // overwritten, unlike in MoveBy.
    void update(float t) override { getTarget()->setRotation(from_ + degrees_ * t); }
    Action* copy() const override { return copyOf(*this); }

private:
    float from_ = 0, degrees_ = 0;
};

class Fade : public IntervalAction {
public:
    bool init(float seconds, uint8_t to, bool fromNothing) {
        to_ = to;
        fromNothing_ = fromNothing;
        return initWithDuration(seconds);
    }
    void start() override {
        IntervalAction::start();
        from_ = fromNothing_ ? 0 : getTarget()->getOpacity();
    }
    void update(float t) override {
        const float opacity = std::lerp(float(from_), float(to_), t);
        // A t beyond 1 could leave the range of a byte: 281 would wrap to 25.
        getTarget()->setOpacity(uint8_t(std::lround(std::clamp(opacity, 0.0f, 255.0f))));
    }
    Action* copy() const override { return copyOf(*this); }

private:
    uint8_t from_ = 0, to_ = 0;
    bool fromNothing_ = false;
};

class Animate : public IntervalAction {
public:
    bool init(Animation* animation) {
        animation_ = animation;
        return initWithDuration(animation ? animation->getDuration() : 0);
    }
    void update(float t) override {
        auto* sprite = dynamic_cast<Sprite*>(getTarget());
        if (!sprite || !animation_ || animation_->getFrames().empty()) return;
        const std::vector<Ref<Frame>>& frames = animation_->getFrames();
        // With 4 frames, t 0.5 shows the frame at index 2; t 1 would give 4, past the end, and is
        // held at 3.
        sprite->setFrame(frames[std::min(size_t(t * float(frames.size())), frames.size() - 1)]);
    }
    Action* copy() const override { return copyOf(*this); }

private:
    Ref<Animation> animation_;
};

class Wait : public IntervalAction {
public:
    bool init(float seconds) { return initWithDuration(seconds); }
    void update(float) override {}
    Action* copy() const override { return copyOf(*this); }
};

} // namespace

namespace act {

IntervalAction* moveTo(float seconds, Point to) {
    return jumpTo(seconds, to, 0, 0);
}
IntervalAction* moveBy(float seconds, Point by) {
    return jumpBy(seconds, by, 0, 0);
}
IntervalAction* jumpTo(float seconds, Point to, float height, int jumps) {
    return make<MoveTo>(seconds, to, height, jumps);
}
IntervalAction* jumpBy(float seconds, Point by, float height, int jumps) {
    return make<MoveBy>(seconds, by, height, jumps);
}
IntervalAction* scaleTo(float seconds, float scale) {
    return scaleTo(seconds, scale, scale);
}
IntervalAction* scaleTo(float seconds, float scaleX, float scaleY) {
    return make<ScaleTo>(seconds, Point{scaleX, scaleY});
}
IntervalAction* rotateBy(float seconds, float degrees) {
    return make<RotateBy>(seconds, degrees);
}
IntervalAction* fadeIn(float seconds) {
    return make<Fade>(seconds, uint8_t(255), true);
}
IntervalAction* fadeOut(float seconds) {
    // Begins at the present opacity, while fadeIn begins at 0 whatever the node shows.
    return fadeTo(seconds, 0);
}
IntervalAction* fadeTo(float seconds, uint8_t opacity) {
    return make<Fade>(seconds, opacity, false);
}
IntervalAction* animate(Animation* animation) {
    return make<Animate>(animation);
}
Action* wait(float seconds) {
    return make<Wait>(seconds);
}

} // namespace act

} // namespace engine
