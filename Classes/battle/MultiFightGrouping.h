// Before a siege: both sides gather on the field, as the server tells of them.
#pragma once

#include "Classes/battle/WaitFieldSprite.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

class MultiFightGrouping : public engine::Layer {
public:
    static MultiFightGrouping* create() { return engine::make<MultiFightGrouping>(); }
    bool init() override;

private:
    void updateGrouping();
    void updateAndCheckBoost(); // of the player himself

    engine::Ref<engine::Sprite> ground_;
    std::array<engine::Ref<WaitFieldSprite>, 2> fields_;
    ViewNotify notify_;
};

// A picture over the whole screen, whatever its shape, with places of 960 x 640.
engine::Sprite* battleGround(int number);
