// What the player's moves have changed: for whom the last one, and how many battles all of them since he has
// come to this foe.
//
//     change_.settle(places, *outlook_, *grid_, *foes_); // as they stand now, once that is certain
//     news_->showBattle(change_.getGain(*outlook_), words, missing);
#pragma once

#include "Classes/heroes/FormationFoes.h"
#include "Classes/heroes/FormationGrid.h"

#include <optional>

class FormationChange {
public:
    // Whose fate is another one glows, on both sides, for the better or the worse.
    void settle(const ModelFormation::Places& places, const Outlook& outlook, FormationGrid& grid,
                FormationFoes& foes);
    void begin() { *this = {}; }               // with another foe
    int getGain(const Outlook& outlook) const; // also of an order that he only thinks over

private:
    std::optional<int> first_; // battles of ten that he would have won as he came
    ModelFormation::Places places_;
    std::map<int, Fate> own_, foes_; // by hero, and by place
};
