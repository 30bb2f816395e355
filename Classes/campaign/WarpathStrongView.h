// Advice after a lost battle, and the ways to what would help most. They open over the map, where the player
// stands again when he closes them.
#pragma once

#include "Classes/ui/DialogueBaseView.h"

class WarpathStrongView : public DialogueBaseView {
public:
    // With the advice that the battle's result has given, by its key; without one his progress tells.
    static WarpathStrongView* initWarpathStrongView(const std::string& advice = "") {
        return engine::make<WarpathStrongView>(advice);
    }
    bool init(const std::string& advice);

private:
    void go(engine::Node* button);
};
