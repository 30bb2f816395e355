// The present main target in the castle's upper bar: what is to be done and what it brings. It shines while
// the reward waits, and a tap collects that; else it opens the list of targets. The reward of a main quest is
// collected there in the same way, before anything that is still to be done. While the target can't be done,
// for want of orders, silver or whatever it takes, something else that is worth doing stands there, and a tap
// leads to it. Grown lords see a few such things below it all the time, and whoever stands before a hard
// battle what would help there.
#pragma once

#include "Classes/quests/StepChoice.h"
#include "Classes/quests/WorthwhileList.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/Layout.h"
#include "rules/Messages.h"

class MainTargetIcon : public engine::Node {
public:
    static MainTargetIcon* create() { return engine::make<MainTargetIcon>(); }
    bool init() override;
    void onEnter() override;

private:
    using Others = std::vector<Worthwhile>;
    void show();
    void dim();      // during a lesson
    void stepBack(); // while somebody speaks: he stands there
    Others::const_iterator findInstead(const Others& others, bool mustWait);
    bool mayTellOfIdle();
    void makeRoom();
    void write(const std::string& first, const std::string& second, const char* colour);
    void open();
    void refresh();
    void receiveReward(SFActionEvent* event);
    void collectQuest(int quest);
    void refreshQuests();
    void receiveQuestReward(SFActionEvent* event);

    std::function<void()> instead_; // where a tap leads while something else stands there
    bool tellsOfIdle_ = false, hasNews_ = false;
    engine::Ref<engine::Node> card_;
    engine::Ref<WorthwhileList> others_;
    engine::Ref<StepChoice> choice_; // in their place, while it matters more
    engine::Ref<engine::Label> condition_, reward_;
    engine::Ref<engine::Sprite> shine_;
    Answer claim_{messages.claimTarget, {this, &MainTargetIcon::receiveReward}};
    Answer draw_{messages.claimQuest, {this, &MainTargetIcon::receiveQuestReward}};
    ViewNotify notify_;
};
