// What he reads of the advice that was found.
#include "Classes/advice/FightAdvice.h"
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/KnownSteps.h"
#include "Classes/advice/NamedHeroes.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"

#include <functional>
#include <utility>

namespace {

// On the campaign's road some may be missing since his last visits. After the first one it's hardly anybody.
bool isWorn(const FightArmy& foe) {
    constexpr double kFew = 0.04;
    return double(foe.getAliveSoilderNum()) < (1 - kFew) * double(foe.maxArmySoldierNum());
}

// Much silver for a few percent, which don't beat them.
bool isDearForLittle(const Advice& step) {
    return step.remedy == Remedy::Barracks || step.remedy == Remedy::Hall || step.remedy == Remedy::Levy;
}

// That they could stand better, now or only after all other steps, and in which formation, but not how.
std::vector<Advice> withRiddle(std::vector<Advice> steps, int formation, bool isNow) {
    const auto first = std::ranges::find_if(steps, &Advice::isOrder);
    if (first == steps.end()) return steps;
    first->words = text(isNow ? "FightView_Tip_Arrange" : "FightView_Tip_ArrangeThen");
    if (first->remedy == Remedy::Shape && formation >= 0) {
        const int science = ModelFormation::REFERENCE_SCIENCE_ID[formation];
        first->words = text(isNow ? "FightView_Tip_ArrangeIn" : "FightView_Tip_ArrangeInThen",
                            gameWorld()->getModelScience()->getScienceRaw(science).getName());
    }
    steps.erase(std::remove_if(first + 1, steps.end(), std::mem_fn(&Advice::isOrder)), steps.end());
    return steps;
}

bool bringsMen(const Advice& step) {
    return isCall(step.remedy) || step.remedy == Remedy::Food;
}

// His army is fit for the battle, and only has to wait for it.
bool isOnlyWait(const Advice& obstacle, const FightDuel& battle) {
    constexpr Remedy kForOrders[] = {Remedy::BuyOrder, Remedy::AwaitOrder, Remedy::Chest};
    return obstacle && (battle.isForHonour() || std::ranges::count(kForOrders, obstacle.remedy) > 0);
}

// Who has learned more, or is new, needs more soldiers: they come last. Whoever only moves his heroes calls
// them up first, and then sees under Formation how they would fare.
void putMenInOrder(std::vector<Advice>& plan) {
    const bool onlyMoves =
        std::ranges::all_of(plan, [](const Advice& step) { return step.isOrder() || bringsMen(step); });
    std::ranges::stable_partition(plan, [=](const Advice& step) { return bringsMen(step) == onlyMoves; });
}

} // namespace

void FightAdvice::sayPlan(double chance) {
    planned_ = chance;
    if (isHisRiddle() && std::ranges::any_of(steps_, &Advice::isOrder))
        return askFormation(&FightAdvice::tellPlan);
    tellPlan();
}

// Several steps stand one below the other.
void FightAdvice::tellPlan() {
    const Advice obstacle = side_ ? Advice() : findObstacle(battle_, own_);
    const bool isStep = bringsMen(obstacle),
               isInVain = !canStandBetter() && !isStep && std::ranges::all_of(steps_, &Advice::isOrder);
    if (isInVain) { // hardly better
        steps_.clear();
        own_ = came_;
        return before_ >= kEnough ? sayBadLuck() : giveUp();
    }
    isChoosing_ = mayChoose();
    isReady_ = !isChoosing_;
    if (isChoosing_) KnownSteps::shared()->seek(battle_);
    std::ranges::stable_partition(steps_, std::not_fn(bringsMen));
    levyFirst(steps_);
    const bool isLuck = before_ >= kEnough;
    if (isLuck && missing_ > 0)
        counsel_.say({.words = text("FightView_Tip_MissingAndMore", missing_, inTen(before_))});
    else if (isLuck)
        counsel_.say(
            {.words = text(occasion_ == Defeat ? "FightView_Tip_NotOnlyLuck" : "FightView_Tip_ReadyForMore",
                           inTen(before_))});
    std::vector<Advice> plan = getPlan();
    for (Advice& step : plan) {
        if (step.isOrder() && !isHisRiddle()) step.words += why_;
    }
    if (isStep) { // with those who have just fallen
        std::erase_if(plan, [](const Advice& step) { return isCall(step.remedy); });
        plan.push_back(obstacle);
    }
    putMenInOrder(plan);
    if (!canStandBetter()) std::ranges::stable_partition(plan, std::not_fn(std::mem_fn(&Advice::isOrder)));
    counsel_.sayInOrder(plan);
    const bool isWait = isOnlyWait(obstacle, battle_);
    if (obstacle && !isStep && !isWait) counsel_.say(obstacle);
    const FightArmy& foe = battle_.armies[1 - side_];
    counsel_.say({.words = isWorn(foe)
                               ? text("FightView_Tip_ChanceNow", inTen(planned_), foe.getAliveSoilderNum())
                               : text("FightView_Tip_Chance", inTen(planned_))});
    const bool isRiddle = isHisRiddle() && std::ranges::any_of(plan, &Advice::isOrder),
               isMoreThanThat = plan.size() > 1 || has(plan, Remedy::Shape);
    if (isRiddle && isMoreThanThat) counsel_.say({.words = text("FightView_Tip_PlacesDecide")});
    if (isWait) counsel_.say(obstacle);
    sayWhoLagsBehind();
}

std::vector<Advice> FightAdvice::getPlan() const {
    return isHisRiddle() ? withRiddle(steps_, formation_, canStandBetter())
                         : withPlacesAtOnce(steps_, placesOf(own_));
}

bool FightAdvice::isHisRiddle() const {
    return side_ == 0 && gameWorld()->getModelFormation()->getAdvisedAgainst() != getFoe();
}

bool FightAdvice::isOrderBest() const {
    return trials_->hasBetter() && ideas_[trials_->getBest() - 1].advice.isOrder();
}

void FightAdvice::sayBadLuck() {
    if (isOrderBest() && isHisRiddle() && !canStandBetter_) return askFormation(&FightAdvice::sayBadLuck);
    isReady_ = true;
    sayWhatIsMissing();
    if (isThinner_ || couldStandBetter())
        sayWhatSavesMen(); // the scout has said so, too
    else if (occasion_ == Defeat && !side_)
        sayWhatSilverBuys();
    if (occasion_ == Defeat) sayWhoLagsBehind();
}

// Lessons make up for most of what he lacks there.
void FightAdvice::sayWhoLagsBehind() {
    if (side_ || counsel_.names(Remedy::Levels) || ModelTrain::getAddExp() < 1) return;
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    const ModelHero* last = nullptr;
    for (const FightTroop& troop : came_.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        const bool isFar = troop.fid >= 0 && hero && 2 * hero->getHeroLv() <= level &&
                           gameWorld()->getModelTrain()->isWaitingFor(*hero);
        if (isFar && (!last || hero->getHeroLv() < last->getHeroLv())) last = hero;
    }
    if (!last) return;
    counsel_.say({Remedy::Levels,
                  text("FightView_Tip_Behind", last->getHeroRaw().getName(), last->getHeroLv(), level),
                  last->getRid()});
}

// Whoever has attacked wants to do it again.
void FightAdvice::sayWhatIsMissing() {
    const Advice obstacle = side_ ? Advice() : findObstacle(battle_, own_);
    const std::string ready = text("FightView_Tip_Ready", inTen(before_), getFoe());
    if (occasion_ != Defeat && isOnlyWait(obstacle, battle_)) {
        counsel_.say({.words = ready});
        return counsel_.say(obstacle);
    }
    if (occasion_ != Defeat && obstacle) {
        counsel_.say(obstacle);
        return counsel_.say({.words = text("FightView_Tip_Chance", inTen(before_))});
    }
    const Advice reserve = occasion_ == Defeat || side_ ? Advice() : findReserve(own_);
    if (reserve) { // a science may have opened his place just now
        counsel_.say({.words = ready});
        return counsel_.say(reserve);
    }
    if (occasion_ != Defeat) return counsel_.say({Remedy::Ready, ready});
    if (side_ || obstacle)
        counsel_.say({Remedy::BadLuck, text("FightView_Tip_BadLuck")});
    else if (isThinner_)
        counsel_.say({Remedy::TryAgain, text("FightView_Tip_Thinner", inTen(before_))});
    else if (missing_ > 0)
        counsel_.say({Remedy::TryAgain, text("FightView_Tip_Missing", missing_, inTen(before_))});
    else
        counsel_.say({Remedy::TryAgain, text("FightView_Tip_Luck")});
    if (obstacle) counsel_.say(obstacle);
}

// He wins as he is, since they have lost men, too. But the next army comes fresh again.
void FightAdvice::sayWhatSavesMen() {
    if (!trials_->hasBetter() || (isOrderBest() && !canStandBetter())) return;
    const FightIdea& idea = ideas_[trials_->getBest() - 1];
    own_ = idea.army;
    Advice advice = idea.advice;
    if (isHisRiddle()) advice = withRiddle({advice}, formation_, true).front();
    advice.words = text("FightView_Tip_SavesMen", advice.words);
    counsel_.say(advice);
}

// Luck can be helped with silver that lies idle.
void FightAdvice::sayWhatSilverBuys() {
    const std::vector<Advice> growth = findGrowth();
    if (growth.size() != 1) return; // nothing, or only after a levy
    counsel_.say({growth[0].remedy, text("FightView_Tip_Silver", growth[0].words), growth[0].about});
}

// They are too strong. What makes him stronger for good comes first, then what else he can do.
void FightAdvice::sayWhatElse() {
    constexpr size_t kMost = 4;
    isReady_ = true;
    const bool isDuel = battle_.type == FightDuel::Lords && side_ == 0;
    const Advice rival = isDuel ? findRival(battle_.armies[1]) : Advice();
    std::vector<Advice> growth = findGrowth(), others = findPastimes();
    if (battle_.isForHonour()) { // he is in the arena, and needs nothing but another rival
        std::erase_if(others, [](const Advice& other) { return other.remedy == Remedy::Duel; });
        if (rival) std::erase_if(growth, isDearForLittle);
    }
    if (has(growth, Remedy::Levy))
        std::erase_if(others, [](const Advice& other) { return other.remedy == Remedy::Levy; });
    if (rival) others.insert(others.begin(), rival);
    if (easyFoe_) others.insert(others.begin(), easyFoe_);
    const bool hasOrders = gameWorld()->getModelPlayerInfo()->getJunLing() > 0; // else he reads it anyhow
    const Advice obstacle = !side_ && hasOrders ? findObstacle(battle_, came_) : Advice();
    const size_t first = growth.size() + (obstacle ? 1 : 0);
    others.resize(std::min(others.size(), kMost - std::min(kMost, first)));

    const bool isNow = occasion_ != Beforehand || !obstacle; // else he reads other chances there
    if (before_ >= kClose && isNow)
        counsel_.say({.words = text("FightView_Tip_Close", inTen(before_))});
    else
        counsel_.say({Remedy::TooStrong, text("FightView_Tip_TooStrong")});
    if (obstacle) counsel_.say(obstacle);
    if (growth.size() == 1) growth[0].words = text("FightView_Else_Grow", growth[0].words);
    if (growth.size() > 1) counsel_.say({.words = text("FightView_Else_GrowAll")});
    counsel_.sayInOrder(growth);
    sayWhoLagsBehind(); // an hour of lessons is free
    for (const Advice& other : others) counsel_.say(other);
}

// Ranks are thinned and places changed with each battle; all else stays with him.
std::vector<Advice> FightAdvice::findGrowth() {
    std::vector<Advice> growth = steps_;
    std::erase_if(growth, [](const Advice& step) { return step.isOrder() || isCall(step.remedy); });
    if (!has(growth, Remedy::Gear)) { // it costs nothing, however little it helps
        for (const FightIdea& idea : fightideas::wearWhatLiesInStore(own_, means_))
            growth.insert(growth.begin(), idea.advice);
    }
    std::vector<FightIdea> buildings = fightideas::raiseHall(own_, means_);
    if (!buildings.empty()) // this is a part of it
        std::erase_if(growth, [](const Advice& step) { return step.remedy == Remedy::Barracks; });
    else if (!has(growth, Remedy::Barracks))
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
    if (means_.silver < levy_) steps.insert(steps.begin(), {Remedy::Levy, text("FightView_Tip_Levy", levy_)});
}

void advisePlaces(const FightAdvice& advice) {
    const bool isOrder = std::ranges::any_of(advice.getCounsel().getParts(), [](const Counsel::Part& part) {
        return part.advice.isOrder() || part.advice.remedy == Remedy::Reserve;
    });
    std::set<int> named;
    for (const Counsel::Part& part : advice.getCounsel().getParts()) {
        if (part.advice.remedy == Remedy::Reserve) named.insert(part.advice.about);
    }
    if (!named.empty()) {
        NamedHeroes::shared()->heroes = named;
        NamedHeroes::shared()->against = advice.getFoe();
    }
    if (!advice.isHisRiddle() && isOrder)
        gameWorld()->getModelFormation()->advise(placesOf(advice.getBetterArmy()), advice.getFoe(),
                                                 advice.getBetterFormation());
}

void tellAdvice(const FightAdvice& advice) {
    advisePlaces(advice);
    SFGameSimulator::sendLocal(LocalMessage::AdviceFound, advice.getCounsel().toJson(),
                               int(advice.getPurpose()));
}
