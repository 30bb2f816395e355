// How a battle has ended: drops from above, lights its stars, and lets the player go back or watch it again.
#pragma once

#include "Classes/battle/FightAdvice.h"
#include "engine/scene/layer.h"
#include "rules/battle/FightControl.h"

class FightResult : public engine::Layer {
public:
    using Heroes = std::array<std::vector<int>, 2>; // of both armies, by id
    // The advice is nothing unless the player has lost.
    static FightResult* create(const FightControl& fight, const Heroes& heroes, const FightAdvice* advice,
                               const engine::Callback& back, const engine::Callback& replay) {
        return engine::make<FightResult>(fight, heroes, advice, back, replay);
    }
    bool init(const FightControl& fight, const Heroes& heroes, const FightAdvice* advice,
              const engine::Callback& back, const engine::Callback& replay);

private:
    void showHeroes(const Heroes& heroes);
    void showLosses(const FightDuel& report);
    void showReward(const FightDuel& report);
    void showNews(const FightDuel& report);
    void start();
    void lightStar();
    void spark();

    engine::Ref<engine::Node> board_;
    int stars_ = 0, lit_ = 0;
};

// What he reads who has lost: the advice, or what helps most lords of his level.
std::string fightTips(const FightDuel& report, const FightAdvice& advice);
