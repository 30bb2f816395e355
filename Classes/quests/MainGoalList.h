// The main targets, a tab of the mission window: the present one, and below it those that are done.
#pragma once

#include "Classes/quests/QuestRow.h"
#include "Classes/runtime/Answer.h"
#include "rules/Messages.h"

class SFActionEvent;

class MainGoalList : public RewardTab {
public:
    static MainGoalList* create() { return engine::make<MainGoalList>(); }
    bool init() override;
    void onEnter() override;
    void collectAll() override;

private:
    void refresh();
    void show();
    void press(engine::Node* button);
    void sendMainTargetRewardRequest(); // for the present one
    void harvest();
    void receiveReward(SFActionEvent* event);
    void cmd_handder(SFActionEvent* event);

    engine::Ref<QuestList> list_;
    int claimed_ = 0; // the last one
    Answer claim_{messages.claimTarget, {this, &MainGoalList::receiveReward}};
    ViewNotify notify_;
};
