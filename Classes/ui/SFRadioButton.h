// One of several: buttons in a column or a row, of which one is always chosen.
//
//     const Callback choose(this, &QuestionPost::setType);
//     types_ = SFRadioButtonGroup::radionButtonGroupWith({
//         SFRadioButton::radioButtonWithLabel(label("QuestionPost_Bug"), choose), // called at once
//         SFRadioButton::radioButtonWithLabel(label("QuestionPost_Other"), choose),
//     });
#pragma once

#include "Classes/ui/Layout.h"

class SFRadioButton : public engine::Node {
public:
    // The two grounds are any nodes of one size; the caption stands right of them.
    static SFRadioButton* radioButtonWithLabel(engine::Node* caption, engine::Node* normal,
                                               engine::Node* chosen) {
        return engine::make<SFRadioButton>(caption, normal, chosen);
    }
    static SFRadioButton* radioButtonWithLabel(engine::Node* caption, const engine::Callback& callback = {});
    bool init(engine::Node* caption, engine::Node* normal, engine::Node* chosen);

    // Each time it is chosen, with the button.
    void setTarget(const engine::Callback& callback) { callback_ = callback; }
    bool isChooiceMe() const { return chosen_->isVisible(); }
    void setChooiceMe(bool chosen); // the look alone
    void activate() { callback_(this); }

private:
    engine::Ref<engine::Node> normal_, chosen_;
    engine::Callback callback_;
};

class SFRadioButtonGroup : public engine::Layer {
public:
    using Buttons = std::vector<SFRadioButton*>;
    static SFRadioButtonGroup* radionButtonGroupWith(const Buttons& buttons) {
        return engine::make<SFRadioButtonGroup>(buttons);
    }
    bool init(const Buttons& buttons);

    // Its size is that of all buttons. Under each other it stands with its upper left corner at its position,
    // side by side with the middle of its left edge.
    void alignItemsVerticallyWithPadding(float padding);
    void alignItemsHorizontallyWithPadding(float padding);
    enum Layout { Horizontal, Vertical };
    void setLayout(Layout layout); // with the usual padding

    int getSelectedIndex() const { return selected_; }
    void setSelected(int index); // calls the button's function, also when it was chosen already
    SFRadioButton* getSelectedRadioButton() const {
        return buttons_.empty() ? nullptr : buttons_[size_t(selected_)].get();
    }

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch* touch) override { return buttonAt(touch) >= 0; }
    void ccTouchEnded(engine::Touch* touch) override { setSelected(buttonAt(touch)); }

private:
    int buttonAt(const engine::Touch* touch) const; // -1: none

    std::vector<engine::Ref<SFRadioButton>> buttons_;
    int selected_ = 0;
};
