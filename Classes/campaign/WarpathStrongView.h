// Advice after a lost battle: what would help most at this point of the game, and the ways there.
#pragma once

#include "Classes/ui/DialogueBaseView.h"

class WarpathStrongView : public DialogueBaseView {
public:
    static WarpathStrongView* initWarpathStrongView() { return engine::make<WarpathStrongView>(); }
    bool init() override;

    // How the player leaves for the city, where some of the ways begin.
    void setBackMainCityCallBack(const engine::Callback& leave) { leave_ = leave; }

private:
    void train();
    void openFormation();
    void enhance();
    void help();

    engine::Callback leave_;
};
