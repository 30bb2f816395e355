// The one connection to the game server, as the main thread sees it. Connecting never waits: the tick picks
// up what has come of it, together with the messages.
#pragma once

#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/net/TcpThread.h"

class TcpConnector : public Singleton<TcpConnector> {
public:
    TcpConnector();
    ~TcpConnector() override { disConnection(); }

    // Below 0 when the server that was set before takes no players now, or when no thread can be started.
    int connectServer(const std::string& address, int port);
    void disConnection(TcpState state = kIdle);
    void breakConnect(); // counts as broken from now on; does nothing without a connection

    void pushRequestMessage(na::msg::msg_json message); // dropped while there is no connection
    std::vector<na::msg::msg_json> popRespondMessage();

    int getState() const { return state_; }
    void setState(int state) { state_ = state; }
    bool isConnected() const { return state_ == kConnected; }
    int64_t getHeartBeepTime() const { return heartBeepTime_; }
    const ServerData& getServerData() const { return serverData_; }
    void setServerData(const ServerData& server) { serverData_ = server; }

private:
    void connectSuccess();

    std::shared_ptr<TcpThread> thread_; // the present attempt; those given up end by themselves
    int state_ = kIdle;
    int64_t heartBeepTime_;
    ServerData serverData_;
};
