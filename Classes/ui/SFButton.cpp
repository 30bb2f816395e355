/*
 * Keeps one look for each state and builds the visible button from it. The setters for a state
 * write into that map and call layOut, which hides all parts and then shows those of the present
 * state, taking from the Normal look whatever the state lacks. The touch methods turn the path of
 * the finger into the highlighted flag and into control events, and the flag in turn chooses the
 * state. The Normal look has to be there before the first layOut, which init sees to.
 */
#include "Classes/ui/SFButton.h"

#include "engine/actions/action.h"

using namespace engine;

SFButton* SFButton::buttonWithTitleAndFontNameAndFontSize(const std::string& title, std::string_view font,
                                                          float fontSize) {
    return buttonWithLabelAndBackgroundSprite(Label::create(title, font, fontSize), nullptr);
}

SFButton* SFButton::buttonWithBackgroundSprite(SFScale9Sprite* ground) {
    constexpr float kFontSize = 60;
    return buttonWithLabelAndBackgroundSprite(Label::create("", "Arial", kFontSize), ground, true);
}

bool SFButton::init(Label* title, SFScale9Sprite* ground, bool keepsGround) {
    if (!SFControl::init()) return false;
    setTouchEnabled(true);
    setAnchorPlaces(true);
    keepsGround_ = keepsGround;
    // Words and colour go in before the label, because setTitleLabelForState lays out at once and
    // reads both back from the Normal look, which has nothing to fall back on.
    looks_[Normal] = {title->getString(), title->getColor(), {}, {}};
    setTitleLabelForState(title, Normal);
    setBackgroundSpriteForState(ground, Normal);
    return true;
}

void SFButton::layOut() {
    const State state = getIsHighlighted() ? Highlighted : Normal;
    // Both states may share a part, so all are hidden first and the chosen ones shown last; the
    // other way round a shared label would vanish.
    for (auto& [of, look] : looks_) {
        for (Node* part : {static_cast<Node*>(look.label), static_cast<Node*>(look.ground)}) {
            if (part) part->setVisible(false);
        }
    }
    Label* const title = getTitleLabelForState(state);
    SFScale9Sprite* const ground = getBackgroundSpriteForState(state);
    title->setString(getTitleForState(state));
    title->setColor(getTitleColorForState(state));
    Size size = title->getContentSize();
    if (ground && keepsGround_) {
        size = ground->getContentSize();
    } else if (ground) {
        // With the default margins a title of 100 by 30 gets a ground of 148 by 54, and the button
        // takes that size. The union matters for negative margins, where the title stays the
        // larger one.
        ground->setContentSize({size.width + 2 * margins_.width, size.height + 2 * margins_.height});
        size = SFControlUtils::CCRectUnion({{}, size}, {{}, ground->getContentSize()}).size;
    }
    setContentSize(size);
    for (Node* part : {static_cast<Node*>(title), static_cast<Node*>(ground)}) {
        if (!part) continue;
        part->setPosition(size.width / 2, size.height / 2);
        part->setVisible(true);
    }
}

void SFButton::setTitleForState(const std::string& title, State state) {
    looks_[state].title = title;
    layOut();
}

void SFButton::setTitleColorForState(Colour colour, State state) {
    looks_[state].colour = colour;
    layOut();
}

template <class T>
void SFButton::replace(Ref<T>& part, T* by, int z) {
    // A null part only empties the entry, so a highlighted state goes back to the normal part.
    if (part) part->removeFromParent();
    part = by;
    if (!by) return;
    by->setAnchor(0.5f, 0.5f);
    addChild(by, z);
}

void SFButton::setTitleLabelForState(Label* label, State state) {
    if (!label && state == Normal) return; // there is always one
    replace(looks_[state].label, label, 1);
    layOut();
}

void SFButton::setBackgroundSpriteForState(SFScale9Sprite* ground, State state) {
    replace(looks_[state].ground, ground, 0);
    layOut();
}

void SFButton::setMargins(float horizontal, float vertical) {
    margins_ = {horizontal, vertical};
    layOut();
}

void SFButton::setIsHighlighted(bool highlighted) {
    constexpr int kZoom = 0x5A4D;
    // Moves within the button end here, so they don't start the zoom again.
    if (highlighted == getIsHighlighted()) return;
    SFControl::setIsHighlighted(highlighted);
    layOut();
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
    // The flag still tells where the finger was at the last step, so it is read before it is
    // overwritten. On the way out the first move gives DragExit, the next one DragOutside.
    const bool wasInside = getIsHighlighted(), isInside = getIsEnabled() && isTouchInside(touch);
    setIsHighlighted(isInside);
    if (!getIsEnabled()) return;
    sendActionsForControlEvents(isInside    ? wasInside ? DragInside : DragEnter
                                : wasInside ? DragExit
                                            : DragOutside);
}

void SFButton::ccTouchEnded(Touch* touch) {
    setIsHighlighted(false);
    // A button disabled during the touch reports UpOutside, even with the finger still on it.
    sendActionsForControlEvents(getIsEnabled() && isTouchInside(touch) ? UpInside : UpOutside);
}

void SFButton::ccTouchCancelled(Touch*) {
    setIsHighlighted(false);
    sendActionsForControlEvents(Cancel);
}
