// A battle of the kingdom war while it gathers: both sides' armies, their duels, and what a player can do
// about it. Who fights in it encourages his men, all others cheer. The battles themselves are played over
// this screen. It stays until the player leaves, or the evening is over.
#pragma once

#include "Classes/kingdomwar/KindomFightCheer.h"
#include "Classes/kingdomwar/KindomFightSides.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/BoostBox.h"
#include "Classes/ui/CCWinForm.h"
#include "rules/Messages.h"

class KindomFightView : public CCWinForm {
public:
    static KindomFightView* create() { return engine::make<KindomFightView>(); }
    bool init() override;
    void onExit() override;
    bool keyBackClicked() override;

private:
    void time15SecondsUpdate();
    void requestTeams();
    void showTeams();
    void updateBoostAndCheerVisible();

    void boostForGold();
    void boostForMerit();
    void receiveBoost(SFActionEvent* event);

    void openFormation();
    void quit();
    void leave();
    void receiveLeave(SFActionEvent* event);
    void receiveBattle(SFActionEvent* event);

    engine::Ref<engine::Node> field_, deeds_, tip_, formation_;
    engine::Ref<KindomFightSides> sides_;
    engine::Ref<BoostBox> boosts_; // or
    engine::Ref<KindomFightCheer> cheer_;
    Answer boosted_{messages.boostWar}, left_{messages.leaveWar};
    ViewNotify notify_;
};
