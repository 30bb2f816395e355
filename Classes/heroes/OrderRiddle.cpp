/*
 * Holds a better order as a riddle, judges whether the player's own move matches it, and doles out
 * hints. A move is noted first and judged later, against the stand last posed.
 */
#include "Classes/heroes/OrderRiddle.h"

#include <algorithm>
#include <utility>

void OrderRiddle::pose(const KnownOrder& solution, const Stand& now) {
    solution_ = solution;
    // Compared before posed_ is overwritten. Against the same foes an earlier solution stays.
    if (posed_.foes != now.foes) solved_.clear();
    posed_ = now;
}

bool OrderRiddle::isOpen(const Stand& now, const Prospect& best) const {
    return posed_ == now && solution_.prospect.isWorthAWord(best);
}

void OrderRiddle::judge(const Stand& now, const Prospect& prospect, bool isHisOwnProgress) {
    // Taking the move out means it is judged once.
    const bool isHisMove = std::exchange(moved_, {}) == now.places;
    // New foes restart the count before this move is added, so solving with the first gives 1,
    // which isSolvedAtOnce looks for.
    if (std::exchange(movedAgainst_, now.foes) != now.foes) moves_ = 0;
    moves_ += isHisMove;
    // Merely returning to the posed places solves nothing.
    const bool isPosed = posed_.foes == now.foes && posed_.places != now.places;
    const bool isAsGood =
        prospect.won >= solution_.prospect.won && !solution_.prospect.isWorthAWord(prospect);
    if (!isHisOwnProgress || !isHisMove || !isPosed || !isAsGood) return;
    solved_ = now.places;
    solvedIn_ = now.formation;
    solvedAfter_ = moves_;
}

bool OrderRiddle::isSolved(const Stand& now) const {
    return posed_.foes == now.foes && solvedIn_ == now.formation && solved_ == now.places;
}

void OrderHints::giveNext(const std::string& foe, const Places& places, bool knowsWhy) {
    // What his move has changed he reads anyhow.
    const Hint known = knowsWhy || hasHelped(foe) ? std::max(getLast(foe, places), Why) : None;
    // Stored after getLast has compared the old values. A new foe gives Why, asking again Whom;
    // after a move it is Whom again, not Why.
    foe_ = foe;
    places_ = places;
    last_ = Hint(known + 1);
}
