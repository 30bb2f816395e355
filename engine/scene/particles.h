// Many small pictures that fly by the rules of a file: rain, snow, sparks. The file is the property list that
// particle editors write. Flying ones move with the node. What flies for ever is scenery (see act::scenery).
#pragma once

#include "engine/draw/canvas.h"
#include "engine/scene/node.h"

#include <memory>

namespace engine {

class Particles : public Node {
public:
    static Particles* create(std::string_view plist); // nothing when missing or broken
    bool init(std::string_view plist);
    Particles();
    ~Particles() override;

    void setRemoveWhenFinished(bool remove) { removeWhenFinished_ = remove; }
    void setBlend(Blend blend) { blend_ = blend; }
    void stop() { active_ = false; } // no new ones; the flying ones end

    void update(float dt) override;
    void draw() override;

private:
    struct Rules;
    struct Particle;
    void give(Particle& particle) const;

    std::unique_ptr<Rules> rules_;
    std::vector<Particle> flying_;
    Ref<Texture> texture_;
    Rect seen_;                   // the part of the picture that isn't empty: 0 to 1, y from the top
    float elapsed_ = 0, due_ = 0; // seconds it has been active, particles still to come
    float stood_ = 0;             // seconds since they moved
    Blend blend_ = Blend::Normal;
    bool active_ = true, removeWhenFinished_ = false;
};

} // namespace engine
