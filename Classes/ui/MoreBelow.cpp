/*
 * Watches the list in each frame and shows a bobbing arrow while more than half a row lies below;
 * it also hides when the list is gone.
 */
#include "Classes/ui/MoreBelow.h"

#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

using namespace engine;
using namespace ui;

bool MoreBelow::init(SFScollArea* list, float row) {
    constexpr float kLarger = 1.5f;
    list_ = list;
    row_ = row;
    arrow_ = add(this, button({"arrow.png"}, {this, &MoreBelow::goOn}));
    arrow_->setScale(kLarger);
    arrow_->runAction(act::scenery(
        act::forever(act::sequence(act::moveBy(0.5f, Point{0, -6}), act::moveBy(0.5f, Point{0, 6})))));
    scheduleUpdate();
    return true;
}

void MoreBelow::update(float) {
    arrow_->setVisible(list_ && list_->bottomDistance() > row_ / 2);
}

void MoreBelow::goOn() {
    // Content that goes up by a row brings the next one into sight.
    list_->setContentOffset(list_->getContentLayer()->getPosition() + Point{0, row_}, true);
}
