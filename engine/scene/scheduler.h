// Timers of objects and their functions. A timer never keeps its object alive and ends with it.
//
// The same function of the same object is scheduled only once: again means a new interval, counted from now.
// Updates run before interval timers; an interval of 0 means every frame. A slow frame brings one call, not
// several, and each call is told the time since the last one.
#pragma once

#include "engine/base/callback.h"

#include <memory>

namespace engine {

class Scheduler {
public:
    void everyFrame(const Callback& update);
    void every(float interval, const Callback& callback);
    void once(float delay, const Callback& callback);
    void stop(const Callback& callback);
    void stopAll(const Object* target);
    void stopAll();
    bool isScheduled(const Callback& callback) const;

    // Nodes off the stage: their timers stand still and go on later.
    void pause(const Object* target);
    void resume(const Object* target);

    void step(float dt);

    Scheduler();
    ~Scheduler();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

Scheduler& scheduler();

} // namespace engine
