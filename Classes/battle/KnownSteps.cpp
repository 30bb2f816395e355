/*
 * Keeps the advice on how to win one duel, so that the long search behind it runs only when
 * something has changed. seek() compares the present state with that of the last search and starts
 * anew if they differ; goOn() then has to be called until it returns false, which is when the
 * found steps are turned into words and the search is dropped. The prices stay beside the steps,
 * since advice that can no longer be paid is out of date.
 */
#include "Classes/battle/KnownSteps.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/IdeaParts.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Reward.h"

namespace {

std::string ownerOf(int piece) {
    // The first active hero who wears the piece is named; if nobody does, the name is empty.
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (std::ranges::count(hero.getEquip(), piece)) return hero.getHeroRaw().getName();
    }
    return "";
}

bool isForAll(const FightIdea& idea, const FightArmy& own) { // drills
    // Counts the troops whose full strength differs from what the player has now. Each is compared
    // by its fid, not by its position in the list; a single one is a drill of one hero.
    return std::ranges::count_if(idea.army.troops, [&](const FightTroop& troop) {
               return fightideas::isThere(troop) &&
                      troop.maxSoldiers != own.troops[size_t(troop.fid)].maxSoldiers;
           }) > 1;
}

std::string nameOf(const FightIdea& idea, const FightArmy& own) {
    const auto& [key, words, about] = idea.advice;
    if (key == "FightView_Tip_Barracks") {
        // An idea with this key must have at least one troop there, as its level is read without
        // asking.
        const auto troop = std::ranges::find_if(idea.army.troops, fightideas::isThere);
        return text("Worthwhile_Build", text("WarpathStrongView_Barracks"), int(troop->starLevel));
    }
    for (const auto& [feared, building] :
         {std::pair{"FightView_Tip_FearedArmoury", "WarpathStrongView_Armoury"},
          {"FightView_Tip_FearedAcademy", "WarpathStrongView_Academy"}}) {
        if (key == feared) return text("Worthwhile_Build", text(building), idea.army.fear.level);
    }
    if (key == "FightView_Tip_Science") {
        ModelScience* const sciences = gameWorld()->getModelScience();
        int level = sciences->getScienceLevelListItem(size_t(about));
        // The price holds merit but no level, so the levels are climbed until their costs reach
        // it. From level 4 with costs of 100 and 150, a price of 250 ends at 6. Counting at least
        // 1 a level makes the loop end even where one costs nothing.
        for (int64_t merit = 0; merit < idea.price.merit; ++level)
            merit += std::max(1, sciences->getUpgradeNeedJunGong(about, level));
        return text("Worthwhile_Build", sciences->getScienceRaw(about).getName(), level);
    }
    // Stands after the buildings and sciences and before the levels, so a drill that needs another
    // step first is named as such.
    if (!idea.first.key.empty()) return text("NextSteps_AcademyDrills");
    if (key == "FightView_Tip_Levels")
        return isForAll(idea, own) ? text("NextSteps_DrillAll")
                                   : text("NextSteps_Drill", fightideas::nameOf(about));
    if (key == "FightView_Tip_Heroes") return text("NextSteps_Recruit", fightideas::nameOf(about));
    if (key == "FightView_Tip_Smiths") return text("Worthwhile_Gear", ownerOf(about));
    constexpr std::pair<std::string_view, const char*> kOthers[] = {
        {"NextSteps_Armoury", "NextSteps_Armoury"},     {"FightView_Tip_Academy", "NextSteps_AcademyPlace"},
        {"FightView_Tip_Formation", "NextSteps_Place"}, {"FightView_Tip_Gear", "NextSteps_Gear"},
        {"FightView_Tip_Soldiers", "Worthwhile_Call"},
    };
    for (const auto& [advice, name] : kOthers) {
        if (key == advice) return text(name);
    }
    // Reached by advice that has no name above.
    return text("NextSteps_Order");
}

std::string tell(const NextSteps::Step& step) {
    return text("NextSteps_With", step.name, step.price, step.chance);
}

std::string priceOf(const Means& price) {
    const std::string words = inWords({{Reward::Silver, toInt(double(price.silver))},
                                       {Reward::Merit, toInt(double(price.merit))},
                                       {Reward::Food, toInt(double(price.food))}});
    return words.empty() ? text("NextSteps_Free") : words;
}

} // namespace

// The result is compared as a whole, so the order must stay the same. It adds to the duel what
// else the advice hangs on: workers, buildings and running training. Silver and merit are left to
// isTrue(), or each small gain would start a new search.
KnownBattles::Numbers KnownSteps::stateOf() const {
    KnownBattles::Numbers state = KnownBattles::numbersOf(duel_);
    for (const int worker : {ModelCD::Build, ModelCD::Enhance, ModelCD::HardTrain})
        state.push_back(CDInfoUtil::isResting(worker));
    for (const int building : {ModelMainCastle::Hall, ModelMainCastle::Academy, ModelMainCastle::Armoury})
        state.push_back(fightideas::levelOf(building));
    state.push_back(double(gameWorld()->getModelTrain()->getTaskList().size()));
    return state;
}

// Whoever has become much richer may have other choices.
bool KnownSteps::isTrue() const {
    constexpr int64_t kMuch = 4; // a part of it
    const Means has = Means::ofPlayer();
    // Measured against the means at the start of the search: 1000 silver must grow beyond 1250.
    // Whoever had none is richer with the first piece.
    const bool isRicher =
        has.silver > means_.silver + means_.silver / kMuch || has.merit > means_.merit + means_.merit / kMuch;
    // Without any steps there are no prices, and only the growth counts.
    return !isRicher &&
           std::ranges::all_of(prices_, [&](const Means& price) { return has.isEnoughFor(price); });
}

void KnownSteps::seek(const FightDuel& duel) {
    duel_ = duel;
    // Must come before stateOf(), which reads duel_. The own side is lined up in the default
    // formation; the other stays as given.
    duel_.armies[0] = fightideas::lineUp(duel, gameWorld()->getModelFormation()->getDefaultFormation());
    KnownBattles::Numbers state = stateOf();
    // A running search for the same state goes on, whatever the means do meanwhile; only a
    // finished one is asked whether it is still true.
    if (state == state_ && (search_ || isTrue())) return;
    state_ = std::move(state);
    means_ = Means::ofPlayer();
    prices_.clear();
    steps_.clear();
    // Replaces a search that is still running, whose steps are then lost.
    search_.emplace(duel_);
}

bool KnownSteps::goOn() {
    if (!search_) return false;
    // True asks the caller to come again; false means that there is nothing more to do, also when
    // no search was started.
    if (search_->goOn()) return true;
    chance_ = search_->getChance();
    for (const StepSearch::Step& step : search_->getSteps()) {
        prices_.push_back(step.idea.price);
        steps_.push_back(asShown(step));
    }
    // Only now, as the chance and the steps above are read out of it.
    search_.reset();
    return false;
}

NextSteps::Step KnownSteps::asShown(const StepSearch::Step& step) const {
    const FightIdea& idea = step.idea;
    // If something else has to be done first, the step leads there, while its name and price are
    // those of the whole idea.
    const Advice& first = idea.first.key.empty() ? idea.advice : idea.first;
    return {nameOf(idea, duel_.armies[0]), priceOf(idea.price), step.chance, first.key, first.about};
}

std::string KnownSteps::getFirstInWords() const {
    // Only while the search runs; afterwards this is empty and inWords() has the steps.
    const StepSearch::Step* const first = search_ ? search_->findFirst() : nullptr;
    return first ? tell(asShown(*first)) : "";
}

std::string KnownSteps::inWords() const {
    std::string words = text("NextSteps_AsYouAre", chance_, duel_.armies[1].name);
    int number = 0;
    for (const NextSteps::Step& step : steps_)
        words += (steps_.size() > 1 ? formatString("\n%d. ", ++number) : " ") + tell(step);
    return words;
}

std::string KnownSteps::getKeys() const {
    std::string keys;
    for (const NextSteps::Step& step : steps_)
        keys += (keys.empty() ? "" : " ") + step.advice + (step.about ? formatString(":%d", step.about) : "");
    return keys;
}
