/*
 * Opens a chest over the current scene, lets its rewards fly out and waits for a tap to leave.
 * closeCCWinForm() drives this through state_: Closed starts the opening, Opening ignores the
 * call, and Open leaves. Between them the chest's animation calls showRewards(), whose last action
 * calls opened(). show() starts it at once, while a window made with an invitation waits for a tap
 * on the chest or on the words.
 */
#include "Classes/ui/Treasure.h"

#include "Classes/models/BetterGear.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;
using namespace ui;

namespace {
constexpr Point kGoOn{0, -250}; // where he reads that a tap leads on, from the middle
}

void Treasure::show(const std::string& chest, const std::vector<Reward>& rewards) {
    Treasure* const treasure = make<Treasure>(chest, rewards);
    scenes()->getCurrentScene()->addChild(treasure, SceneOrder::Gifts);
    // Despite its name this opens the chest, as state_ is still Closed.
    treasure->closeCCWinForm();
}

bool Treasure::init(const std::string& chest, const std::vector<Reward>& rewards, const char* invitation) {
    if (!Layer::init()) return false;
    constexpr float kFrame = 0.05f;
    const Point middle = adapterGetScreenCenter();
    // createNote() below goes through rewards_, so they have to be stored before it is called.
    rewards_ = rewards;
    setModal(TouchPriority::Results);
    frames().loadSheet("currentItem.plist");
    shade_ = add(this, ColourLayer::create({0, 0, 0}, 127));
    chest_ = add(this, picture(chest), {middle});
    Sprite* const glitter = add(chest_.get(), Sprite::create(), {.from = Centre});
    glitter->runAction(act::loop(Animation::create("sdkp_%d.png", 1, 19, kFrame)));
    invitation_ = add(this,
                      label(invitation ? text(invitation) : "",
                            {.size = "size3", .colour = "gold", .outline = "color_black"}),
                      {middle + (invitation ? Point{0, -118} : kGoOn)}); // where a tap opens the chest
    // The note is prepared now but stays hidden until showRewards() has let the rewards land. With
    // an invitation it offers no button for wearing.
    note_ = add(this, createNote(!invitation), {.at = middle + Point{0, -205}, .anchor = Centre});
    note_->setVisible(false);
    return true;
}

// Speaks of one piece at most. The first gear above the highest hero level gets its condition for
// wearing, and a piece that nobody would wear is passed over for the next. Without anything to say
// it returns an empty node, so note_ can be used without a check.
Node* Treasure::createNote(bool canBeWornNow) {
    for (const Reward& reward : rewards_) {
        const ModelEquipmentRawData& row = gameWorld()->getModelEquipment()->getEquipmentRaw(reward.item);
        if (reward.kind != Reward::Item || !row.isGear()) continue;
        if (row.getRequireLevel() > gameWorld()->getModelGeneral()->getHighestLevel())
            return label(row.getName() + ": " + TarroShare::getWearCondition(row.getRequireLevel()),
                         {.size = "size2"});
        const int wearer = canBeWornNow ? findWearer(reward.item) : -1;
        if (wearer < 0) continue;
        const std::string& hero =
            gameWorld()->getModelGeneral()->getActiveHero(wearer).getHeroRaw().getName();
        SFMenuItemImage* const item =
            button(kGreenButton, "SuperMarket_WearNow", {this, &Treasure::wear, reward.item});
        item->setScale(0.7f);
        giveName(item, "wear");
        return line({label(text("Treasure_Better", hero), {.size = "size2"}), item}, 16);
    }
    return Node::create();
}

void Treasure::wear(int piece) {
    // Who gains by the piece is worked out again at the tap; if it is nobody by now, the view
    // opens at index 0. This has to come before leave(), which may destroy this window: nothing
    // after it touches a member.
    const int wearer = findWearer(piece);
    leave();
    hooks::EnhanceView::open(hooks::EnhanceView::Slots, std::max(0, wearer), 0);
    SFGameSimulator::sendLocal(LocalMessage::WearTheBest);
}

void Treasure::ccTouchEnded(Touch* touch) {
    constexpr float kReach = 130;
    // An unopened chest answers within a square of 260 points round the middle, or on the
    // invitation. Once it is open, a tap anywhere will do.
    const Point place = toLocal(touch), way = place - adapterGetScreenCenter();
    const bool isOnChest = std::max(std::abs(way.x), std::abs(way.y)) <= kReach;
    if (state_ == Open || isOnChest || invitation_->getBoundingBox().contains(place)) closeCCWinForm();
}

void Treasure::closeCCWinForm() {
    constexpr float kPress = 0.1f, kSpring = 0.4f;
    if (state_ == Open) return leave();
    // The exchange lets only the first call through, so impatient taps can't start the sound and
    // the animation twice.
    if (std::exchange(state_, Opening) == Opening) return; // nobody wants to miss it
    AudioManager::shared()->playEffect(sound::kOpenDoor);
    chest_->runAction(act::sequence(act::scaleTo(kPress, 1.1f, 0.8f),
                                    act::elasticOut(act::scaleTo(kSpring, 1)),
                                    act::call({this, &Treasure::showRewards})));
}

// The chest moves up and makes room for what comes out of it.
void Treasure::showRewards() {
    constexpr float kAside = 0.3f, kFlight = 0.35f, kNext = 0.15f;
    const Point middle = adapterGetScreenCenter(), top = middle + Point{0, 200};
    shade_->runAction(act::fadeTo(kAside, 215));
    chest_->runAction(act::together(act::moveTo(kAside, top), act::scaleTo(kAside, 0.6f)));
    // The label that invited him to open the chest is used again for the words about going on, at
    // their own place, and stays hidden until the end.
    invitation_->setString(text("GuideView_ClickContinue"));
    invitation_->setPosition(middle + kGoOn);
    invitation_->setVisible(false);

    Node* const rewards = add(this, picturesOf(rewards_), {middle + Point{0, -40}});
    float start = kAside;
    for (const Ref<Node>& reward : rewards->getChildren()) {
        // The place in the row is kept before the picture is moved to the chest's new position,
        // which is converted from this window's coordinates into those of the row.
        const Point place = reward->getPosition();
        reward->setPosition(rewards->toLocal(toWorld(top)));
        reward->setScale(0);
        reward->runAction(
            act::sequence(act::wait(start), act::together(act::easeOut(act::moveTo(kFlight, place), 2),
                                                          act::scaleTo(kFlight, 1))));
        // Three rewards start at 0.3, 0.45 and 0.6 seconds, the first just as the chest arrives.
        // start ends at 0.75, so note and invitation appear at 1.1, shortly after the last has
        // landed at 0.95.
        start += kNext;
    }
    AudioManager::shared()->playEffect(sound::kLevelUp);
    note_->runAction(act::sequence(act::wait(start + kFlight), act::show()));
    // opened() comes last, so no tap can close the window before everything has been shown.
    invitation_->runAction(
        act::sequence(act::wait(start + kFlight), act::show(), act::call({this, &Treasure::opened})));
}
