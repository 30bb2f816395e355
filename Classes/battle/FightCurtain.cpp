/*
 * Hangs a modal layer over the current scene while a battle is made ready, and takes it away in
 * steps. close() fades it in and lets the blades meet, then calls back; await() offers a way out
 * if the wait gets long; open() lifts the silk, shows the field and lets the blades part before
 * the last callback. The static calls find the curtain by its tag, so they keep no pointer to it,
 * and do without it when the scene has changed.
 */
#include "Classes/battle/FightCurtain.h"

#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/draw/readahead.h"
#include "engine/input/touches.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kTag = 200, kSilk = 1;
constexpr float kFrame = 1.0f / 24;

Node* scene() {
    return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
}

} // namespace

FightCurtain* FightCurtain::get() {
    return scene() ? scene()->getChildByTag<FightCurtain>(kTag) : nullptr;
}

void FightCurtain::close(const Callback& closed) {
    if (!scene()) return;
    FightCurtain* curtain = create();
    // init() has already started the fade, but meet() reads this only when that is over, so it may
    // be set after create().
    curtain->closed_ = closed;
    scene()->addChild(curtain, SceneOrder::Curtain, kTag);
}

void FightCurtain::await(const Callback& leave) {
    constexpr float kPatience = 4; // seconds
    FightCurtain* const curtain = get();
    if (!curtain) return;
    curtain->leave_ = leave;
    // The button is made from leave_, which therefore has to be set before this runs.
    curtain->scheduleOnce({curtain, &FightCurtain::showWayOut}, kPatience);
}

void FightCurtain::open(const Callback& parting, const Callback& opened) {
    if (FightCurtain* const curtain = get()) {
        curtain->parting_ = parting;
        curtain->opened_ = opened;
        curtain->lift();
    } else { // the screen has changed meanwhile
        // The caller still gets both calls, in the same order, so the battle goes on without a
        // curtain.
        parting();
        opened();
    }
}

void FightCurtain::remove() {
    if (FightCurtain* const curtain = get()) curtain->removeFromParent();
}

// The last touch is kept in tap_ and compared with where the thing is now, so it may have been
// made after the tap.
bool FightCurtain::wasTapped(const Node* thing) {
    const FightCurtain* const curtain = get();
    return curtain && curtain->tap_ && thing->getWorldBox().contains(*curtain->tap_);
}

bool FightCurtain::ccTouchBegan(Touch* touch) {
    tap_ = touch->getLocation();
    return true;
}

bool FightCurtain::init() {
    if (!ColourLayer::init()) return false;
    readAhead("combat.webp"); // until the blades meet
    frames().loadSheet("combat.plist");
    setModal(TouchPriority::Results);
    Sprite* const silk =
        add(this, picture("fight_curtain.webp"), {.at = adapterGetScreenCenter(), .tag = kSilk});
    silk->setScale(adapterGetCoverScale());
    silk->setOpacity(0);
    silk->runAction(act::fadeIn(0.3f));
    blades_ = Sprite::create();
    blades_->setPosition(adapterGetScreenCenter());
    addChild(blades_);
    // The silk and the layer take the same 0.3 seconds, so it is dark when the blades begin.
    runAction(act::sequence(act::fadeIn(0.3f), act::call({this, &FightCurtain::meet})));
    return true;
}

void FightCurtain::meet() {
    blades_->runAction(
        act::sequence(act::animate(Animation::create("Combat_%d.png", 1, 13, kFrame)), act::call(closed_)));
}

void FightCurtain::showWayOut() {
    wayOut_ = add(this, Node::create(), {.at = adapterGetScreenCenter()});
    add(wayOut_.get(), {{label("FightCurtain_Late"), {{0, -130}}},
                        {button(kRedButton, "FightView_Btn_Back", leave_), {{0, -200}}}});
}

bool FightCurtain::keyBackClicked() {
    // Before the button is there the key has no effect, and lift() clears wayOut_ so that it has
    // none afterwards.
    if (wayOut_) leave_();
    return true;
}

void FightCurtain::lift() {
    // Otherwise the way out could still turn up while the curtain opens.
    unschedule({this, &FightCurtain::showWayOut});
    if (wayOut_) wayOut_->removeFromParent();
    wayOut_ = nullptr;
    setTouchEnabled(false); // he sees the battle, and may skip it
    getChildByTag(kSilk)->runAction(act::fadeTo(0.5f, 0));
    // The layer itself stays half dark, 120 of 255, until part() has called the caller to set up
    // the field.
    runAction(act::sequence(act::fadeTo(0.5f, 120), act::call({this, &FightCurtain::part})));
}

void FightCurtain::part() {
    parting_();
    // The dark is gone after 0.1 seconds, while the blades rest on their first picture until 0.3
    // and then part over the field.
    runAction(act::fadeOut(0.1f));
    blades_->setPicture("Combat_Out_1.png");
    blades_->runAction(act::sequence(act::wait(0.3f),
                                     act::animate(Animation::create("Combat_Out_%d.png", 1, 11, kFrame)),
                                     act::call({this, &FightCurtain::end})));
}

void FightCurtain::end() {
    removeFromParent();
    opened_();
}
