// An answer that a screen waits for after an order. Until it has come the order can't be given again. When it
// is sure that none will come (Silence.h) the player reads so, and the screen shows again what is true.
//
//     Answer deals_{messages.employFiveTimes}; // a member
//     ...
//     deals_.ask({this, &AppointView::updateAppointData}, messages.employFiveTimes, merchant);
//
// While an answer is awaited ask() does nothing. What the answer says is for the screen's own observer.
// Success is told there, never before. An observer that is given here hears as many answers as were asked for
// here; when somebody else waits for the same one, the first that comes counts for both:
//
//     Answer entered_{messages.knockAtMineFight, {this, &MineFightEntry::receive}};
//
// A screen that shows at once what it has asked for lets the player go on, with askOn(): he may ask again
// before the answer has come, and nothing covers the screen. What is shown holds as long as isAwaited().
// With askAgain() each tap is an order of its own, and the button means the same before and after an answer.
#pragma once

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ViewNotify.h"

#include <concepts>

class Answer : public engine::Object {
public:
    explicit Answer(ReplyId reply, const engine::Callback& answered = {});
    Answer(const Answer&) = delete;

    // When a model sends the request.
    template <std::invocable Request>
    bool ask(const engine::Callback& unanswered, const Request& request) {
        if (isAwaited()) return false;
        await(unanswered);
        request();
        return true;
    }

    template <class... Arguments>
    bool ask(const engine::Callback& unanswered, RequestId request, const Arguments&... arguments) {
        if (isAwaited()) return false;
        await(unanswered);
        SFGameSimulator::shared()->sendActionRequest(request, arguments...);
        return true;
    }
    template <class... Arguments>
    void askOn(const engine::Callback& unanswered, RequestId request, const Arguments&... arguments) {
        await(unanswered);
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(request, arguments...);
    }
    template <class... Arguments>
    void askAgain(RequestId request, const Arguments&... arguments) {
        askOn({}, request, arguments...);
        isSame_ = true;
    }
    bool isAwaited() const { return awaited_ > 0; }

private:
    void await(const engine::Callback& unanswered);
    void come(SFActionEvent* event);
    void doubt();
    void giveUp();

    const ReplyId reply_;
    const engine::Callback answered_;
    int awaited_ = 0;     // answers
    bool isSame_ = false; // what the buttons mean after them
    engine::Callback unanswered_;
    ViewNotify notify_;
};
