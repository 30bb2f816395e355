/*
 * Fights the battle of many 50 times for each attacking team, a duel at a time. begin() copies
 * both sides' armies into now_ and sets up the lines; each duel thins the victor's copy there, and
 * when TeamLines has no further duel, the attackers have won if any of them is left.
 */
#include "rules/battle/TeamTrials.h"

#include "rules/battle/FightTrials.h"
#include "rules/battle/Luck.h"

void TeamTrials::Team::add(const FightArmy& army, int mostWins) {
    armies.push_back(army);
    roster.push_back({.mostWins = mostWins});
}

TeamTrials::TeamTrials(FightTables& tables, Team defenders, int lines)
    : tables_(tables), defenders_(std::move(defenders)), lines_(lines) {}

size_t TeamTrials::add(Team attackers) {
    trials_.push_back({std::move(attackers)});
    return trials_.size() - 1;
}

void TeamTrials::begin() {
    constexpr uint32_t kMostTries = 1000;
    const Trial& trial = trials_[next_];
    now_ = {trial.team.armies, defenders_.armies};
    duels_.emplace(std::array{trial.team.roster, defenders_.roster}, lines_);
    luck_ = uint32_t(trial.fights) * kMostTries; // the same for all teams
}

bool TeamTrials::fight() {
    if (next_ == trials_.size()) return false;
    if (!duels_) begin();
    if (!duels_->next()) {
        Trial& trial = trials_[next_];
        trial.won += duels_->getLeft(0) > 0;
        next_ += ++trial.fights == kBattles;
        duels_.reset();
        return next_ < trials_.size();
    }
    // These point into now_, so what is written to the victor below goes with him into his next
    // duel.
    const std::array fighters = {&now_[0][duels_->getFighter(0)], &now_[1][duels_->getFighter(1)]};
    FightDuel duel;
    duel.armies = {*fighters[0], *fighters[1]};
    const auto draw = [this](FightDuel& next) { drawLuck(next, luck_++); };
    const auto [fought, after] = luck::fight(tables_, duel, draw);
    const size_t winner = judge(FightDuel::None, fought.getResult()) > 0 ? 0 : 1;
    FightArmy& victor = *fighters[winner];
    for (size_t place = 0; place < victor.troops.size(); ++place) {
        int& soldiers = victor.troops[place].soldiers;
        // Of 1000 men with 600 left, a recovery of 0.25 sends 700 into the next duel.
        soldiers = getMenNextTime(soldiers, after[winner].troops[place].soldiers, victor.recovery);
    }
    victor.initialSoldiers = victor.getAliveSoilderNum();
    duels_->settle(int(winner));
    return true;
}
