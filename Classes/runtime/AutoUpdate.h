// Compares the game's version with the lowest that the chosen server takes and with the newest that there is.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/json.h"

class DialogueView;

class AutoUpdate : public engine::Object, public Singleton<AutoUpdate> {
public:
    void checkout(); // then connects to the chosen server, unless the player has to update or rather does so
    bool haveNewVerson() const; // as the last check found
    void immediateUpate();      // opens the page that has it

private:
    void receiveUpgradeInfo();
    void connectServer();

    Json::Value upgradeInfo_;
    engine::Weak<DialogueView> question_;
};
