// The day's activeness, a tab of the mission window: everyday tasks bring points, each with a link to where
// it is done, and the points open six chests.
#pragma once

#include "Classes/quests/QuestRow.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/Reward.h"
#include "Classes/ui/Routine.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "rules/Messages.h"

class SFRoll;

class ActiveTaskCell : public engine::Node {
public:
    bool init(int task, int times, int index, const engine::Callback& open); // its place in the list
};

class ActiveGiftCell : public engine::Node {
public:
    bool init(const char* image, const engine::Callback& claim);

    void show(int chest, int points, bool isClaimed, double rate);
    bool isWaiting() const { return isReached_ && !isClaimed_; }
    void letRepeat(bool areWaiting); // any of them

private:
    void clickCellCallBack();
    void setLightVisibilty(bool shines);

    engine::Ref<SFMenuItemImage> chest_;
    engine::Ref<engine::Node> ribbon_; // over the chest: what it holds
    engine::Ref<engine::Label> requirement_, holds_;
    engine::Ref<engine::Sprite> light_;
    const char* image_ = "";
    engine::Callback claim_;
    bool isClaimed_ = false, isReached_ = false;
    double claimedAt_ = 0;
    std::string contents_; // told to whoever comes too early
};

class ActiveProgressCell : public engine::Node {
public:
    bool init() override;
    void updateProgress(int today, int most);

private:
    engine::Ref<engine::Sprite> bar_;
    engine::Ref<engine::Label> label_;
};

class ActiveView : public RewardTab {
public:
    static ActiveView* create() { return engine::make<ActiveView>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void collectAll() override;

private:
    void ask();
    void receiveActiveUpdateResponse();
    void updateTaskList();
    void updateGiftList();
    void clickTaskCellButton(int task);
    void claim(int chest);
    void receiveActiveRewardResponse(SFActionEvent* event);

    engine::Ref<SFRoll> tasks_;
    std::vector<engine::Ref<ActiveGiftCell>> chests_;
    engine::Ref<ActiveProgressCell> progress_;
    engine::Ref<Routine> routine_;
    std::vector<Reward> gains_; // of all chests that one tap has opened
    Answer day_{messages.activeness},
        claimed_{messages.openDayChest, {this, &ActiveView::receiveActiveRewardResponse}};
    ViewNotify notify_;
};
