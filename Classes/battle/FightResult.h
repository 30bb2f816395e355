// How a battle has ended: drops from above, lights its stars, and lets the player go back or watch it again.
#pragma once

#include "battle/FightControl.h"
#include "engine/scene/layer.h"

class FightResult : public engine::Node {
public:
    using Heroes = std::array<std::vector<int>, 2>; // of both armies, by id
    static FightResult* create(const FightControl& fight, const Heroes& heroes, const engine::Callback& back,
                               const engine::Callback& replay) {
        return engine::make<FightResult>(fight, heroes, back, replay);
    }
    bool init(const FightControl& fight, const Heroes& heroes, const engine::Callback& back,
              const engine::Callback& replay);

private:
    void showHeroes(const Heroes& heroes);
    void showLosses(const FightDuel& report);
    void showReward(const FightDuel& report);
    void start();
    void lightStar();
    void spark();

    engine::Ref<engine::Node> board_;
    int stars_ = 0, lit_ = 0;
};

std::string fightTips(int battleType); // the advice under it, by the player's level
