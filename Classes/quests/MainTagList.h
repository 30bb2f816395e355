// The main quests, a tab of the mission window: first those whose rewards wait.
#pragma once

#include "Classes/quests/QuestRow.h"
#include "Classes/runtime/Answer.h"
#include "rules/Messages.h"

class SFActionEvent;

class MainTagList : public RewardTab {
public:
    static MainTagList* create() { return engine::make<MainTagList>(); }
    bool init() override;
    void onEnter() override;
    void collectAll() override;

private:
    void sendUpdateMainQuestRequest();
    void updateQuestList();
    void press(engine::Node* button);
    void collect(const Quest& quest);
    void giveUp();
    void receiveReward(SFActionEvent* event);

    engine::Ref<QuestList> list_;
    Answer draw_{messages.claimQuest, {this, &MainTagList::receiveReward}};
    ViewNotify notify_;
};
