#include "Classes/ui/SFScale9Sprite.h"

#include "Classes/ui/SFCapInsetMgr.h"
#include "engine/draw/canvas.h"

using namespace engine;

namespace {

// Where the three parts along one axis begin and end: two fixed ends, and between them the part that
// stretches. Where there is too little room, the ends share it.
struct Parts {
    float at[4];
    Parts(float room, float first, float last) {
        const float share = std::min(1.0f, room / std::max(first + last, 1.0f));
        at[0] = 0;
        at[1] = first * share;
        at[2] = room - last * share;
        at[3] = room;
    }
};

} // namespace

SFScale9Sprite* SFScale9Sprite::spriteWithFile(std::string_view file) {
    return make<SFScale9Sprite>(file);
}

SFScale9Sprite* SFScale9Sprite::spriteWithFile(std::string_view file, const Rect& part, const Rect& cuts) {
    Texture* const picture = textures().load(file);
    return spriteWithSpriteFrame(picture ? Frame::create(picture, part) : nullptr, cuts);
}

SFScale9Sprite* SFScale9Sprite::spriteWithFile(std::string_view file, Size size) {
    SFScale9Sprite* sprite = spriteWithFile(file);
    sprite->setContentSize(size);
    return sprite;
}

bool SFScale9Sprite::init(std::string_view file) {
    Texture* const picture = textures().load(file);
    return init(picture ? Frame::create(picture) : nullptr, SFCapInsetMgr::shared()->getCapInsetMap(file));
}

bool SFScale9Sprite::init(Frame* frame, const Rect& cuts) {
    setAnchor(0.5f, 0.5f);
    if (!frame) return true;

    texture_ = frame->getTexture();
    whole_ = frame->getRect();
    const auto [corner, size] = whole_;
    setContentSize(size);
    if (cuts == Rect()) {
        centre_ = {corner.x + size.width / 3, corner.y + size.height / 3, size.width / 3, size.height / 3};
    } else { // beside them a frame of one pixel isn't shown: the marks stand there
        whole_ = {corner.x + 1, corner.y + 1, size.width - 2, size.height - 2};
        centre_ = Rect(corner + cuts.origin, cuts.size).intersect(whole_);
    }
    return true;
}

void SFScale9Sprite::draw() {
    // Rows from the bottom up, in the picture from its lower edge.
    const float u[] = {whole_.left(), centre_.left(), centre_.right(), whole_.right()};
    const float v[] = {whole_.top(), centre_.top(), centre_.bottom(), whole_.bottom()};
    const Parts x(getContentSize().width, u[1] - u[0], u[3] - u[2]);
    const Parts y(getContentSize().height, v[0] - v[1], v[2] - v[3]);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect place = Rect::between(x.at[column], y.at[row], x.at[column + 1], y.at[row + 1]);
            const Rect part = Rect::between(u[column], v[row + 1], u[column + 1], v[row]);
            if (place.size.width <= 0 || place.size.height <= 0) continue;
            if (part.size.width <= 0 || part.size.height <= 0) continue;
            canvas().draw(texture_, place, part, getColor(), getOpacity());
        }
    }
}
