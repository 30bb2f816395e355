// The chest after the battle that finished a map of the campaign. A tap opens it, and what it holds flies out.
#pragma once

#include "engine/scene/layer.h"

class BattleReward : public engine::Layer {
public:
    static BattleReward* BattleRewardNode(int gold, int silver, int prestige, int merit, int food, int orders,
                                          int equipId) {
        return engine::make<BattleReward>(gold, silver, prestige, merit, food, orders, equipId);
    }
    bool init(int gold, int silver, int prestige, int merit, int food, int orders, int equipId);
};
