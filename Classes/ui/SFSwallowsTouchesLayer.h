// A layer that takes every touch that reaches it, so that nothing behind it is pressed. Each form has one.
#pragma once

#include "engine/scene/layer.h"

class SFSwallowsTouchesLayer : public engine::Layer {
public:
    static constexpr int kTouchPriority = -128;

    static SFSwallowsTouchesLayer* create() { return engine::make<SFSwallowsTouchesLayer>(); }
    bool init() override;

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch*) override { return isShown(); }
    void onEnter() override;
    void onExit() override;

    static const std::vector<const SFSwallowsTouchesLayer*>& onStage() { return onStage_; }

private:
    inline static std::vector<const SFSwallowsTouchesLayer*> onStage_;
};

using MaskLayer = SFSwallowsTouchesLayer;
