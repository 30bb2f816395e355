// The twelve legions of lords, as they follow from the day, like the lords themselves: who serves there, what
// he gives, and how far they have come.
#pragma once

#include "practice/legions.h"

namespace practice {

constexpr int kOfLords = 12;   // they have the first numbers
constexpr int kLordJoins = 21; // a lord, from this level on

int64_t daysAt(const World&, int64_t day); // since the server opened

struct Stay {
    int legion;
    int64_t since; // the day, counted from the server's first one
};
Stay stayOf(const Lord&, int64_t days);
int giftOf(const Lord&); // at a time, in silver
// Each lord at his own hours, so that somebody gives while a player is there.
constexpr int kLordsGiftsADay = 3;
bool givesAt(int lord, int hour);  // of the day
std::string wordsOfLord(int lord); // to the others of his legion

// Of any legion in a technology. What players have no part in follows from the day.
double levelOf(World&, int legion, size_t technology, int64_t days);

// All legions on a day, those of players, too, and each lord told to which he belongs.
std::vector<Legion> gatherLegions(World&, std::vector<Lord>& lords, int64_t day);

} // namespace practice
