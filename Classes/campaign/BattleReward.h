// The chest after the battle that finished a map of the campaign. A tap opens it, what it holds flies out one
// by one and stays to be looked at, and the next tap closes it.
#pragma once

#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/FlyWordView.h"

class BattleReward : public CCWinForm {
public:
    static BattleReward* BattleRewardNode(int gold, int silver, int prestige, int merit, int food, int orders,
                                          int equipId) {
        return engine::make<BattleReward>(gold, silver, prestige, merit, food, orders, equipId);
    }
    bool init(int gold, int silver, int prestige, int merit, int food, int orders, int equipId);

    void ccTouchEnded(engine::Touch* touch) override;
    void closeCCWinForm() override; // opens it first

private:
    enum State { Closed, Opening, Open };

    void showRewards();
    void opened() { state_ = Open; }

    State state_ = Closed;
    std::vector<Reward> rewards_;
    std::string condition_; // of what none of his heroes can wear yet
    engine::Ref<engine::ColourLayer> shade_;
    engine::Ref<engine::Node> chest_;
    engine::Ref<engine::Label> invitation_;
};
