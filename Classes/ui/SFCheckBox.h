// A box to tick, with a caption before or after it.
//
//     education_ = SFCheckBox::checkBox("InheritView_checkEducate");
//     education_->setClickCallBack({this, &InheritView::onCheckClick});
#pragma once

#include "Classes/ui/Layout.h"
#include "Classes/ui/SFControl.h"

class SFCheckBox : public SFControl {
public:
    // The box and its mark are any nodes; the caption stands left or right of them.
    static SFCheckBox* checkBox(const ui::Text& caption = "", engine::Align side = engine::Align::Right);
    static SFCheckBox* checkBox(engine::Node* box, engine::Node* mark, const ui::Text& caption = "",
                                engine::Align side = engine::Align::Right) {
        return engine::make<SFCheckBox>(box, mark, caption, side);
    }
    bool init(engine::Node* box, engine::Node* mark, const ui::Text& caption, engine::Align side);

    void setIsSelected(bool selected) override; // tells nobody
    const std::string& getText() const { return caption_->getString(); }
    void setText(const std::string& text);
    // After each tap, with the box.
    void setClickCallBack(const engine::Callback& callback) { click_ = callback; }

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;

private:
    void layOut();

    engine::Ref<engine::Node> box_, mark_;
    engine::Ref<engine::Label> caption_;
    engine::Align side_ = engine::Align::Right;
    engine::Callback click_;
};
