// The campaign's road, by the rows of its tables.
#pragma once

#include "practice/world.h"

namespace practice {

bool isOnTheWay(Player&, int map, const Json::Value& army); // it lets itself be challenged
void conquer(Player&, int map, const Json::Value& army, int stars);

} // namespace practice
