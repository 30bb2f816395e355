// A map that fills the whole screen. The way back leads to the castle, but not for whoever has just closed
// something over the map and presses the key once more in his hurry.
#pragma once

#include "Classes/ui/CCWinForm.h"

class MapScreen : public CCWinForm {
public:
    bool init() override;
    void closeCCWinForm() override;

    bool keyBackClicked() override;
    void update(float dt) override;

private:
    float seen_ = 0; // seconds, since nothing lies over it
};
