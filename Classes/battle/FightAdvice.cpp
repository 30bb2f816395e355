#include "Classes/battle/FightAdvice.h"

#include "Classes/battle/FightGame.h"
#include "Classes/battle/NextBattle.h"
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
constexpr double kEnough = 0.6;     // of his battles won: he needs no second advice

// What changes take. Two that want the same good can't be had at once.
enum Good { kNothing, kSilver = 1, kMerit = 2, kGold = 4 };
constexpr struct {
    std::string_view key;
    int goods;
} kPrices[] = {{"FightView_Tip_Heroes", kSilver},   {"FightView_Tip_Smiths", kSilver},
               {"FightView_Tip_Barracks", kSilver}, {"FightView_Tip_Formation", kSilver | kMerit},
               {"FightView_Tip_Levels", kMerit},    {"FightView_Tip_Science", kMerit},
               {"FightView_Tip_Shop", kGold}};

int goodsFor(std::string_view key) {
    const auto* const row = std::ranges::find(kPrices, key, [](const auto& row) { return row.key; });
    return row == std::end(kPrices) ? kNothing : row->goods;
}

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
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

// To which level his merit and his academy can raise a science now.
int getReach(int science) {
    ModelScience* const all = gameWorld()->getModelScience();
    const ModelScienceRaw& row = all->getScienceRaw(science);
    const int academy = levelOf(ModelMainCastle::Academy);
    int level = all->getScienceLevelListItem(size_t(science));
    if (player()->getGameStep() < opening::kSciences || academy < row.getComeOutLevel()) return level;
    for (int64_t merit = player()->getJunGond(); level < row.getMaxLevel(); ++level) {
        merit -= all->getUpgradeNeedJunGong(science, level);
        if (merit < 0 || academy < all->getUpgradeNeedJjcLevel(science, level)) break;
    }
    return level;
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
    : battle_(next), side_(side), own_(next.armies[side]) {
    trials_.emplace(fightTables(), battle_, side_);
    const ModelFormation::Places& places = gameWorld()->getModelFormation()->getDefaultFormation();
    const bool isAsNow = std::ranges::all_of(own_.troops, [&](const FightTroop& troop) {
        return !isThere(troop) ||
               (size_t(troop.fid) < places.size() && places[size_t(troop.fid)] == troop.gid);
    });
    if (isAsNow) seek(); // else an old story: he has changed it since
}

void FightAdvice::seek() {
    tries_ = {&FightAdvice::trySciences,    &FightAdvice::trySmiths,  &FightAdvice::tryBarracks,
              &FightAdvice::tryTraining,    &FightAdvice::tryGear,    &FightAdvice::tryOtherHeroes,
              &FightAdvice::tryOtherPlaces, &FightAdvice::trySoldiers};
}

void FightAdvice::add(const FightArmy& army, Idea idea) {
    for (const Change& change : changes_) {
        if (change.key == idea.key || goodsFor(change.key) & goodsFor(idea.key)) return;
    }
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

// What helps most; and when that isn't enough, what helps most besides.
void FightAdvice::conclude() {
    const FightTrials::Record before = trials_->getRecord(0);
    const bool isFirst = changes_.empty();
    if (isFirst) before_ = before.getChance();
    if (isFirst && before_ > 0.5) {
        keys_ = "FightView_Tip_Luck";
        return sayWhatIsMissing();
    }
    const size_t best = trials_->getBest();
    const FightTrials::Record after = trials_->getRecord(best);
    double chance = before.getChance();
    if (after.won >= before.won && after.getScore() >= before.getScore() + kWorthwhile) {
        const Idea& idea = ideas_[best - 1];
        const bool isFirstToFall =
            idea.front >= 0 && 2 * before.firstFallen[size_t(idea.front)] > before.fights;
        changes_.push_back({idea.key, isFirstToFall ? idea.frontWords : idea.words});
        own_ = trials_->getArmy(best);
        chance = after.getChance();
        if (isFirst && chance < kEnough) {
            battle_.armies[side_] = own_;
            trials_.emplace(fightTables(), battle_, side_);
            ideas_.clear();
            return seek();
        }
    }
    for (const auto& [key, words] : changes_) {
        keys_ += (keys_.empty() ? "" : " ") + key;
        say(words);
    }
    const auto ofTen = [](double chance) { return int(std::lround(10 * chance)); };
    if (ofTen(chance) > ofTen(before_)) say(text("FightView_Tip_Chance", ofTen(chance), ofTen(before_)));
    if (chance < 0.5 && gameWorld()->getModelMainTarget()->countRewards()) {
        keys_ += (keys_.empty() ? "" : " ") + std::string("FightView_Tip_Targets");
        say(text("FightView_Tip_Targets"));
    }
    if (changes_.empty())
        isReady_ = true;
    else
        sayWhatIsMissing();
}

void FightAdvice::say(const std::string& words) {
    words_ += (words_.empty() ? "" : " ") + words;
}

// Whoever has attacked wants to do it again.
void FightAdvice::sayWhatIsMissing() {
    isReady_ = true;
    const bool isLuck = changes_.empty(), isOnTheWay = battle_.type == 0; // the campaign takes orders
    const Obstacle obstacle = side_ ? Obstacle() : findObstacle(own_, isOnTheWay);
    if (isLuck)
        say(text(side_ || !obstacle.key.empty() ? "FightView_Tip_BadLuck"
                 : isThinner_                   ? "FightView_Tip_Thinner"
                                                : "FightView_Tip_Luck"));
    if (obstacle.key.empty() || keys_ == "FightView_Tip_Soldiers") return;
    keys_ += " " + obstacle.key;
    say(obstacle.words);
}

// --- what he can change at once

void FightAdvice::tryOtherPlaces() {
    constexpr int kColumn = 3; // places
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    for (int from = 0; from < int(own_.troops.size()); ++from) {
        const FightTroop& one = own_.troops[size_t(from)];
        if (!isThere(one)) continue;
        for (int to = 0; to < int(own_.troops.size()); ++to) {
            const FightTroop& other = own_.troops[size_t(to)];
            if (isThere(other) ? to < from : !formation->isFree(to)) continue;
            if (to == from) continue;
            FightArmy army = own_;
            std::swap(army.troops[size_t(from)], army.troops[size_t(to)]);
            for (const int place : {from, to}) {
                FightTroop& troop = army.troops[size_t(place)];
                if (isThere(troop)) troop.fid = place;
            }
            const int steps = to / kColumn - from / kColumn; // back
            const std::string &name = nameOf(one.gid), &otherName = nameOf(other.gid);
            Idea idea = {.key = "FightView_Tip_Places", .words = {}};
            if (isThere(other)) {
                idea.words = text("FightView_Tip_Places", name, otherName);
                if (steps > 0) {
                    idea.front = from;
                    idea.frontWords = isHealer(one) ? text("FightView_Tip_Healer", name, otherName)
                                                    : text("FightView_Tip_Front", name, otherName);
                }
            } else {
                constexpr const char* kRanks[] = {"FightView_Tip_Rank1", "FightView_Tip_Rank2",
                                                  "FightView_Tip_Rank3"};
                idea.words = text(kRanks[to / kColumn], name);
            }
            add(army, idea);
        }
    }
}

// Who sits at home or in the tavern, in a free place; and who sits at home, in the place of another.
void FightAdvice::tryOtherHeroes() {
    const ModelGeneral* const general = gameWorld()->getModelGeneral();
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    std::vector<ModelHero> home, tavern;
    for (const ModelHero& hero : general->getActiveList()) {
        if (!std::ranges::count(own_.troops, hero.getRid(), &FightTroop::gid)) home.push_back(hero);
    }
    const auto offer = [&](const ModelHero& hero) {
        const bool isOpen = player()->getGameStep() >= opening::kTavern;
        if (isOpen && hero.getHeroRaw().getRecruitCost() <= player()->getSilver()) tavern.push_back(hero);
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
    const int present = std::clamp(formation->getDefaultId(), 0, ModelFormation::COUNT - 1);
    const int study = ModelFormation::REFERENCE_SCIENCE_ID[present];
    const int learned = gameWorld()->getModelScience()->getScienceLevelListItem(size_t(study));
    const std::string& shape = gameWorld()->getModelScience()->getScienceRaw(study).getName();
    const int reach = getReach(study);
    for (int place = 0; place < int(own_.troops.size()); ++place) {
        const FightTroop& other = own_.troops[size_t(place)];
        const bool isFree = !isThere(other) && formation->isFree(place);
        const bool isToCome = !isThere(other) && !formation->isOpen(present, place, learned) &&
                              formation->isOpen(present, place, reach);
        const int level = formation->GRID_OPEN_LEVEL[present][place]; // that opens it
        if (!isFree && !isThere(other) && !isToCome) continue;
        for (const ModelHero& hero : home) {
            const std::string& name = nameOf(hero.getRid());
            add(with(own_, troopOf(hero, place)),
                isToCome ? Idea{.key = "FightView_Tip_Formation",
                                .words = text("FightView_Tip_Formation", shape, level, name)}
                         : Idea{.key = "FightView_Tip_Reserve",
                                .words = isFree ? text("FightView_Tip_Reserve", name)
                                                : text("FightView_Tip_Better", name, nameOf(other.gid))});
        }
        for (const ModelHero& hero : tavern) {
            const std::string& name = nameOf(hero.getRid());
            if (isFree || isToCome)
                add(with(own_, troopOf(hero, place)),
                    isToCome
                        ? Idea{.key = "FightView_Tip_Formation",
                               .words = text("FightView_Tip_FormationTavern", shape, level, name)}
                        : Idea{.key = "FightView_Tip_Heroes", .words = text("FightView_Tip_Heroes", name)});
        }
    }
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
        add(army, {.key = "FightView_Tip_Soldiers", .words = text("FightView_Tip_Soldiers")});
}

// All that lies in his store and fits, or one piece from the shop, in slots where a hero wears nothing.
void FightAdvice::tryGear() {
    if (!levelOf(ModelMainCastle::Armoury)) return;
    const auto store = gameWorld()->getModelEquipment()->getEquipListCanUse();
    const auto goods = gameWorld()->getModelShopModelData()->getVisibleShopItemList(player()->getLevel());
    const bool isStockKnown = !gameWorld()->getModelShopModelData()->isNew();
    for (const FightTroop& troop : own_.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        if (!isThere(troop) || !hero) continue;
        FightTroop dressed = troop;
        bool isDressed = false;
        for (int slot = 0; slot < Define::TYPE_COUNT; ++slot) {
            if (size_t(slot) < hero->getEquip().size() && hero->getEquipItem(size_t(slot)) >= 0) continue;
            const auto fits = [&](const ModelEquipmentRawData& row) {
                return row.getType() == slot && row.getRequireLevel() <= hero->getHeroLv();
            };
            const auto item = std::ranges::find_if(store, [&](const ModelEquipmentData& item) {
                return item.getPieceNum() == 0 && fits(item.getEquipmentRawData());
            });
            if (item != store.end()) {
                strengthen(dressed, item->getAttributes());
                isDressed = true;
                continue;
            }
            const ModelEquipmentRawData* best = nullptr;
            for (const ModelShopItemData& good : goods) {
                const ModelEquipmentRawData& row = good.getShopItemRawData().getEquipmentRawData();
                if (!fits(row) || row.getBuyPrice() > player()->getGold()) continue;
                if (isStockKnown && good.getCurNum() < 1) continue;
                if (!best || row.getInitialAttributeValue() > best->getInitialAttributeValue()) best = &row;
            }
            if (!best || !isFree(ModelCD::Shop)) continue;
            Attributes more = {};
            more[size_t(Define::getMainAttribute(slot))] = best->getMainAttributeValue(1);
            FightTroop bought = troop;
            strengthen(bought, more);
            add(with(own_, bought), {.key = "FightView_Tip_Shop",
                                     .words = text("FightView_Tip_Shop", nameOf(troop.gid), best->getName(),
                                                   best->getBuyPrice())});
        }
        if (isDressed)
            add(with(own_, dressed),
                {.key = "FightView_Tip_Gear", .words = text("FightView_Tip_Gear", nameOf(troop.gid))});
    }
}

// All that the smiths can do until they need a rest, on one piece. Some of it fails.
void FightAdvice::trySmiths() {
    const int armoury = levelOf(ModelMainCastle::Armoury);
    ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    if (!armoury || gear->getMagicValue() < 1) return;
    const double triesForALevel = 100.0 / gear->getMagicValue();
    for (const FightTroop& troop : own_.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        if (!isThere(troop) || !hero) continue;
        for (const int id : hero->getEquip()) {
            const ModelEquipmentData* const item = gear->getEquipmentList().find(id);
            if (!item) continue;
            int level = item->getLevel();
            double left = getTriesLeft(ModelCD::Enhance), silver = player()->getSilver();
            for (; level < equipment::getHighestLevel(armoury); ++level) {
                left -= triesForALevel;
                silver -= triesForALevel * item->getPrice(level);
                if (left < 0 || silver < 0) break;
            }
            if (level == item->getLevel()) continue;
            const int type = item->getEquipmentRawData().getType();
            Attributes more = {};
            more[size_t(Define::getMainAttribute(type))] =
                item->getMainAttributeValue(level) - item->getMainAttributeValue(item->getLevel());
            FightTroop armed = troop;
            strengthen(armed, more);
            add(with(own_, armed),
                {.key = "FightView_Tip_Smiths",
                 .words = text("FightView_Tip_Smiths", item->getEquipmentRawData().getName(),
                               nameOf(troop.gid), level)});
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
    const ModelScienceRaw& row = gameWorld()->getModelScience()->getScienceRaw(science);
    const int level = gameWorld()->getModelScience()->getScienceLevelListItem(size_t(science));
    const int reach = row.getType() == kOfBattle ? getReach(science) : level;
    if (reach == level) return;
    Attributes more = {};
    for (int attribute = 0; attribute <= Define::REFINE_ATT_SOLDIER_NUM; ++attribute)
        more[size_t(attribute)] = double(sciences::getStrength(
            attribute, [&](int other) { return other == science ? reach - level : 0; }));
    FightArmy army = own_;
    for (FightTroop& troop : army.troops) {
        if (isThere(troop)) strengthen(troop, more);
    }
    add(army, {.key = "FightView_Tip_Science", .words = text("FightView_Tip_Science", row.getName(), reach)});
}

// All drills until the teachers need a rest, for one hero. Whoever is in training can be drilled, and an hour
// of that is free.
void FightAdvice::tryTraining() {
    ModelTrain* const school = gameWorld()->getModelTrain();
    ModelGeneral* const general = gameWorld()->getModelGeneral();
    if (!levelOf(ModelMainCastle::Academy) || school->isNew()) return;
    const bool hasRoom = int(school->getTaskList().size()) < school->getPositonNum();
    const int drills = std::min(getTriesLeft(ModelCD::HardTrain),
                                player()->getJunGond() / std::max(1, ModelTrain::getCost()));
    for (const FightTroop& troop : own_.troops) {
        const ModelHero* const hero = general->getActiveList().find(troop.gid);
        if (!isThere(troop) || !hero || !(hasRoom || school->isTrainning(troop.gid))) continue;
        const int highest = training::getHighestLevel(levelOf(ModelMainCastle::Hall), hero->getRebornLv());
        int64_t experience = hero->getExp() + int64_t(drills) * ModelTrain::getAddExp();
        int level = hero->getHeroLv();
        for (; level < highest; ++level) {
            if ((experience -= general->getNeededExp(level)) < 0) break;
        }
        if (level == hero->getHeroLv()) continue;
        Attributes more = {};
        more[Define::REFINE_ATT_SOLDIER_NUM] = hero->getHeroRaw().getGrowth() * (level - hero->getHeroLv());
        FightTroop drilled = troop;
        strengthen(drilled, more);
        add(with(own_, drilled),
            {.key = "FightView_Tip_Levels", .words = text("FightView_Tip_Levels", nameOf(troop.gid), level)});
    }
}

// As high as his silver reaches. Their level is that of his troops.
void FightAdvice::tryBarracks() {
    const ModelBuild& now = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Barracks);
    if (!now.getLv() || !isFree(ModelCD::Build)) return;
    const int highest = std::min(levelOf(ModelMainCastle::Hall), now.getBuildRaw().getLevelMax());
    Json::Value row = now.getModelData();
    int level = now.getLv();
    for (int64_t silver = player()->getSilver(); level < highest; ++level) {
        ModelBuild step; // one of its own: nobody hears of it
        row["lv"] = level;
        step.load(row);
        if ((silver -= step.getCostSilver()) < 0) break;
    }
    if (level == now.getLv()) return;
    FightArmy army = own_;
    for (FightTroop& troop : army.troops) troop.starLevel += level - now.getLv();
    add(army, {.key = "FightView_Tip_Barracks", .words = text("FightView_Tip_Barracks", level)});
}
