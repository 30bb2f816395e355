/*
 * Drives the client frame by frame: it sends requests, delivers messages and deals with the loss
 * of the connection. sendActionRequest() puts local messages into a queue and gives the others to
 * the connector; tick() collects both kinds and passes them through deliver() to the waiting
 * overlay and then to the models. Trouble with the connection is handled last in a tick, after the
 * messages that came before it. A second timer asks for missing data while nothing is awaited.
 */
#include "Classes/runtime/SFGameSimulator.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/OthersLine.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Silence.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/runtime/net/MessageQueue.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/DialogueView.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"
#include "engine/system/process.h"
#include "rules/Messages.h"

using na::msg::msg_json;

namespace {

// Outlives every clear-up: the threads that use it know nothing of those.
MessageQueue& localMessages() {
    static MessageQueue& messages = *new MessageQueue;
    return messages;
}

} // namespace

// The beat time starts at now, so that a return to the foreground without an earlier departure has
// something sensible to compare with.
SFGameSimulator::SFGameSimulator()
    : identity_(ModelIdentity::Identity()), sceneMgr_(SFSceneMgr::sceneMgr()),
      lastBeepTime_(int64_t(engine::clock::monotonic())) {
    constexpr float kSeconds = 10;
    engine::scheduler().everyFrame({this, &SFGameSimulator::tick});
    engine::scheduler().every(kSeconds, {this, &SFGameSimulator::askAgain});
}

SFGameSimulator::~SFGameSimulator() {
    localMessages().takeAll(); // they belong to the player who leaves
}

// --- requests

void SFGameSimulator::queue(msg_json message) {
    localMessages().push(std::move(message));
}

void SFGameSimulator::sendActionRequest(msg_json message, bool wait) {
    // Local messages turn off here: they need no player id, have no limit of length and are never
    // awaited.
    if (message.isLocal()) return queue(std::move(message));
    // This stands before the waiting begins, or the overlay would come up for a reply to a request
    // that was never sent.
    if (message.getSize() > frame::kLongestRequest) {
        engine::log("request %d of %d bytes is too long to be sent", message.getId(), message.getSize());
        return;
    }
    message.setPlayerId(playerId_);
    if (wait) LoadingMgr::shared()->waitRespond(RequestId(message.getId()));
    Silence::shared()->noteRequest(RequestId(message.getId()));
    TcpConnector::shared()->pushRequestMessage(std::move(message));
}

// What isn't awaited any more won't come. The player has read so, but he needn't begin anew for it.
void SFGameSimulator::askAgain() {
    // Waiting includes the replies awaited without the overlay, so nothing is asked for again
    // while an awaited answer may still come.
    if (!LoadingMgr::shared()->isWaiting()) gameWorld()->fetchMissing();
}

void SFGameSimulator::login() {
    const LoginInfo& account = ServerConfigInfo::loginInfo;
    const DataConfig* config = DataConfig::shared();
    sendActionRequest(messages.logIn, parseInt(config->getLogin_Type()), account.getOpenId(),
                      account.getKey(), account.getTimestamp(), config->getQd_code(), identity_->getVersion(),
                      identity_->getIMEI());
}

void SFGameSimulator::getRoleInfo() {
    sendActionRequest(messages.findRole, identity_->getOpenId());
}

// --- the frame

void SFGameSimulator::tick(float) {
    TcpConnector* connector = TcpConnector::shared();
    const TcpState connection = connector->getState(); // first: what came before its end is still delivered
    if (connection == kReached) connector->connectSuccess();
    // What comes while a finger is about to tap waits for it: a redrawn screen would take the tap away.
    const bool isTapping = engine::touches().isTapping();
    // During a tap the messages aren't even fetched: they stay with the connector until a later
    // tick. Local messages are delivered all the same.
    const std::vector<msg_json> received =
        isTapping ? std::vector<msg_json>() : connector->popRespondMessage();
    sceneMgr_->clearScene();
    ViewNotifyCenter::shared()->tick();
    hooks::BroadcastMgr::tick();
    AlarmClockMgr::shared()->tick();

    // What is sent meanwhile waits for the next tick.
    const bool logs = DataConfig::shared()->getIsLog();
    for (const msg_json& message : localMessages().takeAll()) {
        if (logs) engine::log("own message %s", message.toLog());
        deliver(message);
    }
    // The connection's end has to wait as well, or it would be handled before the messages that
    // are still held back. The state is read afresh in the next tick, so it isn't forgotten.
    if (isTapping) return;
    HttpAsynchronousMgr::shared()->tick();
    for (const msg_json& message : received) {
        deliver(message);
        Silence::shared()->noteReply(ReplyId(message.getId()));
    }

    // A delivered message may have led to another connection. The state noted above then speaks of
    // the old one, and acting on it would tear down the new.
    if (connector->getState() != connection) return; // somebody has begun anew
    if (connection == kConnectFailed) connectFaile();
    if (connection == kBroken) disconnect();
}

void SFGameSimulator::deliver(const msg_json& message) {
    const int id = message.getId();
    // The reference keeps the event alive until both receivers are done with it.
    const engine::Ref<SFActionEvent> event = SFActionEvent::actionEventWithActionMessageAndType(
        SFActionEventTypeDefine::shared()->getName(id), id, message);
    // The wait ends before the models see the message. If one of them at once sends a request with
    // the same reply id, the other order would strike out that new wait.
    if (!isOthersLine(event)) LoadingMgr::shared()->recvRespond(event->getSourceMsgId());
    gameWorld()->receiveActionEvent(event);
}

// --- the connection's troubles

void SFGameSimulator::connectFaile() {
    // No reply will come over this connection, so every wait is dropped first, the one for the
    // connect included.
    LoadingMgr::shared()->reset();
    TcpConnector::shared()->disConnection();
    // While another attempt is due the player reads nothing; the notice is for the last failure.
    if (TcpConnector::shared()->triesAgain()) return;
    DialogueView* notice = DialogueView::create();
    notice->addMessage("SFGameSimulator_ConnFail");
    notice->addButtonConfirm({}, "SFGameSimulator_OK");
    sceneMgr_->getPresentScene()->addChild(notice, SceneOrder::OverScreens);
}

void SFGameSimulator::disconnect() {
    LoadingMgr::shared()->reset();
    if (TcpConnector::shared()->triesAgain()) return TcpConnector::shared()->disConnection();
    // Once a farewell is shown the game doesn't restart by itself: the player has been told that
    // this is the end.
    if (!farewell_ && DebugOption::shared()->getIsTestReconnect())
        return GameFramework::shared()->restartAfterLoss();
    TcpConnector::shared()->disConnection(kReported);
    sayFarewell("SFGameSimulator_DisconnectedReLanding");
}

void SFGameSimulator::sayFarewell(const char* reason) {
    if (farewell_) return; // the first reason is the true one
    farewell_ = DialogueView::create();
    farewell_->addMessage(reason);
    farewell_->addButtonConfirm({this, &SFGameSimulator::fini});
    // The only way on is the button, and that ends the process by fini().
    farewell_->setMustConfirm();
    sceneMgr_->getPresentScene()->addChild(farewell_, SceneOrder::OverScreens);
}

void SFGameSimulator::changeAccount() {
    GameFramework::shared()->gameChangeAccount();
}

void SFGameSimulator::fini() {
    engine::endProcess();
}

// --- background and foreground

void SFGameSimulator::enterBackground() {
    // The time of the last beat is kept on leaving, and judged only on return: if the connector
    // finds that it has slept since then, the connection is broken off on purpose.
    lastBeepTime_ = TcpConnector::shared()->getHeartBeepTime();
}

void SFGameSimulator::enterForeground() {
    if (TcpConnector::shared()->hasSleptSince(lastBeepTime_)) TcpConnector::shared()->breakConnect();
}
