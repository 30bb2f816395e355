// The curtain between the game and a battle: two blades meet on black, and part again over the battlefield.
// It hangs over the current screen, only one at a time, and lets no touch through.
//
//     FightCurtain::close({this, &FightMgr::showBattle});
//     ...
//     FightCurtain::get()->open({this, &FightView::enterTroops}, {this, &FightView::play});
#pragma once

#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

class FightCurtain : public engine::ColourLayer {
public:
    static FightCurtain* get(); // the one that hangs there, or nothing
    static void close(const engine::Callback& closed);
    void open(const engine::Callback& parting, const engine::Callback& opened);

    static FightCurtain* create() { return engine::make<FightCurtain>(); }
    bool init() override;
    bool keyBackClicked() override { return true; } // there is no way back

private:
    void meet();
    void part();
    void end();

    engine::Ref<engine::Sprite> blades_;
    engine::Callback closed_, parting_, opened_;
};
