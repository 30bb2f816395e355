// A game server for tests: takes one client at a time on a free port of this machine, notes what it says, and
// says what it is told. It reads and writes the messages by itself, so that it also checks the client's idea
// of them.
#pragma once

#include "rules/Messages.h"

#include <json/value.h>

#include <cstdint>
#include <string>
#include <vector>

class Server {
public:
    struct Message {
        RequestId id;
        int playerId;
        Json::Value arguments;
    };

    explicit Server(int queue = 8);
    ~Server();
    Server(const Server&) = delete;

    int getPort() const { return port_; }
    bool accept(); // false when nobody is there
    void close();  // the client's connection
    bool isLeft(); // the client has closed it

    static std::string message(ReplyId id, const std::string& body); // as it goes over the wire
    static std::string reply(ReplyId id, const Json::Value& arguments);
    void send(const std::string& bytes);
    size_t sendSome(const std::string& bytes); // as much as the client takes at the moment

    const std::vector<Message>& getReceived(); // so far
    const Message* find(RequestId id);

private:
    int listener_ = -1, client_ = -1, port_ = 0;
    std::string bytes_;
    std::vector<Message> received_;
};
