// An army of the campaign and what can be done about it: who leads it, what a victory brings, and the ways to
// attack it, alone or in a team, to one's own formation and to the records of those who have beaten it.
#pragma once

#include "Classes/ui/DialogueBaseView.h"

class WarpathArmyView : public DialogueBaseView {
public:
    static WarpathArmyView* create() { return engine::make<WarpathArmyView>(); }

    void setInfo(int map, int army); // nothing is shown for an army that the map doesn't have
    void showChanllageConfirmView(); // march out with gaps in the troops, or recruit first?

private:
    int map_ = 0, army_ = 0;
};
