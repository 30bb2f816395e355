/*
 * Puts a hero into a player's service by writing him into the lists of the player's saved state,
 * dressing him and, for takeIn, giving him a place in the formation in use.
 */
#include "practice/recruits.h"

#include "practice/gear.h"
#include "practice/heroes.h"
#include "rules/battle/Stratagems.h"

namespace practice {

namespace {

// Nobody has to fight in his shirt.
void outfit(Player& p, int id) {
    enum { Sword = 1, Coat, Manual = 5, Tally };
    const bool isScholar = stratagems::isScholar(p.world.fightTables.hero(id).soldier);
    // A scholar gets rows 5, 2 and 6, anybody else 1, 2 and 6.
    for (const int row : {isScholar ? int(Manual) : int(Sword), int(Coat), int(Tally)}) {
        const int piece = addItem(p, row);
        if (piece < 0) continue;
        findItem(p, piece)->waitsUntil = 0; // he wears it, so it needs no place
        p.findHero(id)->worn()[p.table("eq_" + std::to_string(row))["type"].asInt()] = piece;
    }
}

} // namespace

void enlist(Player& p, int id) {
    // He has to be in the list before outfit() looks him up there.
    p.state["general"]["agl"].append(newHero(p.world, id));
    p.state["general"]["rgl"].append(id);
    outfit(p, id);
}

void takeIn(Player& p, int id) {
    const Json::Value& heroes = p.state["general"];
    if (std::ranges::count(heroes["rgl"], id) || heroes["agl"].size() >= heroes["gm"].asUInt()) return;
    enlist(p, id);
    const int used = p.state["formation"]["df"].asInt();
    Json::Value& places = p.state["formation"]["fl"][used];
    // The first open place with a number below 0 is his; without one he still serves, but stands
    // nowhere.
    for (Json::ArrayIndex place = 0; place < places.size(); ++place) {
        if (places[place].asInt() >= 0 || !isOpen(p, used, int(place))) continue;
        places[place] = id;
        return;
    }
}

} // namespace practice
