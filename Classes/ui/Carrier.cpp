/*
 * Follows one finger through the states of a carry. take leads to Touching, from where isPulledOut
 * may turn to Scrolling and lift to Carrying; finish ends in Landing for what was carried, else in
 * Free. Landing lasts until letGo or the next take, since the end of the glide merely calls the
 * owner.
 */
#include "Classes/ui/Carrier.h"

#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"
#include "engine/input/touches.h"

using namespace engine;

bool Carrier::isHeldBy(const Touch* touch) const {
    return isHolding() && touch->getId() == finger_;
}

// Lists under the finger stay where they are while something is in the air.
void Carrier::setState(State state) {
    state_ = state;
    touches().setSwallows(getParent(), state == Carrying);
}

bool Carrier::take(const Touch* touch, int thing) {
    if (thing < 0 || isHolding()) return false;
    // Something may still be landing: its picture goes and its glide stops, so its callback isn't
    // called any more.
    letGo();
    finger_ = touch->getId();
    thing_ = thing;
    setState(Touching);
    return true;
}

bool Carrier::isPulledOut(const Touch* touch, const Node* list, bool isLong) {
    constexpr float kSideways = 0.6f, kBeside = 40;
    if (!isHeldBy(touch) || state_ == Carrying || !touch->isDragged()) return false;
    if (!list) return true;
    const float x = list->toLocal(touch).x;
    // More than 40 beside the list it counts as pulled out, even if the finger has been scrolling
    // until then.
    if (x < -kBeside || x > list->getContentSize().width + kBeside) return true;
    const Point way = touch->getLocation() - touch->getStartLocation();
    // 30 sideways and 60 up scrolls, as 30 is less than 36; 40 sideways pulls the thing out.
    if (isLong && std::abs(way.x) < std::abs(way.y) * kSideways) setState(Scrolling);
    return state_ == Touching;
}

void Carrier::lift(int thing, Node* picture, Point from, Point to) {
    thing_ = thing;
    setPosition(to);
    setScale(1);
    picture->runAction(act::together(act::moveTo(kGlide, {}), act::scaleTo(kGlide, kScale)));
    // The carrier already stands at the finger, so the picture starts at the difference, which is
    // its old place on the screen, and glides to zero.
    ui::add(this, picture, {from - to});
    setState(Carrying);
}

Carrier::End Carrier::finish(const Touch* touch) {
    if (!isHeldBy(touch)) return Nothing;
    if (state_ == Carrying) {
        setState(Landing);
        return Dropped;
    }
    const bool isTap = state_ == Touching && !touch->isDragged();
    setState(Free);
    if (!isTap) return Nothing;
    // The tap is noted before the things are compared, so a tap on another thing is remembered
    // too.
    const bool isSecond = taps_.checkAndUpdate(touch->getLocation()) && tapped_ == thing_;
    tapped_ = isSecond ? kNothing : thing_; // a third tap begins anew
    return isSecond ? TappedTwice : Tapped;
}

void Carrier::land(Point place, float scale, const Callback& landed) {
    setState(Landing);
    stopAllActions();
    // The picture keeps its 1.15 from lift, so the carrier shrinks to make up for it: for a scale
    // of 1 it goes to about 0.87.
    runAction(act::scaleTo(kGlide, scale / kScale));
    runAction(act::sequence(act::moveTo(kGlide, place), act::call(landed)));
}

void Carrier::letGo() {
    stopAllActions();
    removeAllChildren();
    thing_ = kNothing;
    setState(Free);
}
