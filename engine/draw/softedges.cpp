/*
 * Scales down vertices near the sides of a place; the newest living object does it and, when it
 * ends, hands back to the one before.
 */
#include "engine/draw/softedges.h"

#include "engine/draw/canvas.h"

#include <algorithm>
#include <utility>

namespace engine {

SoftEdges::SoftEdges(const Rect& place, float width)
    : left_(place.left()), right_(place.right()), width_(width), outer_(std::exchange(present_, this)) {}

SoftEdges::~SoftEdges() {
    present_ = outer_;
}

void SoftEdges::fade(Vertex& vertex) const {
    const float inside = std::min(vertex.x - left_, right_ - vertex.x) / width_;
    if (inside >= 1) return;
    // Alpha too, since colours are premultiplied: 10 inside a width of 40 leaves a quarter.
    for (uint8_t* const part : {&vertex.r, &vertex.g, &vertex.b, &vertex.a})
        *part = uint8_t(float(*part) * std::max(0.0f, inside));
}

} // namespace engine
