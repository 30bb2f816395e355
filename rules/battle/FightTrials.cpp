// In each round all who are left fight with the same luck, and the better half goes on: so most battles are
// fought by those between whom it is close. The last round is reckoned by itself. Whoever has come so far has
// been lucky, too.
#include "rules/battle/FightTrials.h"

#include "rules/CampaignRules.h"
#include "rules/battle/FightControl.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <utility>

namespace {

constexpr int kRound = 300, kAtLeast = 16, kLastRound = 300; // battles: of all, and of each
constexpr uint32_t kMostBattles = 10000;                     // of one army, in all rounds
constexpr uint32_t kLastLuck = 1'000'000;                    // of the last round

void addFate(FightTrials::Fate& fate, const FightTroop& before, const FightTroop& after) {
    if (!before.isAlive()) return;
    fate.left += std::min(1.0, double(after.soldiers) / before.soldiers);
    if (!after.isAlive()) {
        ++fate.fell;
        fate.first += !after.fellAfter;
        fate.rounds += after.fellIn + 1;
    }
    fate.harm += after.felled;
    fate.healed += after.healed;
    for (size_t foe = 0; foe < fate.lostTo.size(); ++foe) fate.lostTo[foe] += after.lostTo[foe];
}

// Of these parts, the one that so many are below.
double getQuantile(std::vector<double> parts, double below) {
    if (parts.empty()) return 0;
    // An index from 0, so below must be less than 1: with 10 parts, 0.25 gives index 2, the third
    // smallest. nth_element then puts the right part there without sorting the rest.
    const auto found = parts.begin() + std::ptrdiff_t(below * double(parts.size()));
    std::ranges::nth_element(parts, found);
    return *found;
}

FightTrials::Record::Losses rangeOf(double least, double most) {
    constexpr double kHardly = 0.1; // men: the range holds what it says
    // Losses of 0.12 to 0.405 give 1 to 4: 4.05 less a tenth still rounds up to 4, not 5.
    return {int(10 * least), std::min(9, int(std::ceil(10 * most - kHardly)))};
}

} // namespace

void drawLuck(FightDuel& duel, uint32_t seed) {
    constexpr size_t kNumbers = 60;
    std::mt19937 random(seed);
    duel.randoms.resize(kNumbers);
    // Dropping the lowest bit leaves 31 bits, so the int is never negative.
    for (int& number : duel.randoms) number = int(random() >> 1);
}

int inTen(double chance) {
    constexpr double kAlways = 0.999;
    // 0.58 gives 5.8 + 0.25 and so 6, while 0.57 stays at 5. Whatever is below 0.999 ends at 9 at
    // most.
    return chance < kAlways ? std::min(9, int(10 * chance + kCareInTen)) : 10;
}

FightDuel getNextTry(const FightDuel& lost) {
    FightDuel next = lost;
    next.veil = campaign::kOpen;
    for (FightTroop& troop : next.armies[1].troops) troop.soldiers = troop.nextTime;
    next.armies[1].initialSoldiers = next.armies[1].getAliveSoilderNum();
    return next;
}

double FightTrials::Record::getLeft(double unlucky) const {
    if (!won) return 0;
    const double chance = getChance(), lost = 1 - double(won) / fights;
    const double below = luck::getPartBelow(1 - chance + unlucky * chance); // of all battles
    // left holds victories only, so the part of all battles is moved down by those not won and
    // stretched: with a fifth not won, 0.3 becomes (0.3 - 0.2) / 0.8 = 0.125 of the victories.
    return getQuantile(left, std::max(0.0, below - lost) / (1 - lost));
}

FightTrials::Record::Losses FightTrials::Record::getLosses() const {
    return rangeOf(1 - getLeft(1 - kSeldom), 1 - getLeft(kSeldom));
}

// Each step of earlier starts the seeds 10000 further on: 3 begins at 30000. The last round leaves
// this row and starts at kLastLuck whatever earlier was.
FightTrials::FightTrials(FightTables& tables, const FightDuel& report, size_t side, size_t earlier)
    : tables_(tables), duel_(report), side_(side), luck_(uint32_t(earlier) * kMostBattles) {
    add(report.armies[side]);
}

size_t FightTrials::add(const FightArmy& army) {
    FightArmy& added = armies_.emplace_back(army);
    added.initialSoldiers = added.getAliveSoilderNum();
    records_.emplace_back();
    rivals_.push_back(armies_.size() - 1);
    return rivals_.back();
}

bool FightTrials::hasBetter() const {
    constexpr double kWorthwhile = 0.1;
    const Record &before = records_.front(), &after = records_[getBest()];
    return after.won >= before.won && after.getScore() >= before.getScore() + kWorthwhile;
}

// One call fights one battle of one rival. The call that fights the very last battle already
// returns false, with that battle in the record.
bool FightTrials::fight() {
    if (!left_) {
        if (isLastRound_) return false;
        chooseRivals();
    }
    if (next_ == 0) drawLuck(duel_, luck_); // all of them fight with it

    const size_t army = rivals_[next_];
    duel_.armies[side_] = armies_[army];
    FightControl control(tables_);
    control.loadData(duel_);
    control.replay();
    const FightArmy &own = control.duelData().armies[side_], &foe = control.duelData().armies[1 - side_];
    Record& record = records_[army];
    for (size_t place = 0; place < own.troops.size(); ++place) {
        addFate(record.fates[0][place], duel_.armies[side_].troops[place], own.troops[place]);
        addFate(record.fates[1][place], duel_.armies[1 - side_].troops[place], foe.troops[place]);
    }
    // Seen from side_, while judge() wants the attacker's view, hence the sign before and after.
    // For a defender in a battle of type None where both armies still stand, 0 becomes 1 and then
    // -1: a loss.
    const int result = int(foe.isDieAll()) - int(own.isDieAll()), attackers = side_ ? -1 : 1;
    const int outcome = judge(duel_.type, attackers * result) * attackers;
    ++record.fights;
    record.won += outcome > 0;
    record.drawn += !outcome;
    record.lead += foe.getFallen() - own.getFallen();
    record.felled += std::max(0.0, foe.getFallen());
    if (outcome > 0) record.left.push_back(1 - std::max(0.0, own.getFallen())); // physicians may save more

    // The seed moves on only when each rival has fought with it; left_ counts such full passes.
    if (++next_ == rivals_.size()) {
        next_ = 0;
        ++luck_;
        --left_;
    }
    return left_ || !isLastRound_;
}

void FightTrials::chooseRivals() {
    const auto isBetter = [this](size_t a, size_t b) {
        return records_[a].getScore() > records_[b].getScore();
    };
    if (!std::exchange(isFirstRound_, false)) {
        // The scores are averages over all rounds so far. The first army is left out of the sort,
        // so it is never dropped: nine rivals become five, then three, then two.
        std::stable_sort(rivals_.begin() + 1, rivals_.end(), isBetter);
        rivals_.resize(1 + rivals_.size() / 2);
    }
    isLastRound_ = rivals_.size() <= 2;
    if (isLastRound_) {
        luck_ = kLastLuck;
        // The earlier battles chose these two, so they are forgotten: both are judged by the same
        // 300 seeds alone.
        for (const size_t army : rivals_) records_[army] = {};
    }
    left_ = isLastRound_ ? kLastRound : std::max(kAtLeast, kRound / int(rivals_.size()));
}
