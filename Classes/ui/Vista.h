// A land to its horizon, in a frame, and what stands there: the picture of a place, in the window that speaks
// of it.
//
//     add(box, Vista::create({250, 170}, lands::kHarvest, picture("scene_farm1.png")), {{160, 320}});
#pragma once

#include "Classes/ui/Layout.h"

class Vista : public engine::Node {
public:
    // In front of the sight lies so much of the land, where somebody may stand.
    static Vista* create(engine::Size size, int land, Node* sight, float front = 0) {
        return engine::make<Vista>(size, land, sight, front);
    }
    bool init(engine::Size size, int land, Node* sight, float front);
};
