#include "Classes/quests/ArrowGuideView.h"

#include "Classes/quests/GuideMgr.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/engine.h"

using namespace engine;

Sprite* fingerOf(const ModelGuideItem& step) {
    constexpr float kTurns[] = {0, 90, 0, -90};
    Sprite* const finger = ui::picture("finger_1.png");
    const int way = step.getArrows();
    if (way >= 0 && way < std::ssize(kTurns)) finger->setRotation(kTurns[way]);
    finger->setFlipY(way == 2);
    finger->runAction(act::loop(Animation::create("finger_%d.png", 1, 12, 1.0f / 24)));
    return finger;
}

void ArrowGuideView::show(const ModelGuideItem& step) {
    step_ = &step;
    button_ = ui::named(step.getTitle());
    finger_ = ui::add(this, fingerOf(step), {.anchor = Centre});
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

void ArrowGuideView::update(float) {
    const Node* const window = touches().getUppermostWindow();
    finger_->setVisible(button_ && button_->isShown() && !(window && button_->isBehind(window)));
    if (button_) finger_->setPosition(toLocal(button_->getWorldBox().centre()));
}

void ArrowGuideView::ccTouchEnded(Touch* touch) {
    if (button_ && finger_->isVisible() && button_->getWorldBox().contains(touch->getLocation()))
        GuideMgr::shared()->closeArrowGuide(*step_);
}
