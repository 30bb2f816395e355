/*
 * Keeps findings about a battle under a key that doesn't depend on how the heroes stand at the
 * moment. choiceOf makes that key and about gives the entry for it, to read or to fill.
 */
#include "Classes/advice/KnownChoices.h"

#include "Classes/advice/FightIdeas.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"

#include <functional>

KnownBattles::Numbers KnownChoices::choiceOf(const FightDuel& against) {
    FightDuel duel = against;
    std::vector<const ModelHero*> heroes;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) heroes.push_back(&hero);
    // The heroes with the most soldiers go first, whatever their present places. A stable sort
    // leaves equals in the order of the list, so the same heroes give the same key.
    std::ranges::stable_sort(heroes, std::greater(), &ModelHero::getSoldierNumMaxByCaclulateAtts);
    ModelFormation::Places best;
    for (const ModelHero* const hero : heroes) best.push_back(hero->getRid());
    // Cuts off heroes beyond the last place, or marks the places left over as empty with -1.
    best.resize(ModelFormation::PLACES, -1);
    duel.armies[0] = fightideas::lineUp(duel, best);
    KnownBattles::Numbers choice = KnownBattles::numbersOf(duel);
    // One number for each formation, 0 for one that isn't offered, so a newly opened formation
    // makes a new key.
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation)
        choice.push_back(
            gameWorld()->getModelFormation()->isOffered(formation) ? formations::countPlaces(formation) : 0);
    choice.push_back(gameWorld()->getModelFormation()->getDefaultId());
    return choice;
}

// A new key gets an empty entry. Only a new one can make a full map be emptied, and then
// references given out earlier are gone.
KnownChoices::Known& KnownChoices::about(const KnownBattles::Numbers& choice) {
    constexpr size_t kMost = 100;
    if (all_.size() >= kMost && !all_.contains(choice)) all_.clear();
    return all_[choice];
}
