// The present hour of the game's calendar, as players see it.
//
//     if (calendar::throne::kContest.hold(getGameHour())) ...
#pragma once

#include "battle/Calendar.h"

calendar::Hour getGameHour();
