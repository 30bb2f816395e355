// Gifts for what has happened elsewhere.
#pragma once

#include "practice/world.h"

namespace practice {

void thankForRecharge(Player&);       // once
void celebrate(World&, const Event&); // a first victory brings a gift
// The gifts of the first days, worth as much as newcomers of this server need.
Json::Value loginRewards(World&);
// The lottery: the row of lottery.json that a player wins, and whether his draws are what his client reckons.
const Json::Value& drawLottery(Player&, bool isFree);

} // namespace practice
