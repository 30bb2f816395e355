#include "engine/draw/softedges.h"

#include "engine/draw/canvas.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {
const SoftEdges* present = nullptr;
}

SoftEdges::SoftEdges(const Rect& place, float width)
    : left_(place.left()), right_(place.right()), width_(width), outer_(std::exchange(present, this)) {}

SoftEdges::~SoftEdges() {
    present = outer_;
}

void SoftEdges::soften(Vertex& vertex) {
    if (!present) return;
    const float inside = std::min(vertex.x - present->left_, present->right_ - vertex.x) / present->width_;
    if (inside >= 1) return;
    for (uint8_t* const part : {&vertex.r, &vertex.g, &vertex.b, &vertex.a})
        *part = uint8_t(float(*part) * std::max(0.0f, inside));
}

} // namespace engine
