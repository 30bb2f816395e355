// A line of the chat as it is read: its channel, who speaks, and the words with their faces. In the chat room
// a tap on the name opens his profile (ChatRoomView::requestPlayerInfo), and one on the words goes where they
// lead.
//
//     ChatCell* cell = ChatCell::chatItemCell(line, 0, this); // as high as its words need
//     ChatCell* news = ChatCell::chatItemCell(line, 360);     // what fits into one line of that width
#pragma once

#include "Classes/social/ChatMessage.h"
#include "engine/scene/node.h"

class ChatRoomView;

class ChatCell : public engine::Node {
public:
    // Nothing for a line without a channel. Without a room nothing can be tapped.
    static ChatCell* chatItemCell(const ChatMessage& line, float width = 0, ChatRoomView* room = nullptr) {
        return engine::make<ChatCell>(line, width, room);
    }
    bool init(const ChatMessage& line, float width, ChatRoomView* room);

    static float getWidth(); // of a cell in the room

private:
    void addLink(engine::Rect where, const engine::Callback& callback);
    void requestPlayerInfo();
    void batterReport(); // where the words lead
    void joinRaid();

    ChatMessage line_;
    engine::Weak<ChatRoomView> room_;
};
