// The server's side of the models: plays them its messages and notes what they publish.
//
//     const Script kScripts[] = {
//         {"conscription", {".conscription.ft"},
//          [] { return convertToString(gameWorld()->getModelConscription()->getfreeConscriptionTimes()); },
//          {{messages.conscription, R"([{"ft": 2}])", ".conscription.ft=2", "2"}}},
//     };
//     for (const Script& script : kScripts) play(script);  // each step: published changes, then the state
//     for (const Script& script : kScripts) spoil(script); // the same with every value broken in turn
#pragma once

#include "tests/host.h"
#include "tests/message_names.h"
#include "tests/server.h"

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

struct Step {
    ReplyId id;
    std::string arguments; // JSON
    std::string published; // of the watched keys, in their order, each with its new value
    std::string state;
};

struct Script {
    std::string model;
    std::vector<std::string> watched;
    std::function<std::string()> state; // the model's, in words that the test chooses
    std::vector<Step> steps;
};

void play(const Script& script);
void spoil(const Script& script);

void receive(ReplyId id, const std::string& body); // as it comes from the socket
void receiveArguments(ReplyId id, const std::string& arguments);
void passOver(); // the server tells the hour that was asked behind an order: that one has been lost
void receiveHour(int season, int hour, int minute, int second = 0); // the server's clock, as players see it

// What a list holds, in words.
template <class List, class Describe>
std::string join(List&& list, Describe describe) {
    std::string text;
    for (auto& item : list) text += (text.empty() ? "" : " ") + describe(item);
    return text;
}

// A server that the game is connected to, for what the models ask.
class Requests {
public:
    explicit Requests(Host& host);
    std::string get(size_t count); // waits for so many and forgets them: "moveCastle [5] legion []"

private:
    Host& host_;
    Server server_;
    size_t seen_ = 0;
};

// A folder of tables for one test, so that the game's balance can change. All pictures are there, and no
// other table.
class Tables {
public:
    Tables();
    ~Tables();
    void add(const std::string& name, const std::string& content);

private:
    const std::filesystem::path folder_ = "tables";
    const std::string usual_;
};
