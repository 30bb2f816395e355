// Starts the game, takes it down and sets it up again. Restart and change of account happen between two
// frames, whoever asks for them.
#pragma once

#include "engine/base/object.h"

#include <string>

class GameFramework : public engine::Object {
public:
    static GameFramework* shared(); // outlives every clear-up

    void gameStart();
    void clearupAll();                              // between two frames only, as changeNow()
    void gameRestart(const char* reason = nullptr); // a text
    const char* takeReason();                       // for the start screen, which tells him; or nothing
    void gameChangeAccount();
    void changeNow(); // what was asked for, for a caller that stands between two frames itself

    // The device's id outlives the clear-ups as well.
    const std::string& getDeviceId() const { return deviceId_; }
    void setDeviceId(const std::string& id) { deviceId_ = id; }
    bool isAccountChanged() const { return accountChanged_; } // since the start of the application

private:
    void setupMusic();
    void setupScene();

    std::string deviceId_;
    const char* reason_ = nullptr;
    bool accountChanged_ = false, changes_ = false;
};
