/*
 * Finds out whether some order of the player's heroes has a good enough chance. The constructor
 * settles what needs no fighting; otherwise order_ holds a search that seek() drives until keep()
 * ends it. The answer is shared through KnownChoices, and a negative one is also set down under
 * the foe's name, which makes every later riddle with him foretold.
 */
#include "Classes/advice/Riddle.h"

#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/KnownChoices.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/system/settings.h"

namespace {

std::string settingFor(const std::string& foe) {
    return player()->settingKey("FORETOLD_" + foe);
}

} // namespace

Riddle::Riddle(const FightDuel& duel) : foe_(duel.armies[1].name), choice_(KnownChoices::choiceOf(duel)) {
    // isSolvable_ stays false, and without order_ the first seek() is over at once.
    if (isForetold(duel)) return;
    isSolvable_ = gameWorld()->getModelFormation()->countMissingMen() > 0; // he reads that, and calls them up
    if (isSolvable_) return;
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
    // keep() is reached only when the search has no more to do, and its false then ends the
    // caller's loop.
    return order_->seek() || keep(order_->getRecord().getChance() >= kChanceWorthAnOrder);
}

bool Riddle::isForetold(const FightDuel& duel) {
    return engine::settings().getBool(settingFor(duel.armies[1].name));
}

bool Riddle::keep(bool isSolvable) {
    if (!isSolvable) engine::settings().setBool(settingFor(foe_), true);
    KnownChoices::shared()->about(choice_).isSolvable = isSolvable_ = isSolvable;
    order_.reset();
    return false;
}
