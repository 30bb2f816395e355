// Of each kind of ideas (FightIdeas.h) the best one is tried against the next army, with the heroes as they
// stand: so he reads the same chances there.
#include "Classes/battle/FightGame.h"
#include "Classes/battle/IdeaParts.h"
#include "Classes/battle/KnownBattles.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/NextSteps.h"
#include "Classes/ui/Scout.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"

#include <optional>

using namespace engine;

namespace {

constexpr std::string_view kArmoury = "NextSteps_Armoury";

// Whoever sits at home is one of his orders; the academy only opens a place of a formation.
std::string_view kindOf(std::string_view advice) {
    if (advice == "FightView_Tip_Reserve") return "FightView_Tip_Places";
    if (advice == "FightView_Tip_Academy") return "FightView_Tip_Formation";
    return advice;
}

// The name of the first active hero who wears the piece, or an empty one if nobody does.
std::string ownerOf(int piece) {
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (std::ranges::count(hero.getEquip(), piece)) return hero.getHeroRaw().getName();
    }
    return "";
}

std::string nameOf(const FightIdea& idea) {
    const auto& [key, words, about] = idea.advice;
    if (key == "FightView_Tip_Barracks") {
        // The idea's army must have a troop that is there, since the result is used without a
        // check.
        const auto troop = std::ranges::find_if(idea.army.troops, fightideas::isThere);
        return text("Worthwhile_Build", text("WarpathStrongView_Barracks"), int(troop->starLevel));
    }
    if (key == kArmoury) return text(key);
    if (key == "FightView_Tip_Science") {
        ModelScience* const sciences = gameWorld()->getModelScience();
        int level = sciences->getScienceLevelListItem(size_t(about));
        // Counts how many levels the price pays for. At level 3, with 100 and then 150 needed and
        // a price of 250, it ends at 5. A price of 0 leaves the level as it is, and the lower
        // limit of 1 makes sure that the loop ends.
        for (int64_t merit = 0; merit < idea.price.merit; ++level)
            merit += std::max(1, sciences->getUpgradeNeedJunGong(about, level));
        return text("Worthwhile_Build", sciences->getScienceRaw(about).getName(), level);
    }
    if (key == "FightView_Tip_Levels") return text("NextSteps_Drill", fightideas::nameOf(about));
    if (key == "FightView_Tip_Heroes") return text("NextSteps_Recruit", fightideas::nameOf(about));
    if (key == "FightView_Tip_Smiths") return text("Worthwhile_Gear", ownerOf(about));
    if (key == "FightView_Tip_Gear") return text("NextSteps_Gear");
    if (key == "FightView_Tip_Soldiers") return text("Worthwhile_Call");
    return text(kindOf(key) == "FightView_Tip_Places" ? "NextSteps_Order" : "NextSteps_Place");
}

class FightSteps : public NextSteps {
public:
    static FightSteps* create() { return make<FightSteps>(); }
    bool init() {
        notify_.addObserver(messages.campaignMap, this, &FightSteps::hear);
        return true;
    }

    // May be called often: it asks for an army only when the next one has changed, and seeks again
    // only when something that his choices depend on has. The answer arrives in hear.
    void look() override {
        const int next = findArmy();
        if (next != army_) {
            // Before army_ is set, since forget puts it back to 0.
            forget();
            army_ = next;
            // With 0 there is no army to ask about. For an army with the id 3007 the first number
            // sent is 2.
            if (next)
                SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.campaignMap,
                                                                           next / 1000 - 1, next);
        } else if (isKnown_ && stateOf() != tried_) {
            seek();
        }
    }

    void forget() override {
        stop();
        isKnown_ = false;
        army_ = 0;
        tried_.clear();
        tell({});
    }

    void follow(size_t step) override {
        // An unknown step throws here. The copy is needed because tell may replace steps_ while
        // the advice is being followed.
        const Step chosen = steps_.at(step); // they may change meanwhile
        gameWorld()->getModelFormation()->remember(lineOf(duel_.armies[1]),
                                                   std::make_shared<const FightDuel>(duel_));
        if (chosen.advice == kArmoury)
            SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, chosen.about);
        else
            hooks::WarpathStrongView::follow(chosen.advice, chosen.about);
    }

private:
    // On the first map nobody has much to choose from.
    static int findArmy() {
        ModelWarpath* const roads = gameWorld()->getModelWarpath();
        const int map = ModelWarpath::getMapByGameStep(fightideas::player()->getGameStep());
        if (map < 1 || !roads->isMapExist(map)) return 0;
        const auto& armies = roads->getWarpathRaw(map).getArmyRawList();
        // Used as an index into the map's armies: when it is past the last one, or a legion is
        // next, there is nothing to advise and the result is 0.
        const size_t next = roads->getMapById(map).getNextPlace();
        return next < armies.size() && armies.at(next).getType() != campaign::kLegion
                   ? armies.at(next).getId()
                   : 0;
    }

    void hear(SFActionEvent* event) {
        const Json::Value& battle = json::member(event->getArgument(1), "battle");
        // The order matters: duel_ is read into only after the answer has proved to be about the
        // army that is waited for, so a battle with another one doesn't overwrite it.
        if (!army_ || json::integer(battle, "about") != army_ || !duel_.init(battle, fightTables())) return;
        isKnown_ = true;
        foe_ = duel_.armies[1].name;
        if (stateOf() != tried_) seek();
    }

    // All that his choices depend on.
    KnownBattles::Numbers stateOf() {
        // Not only a question: it also puts his present line-up into duel_, on which seek and the
        // trials rely.
        duel_.armies[0] = fightideas::lineUp(duel_, gameWorld()->getModelFormation()->getDefaultFormation());
        KnownBattles::Numbers state = KnownBattles::numbersOf(duel_);
        for (const int64_t means : {fightideas::player()->getSilver(), fightideas::player()->getJunGond(),
                                    fightideas::player()->getFood()})
            state.push_back(double(means));
        for (const int worker : {ModelCD::Build, ModelCD::Enhance, ModelCD::HardTrain})
            state.push_back(CDInfoUtil::isResting(worker));
        return state;
    }

    void stop() {
        // Also used in the middle of a search, so whatever is half done must go here, or the next
        // search would mix with it.
        trials_.reset();
        kinds_.clear();
        unschedule({this, &FightSteps::work});
    }

    void seek() {
        stop();
        // Noted before the early return below, so that a state with nothing to fight isn't tried
        // again at each look.
        tried_ = stateOf();
        if (duel_.armies[0].isDieAll() || duel_.armies[1].isDieAll()) return tell({});
        spend(kSmallest);
        // No other army is added, so this first run only measures the chance that he has already;
        // judge knows it by the count of 1.
        trials_.emplace(fightTables(), duel_, 0); // as he is
        schedule({this, &FightSteps::work}, 0);
    }

    // No more than such a part of what he has; and no gold.
    void spend(int part) {
        part_ = part;
        means_ = Means::ofPlayer();
        means_.silver /= part;
        means_.merit /= part;
        means_.gold = 0;
        way_ = 0;
        better_.clear();
    }

    // One way a frame: they may have tables to read. Then kind by kind.
    void work() {
        if (trials_) {
            // As long as there is more to fight, the rest waits for the next call.
            if (fightForAMoment([this] { return trials_->fight(); })) return;
            judge();
            trials_.reset();
            // He is likely to win as he is, so no ideas are looked for.
            if (isLikely(chance_)) return finish();
        } else if (way_ < fightideas::countWays()) {
            sort(fightideas::find(way_++, duel_.armies[0], means_));
            // Once only, right after the last way, and before the first kind is tried.
            if (way_ == fightideas::countWays()) sort(fightideas::raiseArmoury(duel_.armies[0], means_));
        } else if (kinds_.empty()) {
            finish();
        } else {
            // The ideas are kept beside their trials, in the same order: duel_ as it stands is
            // trial 0, so trial 3 is ideas_[2].
            ideas_ = std::move(kinds_.front());
            kinds_.erase(kinds_.begin());
            trials_.emplace(fightTables(), duel_, 0);
            for (const FightIdea& idea : ideas_) trials_->add(idea.army);
        }
    }

    void sort(std::vector<FightIdea> ideas) {
        for (FightIdea& idea : ideas) {
            const std::string_view kind = kindOf(idea.advice.key);
            // Ideas of one kind compete with each other, and only the best of them can become a
            // step. A new group gets its first idea at once, so front() is never asked of an empty
            // one.
            auto known = std::ranges::find_if(
                kinds_, [&](const auto& others) { return kindOf(others.front().advice.key) == kind; });
            if (known == kinds_.end()) known = kinds_.emplace(kinds_.end());
            known->push_back(std::move(idea));
        }
    }

    void judge() {
        chance_ = inTen(trials_->getRecord(0).getChance());
        if (trials_->getCount() == 1 || !trials_->hasBetter()) return;
        const size_t best = trials_->getBest();
        const int chance = inTen(trials_->getRecord(best).getChance());
        // A better score isn't enough: a step that leaves the chance in ten where it was would
        // look useless to him.
        if (chance <= chance_) return;
        const FightIdea& idea = ideas_[best - 1];
        better_.push_back({nameOf(idea), chance, idea.advice.key, idea.advice.about});
    }

    // Of equals the first ones are the cheapest. Where no single step gives him an even chance, there is
    // nothing to choose from yet.
    void finish() {
        constexpr int kEven = 5;
        std::ranges::stable_sort(better_, std::greater(), &Step::chance);
        const int best = better_.empty() ? chance_ : better_.front().chance;
        // The first go used a quarter of his means. If that doesn't make a victory likely,
        // everything is tried once more with all of them; part_ is 1 then, so there is no third
        // go. The schedule goes on running for it.
        if (!isLikely(best) && part_ > 1) return spend(1);
        unschedule({this, &FightSteps::work});
        // With a chance of 3 in ten, a best step of 4 is kept back and one of 5 is shown.
        const bool isChoice = !isLikely(chance_) && best > chance_ && best >= kEven;
        tell(isChoice ? std::move(better_) : std::vector<Step>());
    }

    void tell(std::vector<Step> steps) {
        // Whoever listens isn't called when there was nothing before and there is nothing now.
        if (steps.empty() && steps_.empty()) return;
        steps_ = std::move(steps);
        found_();
    }

    FightDuel duel_; // with him as he is
    bool isKnown_ = false;
    KnownBattles::Numbers tried_;
    static constexpr int kSmallest = 4;
    int part_ = kSmallest; // of his means: more of them where that isn't enough
    Means means_;
    size_t way_ = 0;
    std::vector<std::vector<FightIdea>> kinds_; // that are still to be tried
    std::vector<FightIdea> ideas_;              // for the armies of the trials from the second one on
    std::optional<FightTrials> trials_;
    std::vector<Step> better_; // found so far
    ViewNotify notify_;
};
REGISTER_SCREEN(FightSteps);

} // namespace
