// The line between a game and its server. Whatever passes is read on the way, and at a chosen moment of a
// chosen message a blow falls: somebody at one of its ends dies, or the line breaks.
//
//     Line line;
//     line.leadTo(server.webPort, server.gamePort);
//     line.await({idOf(messages.levy), Line::Doing, 200, [&] { kill(server.process, SIGKILL); }});
#pragma once

#include "rules/MessageNumber.h"

#include <json/value.h>

#include <atomic>
#include <functional>
#include <list>
#include <map>
#include <mutex>
#include <string>
#include <thread>

inline std::string idOf(RequestId message) {
    return std::to_string(int(message));
}

class Line {
public:
    enum Moment {
        Asking,    // the request is on its way, and lost
        Doing,     // the server has it
        Answering, // the answer is on its way
        Told,      // the game has it
    };
    struct Blow {
        std::string request; // idOf a message, or a part of a web service's address
        Moment moment;
        int microseconds; // later
        std::function<void()> fall;
    };

    Line();
    ~Line();

    // What the game calls, and who is called now.
    int getWebPort() const { return doors_[0].port; }
    int getGamePort() const { return doors_[1].port; }
    void leadTo(int webPort, int gamePort);

    void await(Blow blow);
    bool callOff(); // it won't fall any more; true when it has
    void cut();     // for a blow: all that is connected now

    // An array of all that were sent since a blow was awaited there, each once.
    Json::Value argumentsOf(const std::string& request) const;

private:
    struct Door {
        int socket = -1, port = 0, to = 0;
    };
    struct Wire {
        bool isWeb;
        int game, server;
        std::string in = {}, out = {};       // what has not come whole
        bool isAsked = false, isCut = false; // the answer awaits the blow
    };

    void run();
    void open(const Door& door);
    bool pass(Wire& wire, bool isFromGame); // false when one end has hung up
    void passOn(Wire& wire, bool isFromGame, const std::string& message);
    bool isTheMoment(Wire& wire, bool isFromGame, const std::string& message) const;

    Door doors_[2]; // the web's, the game's
    std::list<Wire> wires_;
    mutable std::mutex mutex_;
    Blow blow_;
    bool isAwaited_ = false, hasFallen_ = false;
    std::atomic<bool> ended_ = false;
    std::map<std::string, Json::Value> arguments_;
    std::thread thread_;
};
