#include "Classes/battle/FightAdvice.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/NextBattle.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"
#include "rules/CityRules.h"
#include "rules/EquipmentRules.h"
#include "rules/LearningRules.h"
#include "rules/OpeningRules.h"
#include "rules/ScienceRules.h"

#include <cmath>

namespace {

using Attributes = ModelEquipmentData::Attributes;
using Define = ModelEquipmentDefine;

constexpr double kWorthwhile = 0.1; // so much better than by luck alone
constexpr double kEnough = 0.6;     // of his battles won: worth an order, and he needs no further step
constexpr double kClose = 0.4;      // no hopeless case, though nobody is sent into it
constexpr size_t kMostSteps = 3;

int inTen(double chance) { // nobody loses what he wins ten times of ten
    constexpr double kAlways = 0.98;
    return chance < kAlways ? std::min(9, int(std::lround(10 * chance))) : 10;
}

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}

int getFormation() { // the one in which he fights
    return std::clamp(gameWorld()->getModelFormation()->getDefaultId(), 0, ModelFormation::COUNT - 1);
}

int levelOf(int building) {
    return gameWorld()->getModelMainCastle()->getBuilding(building).getLv();
}

bool isFree(int cooldown) { // one of its kind is enough
    const ModelCD::List all = gameWorld()->getModelCD()->getCdListByType(cooldown);
    return all.empty() || std::ranges::any_of(all, [](const auto& one) {
               return CDInfoUtil::getCDStateByCDInfo(one.get()) != enCDState::Locked;
           });
}

// How often he can still do what tires, before it needs a rest.
int getTriesLeft(int cooldown) {
    const CDConfigData* const row = CDConfigs::shared()->getCDConfigData(cooldown);
    if (!row || !isFree(cooldown)) return 0;
    const int tired = CDInfoUtil::getCDTimeInSecondById(CDConfigs::getCdId(cooldown, 0));
    return (row->getLockTime() - tired - 1) / std::max(1, row->getBaseCostTime()) + 1;
}

int64_t getBuildersTime() { // seconds of work until all of them need a rest
    const CDConfigData* const row = CDConfigs::shared()->getCDConfigData(ModelCD::Build);
    const int64_t most = row ? row->getLockTime() : 0;
    const ModelCD::List all = gameWorld()->getModelCD()->getCdListByType(ModelCD::Build);
    int64_t time = all.empty() ? most : 0;
    for (const auto& builders : all) {
        if (CDInfoUtil::getCDStateByCDInfo(builders.get()) != enCDState::Locked)
            time += std::max<int64_t>(0, most - CDInfoUtil::getCDTimeInSecond(builders.get()));
    }
    return time;
}

// On the campaign's road some may be missing since his last visit.
bool isWorn(const FightArmy& foe) {
    constexpr double kFew = 0.02;
    return double(foe.getAliveSoilderNum()) < (1 - kFew) * double(foe.maxArmySoldierNum());
}

const std::string& nameOf(int hero) {
    return gameWorld()->getModelGeneral()->getHeroRaw(hero).getName();
}

bool isThere(const FightTroop& troop) {
    return troop.fid >= 0;
}

bool isHealer(const FightTroop& troop) {
    constexpr int kStratagems = 2, kHeals = 8, kHealsWell = 9;
    const FightSoldier& soldier = troop.hero().soldier;
    return soldier.soldierType == kStratagems &&
           (soldier.actionEffectType == kHeals || soldier.actionEffectType == kHealsWell);
}

void strengthen(FightTroop& troop, const Attributes& more) {
    constexpr int kStratagems = 2;
    const auto add = [&](int& value, int attribute) { value = toInt(value + more[size_t(attribute)]); };
    const bool isScholar = troop.hero().soldier.soldierType == kStratagems;
    add(troop.attack, isScholar ? Define::REFINE_ATT_STG_DAM : Define::REFINE_ATT_NORMAL_DAM);
    add(troop.skillAttack, Define::REFINE_ATT_SKILL_DAM);
    add(troop.physicalDefence, Define::REFINE_ATT_NORMAL_DEF);
    add(troop.skillDefence, Define::REFINE_ATT_SKILL_DEF);
    add(troop.stratagemDefence, Define::REFINE_ATT_STG_DEF);
    add(troop.soldiers, Define::REFINE_ATT_SOLDIER_NUM);
    add(troop.maxSoldiers, Define::REFINE_ATT_SOLDIER_NUM);
    for (int i = 0; i < int(troop.rates.size()); ++i)
        add(troop.rates[size_t(i)], Define::REFINE_ATT_CRITICAL + i);
}

// A hero at the head of all whom he can lead.
FightTroop troopOf(const ModelHero& hero, int place) {
    const ModelHeroRaw& row = hero.getHeroRaw();
    const FightSoldier& soldier = fightTables().hero(hero.getRid()).soldier;
    Json::Value values;
    values["gid"] = hero.getRid();
    FightTroop troop;
    troop.init(values, fightTables());
    troop.fid = place;
    troop.level = hero.getHeroLv();
    troop.starLevel = std::max(1, levelOf(ModelMainCastle::Barracks));
    troop.leadership = row.getLeadership() + hero.getAddAttributeItem(0);
    troop.courage = row.getCourage() + hero.getAddAttributeItem(1);
    troop.intelligence = row.getIntelligence() + hero.getAddAttributeItem(2);
    strengthen(troop, {double(hero.getNormalDamage()), double(hero.getNormalDefence()),
                       double(hero.getSkillDamage()), double(hero.getSkillDefence()),
                       double(hero.getStratageAttack()), double(hero.getStratageDefence()),
                       double(hero.getSoldierNumMaxByCaclulateAtts()),
                       (hero.getCriticalRate() - soldier.criticalRate) * 10000,
                       (hero.getDodgeRate() - soldier.dodgeRate) * 10000,
                       (hero.getBlockRate() - soldier.blockRate) * 10000,
                       (hero.getCounterattackRate() - soldier.counterattackRate) * 10000});
    return troop;
}

FightArmy with(FightArmy army, const FightTroop& troop) {
    army.troops[size_t(troop.fid)] = troop;
    return army;
}

// Those who could lead most soldiers come first, and only they are tried.
void keepBest(std::vector<ModelHero>& heroes) {
    constexpr size_t kTried = 3;
    std::ranges::stable_sort(heroes, std::greater(), &ModelHero::getSoldierNumMaxByCaclulateAtts);
    if (heroes.size() > kTried) heroes.resize(kTried);
}

} // namespace

std::unique_ptr<FightAdvice> FightAdvice::create(const FightDuel& report) {
    const auto own = std::ranges::find(report.armies, player()->getNickName(), &FightArmy::name);
    if (own == report.armies.end() || own->isDieAll()) return nullptr;
    const size_t side = size_t(own - report.armies.begin());
    const int grade = report.getGrade();
    if (side ? grade < 0 : grade > 0) return nullptr;
    const FightDuel next = side ? report : getNextTry(report);
    auto advice = std::make_unique<FightAdvice>(next, side);
    advice->isThinner_ = 10 * next.armies[1].initialSoldiers < 9 * report.armies[1].initialSoldiers;
    return advice;
}

FightAdvice::FightAdvice(const FightDuel& next, size_t side)
    : battle_(next), side_(side), came_(next.armies[side]), own_(came_),
      levy_(getLevyDue()), means_{player()->getSilver() + levy_, player()->getJunGond(), player()->getGold(),
                                  getBuildersTime()} {
    const ModelFormation::Places& places = gameWorld()->getModelFormation()->getDefaultFormation();
    const bool isAsNow = std::ranges::all_of(own_.troops, [&](const FightTroop& troop) {
        return !isThere(troop) ||
               (size_t(troop.fid) < places.size() && places[size_t(troop.fid)] == troop.gid);
    });
    seek();
    if (isAsNow) return;
    isOldStory_ = true; // he has changed it since
    tries_.clear();
}

void FightAdvice::seek() {
    constexpr uint32_t kMostBattles = 10000; // of one army
    trials_.emplace(fightTables(), battle_, side_, uint32_t(steps_.size()) * kMostBattles);
    ideas_.clear();
    tries_ = {&FightAdvice::trySciences,    &FightAdvice::trySmiths,      &FightAdvice::tryBarracks,
              &FightAdvice::tryTraining,    &FightAdvice::tryShop,        &FightAdvice::tryGear,
              &FightAdvice::tryOtherHeroes, &FightAdvice::tryOtherPlaces, &FightAdvice::trySoldiers};
}

void FightAdvice::Means::operator-=(const Means& price) {
    silver -= price.silver;
    merit -= price.merit;
    gold -= price.gold;
    work -= price.work;
}

// What has been done can't be done once more, but for a change of places.
void FightAdvice::add(const FightArmy& army, Idea idea) {
    const bool isDone = idea.advice.key != "FightView_Tip_Places" &&
                        std::ranges::count(steps_, idea.advice.key, &Advice::key);
    if (isDone || !means_.isEnoughFor(idea.price)) return;
    trials_->add(army);
    ideas_.push_back(std::move(idea));
}

void FightAdvice::update() {
    if (!tries_.empty()) { // one a frame: they may have tables to read
        const auto next = tries_.back();
        tries_.pop_back();
        return (this->*next)();
    }
    if (!isReady_ && !fightForAMoment([this] { return trials_->fight(); })) conclude();
}

// What helps most; and while that isn't enough, what helps most besides.
void FightAdvice::conclude() {
    if (!beaten_.empty()) {
        constexpr double kEasy = 0.8;
        if (trials_->getRecord(0).getChance() >= kEasy) easyFoe_ = beaten_.front().advice;
        beaten_.erase(beaten_.begin());
        return beaten_.empty() || !easyFoe_.key.empty() ? sayWhatElse() : tryBeaten();
    }
    const FightTrials::Record before = trials_->getRecord(0);
    const bool isFirst = steps_.empty();
    if (isFirst) before_ = before.getChance();
    if (isFirst && before_ >= kEnough) {
        keys_ = "FightView_Tip_Luck";
        sayWhatIsMissing();
        if (isThinner_) sayWhatSavesMen();
        return;
    }
    const size_t best = trials_->getBest();
    const FightTrials::Record after = trials_->getRecord(best);
    double chance = before.getChance();
    if (after.won >= before.won && after.getScore() >= before.getScore() + kWorthwhile) {
        const Idea& idea = ideas_[best - 1];
        const bool isFirstToFall =
            idea.front >= 0 && 2 * before.firstFallen[size_t(idea.front)] > before.fights;
        steps_.push_back(idea.advice);
        if (isFirstToFall) steps_.back().words = idea.frontWords;
        means_ -= idea.price;
        own_ = trials_->getArmy(best);
        chance = after.getChance();
        if (chance < kEnough && steps_.size() < kMostSteps) {
            battle_.armies[side_] = own_;
            return seek();
        }
    }
    if (isOldStory_) return void(isReady_ = true);
    if (chance >= kEnough && !steps_.empty()) {
        isReady_ = true;
        // Who has learned more, or is new, needs more soldiers: they come last.
        std::ranges::stable_partition(
            steps_, [](const Advice& step) { return step.key != "FightView_Tip_Soldiers"; });
        levyFirst();
        return sayPlan(chance);
    }
    const bool isOnTheWay = battle_.type == 0 && side_ == 0;
    if (isOnTheWay && levelOf(ModelMainCastle::Academy) && findObstacle(came_, true).key.empty())
        beaten_ = findBeaten(battle_.armies[1]);
    beaten_.empty() ? sayWhatElse() : tryBeaten();
}

// The next of those whom he has beaten, at his full strength.
void FightAdvice::tryBeaten() {
    FightDuel duel = battle_;
    duel.armies = {came_, beaten_.front().army};
    trials_.emplace(fightTables(), duel, 0);
}

// Where he needs the silver of a levy for it.
void FightAdvice::levyFirst() {
    if (means_.silver >= levy_) return;
    steps_.insert(steps_.begin(), {"FightView_Else_Levy", text("FightView_Tip_Levy", levy_)});
}

// They are too strong. What makes him stronger for good comes first, then what else he can do.
void FightAdvice::sayWhatElse() {
    constexpr size_t kMost = 4;
    isReady_ = true;
    // Ranks are thinned and places changed with each battle; all else stays with him.
    std::vector<Advice> growth;
    std::ranges::copy_if(steps_, std::back_inserter(growth), [](const Advice& step) {
        return step.key != "FightView_Tip_Places" && step.key != "FightView_Tip_Soldiers";
    });
    const ModelBuild& barracks = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Barracks);
    Means price;
    const int level = barracks.getLv() ? raise(barracks, levelOf(ModelMainCastle::Hall), price) : 0;
    if (level > barracks.getLv() && !std::ranges::count(growth, "FightView_Tip_Barracks", &Advice::key)) {
        growth.push_back({"FightView_Tip_Barracks", text("FightView_Tip_Barracks", level)});
        means_ -= price;
    }
    std::vector<Advice> others = findPastimes();
    if (!easyFoe_.key.empty()) others.insert(others.begin(), easyFoe_);
    if (growth.size() + others.size() > kMost) others.resize(kMost - growth.size());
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

void FightAdvice::say(const Advice& advice, const char* after) {
    const auto& [key, words, about] = advice;
    if (!key.empty()) keys_ += (keys_.empty() ? "" : " ") + key + (about ? formatString(":%d", about) : "");
    words_ += (words_.empty() ? "" : after) + words;
}

// Several steps stand one below the other.
void FightAdvice::sayPlan(double chance) {
    int number = 0;
    const std::vector<Advice> plan = withPlacesAtOnce(steps_, placesOf(own_));
    for (Advice step : plan) {
        if (plan.size() > 1) step.words = formatString("%d. %s", ++number, step.words);
        say(step, "\n");
    }
    sayWhatIsMissing();
    const FightArmy& foe = battle_.armies[1 - side_];
    say({"", isWorn(foe) ? text("FightView_Tip_ChanceNow", inTen(chance), foe.getAliveSoilderNum())
                         : text("FightView_Tip_Chance", inTen(chance))},
        number ? "\n" : " ");
}

// He wins as he is, since they have lost men, too. But the next army comes fresh again.
void FightAdvice::sayWhatSavesMen() {
    const size_t best = trials_->getBest();
    if (!best || trials_->getRecord(best).getScore() < trials_->getRecord(0).getScore() + kWorthwhile) return;
    Advice advice = ideas_[best - 1].advice;
    advice.words = text("FightView_Tip_SavesMen", advice.words);
    own_ = trials_->getArmy(best);
    say(advice);
}

// Whoever has attacked wants to do it again.
void FightAdvice::sayWhatIsMissing() {
    isReady_ = true;
    const bool isLuck = steps_.empty(), isOnTheWay = battle_.type == 0; // the campaign takes orders
    const Advice obstacle = side_ ? Advice() : findObstacle(own_, isOnTheWay);
    if (isLuck && !side_ && obstacle.key.empty() && isThinner_)
        say({"", text("FightView_Tip_Thinner", inTen(before_))});
    else if (isLuck)
        say({"", text(side_ || !obstacle.key.empty() ? "FightView_Tip_BadLuck" : "FightView_Tip_Luck")});
    const bool isSaid = obstacle.key == "FightView_Lack_Soldiers" &&
                        std::ranges::count(steps_, "FightView_Tip_Soldiers", &Advice::key);
    if (obstacle.key.empty() || isSaid) return;
    say(obstacle, steps_.size() > 1 ? "\n" : " ");
}

// --- what he can change at once

void FightAdvice::tryOtherPlaces() {
    constexpr int kColumn = 3; // places
    for (int from = 0; from < int(own_.troops.size()); ++from) {
        const FightTroop& one = own_.troops[size_t(from)];
        if (!isThere(one)) continue;
        for (int to = 0; to < int(own_.troops.size()); ++to) {
            const FightTroop& other = own_.troops[size_t(to)];
            if (isThere(other) ? to <= from : !isOpen(to)) continue;
            FightArmy army = own_;
            std::swap(army.troops[size_t(from)], army.troops[size_t(to)]);
            for (const int place : {from, to}) {
                FightTroop& troop = army.troops[size_t(place)];
                if (isThere(troop)) troop.fid = place;
            }
            const int steps = to / kColumn - from / kColumn; // back
            const std::string &name = nameOf(one.gid), &otherName = nameOf(other.gid);
            Idea idea = {.advice = {"FightView_Tip_Places", "", one.gid}};
            if (isThere(other)) {
                idea.advice.words = text("FightView_Tip_Places", name, otherName);
                if (steps > 0) {
                    idea.front = from;
                    idea.frontWords = isHealer(one) ? text("FightView_Tip_Healer", name, otherName)
                                                    : text("FightView_Tip_Front", name, otherName);
                }
            } else {
                constexpr const char* kRanks[] = {"FightView_Tip_Rank1", "FightView_Tip_Rank2",
                                                  "FightView_Tip_Rank3"};
                idea.advice.words = text(kRanks[to / kColumn], name);
            }
            add(army, idea);
        }
    }
}

// Who sits at home or in the tavern, in a free place or in one that a formation science opens; and who sits
// at home, in the place of another.
void FightAdvice::tryOtherHeroes() {
    const ModelGeneral* const general = gameWorld()->getModelGeneral();
    const auto fights = [this](int hero) {
        return std::ranges::any_of(
            own_.troops, [=](const FightTroop& troop) { return isThere(troop) && troop.gid == hero; });
    };
    std::vector<ModelHero> home, tavern;
    for (const ModelHero& hero : general->getActiveList()) {
        if (!fights(hero.getRid())) home.push_back(hero);
    }
    const auto offer = [&](const ModelHero& hero) {
        const bool isOpen = player()->getGameStep() >= opening::kTavern;
        if (isOpen && hero.getHeroRaw().getRecruitCost() <= means_.silver) tavern.push_back(hero);
    };
    if (int(general->getActiveList().size()) < general->getMaxNum()) {
        for (const ModelHero& hero : general->getRecruitedList()) offer(hero);
        for (const int id : general->getCanRecruiteRawList()) {
            if (general->findHero(id)) continue;
            Json::Value beginner;
            beginner["rid"] = id;
            beginner["glv"] = 1;
            ModelHero hero;
            hero.load(beginner);
            offer(hero);
        }
    }
    keepBest(home);
    keepBest(tavern);
    for (int place = 0; place < int(own_.troops.size()); ++place) {
        const FightTroop& other = own_.troops[size_t(place)];
        const bool isFree = !isThere(other) && isOpen(place);
        const std::optional<Opening> way = isThere(other) || isFree ? std::nullopt : findOpening(place);
        if (!isFree && !isThere(other) && !way) continue;
        for (const ModelHero& hero : home) {
            const std::string& name = nameOf(hero.getRid());
            Idea idea = {.advice = {"FightView_Tip_Reserve",
                                    isFree ? text("FightView_Tip_Reserve", name)
                                           : text("FightView_Tip_Better", name, nameOf(other.gid)),
                                    hero.getRid()}};
            if (way) idea = ideaOf(*way, "FightView_Tip_Formation", name);
            add(with(own_, troopOf(hero, place)), idea);
        }
        for (const ModelHero& hero : tavern) {
            const std::string& name = nameOf(hero.getRid());
            if (isThere(other)) continue;
            Idea idea = {
                .advice = {"FightView_Tip_Heroes", text("FightView_Tip_Heroes", name), hero.getRid()}};
            if (way) idea = ideaOf(*way, "FightView_Tip_FormationTavern", name);
            idea.price.silver += hero.getHeroRaw().getRecruitCost();
            add(with(own_, troopOf(hero, place)), idea);
        }
    }
}

bool FightAdvice::isOpen(int place) const {
    const int shape = getFormation();
    const int science = ModelFormation::REFERENCE_SCIENCE_ID[shape];
    return ModelFormation::isOpen(shape, place,
                                  gameWorld()->getModelScience()->getScienceLevelListItem(size_t(science)));
}

std::optional<FightAdvice::Opening> FightAdvice::findOpening(int place) const {
    ModelScience* const sciences = gameWorld()->getModelScience();
    const int science = ModelFormation::REFERENCE_SCIENCE_ID[getFormation()];
    Opening way = {.science = ModelFormation::GRID_OPEN_LEVEL[getFormation()][place]};
    const ModelBuild& academy = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Academy);
    if (way.science < 0 || !academy.getLv() || player()->getGameStep() < opening::kSciences) return {};
    int needed = sciences->getScienceRaw(science).getComeOutLevel();
    for (int level = sciences->getScienceLevelListItem(size_t(science)); level < way.science; ++level) {
        way.price.merit += sciences->getUpgradeNeedJunGong(science, level);
        needed = std::max(needed, sciences->getUpgradeNeedJjcLevel(science, level));
    }
    if (needed > academy.getLv()) {
        way.academy = needed;
        if (raise(academy, needed, way.price) < needed) return {};
    }
    return means_.isEnoughFor(way.price) ? std::optional(way) : std::nullopt;
}

// The academy comes first when it is too low: there stands what he can do at once.
FightAdvice::Idea FightAdvice::ideaOf(const Opening& way, const char* words, const std::string& hero) {
    const int science = ModelFormation::REFERENCE_SCIENCE_ID[getFormation()];
    const std::string& shape = gameWorld()->getModelScience()->getScienceRaw(science).getName();
    Idea idea = {.advice = {"FightView_Tip_Formation", text(words, shape, way.science, hero), science},
                 .price = way.price};
    if (way.academy) {
        idea.advice.key = "FightView_Tip_Academy";
        idea.advice.words = text("FightView_Tip_Academy", way.academy) + " " + idea.advice.words;
    }
    return idea;
}

// As many as he has, and as his food is enough for.
void FightAdvice::trySoldiers() {
    if (!levelOf(ModelMainCastle::Barracks)) return;
    const int room = std::max(0, player()->getSoldierMax() - player()->getSoldier());
    const int rations = gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kDryRations);
    int64_t soldiers =
        player()->getSoldier() +
        std::min<int64_t>(
            room, city::getSoldiersFor(player()->getFood(), std::max(1, player()->getLevel()), rations));
    FightArmy army = own_;
    for (FightTroop& troop : army.troops) {
        const int more = int(std::min<int64_t>(soldiers, troop.maxSoldiers - troop.soldiers));
        troop.soldiers += more;
        soldiers -= more;
    }
    if (army.getAliveSoilderNum() > own_.getAliveSoilderNum())
        add(army, {.advice = {"FightView_Tip_Soldiers", text("FightView_Tip_Soldiers")}});
}

// Calls for each slot in which somebody wears nothing, and can.
template <class Visit>
void FightAdvice::visitEmptySlots(const Visit& visit) const {
    if (!levelOf(ModelMainCastle::Armoury)) return;
    for (const FightTroop& troop : own_.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        if (!isThere(troop) || !hero) continue;
        for (int slot = 0; slot < Define::TYPE_COUNT; ++slot) {
            if (size_t(slot) < hero->getEquip().size() && hero->getEquipItem(size_t(slot)) >= 0) continue;
            visit(troop, slot, [=](const ModelEquipmentRawData& row) {
                return row.getType() == slot && row.getRequireLevel() <= hero->getHeroLv();
            });
        }
    }
}

// All that lies in his store and fits.
void FightAdvice::tryGear() {
    auto store = gameWorld()->getModelEquipment()->getEquipListCanUse();
    FightArmy army = own_;
    std::vector<int> dressed;
    visitEmptySlots([&](const FightTroop& troop, int, const auto& fits) {
        const auto item = std::ranges::find_if(store, [&](const ModelEquipmentData& item) {
            return item.getPieceNum() == 0 && fits(item.getEquipmentRawData());
        });
        if (item == store.end()) return;
        strengthen(army.troops[size_t(troop.fid)], item->getAttributes());
        if (dressed.empty() || dressed.back() != troop.gid) dressed.push_back(troop.gid);
        store.erase(item);
    });
    if (dressed.empty()) return;
    add(army, {.advice = {"FightView_Tip_Gear",
                          dressed.size() == 1 ? text("FightView_Tip_Gear", nameOf(dressed[0]))
                                              : text("FightView_Tip_GearOfAll"),
                          dressed[0]}});
}

// One piece for his gold.
void FightAdvice::tryShop() {
    const auto store = gameWorld()->getModelEquipment()->getEquipListCanUse();
    const auto goods = gameWorld()->getModelShopModelData()->getVisibleShopItemList(player()->getLevel());
    const bool isStockKnown = !gameWorld()->getModelShopModelData()->isNew();
    if (!isFree(ModelCD::Shop)) return;
    visitEmptySlots([&](const FightTroop& troop, int slot, const auto& fits) {
        const bool hasOne = std::ranges::any_of(store, [&](const ModelEquipmentData& item) {
            return item.getPieceNum() == 0 && fits(item.getEquipmentRawData());
        });
        const ModelEquipmentRawData* best = nullptr;
        for (const ModelShopItemData& good : goods) {
            const ModelEquipmentRawData& row = good.getShopItemRawData().getEquipmentRawData();
            if (hasOne || !fits(row) || row.getBuyPrice() > means_.gold) continue;
            if (isStockKnown && good.getCurNum() < 1) continue;
            if (!best || row.getInitialAttributeValue() > best->getInitialAttributeValue()) best = &row;
        }
        if (!best) return;
        Attributes more = {};
        more[size_t(Define::getMainAttribute(slot))] = best->getMainAttributeValue(1);
        FightTroop bought = troop;
        strengthen(bought, more);
        add(with(own_, bought),
            {.advice = {"FightView_Tip_Shop",
                        text("FightView_Tip_Shop", nameOf(troop.gid), best->getName(), best->getBuyPrice()),
                        troop.gid},
             .price = {.gold = best->getBuyPrice()}});
    });
}

// All that the smiths can do until they need a rest, on one piece. Some of it fails, now and then more than
// usual.
void FightAdvice::trySmiths() {
    const int armoury = levelOf(ModelMainCastle::Armoury);
    ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    if (!armoury || gear->getMagicValue() < 1) return;
    const double triesForALevel = std::max(1.0, 100.0 / gear->getMagicValue());
    for (const FightTroop& troop : own_.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        if (!isThere(troop) || !hero) continue;
        for (const int id : hero->getEquip()) {
            const ModelEquipmentData* const item = gear->getEquipmentList().find(id);
            if (!item) continue;
            int level = item->getLevel();
            const double most = getTriesLeft(ModelCD::Enhance);
            double silver = 0, strokes = 0; // as many as he needs with some bad luck
            for (; level < equipment::getHighestLevel(armoury); ++level) {
                const double usual = (level + 1 - item->getLevel()) * triesForALevel;
                const double needed = usual + std::sqrt(usual * (triesForALevel - 1));
                const double price = (needed - strokes) * item->getPrice(level);
                if (needed > most || silver + price > double(means_.silver)) break;
                strokes = needed;
                silver += price;
            }
            if (level == item->getLevel()) continue;
            const int type = item->getEquipmentRawData().getType();
            Attributes more = {};
            more[size_t(Define::getMainAttribute(type))] =
                item->getMainAttributeValue(level) - item->getMainAttributeValue(item->getLevel());
            FightTroop armed = troop;
            strengthen(armed, more);
            add(with(own_, armed),
                {.advice = {"FightView_Tip_Smiths",
                            text("FightView_Tip_Smiths", item->getEquipmentRawData().getName(),
                                 nameOf(troop.gid), level),
                            troop.gid},
                 .price = {.silver = int64_t(silver)}});
        }
    }
}

// One of them, as far as his merit reaches. Each has a table of its own to read, so each takes a frame.
void FightAdvice::trySciences() {
    constexpr int kOfBattle = 0; // their type
    const auto& all = ModelScience::getScienceList();
    const int science = all[science_];
    science_ = (science_ + 1) % all.size();
    if (science_) tries_.push_back(&FightAdvice::trySciences);
    ModelScience* const sciences = gameWorld()->getModelScience();
    const ModelScienceRaw& row = sciences->getScienceRaw(science);
    const int academy = levelOf(ModelMainCastle::Academy);
    if (row.getType() != kOfBattle || player()->getGameStep() < opening::kSciences ||
        academy < row.getComeOutLevel())
        return;
    const int now = sciences->getScienceLevelListItem(size_t(science));
    int level = now;
    Means price;
    for (; level < row.getMaxLevel() && academy >= sciences->getUpgradeNeedJjcLevel(science, level);
         ++level) {
        const int merit = sciences->getUpgradeNeedJunGong(science, level);
        if (price.merit + merit > means_.merit) break;
        price.merit += merit;
    }
    if (level == now) return;
    Attributes more = {};
    for (int attribute = 0; attribute <= Define::REFINE_ATT_SOLDIER_NUM; ++attribute)
        more[size_t(attribute)] = double(
            sciences::getStrength(attribute, [&](int other) { return other == science ? level - now : 0; }));
    FightArmy army = own_;
    for (FightTroop& troop : army.troops) {
        if (isThere(troop)) strengthen(troop, more);
    }
    add(army,
        {.advice = {"FightView_Tip_Science", text("FightView_Tip_Science", row.getName(), level), science},
         .price = price});
}

// All drills until the teachers need a rest, for one hero, or for all who fight in turn. Whoever is in
// training can be drilled, and an hour of that is free.
void FightAdvice::tryTraining() {
    ModelTrain* const school = gameWorld()->getModelTrain();
    const ModelGeneral* const general = gameWorld()->getModelGeneral();
    if (!levelOf(ModelMainCastle::Academy) || school->isNew()) return;
    const int64_t cost = std::max(1, ModelTrain::getCost());
    const int drills = int(std::min<int64_t>(getTriesLeft(ModelCD::HardTrain), means_.merit / cost));
    int room = school->getPositonNum() - int(school->getTaskList().size());
    std::vector<const ModelHero*> pupils, guests; // who has a place there, and who can have the next one
    for (const FightTroop& troop : own_.troops) {
        const ModelHero* const hero = general->getActiveList().find(troop.gid);
        if (!isThere(troop) || !hero || ModelTrain::getRoom(*hero) == 0) continue;
        (school->isTrainning(troop.gid) ? pupils : guests).push_back(hero);
    }
    const auto drill = [&](const std::vector<const ModelHero*>& class_) {
        std::string words; // a list of them
        FightArmy army = own_;
        Means price;
        for (size_t i = 0; i < class_.size(); ++i) {
            const ModelHero& hero = *class_[i];
            const int his = (drills + int(class_.size() - i) - 1) / int(class_.size());
            const int highest = training::getHighestLevel(levelOf(ModelMainCastle::Hall), hero.getRebornLv());
            int64_t experience = hero.getExp() + int64_t(his) * ModelTrain::getAddExp();
            int level = hero.getHeroLv();
            for (; level < highest; ++level) {
                if ((experience -= gameWorld()->getModelGeneral()->getNeededExp(level)) < 0) break;
            }
            if (level == hero.getHeroLv()) continue;
            Attributes more = {};
            more[Define::REFINE_ATT_SOLDIER_NUM] = hero.getHeroRaw().getGrowth() * (level - hero.getHeroLv());
            const auto troop = std::ranges::find(army.troops, hero.getRid(), &FightTroop::gid);
            strengthen(*troop, more);
            price.merit += his * cost;
            const std::string& name = nameOf(hero.getRid());
            if (class_.size() == 1)
                words = text("FightView_Tip_Levels", name, level);
            else
                words += (words.empty() ? "" : ", ") + text("FightView_Tip_Pupil", name, level);
        }
        if (words.empty()) return;
        if (class_.size() > 1) words = text("FightView_Tip_LevelsOfAll", words);
        add(army, {.advice = {"FightView_Tip_Levels", words, class_[0]->getRid()}, .price = price});
    };
    for (const ModelHero* const hero : pupils) drill({hero});
    for (const ModelHero* const hero : guests) {
        if (room > 0) drill({hero});
    }
    for (const ModelHero* const hero : guests) {
        if (room-- > 0) pupils.push_back(hero);
    }
    if (pupils.size() > 1) drill(pupils);
}

// As high as his silver reaches. Their level is that of his troops.
void FightAdvice::tryBarracks() {
    const ModelBuild& now = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Barracks);
    if (!now.getLv()) return;
    Means price;
    const int level = raise(now, levelOf(ModelMainCastle::Hall), price);
    if (level == now.getLv()) return;
    FightArmy army = own_;
    for (FightTroop& troop : army.troops) troop.starLevel += level - now.getLv();
    add(army, {.advice = {"FightView_Tip_Barracks", text("FightView_Tip_Barracks", level)}, .price = price});
}

// As far as his silver and his builders' patience reach, and no higher than the hall.
int FightAdvice::raise(const ModelBuild& building, int highest, Means& price) const {
    highest = std::min({highest, levelOf(ModelMainCastle::Hall), building.getBuildRaw().getLevelMax()});
    Json::Value row = building.getModelData();
    int level = building.getLv();
    for (; level < highest && price.work < means_.work; ++level) {
        ModelBuild step; // one of its own: nobody hears of it
        row["lv"] = level;
        step.load(row);
        if (price.silver + step.getCostSilver() > means_.silver) break;
        price.silver += step.getCostSilver();
        price.work += step.getCostTime();
    }
    return level;
}
