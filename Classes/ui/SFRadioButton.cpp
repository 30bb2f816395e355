/*
 * A button lays a chosen picture over its normal one and switches only the upper one on and off.
 * The group owns a row or column of such buttons, keeps the index of the chosen one and finds the
 * button under a touch. Choosing updates the pictures of all buttons first and then activates the
 * chosen one.
 */
#include "Classes/ui/SFRadioButton.h"

#include "engine/input/touches.h"
#include "engine/scene/director.h"

using namespace engine;

// --- a button

SFRadioButton* SFRadioButton::radioButtonWithLabel(Node* caption, const Callback& callback) {
    SFRadioButton* button =
        radioButtonWithLabel(caption, ui::picture("ridbtn_1_f.png"), ui::picture("ridbtn_1_t.png"));
    button->setTarget(callback);
    return button;
}

bool SFRadioButton::init(Node* caption, Node* normal, Node* chosen) {
    constexpr float kGap = 10;
    normal_ = normal;
    chosen_ = chosen;
    const Size ground = normal->getContentSize();
    // Wide enough for picture, gap and caption, and as high as the taller of the two.
    setContentSize({ground.width + kGap + caption->getContentSize().width,
                    std::max(ground.height, caption->getContentSize().height)});
    ui::add(this, {
                      {normal, {.from = MiddleLeft, .anchor = MiddleLeft}},
                      {chosen, {.from = MiddleLeft, .anchor = MiddleLeft}},
                      {caption, {.at = {ground.width + kGap, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
                  });
    setChooiceMe(false);
    return true;
}

void SFRadioButton::setChooiceMe(bool chosen) {
    chosen_->setVisible(chosen);
}

// --- the group

bool SFRadioButtonGroup::init(const Buttons& buttons) {
    if (!Layer::init()) return false;
    setAnchorPlaces(true);
    // Set before touches are enabled, because registerWithTouchDispatcher reads it.
    setTouchPriority(kWidgetPriority);
    setTouchEnabled(true);
    for (SFRadioButton* button : buttons) {
        buttons_.emplace_back(button);
        // Both ways of aligning compute lower left corners, so the buttons must be anchored there.
        button->setAnchor(0, 0);
        addChild(button);
    }
    setLayout(Vertical);
    // Also activates the first button, so its activation happens while the group is still being
    // made. Without buttons it does nothing.
    setSelected(0);
    return true;
}

void SFRadioButtonGroup::setLayout(Layout layout) {
    constexpr float kPadding = 5;
    if (layout == Horizontal)
        alignItemsHorizontallyWithPadding(kPadding);
    else
        alignItemsVerticallyWithPadding(kPadding);
}

void SFRadioButtonGroup::alignItemsVerticallyWithPadding(float padding) {
    // Starts one padding short, as there is one gap fewer than buttons: three of height 30 with
    // padding 5 give -5 + 3 * 35 = 100.
    Size all{0, -padding};
    for (SFRadioButton* button : buttons_) {
        const Size size = button->getBoundingBox().size;
        all = {std::max(all.width, size.width), all.height + size.height + padding};
    }
    float top = all.height;
    for (SFRadioButton* button : buttons_) {
        // Goes down from the top: in that example the buttons stand at y = 70, 35 and 0.
        button->setPosition(0, top - button->getBoundingBox().size.height);
        top = button->getPosition().y - padding;
    }
    setContentSize(all);
    // A column hangs from its upper left corner, whereas a row is held at the middle of its left
    // edge.
    setAnchor(0, 1);
}

void SFRadioButtonGroup::alignItemsHorizontallyWithPadding(float padding) {
    Size all{-padding, 0};
    for (SFRadioButton* button : buttons_) {
        const Size size = button->getBoundingBox().size;
        // The negative start cancels the first padding: with widths 80 and 60 and padding 5, the
        // buttons stand at x = 0 and 85, and the row is 145 wide.
        button->setPosition(all.width + padding, 0);
        all = {all.width + padding + size.width, std::max(all.height, size.height)};
    }
    setContentSize(all);
    setAnchor(0, 0.5f);
}

void SFRadioButtonGroup::setSelected(int index) {
    if (index < 0 || index >= int(buttons_.size())) return;
    selected_ = index;
    for (const auto& button : buttons_) button->setChooiceMe(button == buttons_[size_t(index)]);
    // Happens even if this button was already the chosen one.
    buttons_[size_t(index)]->activate();
}

// --- fingers

void SFRadioButtonGroup::registerWithTouchDispatcher() {
    touches().add(this, getTouchPriority(), true);
}

int SFRadioButtonGroup::buttonAt(const Touch* touch) const {
    // Hidden buttons are passed over, and where two overlap the earlier one wins. A miss gives -1,
    // an index that setSelected ignores.
    const auto button = std::ranges::find_if(
        buttons_, [touch](const auto& button) { return !button->isHidden() && button->holds(touch); });
    return button == buttons_.end() ? -1 : int(button - buttons_.begin());
}
