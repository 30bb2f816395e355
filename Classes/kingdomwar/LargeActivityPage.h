// The window of the war events.
#pragma once

#include "Classes/ui/TabWindow.h"

class LargeActivityPage : public TabWindow {
public:
    static LargeActivityPage* create() { return engine::make<LargeActivityPage>(); }
    bool init() override;
};
