#include "Classes/battle/FightAdvice.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightReasons.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"

#include <cmath>

namespace {

constexpr double kEnough = 0.6; // of his battles won: worth an order, and he needs no further step
constexpr double kClose = 0.4;  // no hopeless case, though nobody is sent into it
constexpr size_t kMostSteps = 3;

// On the campaign's road some may be missing since his last visits. After the first one it's hardly anybody.
bool isWorn(const FightArmy& foe) {
    constexpr double kFew = 0.04;
    return double(foe.getAliveSoilderNum()) < (1 - kFew) * double(foe.maxArmySoldierNum());
}

// Whether his heroes still stand so. Else what helps that army is an old story.
bool isPresent(const FightArmy& army) {
    const ModelFormation::Places& places = gameWorld()->getModelFormation()->getDefaultFormation();
    return std::ranges::all_of(army.troops, [&](const FightTroop& troop) {
        return troop.fid < 0 || (size_t(troop.fid) < places.size() && places[size_t(troop.fid)] == troop.gid);
    });
}

bool has(const std::vector<Advice>& steps, std::string_view key) {
    return std::ranges::find(steps, key, &Advice::key) != steps.end();
}

} // namespace

std::unique_ptr<FightAdvice> FightAdvice::create(const FightDuel& report) {
    const std::string& name = gameWorld()->getModelPlayerInfo()->getNickName();
    const auto own = std::ranges::find(report.armies, name, &FightArmy::name);
    if (own == report.armies.end() || own->isDieAll()) return nullptr;
    const size_t side = size_t(own - report.armies.begin());
    const int grade = report.getGrade();
    if (side ? grade < 0 : grade > 0) return nullptr;
    const FightDuel next = side ? report : getNextTry(report);
    auto advice = std::make_unique<FightAdvice>(next, side);
    advice->isThinner_ = 10 * next.armies[1].initialSoldiers < 9 * report.armies[1].initialSoldiers;
    return advice;
}

FightAdvice::FightAdvice(const FightDuel& next, size_t side, bool isThoughtOver)
    : battle_(next), isThoughtOver_(isThoughtOver), side_(side), came_(next.armies[side]), own_(came_),
      levy_(getLevyDue()), means_(Means::ofPlayer()) {
    means_.silver += levy_;
    seek();
}

// --- the search

void FightAdvice::seek() {
    battle_.armies[side_] = own_;
    trials_.emplace(fightTables(), battle_, side_, steps_.size());
    ideas_.clear();
    way_ = isPresent(came_) ? 0 : fightideas::countWays();
}

void FightAdvice::update() {
    if (way_ < fightideas::countWays()) return findIdeas();
    if (!isReady_ && !fightForAMoment([this] { return trials_->fight(); })) conclude();
}

// One way a frame: they may have tables to read. What has been done can't be done once more, but for a change
// of places.
void FightAdvice::findIdeas() {
    for (FightIdea& idea : fightideas::find(way_++, own_, means_)) {
        if (idea.advice.key != "FightView_Tip_Places" && has(steps_, idea.advice.key)) continue;
        trials_->add(idea.army);
        ideas_.push_back(std::move(idea));
    }
}

// What helps most; and while that isn't enough, what helps most besides.
void FightAdvice::conclude() {
    if (!beaten_.empty()) return judgeBeaten();
    double chance = trials_->getRecord(0).getChance();
    if (steps_.empty()) {
        before_ = chance;
        if (chance >= kEnough) return sayBadLuck();
    }
    if (!isPresent(came_)) {
        steps_.clear();
        isReady_ = true;
        return;
    }
    if (trials_->hasBetter()) {
        chance = takeStep();
        if (chance < kEnough && steps_.size() < kMostSteps) return seek();
    }
    if (chance >= kEnough && !steps_.empty()) return sayPlan(chance);
    const bool isOnTheWay = battle_.type == FightDuel::Campaign && side_ == 0;
    const bool hasAcademy =
        gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Academy).getLv() > 0;
    if (isOnTheWay && hasAcademy && findObstacle(battle_, came_).key.empty())
        beaten_ = findBeaten(battle_.armies[1]);
    beaten_.empty() ? sayWhatElse() : tryBeaten();
}

double FightAdvice::takeStep() {
    const FightTrials::Record& before = trials_->getRecord(0);
    const size_t best = trials_->getBest();
    const FightIdea& idea = ideas_[best - 1];
    const bool isFirstToFall =
        idea.front >= 0 && 2 * before.fates[0][size_t(idea.front)].first > before.fights;
    steps_.push_back(idea.advice);
    if (isFirstToFall) steps_.back().words = idea.frontWords;
    if (idea.advice.key == "FightView_Tip_Places") findWhy(idea.army, trials_->getRecord(best));
    means_ -= idea.price;
    own_ = idea.army;
    return trials_->getRecord(best).getChance();
}

// What the changes of places bring, taken together: they are told together. Where something else has been
// changed between them, nobody could say whose merit it is.
void FightAdvice::findWhy(const FightArmy& army, const FightTrials::Record& record) {
    if (!moves_++) {
        stood_ = own_;
        stoodSo_ = trials_->getRecord(0);
        firstMove_ = steps_.size();
    }
    const bool isAlone = steps_.size() + 1 == firstMove_ + moves_;
    const Reason reason =
        isAlone ? reasons::findChange({stood_, stoodSo_}, {army, record}, battle_.armies[1 - side_])
                : Reason();
    why_ = reason.words.empty() ? "" : " " + text("FightReason_Then", reason.words);
}

// The next of those whom he has beaten, at his full strength.
void FightAdvice::tryBeaten() {
    FightDuel duel = battle_;
    duel.armies = {came_, beaten_.front().army};
    trials_.emplace(fightTables(), duel, 0);
}

void FightAdvice::judgeBeaten() {
    constexpr double kEasy = 0.8;
    if (trials_->getRecord(0).getChance() >= kEasy) easyFoe_ = beaten_.front().advice;
    beaten_.erase(beaten_.begin());
    beaten_.empty() || !easyFoe_.key.empty() ? sayWhatElse() : tryBeaten();
}

// --- what he reads

void FightAdvice::say(const Advice& advice, const char* after) {
    const auto& [key, words, about] = advice;
    if (!key.empty()) keys_ += (keys_.empty() ? "" : " ") + key + (about ? formatString(":%d", about) : "");
    words_ += (words_.empty() ? "" : after) + words;
}

// Several steps stand one below the other.
void FightAdvice::sayPlan(double chance) {
    // Who has learned more, or is new, needs more soldiers: they come last.
    std::ranges::stable_partition(steps_,
                                  [](const Advice& step) { return step.key != "FightView_Tip_Soldiers"; });
    levyFirst(steps_);
    int number = 0;
    const std::vector<Advice> plan = withPlacesAtOnce(steps_, placesOf(own_));
    for (Advice step : plan) {
        if (step.key == "FightView_Tip_Places") step.words += why_;
        if (plan.size() > 1) step.words = formatString("%d. %s", ++number, step.words);
        say(step, "\n");
    }
    sayWhatIsMissing();
    const FightArmy& foe = battle_.armies[1 - side_];
    say({"", isWorn(foe) ? text("FightView_Tip_ChanceNow", inTen(chance), foe.getAliveSoilderNum())
                         : text("FightView_Tip_Chance", inTen(chance))},
        number ? "\n" : " ");
}

void FightAdvice::sayBadLuck() {
    sayWhatIsMissing();
    if (isThinner_) sayWhatSavesMen();
}

// Whoever has attacked wants to do it again.
void FightAdvice::sayWhatIsMissing() {
    isReady_ = true;
    const bool isLuck = steps_.empty();
    const Advice obstacle = side_ ? Advice() : findObstacle(battle_, own_);
    if (isLuck && isThoughtOver_)
        say({"FightView_Tip_Ready", text("FightView_Tip_Ready", inTen(before_))});
    else if (isLuck && !side_ && obstacle.key.empty() && isThinner_)
        say({"FightView_Tip_Luck", text("FightView_Tip_Thinner", inTen(before_))});
    else if (isLuck && !side_ && obstacle.key.empty())
        say({"FightView_Tip_Luck", text("FightView_Tip_Luck")});
    else if (isLuck)
        say({"FightView_Tip_BadLuck", text("FightView_Tip_BadLuck")});
    const bool isSaid = obstacle.key == "FightView_Lack_Soldiers" && has(steps_, "FightView_Tip_Soldiers");
    if (obstacle.key.empty() || isSaid) return;
    say(obstacle, steps_.size() > 1 ? "\n" : " ");
}

// He wins as he is, since they have lost men, too. But the next army comes fresh again.
void FightAdvice::sayWhatSavesMen() {
    if (!trials_->hasBetter()) return;
    const FightIdea& idea = ideas_[trials_->getBest() - 1];
    own_ = idea.army;
    Advice advice = idea.advice;
    advice.words = text("FightView_Tip_SavesMen", advice.words);
    say(advice);
}

// They are too strong. What makes him stronger for good comes first, then what else he can do.
void FightAdvice::sayWhatElse() {
    constexpr size_t kMost = 4;
    isReady_ = true;
    std::vector<Advice> growth = findGrowth(), others = findPastimes();
    if (has(growth, "FightView_Else_Levy"))
        std::erase_if(others, [](const Advice& other) { return other.key == "FightView_Else_Levy"; });
    const bool isDuel = battle_.type == FightDuel::Lords && side_ == 0;
    if (const Advice rival = isDuel ? findRival(battle_.armies[1]) : Advice(); !rival.key.empty())
        others.insert(others.begin(), rival);
    if (!easyFoe_.key.empty()) others.insert(others.begin(), easyFoe_);
    others.resize(std::min(others.size(), kMost - std::min(kMost, growth.size())));

    if (before_ >= kClose)
        say({"", text("FightView_Tip_Close", inTen(before_))});
    else if (!growth.empty() || !others.empty())
        say({"", text("FightView_Tip_TooStrong")});
    if (growth.size() == 1) growth[0].words = text("FightView_Else_Grow", growth[0].words);
    if (growth.size() > 1) say({"", text("FightView_Else_GrowAll")});
    int number = 0;
    for (Advice& step : growth) {
        if (growth.size() > 1) step.words = formatString("%d. %s", ++number, step.words);
        say(step, number ? "\n" : " ");
    }
    for (const Advice& other : others) say(other, number ? "\n" : " ");
}

// Ranks are thinned and places changed with each battle; all else stays with him.
std::vector<Advice> FightAdvice::findGrowth() {
    std::vector<Advice> growth = steps_;
    std::erase_if(growth, [](const Advice& step) {
        return step.key == "FightView_Tip_Places" || step.key == "FightView_Tip_Soldiers";
    });
    std::vector<FightIdea> buildings = fightideas::raiseHall(own_, means_);
    if (!buildings.empty()) // this is a part of it
        std::erase_if(growth, [](const Advice& step) { return step.key == "FightView_Tip_Barracks"; });
    else if (!has(growth, "FightView_Tip_Barracks"))
        buildings = fightideas::raiseBarracks(own_, means_);
    for (const FightIdea& idea : buildings) {
        growth.push_back(idea.advice);
        means_ -= idea.price;
    }
    levyFirst(growth);
    return growth;
}

// Where he needs the silver of a levy for them.
void FightAdvice::levyFirst(std::vector<Advice>& steps) const {
    if (means_.silver < levy_)
        steps.insert(steps.begin(), {"FightView_Else_Levy", text("FightView_Tip_Levy", levy_)});
}
