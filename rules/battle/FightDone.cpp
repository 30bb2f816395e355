/*
 * Keeps a battle's steps in one shared queue, so that a step arriving while another runs waits in
 * left until runLeft() takes it. The copies of a FightDone share one Step; if the last goes
 * without having run, its destructor puts the function into the queue. forget() marks the old
 * queue and starts a new one, which cuts off each FightDone made before.
 */
#include "rules/battle/FightDone.h"

#include <utility>

struct FightSteps::Queue {
    std::vector<std::function<void()>> left, ran; // the second keeps its room for the next ones
    bool isRunning = false, isForgotten = false;

    void run(std::function<void()> step) {
        if (isForgotten) return;
        if (isRunning) return left.push_back(std::move(step));
        isRunning = true;
        step();
        isRunning = false;
    }
};

struct FightDone::Step {
    std::shared_ptr<FightSteps::Queue> queue; // outlives the battle, should the step end it
    std::function<void()> then;

    ~Step() {
        if (then && !queue->isForgotten) queue->left.push_back(std::move(then));
    }
};

void FightDone::operator()() const {
    if (!*this) return;
    const std::shared_ptr<Step> step = step_; // whoever holds this one may go with it
    // Emptied before it runs, so a second call, even from inside the step, does nothing, and
    // ~Step() queues nothing.
    step->queue->run(std::exchange(step->then, nullptr));
}

FightDone::operator bool() const {
    return step_ && step_->then && !step_->queue->isForgotten;
}

FightSteps::FightSteps() : queue_(std::make_shared<Queue>()) {}
FightSteps::~FightSteps() {
    queue_->isForgotten = true;
}

FightDone FightSteps::after(std::function<void()> then) {
    FightDone done;
    done.step_ = std::make_shared<FightDone::Step>(queue_, std::move(then));
    return done;
}

bool FightSteps::run(std::function<void()> step) {
    // Held here because the step may destroy this object, and queue_ with it.
    const std::shared_ptr<Queue> queue = queue_;
    queue->run(std::move(step));
    return !queue->isForgotten;
}

bool FightSteps::runLeft() {
    if (queue_->left.empty()) return !queue_->isForgotten;
    const std::shared_ptr<Queue> queue = queue_;
    // Taken out first: what these steps queue waits for the next call, so the loop ends.
    std::vector<std::function<void()>> steps = std::exchange(queue->left, std::move(queue->ran));
    for (auto& step : steps) queue->run(std::move(step));
    steps.clear();
    queue->ran = std::move(steps);
    return !queue->isForgotten;
}

void FightSteps::forget() {
    queue_->isForgotten = true;
    queue_ = std::make_shared<Queue>();
}
