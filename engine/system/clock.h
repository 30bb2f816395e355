// Time. The game asks here and nowhere else, so that a test can move the clock by hand.
#pragma once

#include <cstdint>

namespace engine {

struct Date {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int weekday = 4; // 0 = Sunday
    int yearDay = 0; // 0 = 1 January
};

namespace clock {

int64_t seconds(); // since 1970
int64_t milliseconds();
int64_t microseconds();
double monotonic(); // seconds, never set back; goes on in the background and while the device sleeps

Date utc(int64_t seconds);
Date local(int64_t seconds);
int64_t fromLocal(const Date& date);

// For tests: the clock stands still and moves only by advance().
void stopAt(int64_t seconds);
void advance(double seconds);
void run();

} // namespace clock

uint32_t randomNumber();              // 32 bits, uniform
int randomBetween(int low, int high); // both included
void seedRandom(uint32_t seed);

} // namespace engine
