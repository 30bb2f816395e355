/*
 * Climbs from the order in which the heroes stand to a better one by simulated battles, a little
 * with each call of fight(). Each stage is one formation: begin() fills its places, change() swaps
 * two, and a swap that does better over 24 battles stays. When none helps, tryAgain() stirs the
 * order once, finish() hands the best to FightTrials if it is promising, and judge() keeps the
 * record and begins the next stage. Empty places_ mean that no stage is left.
 */
#include "rules/battle/OrderSearch.h"

#include "rules/battle/FightControl.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double kGood = 0.8;       // of his battles won: nobody looks any further
constexpr double kPromising = 0.25; // after the first few: worth being tried to the end

} // namespace

OrderSearch::OrderSearch(FightTables& tables, const FightDuel& duel, const std::vector<FightTroop>& waiting,
                         const std::vector<Places>& formations)
    : tables_(tables), duel_(duel), formations_(formations) {
    stood_.fill(-1);
    for (const FightTroop& troop : duel.armies[0].troops) {
        if (troop.fid < 0) continue;
        stood_[size_t(troop.fid)] = int(troops_.size());
        troops_.push_back(troop);
    }
    standing_ = troops_.size();
    troops_.insert(troops_.end(), waiting.begin(), waiting.end());
    // Stages are taken from the back, so the formations go in from last to first. With two of them
    // and somebody waiting the turns are: 0 with those who stand, 0 with all, 1 with all.
    for (size_t formation = formations.size(); formation-- > 0;) stages_.push_back({formation, true});
    if (!waiting.empty() && !formations.empty()) stages_.push_back({0, false});
    begin();
}

// Everybody keeps his place where it is open, and who has none takes the next one.
void OrderSearch::begin() {
    places_.clear();
    if (stages_.empty()) return;
    stage_ = stages_.back();
    stages_.pop_back();
    const Places& open = formations_[stage_.formation];
    now_ = {};
    std::vector<int> others;
    for (int troop = 0; troop < int(stage_.isWithOthers ? troops_.size() : standing_); ++troop) {
        const auto place = std::ranges::find(stood_, troop) - stood_.begin();
        if (size_t(place) == stood_.size() || !open[size_t(place)]) others.push_back(troop);
    }
    // A hero whose old place is closed here is still in stood_, so he gets a free place before
    // those who merely wait.
    const auto stands = [this](int troop) { return std::ranges::count(stood_, troop) > 0; };
    std::ranges::stable_partition(others, stands); // they come first
    auto next = others.begin();
    for (int place = 0; place < int(open.size()); ++place) {
        if (!open[size_t(place)]) continue;
        places_.push_back(place);
        int troop = stood_[size_t(place)];
        if (troop < 0 && next != others.end()) troop = *next++;
        now_.troops.push_back(troop);
    }
    now_.troops.insert(now_.troops.end(), next, others.end());
    other_ = best_ = {};
    pair_ = 0;
    isSecondTry_ = false;
    untried_ = places_.size() * now_.troops.size();
}

FightArmy OrderSearch::armyOf(const Order& order) const {
    FightArmy army = duel_.armies[0];
    army.troops = {};
    for (size_t i = 0; i < places_.size(); ++i) {
        if (order.troops[i] < 0) continue;
        FightTroop& troop = army.troops[size_t(places_[i])] = troops_[size_t(order.troops[i])];
        troop.fid = places_[i];
    }
    army.initialSoldiers = army.getAliveSoilderNum();
    return army;
}

void OrderSearch::fight(Order& order) {
    FightDuel duel = duel_;
    duel.armies[0] = armyOf(order);
    // The number comes from the count of battles alone: the fifth battle of each order is drawn
    // with the same one, so that orders are compared under like luck.
    drawLuck(duel, uint32_t(order.fights) + 1);
    FightControl control(tables_);
    control.loadData(duel);
    control.replay();
    const auto& [own, foe] = control.duelData().armies;
    const bool isWon = ::judge(duel.type, int(foe.isDieAll()) - int(own.isDieAll())) > 0;
    ++order.fights;
    order.won += isWon;
    // A victory counts 1 and the losses grade it: won with 0.3 of his men and all foes fallen
    // gives 1.7, lost with all of his and 0.4 of theirs gives -0.6.
    order.score += isWon + foe.getFallen() - own.getFallen();
}

// The next two who could change places, one of whom fights. No when each pair has been tried since the last
// change that has helped.
bool OrderSearch::change() {
    const size_t all = now_.troops.size(), pairs = places_.size() * all;
    while (untried_ > 0) {
        --untried_;
        pair_ = (pair_ + 1) % pairs;
        // With 3 places and 5 troops, pair 7 means entries 1 and 2. The second must be the
        // greater, or the same two would come up twice.
        const size_t one = pair_ / all, two = pair_ % all;
        const bool isOnlyGone = two >= places_.size() && now_.troops[two] < 0;
        if (two <= one || now_.troops[one] == now_.troops[two] || isOnlyGone) continue;
        other_ = {.troops = now_.troops};
        std::swap(other_.troops[one], other_.troops[two]);
        return true;
    }
    return false;
}

bool OrderSearch::fight() {
    if (trials_) {
        if (!trials_->fight()) judge();
        return trials_ || !places_.empty();
    }
    if (places_.empty()) return false;
    if (now_.fights < kBattles) {
        fight(now_);
        return true;
    }
    if (other_.fights == 0 || other_.fights == kBattles) {
        if (other_.fights == kBattles && other_.getMean() > now_.getMean()) {
            now_ = other_;
            untried_ = places_.size() * now_.troops.size();
        }
        if (!change()) {
            if (!tryAgain()) finish();
            return trials_ || !places_.empty();
        }
    }
    fight(other_);
    // The margin is 0.5 after 4 battles and 0.25 after 16. Setting the fights to 0 drops the
    // order, and the next call looks for another change.
    const double doubt = 1.0 / std::sqrt(other_.fights); // after so few
    if (other_.fights >= 3 && other_.getMean() + doubt < now_.getMean()) other_.fights = 0;
    return true;
}

// No change of two helps any more, but one of three might, and then two again.
bool OrderSearch::tryAgain() {
    if (!best_.fights || now_.getMean() > best_.getMean()) best_ = now_;
    const bool isDecided = !best_.won || best_.won == best_.fights;
    if (std::exchange(isSecondTry_, true) || places_.size() < 3 || isDecided) return false;
    now_ = {.troops = best_.troops};
    // With 5 places these are the middle three, 1 to 3: two troops move down by one, and the first
    // goes to the end.
    const auto first = now_.troops.begin() + std::ptrdiff_t(places_.size() - 3) / 2;
    std::rotate(first, first + 1, first + 3);
    untried_ = places_.size() * now_.troops.size();
    return true;
}

void OrderSearch::finish() {
    stood_.fill(-1);
    for (size_t i = 0; i < places_.size(); ++i) stood_[size_t(places_[i])] = best_.troops[i];
    // Of 24 battles 6 must be won. The line-up stays in stood_ either way, and the next stage
    // builds on it.
    if (best_.won < kPromising * best_.fights) return begin();
    FightDuel duel = duel_;
    duel.armies[0] = armyOf(best_);
    trials_.emplace(tables_, duel, 0);
}

void OrderSearch::judge() {
    const FightTrials::Record& record = trials_->getRecord(0);
    // The first record is taken whatever its score, so that there is an army to show.
    if (record.getScore() > record_.getScore() || !record_.fights) {
        record_ = record;
        army_ = trials_->getArmy(0);
        formation_ = stage_.formation;
    }
    trials_.reset();
    if (getChance() >= kGood) stages_.clear();
    begin();
}
