/*
 * Seeks the order of his army that does best against one foe, a few battles with each call of
 * seek(). Single changes to the present order are fought first, then whole orders in one formation
 * after another, and take() keeps the best so far. The winner is fought once more beside the
 * present order in found_, which getRecord(), getArmy() and getPresent() read, so they need seek()
 * to have returned false. KnownChoices remembers the result under choice_, and a later object for
 * the same choice goes straight to that last comparison.
 */
#include "Classes/advice/FreeOrder.h"

#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/KnownChoices.h"
#include "Classes/advice/OrderParts.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/runtime/SFGameWorld.h"

namespace {

constexpr int kFew = 16; // battles that show something

} // namespace

FreeOrder::FreeOrder(const FightDuel& duel)
    : duel_(duel), choice_(KnownChoices::choiceOf(duel)), changes_(duel),
      formations_(orders::findFormations()) {
    // seekInNext() takes from the back, so this keeps the order of the list: 2, 5, 7 becomes 7, 5,
    // 2, and 2 is tried first.
    std::ranges::reverse(formations_);
    if (const auto best = KnownChoices::shared()->about(choice_).best) choose(best->places, best->formation);
}

bool FreeOrder::isKnown(const FightDuel& duel) {
    return KnownChoices::shared()->about(KnownChoices::choiceOf(duel)).best.has_value();
}

bool FreeOrder::seek() {
    // Each part runs only when the one before it returns false. lookAround() may throw found_ away
    // and start the search again, and keep() returns false, which ends it.
    if (found_) return found_->fight() || lookAround() || keep();
    if (changes_.fight() || (search_ && search_->fight())) return true;
    if (search_) {
        // formation_ still names the formation this search was started for, because seekInNext()
        // changes it only afterwards.
        take(search_->getArmy(), search_->getRecord(), formation_);
    } else {
        take(changes_.getArmy(changes_.getBest()), changes_.getRecord(changes_.getBest()),
             changes_.getFormation(changes_.getBest()));
        // Noted so that lookAround() doesn't try the same single changes again.
        KnownChoices::shared()->about(choice_).around = placesOf(duel_.armies[0]);
    }
    if (!seekInNext()) choose(placesOf(best_), bestIn_);
    return true;
}

// A good order in one formation doesn't mean that there is no better one in another.
bool FreeOrder::seekInNext() {
    if (formations_.empty()) return false;
    formation_ = formations_.back();
    formations_.pop_back();
    FightDuel duel = duel_;
    FightArmy& own = duel.armies[0];
    if (formation_ != gameWorld()->getModelFormation()->getDefaultId())
        own = fightideas::lineUp(duel_, formations::takeOver(placesOf(own), formation_));
    search_.emplace(fightTables(), duel, orders::findWaiting(own), std::vector{orders::placesIn(formation_)});
    return true;
}

// He stays in the one in use, unless another is seen to be better.
void FreeOrder::take(const FightArmy& army, const FightTrials::Record& record, int formation) {
    const int inUse = gameWorld()->getModelFormation()->getDefaultId();
    const bool isElsewhere = formation != inUse, wasElsewhere = bestIn_ != inUse;
    const Prospect now = prospectOf(record), before = prospectOf(record_);
    // Within the same side, in use or elsewhere, the higher score wins. Between the two sides a
    // higher score isn't enough: when neither prospect is seen above the other, the formation in
    // use wins, whichever was tried first.
    const bool isBetter = isElsewhere == wasElsewhere ? record.getScore() > record_.getScore()
                          : isElsewhere               ? now.isSeenAbove(before)
                                                      : !before.isSeenAbove(now);
    if (!record.fights || (record_.fights && !isBetter)) return;
    best_ = army;
    record_ = record;
    bestIn_ = formation;
}

void FreeOrder::choose(const Places& places, int formation) {
    formation_ = formation;
    // Entry 0 is the present order and entry 1 the one added below. The getters rely on these
    // numbers.
    found_.emplace(fightTables(), duel_, 0);
    found_->add(fightideas::lineUp(duel_, places)); // with the men who are there to march out in it
}

bool FreeOrder::isLost() const {
    constexpr double kMany = 0.4; // of the foe's men
    for (size_t change = 0; change < changes_.getCount(); ++change) {
        const FightTrials::Record& record = changes_.getRecord(change);
        // One change with fewer than 16 battles, a single win, or less than 0.4 of the foe's men
        // left standing is enough to keep hope.
        if (record.fights < kFew || record.won || record.getStanding() < kMany) return false;
    }
    return true;
}

bool FreeOrder::isAnyoneSure() const {
    constexpr double kSure = 0.9;
    for (size_t change = 0; change < changes_.getCount(); ++change) {
        const FightTrials::Record& record = changes_.getRecord(change);
        if (record.fights >= kFew && record.getChance() >= kSure) return true;
    }
    return false;
}

bool FreeOrder::lookAround() {
    const bool isDone = KnownChoices::shared()->about(choice_).around == placesOf(duel_.armies[0]);
    // Only an order at least as good as the remembered one is worth looking around.
    if (isDone || getPresent().getScore() < getRecord().getScore()) return false;
    best_ = found_->getArmy(0);
    record_ = getPresent();
    bestIn_ = gameWorld()->getModelFormation()->getDefaultId();
    // With no formations left, seek() tries only the single changes around the present order and
    // then chooses.
    formations_.clear();
    found_.reset();
    return true;
}

bool FreeOrder::keep() const {
    KnownChoices::shared()->about(choice_).best = {placesOf(getArmy()), formation_};
    // The battle is filed under the numbers of the rearranged army, so it is found once he stands
    // that way.
    FightDuel duel = duel_;
    duel.armies[0] = getArmy();
    KnownBattles::shared()->keep(KnownBattles::numbersOf(duel), duel.armies[1].name, {getArmy(), getRecord()},
                                 KnownBattles::Scout);
    return false;
}
