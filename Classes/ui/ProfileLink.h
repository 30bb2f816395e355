// The way from a lord's name to his profile, for all who show names. Only whoever asked opens what comes.
//
//     ProfileLink profile_; // of the screen
//     profile_.open(lord.getNickName());
#pragma once

#include "Classes/runtime/ViewNotify.h"

class SFActionEvent;

class ProfileLink : public engine::Object {
public:
    ProfileLink();
    void open(const std::string& name);

private:
    void receive(SFActionEvent* event);

    bool isAwaited_ = false;
    ViewNotify notify_;
};
