#include "engine/system/clock.h"

#include <atomic>
#include <ctime>
#include <random>

namespace engine {

namespace clock {

namespace {

// Both clocks in microseconds. Stopped, they stand at what is held here.
std::atomic<bool> stopped = false;
std::atomic<int64_t> wall = 0, steady = 0;
std::atomic<int64_t> ahead = 0; // of the machine's steady clock, after a test has moved ours

int64_t now(clockid_t which) {
    timespec time{};
    clock_gettime(which, &time);
    return int64_t(time.tv_sec) * 1'000'000 + time.tv_nsec / 1000;
}

// Counts the hours that the device sleeps, which the library's steady clock leaves out.
int64_t sinceBoot() {
    return now(CLOCK_BOOTTIME);
}

int64_t steadyNow() {
    return stopped ? steady.load() : sinceBoot() + ahead;
}

Date fields(const tm& t) {
    return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec, t.tm_wday, t.tm_yday};
}

} // namespace

int64_t seconds() {
    return microseconds() / 1'000'000;
}
int64_t milliseconds() {
    return microseconds() / 1000;
}
int64_t microseconds() {
    return stopped ? wall.load() : now(CLOCK_REALTIME);
}
double monotonic() {
    return double(steadyNow()) / 1e6;
}

Date utc(int64_t seconds) {
    const time_t time = seconds;
    tm date{};
    return gmtime_r(&time, &date) ? fields(date) : Date();
}

Date local(int64_t seconds) {
    const time_t time = seconds;
    tm date{};
    return localtime_r(&time, &date) ? fields(date) : Date();
}

int64_t fromLocal(const Date& date) {
    tm fields{};
    fields.tm_year = date.year - 1900;
    fields.tm_mon = date.month - 1;
    fields.tm_mday = date.day;
    fields.tm_hour = date.hour;
    fields.tm_min = date.minute;
    fields.tm_sec = date.second;
    fields.tm_isdst = -1; // the time zone's rules decide
    return mktime(&fields);
}

void stopAt(int64_t seconds) {
    steady = steadyNow();
    wall = seconds * 1'000'000;
    stopped = true;
}

void advance(double seconds) {
    wall += int64_t(seconds * 1e6);
    steady += int64_t(seconds * 1e6);
}

void run() {
    if (!stopped) return;
    ahead = steady - sinceBoot();
    stopped = false;
}

} // namespace clock

namespace {

std::mt19937& generator() {
    thread_local std::mt19937 numbers{std::random_device()()};
    return numbers;
}

} // namespace

uint32_t randomNumber() {
    return generator()();
}

int randomBetween(int low, int high) {
    return low < high ? std::uniform_int_distribution(low, high)(generator()) : low;
}

void seedRandom(uint32_t seed) {
    generator().seed(seed);
}

} // namespace engine
