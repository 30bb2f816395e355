// What the rest of the day has in store for the player: the wars, prizes and good hours in which he can take
// part, with his own place in them. The castle tells him once, when he comes.
#pragma once

#include <string>

void askAboutEvening();    // the server, for what only screens ask for that open later
bool isEveningKnown();     // it has answered
std::string tellEvening(); // in one line; "" when there is nothing for him
std::string tellSiege();   // only what his legion storms or defends
