// How a battle has ended: drops from above, lights its stars, and lets the player go back or watch it again.
#pragma once

#include "engine/scene/layer.h"
#include "rules/battle/FightControl.h"

class FightResult : public engine::Layer {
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

// What would have helped the player to win; nothing when he has won, or when others have fought.
std::string fightTips(const FightDuel& report);
