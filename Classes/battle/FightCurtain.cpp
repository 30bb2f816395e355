#include "Classes/battle/FightCurtain.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;

namespace {

constexpr int kTag = 200;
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
    curtain->closed_ = closed;
    scene()->addChild(curtain, 136, kTag);
}

bool FightCurtain::init() {
    if (!ColourLayer::init()) return false;
    frames().loadSheet("combat.plist");
    setModal(TouchPriority::Results);
    blades_ = Sprite::create();
    blades_->setPosition(adapterGetScreenCenter());
    addChild(blades_);
    runAction(act::sequence(act::fadeIn(0.3f), act::call({this, &FightCurtain::meet})));
    return true;
}

void FightCurtain::meet() {
    blades_->runAction(
        act::sequence(act::animate(Animation::create("Combat_%d.png", 1, 13, kFrame)), act::call(closed_)));
}

void FightCurtain::open(const Callback& parting, const Callback& opened) {
    parting_ = parting;
    opened_ = opened;
    runAction(act::sequence(act::fadeTo(0.5f, 120), act::call({this, &FightCurtain::part})));
}

void FightCurtain::part() {
    parting_();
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
