/*
 * Tries out what a single change would do for the attacker of a duel: one move, one reserve in
 * another's place, or one other formation. Each variant is added to the trials that this class
 * inherits, and formations_ keeps beside them the formation in which each stands. That pairing
 * rests on the order in the constructor: moves and reserves first, then the default formation for
 * all of them, then the other formations. prospectOf turns the record of such trials into what the
 * player is told.
 */
#include "Classes/battle/OneChange.h"

#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightIdeas.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>

OneChange::OneChange(const FightDuel& duel) : FightTrials(fightTables(), duel, 0) {
    for (const fightideas::Move& move : fightideas::findMoves(duel.armies[0])) add(move.army);
    addReserves(duel);
    // Fills up to the present count, so that index for index it matches the armies. addFormations
    // has to come after this, as it appends to both together.
    formations_.resize(getCount(), gameWorld()->getModelFormation()->getDefaultId());
    addFormations(duel);
}

void OneChange::addReserves(const FightDuel& duel) { // in the place of another
    const ModelFormation::Places places = placesOf(duel.armies[0]);
    for (const ModelHero& hero : fightideas::findReserves(duel.armies[0])) {
        for (size_t place = 0; place < places.size(); ++place) {
            if (places[place] < 0) continue;
            // A fresh copy each time, so that exactly one hero is exchanged: two reserves and five
            // filled places make ten armies.
            ModelFormation::Places other = places;
            other[place] = hero.getRid();
            add(fightideas::lineUp(duel, other));
        }
    }
}

void OneChange::addFormations(const FightDuel& duel) {
    const ModelFormation* const model = gameWorld()->getModelFormation();
    const auto& all = model->getFormationList();
    for (int formation = 0; formation < int(all.size()); ++formation) {
        const ModelFormation::Places& places = all[size_t(formation)];
        const bool isEmpty = std::ranges::all_of(places, [](int hero) { return hero < 0; });
        if (isEmpty || formation == model->getDefaultId() || !model->isOffered(formation)) continue;
        add(fightideas::lineUp(duel, places));
        formations_.push_back(formation);
    }
}

// Nobody counts on the stars of an unlikely victory, nor on the men that it spares.
Prospect prospectOf(const FightTrials::Record& record) {
    constexpr int kHalf = 5;
    const int won = inTen(record.getChance());
    // Below five in ten only the chance is given; the other numbers keep their defaults.
    if (won < kHalf) return {won};
    const auto [least, most] = record.getLosses();
    // Both ends of the losses weigh the same: 2 and 4 give 14, which is 8 and 6 together. Fewer
    // losses give a higher number.
    return {won, getStars(record.getLeft()), 20 - least - most};
}
