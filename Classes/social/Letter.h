// The letter that a player writes in the window of his mails, in place of the chosen one. There is one for
// all pages: it lies on the page where he has begun it, or on each, when the window has opened for it.
#pragma once

#include "Classes/runtime/Answer.h"
#include "engine/scene/editbox.h"
#include "rules/Messages.h"

#include <string>

class Letter : public engine::Node {
public:
    // With a receiver's name it is begun, on all pages.
    static Letter* create(const std::string& receiver) { return engine::make<Letter>(receiver); }
    bool init(const std::string& receiver);

    void begin(const engine::Node* page, const std::string& receiver);
    void close();
    bool isOn(const engine::Node* page) const { return words_ && (!page_ || page_ == page); }
    void show(engine::Node* page, engine::Point place, const engine::Callback& closed);

private:
    void write(const std::string& receiver);
    void send();
    void receive_msgToServer(SFActionEvent* event);

    const engine::Node* page_ = nullptr; // none: all of them
    engine::Callback closed_;
    engine::Ref<engine::EditBox> receiver_, words_; // while he writes
    Answer sent_{messages.writeMail, {this, &Letter::receive_msgToServer}};
};
