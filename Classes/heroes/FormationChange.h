// What the player's moves have changed: for whom the last one, and how many battles all of them since he has
// come to this foe. Where he hardly ever wins, whether the last one has brought him nearer; another formation
// that he looks at is compared with the one in use.
//
//     change_.settle(formation, places, *outlook_, *grid_, *foes_); // as they stand, once that is certain
//     news_->showBattle(change_.tell(places, *outlook_), words, missing);
#pragma once

#include "Classes/heroes/FormationFoes.h"
#include "Classes/heroes/FormationGrid.h"

#include <optional>

class FormationChange {
public:
    // Whose fate is another one glows, on both sides, for the better or the worse.
    void settle(int formation, const ModelFormation::Places& places, const Outlook& outlook,
                FormationGrid& grid, FormationFoes& foes);
    void begin() { *this = {}; } // with another foe

    struct News {
        std::string words = {}; // none where nothing has changed
        bool isGood = false;
    };
    News tell(const ModelFormation::Places& places,
              const Outlook& outlook) const; // also while he thinks it over

private:
    std::optional<int> first_; // battles of ten that he would have won as he came
    int formation_ = -1;
    ModelFormation::Places places_;
    std::optional<double> standing_, before_, inUse_; // see Outlook; before the last move; in that formation
    std::map<int, Fate> own_, foes_;                  // by hero, and by place
};
