// The layer above every screen: sparks where the player taps.
#pragma once

#include "Classes/ui/SFForm.h"

class ClickEffect : public engine::Layer {
public:
    static ClickEffect* create() { return engine::make<ClickEffect>(); }
    bool init() override;

    void registerWithTouchDispatcher() override; // before all screens, and takes nothing away from them
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch* touch) override;
};

// "Leave the game?" The back key asks it where it finds nothing to close.
class ExitView : public SFForm {
public:
    static void ask();
    static ExitView* create() { return engine::make<ExitView>(); }
    bool init() override;

private:
    void ExitBtnOnClick();
};
