// The rules of the kingdom war, and what morale and anger are worth in battle.
#pragma once

#include "engine/scene/layer.h"

class KindomFightHelpView : public engine::Layer {
public:
    static KindomFightHelpView* create() { return engine::make<KindomFightHelpView>(); }
    bool init() override;
};
