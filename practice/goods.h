// What a player owns of the market's goods (the items of 5001 and on), and gifts of all kinds: of bags,
// chests, cards and codes.
//
//     give(player, parseJson(R"({"gl": 50, "sl": 3000, "items": [{"id": 5001, "num": 2}]})"));
#pragma once

#include "practice/player.h"

namespace practice {

int countGoods(const Player& player, int item);
void addGoods(Player& player, int item, int number); // below 0: they are used up

// Members of his record ("gl", "sl", "fd", "sn", "ww", "jg", "jl") and "items": goods and gear. All else in
// it is left alone, so a row of a table can be given as it is.
void give(Player& player, const Json::Value& gift);

} // namespace practice
