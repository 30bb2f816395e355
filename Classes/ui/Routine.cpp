#include "Classes/ui/Routine.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/FlyWordView.h"

using namespace engine;

bool Routine::init(const std::vector<ReplyId>& replies, int failure) {
    failure_ = failure;
    for (const ReplyId reply : replies) notify_.addObserver(reply, this, &Routine::hear);
    return true;
}

void Routine::begin(const Next& next, const Ended& ended) {
    stop();
    next_ = next;
    ended_ = ended;
    isBusy_ = true;
    goOn();
}

void Routine::end() {
    if (!isBusy()) return;
    stop();
    ended_();
}

void Routine::stop() {
    unschedule({this, &Routine::goOn});
    unschedule({this, &Routine::end});
    isBusy_ = false;
}

void Routine::hear(SFActionEvent* event) {
    constexpr float kPause = 0.1f; // so that he can follow what happens
    if (!isBusy()) return;
    unschedule({this, &Routine::end});
    if (event->getStatus() == 0 || event->getStatus() == failure_)
        return scheduleOnce({this, &Routine::goOn}, kPause);
    end();
    FlyWordView::showFlyWord(event);
}

void Routine::goOn() {
    constexpr float kPatience = 10; // for an answer
    if (!next_()) return end();
    scheduleOnce({this, &Routine::end}, kPatience);
}
