// Where the two sides of a siege gather: who is there, how it would go, and how long it still takes.
// Meanwhile the player arranges his heroes, encourages them, and lets others march before him. When the
// server has decided the battle the room makes way for it.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/BattleAhead.h"
#include "Classes/ui/BoostBox.h"
#include "Classes/ui/CountDownNode.h"
#include "rules/Messages.h"

class SFActionEvent;

class SeigeTeamView : public engine::Layer {
public:
    static void open(int city); // over the present screen
    static SeigeTeamView* seigeTeamWithId(int city) { return engine::make<SeigeTeamView>(city); }
    bool init(int city);
    void onExit() override;
    bool keyBackClicked() override;

private:
    void initTeamInfo();
    void initOrders();
    void time15SecondsUpdateSeigeTeamInfo();
    void timeEndCallBack();

    void updateBoostInfo();
    void updateTeamInfo();
    void showForecast();
    void showPlace();
    void boost(bool byGold);
    void openFormation();
    void marchLater();
    void quit();

    void receive_seige_boost_resp(SFActionEvent* event);
    void receive_level(SFActionEvent* event);
    void makeWay(SFActionEvent* event);

    int id_ = 0, boosts_ = 0;
    engine::Ref<engine::Node> field_, sides_, orders_;
    engine::Ref<BoostBox> boostBox_;
    engine::Ref<BattleAhead> ahead_; // his own first duel
    engine::Ref<engine::Label> names_[2], numbers_[2], men_[2], forecast_, place_;
    engine::Ref<engine::Node> later_;
    engine::Weak<engine::Node> question_; // whether he leaves his place
    Answer marchesLater_{messages.joinSiege, {this, &SeigeTeamView::time15SecondsUpdateSeigeTeamInfo}};
    ViewNotify notify_;
};

// Shines beside an army that has been encouraged, and goes.
class BoostAnimView : public engine::Node {
public:
    static BoostAnimView* create() { return engine::make<BoostAnimView>(); }
    bool init() override;
};
