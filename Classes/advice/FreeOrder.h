// The best order that costs nothing. Whoever promises one asks here, and then Formation hints at the same
// one: so both name the same chances.
//
//     FreeOrder order(duel);   // with his heroes as they stand
//     while (order.seek()) {}  // or a few battles a frame
//     if (prospectOf(order.getRecord()).isWorthAWord(now)) ...
#pragma once

#include "Classes/advice/BestOrder.h"
#include "Classes/advice/OneChange.h"

#include <optional>

class FreeOrder {
public:
    explicit FreeOrder(const FightDuel& duel) : duel_(duel), changes_(duel), search_(duel) {}
    bool seek();

    // Once all has been tried.
    const FightTrials::Record& getRecord() const { return found_->getRecord(0); }
    const FightArmy& getArmy() const { return found_->getArmy(0); }
    int getFormation() const { return formation_; }

private:
    void choose();
    bool keep() const; // for all who ask again

    const FightDuel duel_;
    OneChange changes_;
    BestOrder search_;
    std::optional<FightTrials> found_; // with the men who are there to march out in it
    int formation_ = 0;
};
