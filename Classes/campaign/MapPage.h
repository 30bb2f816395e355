// One map of the campaign: its picture, with the armies that the player has beaten, the one that waits for
// him, and a shadow of the one behind it. Once he has beaten all of them the land is at peace; he sees once
// how it turns.
#pragma once

#include "Classes/campaign/ArmyChance.h"
#include "engine/scene/sprite.h"

class ModelWarpathArmyRaw;

class MapPage : public engine::Sprite {
public:
    static MapPage* create(int map) { return engine::make<MapPage>(map); }
    bool init(int map);

    // What the server has told of the map. An army that is new on the road comes into sight.
    void updateTroolList();
    bool isNewsOfPeaceDue() const; // he has won the land and hasn't seen it at peace
    // Who stands at a point of the scene, or nobody. His tag is the army's id.
    engine::Node* armyAt(engine::Point place) const;

    engine::Node* showArmy(int id); // scrolls to it; nothing while it isn't on the map
    void scrollTo(float top);       // where its upper edge stands; it always covers the screen

private:
    enum State { Beaten, Next, Beyond };
    bool isWon() const;
    bool isInSight() const;
    void awaitPeace(); // until he looks there, and nothing else asks for his attention
    void endWar();
    void showPeace(); // what nobody sees in a war
    void addDefeated(size_t place, State state, int stars = 0);
    void showChance(int army);
    void addCamp(engine::Sprite* marker, const ModelWarpathArmyRaw& army, State state);

    engine::Ref<engine::Node> armies_;
    int map_ = 0;
    int next_ = 0; // the army that was in sight last
    engine::Ref<ArmyChance> chance_;
    bool isAtPeace_ = false, wasCalled_ = true; // by something else, at the last glance
};
