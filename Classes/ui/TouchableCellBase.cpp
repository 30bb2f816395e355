#include "Classes/ui/TouchableCellBase.h"

#include "Classes/ui/SFTouchProtocol.h"

using namespace engine;

bool TouchableCellBase::init() {
    if (!SFControl::init()) return false;
    setTouchEnabled(true);
    return true;
}

bool TouchableCellBase::ccTouchBegan(Touch* touch) {
    return getIsEnabled() && isShown() && isTouchInside(touch) && isInViewports(this, touch->getLocation());
}

void TouchableCellBase::ccTouchEnded(Touch* touch) {
    sendActionsForControlEvents(isTouchInside(touch) ? UpInside : UpOutside);
}
