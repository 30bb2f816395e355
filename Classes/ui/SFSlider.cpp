/*
 * Turns a finger's place on a track into a number and draws that number as a filled part and a
 * knob. Every change of value goes through setValue, which clamps it, redraws and sends
 * ValueChanged; follow, letGo and both limit setters rely on that. isUpright_ picks the axis for
 * measuring, drawing and touch. SFSlider_V adds the lever: it starts at its maximum and reports
 * its release through pulled_.
 */
#include "Classes/ui/SFSlider.h"

#include "Classes/ui/Layout.h"

using namespace engine;

namespace {
constexpr Colour kPressed{166, 166, 166}, kFree{255, 255, 255};
}

bool SFSlider::init(std::string_view track, std::string_view progress, std::string_view thumb) {
    track_ = ui::picture(track); // first: the layer's init sets a size
    progress_ = ui::picture(progress);
    thumb_ = ui::picture(thumb);
    if (!SFControl::init()) return false;
    setAnchorPlaces(true);
    setTouchEnabled(true);
    track_->setAnchor(0, 0);
    progress_->setAnchor(0, 0);
    for (Sprite* part : {track_.get(), progress_.get(), thumb_.get()}) addChild(part);
    setContentSize(track_->getContentSize());
    return true;
}

void SFSlider::setContentSize(Size size) {
    // The texture's own size, since show scales the track: a track 10 thick with a knob of 30
    // stays 30 thick at any length.
    const Size thumb = thumb_->getContentSize(), track = track_->getTextureRect().size;
    if (isUpright_)
        size.width = std::max(thumb.width, track.width);
    else
        size.height = std::max(thumb.height, track.height);
    SFControl::setContentSize(size);
    show();
}

void SFSlider::setValue(float value) {
    value_ = std::clamp(value, minimum_, maximum_);
    show();
    sendActionsForControlEvents(ValueChanged);
}

void SFSlider::setMinimumValue(float value) {
    minimum_ = value;
    // Pushes the other limit along, because the clamp in setValue needs them in order: a minimum
    // of 150 over 1 to 100 gives 150 to 150.
    maximum_ = std::max(maximum_, value);
    setValue(value_);
}

void SFSlider::setMaximumValue(float value) {
    maximum_ = value;
    minimum_ = std::min(minimum_, value);
    setValue(value_);
}

void SFSlider::show() {
    const Size size = getContentSize(), track = track_->getTextureRect().size;
    if (track.width <= 0 || track.height <= 0) return; // no such picture
    // An empty range would divide by zero; the knob then stands at the start.
    const float part = maximum_ > minimum_ ? (value_ - minimum_) / (maximum_ - minimum_) : 0;
    for (Sprite* sprite : {track_.get(), progress_.get()}) {
        if (isUpright_) {
            sprite->setScale(1, size.height / track.height);
            sprite->setPosition((size.width - track.width) / 2, 0);
        } else {
            sprite->setScale(size.width / track.width, 1);
            sprite->setPosition(0, (size.height - track.height) / 2);
        }
    }
    if (isUpright_) {
        // The picture's y counts from its top, so the lower part is kept: a quarter of 200 starts
        // at 150 and is 50 high. The track's measures serve for both pictures, which must
        // therefore be of one size.
        progress_->setTextureRect({0, track.height * (1 - part), track.width, track.height * part});
        thumb_->setPosition(size.width / 2, size.height * part);
    } else {
        progress_->setTextureRect({0, 0, track.width * part, track.height});
        thumb_->setPosition(size.width * part, size.height / 2);
        thumb_->setAnchor(0.1f + 0.8f * part, 0.5f); // stays on the track at both ends
    }
}

// --- fingers

void SFSlider::follow(const Touch* touch) {
    const Size size = getContentSize();
    const Point at = toLocal(touch);
    const float part = std::clamp(isUpright_ ? at.y / size.height : at.x / size.width, 0.0f, 1.0f);
    // Only the finger is held to whole numbers; setValue keeps fractions. On 1 to 100, a finger at
    // 66 of 200 points gives 33.67 and so 34.
    setValue(std::nearbyint(minimum_ + part * (maximum_ - minimum_)));
}

bool SFSlider::takes(const Touch* touch) const {
    // A knob may reach beyond its track.
    return getIsEnabled() && (isTouchInside(touch) || thumb_->holds(touch));
}

bool SFSlider::ccTouchBegan(Touch* touch) {
    if (!takes(touch)) return false;
    thumb_->setColor(kPressed);
    follow(touch);
    return true;
}

void SFSlider::letGo() {
    thumb_->setColor(kFree);
    // The value stays, but listeners get one more call once the finger is gone.
    setValue(value_);
}

// --- SFSlider_V

bool SFSlider_V::init(std::string_view track, std::string_view progress, std::string_view thumb) {
    // Before init, which already sizes and draws the slider along this axis.
    isUpright_ = true;
    if (!SFSlider::init(track, progress, thumb)) return false;
    setValue(getMaximumValue());
    return true;
}

void SFSlider_V::ccTouchEnded(Touch* touch) {
    // First the last ValueChanged, then pulled_, which still finds the value where the finger left
    // it.
    SFSlider::ccTouchEnded(touch);
    pulled_(this);
}

void SFSlider_V::ccTouchCancelled(Touch* touch) {
    SFSlider::ccTouchCancelled(touch);
    // pulled_ isn't called, but ValueChanged goes out twice: from letGo with the old value, then
    // from here with the maximum.
    setValue(getMaximumValue());
}
