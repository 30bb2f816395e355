// The best order that the player could give against an attacker's foe: in any of his formations, also with
// heroes who sit at home. It is what somebody patient would find out under Formation.
//
//     BestOrder order(duel);
//     while (order.seek()) {} // or a few battles a frame
//     if (order.getChance() > ...) steps = order.getSteps();
#pragma once

#include "Classes/advice/NextBattle.h"
#include "Classes/models/ModelHero.h"
#include "rules/battle/OrderSearch.h"

class BestOrder {
public:
    // Others could come, too, whom he would recruit for it. Then men are called up for all who aren't in the
    // army yet; without recruits each of them may also come with those whom he has.
    enum Others { Full, AsTheyAre };
    explicit BestOrder(const FightDuel& duel, const std::vector<ModelHero>& recruits = {},
                       Others others = Full);

    bool seek() { return search_.fight(); }
    const FightTrials::Record& getRecord() const { return search_.getRecord(); }
    double getChance() const { return search_.getChance(); }
    const FightArmy& getArmy() const { return search_.getArmy(); }
    int getFormation() const { return formations_[search_.getFormation()]; }

    std::vector<Advice> getSteps(const FightArmy& before) const; // that lead from there to it
    int64_t getPrice() const;                                    // silver, for recruits

private:
    std::vector<ModelHero> recruits_;
    std::vector<int> formations_;
    OrderSearch search_;
};
