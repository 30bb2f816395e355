// The way to a better order, and not the order itself: whom to move first, and which way. Whoever follows
// such hints stands well after a few moves, and has found out by himself where each hero belongs.
//
//     OrderHint hint(duel, better);
//     while (hint.seek()) {} // or a few battles a frame
//     say(hint.getWords());
#pragma once

#include "rules/battle/FightTrials.h"

#include <string>
#include <vector>

class OrderHint {
public:
    // The attacker stands as he does now. Below 0 it is the formation in use that suits the better order.
    OrderHint(const FightDuel& duel, const FightArmy& better, int formation = -1);

    bool seek() { return !moves_.empty() && trials_.fight(); }
    std::string getWords() const; // a sentence; empty when he stands so already

private:
    struct Move {
        int hero, from, to;
    };

    std::string words_;       // where there is no move to find
    std::vector<Move> moves_; // of the trials' armies from the second one on
    FightTrials trials_;
};
