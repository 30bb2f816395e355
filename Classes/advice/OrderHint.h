// The way to a better order, and not the order itself: whom to move first, and then which way. Whoever
// follows such hints stands well after a few moves, and has found out by himself where each hero belongs.
//
//     OrderHint hint(duel, better);
//     while (hint.seek()) {} // or a few battles a frame
//     say(hint.getWhom()); // and if he asks again, hint.getWhere()
#pragma once

#include "Classes/ui/Scout.h"
#include "rules/battle/FightTrials.h"

#include <vector>

class OrderHint {
public:
    // The attacker stands as the player sees him. The better order may need another formation than that.
    OrderHint(const FightDuel& duel, const FightArmy& better, int formation = -1);

    bool seek() { return trials_.fight(); }
    const FightTrials::Record& getPresent() const { return trials_.getRecord(0); }
    Reason getWhom() const; // without words when he stands so already
    Reason getWhere() const;

private:
    struct Move {
        int hero, from, to;
    };
    const Move& getBest() const { return moves_[trials_.getBest() - 1]; } // the one that helps most by itself

    Reason whom_, where_;     // when it isn't a move
    std::vector<Move> moves_; // of the trials' armies from the second one on
    FightTrials trials_;
};
