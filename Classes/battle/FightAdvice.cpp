#include "Classes/battle/FightAdvice.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightReasons.h"
#include "Classes/battle/KnownBattles.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"

#include <cmath>
#include <utility>

namespace {

constexpr double kEnough = 0.575; // of his battles won, shown as 6 of 10: worth an order, and no further step
constexpr double kClose = 0.4;    // no hopeless case, though nobody is sent into it
constexpr int kMuch = 2;          // battles of ten: who could win so many more has not only had bad luck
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

bool isMove(const Advice& step) {
    return step.key == "FightView_Tip_Places" || step.key == "FightView_Tip_StoodBetter" ||
           step.key == "FightView_Tip_Shape";
}

// Much silver for a few percent, which don't beat them.
bool isDearForLittle(const Advice& step) {
    return step.key == "FightView_Tip_Barracks" || step.key == "FightView_Tip_Hall" ||
           step.key == "FightView_Else_Levy";
}

// What comes back by itself is cheaper than his builders' time, and gold is dear.
enum { Free, Cheap, Slow, Dear };
int rankOf(const Means& price) {
    return price.gold ? Dear : price.work ? Slow : price.silver || price.merit ? Cheap : Free;
}

// That they could stand better, and in which formation, but not how.
std::vector<Advice> withRiddle(std::vector<Advice> steps, int formation) {
    const auto isChange = [](const Advice& step) {
        return step.key == "FightView_Tip_Places" || step.key == "FightView_Tip_Shape";
    };
    const auto first = std::ranges::find_if(steps, isChange);
    if (first == steps.end()) return steps;
    first->words = text("FightView_Tip_Arrange");
    if (first->key == "FightView_Tip_Shape") {
        const int science = ModelFormation::REFERENCE_SCIENCE_ID[formation];
        first->words =
            text("FightView_Tip_ArrangeIn", gameWorld()->getModelScience()->getScienceRaw(science).getName());
    }
    steps.erase(std::remove_if(first + 1, steps.end(), isChange), steps.end());
    return steps;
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
    ideas_.clear();
}

// What he has read of his next battle was about full ranks, and so is what he reads now: he hears how many
// men are missing.
void FightAdvice::fillRanks() {
    for (FightTroop& troop : came_.troops) troop.soldiers = troop.maxSoldiers;
    came_.initialSoldiers = came_.getAliveSoilderNum();
    own_ = came_;
}

// His heroes may have stood better against them some changes ago, or the scout may have found how they
// should.
void FightAdvice::recallOrder() {
    const KnownBattles::Known* const known = KnownBattles::shared()->findBestOrder(own_, getFoe());
    if (!known || placesOf(known->tried.army) == placesOf(own_)) return;
    FightIdea idea = {.advice = {}, .army = own_};
    for (size_t place = 0; place < own_.troops.size(); ++place) {
        FightTroop& troop = idea.army.troops[place];
        const FightTroop& then = known->tried.army.troops[place];
        if (then.fid >= 0 && !gameWorld()->getModelFormation()->isOpenNow(int(place))) return; // another one
        troop = then.fid < 0 ? FightTroop() : *std::ranges::find(own_.troops, then.gid, &FightTroop::gid);
        if (then.fid >= 0) troop.fid = int(place);
    }
    const bool isHis = known->finder == KnownBattles::Lord;
    idea.advice.key = isHis ? "FightView_Tip_StoodBetter" : "FightView_Tip_Places";
    idea.advice.words = text(isHis ? "FightView_Tip_StoodBetter" : "FightView_Tip_AllPlaces",
                             movesInALine(placesOf(idea.army)));
    trials_->add(idea.army);
    ideas_.push_back(std::move(idea));
    isRecalled_ = true;
    way_ = fightideas::countWays(); // nothing else, if that is enough
}

void FightAdvice::update() {
    if (way_ < fightideas::countWays()) return findIdeas();
    if (thought_) {
        if (fightForAMoment([this] { return thought_->order->seek(); })) return;
        const Thought& thought = *std::exchange(thought_, nullptr);
        if (!isPresent(came_)) return conclude(); // he has changed his army meanwhile
        return isWorth(thought, kEnough) ? takeOrder(thought) : (this->*next_)();
    }
    if (!isReady_ && !fightForAMoment([this] { return trials_->fight(); })) conclude();
}

// One way a frame: they may have tables to read. What has been done can't be done once more, but for a change
// of places, and another hero from home.
void FightAdvice::findIdeas() {
    for (FightIdea& idea : fightideas::find(way_++, own_, means_)) {
        const std::string& key = idea.advice.key;
        const bool isOnce = key != "FightView_Tip_Places" && key != "FightView_Tip_Reserve";
        if (isOnce && has(steps_, key)) continue;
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
        if (isMove(ideas_[army - 1].advice) && score(army) > score(found)) found = army;
    }
    return found == trials_->getBest() ? 0 : found;
}

bool FightAdvice::couldStandBetter() const {
    return occasion_ == Defeat && trials_->hasBetter() && isMove(ideas_[trials_->getBest() - 1].advice);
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
        if (idea.advice.key != "FightView_Tip_Gear") continue;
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
    if (std::exchange(isAsHeIs_, false) && chance < kEnough) {
        fillRanks();
        return seek();
    }
    if (steps_.empty()) {
        before_ = chance;
        const bool canDoBetter = occasion_ == Defeat && isPresent(came_) && inTen(chance) + kMuch <= 10;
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
    if (trials_->hasBetter()) {
        chance = takeStep();
        if (chance < kEnough && steps_.size() < kMostSteps) return seek();
    }
    if (chance >= kEnough && !steps_.empty()) return sayPlan(chance);
    thinkHarder();
}

void FightAdvice::seekOrder(Thought& thought, const std::vector<ModelHero>& recruits, Next next) {
    FightDuel duel = battle_;
    duel.armies[0] = own_;
    thought = {std::make_unique<BestOrder>(duel, recruits), steps_};
    thought_ = &thought;
    next_ = next;
}

bool FightAdvice::isWorth(const Thought& thought, double chance) const {
    const BestOrder& order = *thought.order;
    return order.getChance() >= chance && inTen(order.getChance()) >= inTen(before_) + kMuch &&
           order.getPrice() <= means_.silver;
}

void FightAdvice::takeOrder(const Thought& thought) {
    steps_ = thought.steps;
    std::erase_if(steps_,
                  [](const Advice& step) { return isMove(step) || step.key == "FightView_Tip_Reserve"; });
    std::ranges::move(thought.order->getSteps(came_), std::back_inserter(steps_));
    own_ = thought.order->getArmy();
    formation_ = thought.order->getFormation();
    why_.clear();
    sayPlan(thought.order->getChance());
}

// Step by step he doesn't get there, but with all that he can do and whom he can recruit, in another order,
// he may. Else he hears at least what makes it close.
void FightAdvice::thinkHarder() {
    if (!side_ && !free_.order) return seekOrder(free_, {}, &FightAdvice::thinkHarder);
    if (!side_ && !dear_.order)
        return seekOrder(dear_, fightideas::findRecruits(means_), &FightAdvice::thinkHarder);
    for (const Thought* const thought : {&free_, &dear_}) {
        if (thought->order && isWorth(*thought, kClose)) return takeOrder(*thought);
    }
    giveUp();
}

void FightAdvice::giveUp() {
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
    if (!idea.first.key.empty()) steps_.push_back(idea.first);
    steps_.push_back(idea.advice);
    if (isFirstToFall) steps_.back().words = idea.frontWords;
    if (isMove(idea.advice)) findWhy(idea.army, trials_->getRecord(best));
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
    const bool isLuck = before_ >= kEnough;
    if (isLuck) say({"", text("FightView_Tip_NotOnlyLuck", inTen(before_))});
    int number = 0;
    const std::vector<Advice> plan =
        isHisRiddle() ? withRiddle(steps_, formation_) : withPlacesAtOnce(steps_, placesOf(own_));
    for (Advice step : plan) {
        if (isMove(step) && !isHisRiddle()) step.words += why_;
        if (plan.size() > 1) step.words = formatString("%d. %s", ++number, step.words);
        say(step, number ? "\n" : " ");
    }
    sayWhatIsMissing();
    const FightArmy& foe = battle_.armies[1 - side_];
    say({"", isWorn(foe) ? text("FightView_Tip_ChanceNow", inTen(chance), foe.getAliveSoilderNum())
                         : text("FightView_Tip_Chance", inTen(chance))},
        number ? "\n" : " ");
    sayWhoLagsBehind();
}

bool FightAdvice::isHisRiddle() const {
    return occasion_ == Beforehand && gameWorld()->getModelFormation()->getAdvisedAgainst() != getFoe();
}

void FightAdvice::sayBadLuck() {
    sayWhatIsMissing();
    if (isThinner_ || couldStandBetter()) sayWhatSavesMen(); // the scout has said so, too
    if (occasion_ == Defeat) sayWhoLagsBehind();
}

// Lessons make up for most of what he lacks there.
void FightAdvice::sayWhoLagsBehind() {
    if (side_ || keys_.find("FightView_Tip_Levels") != keys_.npos || ModelTrain::getAddExp() < 1) return;
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    const ModelHero* last = nullptr;
    for (const FightTroop& troop : came_.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        const bool isFar = troop.fid >= 0 && hero && 2 * hero->getHeroLv() <= level &&
                           gameWorld()->getModelTrain()->isWaitingFor(*hero);
        if (isFar && (!last || hero->getHeroLv() < last->getHeroLv())) last = hero;
    }
    if (!last) return;
    say({"FightView_Tip_Levels",
         text("FightView_Tip_Behind", last->getHeroRaw().getName(), last->getHeroLv(), level),
         last->getRid()},
        words_.find('\n') != words_.npos ? "\n" : " ");
}

// Whoever has attacked wants to do it again.
void FightAdvice::sayWhatIsMissing() {
    isReady_ = true;
    const bool isLuck = steps_.empty();
    const Advice obstacle = side_ ? Advice() : findObstacle(battle_, own_);
    if (isLuck && occasion_ != Defeat && !obstacle.key.empty()) {
        say(obstacle);
        return say({"", text("FightView_Tip_Chance", inTen(before_))});
    }
    if (isLuck && occasion_ != Defeat)
        say({"FightView_Tip_Ready", text("FightView_Tip_Ready", inTen(before_), getFoe())});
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
    const bool isDuel = battle_.type == FightDuel::Lords && side_ == 0;
    const Advice rival = isDuel ? findRival(battle_.armies[1]) : Advice();
    std::vector<Advice> growth = findGrowth(), others = findPastimes();
    if (isForHonour(battle_)) { // he is in the arena, and needs nothing but another rival
        std::erase_if(others, [](const Advice& other) { return other.key == "FightView_Else_Duel"; });
        if (!rival.key.empty()) std::erase_if(growth, isDearForLittle);
    }
    if (has(growth, "FightView_Else_Levy"))
        std::erase_if(others, [](const Advice& other) { return other.key == "FightView_Else_Levy"; });
    if (!rival.key.empty()) others.insert(others.begin(), rival);
    if (!easyFoe_.key.empty()) others.insert(others.begin(), easyFoe_);
    const bool hasOrders = gameWorld()->getModelPlayerInfo()->getJunLing() > 0; // else he reads it anyhow
    const Advice obstacle = !side_ && hasOrders ? findObstacle(battle_, came_) : Advice();
    const size_t first = growth.size() + !obstacle.key.empty();
    others.resize(std::min(others.size(), kMost - std::min(kMost, first)));

    const bool isNow = occasion_ != Beforehand || obstacle.key.empty(); // else he reads other chances there
    if (before_ >= kClose && isNow)
        say({"", text("FightView_Tip_Close", inTen(before_))});
    else
        say({"FightView_Tip_TooStrong", text("FightView_Tip_TooStrong")});
    if (!obstacle.key.empty()) say(obstacle);
    if (growth.size() == 1) growth[0].words = text("FightView_Else_Grow", growth[0].words);
    if (growth.size() > 1) say({"", text("FightView_Else_GrowAll")});
    int number = 0;
    for (Advice& step : growth) {
        if (growth.size() > 1) step.words = formatString("%d. %s", ++number, step.words);
        say(step, number ? "\n" : " ");
    }
    for (const Advice& other : others) say(other, number ? "\n" : " ");
    sayWhoLagsBehind();
}

// Ranks are thinned and places changed with each battle; all else stays with him.
std::vector<Advice> FightAdvice::findGrowth() {
    std::vector<Advice> growth = steps_;
    std::erase_if(growth,
                  [](const Advice& step) { return isMove(step) || step.key == "FightView_Tip_Soldiers"; });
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
