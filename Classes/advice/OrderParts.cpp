/*
 * Reads from the player's models what a search for an order may use: formations, open places and
 * the heroes at home.
 */
#include "Classes/advice/OrderParts.h"

#include "Classes/advice/IdeaParts.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"

std::vector<int> orders::findFormations() {
    const ModelFormation* const model = gameWorld()->getModelFormation();
    // The one in use goes in whether it is offered or not, so the list is never empty. An id out
    // of range is clamped: -1 becomes 0.
    std::vector<int> all = {std::clamp(model->getDefaultId(), 0, ModelFormation::COUNT - 1)};
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        if (formation != all[0] && model->isOffered(formation)) all.push_back(formation);
    }
    return all;
}

OrderSearch::Places orders::placesIn(int formation) {
    OrderSearch::Places places{};
    for (int place = 0; place < ModelFormation::PLACES; ++place)
        places[size_t(place)] = gameWorld()->getModelFormation()->isOpenIn(formation, place);
    return places;
}

std::vector<FightTroop> orders::findWaiting(const FightArmy& own) {
    const int left = fightideas::countWaiting(own);
    std::vector<FightTroop> waiting;
    for (const ModelHero& hero : fightideas::findReserves(own)) {
        FightTroop& troop = waiting.emplace_back(fightideas::troopOf(hero, 0, own));
        // Each is reckoned by himself against the same men waiting: with 300 of his own and 200 in
        // the barracks he leads 500 at most.
        troop.soldiers = std::min(troop.soldiers, hero.getSoldierNum() + left);
    }
    return waiting;
}
