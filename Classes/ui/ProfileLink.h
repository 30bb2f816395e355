// The way from a lord's name to his profile, for all who show names. Only whoever asked opens what comes, and
// only where the player still is: what has come over his screen meanwhile is left alone.
//
//     ProfileLink profile_{ProfileLink::Legion}; // of the screen
//     profile_.open(lord.getNickName());
#pragma once

#include "Classes/runtime/Answer.h"
#include "rules/Messages.h"

class SFActionEvent;

class ProfileLink : public engine::Object {
public:
    // From where. Whisper and mail first close it.
    enum Opener { Arena = 0, Rankings = 1, Legion = 2, Chat = 3, Map = 4 };

    explicit ProfileLink(Opener opener) : opener_(opener) {}
    void open(const std::string& name); // nothing while another one is awaited

private:
    void receive(SFActionEvent* event);

    const Opener opener_;
    engine::Weak<engine::Node> asker_; // what lay uppermost when he was asked for
    Answer answer_{messages.lookUpPlayer, {this, &ProfileLink::receive}};
};
