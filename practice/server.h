// The practice server: a small game server on this machine, so that the game can be played and tried without
// another. It serves the web services and the game connections, in threads of its own, and keeps what players
// reach.
//
//     practice::Server server;            // free ports, nothing on disk, always the same day at noon
//     server.fail(messages.levy, practice::Fault::Hanging);
//     server.jump(3600);
//     server.edit([](Json::Value& document) { document["players"]["1001"]["playerInfo"]["gl"] = 5; });
#pragma once

#include "rules/MessageNumber.h"

#include <json/value.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace practice {

inline constexpr int64_t kNoon = 1'800'014'400; // of a day in January, in every time zone

struct Options {
    int port = 0;          // of the web services; 0: a free one. The game's own ports are always free ones
    std::string save = {}; // the file that keeps accounts and players; empty: they live as long as the server
    std::string project = {}; // holds data/ and practice/; empty: found above the running program
    // The date and hour that players see at first, as if they were UTC's; 0: the present.
    int64_t start = kNoon;
    int hour = -1;   // of the day at which it begins, when that is still to come tomorrow at the latest
    int season = -1; // 0 spring to 3 winter: the age of the server decides, so it becomes some days older
    int days = 0;    // for which lords have lived here at least
    // By which seconds pass; empty: the machine's. Called from the server's threads.
    std::function<int64_t()> clock = {};
    uint32_t seed = 0;  // of its luck; 0: another one each time
    bool talks = false; // prints what it is asked and answers, never what is said in it
};

enum class Fault {
    None,
    Stopped,  // the connection breaks
    Hanging,  // no answer until the fault is taken back
    Nonsense, // an answer that nobody can read
    Failing,  // web services: HTTP status 500; messages: [-1]
    Unheard,  // it is done, but the connection breaks before he hears so
};

bool isServing(int port); // a practice server answers there

class Server {
public:
    explicit Server(Options options = {});
    ~Server();
    Server(const Server&) = delete;

    bool isRunning() const; // else its port is taken, and nothing more can be asked of it
    std::string url(const std::string& path = "/settings.json") const;

    // What goes wrong. A service is named by the name of its address in setup.json ("accountLogin",
    // "settings", "backup", "version", ...), and "game" is the connection itself.
    void fail(const std::string& service, Fault fault);
    void fail(RequestId request, Fault fault) { fail(std::to_string(int(request)), fault); }
    // This answer, whatever the rules say: a web service's document, a message's "msg" array. Null ends it.
    void answer(const std::string& service, const Json::Value& with);
    void answer(RequestId request, const Json::Value& with) { answer(std::to_string(int(request)), with); }

    // Tells everybody in the game what this server has no cause for: push(messages.vipBagWaits, [0]).
    void push(ReplyId message, const Json::Value& msg);

    // Time: hours pass at once, or faster than outside.
    int64_t now() const;
    void jump(double seconds);
    void setSpeed(double factor);

    // What the operator sets: setup.json as it was read at the start.
    void setup(const std::function<void(Json::Value& setup)>& change);
    // Accounts and players as they are saved. Players who are in the game are told what has changed.
    void edit(const std::function<void(Json::Value& document)>& change);
    Json::Value document() const;

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

} // namespace practice
