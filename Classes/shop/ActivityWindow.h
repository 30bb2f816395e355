// What the windows of the activities and of the login days share: both show documents of a web service, which
// come once a run. Until they are there the window says so, and also when they don't come; it can be closed
// at any time, and the next one that is opened waits for the same ones or asks again.
#pragma once

#include "Classes/ui/DialogueBaseView.h"

class ActivityWindow : public DialogueBaseView {
public:
    bool init(float width, const ui::Text& title);

protected:
    virtual void initView() = 0; // all that is shown is there

private:
    void showActivities();

    engine::Ref<engine::Label> words_;
};
