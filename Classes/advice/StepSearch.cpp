/*
 * Looks for the few steps that would help the player most in a battle, in small slices that goOn()
 * runs until it returns false. The present battle is judged first, then ideas are gathered, the
 * free ones are fought, another order is sought, and those that cost something follow. best_ keeps
 * one step of each kind, and conclude() thins these out into steps_. Where the search stands is
 * told by way_, kind_ and part_, so their order of change matters.
 */
#include "Classes/advice/StepSearch.h"

#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"

namespace {

constexpr size_t kMost = 3; // which he can overlook
constexpr size_t kChoice = 2;

// Having nothing counts as having 1, which avoids a division by zero. A price of 50 out of 200
// silver and 30 out of 60 merit makes 0.5.
double getShare(const Means& price) { // of his silver or merit, whichever it takes more of
    const Means has = Means::ofPlayer();
    const auto share = [](int64_t part, int64_t all) {
        return double(part) / double(std::max<int64_t>(1, all));
    };
    return std::max(share(price.silver, has.silver), share(price.merit, has.merit));
}

} // namespace

StepSearch::StepSearch(const FightDuel& duel, Aim aim) : duel_(duel), aim_(aim) {
    if (duel_.armies[0].isDieAll() || duel_.armies[1].isDieAll()) return;
    const KnownBattles::Tried* const known = KnownBattles::shared()->find(KnownBattles::numbersOf(duel_));
    // A battle already tried with the same numbers gives now_ at once. Otherwise trials_ holds the
    // present army alone, and judge() keeps its record for the next time.
    if (known)
        now_ = prospectOf(known->record);
    else
        trials_.emplace(fightTables(), duel_, 0);
    constexpr int kSmallest = 4; // all of it only where that isn't enough
    spend(kSmallest);
}

StepSearch::Kind StepSearch::kindOf(const FightIdea& idea) {
    const Remedy remedy = idea.advice.remedy;
    // Merit is asked first, so a price in both counts as Merit.
    if (idea.price.merit) return Merit;
    if (idea.price.silver) return rowOf(remedy).kind == RemedyRow::Town ? Town : Heroes;
    return idea.advice.isOrder() || remedy == Remedy::Reserve ? Order : Obvious;
}

bool StepSearch::goOn() {
    // Open trials go before everything else: judge() sets now_ or best_, and the conditions below
    // rest on these.
    if (trials_) {
        if (fightForAMoment([this] { return trials_->fight(); })) return true;
        judge();
        trials_.reset();
    }
    const bool goesOn = part_ && isNeeded() && !isEnough(Obvious);
    // The way after the last one is the armoury, hence the "or equal": with six ways findIdeas()
    // is called seven times.
    if (goesOn && way_ <= fightideas::countWays()) {
        fightForAMoment([this] { return findIdeas(); });
    } else if (goesOn && kind_ > Obvious && !isOrderKnown_) {
        if (!seekOrder()) beginWithTheObvious();
    } else if (goesOn && kind_ < Kinds) {
        // This opens trials that the next call fights, or goes on to the next kind.
        tryIdeas();
    } else if (goesOn && part_ > 1 && countEnough() < kChoice) {
        spend(1);
    } else {
        conclude();
        return false;
    }
    return true;
}

// No more than such a part of what he has; and no gold. What costs nothing has been tried the first time.
void StepSearch::spend(int part) {
    // Later rounds start behind the free steps and the order. best_ is left alone, so what an
    // earlier round has found still counts, while the ideas must be found anew for the changed
    // means. Of 1000 silver, part 4 leaves 250 to spend.
    kind_ = part_ ? Merit : Obvious;
    part_ = part;
    means_ = Means::ofPlayer();
    means_.silver /= part;
    means_.merit /= part;
    means_.gold = 0;
    way_ = 0;
    ideas_ = {};
}

// False after the last way. Who stands where is tried by itself.
bool StepSearch::findIdeas() {
    const FightArmy& own = duel_.armies[0];
    const bool isLast = way_ == fightideas::countWays();
    for (FightIdea& idea :
         isLast ? fightideas::raiseArmoury(own, means_) : fightideas::find(way_, own, means_)) {
        countMen(idea.army);
        if (const Kind kind = kindOf(idea); kind != Order) ideas_[kind].push_back(std::move(idea));
    }
    ++way_;
    return !isLast;
}

// Who comes from home leads as many as he has there, and as wait in the barracks.
void StepSearch::countMen(FightArmy& army) const {
    if (duel_.isFull) return;
    const FightArmy& own = duel_.armies[0];
    for (FightTroop& troop : army.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        // Those who fight already keep their number. One with 100 men at home and 150 waiting
        // leads 250 at most.
        if (!troop.isAlive() || !hero || std::ranges::count(own.troops, troop.gid, &FightTroop::gid))
            continue;
        troop.soldiers = std::min(troop.soldiers, hero->getSoldierNum() + fightideas::countWaiting(own));
    }
}

void StepSearch::tryIdeas() {
    // A kind without ideas, or with a good enough step from an earlier round, costs no battle.
    // Otherwise kind_ stays as it is until judge() raises it.
    if (ideas_[size_t(kind_)].empty() || isEnough(Kind(kind_))) {
        ++kind_;
        return;
    }
    trials_.emplace(fightTables(), duel_, 0);
    // The first idea becomes army 1, since army 0 is the present one. judge() counts back by one
    // to find it.
    for (const FightIdea& idea : ideas_[size_t(kind_)]) trials_->add(idea.army);
}

// The one at which Formation hints, now or once he has taken what he can have for nothing.
bool StepSearch::seekOrder() {
    const std::optional<Step>& first = best_[Obvious];
    // Only one of the two searches is ever made. best_[Obvious] can't change any more by now,
    // because kind_ has left Obvious and never returns to it.
    if (first && !orderThen_) {
        FightDuel then = duel_;
        then.armies[0] = first->idea.army;
        orderThen_.emplace(then, std::vector<ModelHero>(), BestOrder::AsTheyAre);
    } else if (!first && !order_) {
        order_.emplace(duel_);
    }
    if (fightForAMoment([this] { return order_ ? order_->seek() : orderThen_->seek(); })) return true;
    isOrderKnown_ = true;
    order_ ? takeOrder(*order_) : takeOrder(*orderThen_);
    return false;
}

template <class Search>
void StepSearch::takeOrder(const Search& search) {
    const Prospect prospect = prospectOf(search.getRecord());
    // An order that isn't enough is dropped altogether, and best_[Order] stays empty.
    if (!isEnough(prospect)) return;
    const bool isInUse = search.getFormation() == gameWorld()->getModelFormation()->getDefaultId();
    best_[Order] = {{.advice = {isInUse ? Remedy::Places : Remedy::Shape,
                                orderInWords(placesOf(search.getArmy()), search.getFormation())},
                     .army = search.getArmy()},
                    prospect};
}

// Nobody pays before he has taken what he can have for nothing.
void StepSearch::beginWithTheObvious() {
    if (!best_[Obvious]) return;
    // The ideas that cost something are now found and fought on top of the free step. now_ remains
    // the outcome without it, so isEnough() measures what both bring together.
    duel_.armies[0] = best_[Obvious]->idea.army;
    spend(part_);
}

void StepSearch::judge() {
    const FightTrials::Record& now = trials_->getRecord(0);
    // Trials with one army are the present battle, for tryIdeas() opens none without ideas.
    if (trials_->getCount() == 1) {
        now_ = prospectOf(now);
        KnownBattles::shared()->keep(KnownBattles::numbersOf(duel_), duel_.armies[1].name,
                                     {trials_->getArmy(0), now});
        return;
    }
    // kind_ goes up even if nothing turns out better, or the same ideas would be fought again
    // without end.
    const auto kind = size_t(kind_++);
    tried_ += ideas_[kind].size();
    if (!trials_->hasBetter()) return;
    const size_t best = trials_->getBest();
    const Prospect prospect = prospectOf(trials_->getRecord(best));
    const FightIdea& idea = ideas_[kind][best - 1];
    const bool fillsGaps =
        isCall(idea.advice.remedy) && gameWorld()->getModelFormation()->countMissingMen() > 0;
    // A step has to beat the one kept from an earlier round, or else army 0 of these same trials.
    // A call is kept while men are missing, even if its prospect is no greater.
    if (fillsGaps || worthOf(prospect) > worthOf(best_[kind] ? best_[kind]->prospect : prospectOf(now)))
        best_[kind] = {idea, prospect};
}

// The first kind with a step wins, not the best one. The pointer leads into best_ and holds only
// until that step is replaced.
const StepSearch::Step* StepSearch::findFirst() const {
    const auto found = std::ranges::find_if(best_, [](const auto& step) { return step.has_value(); });
    return found == best_.end() ? nullptr : &**found;
}

AdviceSeeker::Progress StepSearch::getProgress() const {
    // With 6 tried, the order known and 3 dropped out of 5 still listed, this makes 10 of 12. A
    // new round finds new ideas, so the total can change on the way.
    const size_t tried = tried_ + isOrderKnown_ + (trials_ ? trials_->countDropped() : 0);
    size_t all = tried_ + 1; // another order is one of them
    for (size_t kind = size_t(kind_); kind < Kinds; ++kind) all += ideas_[kind].size();
    return {tried, all};
}

bool StepSearch::isNeeded() const {
    return aim_ == GreaterVictory || now_.won < kWorthAnOrder;
}

// Before a hard battle only his chances count.
Prospect StepSearch::worthOf(const Prospect& prospect) const {
    return aim_ == GreaterVictory ? prospect : Prospect{prospect.won};
}

bool StepSearch::isEnough(const Prospect& prospect) const {
    return aim_ == GreaterVictory ? prospect.isWorthAWord(now_) : prospect.won >= kWorthAnOrder;
}

size_t StepSearch::countEnough() const {
    return size_t(std::ranges::count_if(
        best_, [this](const std::optional<Step>& step) { return step && isEnough(step->prospect); }));
}

// Whoever could stand better still has to find out how, so that another way may be as good for him.
bool StepSearch::isOutdone(const Step& step, const Step& other) const {
    const Means &price = step.idea.price, &less = other.idea.price;
    // Another order needs three tenths more to count as much better, anything else two: against a
    // 5 that is 8 or 7.
    const bool isOrder = other.idea.advice.isOrder(),
               isMuchBetter = other.prospect.won > step.prospect.won + (isOrder ? 2 : 1);
    if (isMuchBetter && getShare(less) <= getShare(price)) return true;
    // Apart from orders, a step that is no worse is enough if the price of this one would pay for
    // it as well.
    return !isOrder && price.isEnoughFor(less) && worthOf(other.prospect) >= worthOf(step.prospect);
}

void StepSearch::conclude() {
    if (!isNeeded()) return;
    const std::optional<Step>& first = best_[Obvious];
    std::vector<Step> enough;
    // If the free step is enough by itself the loop has nothing to go through, and nothing that
    // costs is offered.
    for (size_t kind = isEnough(Obvious) ? Kinds : Order; kind < Kinds; ++kind) {
        if (isEnough(Kind(kind))) enough.push_back(*best_[kind]);
    }
    // The best go in first, so that each is measured against those already taken. Only after the
    // cut are they sorted again, the smallest share of his means first.
    std::ranges::stable_sort(enough, std::greater(),
                             [this](const Step& step) { return worthOf(step.prospect); });
    for (const Step& step : enough) {
        const auto outdoes = [&](const Step& other) { return isOutdone(step, other); };
        if (std::ranges::none_of(steps_, outdoes)) steps_.push_back(step);
    }
    // One place is held back for the free step: three without it, two beside it.
    steps_.resize(std::min(steps_.size(), kMost - (first ? 1 : 0)));
    std::ranges::stable_sort(steps_, {}, [](const Step& step) { return getShare(step.idea.price); });
    // The free step goes to the front when others follow, as the paid ones were tried on top of
    // it, or when it is enough alone.
    const bool isOfUse =
        first && (!steps_.empty() || isEnough(Obvious) || first->idea.advice.remedy == Remedy::Gear);
    if (isOfUse) steps_.insert(steps_.begin(), *first); // gear from his store, however little it helps
}
