#include "Classes/runtime/Answer.h"

#include "Classes/runtime/LoadingMgr.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/scene/scheduler.h"

using namespace engine;

Answer::Answer(int reply) : reply_(reply) {
    notify_.addObserver(reply, this, &Answer::come); // before the screen's own, which may ask anew
}

void Answer::await(const Callback& unanswered) {
    constexpr float kSeconds = 10;
    ++awaited_;
    unanswered_ = unanswered;
    scheduler().once(kSeconds, {this, &Answer::giveUp});
}

void Answer::come() {
    if (!isAwaited() || --awaited_ > 0) return;
    scheduler().stop({this, &Answer::giveUp});
    touches().surprise();
}

void Answer::giveUp() {
    awaited_ = 0;
    LoadingMgr::shared()->recvRespond(reply_);
    FlyWordView::showFlyWord("LoadingMgr_ObtainDataFail");
    unanswered_();
}
