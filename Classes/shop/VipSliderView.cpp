/*
 * Keeps one page on show and replaces it with a new one when a finger or an arrow turns it. Both
 * ways meet in open(), which swaps the page, slides it into place and then calls the owner's
 * callback. The slide carries the kind of move as its tag, and turn() and ccTouchBegan() look for
 * that tag to hold back while such a slide runs. The first page is set without the callback, so
 * the owner must read its state by itself.
 */
#include "Classes/shop/VipSliderView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/actions/action.h"
#include "engine/input/touches.h"
#include "engine/scene/layer.h"

using namespace engine;

namespace {

constexpr Point kPlace{VipRewardPage::kSize.width / 2, VipRewardPage::kSize.height / 2};

int vipLevel() {
    return std::min(gameWorld()->getModelPlayerInfo()->getVipLevel(), VipSliderView::kLast);
}

float wayOf(const Touch* touch) {
    return touch->getLocation().x - touch->getStartLocation().x;
}

} // namespace

bool VipSliderView::init(const Callback& turned) {
    turned_ = turned;
    setContentSize(VipRewardPage::kSize);
    setAnchor(0.5f, 0.5f);
    showReward(vipLevel());
    return true;
}

int VipSliderView::getFirst() {
    return std::min(vipLevel(), 1);
}

void VipSliderView::turn(int way) {
    // At either end the clamp gives back the current step, and nothing happens.
    const int step = std::clamp(step_ + way, getFirst(), kLast);
    if (step != step_ && !page_->getAction(ByArrow)) open(step, ByArrow);
}

void VipSliderView::showOwnLevel() {
    if (step_ != vipLevel()) open(vipLevel(), ByArrow);
}

void VipSliderView::showReward(int step) {
    step_ = step;
    if (page_) page_->removeFromParent();
    page_ = VipRewardPage::create(step);
    page_->setPosition(kPlace);
    addChild(page_);
}

// It comes from the side on which it lies.
void VipSliderView::open(int step, Move move) {
    constexpr float kWay = 100;
    // Must be worked out before showReward(), which overwrites step_.
    const float side = step > step_ ? kWay : -kWay;
    showReward(step);
    page_->setPosition(kPlace + Point{side, 0});
    page_->runAction(act::fadeIn(0.3f));
    settle(move);
    turned_();
}

void VipSliderView::settle(Move move) {
    Action* const slide = act::easeOut(act::moveTo(move == ByFinger ? 0.5f : 0.3f, kPlace), 2);
    slide->setTag(move);
    page_->runAction(slide);
}

// --- the finger

void VipSliderView::onEnter() {
    touches().addList(this, kWidgetPriority, 1, false); // what lies on the page can be tapped all the same
    Node::onEnter();
}

void VipSliderView::onExit() {
    touches().remove(this);
    finger_ = 0;
    Node::onExit();
}

bool VipSliderView::ccTouchBegan(Touch* touch) {
    // One finger at a time, and not while a page still slides from the last drag. A slide begun by
    // an arrow may be caught.
    if (finger_ || page_->getAction(ByFinger) || !holds(touch)) return false;
    finger_ = touch->getId();
    return true;
}

void VipSliderView::ccTouchMoved(Touch* touch) {
    constexpr float kBeyond = 0.1f; // of the finger's way, where no page follows
    if (!touch->isDragged()) return;
    const float way = wayOf(touch);
    // At an end the page follows a tenth of the way: 80 of the finger move it by 8.
    const bool isLast = way > 0 ? step_ == getFirst() : step_ == kLast;
    page_->stopAllActions();
    // The page may have been caught while fading in; with its actions stopped it would stay half
    // transparent.
    page_->setOpacity(255);
    page_->setPosition(kPlace + Point{isLast ? way * kBeyond : way, 0});
}

void VipSliderView::ccTouchEnded(Touch* touch) {
    constexpr float kTurned = 50;
    finger_ = 0;
    // A mere tap has not moved the page, so there is nothing to settle.
    if (!touch->isDragged()) return;
    const float way = wayOf(touch);
    if (way < -kTurned && step_ < kLast) return open(step_ + 1, ByFinger);
    if (way > kTurned && step_ > vipLevel()) return open(step_ - 1, ByFinger);
    touches().takeBack(touch, page_);
    settle(ByFinger);
}

void VipSliderView::ccTouchCancelled(Touch*) {
    finger_ = 0;
    // Without this a page let go in mid-drag would stay off its place.
    settle(ByFinger);
}
