// The chest after the battle that finished a map of the campaign. The player opens it himself.
#pragma once

#include "Classes/ui/Treasure.h"

class BattleReward : public Treasure {
public:
    static BattleReward* BattleRewardNode(int gold, int silver, int prestige, int merit, int food, int orders,
                                          int equipId) {
        return engine::make<BattleReward>(gold, silver, prestige, merit, food, orders, equipId);
    }
    bool init(int gold, int silver, int prestige, int merit, int food, int orders, int equipId);
    static std::vector<Reward> contentsOf(int gold, int silver, int prestige, int merit, int food, int orders,
                                          int equipId);

private:
    void leave() override;
};
