// A layer that takes every touch while it stands: nothing behind it can be tapped.
#pragma once

#include "Classes/ui/TouchPriority.h"
#include "engine/scene/layer.h"

class SFSwallowsTouchesLayer : public engine::Layer {
public:
    static SFSwallowsTouchesLayer* create() { return engine::make<SFSwallowsTouchesLayer>(); }
    bool init() override {
        setModal(TouchPriority::Buttons);
        return Layer::init();
    }
};

using MaskLayer = SFSwallowsTouchesLayer;
