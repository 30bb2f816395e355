// Nobody goes to war alone: without a hero in his formation a player is told so, and led there.
//
//     if (isFormationReady(this)) fight_.ask({}, messages.joinWar);
#pragma once

#include "Classes/ui/Layout.h"

// False when it asks. The question lies over the asker and goes with him.
bool isFormationReady(engine::Node* asker, const ui::Text& question = "MineFight_FightNoHero");

// When it is the server who says so.
void askForFormation(engine::Node* asker, const ui::Text& question = "MineFight_FightNoHero");
