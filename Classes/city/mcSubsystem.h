// The city's management over the whole window: taxes, offices, the workshop and the food market, each a tab
// that comes with the player's level.
//
//     mcSubsystem::open(mcSubsystem::Food);
#pragma once

#include "Classes/runtime/Hooks.h"
#include "Classes/ui/SFTableView.h"

class mcSubsystem : public CCWinForm {
public:
    using Tab = hooks::mcSubsystem::Tab;
    using enum hooks::mcSubsystem::Tab;

    bool init(Tab first);
    void closeCCWinForm() override; // back to the castle

    static void open(Tab tab);
    static int getTabPosition(Tab tab); // among those shown at the player's level; else Levy's
    static bool isTabShown(Tab tab);
};
