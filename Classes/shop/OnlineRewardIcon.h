// The chest in the castle's bar that opens after some time in the game: it counts down, and a tap tells what
// will be in it. After the day's last one it is gone until the next day.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CountDownNode.h"

class SFActionEvent;

class OnlineRewardIcon : public engine::Layer {
public:
    static OnlineRewardIcon* create() { return engine::make<OnlineRewardIcon>(); }
    bool init() override;
    void onEnter() override;

private:
    void askForChest();
    void clickIconCallBack();
    void receiveOnlineRewardUpdateResponse(SFActionEvent* event);
    void receiveOnlineRewardRewardResponse(SFActionEvent* event);
    void updateOnlineRewardIcon();

    engine::Ref<SFMenuItemImage> chest_;
    engine::Ref<CountDownNode> countdown_;
    engine::Ref<engine::Sprite> opening_;
    ViewNotify notify_;
};
