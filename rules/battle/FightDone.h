// "I have shown it": what a view is given with each thing that takes time. It runs it when its animation has
// ended, and the battle goes on:
//
//     figure->runAction(act::sequence(blow, finish(done)));
//
// All copies are the same one, and it runs once. A view that has nothing to show, or whose animation is taken
// away, need not care: when the last copy goes without having run, it runs with the battle's next update. One
// from before a restart, or of a battle that is gone, does nothing.
#pragma once

#include <functional>
#include <memory>
#include <vector>

class FightDone {
public:
    FightDone() = default; // nobody waits
    void operator()() const;
    explicit operator bool() const; // somebody still waits

private:
    friend class FightSteps;
    struct Step;
    std::shared_ptr<Step> step_;
};

// What a battle does next, one after the other and never inside one another, whatever a view calls when.
class FightSteps {
public:
    FightSteps();
    ~FightSteps();
    FightSteps(const FightSteps&) = delete;

    FightDone after(std::function<void()> then); // the next one, when the picture has been shown
    void forget();                               // whoever waits, waits in vain

    // Now, or as soon as the one that runs has ended. False when it has left the battle, which may be gone.
    bool run(std::function<void()> step);
    bool runLeft(); // those whose pictures have gone, or came too early

private:
    friend class FightDone;
    struct Queue;
    std::shared_ptr<Queue> queue_;
};
