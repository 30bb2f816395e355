// How a battle has ended: drops from above, lights its stars, and lets the player go back or watch it again.
#pragma once

#include "Classes/advice/FightAdvice.h"
#include "engine/scene/label.h"
#include "engine/scene/layer.h"
#include "engine/scene/menu.h"
#include "rules/battle/FightControl.h"

#include <memory>

class FightResult : public engine::Layer {
public:
    // The advice is nothing unless the player has lost. It may still be sought: then it is shown as soon as
    // it is found. "isNews": he sees this battle for the first time.
    static FightResult* create(const FightControl& fight, std::shared_ptr<const FightAdvice> advice,
                               bool isNews, const engine::Callback& back, const engine::Callback& replay) {
        return engine::make<FightResult>(fight, advice, isNews, back, replay);
    }
    bool init(const FightControl& fight, std::shared_ptr<const FightAdvice> advice, bool isNews,
              const engine::Callback& back, const engine::Callback& replay);

    // Ways that lead on from here.
    void offerNext(const std::string& what, const engine::Callback& go);
    void offerTavern(const engine::Callback& visit); // gets the button of a new recruit: its tag is his id
    void offerHelp(const engine::Callback& follow);  // as soon as there is advice

private:
    struct Prize {
        engine::Node* picture;
        std::string words, aside = {}; // the latter below them, small
    };
    void addBoard(const FightControl& fight, const engine::Callback& back, const engine::Callback& replay);
    void leadOn(const std::string& caption, const char* name, const engine::Callback& go);
    void showHelp();
    void showWords(const std::string& words); // in place of a prize
    void awaitAdvice();
    void showBest(const FightTroop& best);
    void showFaceOf(const FightTroop& best);
    void showWhoStoodWhere(const FightArmy& end, bool missesStars);
    void showBelowButtons(const std::string& words, float y);
    void showLosses(const FightDuel& report);
    void showReward(const FightDuel& report);
    void showField(const FightDuel& report); // that is his now
    std::vector<Prize> makeRecruits(const FightDuel& report);
    void showPrizes(const char* title, const std::vector<Prize>& prizes, float left, float step);
    void showNews(const FightDuel& report);
    void start();
    void lightStar();
    void sparkStar();
    void sparkPrize(int prize);
    void spark(engine::Point place);

    const FightControl* fight_ = nullptr; // lives as long as the battle's screen
    std::shared_ptr<const FightAdvice> advice_;
    engine::Ref<engine::Node> board_, headline_, rays_;
    engine::Weak<engine::Label> words_;
    std::vector<engine::Ref<engine::Node>> prizes_;
    std::vector<engine::Ref<engine::MenuItem>> recruits_; // among them
    const engine::Node* found_ = nullptr;                 // among them: the piece that was dropped
    engine::Callback follow_;
    int stars_ = 0, lit_ = 0;
    bool hasFailed_ = false; // to win where he has attacked
    bool isDefeat_ = false;  // his own, also at home: nothing shines then
    float newsEnd_ = 0;      // above its last lines
};

void praisePrize(int item); // on a ribbon: what he has found, and who can wear it

// What a player who has lost reads here: what went wrong, or what helps most lords of his level. What would
// have helped him he is told when he asks for it, or has left the battle.
std::string fightTips(const FightDuel& report, const FightAdvice& advice);
