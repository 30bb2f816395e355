// What has been found out about a battle in whatever order he may fight it. It is sought once for all that he
// could line up and against whom, however he stands.
#pragma once

#include "Classes/advice/KnownBattles.h"
#include "Classes/models/ModelFormation.h"

#include <optional>

class KnownChoices : public Singleton<KnownChoices> {
public:
    struct Order {
        ModelFormation::Places places;
        int formation;
    };
    struct Known {
        std::optional<Order> best;      // once FreeOrder.h has sought it
        ModelFormation::Places around;  // where he stood when it last tried each single change
        std::optional<bool> isSolvable; // once Riddle.h knows
    };
    static KnownBattles::Numbers choiceOf(const FightDuel& duel);
    Known& about(const KnownBattles::Numbers& choice); // to be read at once, or written

private:
    std::map<KnownBattles::Numbers, Known> all_;
};
