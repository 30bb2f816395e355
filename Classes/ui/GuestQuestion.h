// Gold is sold to registered players only: a guest could lose what he has paid for, and is asked whether he
// wants to secure his account now.
//
//     DialogueView* const question = guestQuestion();
//     question->setAnswer(this, &GoldOffer::bindAccount);
#pragma once

#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/DialogueView.h"
#include "rules/AccountRules.h"

inline bool isGuest() {
    return ServerConfigInfo::loginInfo.getGuest() == accounts::kGuest;
}

inline DialogueView* guestQuestion() {
    DialogueView* const question = DialogueView::create();
    question->addMessage("RechargeView_NeedBindAccound");
    question->addButtonConfirm({}, "RechargeView_BindingNow");
    question->addButtonCancel({}, "RechargeView_BindingLater");
    return question;
}
