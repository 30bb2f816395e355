// A line of the chat: who says what, and what a tap on the words leads to.
//
//     ChatMsgMgr& lines = gameWorld()->getModelChatMessage()->getChatMsgMgr();
//     lines.addMessage({.type = chat::kRegion, .isSysMessage = true, .temporary = true, .content = words});
#pragma once

#include "rules/ChatRules.h"

#include <string>

namespace gotyeapi {
struct GotyeMessage;
}

struct ChatMessage {
    int type = chat::kSystem;          // its channel
    bool isSysMessage = false;         // the game's words, not a player's
    bool temporary = false;            // a notice for this player alone, until he has read it
    std::string senderNickName = {};   // as it is shown, with his office
    std::string realName = {};         // by which he can be looked up
    std::string receiverNickName = {}; // of a whisper
    std::string content = {};

    // Where a tap leads; most lines lead nowhere.
    const gotyeapi::GotyeMessage* gotyemessage = nullptr; // is played
    std::string legionBattle = {};                        // a raid: "corps,map"
    int uid = 0;                                          // who invites to it
    std::string equipmentStr = {};                        // an item as its owner has it, in JSON
    std::string generalStr = {};                          // a hero's row
    int equipmentId = -1;                                 // an item's row
    std::string reportStr = {};                           // a battle

    bool operator==(const ChatMessage&) const = default;
};
