// What has to be done elsewhere first, and the way there. It lies over the asker's window and goes with it.
//
//     offerArmoury(this);
//     offerHall(this, "CityPanelView_LevelTip");
#pragma once

#include "Classes/ui/Layout.h"

void offerWay(engine::Node* asker, const ui::Text& why, const engine::Callback& go);
// That must be higher first: its panel opens over the asker, who sees it rise. Where the building waits
// itself, for the main hall or that one for the campaign, he hears that instead, and is led there.
void offerArmoury(engine::Node* asker);
void offerHall(engine::Node* asker, const ui::Text& why);

// What comes first when the main hall can rise no further.
class BuildUpgradeTopTip {
public:
    static std::string tipByLevel(int level); // of the player; nothing for most levels
    static bool isDue();                      // the hall waits now
};
