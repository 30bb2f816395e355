// What the next chest for time online holds, how long that takes, and the button that opens it.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueBaseView.h"
#include "rules/Messages.h"

class SFActionEvent;

class OnlineRewardDialogView : public DialogueBaseView {
public:
    static OnlineRewardDialogView* create() { return engine::make<OnlineRewardDialogView>(); }
    static void open(); // says so when there is no chest
    bool init() override;

private:
    void updateDialogView();
    void updateTime();
    void receiveAward();
    void close(SFActionEvent* event);

    int chest_ = 0; // the one that he reads of
    engine::Ref<engine::Label> time_, amount_, kind_;
    engine::Ref<engine::Sprite> picture_; // of the reward
    engine::Ref<CountDownNode> countdown_;
    engine::Ref<ui::Flow> wait_;
    engine::Ref<SFMenuItemImage> open_;
    Answer opened_{messages.openOnlineChest};
    ViewNotify notify_;
};
