// A VIP button for the castle's bar that turns into a gift while a bag waits. The castle keeps it hidden,
// since its own button has a mark for that; an operator's build may show it instead.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/layer.h"

class SFActionEvent;
class SFMenuItemImage;

class VipIcon : public engine::Layer {
public:
    static VipIcon* create() { return engine::make<VipIcon>(); }
    bool init() override;

private:
    void clickVipIcon();
    void receiveVipGiftResponse(SFActionEvent* event);
    void show(bool hasGift);

    engine::Ref<SFMenuItemImage> button_;
    engine::Ref<engine::Node> marker_; // behind the button
    ViewNotify notify_;
};
