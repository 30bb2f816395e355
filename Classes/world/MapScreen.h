// A map that fills the whole screen. The way back leads to the castle.
#pragma once

#include "Classes/ui/CCWinForm.h"

class MapScreen : public CCWinForm {
public:
    void closeCCWinForm() override;
};
