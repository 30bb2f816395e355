// A battle that nobody foretells: could his heroes win it in any order? Then who stands where is his own
// riddle. Where thinking isn't enough he hears all about it instead, and what would help.
//
//     Riddle riddle(duel);
//     while (riddle.seek()) {} // or a few battles a frame
//     if (riddle.isSolvable()) ...
#pragma once

#include "Classes/advice/FreeOrder.h"

class Riddle {
public:
    explicit Riddle(const FightDuel& duel);
    bool seek(); // false once it is known
    bool isSolvable() const { return isSolvable_; }

private:
    bool keep(bool isSolvable); // for all who ask again

    KnownBattles::Numbers choice_;
    std::optional<FreeOrder> order_; // while it isn't known
    bool isSolvable_ = false;
};
