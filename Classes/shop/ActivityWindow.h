// What the windows of the activities and of the login days share: both show documents of a web service, which
// come once a run. Until they are there the window says so, and also when they don't come; it can be closed
// at any time, and the next one that is opened waits for the same ones or asks again. Whichever is open tells
// what a gift code has brought.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/DialogueBaseView.h"

class SFActionEvent;

class ActivityWindow : public DialogueBaseView {
public:
    bool init(float width, const ui::Text& title);

protected:
    virtual void initView() = 0; // all that is shown is there

    ViewNotify notify_;

private:
    void showActivities();
    void receiveGiftRewardResponse(SFActionEvent* event);

    engine::Ref<engine::Label> words_;
};
