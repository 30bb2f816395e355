#include "Classes/advice/FightAdvice.h"

#include "Classes/advice/FightReasons.h"
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/KnownSteps.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"

#include <utility>

namespace {

constexpr size_t kMostSteps = 3;

// Whether his heroes still stand so. Else what helps that army is an old story.
bool isPresent(const FightArmy& army) {
    const ModelFormation::Places& places = gameWorld()->getModelFormation()->getDefaultFormation();
    return std::ranges::all_of(army.troops, [&](const FightTroop& troop) {
        return troop.fid < 0 || (size_t(troop.fid) < places.size() && places[size_t(troop.fid)] == troop.gid);
    });
}

// What comes back by itself is cheaper than his builders' time, and gold is dear.
enum { Free, Cheap, Slow, Dear };
int rankOf(const Means& price) {
    return price.gold ? Dear : price.work ? Slow : price.silver || price.merit ? Cheap : Free;
}

} // namespace

bool FightAdvice::has(const std::vector<Advice>& steps, Remedy remedy) {
    return std::ranges::count(steps, remedy, &Advice::remedy) > 0;
}

std::unique_ptr<FightAdvice> FightAdvice::create(const FightDuel& report) {
    const std::string& name = gameWorld()->getModelPlayerInfo()->getNickName();
    const auto own = std::ranges::find(report.armies, name, &FightArmy::name);
    if (own == report.armies.end() || own->isDieAll()) return nullptr;
    const size_t side = size_t(own - report.armies.begin());
    const int outcome = judge(report.type, report.getResult());
    if (side ? outcome < 0 : outcome > 0) return nullptr;
    const FightDuel next = side ? report : getNextTry(report);
    auto advice = std::make_unique<FightAdvice>(next, side);
    const int64_t before = report.armies[1].initialSoldiers, now = next.armies[1].initialSoldiers;
    advice->isThinner_ = 10 * now < 9 * before;
    advice->fewer_ = before - now;
    const KnownBattles::Tried* const known = KnownBattles::shared()->find(KnownBattles::numbersOf(report));
    if (known)
        advice->judgeLast(known->record);
    else if (advice->fewer_ > 0)
        advice->last_.emplace(fightTables(), report, side);
    return advice;
}

// Against those who are left he may win, and all the same it was no bad luck.
void FightAdvice::judgeLast(const FightTrials::Record& record) {
    if (record.getChance() >= kEnough) return;
    missing_ = fewer_;
    lost_ = record;
}

FightAdvice::FightAdvice(const FightDuel& next, size_t side, Occasion occasion)
    : battle_(next), occasion_(occasion), side_(side), came_(next.armies[side]), own_(came_),
      levy_(getLevyDue()), means_(Means::ofPlayer()), isAsHeIs_(occasion != Defeat) {
    means_.silver += levy_;
    isAsHeIs_ ? tryAnew() : seek();
    if (isAsHeIs_) way_ = fightideas::countWays(); // no ideas yet
}

AdviceFor FightAdvice::getPurpose() const {
    return occasion_ == Beforehand               ? AdviceFor::BattleAhead
           : battle_.type == FightDuel::Campaign ? AdviceFor::Defeat
                                                 : AdviceFor::Duel;
}

// --- the search

void FightAdvice::seek() {
    tryAnew();
    way_ = isPresent(came_) ? 0 : fightideas::countWays();
    if (way_ == 0 && std::exchange(mayRecall_, false)) recallOrder();
}

void FightAdvice::tryAnew() {
    battle_.armies[side_] = own_;
    trials_.emplace(fightTables(), battle_, side_, steps_.size());
    tried_ += ideas_.size();
    ideas_.clear();
}

// What he has read of his next battle was about full ranks, and so is what he reads now: he hears how many
// men are missing.
void FightAdvice::fillRanks() {
    for (FightTroop& troop : came_.troops) troop.soldiers = troop.maxSoldiers;
    came_.initialSoldiers = came_.getAliveSoilderNum();
    own_ = came_;
}

// All orders together are one idea.
AdviceSeeker::Progress FightAdvice::getProgress() const {
    const size_t orders = (free_.order ? 1 : 0) + (dear_.order ? 1 : 0);
    return {tried_ + orders - (thought_ ? 1 : 0) + trials_->countDropped(), tried_ + orders + ideas_.size()};
}

void FightAdvice::update() {
    if (last_) {
        if (fightForAMoment([this] { return last_->fight(); })) return;
        judgeLast(last_->getRecord(0));
        last_.reset();
    }
    if (hint_) {
        if (fightForAMoment([this] { return hint_->seek(); })) return;
        canStandBetter_ = prospectOf(hint_->getRecord()).isWorthAWord(prospectOf(hint_->getPresent()));
        hint_.reset();
        return (this->*next_)();
    }
    if (isChoosing_) return seekChoice();
    if (way_ < fightideas::countWays()) return findIdeas();
    if (thought_) {
        if (fightForAMoment([this] { return thought_->order->seek(); })) return;
        const Thought& thought = *std::exchange(thought_, nullptr);
        if (!isPresent(came_)) return conclude(); // he has changed his army meanwhile
        return isWorth(thought, kEnough) ? takeOrder(thought) : (this->*next_)();
    }
    if (!isReady_ && !fightForAMoment([this] { return trials_->fight(); })) conclude();
}

// Where single steps of different kinds would do, too, he reads of those instead of a plan: which one he
// takes is up to him. So does who only lacks men. Whoever has asked for the order wants to read that.
bool FightAdvice::mayChoose() const {
    return battle_.type == FightDuel::Campaign && occasion_ != Beforehand && before_ < kEnough &&
           isHisRiddle();
}

void FightAdvice::seekChoice() {
    KnownSteps* const steps = KnownSteps::shared();
    const bool isSame = steps->isAbout(battle_);
    if (isSame && steps->goOn()) return;
    const std::vector<NextSteps::Step>& found = steps->getSteps();
    const bool isPlain = found.size() == 1 && isCall(found[0].remedy);
    if (isSame && (found.size() > 1 || isPlain)) counsel_ = steps->getCounsel();
    isChoosing_ = false;
    isReady_ = true;
}

// One way a frame: they may have tables to read. What has been done can't be done once more, but for a change
// of places, and another hero from home.
void FightAdvice::findIdeas() {
    for (FightIdea& idea : fightideas::find(way_++, own_, means_)) {
        const Remedy remedy = idea.advice.remedy;
        const bool isOnce = remedy != Remedy::Places && remedy != Remedy::Reserve;
        if (isOnce && has(steps_, remedy)) continue;
        if (remedy == Remedy::Hall && (!mayOpenFormation_ || !steps_.empty())) continue;
        trials_->add(idea.army);
        ideas_.push_back(std::move(idea));
    }
}

// Whoever has lost against the odds, for another reason than luck.
bool FightAdvice::isEnough(double chance) const {
    return before_ < kEnough ? chance >= kEnough : inTen(chance) >= inTen(before_) + kMuch;
}

// Of those which would probably be enough, one that costs less than the best one: its number, or 0.
size_t FightAdvice::findCheaper() const {
    constexpr double kCare = 0.1; // few battles have shown it
    const auto score = [&](size_t army) { return trials_->getRecord(army).getScore(); };
    size_t found = 0;
    int least = rankOf(ideas_[trials_->getBest() - 1].price);
    for (size_t army = 1; army < trials_->getCount(); ++army) {
        const int rank = rankOf(ideas_[army - 1].price);
        const double chance = trials_->getRecord(army).getChance();
        if (rank > least || (rank == least && (!found || score(army) <= score(found)))) continue;
        const bool isLikely = chance == 1 || isEnough(chance - kCare);
        if (!isLikely || score(army) < score(0) + 2 * kCare) continue;
        found = army;
        least = rank;
    }
    return found;
}

// Of those that change places, unless it has been tried to the end: its number, or 0.
size_t FightAdvice::findBestMove() const {
    const auto score = [&](size_t army) { return trials_->getRecord(army).getScore(); };
    size_t found = 0;
    for (size_t army = 1; army < trials_->getCount(); ++army) {
        if (ideas_[army - 1].advice.isOrder() && score(army) > score(found)) found = army;
    }
    return found == trials_->getBest() ? 0 : found;
}

bool FightAdvice::couldStandBetter() const {
    return occasion_ == Defeat && isOrderBest();
}

void FightAdvice::tryAlone(size_t army) {
    FightIdea idea = std::move(ideas_[army - 1]);
    tryAnew();
    trials_->add(idea.army);
    ideas_.push_back(std::move(idea));
}

// What lies in his store comes before all that he would pay for.
bool FightAdvice::wearFirst() {
    for (const FightIdea& idea : ideas_) {
        if (idea.advice.remedy != Remedy::Gear) continue;
        steps_.push_back(idea.advice);
        own_ = idea.army;
        seek();
        return true;
    }
    return false;
}

// The cheapest that is enough, or what helps most; and while that isn't enough, what helps most besides.
void FightAdvice::conclude() {
    if (!beaten_.empty()) return judgeBeaten();
    double chance = trials_->getRecord(0).getChance();
    const bool canDoBetter = occasion_ != Beforehand && isPresent(came_) && inTen(chance) + kMuch <= 10;
    if (std::exchange(isAsHeIs_, false) && (chance < kEnough || canDoBetter)) {
        if (chance < kEnough) fillRanks();
        return seek();
    }
    if (steps_.empty()) {
        before_ = chance;
        if (lost_ || chance < kEnough)
            findCause(lost_ ? *lost_ : trials_->getRecord(0));
        else
            cause_ = text("FightView_Tip_BadLuck");
        if (chance >= kEnough && !canDoBetter) return sayBadLuck();
    }
    if (!isPresent(came_)) {
        steps_.clear();
        isReady_ = true;
        return;
    }
    if (!steps_.empty() && before_ < kEnough && chance >= kEnough) return sayPlan(chance);
    const bool isDone = trials_->hasBetter() && isEnough(trials_->getRecord(trials_->getBest()).getChance());
    if (std::exchange(isRecalled_, false) && !isDone) return seek();
    const size_t cheaper = trials_->hasBetter() ? findCheaper() : 0;
    const size_t next = cheaper ? cheaper : trials_->getBest();
    const bool isPaid = trials_->hasBetter() && rankOf(ideas_[next - 1].price) != Free;
    if (isPaid && before_ < kEnough && wearFirst()) return;
    if (isPaid && before_ < kEnough && !side_ && !free_.order)
        return seekOrder(free_, {}, &FightAdvice::conclude);
    if (cheaper) return tryAlone(cheaper);
    if (before_ >= kEnough && !(isDone && rankOf(ideas_[trials_->getBest() - 1].price) <= Cheap)) {
        const size_t move = isThinner_ || couldStandBetter() ? 0 : findBestMove();
        return move ? tryAlone(move) : sayBadLuck();
    }
    if (trials_->hasBetter() && !isDone && ideas_[trials_->getBest() - 1].advice.remedy == Remedy::Hall) {
        mayOpenFormation_ = false; // what else helps is sought for the one in use
        return seek();
    }
    if (trials_->hasBetter()) {
        chance = takeStep();
        if (chance < kEnough && steps_.size() < kMostSteps) return seek();
    }
    if (chance >= kEnough && !steps_.empty()) return sayPlan(chance);
    thinkHarder();
}

void FightAdvice::giveUp() {
    const bool isOnTheWay = battle_.type == FightDuel::Campaign && side_ == 0;
    const bool hasAcademy = gameWorld()->getModelMainCastle()->getBuilding(buildings::Academy).getLv() > 0;
    if (isOnTheWay && hasAcademy && !findObstacle(battle_, came_)) beaten_ = findBeaten(battle_.armies[1]);
    beaten_.empty() ? sayWhatElse() : tryBeaten();
}

double FightAdvice::takeStep() {
    const FightTrials::Record& before = trials_->getRecord(0);
    const size_t best = trials_->getBest();
    const FightIdea& idea = ideas_[best - 1];
    const bool isFirstToFall =
        idea.front >= 0 && 2 * before.fates[0][size_t(idea.front)].first > before.fights;
    if (idea.first) steps_.push_back(idea.first);
    steps_.push_back(idea.advice);
    if (isFirstToFall) steps_.back().words = idea.frontWords;
    if (idea.advice.isOrder()) findWhy(idea.army, trials_->getRecord(best));
    means_ -= idea.price;
    own_ = idea.army;
    return trials_->getRecord(best).getChance();
}

// Who could have come along is the plainest cause. Else as it usually goes there: this time he may have
// fallen a round sooner.
void FightAdvice::findCause(const FightTrials::Record& record) {
    if (fightideas::hasRoomForReserves(came_)) {
        const int hero = fightideas::findReserves(came_).front().getRid();
        cause_ = text("FightView_Tip_Reserve", fightideas::nameOf(hero));
        return;
    }
    const Reason cause = reasons::findCause({own_, record}, battle_.armies[1 - side_]);
    const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(cause.hero).getName();
    cause_ = cause.hero >= 0 && cause.words.starts_with(name) ? text("FightView_Tip_Usually", cause.words)
                                                              : cause.words;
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
    beaten_.empty() || easyFoe_ ? sayWhatElse() : tryBeaten();
}
