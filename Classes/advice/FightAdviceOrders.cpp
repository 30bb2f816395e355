// The search for a better order: one that is known already, or the best one for all his heroes, also with
// those whom he would recruit.
#include "Classes/advice/FightAdvice.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"

#include <utility>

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
    idea.advice.remedy = isHis ? Remedy::StoodBetter : Remedy::Places;
    idea.advice.words = text(isHis ? "FightView_Tip_StoodBetter" : "FightView_Tip_AllPlaces",
                             movesInALine(placesOf(idea.army)));
    trials_->add(idea.army);
    ideas_.push_back(std::move(idea));
    isRecalled_ = true;
    way_ = fightideas::countWays(); // nothing else, if that is enough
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
                  [](const Advice& step) { return step.isOrder() || step.remedy == Remedy::Reserve; });
    std::ranges::move(thought.order->getSteps(came_), std::back_inserter(steps_));
    own_ = thought.order->getArmy();
    formation_ = thought.order->getFormation();
    why_.clear();
    sayPlan(thought.order->getChance());
}

// Nobody is sent there in vain: that he could stand better may only be true after other steps.
void FightAdvice::askFormation(Next next) {
    FightDuel now = battle_;
    now.armies[0] = fightideas::lineUp(battle_, gameWorld()->getModelFormation()->getDefaultFormation());
    next_ = next;
    if (!now.armies[0].isDieAll()) return void(hint_.emplace(now));
    canStandBetter_ = false; // it tells nothing before he has men
    (this->*next)();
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
