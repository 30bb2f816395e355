/*
 * Builds the tabs from the table kTabs and runs the collecting across them. shown_ and views_ are
 * filled side by side in init(), so one index stands for a tab, its kind and its view. Messages
 * about targets, quests and chests end in showBadges(), which counts anew and also drives the
 * collecting: once the tab in collecting_ has nothing left, it schedules collectNext(), and that
 * hands over to the next tab with rewards until none has any.
 */
#include "Classes/quests/MissionView.h"

#include "Classes/models/ModelDailyQuest.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/ComonTag.h"
#include "Classes/quests/QuestRow.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "rules/DailyQuestRules.h"
#include "rules/Messages.h"

#include <utility>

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

// Indexed by MissionView::Tab, so the rows must stand in the order of that enum. A tab is left out
// by init() when its isThere() says no.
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
        auto* const view =
            kTabs[tab].isThere() ? dynamic_cast<RewardTab*>(screens::create(kTabs[tab].view)) : nullptr;
        if (!view) continue;
        getTabs()->addTab(kTabs[tab].caption, view);
        shown_.push_back(tab);
        views_.push_back(view);
    }
    all_ = ui::add(getTabs()->getContainer(),
                   ui::button(ui::kRedButton, "MissionView_CollectAll", {this, &MissionView::collectAll}),
                   {.at = {740, 613}, .z = 1});
    all_->setScale(0.8f);
    ui::giveName(all_, "collect all");
    select(hasDailyTasks() ? Daily : MainQuests);
    open_ = this;
    showBadges();
    notify_.addObserver({messages.target, messages.quests, messages.dailyQuests, messages.activeness}, this,
                        &MissionView::showBadges);
    notify_.addObserver(
        {messages.claimTarget, messages.claimQuest, messages.claimDailyQuest, messages.openDayChest}, this,
        &MissionView::heedRefusal);
    return true;
}

void MissionView::showBadges() {
    constexpr float kReads = 1; // seconds, what a tab has brought
    int all = 0;
    for (int i = 0; i < int(shown_.size()); ++i) {
        const int rewards = kTabs[shown_[size_t(i)]].countRewards();
        getTabs()->setBadge(i, rewards > 0);
        all += rewards;
        // Nothing is being collected while collecting_ is -1, which no index equals. The wait
        // leaves the emptied tab in sight before the next one is selected.
        if (!rewards && i == collecting_) scheduleOnce({this, &MissionView::collectNext}, kReads);
    }
    all_->setVisible(all > 1);
}

void MissionView::collectAll() {
    for (int i = 0; i < int(shown_.size()); ++i) {
        if (getTabs()->isTabSelect(i)) collecting_ = i;
    }
    collectNext();
}

void MissionView::collectNext() {
    // Taken out at once, so the run ends by itself unless a tab with rewards is found below. The
    // search begins with the same tab and goes round: from 2 of four tabs it tries 2, 3, 0, 1.
    const int last = std::exchange(collecting_, -1);
    if (last < 0 || !getTabs()->isTabSelect(last)) return; // he has turned to another one
    for (int i = 0; i < int(shown_.size()); ++i) {
        const int tab = (last + i) % int(shown_.size());
        if (!kTabs[shown_[size_t(tab)]].countRewards()) continue;
        collecting_ = tab;
        if (tab != last) getTabs()->setSelect(tab);
        return views_[size_t(tab)]->collectAll();
    }
}

// A collectNext() that is already scheduled then finds -1 and does nothing.
void MissionView::heedRefusal(SFActionEvent* event) {
    if (event->getStatus() != 0) collecting_ = -1; // or the next reward claimed by hand would go on with all
}

void MissionView::select(Tab tab) {
    // The search needs shown_ in ascending order, as init() fills it. A tab that isn't there gives
    // way to the next: with only MainTargets and Active shown, MainQuests leads to index 1,
    // Active.
    getTabs()->setSelect(int(std::ranges::lower_bound(shown_, tab) - shown_.begin()));
}

void MissionView::open(Tab tab) {
    if (!open_ || !open_->isShown()) ActiveOption::openOver("MissionView");
    // Asked again, because init() sets open_ and so a window made just now is known only here.
    if (open_) open_->select(tab);
}

void MissionView::leave() {
    if (open_) open_->closeCCWinForm();
}

void MissionView::leaveFor(int openType, int openId) {
    // The window closes before the event starts; being static, this needs nothing of it
    // afterwards.
    leave();
    ComonTag::shared()->doEventById(openType, openId);
}
