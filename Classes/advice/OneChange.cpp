/*
 * Gathers armies that differ from the player's present one by a single order, so that the base
 * class can fight them all against the same foe. Army 0 is the order as it stands, then come the
 * moves, the reserves and the other formations, and formations_ runs parallel to these indices.
 * prospectOf turns the record of such a trial into the numbers by which steps are compared.
 */
#include "Classes/advice/OneChange.h"

#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>
#include <cmath>

OneChange::OneChange(const FightDuel& duel) : FightTrials(fightTables(), duel, 0) {
    for (const fightideas::Move& move : fightideas::findMoves(duel.armies[0])) add(move.army);
    addReserves(duel);
    // All armies so far, the present one included, stand in the formation in use. This must come
    // after the moves and reserves and before addFormations, which appends one entry for each army
    // it adds.
    formations_.resize(getCount(), gameWorld()->getModelFormation()->getDefaultId());
    addFormations(duel);
}

void OneChange::addReserves(const FightDuel& duel) { // in the place of another
    const ModelFormation::Places places = placesOf(duel.armies[0]);
    for (const ModelHero& hero : fightideas::findReserves(duel.armies[0])) {
        // Five heroes in their places and two at home make ten armies.
        for (size_t place = 0; place < places.size(); ++place) {
            if (places[place] < 0) continue;
            ModelFormation::Places other = places;
            other[place] = hero.getRid();
            add(fightideas::lineUp(duel, other));
        }
    }
}

// As they stand there already, and as a tap under Formation would have those take them over who fight now.
void OneChange::addFormations(const FightDuel& duel) {
    const ModelFormation* const model = gameWorld()->getModelFormation();
    const ModelFormation::Places now = placesOf(duel.armies[0]);
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        if (formation == model->getDefaultId() || !model->isOffered(formation)) continue;
        std::vector<ModelFormation::Places> orders = {formations::takeOver(now, formation)};
        // The list may be shorter than COUNT, hence the check of its size. An order saved there
        // that equals the one taken over is left out, or it would be fought twice.
        const auto& known = model->getFormationList();
        if (size_t(formation) < known.size() && known[size_t(formation)] != orders[0])
            orders.push_back(known[size_t(formation)]);
        for (const ModelFormation::Places& places : orders) {
            const FightArmy army = fightideas::lineUp(duel, places);
            if (army.isDieAll()) continue; // nobody stands there yet
            add(army);
            formations_.push_back(formation);
        }
    }
}

// Nobody counts on the stars of an unlikely victory, nor on the men that it spares.
Prospect prospectOf(const FightTrials::Record& record) {
    constexpr int kHalf = 5;
    const int won = inTen(record.getChance());
    if (isHard(won)) return {.won = won, .felled = int(std::lround(100 * (1 - record.getStanding())))};
    if (won < kHalf) return {won};
    const auto [least, most] = record.getLosses();
    // Both ends of the losses count: from 2 to 4 gives 14.
    return {won, getStars(record.getLeft()), 20 - least - most};
}
