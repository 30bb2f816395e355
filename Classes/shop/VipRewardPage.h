// A page of the VIP window: the gift bag of a VIP level.
#pragma once

#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/ui/DraggedContent.h"

ModelChargeGift loadVipBag(int level); // an empty one where there is none

class VipRewardPage : public DraggedContent {
public:
    static constexpr engine::Size kSize{760, 230};

    static VipRewardPage* create(int level) { return engine::make<VipRewardPage>(level); }
    bool init(int level);
};
