// The lines of the chat: those that are shown, and those that wait until a screen wants to show more.
#pragma once

#include "Classes/social/ChatMessage.h"

#include <vector>

class ChatMsgMgr {
public:
    using Lines = std::vector<ChatMessage>; // the oldest first

    // It waits, but not for ever: see kMostWaiting. A notice that is there already moves down to the end.
    void addMessage(ChatMessage line);
    bool addWaitQueue();                        // shows what has waited; false when nothing has
    Lines getChatContentByType(int type) const; // of the lines that are shown; -1 for all channels
    const Lines& getShown() const { return shown_; }
    void clearSystemMessage(); // the temporary ones

private:
    static constexpr size_t kMostWaiting = 15, kMostShown = 30;

    Lines shown_, waiting_;
};
