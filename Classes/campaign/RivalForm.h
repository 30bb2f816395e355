// Before a duel in the arena, or for a prince's seat: who stands there with his troops, how often the player
// would win, and the way to arrange his heroes against them. Nothing is risked until he challenges.
#pragma once

#include "Classes/models/ModelArena.h"
#include "Classes/ui/BattlePage.h"
#include "Classes/ui/SFForm.h"

class RivalForm : public SFForm {
public:
    // Once he challenges, the form is gone and the sender.
    static RivalForm* create(const ModelEnemy& rival, const engine::Callback& challenge) {
        return engine::make<RivalForm>(rival, challenge);
    }
    bool init(const ModelEnemy& rival, const engine::Callback& challenge);

    void rest(int seconds); // his heroes need it before the duel; he may look and plan meanwhile

    void challenge(); // as its button does, once they have rested

    int getId() const { return id_; }
    int getRank() const { return rank_; } // as he saw it

private:
    void openFormation() { ahead_->openFormation(this); }
    void showGain(); // what a victory brings, and his place
    void tellWhomHeSends();
    void endRest();

    int id_ = 0, rank_ = 0;
    int64_t menAtHome_ = 0; // when he sends fewer
    engine::Callback challenge_;
    engine::Ref<BattlePage> ground_;
    engine::Ref<BattleAhead> ahead_;
    engine::Ref<engine::MenuItem> duel_;
    engine::Ref<engine::Node> rest_; // one of them stands there
    engine::Ref<engine::Label> men_, spares_;
};
