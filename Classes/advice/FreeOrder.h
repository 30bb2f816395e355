// The best order that costs nothing, in any formation. Whoever promises one asks here, and then Formation
// hints at the same one: so both name the same chances. It is sought once, however he stands; but whoever has
// found one as good himself hears of what a single change would still bring there.
//
//     FreeOrder order(duel);   // with his heroes as they stand
//     while (order.seek()) {}  // or a few battles a frame
//     if (prospectOf(order.getRecord()).isWorthAWord(now)) ...
#pragma once

#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/OneChange.h"
#include "Classes/models/ModelFormation.h"
#include "rules/battle/OrderSearch.h"

#include <optional>

class FreeOrder {
public:
    explicit FreeOrder(const FightDuel& duel);
    bool seek();
    static bool isKnown(const FightDuel& duel); // nothing has changed since it was sought

    // Once all has been tried.
    const FightTrials::Record& getRecord() const { return found_->getRecord(1); }
    const FightArmy& getArmy() const { return found_->getArmy(1); }
    int getFormation() const { return formation_; }
    const FightTrials::Record& getPresent() const { return found_->getRecord(0); }

    // Already after the first battles one change of places may stand out, or none be needed.
    bool isAnyoneSure() const;
    double getChanceSoFar() const { return changes_.getRecord(0).getChance(); } // as he stands
    bool isLost() const;                                                        // by far, and no change helps

private:
    bool seekInNext(); // formation; false after the last one
    void take(const FightArmy& army, const FightTrials::Record& record, int formation);
    void choose(const ModelFormation::Places& places, int formation);
    bool lookAround(); // where he stands now; false when that has been done, or another order is better
    bool keep() const; // for all who ask again

    const FightDuel duel_;
    const KnownBattles::Numbers choice_;
    OneChange changes_;
    std::vector<int> formations_; // still to be tried; the last one comes next
    std::optional<OrderSearch> search_;
    FightArmy best_; // so far, with its record and formation
    FightTrials::Record record_;
    int bestIn_ = 0;
    std::optional<FightTrials> found_; // beside how he stands now
    int formation_ = 0;
};
