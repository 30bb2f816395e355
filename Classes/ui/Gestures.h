// Helpers for screens that handle touches themselves.
#pragma once

#include "engine/scene/node.h"

// Tells when a finger has stayed down for a while. Stands in the screen; the screen says when it goes down,
// and when it moves, leaves or is cancelled.
class CheckLongPress : public engine::Node {
public:
    static CheckLongPress* checkWithTarget(const engine::Callback& callback);

    void Pressed();
    void Unpress();

private:
    void fire() { callback_(this); }

    engine::Callback callback_;
};

// Tells whether a tap follows the last one closely enough, in time and place, to make a double tap of both.
class CheckDoubleClick {
public:
    bool checkAndUpdate(engine::Point tap);

private:
    double time_ = -1;
    engine::Point place_;
};
