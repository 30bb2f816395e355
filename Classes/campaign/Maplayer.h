// The campaign's maps side by side. A finger drags sideways to the neighbouring ones, and up and down over
// the present one; a tap chooses an army.
#pragma once

#include "Classes/campaign/MapPage.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/layer.h"

class SFActionEvent;

class Maplayer : public engine::Layer {
public:
    // The chosen army is the sender: its tag is its id.
    static Maplayer* create(int map, const engine::Callback& chosen) {
        return engine::make<Maplayer>(map, chosen);
    }
    bool init(int map, const engine::Callback& chosen);

    int getCurrentMap() const { return map_; } // ShowMap tells of another one
    void moveToLeft(bool next);                // the maps: on to the next one, or back
    void turnTo(int map);                      // or the furthest one that is open

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    enum Way { Nowhere, Sideways, UpAndDown };

    MapPage* pageOf(int map) const; // or nothing: only the neighbours are there
    void updateMaps();
    void addPages(int around); // so many on each side of the present one
    void updateModel();
    void receiveMap(SFActionEvent* event);
    void receiveTurn(SFActionEvent* event);
    void goOn(); // to the front, once he has seen the land at peace that he has won
    void slideTo(int map);
    void arrive();
    void cmd_handder(SFActionEvent* event);

    int map_ = 0, target_ = 0; // the present one, and the one that slides in
    int front_ = 0;            // where he is going
    bool isLed_ = false;       // there, by no finger of his
    bool isHeld_ = false;      // by a finger; others don't count
    Way way_ = Nowhere;        // the first move decides for the whole touch
    engine::Callback chosen_;
    ViewNotify notify_;
};
