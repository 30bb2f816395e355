// How a message's number is written, for whoever only hands it on. The messages themselves, and how they are
// used: rules/Messages.h.
#pragma once

enum class RequestId : short {}; // as they go over the wire
enum class ReplyId : short {};   // of news, too; those below 0 stay in the client: runtime/LocalMessages.h

struct MessageNumbers {
    // How the game awaits the reply: not at all, without covering the screen, or with the busy overlay.
    enum Manner : short { Quietly, Unseen, Covered };

    RequestId request; // 0: there is none
    ReplyId reply;
    Manner manner;
    short isShared; // the reply, with another request

    constexpr operator ReplyId() const { return reply; }
};

class Message : public MessageNumbers {
public:
    constexpr operator RequestId() const { return request; }

private:
    friend struct MessageList;
    constexpr Message(short request, short reply, Manner manner = Covered)
        : MessageNumbers{RequestId(request), ReplyId(reply), manner, false} {}
    constexpr Message(short request, const Message& like)
        : MessageNumbers{RequestId(request), like.reply, like.manner, true} {}
};

template <class Answer> // an enum of rules/Answers.h: the first argument of its reply
class MessageWith : public Message {
    using Message::Message;
};
