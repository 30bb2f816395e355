// Tables of cases for the practice server: what a lord asks, what he hears, and what has changed.
//
//     PracticeLord zhang;
//     zhang.play({{R"({"playerInfo": {"sl": 610}})", messages.recruitHero, "[14]", "[0]", //
//                  messages.player, R"([{"sl": 0}])"}});
#pragma once

#include "tests/players/practice_client.h"

#include <functional>
#include <string>
#include <vector>

// A lord of Wei at level 20 with orders, soldiers, an office, and five heroes in his formation.
inline constexpr char kReady[] = R"({
    "playerInfo": {"sn": 90000, "jl": 10, "olv": 10, "gl": 0, "gs": 2000, "kid": 0, "cid": 101, "at": 0, "en": 0},
    "castle": {"bl": [{"rid": 0, "lv": 20}, {"rid": 2, "lv": 20}, {"rid": 8, "lv": 20}]},
    "general": {"agl": [{"rid": 1, "glv": 20}, {"rid": 43, "glv": 20}, {"rid": 37, "glv": 20},
                        {"rid": 42, "glv": 20}, {"rid": 36, "glv": 20}]},
    "formation": {"fl": [[-1, 1, -1, 43, 37, 42, -1, 36, -1]]},
    "science": {"scl": [20, 10, 20, 0, 20, 0, 20, 20, 0, 20, 0, 20]},
    "cd": {"cl": []}})";

std::string fullStore(); // of gear: no piece can even wait for a place

// What he hears: an answer by its name, or all of it as JSON.
struct Heard : std::string {
    Heard(const char* json) : std::string(json) {}
    Heard(const std::string& json) : std::string(json) {}
    template <class Answer>
    requires std::is_enum_v<Answer> Heard(Answer answer, auto... values)
        : std::string((("[" + std::to_string(int(answer))) + ... + ("," + std::to_string(values))) + "]") {}
};

struct PracticeCase {
    std::string with; // the player before it, merged in
    RequestId request;
    std::string arguments;
    Heard answer;
    ReplyId pushed = {}; // one message that came before the answer
    std::string change = "";
};

// Time stands still but for jumps, and luck is the same each time.
practice::Options still();

void sellToAll(practice::Server& server); // its store, to beginners, too

Json::Value& only(Json::Value& document); // the only player's state

// All that is expected is there. Of an object that may be less than it holds.
bool holds(const Json::Value& told, const Json::Value& expected);

// Where a server saves its players. It is gone with this: create it before the server, which saves once more
// at its end.
struct PracticeFile {
    const std::string path;

    PracticeFile();
    ~PracticeFile();
    PracticeFile(const PracticeFile&) = delete;

    std::string leave() const; // a copy: what the server would leave if it were killed now
};

struct PracticeLord {
    practice::Server server{still()};
    PracticeClient client{server};
    const Json::Value account;

    explicit PracticeLord(const std::string& name = "Zhang") : account(client.play(name)) {}
    void edit(const std::function<void(Json::Value&)>& change); // hears of it before it returns
    Json::Value state() const;
    int countMails(const std::string& words) const; // that say so, and wait for him
    void play(const std::vector<PracticeCase>& cases);
};
