/*
 * Listens for touches as long as the picture stands in a running scene: onEnter signs it on,
 * onExit takes it off again. A finger that goes down and comes up on the picture ends in tapped(),
 * which calls the callback or, in CCSpriteTips with a kind set, opens a tip.
 */
#include "Classes/ui/CCSpriteEx.h"

#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/ShowAllsTipsView.h"
#include "engine/input/touches.h"

using namespace engine;

CCSpriteEx* CCSpriteEx::getCCSpriteEx(std::string_view picture) {
    CCSpriteEx* sprite = make<CCSpriteEx>();
    sprite->setPicture(picture);
    return sprite;
}

// The value is kept for the next onEnter, and handed on for a picture that is listening already.
void CCSpriteEx::setTouchPriority(int priority) {
    priority_ = priority;
    touches().setPriority(this, priority);
}

void CCSpriteEx::onEnter() {
    touches().add(this, priority_, true);
    Sprite::onEnter();
}

void CCSpriteEx::onExit() {
    touches().remove(this);
    Sprite::onExit();
}

bool CCSpriteEx::ccTouchBegan(Touch* touch) {
    return holds(touch);
}

void CCSpriteEx::ccTouchEnded(Touch* touch) {
    // The finger may wander off in between, as long as it comes back before it lifts.
    if (holds(touch)) tapped();
}

// --- CCSpriteTips

CCSpriteTips* CCSpriteTips::getCCSpriteTips(std::string_view picture) {
    CCSpriteTips* sprite = make<CCSpriteTips>();
    sprite->setPicture(picture);
    return sprite;
}

void CCSpriteTips::tapped() {
    if (kind_ == NoTip) return CCSpriteEx::tapped();
    Node* scene = scenes()->getCurrentScene();
    if (!scene) return;
    ShowAllsTipsView* tip = kind_ == Item    ? ShowAllsTipsView::forItem(value_)
                            : kind_ == Piece ? ShowAllsTipsView::forPiece(value_)
                                             : ShowAllsTipsView::forResource(value_);
    // Reckoned from the picture's own priority, so the tip keeps its distance when
    // setTouchPriority has changed that.
    tip->setModal(touches().getPriority(this) - 1);
    tip->pointAt(getWorldBox());
    scene->addChild(tip, SceneOrder::Words);
}
