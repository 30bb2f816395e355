// A map that lies under the whole screen and beyond: one finger drags it, two zoom it, and a tap tells a
// place on it. What stands on it are pictures and no buttons, so that a finger may begin anywhere.
//
//     class MineFightLayer : public DraggedMap {
//         void tapOnCityItem(engine::Point place) override; // looks which of its spots lies there
//     };
#pragma once

#include "engine/input/touches.h"
#include "engine/scene/layer.h"

class DraggedMap : public engine::Layer {
public:
    bool init(engine::Size map, float nearest = 0); // so far two fingers enlarge it; 0: nobody zooms it

    engine::Point boundLayerPos(engine::Point position) const; // the next one at which it fills the screen
    void lookAt(engine::Point place);                          // brings it into the middle, as far as it can

    void registerWithTouchDispatcher() override;
    void onExit() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

protected:
    virtual void tapOnCityItem(engine::Point place) = 0; // in the map's space

private:
    float getFarthest() const; // the scale at which it just fills the screen
    void letGo(engine::Touch* touch);
    float getReach() const; // how far two fingers are apart; 0 while there are not two
    void pinch(float dt);
    void scaleLayer(float way, engine::Point around); // the way of two fingers, apart or together

    float nearest_ = 0, reach_ = 0; // the latter when the pinch began
    std::vector<engine::Ref<engine::Touch>> fingers_;
    bool isAlone_ = false;   // no other finger was there when the latest one came
    bool isPinched_ = false; // since the last frame
};
