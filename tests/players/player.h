// Somebody who plays the game against a practice server of his own, on a new device: starts the application,
// reads, taps and types.
//
//     Player player;
//     player.start();
//     player.play("Zhao");                  // all the way to the castle
//     player.tapNamed("heroes");            // what has no words on it: see ui/Named.h
//     EXPECT_TRUE(player.sees("ArmyView_Training")); // by the text's key
#pragma once

#include "Classes/CommonFunction.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "engine/scene/menu.h"
#include "engine/system/clock.h"
#include "practice/server.h"
#include "tests/host.h"

class Player {
public:
    enum Device { NewDevice, KnownDevice }; // whose files stay

    // On a server of his own, or on somebody else's: its address.
    explicit Player(Size shape = kShapes[0], const std::string& address = "", Device device = NewDevice);
    ~Player();

    void beTaught(); // before play(): the tutorial leads him, and he hears the stories
    void start();    // the application starts, or starts again
    bool logsIn(const std::string& account = "guest");
    void play(const std::string& name); // from the start screen on, with a new name and the first kingdom
    void arrive();                      // waits for the castle, after a tap on the start screen
    void comeBack();                    // the application starts again, and he enters
    // After a lost connection the game begins anew by itself, and leads him back or waits for his tap.
    bool isThrownOut() const { return games_ != entered_; } // and not back yet
    bool returns(int seconds = 60); // false when he isn't in his castle after so many of ours
    void hangUp();                  // his connection breaks, and there is none until
    void findLine();                // he has one again
    void skipStory();               // that a new player sees before he says his name

    // Waits a moment for what is to be read.
    bool reads(const std::string& words);
    bool sees(const char* key) { return reads(text(key)); }
    std::string complaint() const; // the key of what tells that something has gone wrong

    // Fingers wait until nothing is awaited any more. Places are those of a window of 960 x 640.
    void tap(const std::string& words);
    void press(const char* key) { tap(text(key)); }
    void tapNamed(const std::string& name); // see ui/Named.h
    void tapAt(Point window);
    void hammer(Point place); // three taps in half a second, with the server's answers between them
    void write(Point field, const std::string& words); // in place of what it holds

    Point heapOf(const char* price) const; // of gold, in the gold shop

    // The buttons that a finger can reach, and whether a tap there would end the game or change the account.
    std::vector<const engine::MenuItem*> buttons() const;
    bool leavesAt(Point place) const;

    void endBattle();                                                      // as soon as he may
    void skipUntil(const char* button, const std::function<bool()>& isSo); // the curtain may still be down
    void leaveBattle();

    void hearNotice(); // the operators', in the castle
    bool isBusy() const;
    void hearOut(); // what the game has asked until now is answered
    void loseConnection();
    void rest();
    void pass(float seconds);
    bool patiently(const std::function<bool()>& isSo); // up to forty seconds of his, a few of ours

    // What the server keeps of him, and the operator's hand in it: own("playerInfo", "gl", 5).
    Json::Value has(const char* part, const char* field) const;
    void own(const char* part, const char* field, const Json::Value& value);
    void edit(const std::function<void(Json::Value& state)>& change); // all that it keeps
    int purse(const char* coin) const { return has("playerInfo", coin).asInt(); }
    // These wait until the game knows.
    void fill(const char* coin, int amount);
    void grow(int hall, int step); // his main hall, and how far he has come along the campaign's road

    void look(const char* picture);
    void save(const std::string& picture); // of what lies over other texts

    Host host;
    practice::Server server{
        {.clock = engine::clock::seconds, .seed = 3}}; // his time, and always the same luck

protected:
    virtual void watch(); // after each frame

private:
    void tellAddress();

    const std::string address_;
    engine::Weak<engine::Object> game_;
    int games_ = 0, entered_ = 0; // how many have begun, and in which he has last reached his castle
    bool isOffline_ = false;
};

// What a server needs so that a Player can play on it.
void welcome(practice::Server& server);

// On the start screen, the name screen and the choice of a kingdom.
inline constexpr Point kAnywhere{480, 420}, kName{480, 304}, kWei{196, 374}, kFate{480, 126};
