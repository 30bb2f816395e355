/*
 * Derives the game's hour, the player's standing for event rules, and waiting times from the
 * server's clock as gameWorld() knows it.
 */
#include "Classes/models/GameHour.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/SFGameWorld.h"

calendar::Hour getGameHour(int64_t later) {
    const ModelGameInfo* const game = gameWorld()->getModelGameInfo();
    // Time since the opening and time of day are shifted by the same amount; otherwise the two
    // could fall on different days around midnight.
    return calendar::getHour(game->getCurrentServerTime() - game->getOpenServerTime() - kStrikesLate + later,
                             game->getCurShowServerTime() - kStrikesLate + later);
}

events::Lord getLord() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    return {.kingdom = player->getKindomId(),
            .level = player->getLevel(),
            .days = gameWorld()->getModelGameInfo()->getOpenServerDates()};
}

std::string clockAt(int minute) {
    return formatString("%02d:%02d", minute / 60, minute % 60);
}

int getSecondsUntil(int64_t time) {
    // Clamped before the cast, so a past time gives 0 and a very distant one INT_MAX instead of
    // overflowing.
    return int(
        std::clamp<int64_t>(time - gameWorld()->getModelGameInfo()->getCurrentServerTime(), 0, INT_MAX));
}

int getSecondsUntil(const calendar::Hours& hours) {
    const calendar::Hour now = getGameHour();
    if (hours.hold(now)) return 0;
    // begin is in minutes. At 12:00, hours from 10:00 give -7200, and a day more makes 79200
    // seconds.
    int64_t seconds = 60 * hours.begin - now.getSecondOfDay();
    if (seconds <= 0) seconds += calendar::kDay;
    // Hours may skip days, so whole days are added until they hold; the limit ends the search if
    // they don't within a year.
    const int64_t latest = seconds + calendar::kYear;
    while (seconds < latest && !hours.hold(getGameHour(seconds))) seconds += calendar::kDay;
    return int(seconds);
}
