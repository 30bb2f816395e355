// Before a siege: both sides gather on the field.
#pragma once

#include "Classes/battle/WaitFieldSprite.h"
#include "engine/scene/layer.h"

class MultiFightGrouping : public engine::Layer {
public:
    static MultiFightGrouping* create() { return engine::make<MultiFightGrouping>(); }
    bool init() override;

    void updateGrouping(const ModelSeigeTeamInfo& team);
    void updateAndCheckBoost(const std::string& name, int boosts);
    engine::Node* getBg() const { return ground_; }

private:
    engine::Ref<engine::Node> ground_;
    std::array<engine::Ref<WaitFieldSprite>, 2> fields_;
};

// A picture over the whole screen, whatever its shape, with places of 960 x 640.
engine::Node* battleGround(int number);
