/*
 * Shows the presents of ModelGiftBag as a row of tappable icons and keeps the row in step with the
 * model. A tap asks the server; its answer takes the present out of the model first, and then
 * either the icons close up or, with none left, GiftsChanged is sent. updateIcon() builds the row
 * anew from the model, while moveAction() only moves what is there. Both need an icon's tag to be
 * the present's id and the icons to stand in the model's order.
 */
#include "Classes/shop/GiftBagView.h"

#include "Classes/models/ModelGiftBag.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Named.h"
#include "engine/actions/action.h"
#include "rules/Messages.h"

#include <algorithm>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(GiftBagView);

namespace {

constexpr size_t kShown = 4; // the others wait behind them
constexpr float kCell = 100, kSlide = 0.5f, kHint = 200;
constexpr int kSliding = 1; // the action

// Index 0 gives x = 50 and index 3 gives 350. Index 4 gives 450, outside the strip's 400, so a
// waiting bag slides in from the right edge.
Point placeOf(size_t index) {
    return {kCell * (float(index) + 0.5f), kCell / 2};
}

ModelGiftBag* presents() {
    return gameWorld()->getModelGiftBag();
}

} // namespace

bool GiftIcon::init() {
    if (!CCSpriteEx::init()) return false;
    frames().loadSheet("giftAction.plist");
    setPicture("sys_rd.png");
    bag_ = add(this, picture("LBGS0001.png"), {.from = Centre, .z = -1});
    return true;
}

void GiftIcon::onEnter() {
    CCSpriteEx::onEnter();
    // A node can enter more than once; without this a second loop would run beside the first.
    bag_->stopAllActions();
    bag_->runAction(act::loop(Animation::create("LBGS000%d.png", 1, 14, 0.1f)));
}

bool GiftBagView::init() {
    constexpr Size kSize{float(kShown) * kCell, kCell};
    if (!CCWinForm::init()) return false;
    ground_ = add(this, panel("gift_bg.png", kSize), {.anchor = DownLeft});
    hint_ = add(this, label("GiftBagView_Hint", {.box = {kHint - 20, 0}}), {.anchor = MiddleLeft});
    strip_ = add(this, Node::create());
    strip_->setContentSize(kSize);
    strip_->setClipping(true);
    // Needs the ground and the hint, so it comes after both are made.
    makeRoom();
    notify_.addObserver(messages.openGift, this, &GiftBagView::receveGift, //
                        LocalMessage::GiftsChanged, this, &GiftBagView::updateIcon);
    return true;
}

void GiftBagView::onEnter() {
    CCWinForm::onEnter();
    updateIcon();
}

// Each at its place, whatever was on its way.
void GiftBagView::updateIcon() {
    if (presents()->getitems().empty()) return closeCCWinForm();
    strip_->removeAllChildren();
    makeRoom();
    size_t index = 0;
    for (const ModelGiftBagItem& present : presents()->getitems()) {
        GiftIcon* const icon = GiftIcon::create();
        icon->setSelectorWithTarget({this, &GiftBagView::onClick, present.getId()});
        icon->setVisible(index < kShown);
        giveName(add(strip_, icon, {.at = placeOf(index++), .tag = present.getId()}), "gift");
    }
}

void GiftBagView::onClick(int present) {
    // moveAction() starts its moves without stopping earlier ones, so a tap counts only when no
    // icon is on its way.
    const auto slides = [](const Ref<Node>& icon) { return icon->getAction(kSliding); };
    if (std::ranges::any_of(strip_->getChildren(), slides)) return;
    opened_.ask({this, &GiftBagView::askAgain}, messages.openGift, present);
}

void GiftBagView::askAgain() { // the server tells of the presents to whoever asks for his target
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.target);
}

void GiftBagView::receveGift(SFActionEvent* event) {
    if (event->getStatus() != 0) return askAgain();
    const int id = json::integer(event->getArgument(1));
    FlyWordView::showFlyWord(json::text(event->getArgument(2)));
    // The model has to lose the present before anything is drawn: makeRoom() takes its count from
    // there.
    presents()->delFromLst(id);
    if (presents()->getitems().empty())
        SFGameSimulator::sendLocal(LocalMessage::GiftsChanged); // the button goes, too
    else
        moveAction(id);
}

// The hint stands beside the bags while they are few.
void GiftBagView::makeRoom() {
    // One present makes 300 with the hint at x = 110; two make 400 with the hint at 210. Three or
    // more make 400 without a hint.
    const size_t count = presents()->getitems().size();
    const bool isHinted = count <= kShown / 2;
    const Size size{float(isHinted ? count : kShown) * kCell + (isHinted ? kHint : 0), kCell};
    const Point beside{float(count) * kCell + 10, kCell / 2};
    setContentSize(size);
    ground_->setContentSize(size);
    // The hint slides only to the left and only if it was seen before, as from two bags to one.
    // When it first appears, from three to two, it is put at its place at once, so its visibility
    // must be changed after this test.
    if (hint_->isVisible() && hint_->getPosition().x > beside.x)
        hint_->runAction(act::moveTo(kSlide, beside)); // behind the last bag
    else
        hint_->setPosition(beside);
    hint_->setVisible(isHinted);
}

// Those behind the opened one close up, and the first that was hidden comes after them.
void GiftBagView::moveAction(int id) {
    strip_->removeChildByTag(id);
    makeRoom();
    size_t index = 0;
    for (const Ref<Node>& icon : strip_->getChildren()) {
        const Point place = placeOf(index);
        icon->setVisible(index++ < kShown);
        // Icons before the opened one are at their place already and get no action. If the second
        // of five goes, the third moves from 250 to 150 and the fifth, now visible, from 450 to
        // 350.
        if (icon->getPosition() != place) icon->runAction(act::moveTo(kSlide, place))->setTag(kSliding);
    }
}
