/*
 * Takes touches that begin on an enabled cell; letting go counts as a tap only if the cell is
 * still enabled and the finger still on it.
 */
#include "Classes/ui/TouchableCellBase.h"

using namespace engine;

bool TouchableCellBase::init() {
    if (!SFControl::init()) return false;
    setTouchEnabled(true);
    return true;
}

bool TouchableCellBase::ccTouchBegan(Touch* touch) {
    return getIsEnabled() && isTouchInside(touch);
}

void TouchableCellBase::ccTouchEnded(Touch* touch) {
    sendActionsForControlEvents(getIsEnabled() && isTouchInside(touch) ? UpInside : UpOutside);
}
