// While one lives, letters fade towards the left and right end of a place in the scene, instead of being cut
// there:
//
//     void visit() override {
//         const SoftEdges edges(getWorldBox(), 40);
//         Node::visit();
//     }
#pragma once

#include "engine/base/geometry.h"

namespace engine {

struct Vertex;

class SoftEdges {
public:
    SoftEdges(const Rect& place, float width);
    ~SoftEdges();
    SoftEdges(const SoftEdges&) = delete;
    SoftEdges& operator=(const SoftEdges&) = delete;

    static void soften(Vertex& vertex) { // for the canvas, of whatever it draws
        if (present_) present_->fade(vertex);
    }

private:
    void fade(Vertex& vertex) const;

    static inline const SoftEdges* present_ = nullptr;
    float left_, right_, width_;
    const SoftEdges* outer_;
};

} // namespace engine
