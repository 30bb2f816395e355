// The present hour of the game's calendar, as players see it, and the player as the rules of its events do.
//
//     if (calendar::throne::kContest.hold(getGameHour()) && events::kThrone.admits(getLord())) ...
#pragma once

#include "battle/Calendar.h"
#include "battle/EventRules.h"

calendar::Hour getGameHour();
events::Lord getLord();
