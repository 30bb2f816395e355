// Tables of cases for the practice server: what a lord asks, what he hears, and what has changed.
//
//     PracticeLord zhang;
//     zhang.play({{R"({"playerInfo": {"sl": 610}})", 807, "[14]", "[0]", "10400", R"([{"sl": 0}])"}});
#pragma once

#include "tests/practice_client.h"

#include <functional>
#include <string>
#include <vector>

struct PracticeCase {
    std::string with; // the player before it, merged in
    int request;
    std::string arguments, answer;
    std::string pushed = "", change = ""; // one message that came before the answer
};

// Time stands still but for jumps, and luck is the same each time.
practice::Options still();

Json::Value& only(Json::Value& document); // the only player's state

// All that is expected is there. Of an object that may be less than it holds.
bool holds(const Json::Value& told, const Json::Value& expected);

struct PracticeLord {
    practice::Server server{still()};
    PracticeClient client{server};
    const Json::Value account;

    explicit PracticeLord(const std::string& name = "Zhang") : account(client.play(name)) {}
    void edit(const std::function<void(Json::Value&)>& change); // hears of it before it returns
    Json::Value state() const;
    void play(const std::vector<PracticeCase>& cases);
};
