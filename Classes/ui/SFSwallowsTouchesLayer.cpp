/*
 * Enters each layer into onStage_ when it comes onto the stage and erases it when it leaves, so
 * that no pointer stays there to a layer that has gone.
 */
#include "Classes/ui/SFSwallowsTouchesLayer.h"

#include "engine/input/touches.h"
#include "engine/scene/director.h"

using namespace engine;

bool SFSwallowsTouchesLayer::init() {
    if (!Layer::init()) return false;
    setTouchPriority(kTouchPriority);
    setTouchEnabled(true);
    return true;
}

void SFSwallowsTouchesLayer::registerWithTouchDispatcher() {
    touches().add(this, getTouchPriority(), true);
}

void SFSwallowsTouchesLayer::onEnter() {
    onStage_.push_back(this);
    Layer::onEnter();
}

void SFSwallowsTouchesLayer::onExit() {
    std::erase(onStage_, this);
    Layer::onExit();
}
