// The window of all that a player can be after: the main targets, the main quests, the tasks of the day and
// the chests of activeness, each a tab that is there while it has something for him.
#pragma once

#include "Classes/ui/TabWindow.h"

class RewardTab;
class SFActionEvent;

class MissionView : public TabWindow {
public:
    enum Tab { MainTargets, MainQuests, Daily, Active };

    static MissionView* create() { return engine::make<MissionView>(); }
    bool init() override;

    static void open(Tab tab); // or the next one that is there
    static void leave();
    static void leaveFor(int openType, int openId); // to where a target or quest is done: see ComonTag.h

private:
    void select(Tab tab);
    void showBadges();

    // One tap collects whatever waits, in one tab after the other: he sees each of them.
    void collectAll();
    void collectNext();
    void heedRefusal(SFActionEvent* event);

    std::vector<Tab> shown_;
    std::vector<RewardTab*> views_; // theirs
    engine::Ref<SFMenuItemImage> all_;
    int collecting_ = -1; // the tab whose rewards are being collected
    static inline engine::Weak<MissionView> open_;
};
