#include "Classes/battle/TeamAdvice.h"

#include "Classes/advice/NextBattle.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"

#include <utility>

namespace {

const std::string& myName() {
    return gameWorld()->getModelPlayerInfo()->getNickName();
}

// The duels of somebody, in their order.
std::vector<const FightDuel*> duelsOf(const MultiFightData& battle, size_t side, const std::string& name) {
    std::vector<const FightDuel*> duels;
    for (const MultiFightLineReportData& duel : battle.duels) {
        const FightDuel* const report = battle.getDuelData(duel.getDuelId());
        if (report && report->armies[side].name == name) duels.push_back(report);
    }
    return duels;
}

} // namespace

std::unique_ptr<TeamAdvice> TeamAdvice::create(const MultiFightData& battle) {
    const size_t side = battle.isAttackerWin() ? 1 : 0;
    if (!std::ranges::count(battle.rosters[side], myName(), &MultiFightArmyInfo::getName)) return nullptr;
    const std::vector<const FightDuel*> duels = duelsOf(battle, side, myName());
    if (duels.empty()) return nullptr;
    auto advice = std::make_unique<TeamAdvice>();
    advice->army_ = duels.front()->armies[side];
    FightDuel last = *duels.back();
    last.type = FightDuel::None;           // older reports call it one of the campaign
    if (FightAdvice::create(last)) {       // else he has left as a victor
        last.armies[side] = advice->army_; // he'll come with fresh troops again
        advice->own_ = std::make_unique<FightAdvice>(last, side);
        if (side == 0) advice->duel_ = std::make_shared<const FightDuel>(last);
    }
    advice->isLeader_ = battle.names[side] == myName();
    if (battle.isRaid() && side == 0) advice->gather(battle);
    advice->inVain_ = battle.isWar()      ? "FightView_Tip_War"
                      : battle.isSiege()  ? "FightView_Tip_Siege"
                      : advice->isLeader_ ? "FightView_Tip_Comrades"
                                          : "FightView_Tip_OtherTeam";
    return advice;
}

// Both sides, as they stood in the beginning. Foes whom nobody has met are taken to be like the last one.
void TeamAdvice::gather(const MultiFightData& battle) {
    TeamTrials::Team host;
    for (const MultiFightArmyInfo& lord : battle.rosters[0]) {
        const std::vector<const FightDuel*> duels = duelsOf(battle, 0, lord.getName());
        if (duels.empty()) return; // their report is lost
        attackers_.add(duels.front()->armies[0], lord.getMaxWinNum());
    }
    for (const MultiFightArmyInfo& foe : battle.rosters[1]) {
        const std::vector<const FightDuel*> duels = duelsOf(battle, 1, foe.getName());
        if (duels.empty() && host.armies.empty()) continue;
        host.add(duels.empty() ? host.armies.back() : duels.front()->armies[1], foe.getMaxWinNum());
    }
    ModelTeam* const teams = gameWorld()->getModelTeam();
    const ModelTeamRaw& row = teams->getTeamRaw(teams->getCropId());
    if (row.getArmyNum() == int(host.armies.size())) { // the one that he has just fought
        room_ = row.getTeamMemberMaxNum() - int(attackers_.armies.size());
        again_ = {Remedy::Comrades, "", teams->getCropId()};
    }
    if (host.armies.empty()) return;
    trials_.emplace(fightTables(), std::move(host), battle.lines);
    add("", attackers_);
}

void TeamAdvice::add(const std::string& words, const TeamTrials::Team& attackers) {
    trials_->add(attackers);
    teams_.push_back(words);
}

// Each of them one place further ahead, but for the leader, who always marches first.
void TeamAdvice::addOrders() {
    for (size_t place = 2; place < attackers_.armies.size(); ++place) {
        TeamTrials::Team other = attackers_;
        std::swap(other.armies[place - 1], other.armies[place]);
        std::swap(other.roster[place - 1], other.roster[place]);
        add(text("FightView_Tip_Ahead", attackers_.armies[place].name), other);
    }
}

// With another order, with the army that he should have had, and with more lords, each like the weakest of
// those who came.
void TeamAdvice::addOthers() {
    constexpr int kMost = 3;
    const auto isOwn = [this](const FightArmy& army) { return army.name == army_.name; };
    if (isLeader_) addOrders();
    if (own_ && !own_->getSteps().empty()) {
        TeamTrials::Team better = attackers_;
        *std::ranges::find_if(better.armies, isOwn) = own_->getBetterArmy();
        add("", better);
        betterArmy_ = teams_.size() - 1;
    }
    size_t weakest = 0;
    for (size_t i = 0; i < attackers_.armies.size(); ++i) {
        const FightArmy &army = attackers_.armies[i], &other = attackers_.armies[weakest];
        if (isOwn(other) || (!isOwn(army) && army.initialSoldiers < other.initialSoldiers)) weakest = i;
    }
    TeamTrials::Team more = attackers_;
    for (int lords = 1; lords <= std::min(room_, kMost); ++lords) {
        more.add(attackers_.armies[weakest], attackers_.roster[weakest].mostWins);
        add(lords == 1 ? text("FightView_Tip_OneMore") : text("FightView_Tip_MoreLords", lords), more);
    }
}

void TeamAdvice::update() {
    if (own_ && !own_->isReady()) return own_->update();
    if (trials_ && !std::exchange(hasOthers_, true)) addOthers();
    if (!trials_ || !fightForAMoment([this] { return trials_->fight(); })) conclude();
}

// The first team that wins most of its battles, or else the best one.
void TeamAdvice::conclude() {
    isReady_ = true;
    const auto chance = [this](size_t team) { return trials_->getChance(team); };
    size_t best = 0;
    for (size_t team = 1; team < teams_.size(); ++team) {
        if (chance(best) < kChanceWorthAnOrder && chance(team) > chance(best)) best = team;
    }
    const bool isBetterArmy = own_ && !own_->getSteps().empty();
    if (trials_ && chance(0) >= kChanceWorthAnOrder) {
        const Advice obstacle = findObstacle(army_);
        counsel_.say({.words = text(obstacle ? "FightView_Tip_BadLuck" : "FightView_Tip_Luck")});
        if (obstacle) counsel_.say(obstacle);
    } else if (best && chance(best) >= kChanceWorthAnOrder) {
        best == betterArmy_ ? sayPlan() : counsel_.say({.words = teams_[best]});
        counsel_.say({.words = text("FightView_Tip_RaidChance", inTen(chance(best)))});
    } else if (isBetterArmy) {
        sayPlan();
    } else if (own_ && !own_->getCounsel().isEmpty() && !hasOnlyHadBadLuck()) {
        sayWhatElse();
    } else {
        counsel_.say({.words = text(inVain_)});
    }
    if (again_) counsel_.say(again_);
}

bool TeamAdvice::hasOnlyHadBadLuck() const {
    return own_->getCounsel().names(Remedy::TryAgain) || own_->getCounsel().names(Remedy::BadLuck);
}

// His own next steps: each goes when he has done it.
void TeamAdvice::sayPlan() {
    counsel_.sayInOrder(own_->getPlan());
}

// Nothing is enough for him tonight: what makes him stronger in the long run.
void TeamAdvice::sayWhatElse() {
    constexpr int kMost = 2; // lines below the first one
    int lines = 0;
    for (auto [advice, form] : own_->getCounsel().getParts()) {
        lines += lines || form == Counsel::Step;
        if (lines > kMost) advice.words.clear(); // and there is only a button
        counsel_.say(advice, form);
    }
}

// Of a list, its first step.
std::string TeamAdvice::getHeadline() const {
    const auto isStep = [](const Counsel::Part& part) { return part.form == Counsel::Step; };
    const auto first = std::ranges::find_if(counsel_.getParts(), isStep);
    return first == counsel_.getParts().end() ? getWords() : first->advice.words;
}

void TeamAdvice::prepareFormation() const {
    if (!duel_) return;
    gameWorld()->getModelFormation()->remember(lineOf(duel_->armies[1]), duel_);
    advisePlaces(*own_);
}
