#include "Classes/battle/FightAdvice.h"

#include "Classes/battle/FightGame.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CityRules.h"
#include "rules/LearningRules.h"
#include "rules/OpeningRules.h"
#include "rules/ScienceRules.h"

#include <cmath>

namespace {

using Attributes = ModelEquipmentData::Attributes;
using Define = ModelEquipmentDefine;

constexpr int kBattlesAFrame = 30;
constexpr double kWorthwhile = 0.1; // so much better than by luck alone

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

std::unique_ptr<FightAdvice> FightAdvice::create(const FightDuel& report, bool isFresh) {
    const auto own = std::ranges::find(report.armies, player()->getNickName(), &FightArmy::name);
    if (own == report.armies.end() || own->isDieAll()) return nullptr;
    const size_t side = size_t(own - report.armies.begin());
    const int grade = report.getGrade();
    if (side ? grade < 0 : grade > 0) return nullptr;
    return std::make_unique<FightAdvice>(report, side, isFresh);
}

FightAdvice::FightAdvice(const FightDuel& report, size_t side, bool isFresh)
    : own_(report.armies[side]), trials_(fightTables(), report, side) {
    const ModelFormation::Places& places = gameWorld()->getModelFormation()->getDefaultFormation();
    const bool isAsNow = std::ranges::all_of(own_.troops, [&](const FightTroop& troop) {
        return !isThere(troop) ||
               (size_t(troop.fid) < places.size() && places[size_t(troop.fid)] == troop.gid);
    });
    if (!isAsNow) return; // an old story: he has changed it since
    tries_ = {&FightAdvice::tryBarracks, &FightAdvice::tryTraining, &FightAdvice::tryGear,
              &FightAdvice::tryOtherHeroes, &FightAdvice::tryOtherPlaces};
    if (isFresh) tries_.push_back(&FightAdvice::trySoldiers);
}

void FightAdvice::add(const FightArmy& army, Idea idea) {
    trials_.add(army);
    ideas_.push_back(std::move(idea));
}

void FightAdvice::update() {
    if (!tries_.empty()) { // one a frame: they may have tables to read
        const auto next = tries_.back();
        tries_.pop_back();
        return (this->*next)();
    }
    for (int i = 0; i < kBattlesAFrame && !isReady_; ++i) {
        if (!trials_.fight()) conclude();
    }
}

void FightAdvice::conclude() {
    isReady_ = true;
    const FightTrials::Record& before = trials_.getRecord(0);
    if (2 * before.won > before.fights) {
        key_ = "FightView_Tip_Luck";
        words_ = text("FightView_Tip_Luck");
        return;
    }
    const size_t best = trials_.getBest();
    const FightTrials::Record& after = trials_.getRecord(best);
    if (after.won < before.won || after.getScore() < before.getScore() + kWorthwhile) return;
    const Idea& idea = ideas_[best - 1];
    const bool isFirstToFall = idea.front >= 0 && 2 * before.firstFallen[size_t(idea.front)] > before.fights;
    key_ = idea.key;
    words_ = isFirstToFall ? idea.frontWords : idea.words;
    const auto ofTen = [](const FightTrials::Record& record) {
        return int(std::lround(10 * record.getChance()));
    };
    if (ofTen(after) > ofTen(before))
        words_ += " " + text("FightView_Tip_Chance", ofTen(after), ofTen(before));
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
                idea.words = steps > 0   ? text("FightView_Tip_Back", name)
                             : steps < 0 ? text("FightView_Tip_Forward", name)
                                         : text("FightView_Tip_Beside", name);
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
        if (!std::ranges::count(formation->getDefaultFormation(), hero.getRid())) home.push_back(hero);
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
    for (int place = 0; place < int(own_.troops.size()); ++place) {
        const FightTroop& other = own_.troops[size_t(place)];
        const bool isFree = formation->isFree(place);
        if (!isFree && !isThere(other)) continue;
        for (const ModelHero& hero : home) {
            const std::string& name = nameOf(hero.getRid());
            add(with(own_, troopOf(hero, place)),
                {.key = "FightView_Tip_Reserve",
                 .words = isFree ? text("FightView_Tip_Reserve", name)
                                 : text("FightView_Tip_Better", name, nameOf(other.gid))});
        }
        for (const ModelHero& hero : tavern) {
            if (isFree)
                add(with(own_, troopOf(hero, place)),
                    {.key = "FightView_Tip_Heroes",
                     .words = text("FightView_Tip_Heroes", nameOf(hero.getRid()))});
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

// All who can begin now, for as long as his merit reaches; who is at it already may be drilled.
void FightAdvice::tryTraining() {
    ModelTrain* const school = gameWorld()->getModelTrain();
    ModelGeneral* const general = gameWorld()->getModelGeneral();
    if (!levelOf(ModelMainCastle::Academy) || school->isNew()) return;
    int places = school->getPositonNum() - int(school->getTaskList().size()), merit = player()->getJunGond();
    FightArmy army = own_;
    bool isAnybodyTaught = false;
    for (FightTroop& troop : army.troops) {
        const ModelHero* const hero = general->getActiveList().find(troop.gid);
        if (!isThere(troop) || !hero) continue;
        int64_t experience = hero->getExp();
        if (school->isTrainning(troop.gid)) {
            if (!isFree(ModelCD::HardTrain) || merit < ModelTrain::getCost()) continue;
            merit -= ModelTrain::getCost();
            experience += ModelTrain::getAddExp();
        } else {
            if (--places < 0) continue;
            int hours = 0, price = 0;
            for (const training::Duration& duration : training::kDurations) {
                const int cost = training::getMerit(duration, player()->getLevel());
                if (duration.gold || cost > merit) continue;
                hours = duration.hours;
                price = cost;
            }
            merit -= price;
            experience += ModelTrain::getLessons(*hero, 0, 3600 * hours);
        }
        const int highest = training::getHighestLevel(levelOf(ModelMainCastle::Hall), hero->getRebornLv());
        Attributes more = {};
        for (int level = hero->getHeroLv(); level < highest; ++level) {
            if ((experience -= general->getNeededExp(level)) < 0) break;
            more[Define::REFINE_ATT_SOLDIER_NUM] += hero->getHeroRaw().getGrowth();
            isAnybodyTaught = true;
        }
        strengthen(troop, more);
    }
    if (isAnybodyTaught) add(army, {.key = "FightView_Tip_Levels", .words = text("FightView_Tip_Levels")});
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
