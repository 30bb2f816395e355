// Whether the player may levy a city that legions besiege.
#pragma once

#include <string>

class ModelSeigeCity;

std::string findLackOfLevy(const ModelSeigeCity& city); // why he can't, in words; "" when he can
