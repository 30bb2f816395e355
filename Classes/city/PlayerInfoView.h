#pragma once

#include "engine/scene/layer.h"
#include "engine/scene/particles.h"

class PlayerInfoView : public engine::Layer {
public:
    static PlayerInfoView* create() { return engine::make<PlayerInfoView>(); }
    void refresh() {}
    inline static engine::Ref<engine::Particles> mpSystem;
};
