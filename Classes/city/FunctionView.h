#pragma once

#include "engine/scene/layer.h"
#include "engine/scene/particles.h"

class FunctionView : public engine::Layer {
public:
    static FunctionView* create() { return engine::make<FunctionView>(); }

};
