// The present: the game's hour, as players see it, and the player, as the rules of its events do.
//
//     if (calendar::throne::kContest.hold(getGameHour()) && events::kThrone.admits(getLord())) ...
#pragma once

#include "rules/Calendar.h"
#include "rules/EventRules.h"

#include <string>

calendar::Hour getGameHour(int64_t later = 0); // so many seconds later than now
events::Lord getLord();
std::string clockAt(int minute);                   // of the day, as players read it: "09:05"
int getSecondsUntil(int64_t time);                 // of the server; 0 when it is past
int getSecondsUntil(const calendar::Hours& hours); // until they begin again; 0 while they hold
