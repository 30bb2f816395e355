// The layer above every screen: sparks where the player taps, and the back key, which closes the uppermost
// window and on the main screens asks whether to leave the game.
#pragma once

#include "Classes/ui/SFForm.h"

class ClickEffect : public engine::Layer {
public:
    static ClickEffect* create() { return engine::make<ClickEffect>(); }
    bool init() override;

    void registerWithTouchDispatcher() override; // before all screens, and takes nothing away from them
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch* touch) override;
    void keyBackClicked() override;
};

// "Leave the game?"
class ExitView : public SFForm {
public:
    static ExitView* create() { return engine::make<ExitView>(); }
    bool init() override;

private:
    void ExitBtnOnClick();
};
