/*
 * Keeps new lines waiting until addWaitQueue() moves them behind the shown ones, and drops the
 * oldest when too many are shown.
 */
#include "Classes/social/ChatMsgMgr.h"

#include <algorithm>
#include <iterator>

void ChatMsgMgr::addMessage(ChatMessage line) {
    if (line.temporary) {
        // All fields are compared, so a notice with other words stays.
        for (Lines* lines : {&shown_, &waiting_}) std::erase(*lines, line);
    }
    waiting_.push_back(std::move(line));
    // The 16th waiting line sends all of them to the shown ones.
    if (waiting_.size() > kMostWaiting) addWaitQueue();
}

bool ChatMsgMgr::addWaitQueue() {
    if (waiting_.empty()) return false;
    std::ranges::move(waiting_, std::back_inserter(shown_));
    waiting_.clear();
    if (shown_.size() > kMostShown) shown_.erase(shown_.begin(), shown_.end() - kMostShown);
    return true;
}

ChatMsgMgr::Lines ChatMsgMgr::getChatContentByType(int type) const {
    Lines lines;
    std::ranges::copy_if(shown_, std::back_inserter(lines),
                         [type](const ChatMessage& line) { return type == -1 || line.type == type; });
    return lines;
}

void ChatMsgMgr::clearSystemMessage() {
    for (Lines* lines : {&shown_, &waiting_})
        std::erase_if(*lines, [](const ChatMessage& line) { return line.temporary; });
}
