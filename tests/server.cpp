/*
 * Plays the server's end of a connection over non-blocking sockets, so a test can run it in turn
 * with the client on one thread. accept replaces the former client and forgets what that one said.
 * Incoming bytes gather in bytes_ until getReceived cuts whole messages out of them; find and
 * isLeft go through it as well. A client_ of -1 means that nobody is connected.
 */
#include "tests/server.h"

#include <json/reader.h>
#include <json/writer.h>

#include <arpa/inet.h>
#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <sstream>

Server::Server(int queue) {
    listener_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port is still 0 here, so the system picks a free one, which getsockname then reads back.
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener_, queue);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
}

Server::~Server() {
    close();
    ::close(listener_);
}

bool Server::accept() {
    const int client = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK);
    if (client < 0) return false;
    close();
    client_ = client;
    return true;
}

void Server::close() {
    if (client_ >= 0) ::close(client_);
    client_ = -1;
    bytes_.clear();
    received_.clear();
}

bool Server::isLeft() {
    char byte;
    // Takes in what is waiting first, so that a result of 0 from recv means a closed connection.
    // With nothing to read it is -1, which does not count as left.
    getReceived();
    return client_ < 0 || recv(client_, &byte, 1, MSG_PEEK) == 0;
}

std::string Server::message(ReplyId id, const std::string& body) {
    const size_t length = body.size() + 12;
    std::string bytes(12, '\0');
    bytes[0] = char(length & 0xff);
    bytes[1] = char(length >> 8);
    bytes[2] = char(int(id) & 0xff);
    bytes[3] = char(int(id) >> 8);
    return bytes + body;
}

std::string Server::reply(ReplyId id, const Json::Value& arguments) {
    Json::Value body;
    body["msg"] = arguments;
    return message(id, Json::FastWriter().write(body));
}

// Returns 0 both when the client's buffer is full and when sending fails.
size_t Server::sendSome(const std::string& bytes) {
    const ssize_t sent = ::send(client_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    return sent > 0 ? size_t(sent) : 0;
}

void Server::send(const std::string& bytes) {
    for (size_t sent = 0; sent < bytes.size(); sent += sendSome(bytes.substr(sent))) {
        pollfd ready{client_, POLLOUT, 0};
        if (poll(&ready, 1, 5000) != 1 || ready.revents & (POLLERR | POLLHUP)) return;
    }
}

const std::vector<Server::Message>& Server::getReceived() {
    char buffer[65536];
    for (ssize_t count; (count = recv(client_, buffer, sizeof buffer, 0)) > 0;)
        bytes_.append(buffer, size_t(count));

    const auto byte = [this](size_t at) { return unsigned(uint8_t(bytes_[at])); };
    while (bytes_.size() >= 12) {
        const size_t length = byte(0) | byte(1) << 8;
        // An incomplete message stays in bytes_ for the next call.
        if (length < 12 || bytes_.size() < length) break;
        Json::Value body;
        std::istringstream(bytes_.substr(12, length - 12)) >> body;
        received_.push_back({RequestId(byte(2) | byte(3) << 8),
                             int(byte(8) | byte(9) << 8 | byte(10) << 16 | byte(11) << 24), body["msg"]});
        bytes_.erase(0, length);
    }
    return received_;
}

// Gives the first match; the pointer holds only until getReceived adds messages or the connection
// is closed.
const Server::Message* Server::find(RequestId id) {
    for (const Message& message : getReceived()) {
        if (message.id == id) return &message;
    }
    return nullptr;
}
