// What a player has who begins, or who comes with a past.
#pragma once

#include "practice/world.h"

namespace practice {

void openGrounds(Player&);                        // the buildings that come with his main hall's level
void drillFormations(Player&);                    // what his men know of formations at that level
void skipTutorial(Player&);                       // for whoever knows the game, and for tests
void awaitStories(Player&);                       // a grown lord hasn't heard those whom he has yet to meet
void skipQuests(Player&);                         // whose time is over: he has had their rewards
void promiseGifts(Player&, int silver, int days); // from his kingdom, on each of his next days here

} // namespace practice
