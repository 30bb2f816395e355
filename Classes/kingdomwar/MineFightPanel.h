// What a lord has in hand in the battle of the mines: how bold his men are and what makes them bolder, how
// many there are, how often they have held out, and how long he has to wait. It slides aside to show the map.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/CountDownNode.h"
#include "rules/Messages.h"

class SFActionEvent;

class MineFightPanel : public engine::Node {
public:
    static constexpr Size kSize{340, 266};

    static MineFightPanel* create() { return engine::make<MineFightPanel>(); }
    bool init() override;

    // Times are the server's, in seconds.
    void initBoost(const Json::Value& boosts);
    void updateDefineContinuous(int count); // defences
    void updateBoostCD(int64_t end);
    void setCanBoost(bool can);
    void updateMoveCD(int64_t end);
    void updateMineCD(int64_t end);

private:
    void initBoosts();
    void initRows();
    void updateSoldiers();
    void toggle();
    void toggleEnd() { slide_->setEnabled(true); }
    void recruit();

    void boost(bool byGold);
    bool canInspire() const; // else he reads why
    void receiver_mineFight_inspire_resp(SFActionEvent* event);
    void updateBoost(int kind);
    void showBoost(int kind);

    void boostTimeUp();
    void mineTimeUp();
    void moveTimeUp();

    bool isShown_ = true, canBoost_ = true;
    int boosts_[3] = {}; // attack, defence, endurance
    int defences_ = 0;
    engine::Label *effects_[3] = {}, *soldiers_ = nullptr, *defenceCount_ = nullptr;
    CountDownNode *boostClock_ = nullptr, *mineClock_ = nullptr, *moveClock_ = nullptr;
    SFMenuItemImage* slide_ = nullptr;
    Answer boost_{messages.boostMiners};
    ViewNotify notify_;
};
