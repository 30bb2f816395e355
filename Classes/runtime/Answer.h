// An answer that a screen waits for after an order. Until it has come the order can't be given again. When
// none comes in time the player reads so, and the screen is called to show again what is true.
//
//     Answer deal_{10509};                                                    // a member
//     ...
//     deal_.ask({this, &AppointView::updateAppointData}, 509, merchant);      // nothing while it is awaited
//
// What the answer says is for the screen's own observer. Success is told there, never before.
#pragma once

#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ViewNotify.h"

#include <concepts>

class Answer : public engine::Object {
public:
    explicit Answer(int reply);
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
    bool ask(const engine::Callback& unanswered, int request, const Arguments&... arguments) {
        if (isAwaited_) return false;
        await(unanswered);
        SFGameSimulator::shared()->sendActionRequest(request, arguments...);
        return true;
    }
    bool isAwaited() const { return isAwaited_; }

private:
    void await(const engine::Callback& unanswered);
    void come();
    void giveUp();

    const int reply_;
    bool isAwaited_ = false;
    engine::Callback unanswered_;
    ViewNotify notify_;
};
