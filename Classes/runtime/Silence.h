// What becomes of an order when the server says nothing: nobody knows. It may still wait in a slow server's
// socket and be done later, so the player must not give it again. But answers come in the order of their
// questions. Whoever has waited long enough has the mails counted behind his order, which the server does for
// nobody unasked, and when it has, his own answer won't come any more:
//
//     Silence::shared()->whenOver({this, &Answer::giveUp});
//
// Until then the busy overlay keeps the player's fingers off. A server that doesn't even count the mails
// within 30 seconds has gone, and the connection counts as broken.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/callback.h"
#include "rules/MessageNumber.h"

#include <deque>

class Silence : public engine::Object, public Singleton<Silence> {
public:
    // The function is called once: at once without a connection, since then nothing has been ordered.
    void whenOver(const engine::Callback& giveUp);
    void forget(const engine::Callback& giveUp); // the answer has come

    // Whatever goes to the server and comes from it.
    void noteRequest(RequestId id);
    void noteReply(ReplyId id);

private:
    void awaitProof();
    void breakOff();

    struct Question {
        int number;
        engine::Callback giveUp;
    };
    std::deque<Question> questions_;
    int asked_ = 0, told_ = 0; // how often the mails were counted, on this connection
};
