// What a node does over time: moves, fades, frames of an animation, a function called at the end.
//
//     node->runAction(act::sequence(act::fadeIn(0.2f), act::wait(1), act::call({this, &Toast::close})));
//
// An action never starts inside the call that gives it to a node but with the next step of all actions, and
// its clock starts there too. Time left over at its end goes to what follows it.
#pragma once

#include "engine/scene/node.h"

#include <memory>
#include <vector>

namespace engine {

class Animation;

class Action : public Object {
public:
    Action() = default;
    Action(const Action& other) : Object(other), tag_(other.tag_) {} // the copy belongs to no node yet

    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    Node* getTarget() const { return target_; } // nothing once it has ended, or its node has gone
    virtual float getDuration() const { return 0; }

    // The life of an action. One that is made of others passes each call on to them.
    virtual void attach(Node* node) { target_ = node; } // given to a node, or to none: taken off again
    virtual void start() {}
    virtual float step(float dt) = 0; // returns the time left over at its end, below 0 while it goes on
    virtual void stop() {}            // ended, or taken off after its start; the node may have gone
    virtual Action* copy() const = 0; // a fresh one: return copyOf(*this)

protected:
    template <class T>
    static T* copyOf(const T& action) {
        T* copy = new T(action);
        copy->autorelease();
        return copy;
    }

private:
    Weak<Node> target_;
    int tag_ = -1;
};

// Something that changes with time: override update(t), t from 0 to 1 over the duration. The game's own
// actions derive from this one.
class IntervalAction : public Action {
public:
    bool initWithDuration(float seconds);
    float getDuration() const override { return duration_; }
    bool isDone() const { return elapsed_ >= duration_; } // already during the last update

    virtual void update(float t) = 0;
    virtual Action* reverse() const { return copy(); }
    void start() override { elapsed_ = 0; }
    float step(float dt) override;

private:
    float duration_ = 0, elapsed_ = 0;
};

// The ready-made ones. Points are design pixels, times are seconds.
namespace act {

IntervalAction* moveTo(float seconds, Point to);
IntervalAction* moveBy(float seconds, Point by);
IntervalAction* jumpTo(float seconds, Point to, float height, int jumps);
IntervalAction* jumpBy(float seconds, Point by, float height, int jumps); // reverse(): the same jump back
IntervalAction* scaleTo(float seconds, float scale);
IntervalAction* scaleTo(float seconds, float scaleX, float scaleY);
IntervalAction* rotateBy(float seconds, float degrees);
IntervalAction* fadeIn(float seconds); // from 0, whatever it was
IntervalAction* fadeOut(float seconds);
IntervalAction* fadeTo(float seconds, uint8_t opacity);
IntervalAction* animate(Animation* animation); // keeps the last frame at its end

Action* wait(float seconds);
Action* show();
Action* hide();
Action* removeSelf();                   // with clean-up
Action* call(const Callback& callback); // with the node as sender; holds another target until it has run

// One after the other, or all at once until the longest has ended. Empty pointers are left out.
Action* sequence(const std::vector<Action*>& actions);
Action* together(const std::vector<Action*>& actions);
template <class... Rest>
Action* sequence(Action* first, const Rest&... rest) {
    return sequence(std::vector<Action*>{first, rest...});
}
template <class... Rest>
Action* together(Action* first, const Rest&... rest) {
    return together(std::vector<Action*>{first, rest...});
}
Action* repeat(Action* action, int times);
Action* forever(Action* action);

// What moves by itself, whether anybody looks or not. All of it moves in the same frames, every second one at
// most, so that a screen where nothing else happens is drawn half as often.
Action* scenery(Action* action);
Action* loop(Animation* animation); // as scenery, for ever

Action* easeIn(Action* action, float rate);                      // slow start: t^rate
Action* easeOut(Action* action, float rate);                     // slow end: t^(1/rate)
Action* elasticOut(IntervalAction* action, float period = 0.3f); // swings around its end

} // namespace act

// Steps the actions of all nodes on the stage.
class Actions {
public:
    Action* run(Node* node, Action* action); // a copy when that one is at work; gives the one that runs
    void stop(const Node* node, int tag);    // all with that tag
    void stopAll(const Node* node);
    Action* get(const Node* node, int tag) const;
    void pause(const Node* node);
    void resume(const Node* node);
    void step(float dt);
    bool isSceneryDue() const; // in this frame

    Actions();
    ~Actions();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

Actions& actions();

} // namespace engine
