// A picture that can be drawn at any size: its corners keep theirs, its edges stretch along themselves, its
// middle fills the rest. Panels, frames, separator lines and the grounds of rows are made of it.
#pragma once

#include "engine/draw/texture.h"
#include "engine/scene/node.h"

class SFScale9Sprite : public engine::Node {
public:
    static SFScale9Sprite* spriteWithFile(std::string_view file); // a missing picture draws nothing
    static SFScale9Sprite* spriteWithFile(std::string_view file, engine::Size size);
    // Of a part of a file, or of a sheet's frame. The cuts are those of the middle, counted from the upper
    // left corner of what is shown; without them it is cut into thirds.
    static SFScale9Sprite* spriteWithFile(std::string_view file, const engine::Rect& part,
                                          const engine::Rect& cuts);
    static SFScale9Sprite* spriteWithSpriteFrame(engine::Frame* frame, const engine::Rect& cuts = {}) {
        return engine::make<SFScale9Sprite>(frame, cuts);
    }
    static SFScale9Sprite* spriteWithSpriteFrameName(std::string_view name, const engine::Rect& cuts = {}) {
        return spriteWithSpriteFrame(engine::frames().get(name), cuts);
    }
    bool init(std::string_view file);
    bool init(engine::Frame* frame, const engine::Rect& cuts);

    void draw() override;

private:
    engine::Ref<engine::Texture> texture_;
    engine::Rect whole_, centre_; // what is shown of the picture, and what of it stretches; y from the top
};
