#include "Classes/quests/MissionView.h"

#include "Classes/models/ModelDailyQuest.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/ComonTag.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Screens.h"
#include "rules/DailyQuestRules.h"
#include "rules/Messages.h"

REGISTER_SCREEN(MissionView);

namespace {

bool hasDailyTasks() {
    return player()->getLevel() >= daily::kFirstLevel;
}

bool hasMainQuests() { // the last of them may be done
    constexpr int kLastWithQuests = 120;
    const ModelMainQuest* const quests = gameWorld()->getModelMainQuest();
    return player()->getLevel() <= kLastWithQuests || quests->isNew() || !quests->getMainQuestList().empty();
}

constexpr struct {
    const char *caption, *view;
    bool (*isThere)();
    int (*countRewards)();
} kTabs[] = {
    {"MissionView_MainlineTarget", "MainGoalList",
     [] { return !gameWorld()->getModelMainTarget()->isFinishAll(); },
     [] { return gameWorld()->getModelMainTarget()->countRewards(); }},
    {"MissionView_MainlineQuest", "MainTagList", hasMainQuests,
     [] { return gameWorld()->getModelMainQuest()->countRewards(); }},
    {"MissionView_DailyTasks", "DailyGoalList", hasDailyTasks,
     [] { return gameWorld()->getModelDailyQuest()->countRewards(); }},
    {"MissionView_ActiveDaily", "ActiveView", [] { return true; },
     [] { return getActiveness()->countRewards(); }},
};

const auto targets = hooks::MissionView::switchToMainTargetView.answer(
               [] { MissionView::open(MissionView::MainTargets); }),
           quests = hooks::MissionView::switchToMainQuestView.answer(
               [] { MissionView::open(MissionView::MainQuests); }),
           tasks =
               hooks::MissionView::switchToDailyView.answer([] { MissionView::open(MissionView::Daily); }),
           chests =
               hooks::MissionView::switchToActiveView.answer([] { MissionView::open(MissionView::Active); });

} // namespace

bool MissionView::init() {
    if (!TabWindow::init()) return false;
    for (const Tab tab : {MainTargets, MainQuests, Daily, Active}) {
        engine::Node* const view = kTabs[tab].isThere() ? screens::create(kTabs[tab].view) : nullptr;
        if (!view) continue;
        getTabs()->addTab(kTabs[tab].caption, view);
        shown_.push_back(tab);
    }
    // Where a reward waits, it has called him by the castle's badge.
    const Tab usual = hasDailyTasks() ? Daily : MainQuests;
    const auto calls = std::ranges::find_if(shown_, [](Tab tab) { return kTabs[tab].countRewards() > 0; });
    select(kTabs[usual].countRewards() > 0 || calls == shown_.end() ? usual : *calls);
    open_ = this;
    showBadges();
    notify_.addObserver({messages.target, messages.quests, messages.dailyQuests, messages.activeness}, this,
                        &MissionView::showBadges);
    return true;
}

void MissionView::showBadges() {
    for (int i = 0; i < int(shown_.size()); ++i)
        getTabs()->setBadge(i, kTabs[shown_[size_t(i)]].countRewards() > 0);
}

void MissionView::select(Tab tab) {
    getTabs()->setSelect(int(std::ranges::lower_bound(shown_, tab) - shown_.begin()));
}

void MissionView::open(Tab tab) {
    if (!open_ || !open_->isShown()) ActiveOption::openOver("MissionView");
    if (open_) open_->select(tab);
}

void MissionView::leave() {
    if (open_) open_->closeCCWinForm();
}

void MissionView::leaveFor(int openType, int openId) {
    leave();
    ComonTag::shared()->doEventById(openType, openId);
}
