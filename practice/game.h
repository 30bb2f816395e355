// The game connections: one port for each open server of the list, many clients on each. A message is twelve
// bytes of header (length, id, zero, player; little-endian) and a JSON text {"msg": [...]}.
#pragma once

#include "practice/messages.h"
#include "rules/Messages.h"

#include <chrono>
#include <list>
#include <thread>

namespace practice {

class Game {
public:
    explicit Game(World& world); // opens the ports and writes them into the settings document
    ~Game();

    void wake(); // after changes from outside

private:
    struct Session {
        int socket;
        Client client;
        double lead;      // the clock's, when he was told the time
        Json::Value told; // the player's state as his client knows it; null before it has his record
        std::string in = {}, out = {};
        bool broken = false;
    };

    void run();
    std::vector<int> await();
    void accept(int listener, int server);
    void receive(Session& session);
    void answer(Session& session);
    void speak();
    void endBroken();
    void handle(Session& session, int request, const std::string& body);
    Reply decide(Session& session, int request, const std::string& body);
    void endOtherLogins(const Session& session); // a player is in one place at a time
    bool plays(const Session& session) const;    // has his record
    void withdraw(const Session& session);       // its player stands nowhere in the world any more
    void notePresent();
    void guard(Session& session, const std::string& what, const std::function<void()>& act);
    void tellChanges();
    void forgetHeroes(Json::Value& told, const Json::Value& now);
    void tell(Session& session);
    void tellTime(Session& session);
    void deliverPushes();
    void passTime();
    static void send(Session& session, ReplyId id, const Json::Value& body);
    static void send(Session& session, ReplyId id, const Reply& reply);

    World& world_;
    const Messages messages_;
    std::map<int, int> listeners_; // socket -> server id
    std::list<Session> sessions_;
    int wake_[2] = {-1, -1};
    int64_t seen_ = 0;
    bool isKept_ = true; // all that they are about to hear
    std::chrono::steady_clock::time_point savedAt_;
    std::thread thread_;
};

} // namespace practice
