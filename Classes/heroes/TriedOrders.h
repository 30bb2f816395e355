// Whether the player has stood better than now. The screen tells it what each order brings.
//
//     const bool isProgress = tried_.judge(now, hisBestInEachFormation);
//     if (const KnownOrder* const better = tried_.getBetter()) ...
#pragma once

#include "Classes/ui/Scout.h"

#include <optional>
#include <vector>

// An order of battle, and what it brings.
struct KnownOrder {
    int formation = -1; // below 0: the one in use
    ModelFormation::Places places = {};
    Prospect prospect = {};
};

class TriedOrders {
public:
    bool judge(const KnownOrder& now, const std::vector<KnownOrder>& best); // is it more than all of them
    void turnElsewhere() { better_.reset(); } // to a formation in which nothing has been judged yet

    const KnownOrder& getJudged() const { return judged_; }
    const KnownOrder* getBetter() const { return better_ ? &*better_ : nullptr; }

private:
    KnownOrder judged_; // the last one
    std::optional<KnownOrder> better_;
};
