// What a player gains or loses: so much of some good, or an item.
#pragma once

#include "engine/base/json.h"

#include <string>
#include <vector>

struct Reward {
    enum Kind { Gold, Silver, Food, Soldiers, Prestige, Orders, Merit, Item }; // "rwd_<kind>.png"

    int kind;
    int amount = 0; // below 0: lost; 0: not shown

    // An item is shown with its picture and name.
    int item = 0;
    std::string name = {};

    std::string inWords() const; // "50 Gold"
};

std::string inWords(const std::vector<Reward>& rewards); // "50 Gold, 5000 Silver"

// What is no item has a name in the player's record and in tables, and one for players. By kind.
struct GoodNames {
    const char *key, *text;
};
inline constexpr GoodNames kGoods[] = {
    {"gl", "Common_Gold"},      {"sl", "Common_Silver"},
    {"fd", "mcSubsystem_Food"}, {"sn", "EquipmentDefine_TroopsNumber"},
    {"ww", "Common_ww"},        {"jl", "Common_jl"},
    {"jg", "Common_jg"},
};

// Of a gift as the server tells it: {"gl": 50, "items": [{"id": 5001, "num": 2}]}.
std::vector<Reward> rewardsOf(const Json::Value& gift);
