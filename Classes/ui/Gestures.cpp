/*
 * Recognises long presses by a timer that lifting the finger stops, and double taps by comparing
 * each tap with the one before.
 */
#include "Classes/ui/Gestures.h"

#include "engine/input/timing.h"
#include "engine/system/clock.h"

using namespace engine;

CheckLongPress* CheckLongPress::checkWithTarget(const Callback& callback) {
    CheckLongPress* check = make<CheckLongPress>();
    check->callback_ = callback;
    return check;
}

void CheckLongPress::Pressed() {
    scheduleOnce({this, &CheckLongPress::fire}, timing::kLongPress);
}

void CheckLongPress::Unpress() {
    unschedule({this, &CheckLongPress::fire});
}

bool CheckDoubleClick::checkAndUpdate(Point tap) {
    constexpr float kFarthest = 20;
    const double now = clock::monotonic();
    // A negative time means that there was no tap yet, so the first is never a double.
    const bool isDouble =
        time_ >= 0 && now - time_ < timing::kDoubleTap && (tap - place_).length() <= kFarthest;
    // Kept after a double tap too: three quick taps give two doubles.
    time_ = now;
    place_ = tap;
    return isDouble;
}
