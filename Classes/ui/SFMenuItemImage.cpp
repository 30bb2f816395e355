/*
 * Gives a picture button one caption and at most one looping shine, both centred on its content
 * size. Every change of caption ends in fitCaption, which fits the words to the button again.
 */
#include "Classes/ui/SFMenuItemImage.h"

#include "Classes/ui/TwoLines.h"
#include "engine/actions/action.h"

#include <algorithm>

using namespace engine;

void SFMenuItemImage::setItemString(const ui::Text& text) {
    // The first text gets the usual button style; later ones reuse the label and so keep whatever
    // style it has.
    if (!caption_) return setItemString(ui::label(text, ui::kButtonText));
    caption_->setString(text.shown);
    fitCaption();
}

void SFMenuItemImage::setItemString(Label* caption) {
    if (caption_) caption_->removeFromParent();
    caption_ = caption;
    caption_->setPosition(getContentSize().width / 2, getContentSize().height / 2);
    addChild(caption_, 2);
    fitCaption();
}

void SFMenuItemImage::fitCaption() {
    constexpr float kLargest = 1.15f; // as large as the words of the drawn buttons
    caption_->setAlign(Align::Centre);
    // The words get 85% of the width and 80% of the height: 136 by 48 on a button of 160 by 60.
    fitLines(caption_, {0.85f * getContentSize().width, 0.8f * getContentSize().height}, kLargest);
}

void SFMenuItemImage::showBtnEffect(int shine) {
    struct Frames {
        const char* pattern;
        int count;
    };
    constexpr Frames kShines[] = {
        {"btn_showlight_%d.png", 6}, {"plot_btn_%d.png", 5}, {"effect_qianghua_%d.png", 12}};
    if (shine < Light || shine > Strengthen) return;
    removeBtnEffect();
    // Shine values start at 1 and the table at 0, so Plot = 2 takes the second entry.
    const auto [pattern, count] = kShines[shine - 1];
    Animation* frames = Animation::create(pattern, 1, count, 0.2f);
    shine_ = Sprite::create();
    shine_->setPosition(getContentSize().width / 2, getContentSize().height / 2);
    constexpr float kUsual = 160; // the frames are drawn for buttons of this width
    // Wider buttons stretch the shine, narrower ones leave it unscaled: 240 gives 1.5, 80 gives 1.
    shine_->setScaleX(std::max(1.0f, getContentSize().width / kUsual));
    shine_->runAction(act::loop(frames));
    addChild(shine_);
}

void SFMenuItemImage::removeBtnEffect() {
    if (shine_) shine_->removeFromParent();
    shine_ = nullptr;
}
