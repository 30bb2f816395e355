// A battle that nobody foretells: could his heroes win it in any order? Then who stands where is his own
// riddle. Where thinking isn't enough he hears all about it instead, and what would help; and from then on he
// always does, however strong he has become. With thin ranks he hears nothing: only of those who are missing.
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

    static bool isForetold(const FightDuel& duel); // he has heard how it would end

private:
    bool keep(bool isSolvable); // for all who ask again

    std::string foe_;
    KnownBattles::Numbers choice_;
    std::optional<FreeOrder> order_; // while it isn't known
    bool isSolvable_ = false;
};
