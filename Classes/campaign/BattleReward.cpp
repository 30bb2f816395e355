#include "Classes/campaign/BattleReward.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;
using namespace ui;

bool BattleReward::init(int gold, int silver, int prestige, int merit, int food, int orders, int equipId) {
    if (!Layer::init()) return false;
    constexpr float kFrame = 0.05f;
    rewards_ = {{Reward::Gold, gold},         {Reward::Silver, silver}, {Reward::Food, food},
                {Reward::Prestige, prestige}, {Reward::Merit, merit},   {Reward::Orders, orders}};
    if (equipId > 0) {
        const ModelEquipmentRawData& row = gameWorld()->getModelEquipment()->getEquipmentRaw(equipId);
        rewards_.push_back({.kind = Reward::Item, .item = equipId, .name = row.getName()});
        if (row.isGear() && row.getRequireLevel() > gameWorld()->getModelGeneral()->getHighestLevel())
            condition_ = row.getName() + ": " + TarroShare::getWearCondition(row.getRequireLevel());
    }
    setModal(TouchPriority::Results);
    frames().loadSheet("currentItem.plist");
    shade_ = add(this, ColourLayer::create({0, 0, 0}, 127));
    chest_ = add(this, picture("guide_open_box.png"), {adapterGetScreenCenter()});
    Sprite* const glitter = add(chest_.get(), Sprite::create(), {.from = Centre});
    glitter->runAction(act::loop(Animation::create("sdkp_%d.png", 1, 19, kFrame)));
    invitation_ = add(this, label("BattleReward_Open", {.size = "size2", .colour = "gold"}),
                      {adapterGetScreenCenter() + Point{0, -250}});
    return true;
}

void BattleReward::ccTouchEnded(Touch* touch) {
    constexpr float kReach = 130;
    const Point way = toLocal(touch) - adapterGetScreenCenter();
    if (state_ == Open || std::max(std::abs(way.x), std::abs(way.y)) <= kReach) closeCCWinForm();
}

void BattleReward::closeCCWinForm() {
    constexpr float kPress = 0.1f, kSpring = 0.4f;
    if (state_ == Open) {
        removeFromParent();
        return hooks::GuideMgr::triggerGuideEvent(lesson::MapRewarded);
    }
    if (std::exchange(state_, Opening) == Opening) return; // nobody wants to miss it
    AudioManager::shared()->playEffect(sound::kOpenDoor);
    chest_->runAction(act::sequence(act::scaleTo(kPress, 1.1f, 0.8f),
                                    act::elasticOut(act::scaleTo(kSpring, 1)),
                                    act::call({this, &BattleReward::showRewards})));
}

// The chest moves up and makes room for what comes out of it.
void BattleReward::showRewards() {
    constexpr float kAside = 0.3f, kFlight = 0.35f, kNext = 0.15f;
    const Point middle = adapterGetScreenCenter(), top = middle + Point{0, 200};
    shade_->runAction(act::fadeTo(kAside, 215));
    chest_->runAction(act::together(act::moveTo(kAside, top), act::scaleTo(kAside, 0.6f)));
    invitation_->setString(text("GuideView_ClickContinue"));
    invitation_->setVisible(false);
    Label* const condition = add(this, label(condition_, {.size = "size2"}), {middle + Point{0, -210}});
    condition->setVisible(false);

    Node* const rewards = add(this, picturesOf(rewards_), {middle + Point{0, -40}});
    float start = kAside;
    for (const Ref<Node>& reward : rewards->getChildren()) {
        const Point place = reward->getPosition();
        reward->setPosition(rewards->toLocal(toWorld(top)));
        reward->setScale(0);
        reward->runAction(
            act::sequence(act::wait(start), act::together(act::easeOut(act::moveTo(kFlight, place), 2),
                                                          act::scaleTo(kFlight, 1))));
        start += kNext;
    }
    AudioManager::shared()->playEffect(sound::kLevelUp);
    condition->runAction(act::sequence(act::wait(start + kFlight), act::show()));
    invitation_->runAction(
        act::sequence(act::wait(start + kFlight), act::show(), act::call({this, &BattleReward::opened})));
}
