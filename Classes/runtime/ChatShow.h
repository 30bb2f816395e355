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

    ChatShow();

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
    void receiveLine(SFActionEvent* event);

    Answer answer_{messages.speak};
    std::string name_; // until the server has said what became of it
    int channel_ = 0;
    bool isRefused_ = false;
    ViewNotify notify_;
};
