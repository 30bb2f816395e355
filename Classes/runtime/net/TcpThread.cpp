/*
 * Runs one connection from the call to its end: libcurl opens the socket, then the thread waits
 * for the first queued message and enters a loop of heartbeat, send, wait and receive. Other
 * threads reach it through two queues, atomic fields and an eventfd that cuts a wait short. Unsent
 * bytes stay in outgoing_, and the beginning of a message stays in incoming_ until the rest
 * arrives. A failure in the loop sets kBroken, which ends it.
 */
#include "Classes/runtime/net/TcpThread.h"

#include "engine/system/clock.h"
#include "engine/system/log.h"
#include "rules/Messages.h"

#include <curl/curl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <algorithm>
#include <system_error>
#include <thread>

using na::msg::msg_json;

namespace {

constexpr long kConnectSeconds = 30;
constexpr unsigned kGoneMilliseconds = 20'000; // without a sign that what was sent has arrived
constexpr int64_t kHeartBeepSeconds = 120, kLongestSleep = 570;
constexpr int kRoundMilliseconds = 100; // the heartbeat is looked at so often
constexpr size_t kBufferSize = 32768;   // holds the longest message
constexpr size_t kMostWaiting = 4096;   // undelivered messages; beyond them the server has to wait

// The life of a connection.
constexpr struct {
    TcpState from, to;
} kWays[] = {
    {kConnecting, kReached}, {kConnecting, kConnectFailed}, // the thread
    {kReached, kConnected},                                 // the tick, which logs in
    {kReached, kBroken},     {kConnected, kBroken},         // either
};

} // namespace

std::shared_ptr<TcpThread> TcpThread::newThread(const std::string& address, int port, bool logs) {
    auto connection = std::make_shared<TcpThread>(address, port, logs);
    try {
        // The lambda's own shared_ptr keeps the object alive until run returns, even when the
        // connector has dropped its pointer.
        std::thread([connection] { connection->run(); }).detach();
    } catch (const std::system_error&) {
        return nullptr;
    }
    return connection;
}

TcpThread::TcpThread(const std::string& address, int port, bool logs)
    : address_(address), port_(port), logs_(logs), alarm_(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)),
      heartBeepTime_(int64_t(engine::clock::monotonic())) {}

TcpThread::~TcpThread() {
    close(alarm_);
}

bool TcpThread::become(TcpState next) {
    for (const auto& [from, to] : kWays) {
        // A failed exchange writes the actual state into present, so each row needs a fresh copy.
        // For kBroken the row from kReached may fail and the one from kConnected succeed.
        TcpState present = from;
        if (to == next && state_.compare_exchange_strong(present, next)) return true;
    }
    return false;
}

// --- for the main thread

void TcpThread::endThread() {
    stopped_ = true;
    wake();
}

bool TcpThread::hasSleptSince(int64_t time) const {
    // The first test covers a sleep that the thread hasn't noted yet, the second one that
    // sendHeartBeep has already noted and followed with a fresh beat.
    return int64_t(engine::clock::monotonic()) - heartBeepTime_ > kLongestSleep || wakeTime_ > time;
}

void TcpThread::send(msg_json message) {
    requests_.push(std::move(message));
    wake();
}

void TcpThread::wake() {
    eventfd_write(alarm_, 1);
}

// --- the thread

void TcpThread::run() {
    curl_ = curl_easy_init();
    if (connect()) {
        become(kReached);
        while (!stopped_ && requests_.size() == 0) wait(0);
        // Only from here on can heartbeats be queued, behind the message that ended the wait.
        runLoop();
    }
    curl_easy_cleanup(curl_);
}

bool TcpThread::connect() {
    const std::string url = engine::format("http://%s:%d", address_, port_); // only the connection is curl's
    curl_easy_setopt(curl_, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl_, CURLOPT_CONNECT_ONLY, 1L);
    curl_easy_setopt(curl_, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
    curl_easy_setopt(curl_, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl_, CURLOPT_PROXY, "");
    const CURLcode result = curl_ ? curl_easy_perform(curl_) : CURLE_FAILED_INIT;
    if (result == CURLE_OK) {
        curl_easy_getinfo(curl_, CURLINFO_ACTIVESOCKET, &socket_);
        setsockopt(socket_, IPPROTO_TCP, TCP_USER_TIMEOUT, &kGoneMilliseconds, sizeof kGoneMilliseconds);
        return true;
    }
    engine::log("no connection to %s: %s", url, curl_easy_strerror(result));
    become(kConnectFailed);
    return false;
}

void TcpThread::runLoop() {
    while (!stopped_ && state_ != kBroken) {
        sendHeartBeep();
        sendMessage();
        // With 4096 messages untaken the socket is left unread, so its buffers fill and TCP holds
        // the sender back. Sending and heartbeats go on.
        const bool reads = received_.size() < kMostWaiting;
        wait((reads ? POLLIN : 0) | (outgoing_.empty() ? 0 : POLLOUT));
        if (reads && !stopped_) recvMessage();
    }
}

void TcpThread::sendHeartBeep() {
    const int64_t now = int64_t(engine::clock::monotonic());
    if (now - heartBeepTime_ <= kHeartBeepSeconds) return;
    // wakeTime_ must be set before heartBeepTime_: the other way round, hasSleptSince could see a
    // fresh beat and no sleep in between.
    if (now - heartBeepTime_ > kLongestSleep) wakeTime_ = now;
    heartBeepTime_ = now;
    requests_.push(make_protocol_msg::makePorotocolMsg(int(messages.stillHere.request)));
}

void TcpThread::sendMessage() {
    for (const msg_json& message : requests_.takeAll()) {
        note("send", message);
        outgoing_ += message.toWire();
    }
    if (outgoing_.empty()) return;
    size_t sent = 0;
    const CURLcode result = curl_easy_send(curl_, outgoing_.data(), outgoing_.size(), &sent);
    // CURLE_AGAIN means that the socket takes nothing now: sent stays 0, the bytes are kept, and
    // runLoop then waits for POLLOUT.
    if (result != CURLE_OK && result != CURLE_AGAIN) return broken(curl_easy_strerror(result));
    outgoing_.erase(0, sent);
}

void TcpThread::recvMessage() {
    char bytes[kBufferSize];
    size_t count = 0;
    const CURLcode result = curl_easy_recv(curl_, bytes, sizeof bytes, &count);
    if (result == CURLE_AGAIN) return;
    if (result != CURLE_OK) return broken(curl_easy_strerror(result));
    if (count == 0) return broken("the server has closed it");
    incoming_.append(bytes, count);
    if (!cutMessages()) broken("what comes is no message");
}

// What is left is the beginning of a message.
bool TcpThread::cutMessages() {
    // With 40 bytes and a first message of 30, the loop cuts 30, finds 10, fewer than a header's
    // twelve, and keeps them for the next read.
    size_t start = 0;
    while (incoming_.size() - start >= frame::kHeader) {
        const char* const message = incoming_.data() + start;
        const int length = msg_json::fromWire(message, frame::kHeader).getLength();
        // A length of 0 would leave start where it is for ever. The field is signed, so 32768 and
        // more read as negative and end here too.
        if (length < int(frame::kHeader)) return false;
        if (incoming_.size() - start < size_t(length)) break;
        receive(msg_json::fromWire(message, size_t(length)));
        start += size_t(length);
    }
    incoming_.erase(0, start);
    return true;
}

void TcpThread::receive(msg_json message) {
    note("recv", message);
    if (message.isLocal()) return; // the client's own, which nobody else may send
    received_.push(std::move(message));
}

void TcpThread::broken(const std::string& reason) {
    engine::log("connection to %s lost: %s", address_, reason);
    become(kBroken);
}

void TcpThread::note(const char* what, const msg_json& message) const {
    if (logs_) engine::log("%s message %s", what, message.toLog());
}

void TcpThread::wait(int events) {
    // poll skips a descriptor of -1. The socket with no events asked for would still report a
    // hang-up and make each wait return at once.
    pollfd ready[] = {{events ? socket_ : -1, short(events), 0}, {alarm_, POLLIN, 0}};
    poll(ready, std::size(ready), kRoundMilliseconds);
    eventfd_t calls = 0;
    // Reading resets the counter; otherwise each later poll would return at once.
    if (ready[1].revents) eventfd_read(alarm_, &calls);
}
