#include "Classes/advice/FreeOrder.h"

#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"

bool FreeOrder::seek() {
    if (found_) return found_->fight() || keep();
    if (!changes_.fight() && !search_.seek()) choose();
    return true;
}

// The patient search ends where he wins often enough; one change may still save men then.
void FreeOrder::choose() {
    const size_t change = changes_.getBest();
    const bool isSearched = search_.getRecord().getScore() > changes_.getRecord(change).getScore();
    formation_ = isSearched ? search_.getFormation() : changes_.getFormation(change);
    FightDuel duel = duel_;
    duel.armies[0] =
        fightideas::lineUp(duel_, placesOf(isSearched ? search_.getArmy() : changes_.getArmy(change)));
    found_.emplace(fightTables(), duel, 0);
}

bool FreeOrder::keep() const {
    FightDuel duel = duel_;
    duel.armies[0] = getArmy();
    KnownBattles::shared()->keep(KnownBattles::numbersOf(duel), duel.armies[1].name, {getArmy(), getRecord()},
                                 KnownBattles::Scout);
    return false;
}
