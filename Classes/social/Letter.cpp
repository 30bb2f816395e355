/*
 * Builds the form for a letter, checks and sends it, and closes it when the server has taken it.
 * The fields exist only between write() and close(), and words_ being set is what isOn() goes by.
 * The node itself moves from page to page through show().
 */
#include "Classes/social/Letter.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Draft.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Refusal.h"
#include "rules/WritingRules.h"

using namespace engine;
using namespace ui;

bool Letter::init(const std::string& receiver) {
    if (!receiver.empty()) write(receiver);
    return Node::init();
}

void Letter::begin(const Node* page, const std::string& receiver) {
    page_ = page;
    write(receiver);
}

void Letter::write(const std::string& receiver) {
    constexpr Size kName{300, 60}, kWords{460, 340};
    constexpr float kLeft = 15, kButtons = -42;
    removeAllChildren();
    receiver_ = field(kName, {.ground = "bg1.webp", .maxLength = 14});
    receiver_->setPlaceholder(text("MailView_writerTip"));
    receiver_->setString(receiver);
    // Only a receiver he types himself is kept as a draft; a given one is set anew each time.
    if (receiver.empty()) Draft::keep(receiver_, "receiver");
    words_ = field(kWords, {.ground = "bg1.webp", .maxLength = writing::kLongestLetter});
    words_->setPlaceholder(text("MailView_ContentNumLimit"));
    Draft::keep(words_, "letter" + receiver); // nobody gets what was meant for somebody else
    Label* const caption = label("MailView_Receiver", {.font = "font2", .colour = "yellow_1"});
    add(this, {{line({caption, receiver_}, 14), {{kLeft, 380}}},
               {words_, {.at = {kLeft, 0}, .anchor = DownLeft}},
               {button(kRedButton, "Common_Send", {this, &Letter::send}), {{130, kButtons}}},
               {button(kRedButton, "Common_Cancle", {this, &Letter::close}), {{330, kButtons}}}});
}

void Letter::show(Node* page, Point place, const Callback& closed) {
    // The callback is renewed even when the letter already lies on this page.
    closed_ = closed;
    if (getParent() == page) return;
    removeFromParent(false);
    setPosition(place);
    page->addChild(this);
}

void Letter::close() {
    removeFromParent(false);
    removeAllChildren();
    // The fields must be null before closed_() runs, since the page called back may ask isOn()
    // whether to show its mail again.
    receiver_ = words_ = nullptr;
    closed_();
}

void Letter::send() {
    const std::string receiver = TarroShare::Trim(receiver_->getString()), words = words_->getString();
    if (receiver.empty()) return FlyWordView::showFlyWord("MailView_PlayerNameNotNull");
    // Trimming serves only the test here: the words are sent with their blanks and line breaks,
    // the receiver without those around it.
    if (TarroShare::Trim(words).empty()) return FlyWordView::showFlyWord("MailView_ContentNotNull");
    sent_.ask({}, messages.writeMail, receiver, words);
}

void Letter::receive_msgToServer(SFActionEvent* event) {
    using enum answers::Find;
    const auto answer = event->getAnswer(messages.writeMail);
    // A refusal leaves the form as it is, so he can correct it and send again.
    if (answer != Done)
        return showRefusal(answer, {{Unknown, "MailView_PlayerNotExist"}}, "MailView_IllegalOPerate");
    FlyWordView::showFlyWord("MailView_SendSuccess");
    if (!words_) return; // he has closed it meanwhile
    for (EditBox* const field : {receiver_.get(), words_.get()}) field->setString(""); // no draft any more
    close();
}
