#include "rules/battle/Luck.h"

#include "rules/battle/FightControl.h"

#include <algorithm>
#include <climits>

namespace luck {

namespace {

// An army loses no more than it had, whatever its physicians did.
int lostBy(const FightArmy& army) {
    return int(std::clamp<int64_t>(army.initialSoldiers - army.getAliveSoilderNum(), 0, INT_MAX));
}

// How well it went for the attacker: up to 1 he has only felled such a part of them, above it the rest of his
// own men came home.
double getSuccess(const Fought& fought) {
    const auto& [own, foe] = fought.armies;
    return foe.isDieAll() ? 2 - std::max(0.0, own.getFallen()) : std::max(0.0, foe.getFallen());
}

} // namespace

Fought fight(FightTables& tables, const FightDuel& duel, const std::function<void(FightDuel&)>& draw,
             bool isTutorial) {
    constexpr size_t kTries = 3;
    std::vector<Fought> tries(isTutorial ? 1 : kTries, {duel, {}});
    for (Fought& one : tries) {
        draw(one.duel);
        FightControl control(tables);
        control.setShowFight(isTutorial);
        control.loadData(one.duel);
        control.replay();
        one.armies = control.duelData().armies;
        one.duel.lost = {lostBy(one.armies[0]), lostBy(one.armies[1])};
    }
    const auto middle = tries.begin() + std::ptrdiff_t(tries.size() / 2);
    std::ranges::nth_element(tries, middle, {}, getSuccess);
    return std::move(*middle);
}

} // namespace luck
