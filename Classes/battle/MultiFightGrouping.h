// Before a battle of many: both sides gather on the field. Whoever knows them tells of them; other folders do
// so through hooks::MultiFightGrouping.
//
//     MultiFightGrouping* field = MultiFightGrouping::create();
//     field->updateGrouping(*gameWorld()->getModelSeigeTeamInfo()); // with each of its news
#pragma once

#include "Classes/battle/WaitFieldSprite.h"
#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

class MultiFightGrouping : public engine::Layer {
public:
    static MultiFightGrouping* create() { return engine::make<MultiFightGrouping>(); }
    bool init() override;

    void updateGrouping(const ModelSeigeTeamInfo& team);
    void updateAndCheckBoost(const std::string& army, int boosts); // one of them, at once

private:
    engine::Ref<engine::Node> ground_;
    std::array<engine::Ref<WaitFieldSprite>, 2> fields_;
};

// Land over the whole screen, whatever its shape, with places of 960 x 640.
engine::Node* battleGround(const std::string& land);
void showLand(engine::Node* ground, const std::string& land, float lower = 0);
void keepShape(engine::Node* thing); // of what stands on it
