// Where nodes draw. Quads of one texture, blend and clip that follow each other become one draw call, and
// what lies outside the screen or the clip, or below what covers it, is never sent. A frame that would look
// like the last one isn't drawn at all, where the host keeps that one on the screen.
//
// A node draws in its own space: while the tree is visited, the canvas knows where that space is on the
// screen and how much of the opacity above is left.
#pragma once

#include "engine/draw/texture.h"

namespace engine {

class Node;

enum class Blend : uint8_t { Normal, Add };

struct Vertex {
    float x, y, u, v;
    uint8_t r, g, b, a; // premultiplied
};

struct Quad {
    Vertex corners[4]; // lower left, lower right, upper left, upper right
};

class Canvas {
public:
    // Drawing, in the space of the node that is being visited.
    void draw(const Texture* texture, const Rect& place, const Rect& part, Colour colour, uint8_t opacity,
              Blend blend = Blend::Normal, bool flipX = false, bool flipY = false); // part: y from the top
    void fill(const Rect& place, Colour colour, uint8_t opacity, Blend blend = Blend::Normal);
    void draw(const Texture* texture, const Quad* quads, size_t count, Blend blend); // ready in scene space

    // All that has been drawn so far can't be seen there: what follows leaves no gap in it.
    void cover(const Rect& place);

    // The space: the transform to the scene and the opacity inherited from above.
    const Transform& getTransform() const { return transform_; }
    float getOpacity() const { return opacity_; }
    Transform
    getPixels() const; // from the scene to the pixels of the screen, or of the texture that is drawn into

    // Clips what follows to a rectangle of the scene, inside the clips around it.
    void pushClip(const Rect& scene);
    void popClip();

    // Draws into a texture instead of the screen, with (0, 0) as its lower left corner.
    void beginTarget(Texture* target, bool clear);
    void endTarget();

    // For the director: one frame. The view is the part of the scene that is seen, the area its place on the
    // screen in pixels; around it the screen is black. False when the screen looks like that already.
    void beginFrame(const Rect& area, const Rect& view);
    bool endFrame();

    // For the host.
    void setLasting(bool lasting); // a frame stays on the screen until the next one is drawn
    void screenLost();             // whatever it showed is gone
    void setWatched(bool watched); // false: frames run as ever, but their drawing is left out
    Image capture(Size frame);     // just drawn, with its bars
    void contextLost();

    struct Count {
        int calls = 0, quads = 0;
    };
    Count getCount() const; // of the last frame

    Canvas();
    ~Canvas();

private:
    friend class Node;
    struct Target;
    uint64_t newSpace() { return ++spaces_; }
    void enter(const Target& target);
    void leave();
    void bind();
    void flush();

    struct Impl;
    std::unique_ptr<Impl> impl_;
    Transform transform_;
    uint64_t space_ = 0, spaces_ = 0; // a number for each transform that nodes were drawn under; 0: none
    float opacity_ = 1;
};

Canvas& canvas();

} // namespace engine
