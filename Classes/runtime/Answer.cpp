/*
 * Counts the replies that a screen still waits for. await() raises the count and starts a timer of
 * ten seconds, come() lowers it, and when the timer runs out doubt() leaves it to Silence to call
 * giveUp().
 */
#include "Classes/runtime/Answer.h"

#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/OthersLine.h"
#include "Classes/runtime/Silence.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/input/touches.h"
#include "engine/scene/scheduler.h"

using namespace engine;

Answer::Answer(ReplyId reply, const Callback& answered) : reply_(reply), answered_(answered) {
    notify_.addObserver(reply, this, &Answer::come); // before the screen's own, which may ask anew
}

void Answer::await(const Callback& unanswered) {
    constexpr float kSeconds = 10;
    ++awaited_;
    isSame_ = false;
    unanswered_ = unanswered;
    Silence::shared()->forget({this, &Answer::giveUp}); // that was about the order before
    scheduler().once(kSeconds, {this, &Answer::doubt});
}

void Answer::come(SFActionEvent* event) {
    // Replies that weren't asked for here must not lower the count.
    if (!isAwaited() || isOthersLine(event)) return;
    if (--awaited_ == 0) {
        scheduler().stop({this, &Answer::doubt});
        Silence::shared()->forget({this, &Answer::giveUp});
        if (!isSame_) touches().surprise();
    }
    answered_(event);
}

void Answer::doubt() {
    Silence::shared()->whenOver({this, &Answer::giveUp});
}

void Answer::giveUp() {
    // Cleared before unanswered_() runs, so that the screen may ask again from there.
    awaited_ = 0;
    LoadingMgr::shared()->recvRespond(reply_);
    FlyWordView::showFlyWord("LoadingMgr_ObtainDataFail");
    unanswered_();
}
