// Speaks to the practice server as a client does, over sockets, without a line of the game's own code.
#pragma once

#include "practice/server.h"
#include "rules/Answers.h"
#include "tests/message_names.h"

#include <functional>
#include <map>
#include <string>

namespace answers {
template <class Answer>
requires(std::is_enum_v<Answer> && !std::convertible_to<Answer, int>) bool operator==(const Json::Value& told,
                                                                                      Answer answer) {
    return told == Json::Value(int(answer));
}
} // namespace answers

class PracticeClient {
public:
    explicit PracticeClient(const practice::Server& server) : server_(server) {}
    ~PracticeClient() { leave(); }
    PracticeClient(const PracticeClient&) = delete;

    // Milliseconds: longer than a busy machine takes for a day of the world. Less where a test expects
    // silence.
    static constexpr int kPatience = 60000;
    int patience = kPatience;

    // The web services. A GET, or a form that is posted; the HTTP status, 0 when the connection broke.
    int get(const std::string& url, const std::string& form = "");
    std::string body; // of the last answer
    Json::Value json() const;
    // An account service by its name in the settings document: fields are "a=1&b=2".
    Json::Value account(const std::string& service, const std::string& fields);

    // The game. enter() logs an account in and connects to a server of the list; the status of message 112.
    int enter(const Json::Value& account, int server = 1);
    void leave(); // and the server knows it
    // A request's answer, its "msg" array; null when none came. What was pushed before it lies in `pushed`.
    Json::Value ask(RequestId request, const std::string& arguments = "[]");
    // The first value of an answer; INT_MIN when none came.
    int status(RequestId request, const std::string& arguments = "[]");
    std::map<ReplyId, Json::Value> pushed; // the last "msg" of each
    bool hears(ReplyId message);           // waits for a push
    bool isLeft();                         // the server has closed the connection
    // Hears all that comes, in order.
    std::function<void(ReplyId message, const Json::Value& msg)> listener = {};

    // The whole road: guest, login, name, kingdom 0. The guest's account.
    Json::Value play(const std::string& name, int server = 1);

private:
    bool receive(ReplyId& message, Json::Value& msg);

    const practice::Server& server_;
    int socket_ = -1;
    std::string bytes_;
};
