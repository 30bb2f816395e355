#include "Classes/runtime/AlarmClock.h"

#include "Classes/models/GameHour.h"

#include <algorithm>

namespace {

int64_t getStrikingTime() {
    const calendar::Hour hour = getGameHour();
    return hour.day * calendar::kDay + hour.getSecondOfDay();
}

} // namespace

void AlarmClock::add(int second, const engine::Callback& callback) {
    auto& alarms = AlarmClockMgr::shared()->alarms_;
    const AlarmClockMgr::Alarm alarm = {this, second, callback};
    if (std::ranges::find(alarms, alarm) == alarms.end()) alarms.push_back(alarm);
}

void AlarmClock::removeAlarm() {
    std::erase_if(AlarmClockMgr::shared()->alarms_,
                  [this](const auto& alarm) { return alarm.holder == this; });
}

void AlarmClockMgr::setOk() {
    // What a clock that is set forward passes over still rings.
    const int64_t now = getStrikingTime();
    last_ = std::min(last_.value_or(now), now);
}

void AlarmClockMgr::tick() {
    if (!last_) return;
    const int64_t now = getStrikingTime();
    if (now == last_) return;

    // Collected first: those who are called may set and end alarms.
    std::vector<engine::Callback> due;
    for (const Alarm& alarm : alarms_) {
        const int64_t lastTime = now - (now - alarm.second) % calendar::kDay; // that it was due
        if (lastTime >= last_) due.push_back(alarm.callback);
    }
    last_ = now;
    for (const engine::Callback& callback : due) callback();
}
