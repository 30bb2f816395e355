/*
 * Keeps a finger on a named button and follows it from frame to frame. Either show stores the name
 * and has point create the finger; from then on update finds the button, hides or moves the
 * finger, and removes the guide when the button fails to come or is lost. A touch that ends on the
 * button closes the step through GuideMgr, or just removes the guide when there is no step.
 */
#include "Classes/quests/ArrowGuideView.h"

#include "Classes/quests/GuideMgr.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "Classes/ui/TouchPriority.h"
#include "Classes/ui/Words.h"
#include "engine/engine.h"
#include "engine/input/touches.h"

using namespace engine;

namespace {

// Sides 0 to 3 are below, left, above and right. Above is a flip instead of a turn, and a side out
// of range points like 0.
void turn(Sprite* finger, int side) {
    constexpr float kTurns[] = {0, 90, 0, -90};
    finger->setRotation(side >= 0 && side < std::ssize(kTurns) ? kTurns[side] : 0);
    finger->setFlipY(side == 2);
}

// The road waits while something beside it would help against the next army there.
Node* find(const std::string& name) {
    Node* const first = name == "campaign" && attention::hasStep ? ui::named("next step 0") : nullptr;
    Node* const found = first ? first : ui::named(name);
    return canBePressed(found) ? found : nullptr;
}

} // namespace

// Null can't be pressed, but a node that is no menu item can; only menu items are asked whether
// they are enabled.
bool canBePressed(const Node* thing) {
    const auto* const item = dynamic_cast<const MenuItem*>(thing);
    const auto* const button = dynamic_cast<const SFMenuItemImage*>(item);
    return thing && (!item || item->isEnabled()) && (!button || button->isPossible());
}

Sprite* fingerOf(int side) {
    Sprite* const finger = ui::picture("finger_1.png");
    finger->runAction(act::loop(Animation::create("finger_%d.png", 1, 12, 1.0f / 24)));
    turn(finger, side);
    return finger;
}

int sideOfFinger(int usual, Point place, const std::vector<Rect>& words) {
    constexpr float kAway = 66, kHand = 84, kWorthwhile = 300; // pixels, and those of words
    constexpr Point kWays[] = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};
    const Rect room(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    // Measures a square of 84 whose middle lies 66 from the place: for (400, 300) from below it is
    // centred on (400, 234). A hand that would leave the screen counts as 1e9, worse than any
    // words.
    const auto hides = [&](int side) {
        const Point middle = place + kWays[side] * kAway;
        const Rect hand(middle - Point{kHand, kHand} * 0.5f, {kHand, kHand});
        return ui::wayInto(hand, room) == Point() ? ui::hiddenBy(hand, words) : 1e9f;
    };
    int best = usual;
    // The usual side stays while it hides no more than 300, so the finger doesn't change sides for
    // a trifle. Below, only a strictly better side wins, so it also stays when all are equal.
    if (best < 0 || best >= std::ssize(kWays) || hides(best) <= kWorthwhile) return usual;
    for (int side = 0; side < std::ssize(kWays); ++side) {
        if (hides(side) < hides(best)) best = side;
    }
    return best;
}

std::vector<Rect> wordsOf(const CCWinForm* window, const Node* guide) {
    const Node* top = window && !window->getisMainScrene() ? window : nullptr;
    if (!top) top = scenes()->getCurrentScene();
    return top ? ui::wordsIn(top, guide) : std::vector<Rect>();
}

void ArrowGuideView::show(const ModelGuideItem& step) {
    step_ = &step;
    name_ = step.getTitle();
    point(step.getArrows());
}

void ArrowGuideView::show(const std::string& button) {
    name_ = button;
    point(0);
}

void ArrowGuideView::point(int side) {
    side_ = side;
    finger_ = ui::add(this, fingerOf(side), {.anchor = Centre});
    scheduleUpdate();
    // Places the finger at once instead of a frame later; 0 seconds use up no patience.
    update(0);
}

void ArrowGuideView::onEnter() {
    touches().addListener(this, TouchPriority::Sparkles);
    Node::onEnter();
}

void ArrowGuideView::onExit() {
    touches().remove(this);
    Node::onExit();
}

void ArrowGuideView::update(float seconds) {
    // The button is looked up again only when a next step has come or gone, or when the old button
    // is lost or can't be pressed.
    if (std::exchange(hasStep_, attention::hasStep) != attention::hasStep || !canBePressed(button_.get()))
        button_ = find(name_);
    // With a button there is no patience left, so if it is lost later, the next frame gives 0 -
    // 0.016 and the guide goes. Before the first one is found, the 2 seconds run down.
    patience_ = button_ ? 0 : patience_ - seconds; // it goes with the button
    if (patience_ < 0) return removeFromParent();
    const Node* const window = touches().getUppermostWindow();
    finger_->setVisible(button_ && button_->isShown() && !(window && button_->isBehind(window)));
    if (!finger_->isVisible()) return;
    const Point place = button_->getWorldBox().centre();
    // The words are searched for the best side only when the button has moved, not in every frame.
    if (toLocal(place) == finger_->getPosition()) return;
    finger_->setPosition(toLocal(place));
    turn(finger_.get(), sideOfFinger(side_, place, wordsOf(CCWinForm::uppermost(), this)));
}

void ArrowGuideView::ccTouchEnded(Touch* touch) {
    if (!button_ || !finger_->isVisible() || !button_->getWorldBox().contains(touch->getLocation())) return;
    if (step_)
        GuideMgr::shared()->closeArrowGuide(*step_);
    else
        removeFromParent();
}
