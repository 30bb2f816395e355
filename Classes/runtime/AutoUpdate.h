// Compares the game's version with the lowest that the chosen server takes and with the newest that there is.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/json.h"

class DialogueView;

class AutoUpdate : public engine::Object, public Singleton<AutoUpdate> {
public:
    // Before the game connects. False when the player has to update, or is asked to and then goes on by
    // himself.
    bool checkout();
    bool haveNewVerson() const; // as the last check found
    void immediateUpate();      // opens the page that has it

private:
    void getUpgradeInfo();
    void connectServer();

    Json::Value upgradeInfo_;
    engine::Weak<DialogueView> question_;
};
