/*
 * Runs a series of orders for a screen: next_ gives some and returns how many answers to await,
 * hear counts them down, and after a short pause goOn asks again until next_ returns 0. Every way
 * out goes through finish, which resets the state and then calls ended. If the screen is left
 * meanwhile, Closed keeps it alive until its last answers are in or given up.
 */
#include "Classes/ui/Routine.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Silence.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/scene/director.h"
#include "engine/scene/scheduler.h"

using namespace engine;

namespace {

constexpr float kPatience = 10; // for an answer

// Screens that the player has left, until they know what has come of their last order.
class Closed : public Object, public Singleton<Closed> {
public:
    void keep(Node* screen) { screens_.emplace_back(screen); }
    void forget(const Node* screen) {
        std::erase_if(screens_, [=](const Ref<Node>& kept) { return kept == screen; });
    }

private:
    std::vector<Ref<Node>> screens_;
};

} // namespace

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
    isLast_ = true;
    // With answers still due, hear finishes when the last has come. During the pause none is due,
    // so it ends at once and stop takes back the planned goOn.
    if (!awaited_) finish();
}

void Routine::finish() {
    if (!isBusy()) return;
    // stop makes Closed let go of the screen, which may be its last owner; this reference keeps
    // screen and routine alive until ended has run.
    const Ref<Node> screen = getParent();
    const Ended ended = ended_; // it may begin the next series
    stop();
    ended();
}

void Routine::stop() {
    scheduler().stop({this, &Routine::goOn});
    trust();
    isBusy_ = isLast_ = false;
    awaited_ = 0;
    Closed::shared()->forget(getParent());
}

void Routine::onExit() {
    Node::onExit();
    if (!isBusy()) return;
    isLast_ = true;
    Closed::shared()->keep(getParent());
    director().later({this, &Routine::awaitLast});
}

void Routine::awaitLast() {
    if (!awaited_) return finish();
    // Off the scene the node's timers rest, but the wait for the last answer still needs one.
    scheduler().resume(this);
    scheduler().once(kPatience, {this, &Routine::doubt});
}

void Routine::doubt() {
    // Ten seconds without an answer don't end the series by themselves: finish is left to Silence,
    // and trust takes that back if the answer comes after all.
    Silence::shared()->whenOver({this, &Routine::finish});
}

void Routine::trust() { // the answer has come
    scheduler().stop({this, &Routine::doubt});
    Silence::shared()->forget({this, &Routine::finish});
}

void Routine::hear(SFActionEvent* event) {
    constexpr float kPause = 0.1f; // so that he can follow what happens
    if (!awaited_) return;
    if (event->getStatus() != 0 && event->getStatus() != failure_) {
        // One refusal ends the series even if more answers are due. Afterwards only the event is
        // used, since the routine may be gone with its screen.
        finish();
        return FlyWordView::showFlyWord(event);
    }
    if (--awaited_) return;
    if (isLast_) return finish();
    trust();
    scheduleOnce({this, &Routine::goOn}, kPause);
}

void Routine::goOn() {
    awaited_ = next_();
    if (!awaited_) return finish();
    scheduleOnce({this, &Routine::doubt}, kPatience);
}
