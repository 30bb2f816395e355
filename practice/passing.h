// What happens by itself as the hours and days go by: each subject's part of it. messages/time.cpp calls them
// in their order.
#pragma once

#include "practice/world.h"

namespace practice {

void passWorld(World&); // all that is due, whoever asks

// A player's own things since then.
void passCastle(Player&, int64_t before);
void passFields(Player&, int64_t before);
void fillMarket(Player&);                   // with what he has bought up
void passRaid(Player&);                     // whether his team has waited while he was away
void passPresence(Player&, int64_t before); // his time online, and whether he comes back after days
void countDay(Player&);                     // of his logins
void judgeQuests(Player&);                  // what he has reached, and what he may go for next
void settleDown(Player&);                   // his castle finds its place among the others

// Chests that he has earned and not opened, into the gift.
void emptyOnlineChest(Player&, Json::Value& gift);
void emptyTaskChests(Player&, Json::Value& gift);

// What follows from the rest: it is worked out and written down, and so his client hears of it. Without these
// he has no tasks, an empty market and yesterday's map.
void settleWorld(Player&); // what he knows of the map
void settleShop(Player&);  // what the market has left for him today
void settleLegion(Player&);
void settleVip(Player&);   // a new level's bag
void settleTasks(Player&); // of his day
void settleLottery(Player&);

void tellGuards(Player&); // of the three kingdoms, whose lords have grown
int prosperityOf(World&, int city);

} // namespace practice
