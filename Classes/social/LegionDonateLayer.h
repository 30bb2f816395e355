// Silver for one of the legion's technologies: as much as the player may still give today.
#pragma once

#include "Classes/social/LegionDialog.h"
#include "Classes/ui/SFSlider.h"

class LegionDonateLayer : public LegionDialog {
public:
    static LegionDonateLayer* create(LegionOrder* donation, int technology) {
        return engine::make<LegionDonateLayer>(donation, technology);
    }
    bool init(LegionOrder* donation, int technology);

private:
    bool confirm() override;
    void showAmount();

    engine::Weak<LegionOrder> donation_;
    int technology_ = 0;
    engine::Ref<SFSlider> slider_;
    engine::Ref<engine::Label> amount_;
};
