// An empty place of a fixed width or height, for lines of things.
#pragma once

#include "engine/scene/node.h"

class SFSpacer : public engine::Node {
public:
    static SFSpacer* horizontalSpacer(float width) { return create({width, 0}); }
    static SFSpacer* verticalSpacer(float height) { return create({0, height}); }

private:
    static SFSpacer* create(engine::Size size) {
        SFSpacer* spacer = engine::make<SFSpacer>();
        spacer->setContentSize(size);
        return spacer;
    }
};
