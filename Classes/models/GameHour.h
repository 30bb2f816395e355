// The hour of the game's calendar: the season, which lasts a day, and the time of that day as players see it.
// What happens at fixed hours of the year is a function of it.
//
//     if (isThroneContested(GameHour::now())) ...
#pragma once

struct GameHour {
    enum Season { Spring, Summer, Autumn, Winter };

    int season = Spring;
    int hour = 0, minute = 0, second = 0;

    static GameHour now();

    constexpr int getMinuteOfDay() const { return 60 * hour + minute; }
    constexpr int getSecondOfDay() const { return 60 * getMinuteOfDay() + second; }
};

// The first day of the year belongs to the throne: lords fight for it, then the new king holds court.
constexpr bool isThroneContested(const GameHour& now) {
    return now.season == GameHour::Spring && now.hour >= 14 && now.getMinuteOfDay() < 21 * 60 + 50;
}
constexpr bool isKingCrowned(const GameHour& now) {
    return now.season == GameHour::Spring && now.getMinuteOfDay() >= 21 * 60 + 50;
}

// On the last one, at ten in the evening, the arena's places are rewarded.
constexpr int getSecondsToSettlement(const GameHour& now) { // of that day; 0 when it has been
    const int left = 22 * 3600 - now.getSecondOfDay();
    return now.season == GameHour::Winter && left > 0 ? left : 0;
}
