// Whether the player may levy the besieged city that ModelSeigeCity shows.
#pragma once

#include <string>

std::string findLackOfLevy(); // why he can't, in words; "" when he can
