// One attempt at a game connection and the connection that comes of it, on a thread of its own that alone
// touches the socket. The connector and the thread share this object, so whoever lets go first harms nobody.
#pragma once

#include "Classes/runtime/net/MessageQueue.h"

#include <atomic>
#include <memory>
#include <string>

enum TcpState : int {
    kConnected = 0,
    kConnecting = 1,
    kIdle = 2,
    kReached = 3, // the server has taken the call and waits for the login
    kBroken = -2,
    kConnectFailed = -3,
    kReported = -4, // broken, and the player knows
};

class TcpThread {
public:
    // Nothing when no thread can be started.
    static std::shared_ptr<TcpThread> newThread(const std::string& address, int port, bool logs);
    TcpThread(const std::string& address, int port, bool logs);
    ~TcpThread();
    TcpThread(const TcpThread&) = delete;

    // Both threads change the state here, and only as one state follows on another: false for all else.
    bool become(TcpState next);
    TcpState getState() const { return state_; }
    int64_t getHeartBeepTime() const { return heartBeepTime_; }
    // So long without a heartbeat that the server has given it up: the device has slept. In the taskbar the
    // heart goes on beating.
    bool hasSleptSince(int64_t time) const;
    void endThread(); // soon: nobody waits for it

    void send(na::msg::msg_json message); // the first one is the login: until then nothing is read either
    std::vector<na::msg::msg_json> takeReceived() { return received_.takeAll(); }

private:
    void run();
    bool connect();
    void runLoop();
    void sendHeartBeep();
    void sendMessage();
    void recvMessage();
    bool cutMessages(); // false: the stream is broken
    void receive(na::msg::msg_json message);
    void broken(const std::string& reason);
    void wait(int events); // for the socket, for wake(), or a moment
    void wake();
    void note(const char* what, const na::msg::msg_json& message) const;

    const std::string address_;
    const int port_;
    const bool logs_; // every message
    const int alarm_; // an eventfd
    std::atomic<TcpState> state_ = kConnecting;
    std::atomic<bool> stopped_ = false;
    std::atomic<int64_t> heartBeepTime_;
    std::atomic<int64_t> wakeTime_ = 0; // the end of the latest sleep
    MessageQueue requests_, received_;

    // The thread's own.
    void* curl_ = nullptr;
    int socket_ = -1;
    std::string outgoing_, incoming_; // bytes on their way
};
