// What waits for the player behind the buttons of his bar: mails, running effects, and what he may take for
// nothing. It asks the server, and again after whatever may have changed the answer.
#pragma once

#include "Classes/runtime/ViewNotify.h"

class SFActionEvent;

class WaitingThings : public engine::Object {
public:
    enum Gift { LoginDay, ActivityTier, LotteryDraw, CardGold };

    explicit WaitingThings(const engine::Callback& changed);

    void ask(); // he has come to his castle
    void countMails();
    void heedTime(); // each minute: a day with new gifts may have begun

    int getMails() const { return mails_; } // unread
    int getEffects() const { return effects_; }
    bool isThere(Gift gift) const;
    bool isCardOpen() const; // he can buy the monthly card, or have its gold

private:
    void askForGifts();
    void askAgain(SFActionEvent* event);
    void receiveMail();
    void receiveMailsAtServer(SFActionEvent* event);
    void receiveEffects(SFActionEvent* event);
    void receiveGifts();
    void receiveCard(SFActionEvent* event);

    const engine::Callback changed_;
    int mails_ = 0, effects_ = 0;
    int card_ = -1;   // its state in rules/StoreRules.h, once it is known
    int64_t day_ = 0; // 0 until the hour is known
    ViewNotify notify_;
};
