// One map of the campaign: its picture, with the armies that the player has beaten, the one that waits for
// him, and a shadow of the one behind it. Round each that he beats the war ends, and he sees how it does;
// once he has beaten all of them the whole land is at peace.
#pragma once

#include "Classes/campaign/ArmyChance.h"
#include "Classes/campaign/MapMark.h"
#include "Classes/campaign/MapPeople.h"
#include "engine/scene/sprite.h"

#include <set>

class ModelWarpathArmyRaw;

class MapPage : public engine::Sprite {
public:
    static MapPage* create(int map) { return engine::make<MapPage>(map); }
    bool init(int map);

    // What the server has told of the map. An army that is new on the road comes into sight.
    void updateTroolList();
    bool isNewsOfPeaceDue() const; // he has won the land, and nobody has told him
    // Who stands at a point of the scene, or nobody. His tag is the army's id.
    engine::Node* armyAt(engine::Point place) const;

    engine::Node* showArmy(int id); // scrolls to it; nothing while it isn't on the map
    void scrollTo(float top);       // where its upper edge stands; it always covers the screen

private:
    bool isWon() const;
    bool isInSight() const;
    engine::Point placeOf(const ModelWarpathArmyRaw& army) const; // of its mark's upper left corner
    engine::Rect wordsOf(const ModelWarpathArmyRaw& army) const;
    bool isWatched() const;
    void awaitHim(); // to show what he has won
    void bringPeace();
    void endDawn();
    void showPeace();   // who is seen only then
    void tellOfPeace(); // once he looks there, and nothing else asks for his attention
    void addArmy(size_t place, MapMark state, int stars = 0); // the place on its road
    void showChance(int army);
    void addFarm(size_t place);

    engine::Ref<engine::Node> armies_, fields_; // those where beaten ones have stood
    int map_ = 0;
    int next_ = 0; // the army that was in sight last
    engine::Ref<ArmyChance> chance_;
    engine::Ref<Sprite> dawn_; // the land as it will be, while it fades in
    engine::Ref<MapPeople> people_;
    std::vector<bool> beaten_; // round whom it is at peace, by their places on the road
    std::set<int> farms_;      // where he has seen them: the armies' ids
    bool isAtPeace_ = false;   // all of it
    bool isTold_ = false;      // by the server: what changes from then on is new to him
    bool wasCalled_ = true;    // by something else, at the last glance
};
