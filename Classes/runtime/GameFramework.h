// Starts the game, takes it down and sets it up again. Restart and change of account happen between two frames,
// whoever asks for them.
#pragma once

#include "engine/base/object.h"

#include <string>

class GameFramework : public engine::Object {
public:
    static GameFramework* shared(); // outlives every clear-up

    void gameStart();
    void gameRestart();
    void gameChangeAccount();

    // The device's id outlives the clear-ups as well.
    const std::string& getDeviceId() const { return deviceId_; }
    void setDeviceId(const std::string& id) { deviceId_ = id; }
    int64_t getLastClearupTime() const { return lastClearupTime_; }
    bool isAccountChanged() const { return accountChanged_; }

private:
    void setupAll();
    void setupMusic();
    void setupScene();
    void clearupAll();

    std::string deviceId_;
    int64_t lastClearupTime_ = 0;
    bool accountChanged_ = false;
};
