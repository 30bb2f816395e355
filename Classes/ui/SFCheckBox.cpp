/*
 * Places a caption beside a box and shows a mark on the box while it is selected. A tap counts
 * when the finger is lifted inside: ccTouchEnded flips the state, then calls the registered
 * targets and last the click callback, so all of them read the new state. The three parts must
 * exist before init selects and lays out, since both steps use them.
 */
#include "Classes/ui/SFCheckBox.h"

using namespace engine;

SFCheckBox* SFCheckBox::checkBox(const ui::Text& caption, Align side) {
    return checkBox(ui::picture("checkbox_check_false.png"), ui::picture("checkbox_check_true.png"), caption,
                    side);
}

bool SFCheckBox::init(Node* box, Node* mark, const ui::Text& caption, Align side) {
    if (!SFControl::init()) return false;
    setAnchorPlaces(true);
    setTouchEnabled(true);
    side_ = side;
    caption_ = ui::label(caption, {.font = "font4"});
    box_ = box;
    mark_ = mark;
    for (Node* part : {static_cast<Node*>(caption_), box, mark}) {
        part->setAnchor(0, 0.5f);
        addChild(part);
    }
    setIsSelected(false);
    layOut();
    return true;
}

void SFCheckBox::layOut() {
    constexpr float kGap = 5;
    const Size caption = caption_->getContentSize(), box = box_->getContentSize();
    const float height = std::max(caption.height, box.height);
    const bool captionFirst = side_ == Align::Left;
    // A caption 80 wide and a box 30 wide make 115: with the caption first the box starts at 85,
    // otherwise the caption starts at 35. An empty caption still leaves the gap.
    setContentSize({caption.width + kGap + box.width, height});
    caption_->setPosition(captionFirst ? 0 : box.width + kGap, height / 2);
    box_->setPosition(captionFirst ? caption.width + kGap : 0, height / 2);
    mark_->setPosition(box_->getPosition());
}

void SFCheckBox::setIsSelected(bool selected) {
    SFControl::setIsSelected(selected);
    mark_->setVisible(selected);
}

void SFCheckBox::setText(const std::string& text) {
    caption_->setString(text);
    layOut();
}

bool SFCheckBox::ccTouchBegan(Touch* touch) {
    return getIsEnabled() && isTouchInside(touch);
}

// Not sooner: the finger may have come to drag the page.
void SFCheckBox::ccTouchEnded(Touch* touch) {
    if (!getIsEnabled() || !isTouchInside(touch)) return;
    setIsSelected(!getIsSelected());
    sendActionsForControlEvents(ValueChanged);
    click_(this);
}
