#include "Classes/ui/SFButton.h"

#include "engine/actions/action.h"

using namespace engine;

SFButton* SFButton::create(Label* title, std::string_view ground) {
    return make<SFButton>(title, ground);
}

bool SFButton::init(Label* title, std::string_view ground) {
    if (!SFControl::init()) return false;
    setTouchEnabled(true);
    setAnchorPlaces(true);
    title_ = title;
    addChild(title_, 1);
    if (!ground.empty()) {
        ground_ = SFScale9Sprite::spriteWithFile(ground);
        addChild(ground_);
    }
    layOut();
    return true;
}

void SFButton::layOut() {
    Size size = title_->getContentSize();
    if (ground_) {
        size = {size.width + 2 * margins_.width, size.height + 2 * margins_.height};
        ground_->setContentSize(size);
        ground_->setPosition(size.width / 2, size.height / 2);
    }
    title_->setPosition(size.width / 2, size.height / 2);
    setContentSize(size);
}

void SFButton::setTitle(const std::string& title) {
    title_->setString(title);
    layOut();
}

void SFButton::setMargins(float horizontal, float vertical) {
    margins_ = {horizontal, vertical};
    layOut();
}

void SFButton::setIsHighlighted(bool highlighted) {
    constexpr int kZoom = 0x5A4D;
    if (highlighted == getIsHighlighted()) return;
    SFControl::setIsHighlighted(highlighted);
    stopAction(kZoom);
    runAction(act::scaleTo(0.05f, highlighted ? 1.1f : 1))->setTag(kZoom);
}

bool SFButton::ccTouchBegan(Touch* touch) {
    if (!getIsEnabled() || !isTouchInside(touch)) return false;
    setIsHighlighted(true);
    sendActionsForControlEvents(TouchDown);
    return true;
}

void SFButton::ccTouchMoved(Touch* touch) {
    const bool wasInside = getIsHighlighted(), isInside = getIsEnabled() && isTouchInside(touch);
    setIsHighlighted(isInside);
    if (!getIsEnabled()) return;
    sendActionsForControlEvents(isInside    ? wasInside ? DragInside : DragEnter
                                : wasInside ? DragExit
                                            : DragOutside);
}

void SFButton::ccTouchEnded(Touch* touch) {
    setIsHighlighted(false);
    sendActionsForControlEvents(isTouchInside(touch) ? UpInside : UpOutside);
}

void SFButton::ccTouchCancelled(Touch*) {
    setIsHighlighted(false);
    sendActionsForControlEvents(Cancel);
}
