// What has the player's attention in his town: a lesson of the tutorial and the town's own news wait for one
// another. And what will have it first when he comes back from a battle on the campaign's road.
#pragma once

#include "Classes/runtime/Hooks.h"

namespace attention {

inline bool isOnLesson = false; // or on a finger that points, or on what goes on at once
inline bool isOnFinger = false; // only: it waits until he presses that button, and nobody speaks
inline bool isTaught() {
    return isOnLesson && !isOnFinger;
}
inline bool isOnTown = false;

inline constexpr hooks::News lessonChanged("attention::lessonChanged"); // one has begun or ended
inline void setOnLesson(bool now, bool isFinger = false) {
    const bool wasOnLesson = std::exchange(isOnLesson, now),
               wasOnFinger = std::exchange(isOnFinger, isFinger);
    if (wasOnLesson != now || wasOnFinger != isFinger) lessonChanged();
}

// A step that helps stands in the town, against an army that would beat him. Nothing calls him to the road
// then.
inline bool hasStep = false;
inline constexpr hooks::News stepChanged("attention::stepChanged"); // it has come or gone
inline void setHasStep(bool now) {
    if (std::exchange(hasStep, now) != now) stepChanged();
}

// Somebody has whispered to him, and he hasn't opened the chat since. The ways into it have a mark then.
inline bool isWhispered = false;
inline constexpr hooks::News whisperChanged("attention::whisperChanged");
inline void setWhispered(bool now) {
    if (std::exchange(isWhispered, now) != now) whisperChanged();
}

inline hooks::Hook<void(bool&)> hasLesson("attention::hasLesson"); // that begins there

} // namespace attention
