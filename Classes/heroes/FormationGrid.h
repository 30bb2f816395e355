// The player's own half of the field: the places of a formation on the ground, and who stands in them.
// Whoever goes to another place is seen on his way.
//
//     grid_->show({.formation = 0, .places = places, .isFacing = true});
//     const int place = grid_->getPlaceUnder(touch);
#pragma once

#include "Classes/heroes/FormationTroop.h"

#include <functional>
#include <map>

class FormationGrid : public engine::Node {
public:
    using Places = ModelFormation::Places;
    struct Line {
        int formation = -1, level = 0;
        Places places = {};
        bool isFacing = false;        // a foe, who needs the other half
        int chosen = -1, lifted = -1; // heroes
        bool operator==(const Line&) const = default;
    };

    static FormationGrid* create() { return engine::make<FormationGrid>(); }
    bool init() { return true; }

    void show(const Line& line);
    void showFates(const std::function<Fate(int place)>& fateOf); // nothing when nobody knows
    void glow(int hero, bool isGood);

    int getPlaceUnder(const engine::Touch* touch) const; // also a closed one; below 0: none
    Node* getTroop(int hero) const;
    void setLanding(int place); // the ground there answers to a finger; below 0: none does
    void drop(int hero, engine::Point at, float scale); // from there he goes to his place

private:
    engine::Point getPlace(int place) const;
    void layOut();
    void addClosed(int place);
    engine::Label* lotOf(int place) const;
    void lineUp();
    void study(); // what opens the closed ones

    Line line_;
    std::map<int, engine::Ref<FormationTroop>> troops_; // by hero
    engine::Ref<Node> ground_, words_;                  // under the troops, and over them
    std::map<int, engine::Ref<Node>> grounds_;          // by place
    int landing_ = -1;
};
