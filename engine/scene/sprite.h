// A picture on the stage.
#pragma once

#include "engine/draw/canvas.h"
#include "engine/scene/node.h"

namespace engine {

class Sprite : public Node {
public:
    static Sprite* create() { return make<Sprite>(); }
    // A frame or a file. Without such a picture the other one, and without both it draws nothing.
    static Sprite* create(std::string_view name, std::string_view otherwise = {});
    static Sprite* create(Texture* texture);
    static Sprite* createWithFrame(Frame* frame);
    bool init() override;

    // A new picture is shown whole and gives the sprite its size.
    void setFrame(Frame* frame);
    void setPicture(std::string_view name); // a frame or a file; a missing one changes nothing
    void setTextureRect(Rect part);
    Texture* getTexture() const { return frame_ ? frame_->getTexture() : nullptr; }
    Rect getTextureRect() const { return frame_ ? frame_->getRect() : Rect(); }

    void setFlipX(bool flip) { flipX_ = flip; }
    void setFlipY(bool flip) { flipY_ = flip; }
    void setBlend(Blend blend) { blend_ = blend; }
    Blend getBlend() const { return blend_; }

    void draw() override;

private:
    Ref<Frame> frame_;
    Blend blend_ = Blend::Normal;
    bool flipX_ = false, flipY_ = false;
};

// A node that is drawn into once (or again) and shows what was drawn.
//
//     RenderTexture* box = RenderTexture::create({200, 80});
//     box->begin(); panel->visit(); box->end();
class RenderTexture : public Node {
public:
    static RenderTexture* create(Size size); // cut to whole pixels, transparent
    bool init(Size size);

    void begin(bool clear = false); // node positions count from the lower left corner
    void end();
    Texture* getTexture() const;
    Sprite* getSprite() const { return sprite_; } // stands in the middle of the node

private:
    Ref<Sprite> sprite_;
};

// A picture of which a part is shown, from one end: 0 to 100 per cent.
class ProgressBar : public Node {
public:
    static ProgressBar* create(Sprite* picture);
    bool init(Sprite* picture);

    void setPercentage(float percentage);
    void setFromRight(bool fromRight);
    void draw() override;

private:
    Ref<Sprite> picture_;
    float percentage_ = 0;
    bool fromRight_ = false;
};

} // namespace engine
