// What has to be done elsewhere first, and the way there. It lies over the asker's window and goes with it.
//
//     offerBuilding(this, "UpgradeStrengthenView_Shops", "ArmouryView");
#pragma once

#include "Classes/ui/Layout.h"

void offerWay(engine::Node* asker, const ui::Text& why, const engine::Callback& go);
// That must be higher first. Its panel opens over the asker, who sees it rise.
void offerBuilding(engine::Node* asker, const ui::Text& why, const char* panel);
