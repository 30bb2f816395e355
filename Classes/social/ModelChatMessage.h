// What is said in the chat, as lines to read. It lives from the player's first castle on, so that no line is
// lost before a screen shows them.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/social/ChatMsgMgr.h"
#include "Classes/social/WordFilter.h"

class ModelChatMessage : public ModelDataBase {
public:
    ModelChatMessage();
    void processActionEvent(SFActionEvent* event) override;

    ChatMsgMgr& getChatMsgMgr() { return lines_; }

    // The channel that the chat room shows, -1 for all: notices for the player come in it.
    void setchannel_(int channel) { channel_ = channel; }

private:
    ChatMessage read(const Json::Value& msg) const;

    ChatMsgMgr lines_;
    WordFilter filter_;
    int channel_ = -1;
};
