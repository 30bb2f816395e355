// A picture that can be drawn at any size: its corners keep theirs, its edges stretch along themselves, its
// middle fills the rest. Panels, frames, separator lines and the grounds of rows are made of it.
#pragma once

#include "engine/draw/texture.h"
#include "engine/scene/node.h"

class SFScale9Sprite : public engine::Node {
public:
    static SFScale9Sprite* spriteWithFile(std::string_view file); // a missing picture draws nothing
    static SFScale9Sprite* spriteWithFile(std::string_view file, engine::Size size);
    bool init(std::string_view file);

    void draw() override;

private:
    engine::Ref<engine::Texture> texture_;
    engine::Rect whole_, centre_; // what is shown of the picture, and what of it stretches; y from the top
};
