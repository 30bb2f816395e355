/*
 * Shows the gift of a tutorial step as a closed box over the current scene, claims it from the
 * server on a tap and then shows what was in it. A box comes from guide::openReward, when a step
 * closes, or from bringBack, which searches the table for gifts still owed; both go through
 * showBox. A tap leads through closeCCWinForm to the server, and receive decides by the answer
 * whether the box opens, leaves or is put aside. Since leave calls bringBack, owed gifts follow
 * one another. Opened gifts are marked in the settings, refused ones only in memory.
 */
#include "Classes/quests/GuideReward.h"

#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGuideReward.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideActions.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/quests/GuideRewardWindow.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"

#include <set>

using namespace engine;
using namespace ui;

namespace {

constexpr int kTag = 810;
constexpr int kArmour = 27; // the first gift: it is handed out with the report of the step
constexpr int kLast = 999;  // steps with a higher number bring nothing

// That he has had it. His record tells so on all of his devices, but maybe not before the next login.
std::string markOf(int gift) {
    return player()->settingKey(formatString("guidereward_%d_", gift));
}

// Progress covers all lower numbers too: at 64, the gifts 27 and 64 both count as opened, whatever
// the local mark says.
bool isOpened(int gift) {
    return gift <= player()->getnoviceProgress() || settings().getBool(markOf(gift));
}

// Those that the server doesn't want to give him in this run of the game.
struct Refused : Singleton<Refused> {
    std::set<int> gifts;
};

bool hasGift(const ModelGuideItem& step) {
    const int gift = step.getNovice();
    return gift > 0 && gift <= kLast && !isOpened(gift) && !Refused::shared()->gifts.contains(gift);
}

// Or the player has gone so far that the step won't come any more, or has done himself what leads to it.
bool isBehind(const ModelGuideItem& step) {
    const int gameStep = GuideMgr::shared()->getGameStep();
    // A step that leads to this one counts as done when at least one of its functions is no longer
    // possible. One without functions never counts, since all_of is true for an empty list.
    const auto isClosed = [&](const ModelGuideItem& before) {
        return before.getFollowGuidId() == step.getid_() &&
               !std::ranges::all_of(before.getFunction(), guide::isPossible);
    };
    return (step.getUntil() && gameStep >= step.getUntil()) ||
           GuideProgressMgr::shared()->getIsFinish(convertToString(step.getid_()), GuideProgressMgr::Step) ||
           (gameStep >= step.getGameStep() &&
            std::ranges::any_of(gameWorld()->getModelGuide()->getGuideData(), isClosed));
}

Node* currentScene() {
    return scenes()->getCurrentScene();
}

void report(int gift) {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.earnLessonGift, gift);
}

// One after the other. There is none for a gift that the table doesn't know.
bool showBox(int gift) {
    // The false lets bringBack go on to the next gift. True is also the result when a box already
    // stands there: no second one is added, and the gift stays unopened, so that a later bringBack
    // finds it.
    if (GuideReward::getReward(gift).empty()) return report(gift), false;
    if (!currentScene()->getChildByTag(kTag))
        currentScene()->addChild(GuideReward::guideRewardNode(gift), SceneOrder::Boards, kTag);
    return true;
}

void bringBack() {
    constexpr struct {
        int gift, event; // that follows
    } kEvents[] = {{kArmour, lesson::Gift27},
                   {64, lesson::Gift64},
                   {104, lesson::Gift104},
                   {102, lesson::Gift102},
                   {210, lesson::Gift210}};
    if (!GuideProgressMgr::shared()->isKnown()) return; // he comes home more than once
    for (const auto& known : kEvents) {
        if (isOpened(known.gift)) hooks::GuideMgr::triggerGuideEvent(known.event); // he may have missed it
    }
    // Ends at the first gift that has a box; leave starts the search again for the next.
    for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) {
        if (hasGift(step) && isBehind(step) && showBox(step.getNovice())) return;
    }
}
const auto answered = hooks::GuideReward::bringBack.answer(bringBack);

} // namespace

bool guide::openReward(const ModelGuideItem& step) {
    return hasGift(step) && showBox(step.getNovice());
}

std::vector<Reward> GuideReward::getReward(int gift) {
    constexpr int kKinds[] = {Reward::Item, Reward::Silver, Reward::Food, Reward::Prestige, Reward::Gold};
    std::vector<Reward> rewards;
    for (const RewardDataCnverstation& entry :
         ModelGuideReward::shared()->getRewardConversation(gift).getGuideRewardData()) {
        // A negative type becomes a huge size_t and is skipped like one beyond the table. Each
        // argument makes a reward of its own: an entry for silver with 500 and 200 gives two. For
        // gear the argument is the equipment's id and the amount is 1.
        const size_t type = size_t(entry.getRewardType());
        if (type >= std::size(kKinds)) continue;
        for (const int argument : entry.getArg()) {
            if (type == RewardDataCnverstation::Gear)
                rewards.push_back({Reward::Item, 1, argument,
                                   gameWorld()->getModelEquipment()->getEquipmentRaw(argument).getName()});
            else
                rewards.push_back({kKinds[type], argument});
        }
    }
    return rewards;
}

bool GuideReward::init(int gift) {
    if (!CCWinForm::init()) return false;
    gift_ = gift;
    setModal(TouchPriority::Results);
    add(this, ColourLayer::create({0, 0, 0}, 127));
    box_ = add(this, picture("guide_close_box.png"), {adapterGetScreenCenter()});
    giveName(box_, "gift box");
    fall();
    invitation_ = add(this, picture("reward_box.png"), {adapterGetScreenCenter() + Point{0, -150}});
    // The server hears of these as soon as the box appears, so that the tap has only to ask for
    // the opening.
    if (gift != kArmour) report(gift);
    return true;
}

void GuideReward::ccTouchEnded(Touch* touch) {
    constexpr float kReach = 130;
    const Point place = toLocal(touch), way = place - adapterGetScreenCenter();
    // A square of 260 round the screen's centre, not the outline of the picture: a tap 120 to the
    // side and 125 up still counts.
    const bool isOnBox = std::max(std::abs(way.x), std::abs(way.y)) <= kReach;
    if (isOnBox || (!isOpen_ && invitation_->getBoundingBox().contains(place))) return closeCCWinForm();
    if (!isOpen_) hop();
}

void GuideReward::fall() { // so that nobody takes it for the one before
    constexpr Point kFall{0, -420};
    // Starts 420 above the centre, so that the relative move ends exactly on it.
    box_->setPosition(adapterGetScreenCenter() - kFall);
    box_->runAction(
        act::sequence(act::easeIn(act::moveBy(0.3f, kFall), 2), act::call({this, &GuideReward::hop})));
}

void GuideReward::hop() { // here!
    constexpr Point kUp{0, 40};
    // A tap may come in the middle of a fall or a hop. The moves are relative, so the box has to
    // begin at the centre again or it would drift; together they cancel out: 40 up, 40 down, 12
    // up, 12 down.
    box_->stopAllActions();
    box_->setPosition(adapterGetScreenCenter());
    box_->runAction(act::sequence(act::easeOut(act::moveBy(0.14f, kUp), 2), act::moveBy(0.1f, kUp * -1),
                                  act::moveBy(0.08f, kUp * 0.3f), act::moveBy(0.06f, kUp * -0.3f)));
}

// Claims instead of closing: the box stays on the screen until receive or putAside deals with it.
void GuideReward::closeCCWinForm() {
    if (isOpen_) return; // nobody wants to miss it
    const bool isArmour = gift_ == kArmour;
    (isArmour ? reported_ : claimed_)
        .ask({this, &GuideReward::putAside}, isArmour ? messages.earnLessonGift : messages.openLessonGift,
             gift_);
}

bool GuideReward::keyBackClicked() {
    if (!isOpen_) hop();
    return true;
}

void GuideReward::receive(SFActionEvent* event) {
    using enum answers::LessonGift;
    const auto answer = event->getAnswer(messages.openLessonGift);
    // Marked before open and leave, because both end in bringBack, which would otherwise find the
    // gift unopened and show the same box again.
    if (answer == Done || answer == Had) settings().setBool(markOf(gift_), true);
    if (answer == Done) return open();
    if (answer == Had) return leave();
    showRefusal(answer, {{NoRoom, "StoreHouseView_WareHouseIsFull"}}, "TipMgr_IllegalOpt");
    if (answer == NoRoom) return putAside();
    // From now on hasGift turns this gift down, so that bringBack doesn't offer it at every visit.
    Refused::shared()->gifts.insert(gift_);
    removeFromParent();
}

void GuideReward::open() {
    constexpr float kStay = 2;
    constexpr Point kMouth{0, 26};
    // From here on taps neither claim nor make the box hop; only the timer below ends the view.
    isOpen_ = true;
    if (gift_ == 64) AdMgr::flurryByPlayIDLogEvent("FUNNEL_10_GET_AWARD");
    AudioManager::shared()->playEffect(sound::kOpenDoor);

    const std::vector<Reward> rewards = getReward(gift_);
    box_->removeFromParent();
    invitation_->removeFromParent();
    Node* const chest = add(this, picture("guide_open_box.png"), {adapterGetScreenCenter()});
    std::vector<Node*> gifts;
    for (const Reward& reward : rewards) gifts.push_back(pictureOf(reward));
    Node* const gift = add(chest, line(gifts, 8), {.at = kMouth, .from = Centre, .anchor = Centre});
    gift->setScale(0.2f);
    gift->runAction(act::easeOut(act::together(act::scaleTo(0.4f, 1.2f), act::moveBy(0.4f, {0, 30})), 2));
    add(this, label(text("GuideReward_GetAward", inWords(rewards)), {.size = "size14", .colour = "gold"}),
        {adapterGetScreenCenter() + Point{0, -160}});
    scheduleOnce({this, &GuideReward::leave}, kStay);
}

// Sets no mark, so the gift is still owed and bringBack can show its box again.
void GuideReward::putAside() {
    removeFromParent();
    GuideRewardWindow::show();
}

void GuideReward::leave() {
    // The box has to be out of the scene first: showBox adds none while a child with kTag is
    // there.
    removeFromParent();
    bringBack();
}
