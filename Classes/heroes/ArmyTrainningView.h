// Hero training: a hero trains for some hours in one of the player's places, better in a better mode. While
// he does, drills bring him experience at once. Who has come far enough can be reborn.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/ArmyHeroInfo.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/HeroScreen.h"
#include "Classes/ui/Routine.h"
#include "Classes/ui/SFRadioButton.h"
#include "rules/Messages.h"

#include <optional>

class ArmyTrainningModeChoice;
class ModelHero;
class SFActionEvent;
class SFCheckBox;

class ArmyTrainningView : public engine::Layer, public HeroScreen {
public:
    static ArmyTrainningView* create() { return engine::make<ArmyTrainningView>(); }
    bool init() override;
    void onEnter() override;
    void beginWith(int hero, int) override { heroes_->beginWith(hero); }

private:
    void selectHero();
    void updateModel(SFActionEvent* event); // a reply, or news of the heroes
    void cmd_handder(SFActionEvent* event); // the tutorial presses the buttons
    void passDrillOn();
    void updateTrainning();
    void celebrate(const ModelHero& hero); // if he has just risen a level
    void showGaps();                       // in the ranks of his army
    void callMen();
    void praisePupils(); // who have risen by several
    void updateOtherInfo(ArmyHeroInfo* panel);
    void openInheritance();
    void updateTrainningStart(const ModelHero& hero);
    SFRadioButtonGroup::Buttons offerDurations(const ModelHero& hero);
    void updateTrainningFinish(const ModelHero& hero);
    engine::Node* tellGain();
    void visitAcademy();
    void addDrill(bool isOfUse);

    bool tellWhatOpensMore(SFActionEvent* event); // to a hero who has learned all for now
    void setTimeType(int duration);
    void requestStart();
    void modeChoice();
    void requestChangeMode(ArmyTrainningModeChoice* choice);
    void configFinish();
    void requestFinish(int hero);
    void configBuyPosition();
    void requestBuyPosition(int price);
    void configReborn();
    void configReborn2(int hero);
    void requestReborn(int hero);

    void drill();       // asks first whoever would gain much more by another order
    void offerDrills(); // as many as he can have at once
    void drillOften(int times);
    void requestTuFei() { leap(heroes_->getHero(), false); }
    void requestTuFeiByGold();
    void leap(int hero, bool byGold);
    void openComfirm(SFCheckBox* box);
    void clearAlways();
    void clearCD();
    void requestClearCD();
    void forgetLeap();

    engine::Ref<HeroColumn> heroes_;
    engine::Ref<ArmyHeroInfo> info_;
    engine::Ref<engine::Node> training_;
    int duration_ = 0;
    engine::Ref<engine::Node> glow_; // behind his picture
    engine::Ref<engine::Node> gaps_;
    struct Growth {
        int hero = 0, level = 0, men = 0;
    };
    Growth shown_;
    bool clearsAlways_ = false; // the cooldown, before each drill
    Answer clearing_{messages.endCooldown};
    struct Leap {
        int hero;
        bool byGold;
    };
    std::optional<Leap> waitingLeap_; // until the cooldown is cleared
    bool knowsBetter_ = false;        // he has been told of the academy
    engine::Ref<Routine> routine_;
    ViewNotify notify_;
};
