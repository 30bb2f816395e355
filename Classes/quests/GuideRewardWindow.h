// Tells that a gift of the tutorial waits in the castle, when its box could not be opened.
#pragma once

#include "Classes/ui/CCWinForm.h"

class GuideRewardWindow : public CCWinForm {
public:
    static void show();

    bool init() override;
};
