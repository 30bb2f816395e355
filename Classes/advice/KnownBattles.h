// Battles that have been tried to the end: an order has the same numbers on every screen, and there at once.
// Advice begins with what is known already: how his heroes stood before he moved them, or what the scout has
// found.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "rules/battle/FightTrials.h"

#include <map>

class KnownBattles : public Singleton<KnownBattles> {
public:
    struct Tried {
        FightArmy army;
        FightTrials::Record record;
    };
    using Numbers = std::vector<double>; // two battles with the same ones end alike
    static Numbers numbersOf(const FightDuel& duel);

    const Tried* find(const Numbers& numbers) const;
    enum Finder { Lord, Scout }; // whose order it was
    const Tried& keep(const Numbers& numbers, const std::string& foe, const Tried& tried,
                      Finder finder = Lord);

    struct Known {
        std::string foe;
        Tried tried;
        Finder finder;
    };
    // The order in which these heroes, and nobody else, fared best against him. Nothing when he isn't known.
    const Known* findBestOrder(const FightArmy& own, const std::string& foe) const;

private:
    std::map<Numbers, Known> all_;
};
