// The way from a lord's name to his profile, for all who show names. Only whoever asked opens what comes.
//
//     ProfileLink profile_{ProfileLink::Legion}; // of the screen
//     profile_.open(lord.getNickName());
#pragma once

#include "Classes/runtime/ViewNotify.h"

class SFActionEvent;

class ProfileLink : public engine::Object {
public:
    // From where. Whisper and mail first close it.
    enum Opener { Arena = 0, Rankings = 1, Legion = 2, Chat = 3, Map = 4 };

    explicit ProfileLink(Opener opener);
    void open(const std::string& name);

private:
    void receive(SFActionEvent* event);

    const Opener opener_;
    bool isAwaited_ = false;
    ViewNotify notify_;
};
