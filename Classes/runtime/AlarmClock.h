// Daily alarms: functions that are called when the game's hour passes a second of the day.
//
//     alarms_.addAlarm(50'400, this, &FunctionView::updateButtons, // 14:00
//                      72'000, this, &FunctionView::updateEvents);
//
// They end with the clock that holds them. An alarm rings when its second is reached and once more with the
// next one, so a screen that shows something "after 14:00" is right too.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/callback.h"

#include <optional>
#include <vector>

// Whoever sees his hour strike, or his time run out, asks the server what has changed. The reckoned clock may
// be ahead of the server's by almost two seconds, so all that strikes does so later by these: else he would
// hear what was true before, and keep it.
inline constexpr int kStrikesLate = 3;

class AlarmClock {
public:
    AlarmClock() = default;
    AlarmClock(const AlarmClock&) = delete;
    ~AlarmClock() { removeAlarm(); }

    // One or more groups of second, target and function. The same one again changes nothing.
    template <class T, class Method, class... Rest>
    void addAlarm(int second, T* target, Method method, Rest... rest) {
        add(second, {target, method});
        if constexpr (sizeof...(rest) > 0) addAlarm(rest...);
    }
    void removeAlarm(); // all of them

private:
    void add(int second, const engine::Callback& callback);
};

class AlarmClockMgr : public Singleton<AlarmClockMgr> {
public:
    void setOk(); // the game's clock has been set; before that nothing rings
    void tick();

private:
    friend class AlarmClock;
    struct Alarm {
        const AlarmClock* holder = nullptr;
        int second = 0;
        engine::Callback callback;

        bool operator==(const Alarm&) const = default;
    };
    std::vector<Alarm> alarms_;
    std::optional<int64_t> last_; // the time of the last look
};
