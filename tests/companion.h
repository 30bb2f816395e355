// This program once more, in a process of its own: a player's whole game, or a server, that can be killed in
// the midst of all. It is asked in JSON, an order and an answer a line.
//
//     const Companion::Role kEcho("--echo", [](char**) {
//         for (Json::Value order; Companion::hear(order);) Companion::say(order);
//         return 0;
//     });
//     Companion echo;
//     echo.begin({"--echo", "its folder"});
//     EXPECT_EQ(echo.asks({"hello"})[0], "hello");
#pragma once

#include <json/value.h>

#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

class Companion {
public:
    Companion() = default;
    ~Companion() { end(); }
    Companion(const Companion&) = delete;

    void begin(const std::vector<std::string>& words); // the role, the folder in which it works, and more
    Json::Value asks(std::initializer_list<Json::Value> order); // null when it has died
    Json::Value hears();
    void die(); // as with kill -9
    int end();  // it has heard all that it will be told; its exit status, 0 when all was well
    int getProcess() const { return process_; } // 0 when there is none

    // In its own process. The program's main() looks whether it is one.
    struct Role {
        Role(const char* name, std::function<int(char** words)> live);
    };
    static bool isOne(int count, char** words);
    static int live(char** words);
    static bool isAsked(int milliseconds); // within them
    static bool hear(Json::Value& order);  // false when nobody will ask any more
    static void say(const Json::Value& answer);

private:
    int process_ = 0, line_ = -1; // to its ear and from its mouth
};
