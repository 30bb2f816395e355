// The window of the player's mails: all of them, those of one kind, and the saved ones, each on a page of its
// own. Opening it asks the server for new ones.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/CCWinForm.h"
#include "rules/Messages.h"

#include <string>

class MailViewTab : public CCWinForm {
public:
    static MailViewTab* create() { return initMailLayer(""); }
    // With a receiver's name the player is about to write to him.
    static MailViewTab* initMailLayer(const std::string& receiver) {
        return engine::make<MailViewTab>(receiver);
    }
    static void open(const std::string& receiver); // over the present screen
    bool init(const std::string& receiver);

    void closeCCWinForm() override;

private:
    Answer mails_{messages.mails};
};
