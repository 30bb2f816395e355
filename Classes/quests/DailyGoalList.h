// The daily tasks, a tab of the mission window: the server offers a few, the player accepts one at a time and
// collects what it brings. For gold there are others, or the accepted one is finished at once.
#pragma once

#include "Classes/models/ModelDailyQuest.h"
#include "Classes/quests/QuestRow.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Reward.h"
#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/TouchableCellBase.h"
#include "rules/Messages.h"

class DialogueView;

enum class DailyQuestStatus { Accepted = 2, Done = 3, Offered = 4 };

class DailyGoalCell : public TouchableCellBase {
public:
    bool init(const SFGrideTableView* list, int index, const ModelDailyQuestData& quest,
              DailyQuestStatus status);
};

class DailyGoalList : public RewardTab {
public:
    static DailyGoalList* create() { return engine::make<DailyGoalList>(); }
    bool init() override;
    void onEnter() override;
    void collectAll() override;

private:
    void addButtons();
    void ask();

    void show(); // what the server has last told
    void updateDailyQuestList();
    void updateScollRightToolInfo();
    void updateWeekStars();
    void updateButtonInfo();
    DailyQuestStatus getDailyQuestStatus(const ModelDailyQuestData& quest) const;
    void select(int row);
    void selectFirst() { select(0); }
    const ModelDailyQuestData* getSelected() const; // nothing before the first list

    void clickRefreshQuestListButton();
    void clickUseGoldButton();
    void clickAcceptButton();
    void clickCancelButton();
    void clickDrawButton();
    void draw(int id);
    void goThere(); // where the accepted one is done
    void sendDailyQuestRefreshRequest();
    void sendDailyQuestImmediatelyFinishRequest(int id);
    void sendDailyQuestGiveUpRequest(int id);
    void keepDialog(DialogueView* dialog); // the only one
    bool isDayOver() const;

    template <class Answer>
    void settle(Answer answer, Reasons<Answer> reasons = {});
    void receiveAccept(SFActionEvent* event);
    void receiveGiveUp(SFActionEvent* event);
    void receiveReward(SFActionEvent* event);
    void receiveRefresh(SFActionEvent* event);
    void remember(int id); // what it will bring

    std::vector<ModelDailyQuestData> rows_; // as they are shown
    int selected_ = 0, accepted_ = -1;
    std::vector<Reward> reward_; // of what is being finished
    Answer list_{messages.dailyQuests},
        accept_{messages.acceptDailyQuest, {this, &DailyGoalList::receiveAccept}},
        giveUp_{messages.giveUpDailyQuest, {this, &DailyGoalList::receiveGiveUp}},
        draw_{messages.claimDailyQuest, {this, &DailyGoalList::receiveReward}},
        refresh_{messages.changeDailyQuests, {this, &DailyGoalList::receiveRefresh}},
        finish_{messages.finishDailyQuest, {this, &DailyGoalList::receiveReward}};

    engine::Ref<SFGrideTableView> table_;
    engine::Ref<engine::Node> stars_;
    engine::Ref<engine::Label> count_;
    engine::Ref<SFMenuItemImage> acceptButton_, giveUpButton_, finishButton_, drawButton_, goButton_;
    engine::Weak<DialogueView> dialog_;
    ViewNotify notify_;
};
