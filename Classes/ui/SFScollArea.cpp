/*
 * Moves a content node under a window: a finger drags it directly, a quick release lets it glide
 * on, and constraintContent brings it back between its ends. The content's position is its upper
 * left corner, so at rest y equals the window's height and grows as one scrolls down. jump and
 * glide both stop whatever motion is running, callback included, so two never compete. finger_
 * names the press that is followed, isMoving_ says that it has become a drag, and isScrolling_
 * outlasts it until the content rests.
 */
#include "Classes/ui/SFScollArea.h"

#include "engine/actions/action.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"

using namespace engine;

namespace {
constexpr float kPull = 1.4f;       // vertically the content runs ahead of the finger
constexpr double kFlingSpeed = 0.5; // points per millisecond
constexpr float kGlideTime = 0.3f;
constexpr float kBarWidth = 4;
} // namespace

bool SFScollArea::init(const Rect& rect) {
    if (!SFControl::init()) return false;
    setTouchEnabled(true);
    setClipping(true);
    setContentSize(rect.size);
    setPosition(rect.origin);

    content_ = Node::create();
    content_->setContentSize(rect.size);
    content_->setAnchor(0, 1);
    addChild(content_);
    bar_ = ColourLayer::create({255, 255, 255}, 100);
    addChild(bar_);
    showBar(false);
    scrollToTop();
    return true;
}

void SFScollArea::onExit() {
    letGo();
    SFControl::onExit();
}

void SFScollArea::addControl(Node* node, Point place) {
    node->setPosition(place);
    content_->addChild(node);
}

// --- where the content stands

Size SFScollArea::getScrollSize() const {
    const Size view = getContentSize();
    Size all{std::max(view.width, scrollSize_.width), std::max(view.height, scrollSize_.height)};
    // Children that reach below the window have a negative lower edge: one that ends at -220 in a
    // window 380 high makes the whole 600. Hidden children count as well.
    for (const Ref<Node>& child : content_->getChildren()) {
        const Rect box = child->getBoundingBox();
        all = {std::max(all.width, box.right()), std::max(all.height, view.height - box.bottom())};
    }
    return all;
}

float SFScollArea::bottomDistance() const {
    // Negative while the content is pulled beyond its lower end.
    return getScrollSize().height - content_->getPosition().y;
}

void SFScollArea::setContentOffset(Point place, bool animated) {
    // The glide may lead beyond the ends; only when it is over does the content spring back.
    if (animated) return glide(place, {this, &SFScollArea::constraintContent});
    jump(place);
    constraintContent();
}

void SFScollArea::scrollToTop() {
    jump({0, getContentSize().height});
}

// The place isn't clamped: the last of 6 cells of 100 in a height of 380 puts y at 880, beyond the
// end at 600, until settle or constraintContent is called.
void SFScollArea::srollToCell(int index, float cellSize) {
    const float way = float(index) * cellSize, top = getContentSize().height;
    jump(lockHorizontal_ ? Point{0, top + way} : Point{-way, top});
}

void SFScollArea::scrollToBottomCell(int count, float cellSize) {
    const Size view = getContentSize();
    const float end = float(count) * cellSize; // a short list stays at its start
    jump(lockHorizontal_ ? Point{0, std::max(view.height, end)}
                         : Point{std::min(0.0f, view.width - end), view.height});
}

// Whatever it was about to do by itself.
void SFScollArea::jump(Point place) {
    content_->stopAllActions();
    // A stopped glide never gets to the callback that would clear this. Under a dragging finger it
    // stays true.
    isScrolling_ = isMoving_;
    content_->setPosition(place);
}

void SFScollArea::glide(Point place, const Callback& then) {
    content_->stopAllActions();
    content_->runAction(act::sequence(act::easeOut(act::moveTo(kGlideTime, place), 3), act::call(then)));
}

Point SFScollArea::getRest() const {
    const Size view = getContentSize(), all = getScrollSize();
    const Point at = content_->getPosition();
    // getScrollSize is never smaller than the window, which keeps the lower bound of each clamp at
    // or below the upper one.
    return {std::clamp(at.x, view.width - all.width, 0.0f), std::clamp(at.y, view.height, all.height)};
}

// Every release ends here, a mere tap too, so the delegate hears scrollViewDidEndMoving even if
// nothing moved. A fling that runs past an end announces its slowing down twice: once on release
// and once for the way back.
void SFScollArea::constraintContent() {
    const Point rest = getRest();
    if (content_->getPosition() == rest) {
        isScrolling_ = false;
        return tell(&SFScollAreaDelegate::scrollViewDidEndMoving);
    }
    tell(&SFScollAreaDelegate::scrllViewWillBeginDecelerating);
    glide(rest, {this, &SFScollArea::scrollingEnd});
}

void SFScollArea::settle() {
    // The delegate hears nothing of this, not even the end of a glide that it cuts short.
    jump(getRest());
}

void SFScollArea::scrollingEnd() {
    isScrolling_ = false;
    tell(&SFScollAreaDelegate::scrollViewDidEndDecelerating);
}

void SFScollArea::contentShrank() {
    scheduleOnce({this, &SFScollArea::closeGap}, 0); // it may be about to be filled again
}

void SFScollArea::closeGap() {
    // A finger that is down needs no help: its release calls constraintContent anyway.
    if (!getIsTouch() && content_->getPosition() != getRest()) constraintContent();
}

void SFScollArea::tell(void (SFScollAreaDelegate::*what)(SFScollArea*)) {
    // delegate_ is a bare pointer; the weak reference beside it tells whether its node still
    // lives.
    if (delegateNode_) (delegate_->*what)(this);
}

// --- fingers

Point SFScollArea::freeAxes(Point way) const {
    return {lockHorizontal_ ? 0 : way.x, lockVertical_ ? 0 : way.y};
}

void SFScollArea::registerWithTouchDispatcher() {
    touches().addList(this, getTouchPriority(), 1, true);
}

bool SFScollArea::ccTouchBegan(Touch* touch) {
    if (touch->getId() == finger_) return false; // sent again below: for the others
    if (!holds(touch)) return false;

    // Must be set before sendAgain, or the area would take the repeated press for a new one.
    finger_ = touch->getId(); // a second one takes over
    last_ = touch->getLocation();
    startTime_ = clock::monotonic();
    isMoving_ = isScrolling_ = false;
    content_->stopAllActions();

    touches().setSwallows(this, true);
    touches().sendAgain(touch, TouchPhase::Began);
    return true;
}

void SFScollArea::ccTouchMoved(Touch* touch) {
    // The end of another finger may have switched this off.
    touches().setSwallows(this, true);
    if (touch->getId() != finger_) return;
    const Point way = freeAxes(touch->getLocation() - last_);
    // Until the finger leaves the tap's reach last_ stays put, so small steps add up and the first
    // move carries them all.
    if (way == Point() || (!isMoving_ && way.length() <= kTapReach)) return;
    if (!isMoving_) touches().takeBack(touch, content_);
    isMoving_ = isScrolling_ = true;
    last_ = touch->getLocation();
    // No clamp here: the content may be pulled beyond its ends and springs back on release.
    content_->setPosition(content_->getPosition() + Point{way.x, way.y * kPull});
    showBar(true);
    tell(&SFScollAreaDelegate::scrollViewTouchMoving);
}

void SFScollArea::ccTouchEnded(Touch* touch) {
    ccTouchMoved(touch);                // it may have gone on before it was lifted
    touches().setSwallows(this, false); // the others hear of it too
    if (touch->getId() != finger_) return touches().takeBack(touch, content_);

    // Read before letGo, which clears it.
    const bool drags = isMoving_;
    const Point way = touch->getLocation() - touch->getStartLocation();
    const double milliseconds = (clock::monotonic() - startTime_) * 1000;
    letGo();
    // The mean speed of the whole press counts: 100 points in 150 ms pass the 75 needed, in 250 ms
    // they miss 125.
    if (!drags || way.length() < kFlingSpeed * milliseconds) return constraintContent();
    tell(&SFScollAreaDelegate::scrllViewWillBeginDecelerating);
    // Goes on by as much as the finger travelled since it came down, without kPull.
    glide(content_->getPosition() + freeAxes(way), {this, &SFScollArea::constraintContent});
}

void SFScollArea::ccTouchCancelled(Touch* touch) {
    touches().setSwallows(this, false);
    if (touch->getId() != finger_) return;
    letGo();
    constraintContent();
}

void SFScollArea::letGo() {
    finger_ = 0;
    isMoving_ = false;
    showBar(false);
}

// As long and as far along the edge as the part in sight is in the whole.
void SFScollArea::showBar(bool visible) {
    const Size view = getContentSize(), all = getScrollSize();
    bar_->setVisible(visible && showsBar_ && all.height > view.height);
    if (!bar_->isVisible()) return;
    // With 760 points of content in a window of 380 the bar is 190 long; its y goes from 190 at
    // the top to 0 at the end.
    const float scale = view.height / all.height;
    bar_->setContentSize({kBarWidth, view.height * scale});
    bar_->setPosition(view.width - kBarWidth, view.height - content_->getPosition().y * scale);
}
