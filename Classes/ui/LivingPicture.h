// A picture in which something always moves: planes one behind the other, which a slow camera passes, and on
// them banners in the wind, fires and smoke. All of it is scenery (see act::scenery).
//
//     LivingPicture* const sea = LivingPicture::create({.pan = {-30, 0}});
//     sea->addPlane(0.2f, "plot_bg_03.jpg");              // far away: it hardly moves
//     Node* const shore = sea->addPlane(1);
//     add(shore, Banner::create("plot_banner_0.webp"), {150, 290});
#pragma once

#include "engine/scene/sprite.h"

class LivingPicture : public engine::Node { // of the window's size, with its middle at its position
public:
    struct Camera { // there and back again; what is near shows all of it
        engine::Point pan = {};
        float zoom = 0.08f;
        float seconds = 18;
    };
    static LivingPicture* create(const Camera& camera) { return engine::make<LivingPicture>(camera); }
    bool init(const Camera& camera);

    // Before those that are there already. Its points count from the lower left corner, its picture stands on
    // the lower edge: what is high and empty only costs time.
    engine::Node* addPlane(float nearness, const char* picture = nullptr);
    // The same with people who blink. Their faces: how far from its left edge.
    engine::Node* addPeople(float nearness, const std::string& picture, const std::vector<float>& faces);

private:
    Camera camera_;
};

// A picture of a banner. What stands at its left edge, the pole, doesn't move.
class Banner : public engine::Sprite {
public:
    static Banner* create(const char* picture) { return engine::make<Banner>(picture); }
    bool init(const char* picture);
    void update(float seconds) override;
    void draw() override;

private:
    float stood_ = 0, wind_ = 0; // seconds since it moved; how far the waves have come
};

// A house in flames: each has a beat of its own, and all of them shine on its roof and on the ground.
class Blaze : public engine::Node {
public:
    static Blaze* create(engine::Size house) { return engine::make<Blaze>(house); }
    bool init(engine::Size house);
    void goOut(); // one flame after the other, and then it is gone

private:
    void addSpark(engine::Point at, float seconds);

    std::vector<engine::Node*> flames_, lights_;
};

void blink(engine::Node* lids, float seconds); // closed ones, over somebody's eyes: seen now and then
engine::Sprite* flame(float seconds = 1);      // stands on the middle of its lower edge
void flicker(engine::Node* light);             // as that of a fire
engine::Sprite* smoke(engine::Colour colour, float seconds = 9); // rises for ever
