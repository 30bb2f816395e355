// Another player on the same server, with a whole game of his own in a process of his own: what one does, the
// other sees.
//
//     Neighbour liu(zhao.server, "Liuyan");         // stands in his castle
//     liu.press("ChatRoomView_Btn_Send");
//     EXPECT_TRUE(zhao.reads("Hello, Zhao"));
#pragma once

#include "engine/base/geometry.h"
#include "practice/server.h"

#include <string>

class Neighbour {
public:
    Neighbour(const practice::Server& server, const std::string& name);
    ~Neighbour(); // whatever went wrong in his game fails the test
    Neighbour(const Neighbour&) = delete;

    // As with a Player.
    bool reads(const std::string& words) { return asks({"reads", words}); }
    bool sees(const char* key) { return asks({"sees", key}); }
    void tap(const std::string& words) { asks({"tap", words}); }
    void press(const char* key) { asks({"press", key}); }
    void tapAt(engine::Point window);
    void write(engine::Point field, const std::string& words);
    void tapNamed(const std::string& name) { asks({"named", name}); }
    void drag(engine::Point from, engine::Point to);
    void back() { asks({"back"}); }
    void pass(float seconds) { asks({"pass", seconds}); }
    void save(const std::string& picture) { asks({"save", picture}); }

    // In his own process.
    static bool isOne(int count, char** words);
    static int live(char** words);

public:
    bool asks(std::initializer_list<Json::Value> order);

    int process_ = 0, line_ = -1; // to his ear and from his mouth
};
