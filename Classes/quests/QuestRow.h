// The list of things to do, as the tabs of targets and of main quests show it: what is to be done, what it
// brings, and a button that leads there or collects the reward.
//
//     list_ = QuestList::create({this, &MainTagList::press}, messages.claimQuest);
//     list_->show({{.id = 7, .title = "One Banner", .words = "Join a legion.",
//                   .rewards = {{Reward::Silver, 8140}}}});
#pragma once

#include "Classes/ui/Reward.h"
#include "Classes/ui/SFGrideTableView.h"
#include "rules/MessageNumber.h"

#include <set>

class ModelMainQuestRawData;

struct Quest {
    enum State { ToDo, Reached, Done };

    int id = 0;
    State state = ToDo;
    std::string title, words;
    std::vector<Reward> rewards;
    std::string sign = {}; // a picture of what is to be done, on the chest
    bool operator==(const Quest& other) const {
        return id == other.id && state == other.state && title == other.title && words == other.words &&
               inWords(rewards) == inWords(other.rewards);
    }
};

std::vector<Reward> rewardsOf(const ModelMainQuestRawData& quest);
void gather(std::vector<Reward>& all, const std::vector<Reward>& more); // one amount for each kind

// A tab of the window, in which rewards can wait.
class RewardTab : public engine::Layer {
public:
    virtual void collectAll() = 0; // while it is shown
};

void addSign(engine::Node* chest, const std::string& picture); // in its corner

class QuestRow : public engine::Node {
public:
    // The button's tag is the quest.
    static QuestRow* create(engine::Size size, int index, const Quest& quest,
                            const engine::Callback& pressed) {
        return engine::make<QuestRow>(size, index, quest, pressed);
    }
    bool init(engine::Size size, int index, const Quest& quest, const engine::Callback& pressed);
};

class QuestList : public SFGrideTableView {
public:
    static constexpr ui::Place kPlace{.at = {40, 564}, .anchor = UpLeft}; // in a tab of the window

    // A finger that stays collects one reward after the other, each with that answer.
    static QuestList* create(const engine::Callback& pressed, ReplyId collected) {
        return engine::make<QuestList>(pressed, collected);
    }
    bool init(const engine::Callback& pressed, ReplyId collected);

    void show(std::vector<Quest> quests); // rows that stay the same are left alone: a finger may be on one
    const Quest* find(const engine::Node* button) const; // what it is about
    engine::Node* getButton(int quest) const;            // nothing when that is done

    // One tap collects all rewards that wait: whoever shows the list asks for the next one until there is
    // none.
    void beginHarvest() { isHarvesting_ = true; }
    void endHarvest();
    const Quest* getHarvest();                     // nothing unless one has begun
    void gain(const std::vector<Reward>& rewards); // shown together with all that the harvest brings

    void onExit() override;

private:
    std::vector<Quest> keepPlaces(std::vector<Quest> quests);
    void showGainsSoon();
    void showGains();

    engine::Callback pressed_;
    ReplyId collected_{};
    std::vector<Quest> quests_;
    std::set<int> paid_; // quests, since he came here
    bool isHarvesting_ = false;
    std::vector<Reward> gains_;
};
