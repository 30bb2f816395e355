/*
 * Gives each lord a way of fighting and tells which heroes that way calls for. mannerOf() turns
 * his rank in the list by zeal into a Manner, and lineupOf() turns the Manner into a row of a
 * fixed table. Nothing is stored for a lord, so his manner changes if his rank does.
 */
#include "practice/manners.h"

#include "practice/realm.h"

#include <algorithm>

namespace practice {

namespace {

enum Soldiers { // rows of their table
    Swords = 1,
    Spears,
    Lancers,
    Archers,
    Shields,
    HorseArchers,
    Axes,
    Elephants,
    Catapults,
    Storms,
    Thunder,
    Fires,
    GreatFires,
    Dancers,
    Drums,
    Physicians,
    GreatPhysicians,
    Rivers,
    GreatRivers
};

} // namespace

// Manners go round by rank: with a Count of 6, ranks 0, 6 and 12 would share one. A lord who is
// not in the list counts as if he came after its last.
Manner mannerOf(int lord) {
    const std::vector<int>& all = lordsByZeal();
    const auto rank = std::ranges::find(all, lord) - all.begin();
    return Manner(rank % int(Manner::Count));
}

const Lineup& lineupOf(Manner manner) {
    // Rows are picked by the Manner's number, so their order must follow that enum. Being static,
    // the table outlives each reference to it.
    static const Lineup kLineups[] = {
        {105,
         {{1, {Lancers, Elephants}},
          {0, {HorseArchers}},
          {2, {Lancers, Elephants}},
          {4, {HorseArchers}},
          {3, {HorseArchers, Lancers}}}},
        {98,
         {{1, {Shields}},
          {0, {Shields}},
          {4, {Physicians, GreatPhysicians}},
          {2, {Shields}},
          {7, {Physicians, GreatPhysicians}}}},
        {113,
         {{1, {Shields, Swords}},
          {4, {Archers, HorseArchers}},
          {3, {Archers, HorseArchers}},
          {5, {Archers, HorseArchers}},
          {7, {Archers, HorseArchers}}}},
        {112,
         {{1, {Shields}},
          {4, {Fires, GreatFires, Storms, Thunder}},
          {3, {Catapults, Rivers, GreatRivers}},
          {0, {Shields, Swords}},
          {7, {Fires, GreatFires, Rivers, GreatRivers}}}},
        {115,
         {{1, {Lancers}},
          {0, {Swords}},
          {4, {Dancers, Drums}},
          {2, {Swords}},
          {7, {Physicians, GreatPhysicians}}}},
        {86, {{1, {Axes, Spears}}, {0, {Spears}}, {2, {Axes}}, {4, {Spears}}, {7, {Axes}}}},
    };
    return kLineups[size_t(manner)];
}

} // namespace practice
