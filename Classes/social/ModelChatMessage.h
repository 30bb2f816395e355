// What is said in the chat, as lines to read. It listens from the player's first castle on, so that no line
// is lost before a screen shows them. When the game is opened again, the last ones of each channel are there.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/social/ChatMsgMgr.h"
#include "Classes/social/WordFilter.h"

#include <optional>
#include <utility>

class ModelChatMessage : public ModelDataBase {
public:
    ModelChatMessage();
    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;

    ChatMsgMgr& getChatMsgMgr() { return lines_; }

    // The last whisper to the player that no screen has shown yet.
    std::optional<ChatMessage> takeWhisper() { return std::exchange(whisper_, std::nullopt); }
    bool hasWhisper() const { return whisper_.has_value(); }
    void giveBack(const ChatMessage& whisper) { whisper_ = whisper; } // he couldn't read it
    void hearWhispers();                                              // he reads them in the chat room

    // The channel that the chat room shows, -1 for all: notices for the player come in it.
    void setchannel_(int channel) { channel_ = channel; }

private:
    ChatMessage read(const Json::Value& msg) const;
    void tellOfVisits(const Json::Value& mails);
    void remember(const Json::Value& msg, int channel);

    ChatMsgMgr lines_;
    std::optional<ChatMessage> whisper_;
    WordFilter filter_;
    std::vector<std::pair<int, Json::Value>> last_; // by channel, as they came; the oldest first
    int64_t toldUntil_ = 0;                         // of those who have come to him
    Json::Value untold_;                            // the mails on those of whom he doesn't know yet
    int channel_ = -1;
};
