// What the player's last move has changed, or his look at another formation: for whom, and in what way he
// would fare better or worse than in the order that he saw before.
//
//     change_.settle(places, *outlook_, *grid_, *foes_); // as they stand, once that is certain
//     news_->showBattle(change_.tell(places, *outlook_), words, missing);
#pragma once

#include "Classes/heroes/FormationFoes.h"
#include "Classes/heroes/FormationGrid.h"

#include <optional>

class FormationChange {
public:
    // Whose fate is another one glows, on both sides, for the better or the worse.
    void settle(const ModelFormation::Places& places, const Outlook& outlook, FormationGrid& grid,
                FormationFoes& foes);
    void begin() { *this = {}; } // with another foe

    struct News {
        std::string words = {}; // none before he has tried anything
        int gain = 0;           // below 0 for the worse
    };
    News tell(const ModelFormation::Places& places,
              const Outlook& outlook) const; // also while he thinks it over

private:
    ModelFormation::Places places_;
    std::optional<Prospect> now_, before_; // and before the last change
    std::map<int, Fate> own_, foes_;       // by hero, and by place
};
