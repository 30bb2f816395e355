// What a player owns of gear: pieces in the store house, pieces that wait for a place in it, and what his
// heroes wear.
#pragma once

#include "practice/player.h"
#include "rules/ModelEquipmentDefine.h"

namespace practice {

// For the rules that pieces share.
ModelEquipmentDefine::Piece pieceOf(const Json::Value& row, int level);

std::vector<Item<>> itemsOf(const Player& player);
std::optional<Item<>> findItem(const Player& player, int id);
const Json::Value& rowOf(const Player& player, const Item<>& item);
int findWearer(const Player& player, int item); // the hero who has it in one of his slots, 0 for none
int freePlaces(const Player& player);           // in the store house
int waiting(const Player& player);              // pieces that found none

// A new piece. Without a free place it waits for a day, and is sold then. Its id; -1 when it is sold at once,
// since too many wait already. Everybody hears of the finest ones.
enum class ItemFrom { Campaign, Merchant, DailyTask }; // as clients number it
int addItem(Player& player, int row, ItemFrom from = ItemFrom::Campaign);
void removeItem(Player& player, int id);

// The table of what washing finds in it, and for how much; null for a piece that cannot be washed.
const Json::Value& refining(const Player& player, const Item<>& item);

// An attribute [attribute, value] that washing finds, other than those that are taken.
std::pair<int, int> rollAttribute(Player& player, const Item<>& item, const std::vector<int>& taken);

void passGear(Player& player);   // sells what has waited too long, and writes to him of all that isn't plain
void settleGear(Player& player); // who wears what, and who needs a rest

} // namespace practice
