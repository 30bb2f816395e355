// How far the gold that a player has bought has carried him along the VIP levels, from 0 to 10.
#pragma once

#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

class VipBagProgressCell : public engine::Node {
public:
    static VipBagProgressCell* getVipBagProgressCell() { return engine::make<VipBagProgressCell>(); }
    bool init() override;

    void updateProgress();
    int getProgress() const { return progress_; } // ten for each level

private:
    engine::Ref<engine::Sprite> fill_, marker_;
    engine::Ref<engine::Label> gold_, next_;
    int progress_ = 0;
};
