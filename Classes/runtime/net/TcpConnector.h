// The one connection to the game server, as the main thread sees it. Connecting never waits: what has come
// of it, SFGameSimulator::tick sees by its state.
#pragma once

#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/net/TcpThread.h"

class TcpConnector : public Singleton<TcpConnector> {
public:
    ~TcpConnector() override { disConnection(); }

    // Below 0 when the server that was set before takes no players now, or when no thread can be started.
    int connectServer(const std::string& address, int port);
    void connectSuccess(); // the server has taken the call: logs in
    void disConnection(TcpState rest = kIdle);
    void breakConnect(); // counts as broken from now on; does nothing without a connection

    void pushRequestMessage(na::msg::msg_json message); // dropped while there is no connection
    std::vector<na::msg::msg_json> popRespondMessage();

    TcpState getState() const { return thread_ ? thread_->getState() : rest_; }
    bool isConnected() const { return getState() == kConnected; }
    int64_t getHeartBeepTime() const { return thread_ ? thread_->getHeartBeepTime() : 0; }
    bool hasSleptSince(int64_t time) const { return thread_ && thread_->hasSleptSince(time); }
    const ServerData& getServerData() const { return serverData_; }
    void setServerData(const ServerData& server) { serverData_ = server; }

    // After a lost connection the start screen tries again until the player is back. Meanwhile nothing asks
    // him to, or anything else that can wait.
    bool triesAgain() const { return triesAgain_; }
    void setTryingAgain(bool tries) { triesAgain_ = tries; }

private:
    std::shared_ptr<TcpThread> thread_; // the present attempt; those given up end by themselves
    TcpState rest_ = kIdle;             // while there is none
    ServerData serverData_;
    bool triesAgain_ = false;
};
