#include "Classes/campaign/BattleReward.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;
using namespace ui;

bool BattleReward::init(int gold, int silver, int prestige, int merit, int food, int orders, int equipId) {
    if (!Layer::init()) return false;
    constexpr float kFrame = 0.05f;
    rewards_ = {{Reward::Gold, gold},         {Reward::Silver, silver}, {Reward::Food, food},
                {Reward::Prestige, prestige}, {Reward::Merit, merit},   {Reward::Orders, orders}};
    if (equipId > 0) {
        const std::string& name = gameWorld()->getModelEquipment()->getEquipmentRaw(equipId).getName();
        rewards_.push_back({.kind = Reward::Item, .item = equipId, .name = name});
    }
    setModal(TouchPriority::Results);
    frames().loadSheet("currentItem.plist");
    addChild(ColourLayer::create({0, 0, 0}, 127));
    Sprite* const glitter = Sprite::create();
    glitter->runAction(act::forever(act::animate(Animation::create("sdkp_%d.png", 1, 19, kFrame))));
    add(this,
        {{picture("guide_open_box.png"), {adapterGetScreenCenter()}}, {glitter, {adapterGetScreenCenter()}}});
    return true;
}

void BattleReward::ccTouchEnded(Touch* touch) {
    constexpr float kReach = 130, kSeconds = 0.5f;
    const Point way = toLocal(touch) - adapterGetScreenCenter();
    if (isTouched_ || std::max(std::abs(way.x), std::abs(way.y)) > kReach) return;
    isTouched_ = true;
    scheduleOnce({this, &BattleReward::closeCCWinForm}, kSeconds);
}

void BattleReward::closeCCWinForm() {
    constexpr int kOpened = 64;
    const std::vector<Reward> rewards = std::move(rewards_);
    removeFromParent();
    FlyWordView::playScoreAnimation(rewards);
    hooks::GuideMgr::triggerGuideEvent(kOpened);
}
