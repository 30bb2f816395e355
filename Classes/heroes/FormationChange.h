// What the player's last move has changed, or his look at another formation: for whom, and how many battles
// more or fewer he would win than in the order that he saw before. Where he wins as many, how near he is.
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
        std::string words = {}; // none where nothing has changed
        bool isGood = false;
    };
    News tell(const ModelFormation::Places& places,
              const Outlook& outlook) const; // also while he thinks it over

private:
    struct Chances {
        int won;         // battles of ten
        double standing; // see Outlook
        bool operator==(const Chances&) const = default;
    };
    static Chances chancesOf(const Outlook& outlook) { return {outlook.getChance(), outlook.getStanding()}; }

    ModelFormation::Places places_;
    std::optional<Chances> now_, before_; // and before the last change
    std::map<int, Fate> own_, foes_;      // by hero, and by place
};
