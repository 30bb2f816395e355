/*
 * Finds the steps that would help in the next battle, and keeps them with names, prices and
 * chances until something they rest on changes. seek compares the present state with the stored
 * one and starts a search only when they differ or the purse no longer fits. goOn then drives that
 * search bit by bit, and copies its results before dropping it. goOnForMore does the same in a
 * second search for a greater victory, once the first is over and the chance is good enough.
 * getCounsel puts what both have found into words.
 */
#include "Classes/advice/KnownSteps.h"

#include "Classes/advice/IdeaParts.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/Reward.h"

namespace {

std::string ownerOf(int piece) {
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (hero.wears(piece)) return hero.getHeroRaw().getName();
    }
    return "";
}

// Counts the troops whose maximum of soldiers differs from that of the troop in the same place
// now. More than one means that the drill isn't for a single hero.
bool isForAll(const FightIdea& idea, const FightArmy& own) { // drills
    return std::ranges::count_if(idea.army.troops, [&](const FightTroop& troop) {
               return fightideas::isThere(troop) &&
                      troop.maxSoldiers != own.troops[size_t(troop.fid)].maxSoldiers;
           }) > 1;
}

// Goes up from the present level until the merit is used up. At level 4, with steps of 100 and
// 150, a price of 250 leads to level 6. A step counts for at least 1, or one that costs nothing
// would keep the loop from ending.
int levelFor(int science, int64_t merit) {
    ModelScience* const sciences = gameWorld()->getModelScience();
    int level = sciences->getScienceLevelListItem(size_t(science));
    for (int64_t paid = 0; paid < merit; ++level)
        paid += std::max(1, sciences->getUpgradeNeedJunGong(science, level));
    return level;
}

std::string nameOf(const FightIdea& idea, const FightArmy& own) {
    const Remedy remedy = idea.advice.remedy;
    // What this number means depends on the remedy: a science for Hall and Science, a hero for
    // Levels and Recruit, a piece of gear for Smiths.
    const int about = idea.advice.about;
    const char* const name = rowOf(remedy).name;
    switch (remedy) {
    case Remedy::Barracks:
        // The new level is read from the first troop that is there, so the idea's army must have
        // one.
        return text(name, text("WarpathStrongView_Barracks"),
                    int(std::ranges::find_if(idea.army.troops, fightideas::isThere)->starLevel));
    case Remedy::Hall: {
        const ModelScienceRaw& formation = gameWorld()->getModelScience()->getScienceRaw(about);
        return text("NextSteps_HallFormation", formation.getComeOutLevel(), formation.getName());
    }
    case Remedy::FearedArmoury: return text(name, text("WarpathStrongView_Armoury"), idea.army.fear.level);
    case Remedy::FearedAcademy: return text(name, text("WarpathStrongView_Academy"), idea.army.fear.level);
    case Remedy::Science:
        return text(name, gameWorld()->getModelScience()->getScienceRaw(about).getName(),
                    levelFor(about, idea.price.merit));
    case Remedy::Levels:
        return idea.first            ? text("NextSteps_AcademyDrills")
               : isForAll(idea, own) ? text("NextSteps_DrillAll")
                                     : text(name, fightideas::nameOf(about));
    case Remedy::Recruit: return text(name, fightideas::nameOf(about));
    case Remedy::Smiths: return text(name, ownerOf(about));
    default: return text(name);
    }
}

std::string tell(const NextSteps::Step& step) {
    return text("NextSteps_With", step.name, step.price, step.chance);
}

// Stars are worth telling first, then a better chance. If neither grows, what is left to tell is
// the men.
std::string tellOfMore(const NextSteps::Step& step, const Prospect& now, const Prospect& then) {
    return then.stars > now.stars ? text("NextSteps_WithStars", step.name, step.price, then.won, then.stars)
           : then.won > now.won   ? tell(step)
                                  : text("NextSteps_WithMen", step.name, step.price);
}

// Puts in his default formation, so that an order he is merely trying on a screen doesn't count as
// a change.
FightDuel asHeIs(FightDuel duel) {
    duel.armies[0] = fightideas::lineUp(duel, gameWorld()->getModelFormation()->getDefaultFormation());
    return duel;
}

// The list has the same goods in the same order even when amounts are zero, as priceOfPurse pairs
// two such lists by index.
std::vector<Reward> goodsOf(const Means& means) {
    return {{Reward::Silver, toInt(double(means.silver))},
            {Reward::Merit, toInt(double(means.merit))},
            {Reward::Food, toInt(double(means.food))}};
}

std::string priceOf(const Means& price) {
    const std::string words = inWords(goodsOf(price));
    return words.empty() ? text("NextSteps_Free") : words;
}

// Each good beside what he has of it.
std::string priceOfPurse(const Means& price) {
    Means purse = Means::ofPlayer();
    // ofPlayer leaves food out, and without it the purse would show none.
    purse.food = player()->getFood();
    const std::vector<Reward> goods = goodsOf(price), all = goodsOf(purse);
    std::string lines;
    for (size_t i = 0; i < goods.size(); ++i) {
        if (goods[i].amount)
            lines += (lines.empty() ? "" : "\n") + text("NextSteps_Of", goods[i].amount, all[i].inWords());
    }
    return lines.empty() ? text("NextSteps_Free") : lines;
}

} // namespace

// Everything goes into one list of numbers, a resting worker as 1 and one at work as 0. Silver and
// merit stay out, since they change too often for an exact comparison; isTrue looks after them.
KnownBattles::Numbers KnownSteps::stateOf() const {
    KnownBattles::Numbers state = KnownBattles::numbersOf(duel_);
    for (const int worker : {ModelCD::Build, ModelCD::Enhance, ModelCD::HardTrain})
        state.push_back(CDInfoUtil::isResting(worker));
    for (const int building : {buildings::Hall, buildings::Academy, buildings::Armoury})
        state.push_back(fightideas::levelOf(building));
    state.push_back(double(gameWorld()->getModelTrain()->getTaskList().size()));
    state.push_back(gameWorld()->getModelEquipment()->getEquipListStoreSize());
    state.push_back(countFreeMen());
    return state;
}

// Whoever has become much richer may have other choices.
bool KnownSteps::isTrue() const {
    // With 1000 silver at the time of the search, 1250 still leaves the steps as they are and 1251
    // doesn't. They also lapse when one of the stored prices can't be paid any more.
    constexpr int64_t kMuch = 4; // a part of it
    const Means has = Means::ofPlayer();
    const bool isRicher =
        has.silver > means_.silver + means_.silver / kMuch || has.merit > means_.merit + means_.merit / kMuch;
    return !isRicher &&
           std::ranges::all_of(prices_, [&](const Means& price) { return has.isEnoughFor(price); });
}

bool KnownSteps::isAbout(const FightDuel& duel) const {
    return KnownBattles::numbersOf(duel_) == KnownBattles::numbersOf(asHeIs(duel));
}

void KnownSteps::seek(const FightDuel& duel) {
    // Must be set before stateOf, which reads it.
    duel_ = asHeIs(duel);
    KnownBattles::Numbers state = stateOf();
    // A search that is still running for the same state goes on, whatever the purse does
    // meanwhile.
    if (state == state_ && (search_ || isTrue())) return;
    state_ = std::move(state);
    means_ = Means::ofPlayer();
    prices_.clear();
    steps_.clear();
    told_.clear();
    greaterSearch_.reset();
    greater_.reset();
    search_.emplace(duel_);
}

// One bit of the search with each call. False means that nothing is running, either because it has
// just ended or because none was begun.
bool KnownSteps::goOn() {
    if (!search_) return false;
    if (search_->goOn()) return true;
    chance_ = search_->getProspect().won;
    // Kept for getProgress, which has no search to ask once this one is gone.
    progress_ = search_->getProgress();
    for (const StepSearch::Step& step : search_->getSteps()) {
        prices_.push_back(step.idea.price);
        steps_.push_back(asShown(step));
    }
    told_ = tellOf(*search_);
    search_.reset();
    return false;
}

NextSteps::Step KnownSteps::asShown(const StepSearch::Step& step) const {
    const FightIdea& idea = step.idea;
    // If something else has to be done first, the step leads there, while name and price are still
    // those of the whole idea.
    const Advice& first = idea.first ? idea.first : idea.advice;
    return {nameOf(idea, duel_.armies[0]), priceOf(idea.price), step.prospect.won, first.remedy, first.about};
}

// A single one in a sentence. Else it is a choice, and on their cards there are only a few words.
std::vector<Counsel::Part> KnownSteps::tellOf(const StepSearch& search) const {
    const std::vector<StepSearch::Step>& steps = search.getSteps();
    const Prospect& now = search.getProspect();
    // Where the chance is good already, the words speak of stars and men rather than of winning
    // alone.
    const bool isForMore = now.won >= kWorthAnOrder;
    std::vector<Counsel::Part> parts;
    for (const StepSearch::Step& step : steps) {
        const Prospect& then = step.prospect;
        const NextSteps::Step shown = asShown(step);
        // Only the part at the head of the list can be the one to do first.
        const bool isFirst = search.hasFirst() && parts.empty();
        Advice advice = {shown.remedy, isForMore ? tellOfMore(shown, now, then) : tell(shown), shown.about};
        if (steps.size() > 1) {
            advice.words = shown.name + "\n" + priceOfPurse(step.idea.price);
            // The card shows the new chance through won, so a line is added only where that chance
            // doesn't rise.
            if (isForMore && then.won <= now.won)
                advice.words += "\n" + (then.stars > now.stars ? text("NextSteps_Stars", then.stars)
                                                               : text("NextSteps_Men"));
            advice.won = then.won;
        }
        parts.push_back({advice, steps.size() == 1 ? Counsel::Sentence
                                 : isFirst         ? Counsel::First
                                                   : Counsel::Choice});
    }
    return parts;
}

// Gives something only while the first search is running; afterwards getSteps has the list.
std::optional<NextSteps::Step> KnownSteps::getFirst() const {
    const StepSearch::Step* const first = search_ ? search_->findFirst() : nullptr;
    return first ? std::optional(asShown(*first)) : std::nullopt;
}

Counsel KnownSteps::getCounsel() const {
    Counsel counsel;
    counsel.say({.words = text("NextSteps_AsYouAre", chance_, duel_.armies[1].name)});
    // Once the greater search is done, its words take the place of the first ones.
    for (const auto& [advice, form] : greater_ ? *greater_ : told_) counsel.say(advice, form);
    // Talk of a reserve or of setting out comes only when that search is over and nothing stands
    // in the way.
    if (!greater_ || findObstacle(duel_, duel_.armies[0])) return counsel;
    const Advice reserve = findReserve(duel_.armies[0]);
    counsel.say(reserve ? reserve : Advice{Remedy::Ready}); // he may go now, too
    return counsel;
}

// Has nothing to do while the first search runs, when the answer is known, or when the chance is
// below kWorthAnOrder. The search is made at the first call and goes on with the later ones.
bool KnownSteps::goOnForMore() {
    if (search_ || greater_ || chance_ < kWorthAnOrder) return false;
    if (!greaterSearch_) greaterSearch_.emplace(duel_, StepSearch::GreaterVictory);
    if (greaterSearch_->goOn()) return true;
    // These prices join the others, so isTrue drops the findings when one of them can't be paid
    // any more.
    for (const StepSearch::Step& step : greaterSearch_->getSteps()) prices_.push_back(step.idea.price);
    greater_ = tellOf(*greaterSearch_);
    greaterSearch_.reset();
    return false;
}

// An empty list of parts means that it was sought and nothing was found, which is different from
// not having sought yet.
bool KnownSteps::isNothingLeft(const FightDuel& duel) const {
    return greater_ && greater_->empty() && isAbout(duel);
}
