#include "Classes/quests/ArrowGuideView.h"

#include "Classes/quests/GuideMgr.h"
#include "Classes/runtime/Attention.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/engine.h"

using namespace engine;

namespace {

Sprite* makeFinger() {
    Sprite* const finger = ui::picture("finger_1.png");
    finger->runAction(act::loop(Animation::create("finger_%d.png", 1, 12, 1.0f / 24)));
    return finger;
}

// The road waits while something beside it would help against the next army there.
Node* find(const std::string& name) {
    Node* const first = name == "campaign" && attention::hasStep ? ui::named("next step 0") : nullptr;
    Node* const found = first ? first : ui::named(name);
    return canBePressed(found) ? found : nullptr;
}

} // namespace

bool canBePressed(const Node* thing) {
    const auto* const item = dynamic_cast<const MenuItem*>(thing);
    const auto* const button = dynamic_cast<const SFMenuItemImage*>(item);
    return thing && (!item || item->isEnabled()) && (!button || button->isPossible());
}

Sprite* fingerOf(int side) {
    constexpr float kTurns[] = {0, 90, 0, -90};
    Sprite* const finger = makeFinger();
    if (side >= 0 && side < std::ssize(kTurns)) finger->setRotation(kTurns[side]);
    finger->setFlipY(side == 2);
    return finger;
}

void ArrowGuideView::show(const ModelGuideItem& step) {
    step_ = &step;
    name_ = step.getTitle();
    point(fingerOf(step.getArrows()));
}

void ArrowGuideView::show(const std::string& button) {
    name_ = button;
    point(makeFinger());
}

void ArrowGuideView::point(Sprite* finger) {
    finger_ = ui::add(this, finger, {.anchor = Centre});
    scheduleUpdate();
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
    if (std::exchange(hasStep_, attention::hasStep) != attention::hasStep || !canBePressed(button_.get()))
        button_ = find(name_);
    patience_ = button_ ? 0 : patience_ - seconds; // it goes with the button
    if (patience_ < 0) return removeFromParent();
    const Node* const window = touches().getUppermostWindow();
    finger_->setVisible(button_ && button_->isShown() && !(window && button_->isBehind(window)));
    if (button_) finger_->setPosition(toLocal(button_->getWorldBox().centre()));
}

void ArrowGuideView::ccTouchEnded(Touch* touch) {
    if (!button_ || !finger_->isVisible() || !button_->getWorldBox().contains(touch->getLocation())) return;
    if (step_)
        GuideMgr::shared()->closeArrowGuide(*step_);
    else
        removeFromParent();
}
