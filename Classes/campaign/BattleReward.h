// The chest after the battle that finished a map of the campaign. A tap opens it, and what it holds flies
// out.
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
    void closeCCWinForm() override; // opens it

private:
    std::vector<Reward> rewards_;
    bool isTouched_ = false;
};
