#include "Classes/ui/Gestures.h"

#include "Classes/ui/DraggedContent.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"

using namespace engine;

CheckLongPress* CheckLongPress::checkWithTarget(const Callback& callback) {
    CheckLongPress* check = make<CheckLongPress>();
    check->callback_ = callback;
    return check;
}

void CheckLongPress::Pressed() {
    scheduleOnce({this, &CheckLongPress::fire}, 0.8f);
}

void CheckLongPress::Unpress() {
    unschedule({this, &CheckLongPress::fire});
}

bool CheckDoubleClick::checkAndUpdate(Point tap) {
    constexpr double kLongest = 0.3;
    constexpr float kFarthest = 20;
    const double now = clock::monotonic();
    const bool isDouble = time_ >= 0 && now - time_ < kLongest && (tap - place_).length() <= kFarthest;
    time_ = now;
    place_ = tap;
    return isDouble;
}

bool CheckPull::checkAndUpdate(const Touch* touch, const Node* list, bool isLong) {
    constexpr float kSideways = 0.6f, kBeside = 40;
    const float x = list->toLocal(touch).x;
    if (x < -kBeside || x > list->getContentSize().width + kBeside) return true;
    const Point way = touch->getLocation() - touch->getStartLocation();
    if (scrolls_ || way.length() <= kTapReach) return false;
    scrolls_ = isLong && std::abs(way.x) < std::abs(way.y) * kSideways;
    return !scrolls_;
}
