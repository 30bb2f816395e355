/*
 * Remembers the outcome of battles under a key made of the numbers of both armies. numbersOf makes
 * the key, find looks it up, and keep stores an outcome along with the foe and whose order it was.
 * findBestOrder searches by foe and heroes instead, so it can bring back an order with other
 * places than the present one.
 */
#include "Classes/advice/KnownBattles.h"

#include <algorithm>

namespace {

// Sorted, so that two armies with the same heroes in different places compare equal.
std::vector<int> heroesOf(const FightArmy& army) {
    std::vector<int> heroes;
    for (const FightTroop& troop : army.troops) {
        if (troop.fid >= 0) heroes.push_back(troop.gid);
    }
    std::ranges::sort(heroes);
    return heroes;
}

} // namespace

// Empty places are written down too, which keeps each number at a fixed position in the key. Names
// are left out, so two foes with equal numbers share one entry.
KnownBattles::Numbers KnownBattles::numbersOf(const FightDuel& duel) {
    Numbers all;
    for (const FightArmy& army : duel.armies) {
        for (const double ratio :
             {army.damageRatio, army.reductionRatio, army.physicalRatio, army.skillRatio, army.stratagemRatio,
              army.dodgeRate, army.blockRate, army.counterRate, army.critRate})
            all.push_back(ratio);
        for (const FightTroop& troop : army.troops) {
            for (const int number :
                 {troop.fid, troop.gid, troop.level, troop.starLevel, troop.leadership, troop.courage,
                  troop.intelligence, troop.soldiers, troop.maxSoldiers, troop.attack, troop.skillAttack,
                  troop.physicalDefence, troop.skillDefence, troop.stratagemDefence})
                all.push_back(number);
            all.insert(all.end(), troop.rates.begin(), troop.rates.end());
        }
    }
    return all;
}

// The pointer leads into the map and holds until the map is cleared.
const KnownBattles::Tried* KnownBattles::find(const Numbers& numbers) const {
    const auto known = all_.find(numbers);
    return known == all_.end() ? nullptr : &known->second.tried;
}

const KnownBattles::Tried& KnownBattles::keep(const Numbers& numbers, const std::string& foe,
                                              const Tried& tried, Finder finder) {
    constexpr size_t kMost = 300;
    // A full map is emptied as a whole, which ends the life of pointers and references handed out
    // before.
    if (all_.size() >= kMost) all_.clear();
    const auto known = all_.find(numbers);
    // An order that the lord has found himself stays his, even when the scout comes upon it later.
    if (known != all_.end() && known->second.finder == Lord) finder = Lord;
    return (all_[numbers] = {foe, tried, finder}).tried;
}

const KnownBattles::Known* KnownBattles::findBestOrder(const FightArmy& own, const std::string& foe) const {
    constexpr double kPride = 0.1; // he had rather hear that he was right
    const std::vector<int> heroes = heroesOf(own);
    const Known* best = nullptr;
    // His own order at 2.05 counts as 2.15 and beats the scout's at 2.10. Between equals the first
    // in the map stays.
    const auto worth = [](const Known& one) {
        return one.tried.record.getScore() + (one.finder == Lord ? kPride : 0);
    };
    for (const auto& [numbers, known] : all_) {
        const bool isMeant = known.foe == foe && heroesOf(known.tried.army) == heroes;
        if (isMeant && (!best || worth(known) > worth(*best))) best = &known;
    }
    return best;
}
