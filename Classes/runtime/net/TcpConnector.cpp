#include "Classes/runtime/net/TcpConnector.h"

#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DialogueView.h"

TcpConnector::TcpConnector() : heartBeepTime_(engine::clock::seconds()) {}

int TcpConnector::connectServer(const std::string& address, int port) {
    constexpr int kFull = 0, kMaintenance = 3;
    const int server = serverData_.getState();
    if (server == kFull || server == kMaintenance) {
        DialogueView::showDialog(server == kFull ? "TcpConnector_OnlineOverrepresented"
                                                 : "TcpConnector_Maintenance");
        return -1;
    }
    disConnection();
    LoadingMgr::shared()->waitConnect();
    state_ = kConnecting;
    engine::log("try connect server [ip %s] [port %d]", address, port);
    thread_ = TcpThread::newThread(address, port, heartBeepTime_);
    return thread_ ? 0 : -2;
}

void TcpConnector::disConnection(TcpState state) {
    if (thread_) thread_->endThread();
    thread_.reset();
    state_ = state;
}

void TcpConnector::breakConnect() {
    if (thread_) disConnection(kBroken);
}

void TcpConnector::pushRequestMessage(na::msg::msg_json message) {
    if (thread_ && isConnected()) thread_->send(std::move(message));
}

std::vector<na::msg::msg_json> TcpConnector::popRespondMessage() {
    const std::shared_ptr<TcpThread> thread = thread_;
    if (!thread) return {};
    heartBeepTime_ = thread->getHeartBeepTime();
    const int reached = thread->getState(); // read first: what came before the end is still delivered
    if (reached == kConnected && state_ == kConnecting) connectSuccess();
    if (reached < 0) {
        thread_.reset();
        state_ = reached;
    }
    return thread->takeReceived();
}

void TcpConnector::connectSuccess() {
    engine::log("connect server success");
    state_ = kConnected;
    LoadingMgr::shared()->recvConnect();
    SFGameSimulator::shared()->login();
}
