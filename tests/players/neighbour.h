// Another player on the same server, with a whole game of his own in a process of his own: what one does, the
// other sees.
//
//     Neighbour liu(zhao.server, "Liuyan");         // stands in his castle
//     liu.press("ChatRoomView_Btn_Send");
//     EXPECT_TRUE(zhao.reads("Hello, Zhao"));
#pragma once

#include "engine/base/geometry.h"
#include "practice/server.h"
#include "tests/companion.h"

#include <string>

class Neighbour {
public:
    Neighbour(const practice::Server& server, const std::string& name);
    ~Neighbour(); // whatever went wrong in his game fails the test
    Neighbour(const Neighbour&) = delete;

    // As with a Player.
    bool reads(const std::string& words) { return asks({"reads", words}).asBool(); }
    bool sees(const char* key) { return asks({"sees", key}).asBool(); }
    void tap(const std::string& words) { asks({"tap", words}); }
    void press(const char* key) { asks({"press", key}); }
    void tapAt(engine::Point window);
    void write(engine::Point field, const std::string& words);
    void tapNamed(const std::string& name) { asks({"named", name}); }
    void drag(engine::Point from, engine::Point to);
    void back() { asks({"back"}); }
    void tap(int tag) { asks({"tag", tag}); }
    void tapBeside(const std::string& words, engine::Point way);
    bool awaits(const std::string& words) { return asks({"awaits", words}).asBool(); } // for long
    void openFields() { asks({"fields"}); }
    void openRaid(int host) { asks({"raid", host}); }
    void buyGold(const std::string& price) { asks({"buyGold", price}); }
    void endBattle() { asks({"endBattle"}); } // and leaves it

    // What his game believes: {"info": his record, "goods": [[row, level], ...], "mails": [...]}; and all
    // that is to be read in the uppermost window but the clocks.
    Json::Value knows() { return asks({"knows"}); }
    Json::Value shows() { return asks({"shows"}); }

    // His connection breaks, or the server has cut it, and he returns.
    void hangUp() { asks({"hangUp"}); }
    void comeBack() { asks({"comeBack"}); }
    // His game is killed in the midst of all, and starts anew on the same device.
    void die() { game_.die(); }
    void rise() { live("again"); }
    void pass(float seconds) { asks({"pass", seconds}); }
    void save(const std::string& picture) { asks({"save", picture}); }

private:
    void live(const char* how);
    Json::Value asks(std::initializer_list<Json::Value> order) { return game_.asks(order); }

    const std::string address_, name_;
    Companion game_;
};
