/*
 * Holds one present attempt at most and answers for it: while thread_ is set, its own state
 * counts, otherwise rest_ does. connectServer ends the previous attempt before it starts the next,
 * connectSuccess moves a reached connection on to the login, and messages pass through to the
 * thread's queues.
 */
#include "Classes/runtime/net/TcpConnector.h"

#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DialogueView.h"
#include "rules/Messages.h"

int TcpConnector::connectServer(const std::string& address, int port) {
    if (!serverData_.isOpen()) {
        const bool isClosed = serverData_.getState() == ServerData::Closed;
        if (!triesAgain_)
            DialogueView::showDialog(isClosed ? "TcpConnector_OnlineOverrepresented"
                                              : "TcpConnector_Maintenance");
        return -1;
    }
    disConnection();
    LoadingMgr::shared()->recvRespond(messages.logIn); // from the one before
    LoadingMgr::shared()->waitConnect();
    engine::log("try connect server [ip %s] [port %d]", address, port);
    thread_ = TcpThread::newThread(address, port, DataConfig::shared()->getIsLog());
    // disConnection has just left rest_ at kIdle; without this, getState would hide the failed
    // start.
    if (!thread_) rest_ = kConnectFailed;
    return thread_ ? 0 : -2;
}

void TcpConnector::disConnection(TcpState rest) {
    if (thread_) thread_->endThread();
    thread_.reset();
    rest_ = rest;
}

void TcpConnector::breakConnect() {
    // The thread object is kept, so getState goes on answering kBroken. During kConnecting become
    // refuses, and nothing happens.
    if (thread_ && thread_->become(kBroken)) thread_->endThread();
}

void TcpConnector::pushRequestMessage(na::msg::msg_json message) {
    if (isConnected()) thread_->send(std::move(message));
}

std::vector<na::msg::msg_json> TcpConnector::popRespondMessage() {
    return thread_ ? thread_->takeReceived() : std::vector<na::msg::msg_json>();
}

void TcpConnector::connectSuccess() {
    if (!thread_ || !thread_->become(kConnected)) return;
    engine::log("connect server success");
    LoadingMgr::shared()->recvConnect();
    SFGameSimulator::shared()->login();
}
