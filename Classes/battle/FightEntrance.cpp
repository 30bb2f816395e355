/*
 * Picks an army's entrance from the duel's type, sky and background number; only army 1 can Stand
 * or Ambush, while army 0 gets Riders or March.
 */
#include "Classes/battle/FightEntrance.h"

#include <algorithm>

FightEntrance entranceOf(const FightDuel& duel, int army) {
    const auto isOn = [&](std::initializer_list<int> lands) { // numbers of "bg_%d.webp"
        return std::ranges::count(lands, duel.background) > 0;
    };
    const bool isAtHome = duel.type == FightDuel::Lords || duel.type == FightDuel::Farm ||
                          duel.type == FightDuel::Mine || isOn({5, 11, 12, 13, 16, 17, 19});
    const bool isHidden = duel.getSky() == Sky::Fog || duel.getSky() == Sky::Night || isOn({3, 7, 14});
    // Home is tested first: army 1 at a mine in fog stands.
    if (army == 1 && isAtHome) return FightEntrance::Stand;
    if (army == 1 && isHidden) return FightEntrance::Ambush;
    return isOn({1, 8, 10, 18}) ? FightEntrance::Riders : FightEntrance::March;
}
