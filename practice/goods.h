// What a player owns of the market's goods (the items of 5001 and on), what of them works for him, and gifts
// of all kinds: of bags, chests, cards and codes.
//
//     give(player, json::parse(R"({"gl": 50, "sl": 3000, "items": [{"id": 5001, "num": 2}]})"));
//     army["dir"] = effectOf(player, "attack", player.now) / 100.0;
#pragma once

#include "practice/gear.h"

namespace practice {

const Json::Value& rowOf(const Player& player, int item); // of a good or a piece of gear

int countGoods(const Player& player, int item);
void addGoods(Player& player, int item, int number); // below 0: they are used up

// Members of his record ("gl", "sl", "fd", "sn", "ww", "jg", "jl") and "items": goods and gear. All else in
// it is left alone, so a row of a table can be given as it is. Returns what came; a piece of gear that finds
// no place is sold.
Json::Value give(Player& player, const Json::Value& gift, ItemFrom from = ItemFrom::Merchant);
std::string grouped(int64_t number);                                // "3,000", as clients write it
std::string inWords(const Player& player, const Json::Value& gift); // "50 gold, 3,000 silver and Iron Sword"
// To a player who may be away, or who has not fetched it in time: he has it from then on, and reads of it.
void sendGift(World& world, int to, int64_t time, const std::string& words, const Json::Value& gift);
bool hasRoomFor(const Player& player, const Json::Value& gift);           // for its gear
void putInto(Json::Value& gift, const Json::Value& item, int number = 1); // goods or gear

// Goods work for some hours. An effect is what clients know of it, {"itemid", "time": its end}, and "since".
// What they raise stands in their rows, by name and in per cent: "attack" and "defence" of his troops, the
// yield of "farm" and "mine", and "truce", under which nobody attacks his castle. Of each name one works at a
// time.
const Json::Value* findRival(const Player& player, const Json::Value& row); // what keeps it from working too
void startEffect(Player& player, int item);                                 // instead of its rivals
void breakTruce(Player& player);                                            // he has attacked somebody
void passEffects(Player& player);

int effectOf(const Player& player, const char* name, int64_t time);
int64_t effectOver(const Player& player, const char* name, int64_t from, int64_t until); // per cent x seconds

} // namespace practice
