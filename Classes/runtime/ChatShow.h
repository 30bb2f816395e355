// Shows something of the player's in the chat, and tells him so when the server has.
//
//     ChatShow chat_;                                // a member
//     chat_.show(ChatShow::Hero, name, id, name);    // and what the others get of it
#pragma once

#include "Classes/runtime/Answer.h"
#include "rules/ChatLines.h"
#include "rules/Messages.h"

class ChatShow : public engine::Object {
public:
    enum Kind { Item = chat::kItem, Hero = chat::kHero };

    template <class... About>
    void show(Kind kind, const std::string& name, const About&... about) {
        if (answer_.isAwaited()) return;
        name_ = name;
        channel_ = getOpenChannel() + kind;
        answer_.ask({}, messages.speak, channel_, getPlayer(), about...);
    }
    bool isRefused() const { return isRefused_; } // the last time

private:
    static int getOpenChannel();
    static std::string getPlayer();
    void hear(SFActionEvent* event);

    Answer answer_{messages.speak, {this, &ChatShow::hear}};
    std::string name_;
    int channel_ = 0;
    bool isRefused_ = false;
};
