/*
 * Reckons the server's time as a starting point plus what has passed outside since then, times the
 * speed, and cuts it into local days that begin at five.
 */
#include "practice/clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace practice {

Clock::Clock(const Options& options) : outside_(options.clock) {
    outsideAtStart_ = timeAtStart_ = outside();
    if (options.start) {
        const std::time_t shown = options.start;
        std::tm date{};
        gmtime_r(&shown, &date);
        date.tm_isdst = -1; // the time zone's rules decide
        // The start's UTC digits are read as local time: 12:00 UTC becomes noon here.
        timeAtStart_ = double(std::mktime(&date));
    }
}

double Clock::outside() const {
    using std::chrono::duration, std::chrono::system_clock;
    const double time =
        outside_ ? double(outside_()) : duration<double>(system_clock::now().time_since_epoch()).count();
    // Set back from 100 to 90, it adds 10 to setBack_ and still returns 100.
    setBack_ += std::max(0.0, latest_ - time);
    latest_ = time;
    return time + setBack_;
}

void Clock::setSpeed(double factor) {
    // What has passed is settled at the old speed first; otherwise now() would leap.
    timeAtStart_ = preciseNow();
    outsideAtStart_ = outside();
    speed_ = factor;
}

bool Clock::isOff(double lead) const {
    return std::abs(this->lead() - lead) >= std::max(1.0, std::abs(speed_ - 1));
}

int64_t Clock::zone() const {
    const std::time_t time = now();
    std::tm local{};
    localtime_r(&time, &local);
    return local.tm_gmtoff;
}

int64_t Clock::day(int64_t time) const {
    return (time + zone() - 5 * kHour) / kDay;
}

int64_t Clock::dawn(int64_t day) const {
    return day * kDay - zone() + 5 * kHour;
}

} // namespace practice
