// Who goes to war for the player's kingdom: the list, eight to a page, on which he can put himself.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/Pages.h"
#include "Classes/ui/SFForm.h"
#include "rules/Messages.h"

class SFActionEvent;

class KindomFightApplyListView : public SFForm {
public:
    static KindomFightApplyListView* create() { return engine::make<KindomFightApplyListView>(); }
    bool init() override;

    enum Tag { SignUp = 30 }; // the button

private:
    void requestKing();
    void requestPage(Pages* pages);
    void clickSignUp();
    void withdraw();

    void receivePage();
    void receiveSignUp(SFActionEvent* event);
    void receiveWithdrawal(SFActionEvent* event);
    void showButton();
    void openEnd();

    Answer signUp_{messages.signUpForWar}, withdrawal_{messages.withdrawFromWar};
    engine::Ref<engine::Node> rows_;
    engine::Ref<SFMenuItemImage> button_;
    engine::Ref<Pages> pages_;
    bool seeksEnd_ = false; // of the list
    ViewNotify notify_;
};
