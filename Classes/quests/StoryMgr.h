// The talks of the campaign. An army that has one speaks before its battle, once, and when it is beaten has
// the last word on the map.
#pragma once

#include "Classes/quests/StoryView.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/ViewNotify.h"

#include <map>

class FightDuel;
class SFActionEvent;

class StoryMgr : public engine::Object, public Singleton<StoryMgr> {
public:
    StoryMgr();

    void defeated(int army, const std::string& scene);
    void sceneFightView(const FightDuel& battle);
    void sceneWarpath();
    bool leadsToLesson() const; // what has the last word there

private:
    using Story = std::vector<StoryLine>;
    void receiveChallenge(SFActionEvent* event);
    void skip();
    Story getStory(int army) const; // empty when it has nothing to say
    void showConversation(const Story& story, const std::function<void()>& next = {});

    std::map<std::string, Story> stories_;
    int challenged_ = 0, accepted_ = 0; // armies: the server has not answered yet, or their battle comes
    std::vector<int> beaten_;           // since the player was on the map
    engine::Weak<StoryView> view_;
    ViewNotify notify_;
};
