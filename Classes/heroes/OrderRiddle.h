// Somebody else would stand better. The player hears of it when he asks, each time one thing more, or finds
// out by himself.
//
//     riddle_.pose(solution, now);
//     if (riddle_.isOpen(now, prospect)) hints.giveNext(foe, now.places);
#pragma once

#include "Classes/heroes/TriedOrders.h"

#include <string>

class OrderRiddle {
public:
    using Places = ModelFormation::Places;
    struct Stand { // how he stands, and against whom
        ModelFormation::Line foes;
        int formation = -1;
        Places places;
        bool operator==(const Stand&) const = default;
    };

    void pose(const KnownOrder& solution, const Stand& now);
    bool isOpen(const Stand& now, const Prospect& best) const; // while he knows nothing as good
    const KnownOrder& getSolution() const { return solution_; }

    // Only a move can solve it, and neither more men nor an order that somebody else has found.
    void move(const Places& places) { moved_ = places; }
    void judge(const Stand& now, const Prospect& prospect, bool isHisOwnProgress);
    bool isSolved(const Stand& now) const;
    bool isSolvedAtOnce() const { return solvedAfter_ == 1; }

private:
    KnownOrder solution_;
    Stand posed_;  // as he stood then
    Places moved_; // as they stand since his last move, until that has been judged
    Places solved_;
    int solvedIn_ = -1;
    ModelFormation::Line movedAgainst_;
    int moves_ = 0, solvedAfter_ = 0;
};

// What he has been told. Once he has moved somebody, the next hint goes on from there.
class OrderHints {
public:
    using Places = ModelFormation::Places;
    enum Hint { None, Why, Whom, Where };

    Hint getLast(const std::string& foe, const Places& places) const {
        return foe == foe_ && places == places_ ? last_ : None;
    }
    bool hasHelped(const std::string& foe) const { return foe == foe_; }
    void giveNext(const std::string& foe, const Places& places, bool knowsWhy = false);

private:
    std::string foe_;
    Places places_;
    Hint last_ = None;
};
