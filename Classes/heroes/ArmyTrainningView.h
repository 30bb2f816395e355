// Hero training: a hero trains for some hours in one of the player's places, better in a better mode. While
// he does, drills bring him experience at once. Who has come far enough can be reborn.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/ArmyHeroInfo.h"
#include "Classes/ui/HeroColumn.h"

#include <optional>

class ArmyTrainningModeChoice;
class ModelHero;
class SFActionEvent;
class SFCheckBox;
class SFRadioButton;

class ArmyTrainningView : public engine::Layer {
public:
    static ArmyTrainningView* create() { return engine::make<ArmyTrainningView>(); }
    bool init() override;
    void onEnter() override;

private:
    void selectHero();
    void updateModel(SFActionEvent* event); // a reply, or news of the heroes
    void cmd_handder(SFActionEvent* event); // the tutorial presses the buttons
    void updateTrainning();
    void updateOtherInfo(ArmyHeroInfo* panel);
    void updateTrainningStart(const ModelHero& hero);
    void updateTrainningFinish(const ModelHero& hero);
    void addDrill();

    void setTimeType(SFRadioButton* button);
    void requestStart();
    void modeChoice();
    void requestChangeMode(ArmyTrainningModeChoice* choice);
    void configFinish();
    void requestFinish();
    void configBuyPosition();
    void requestBuyPosition();
    void configReborn();
    void configReborn2();
    void requestReborn();

    void requestTuFei() { leap(false); }
    void requestTuFeiByGold();
    void comfirmRequestTuFeiByGold() { leap(true); }
    void leap(bool byGold);
    void openComfirm(SFCheckBox* box);
    void clearAlways();
    void clearCD();
    void requestClearCD();

    void ask(const ui::Text& question, void (ArmyTrainningView::*confirmed)());

    engine::Ref<HeroColumn> heroes_;
    engine::Ref<ArmyHeroInfo> info_;
    engine::Ref<engine::Node> training_;
    int duration_ = 0;
    bool clearsAlways_ = false;       // the cooldown, before each drill
    std::optional<bool> waitingLeap_; // until the cooldown is cleared: whether gold pays for it
    ViewNotify notify_;
};
