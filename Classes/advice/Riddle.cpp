#include "Classes/advice/Riddle.h"

#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/KnownChoices.h"
#include "Classes/runtime/SFGameWorld.h"

Riddle::Riddle(const FightDuel& duel) : choice_(KnownChoices::choiceOf(duel)) {
    if (const std::optional<bool> known = KnownChoices::shared()->about(choice_).isSolvable) {
        isSolvable_ = *known;
        return;
    }
    FightDuel own = duel;
    own.armies[0] = fightideas::lineUp(duel, gameWorld()->getModelFormation()->getDefaultFormation());
    order_.emplace(own);
}

bool Riddle::seek() {
    if (!order_) return false;
    if (order_->isAnyoneSure()) return keep(true);
    if (order_->isLost()) return keep(false); // he needn't wait for whatever another order might do
    return order_->seek() || keep(order_->getRecord().getChance() >= kChanceWorthAnOrder);
}

bool Riddle::keep(bool isSolvable) {
    KnownChoices::shared()->about(choice_).isSolvable = isSolvable_ = isSolvable;
    order_.reset();
    return false;
}
