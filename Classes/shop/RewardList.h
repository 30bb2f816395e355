// Rewards that are collected one by one: those of the login days and those for recharged gold. A row shows
// what it takes, what it brings, and a button while that can be had.
//
// A list says which rows the player has collected and which he can have, and names its pictures, texts and
// requests. A server may offer a row that he has once more.
// Several rows can be collected without waiting for the answers; none can be while its own is on its way.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/FlyWordView.h"

#include <deque>
#include <set>

// Pictures with their amounts below them, side by side and smaller where there is no room. Equipment tells
// what it is when it is tapped.
engine::Node* rewardPictures(const std::vector<Reward>& rewards, float room);

class RewardList : public engine::Node {
protected:
    enum Offer { None, Later, Now };
    struct Kind {
        Message claim, ask; // for a row's reward, and for what has been collected
        const char *ground, *collectedGround;
        const char *collect, *refusal;
    };

    explicit RewardList(const Kind& kind);
    bool init(const std::string& heading);
    void addRow(int id, engine::Node* head, const std::vector<Reward>& rewards); // then layOut()
    void layOut();
    virtual bool isCollected(int id) const = 0;
    virtual Offer getOffer(int id) const = 0;
    virtual std::string tellWhen(int) const { return ""; } // he gets what is offered later

private:
    struct Row {
        int id;
        engine::Ref<engine::Sprite> ground;
        engine::Ref<SFMenuItemImage> collect;
        std::vector<Reward> rewards;
    };

    void showStates();
    void showNews();
    void getReward(int id);
    void receiveRewardResponse(SFActionEvent* event);
    void forget();

    const Kind kind_;
    engine::Ref<engine::Label> heading_;
    std::vector<Row> rows_;
    Answer answers_;
    std::deque<int> claimed_; // whose answers are on their way; they come in this order
    std::set<int> collected_; // since the server has last told what the player has
    ViewNotify notify_;
};

// The seven login days.
class EveryDayRewardCell : public RewardList {
public:
    static EveryDayRewardCell* getEveryDayRewardCell(const std::string& heading) {
        return engine::make<EveryDayRewardCell>(heading);
    }
    EveryDayRewardCell();
    bool init(const std::string& heading);

private:
    bool isCollected(int day) const override;
    Offer getOffer(int day) const override;
    std::string tellWhen(int day) const override;
};

// For sums of recharged gold. A row's id is its place in the document.
class RechargeRewardCell : public RewardList {
public:
    static RechargeRewardCell* getRechargeRewardCell(const std::string& heading) {
        return engine::make<RechargeRewardCell>(heading);
    }
    RechargeRewardCell();
    bool init(const std::string& heading);

private:
    enum List { Claimed, Offered };
    bool isIn(List list, int place) const;
    bool isCollected(int place) const override { return isIn(Claimed, place); }
    Offer getOffer(int place) const override { return isIn(Offered, place) ? Now : None; }
};
