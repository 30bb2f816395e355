// Who strikes whom first: arrows over the field, for one troop at a time. The player's blows are golden, and
// those of his foes red.
//
//     blows_->show({.own = places, .foes = model()->getFoes(), .side = FormationTroop::Own, .place = 4});
#pragma once

#include "Classes/heroes/FormationTroop.h"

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
        bool operator==(const Field&) const = default;
    };
    void show(const Field& field);

private:
    int getHero(Side side, int place) const; // below 0: nobody
    bool strikes(Side side, int from, int to) const;
    void addArrow(Side side, int from, int to);

    Field field_;
};
