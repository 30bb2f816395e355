// How a battle has ended: drops from above, lights its stars, and lets the player go back or watch it again.
#pragma once

#include "Classes/battle/FightAdvice.h"
#include "engine/scene/label.h"
#include "engine/scene/layer.h"
#include "rules/battle/FightControl.h"

class FightResult : public engine::Layer {
public:
    // The advice is nothing unless the player has lost. It may still be sought: then it is shown as soon as
    // it is found.
    static FightResult* create(const FightControl& fight, const FightAdvice* advice,
                               const engine::Callback& back, const engine::Callback& replay) {
        return engine::make<FightResult>(fight, advice, back, replay);
    }
    bool init(const FightControl& fight, const FightAdvice* advice, const engine::Callback& back,
              const engine::Callback& replay);

    void offerNext(int army, const engine::Callback& meet); // the way there

private:
    void showWords(const std::string& words); // in place of a prize
    void awaitAdvice();
    void showHeroes(const FightDuel& before, const FightDuel& end);
    void showWhoStoodWhere(const FightArmy& end);
    void showLosses(const FightDuel& report, const FightDuel& end);
    void showReward(const FightDuel& report);
    void showField(const FightDuel& report); // that is his now
    void showNews(const FightDuel& report);
    void start();
    void lightStar();
    void sparkStar();
    void sparkPrize(int prize);
    void spark(engine::Point place);

    const FightControl* fight_ = nullptr; // both live as long as the battle's screen
    const FightAdvice* advice_ = nullptr;
    engine::Ref<engine::Node> board_, headline_, rays_;
    engine::Weak<engine::Label> words_;
    std::vector<engine::Ref<engine::Node>> prizes_;
    int stars_ = 0, lit_ = 0;
    bool hasFailed_ = false; // to win where he has attacked
    bool hasNews_ = false;   // in its last lines
};

void praisePrize(int item); // on a ribbon: what he has found, and who can wear it

void tellAdvice(const FightAdvice& advice); // whoever shows it when the battle has been left

// What he reads who has lost: the advice, or what helps most lords of his level.
std::string fightTips(const FightDuel& report, const FightAdvice& advice);
