// Who strikes whom: arrows over the field, for one troop at a time. The player's blows are golden, and go to
// whom they hit first. Those of his foes are red, and as soon as battles have been tried they show what the
// words beside the field say.
//
//     blows_->show({.own = places, .foes = model()->getFoes(), .side = FormationTroop::Own, .place = 4});
#pragma once

#include "Classes/heroes/FormationTroop.h"

#include <vector>

class FormationBlows : public engine::Node {
public:
    using Side = FormationTroop::Side;
    static FormationBlows* create() { return engine::make<FormationBlows>(); }
    bool init() { return true; }

    struct Field {
        ModelFormation::Places own;
        ModelFormation::Line foes;
        Side side = FormationTroop::Own; // whose arrows they are
        int place = -1;                  // below 0: nobody's
        std::vector<int> named = {};     // the places opposite that the words name; none: the first blows
        bool operator==(const Field&) const = default;
    };
    void show(const Field& field);

private:
    int getHero(Side side, int place) const; // below 0: nobody
    bool isShown(Side side, int from, int to) const;
    bool strikes(Side side, int from, int to) const; // with the first blow
    bool isOverWords(engine::Point at) const;        // there they aren't drawn
    void addArrow(Side side, int from, int to);

    Field field_;
};
