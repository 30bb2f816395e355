// The finger that carries something from one place of a screen to another: a hero into his place, a piece of
// gear onto him. It stands in the screen, which hands its touches on and knows what lies where.
//
//     carrier_ = add(this, Carrier::create(), {.z = 2});
//     ...
//     ccTouchBegan:  return carrier_->take(touch, getHeroUnder(touch));
//     ccTouchMoved:  if (carrier_->isPulledOut(touch, list, isLong)) carrier_->lift(hero, portrait, ...);
//     ccTouchEnded:  if (carrier_->finish(touch) == Carrier::Dropped) ...
#pragma once

#include "Classes/ui/Gestures.h"

class Carrier : public engine::Node {
public:
    static constexpr int kNothing = -1;
    static constexpr float kScale = 1.15f, kGlide = 0.12f; // of what is in the air; seconds

    enum State {
        Free,
        Touching,  // a finger lies on something; what it wants shows when it moves
        Scrolling, // it moves the list in which that stands
        Carrying,  // that follows it
        Landing,   // let go, that is on its way to where it belongs
    };

    static Carrier* create() { return engine::make<Carrier>(); }
    bool init() { return true; }

    State getState() const { return state_; }
    bool isHolding() const { return state_ != Free && state_ != Landing; }
    bool isInTheAir() const { return state_ == Carrying || state_ == Landing; }
    bool isHeldBy(const engine::Touch* touch) const;
    int getThing() const { return thing_; }

    // False when there is nothing, or another finger holds something already.
    bool take(const engine::Touch* touch, int thing);
    // Whether the finger pulls the thing away from where it lies: it is to be lifted then. Up and down in a
    // list that is longer than its view it scrolls, as long as it doesn't leave that.
    bool isPulledOut(const engine::Touch* touch, const engine::Node* list = nullptr, bool isLong = false);
    // Its picture glides from its place to the finger's, in the screen, and goes with it.
    void lift(int thing, engine::Node* picture, engine::Point from, engine::Point to);

    enum End { Nothing, Tapped, TappedTwice, Dropped };
    End finish(const engine::Touch* touch);
    void land(engine::Point place, float scale, const engine::Callback& landed = {});
    void letGo(); // at once, and nothing is left of it

private:
    void setState(State state);

    State state_ = Free;
    uint64_t finger_ = 0;
    int thing_ = kNothing, tapped_ = kNothing;
    CheckDoubleClick taps_;
};
