/*
 * Runs continuations one at a time: a step asked for while another runs waits in a list until
 * runLeft(). Handles hold the queue only weakly, so forget() leaves them without effect.
 */
#include "battle/FightDone.h"

#include <utility>

struct FightSteps::Queue {
    std::vector<std::function<void()>> left;
    bool isRunning = false;

    void run(std::function<void()> step) {
        if (isRunning) return left.push_back(std::move(step));
        isRunning = true;
        step();
        isRunning = false;
    }
};

struct FightDone::Step {
    std::weak_ptr<FightSteps::Queue> queue;
    std::function<void()> then;

    // The last copy dropped uncalled still queues its continuation, so what waits for it goes on.
    ~Step() {
        const auto waiting = queue.lock();
        if (waiting && then) waiting->left.push_back(std::move(then));
    }
};

void FightDone::operator()() const {
    if (!*this) return;
    const auto queue = step_->queue.lock(); // stays until the step has ended, whatever it ends
    // Emptied before it runs, so a second call does nothing, even from within the step.
    queue->run(std::exchange(step_->then, nullptr));
}

FightDone::operator bool() const {
    return step_ && step_->then && !step_->queue.expired();
}

std::shared_ptr<FightSteps::Queue> FightSteps::queue() {
    if (!queue_) queue_ = std::make_shared<Queue>();
    return queue_;
}

FightDone FightSteps::after(std::function<void()> then) {
    FightDone done;
    done.step_ = std::make_shared<FightDone::Step>(queue(), std::move(then));
    return done;
}

void FightSteps::run(const std::function<void()>& step) {
    queue()->run(step);
}

void FightSteps::runLeft() {
    const auto queue = this->queue();
    std::vector<std::function<void()>> steps;
    // Steps queued during this pass wait for the next call.
    steps.swap(queue->left);
    for (auto& step : steps) {
        // queue_ and the local make 2; after forget() only the local remains.
        if (queue.use_count() > 1) queue->run(std::move(step)); // none after a step that forgets the rest
    }
}

void FightSteps::forget() {
    queue_.reset();
}
