/*
 * Queues the callbacks of those who wait in vain, each under the number of the proof request sent
 * for it, and calls them as the proofs are answered. One timer serves the whole queue and starts
 * anew whenever an entry leaves it. noteRequest and noteReply must hear of all traffic, or the two
 * counters drift apart.
 */
#include "Classes/runtime/Silence.h"

#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/scene/scheduler.h"
#include "rules/Messages.h"

using namespace engine;

namespace {
constexpr float kSeconds = 30;
constexpr Message kProof = messages.countMails; // changes nothing, and nobody is told unasked
} // namespace

void Silence::whenOver(const Callback& giveUp) {
    if (!TcpConnector::shared()->isConnected()) return giveUp();
    FlyWordView::showFlyWord("LoadingMgr_ServerIsSlow");
    LoadingMgr::shared()->wait(kProof);
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(kProof);
    // The number is read after the sending, so that it can include this very proof: the second one
    // asked gets 2 and is settled when told_ reaches 2.
    questions_.push_back({asked_, giveUp});
    if (questions_.size() == 1) awaitProof();
}

void Silence::forget(const Callback& giveUp) {
    for (Question& question : questions_) {
        if (question.giveUp == giveUp) question.giveUp = {}; // the proof is awaited all the same
    }
}

void Silence::noteRequest(RequestId id) {
    if (id == messages.logIn) { // a new connection
        questions_.clear();
        asked_ = told_ = 0;
        awaitProof();
    }
    if (id == kProof) ++asked_;
}

void Silence::noteReply(ReplyId id) {
    if (id != kProof || told_ == asked_) return;
    ++told_;
    while (!questions_.empty() && questions_.front().number <= told_) {
        // Copied and taken out first, since the callback may itself call whenOver or forget and so
        // change the queue.
        const Callback giveUp = questions_.front().giveUp;
        questions_.pop_front();
        awaitProof();
        giveUp();
    }
}

void Silence::awaitProof() {
    scheduler().stop({this, &Silence::breakOff});
    if (!questions_.empty()) scheduler().once(kSeconds, {this, &Silence::breakOff});
}

void Silence::breakOff() {
    log("the server has not said how many mails there are within %.0f s", kSeconds);
    questions_.clear();
    TcpConnector::shared()->breakConnect();
}
