// Starts the game, takes it down and sets it up again. Restart and change of account happen between two
// frames, whoever asks for them.
#pragma once

#include "engine/base/object.h"

#include <cstdint>
#include <string>
#include <utility>

class GameFramework : public engine::Object {
public:
    static GameFramework* shared(); // outlives every clear-up

    void gameStart();
    void clearupAll(); // between two frames only, as changeNow()
    void gameRestart();
    void gameChangeAccount();
    void changeNow(); // what was asked for, for a caller that stands between two frames itself

    // After the window has changed its shape. Whoever opens another screen calls the first one before; a
    // player who rests in his castle, on a map or before the game gets that anew by the second one.
    void fitNextScreen();
    void fitScreen(); // between two frames only

    // After a lost connection the start screen says so and leads back to the castle, by itself unless the
    // last one didn't last either.
    enum class Loss { None, Once, Again };
    void restartAfterLoss();
    Loss takeLoss() { return std::exchange(loss_, Loss::None); } // for the start screen

    // The device's id outlives the clear-ups as well.
    const std::string& getDeviceId() const { return deviceId_; }
    void setDeviceId(const std::string& id) { deviceId_ = id; }
    bool isAccountChanged() const { return accountChanged_; } // since the start of the application

private:
    void setupMusic();
    void setupScene();
    void setupAbove();

    std::string deviceId_;
    Loss loss_ = Loss::None;
    int64_t lostAt_ = 0; // on the monotonic clock
    bool accountChanged_ = false, changes_ = false;
};
