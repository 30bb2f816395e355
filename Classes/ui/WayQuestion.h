// What has to be done elsewhere first, and the way there. It lies over the asker's window and goes with it.
//
//     offerBuilding(this, "UpgradeStrengthenView_Shops", "ArmouryView");
//     offerHall(this, "CityPanelView_LevelTip");
#pragma once

#include "Classes/ui/Layout.h"

void offerWay(engine::Node* asker, const ui::Text& why, const engine::Callback& go);
// That must be higher first. Its panel opens over the asker, who sees it rise.
void offerBuilding(engine::Node* asker, const ui::Text& why, const char* panel);
// The main hall must. Where it waits for the campaign itself, he hears that instead, and is led there.
void offerHall(engine::Node* asker, const ui::Text& why);

// What comes first when the main hall can rise no further.
class BuildUpgradeTopTip {
public:
    static std::string tipByLevel(int level); // of the player; nothing for most levels
    static bool isDue();                      // the hall waits now
};
