/*
 * Nodes that show pictures. A Sprite draws a Frame, which is a part of a texture; RenderTexture
 * puts a sprite over a texture that can be drawn into, and ProgressBar draws a share of another
 * sprite's picture. setFrame() is where a sprite's frame and size change together, and the other
 * setters of its picture go through it.
 */
#include "engine/scene/sprite.h"

namespace engine {

// --- sprite

bool Sprite::init() {
    setAnchor(0.5f, 0.5f);
    return true;
}

Sprite* Sprite::create(std::string_view name, std::string_view otherwise) {
    Frame* const frame = frames().get(name);
    // A null frame is passed on and gives a sprite that draws nothing, so callers still get a
    // node.
    return createWithFrame(frame || otherwise.empty() ? frame : frames().get(otherwise));
}

Sprite* Sprite::create(Texture* texture) {
    return texture ? createWithFrame(Frame::create(texture)) : create();
}

Sprite* Sprite::createWithFrame(Frame* frame) {
    Sprite* sprite = create();
    sprite->setFrame(frame);
    return sprite;
}

void Sprite::setFrame(Frame* frame) {
    // The same frame again leaves the size alone, even one set by hand since.
    if (frame == frame_) return;
    frame_ = frame;
    setContentSize(frame ? frame->getSize() : Size());
}

void Sprite::setPicture(std::string_view name) {
    if (Frame* frame = frames().get(name)) setFrame(frame);
}

void Sprite::setTextureRect(Rect part) {
    // The part is taken from the texture, not from what was shown before, so a second call doesn't
    // cut the first cut.
    if (frame_) setFrame(Frame::create(frame_->getTexture(), part));
}

void Sprite::draw() {
    if (!frame_) return;
    // Trimmed pictures keep their place within the whole.
    const Size whole = frame_->getSize(), kept = frame_->getRect().size;
    // The offset runs from the middle of the whole to the middle of what was kept. With 100 whole,
    // 60 kept and an offset of 5 the corner lies at 20 + 5 = 25; flipped, at 20 - 5 = 15.
    Point offset = frame_->getOffset();
    if (flipX_) offset.x = -offset.x;
    if (flipY_) offset.y = -offset.y;
    const Point corner{(whole.width - kept.width) / 2 + offset.x,
                       (whole.height - kept.height) / 2 + offset.y};
    canvas().draw(frame_->getTexture(), {corner, kept}, frame_->getRect(), getColor(), getOpacity(), blend_,
                  flipX_, flipY_);
}

// --- render texture

RenderTexture* RenderTexture::create(Size size) {
    return make<RenderTexture>(size);
}

bool RenderTexture::init(Size size) {
    const int width = int(size.width), height = int(size.height);
    // Tested after the cut to whole pixels, so a width of 0.9 is refused too.
    if (width <= 0 || height <= 0) return false;
    sprite_ = Sprite::create(Texture::create(width, height));
    addChild(sprite_);
    return true;
}

void RenderTexture::begin(bool clear) {
    canvas().beginTarget(getTexture(), clear);
}

void RenderTexture::end() {
    canvas().endTarget();
}

Texture* RenderTexture::getTexture() const {
    return sprite_->getTexture();
}

// --- progress bar

ProgressBar* ProgressBar::create(Sprite* picture) {
    return make<ProgressBar>(picture);
}

bool ProgressBar::init(Sprite* picture) {
    if (!picture) return false;
    picture_ = picture;
    setAnchor(0.5f, 0.5f);
    // Read once: a later change of the picture's size doesn't reach the bar, while draw() asks for
    // its texture, part and blend each time.
    setContentSize(picture->getContentSize());
    return true;
}

void ProgressBar::setPercentage(float percentage) {
    // draw() relies on these bounds: beyond them it would reach outside the picture's part.
    percentage_ = std::clamp(percentage, 0.0f, 100.0f);
}

void ProgressBar::setFromRight(bool fromRight) {
    fromRight_ = fromRight;
}

void ProgressBar::draw() {
    const Size size = getContentSize();
    Rect part = picture_->getTextureRect();
    // The place on the stage and the part of the texture shrink by the same share, so nothing is
    // stretched. At 25 from the right, a bar 200 wide is drawn at 150 with width 50, and of a part
    // 400 wide the last 100 are shown.
    Rect place({}, {size.width * percentage_ / 100, size.height});
    if (fromRight_) place.origin.x = size.width - place.size.width;
    const float shown = part.size.width * percentage_ / 100;
    if (fromRight_) part.origin.x += part.size.width - shown;
    part.size.width = shown;
    canvas().draw(picture_->getTexture(), place, part, getColor(), getOpacity(), picture_->getBlend());
}

} // namespace engine
