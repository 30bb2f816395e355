// Orders that the game gives one after the other, each once the server has answered the one before.
//
//     routine_ = Routine::create({messages.drill});
//     routine_->begin([this] { return drillNext(); }, // false when nothing is left to be done
//                    [this] { tellOfDrills(); });
//
// It ends when the server refuses, when no answer can come any more (Silence.h), and with its screen. The
// order that is under way then still counts: what has come of all of them is told once its answer is there,
// wherever the player is by then. Whoever asks for it tells the cost before, and gives a way to end it.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/node.h"

#include <functional>
#include <vector>

class SFActionEvent;

class Routine : public engine::Node {
public:
    using Next = std::function<int()>; // how many orders it has given at once
    using Ended = std::function<void()>;

    // It also goes on after the given failure.
    static Routine* create(const std::vector<ReplyId>& replies, int failure = 0) {
        return engine::make<Routine>(replies, failure);
    }
    bool init(const std::vector<ReplyId>& replies, int failure);

    void begin(const Next& next, const Ended& ended);
    void end();  // after the order that is under way
    void stop(); // without a word
    bool isBusy() const { return isBusy_; }

    void onExit() override;

private:
    void hear(SFActionEvent* event);
    void goOn();
    void awaitLast();
    void doubt();
    void trust();
    void finish();

    Next next_;
    int failure_ = 0;
    Ended ended_;
    bool isBusy_ = false, isLast_ = false;
    int awaited_ = 0; // answers
    ViewNotify notify_;
};
