/*
 * Reckons what the player can pay and how a troop or an army would look after a change. Means are
 * read from the player, prices are added up level by level from a building's row, and strengthen
 * turns a list of attributes into the numbers of a troop. Armies are taken and returned as copies,
 * so trying a change leaves the one it began with as it was. troopOf sends a hero's own attributes
 * through the same strengthen that gear goes through, so both land in the same fields.
 */
#include "Classes/advice/IdeaParts.h"

#include "Classes/advice/Trials.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/EncouragementRules.h"
#include "rules/battle/Stratagems.h"

#include <cmath>

namespace {

// Builders who aren't locked add what is left up to the row's limit, and one beyond it adds
// nothing. With a limit of 3600, builders at 600 and 4000 give 3000 + 0. An empty list counts as
// one full limit.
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

} // namespace

int fightideas::levelOf(int building) {
    return gameWorld()->getModelMainCastle()->getBuilding(building).getLv();
}

const std::string& fightideas::nameOf(int hero) {
    return gameWorld()->getModelGeneral()->getHeroRaw(hero).getName();
}

const ModelHero* fightideas::leaderOf(const FightTroop& troop) {
    return isThere(troop) ? gameWorld()->getModelGeneral()->getActiveList().find(troop.gid) : nullptr;
}

// A copy of the building's row gets the asked level, and a model loaded from it names the costs.
// Only silver and work are filled in here.
Means fightideas::getStepPrice(const ModelBuild& building, int level) {
    Json::Value row = building.getModelData();
    row["lv"] = level;
    ModelBuild step; // one of its own: nobody hears of it
    step.load(row);
    return {.silver = step.getCostSilver(), .work = step.getCostTime()};
}

// The price is added to, not set, so what the caller has spent before counts as well. Silver is
// checked with the next step included, work only before it, so the last step may run over: with
// 1000 seconds and steps of 600, two are taken. If the level is at the limit already, it comes
// back unchanged.
int fightideas::raise(const ModelBuild& building, int highest, const Means& means, Means& price) {
    highest = std::min({highest, levelOf(buildings::Hall), building.getBuildRaw().getLevelMax()});
    int level = building.getLv();
    for (; level < highest && price.work < means.work; ++level) {
        const Means step = getStepPrice(building, level);
        if (price.silver + step.silver > means.silver) break;
        price.silver += step.silver;
        price.work += step.work;
    }
    return level;
}

// The troop needs its hero before this is called, as his kind of soldier decides which attribute
// feeds the attack. Soldiers and their maximum grow together, so the number of missing men stays
// the same.
void fightideas::strengthen(FightTroop& troop, const Attributes& more) {
    const auto add = [&](int& value, int attribute) { value = toInt(value + more[size_t(attribute)]); };
    const bool isScholar = stratagems::isScholar(troop.hero().soldier);
    add(troop.attack, isScholar ? Define::REFINE_ATT_STG_DAM : Define::REFINE_ATT_NORMAL_DAM);
    add(troop.skillAttack, Define::REFINE_ATT_SKILL_DAM);
    add(troop.physicalDefence, Define::REFINE_ATT_NORMAL_DEF);
    add(troop.skillDefence, Define::REFINE_ATT_SKILL_DEF);
    add(troop.stratagemDefence, Define::REFINE_ATT_STG_DEF);
    add(troop.soldiers, Define::REFINE_ATT_SOLDIER_NUM);
    add(troop.maxSoldiers, Define::REFINE_ATT_SOLDIER_NUM);
    // The attributes from REFINE_ATT_CRITICAL on must stand in the same order as the rates.
    for (int i = 0; i < int(troop.rates.size()); ++i)
        add(troop.rates[size_t(i)], Define::REFINE_ATT_CRITICAL + i);
}

fightideas::Attributes fightideas::ofGear(int type, int value) {
    Attributes more = {};
    more[size_t(Define::getMainAttribute(type))] = value;
    return more;
}

// The troop's place is the index, so it must be one that is there, not a negative one.
FightArmy fightideas::with(FightArmy army, const FightTroop& troop) {
    army.troops[size_t(troop.fid)] = troop;
    return army;
}

FightArmy fightideas::withStronger(const FightArmy& army, FightTroop troop, const Attributes& more) {
    strengthen(troop, more);
    return with(army, troop);
}

FightTroop fightideas::troopOf(const ModelHero& hero, int place, const FightArmy& army) {
    const ModelHeroRaw& row = hero.getHeroRaw();
    const FightSoldier& soldier = fightTables().hero(hero.getRid()).soldier;
    Json::Value values;
    values["gid"] = hero.getRid();
    FightTroop troop;
    // This has to come before strengthen, which asks the troop for its hero.
    troop.init(values, fightTables());
    troop.fid = place;
    troop.level = hero.getHeroLv();
    troop.starLevel = std::max(1, levelOf(buildings::Barracks));
    troop.leadership = row.getLeadership() + hero.getAddAttributeItem(0);
    troop.courage = row.getCourage() + hero.getAddAttributeItem(1);
    troop.intelligence = row.getIntelligence() + hero.getAddAttributeItem(2);
    // Rates are whole ten-thousandths, and only what exceeds the soldier's own rate is added: 0.15
    // against 0.10 gives 500. Rounding keeps a binary fraction just below that from becoming 499.
    const auto inWhole = [](double rate) { return std::round(rate * 10000); }; // as the server reckons
    strengthen(troop, {double(hero.getNormalDamage()), double(hero.getNormalDefence()),
                       double(hero.getSkillDamage()), double(hero.getSkillDefence()),
                       double(hero.getStratageAttack()), double(hero.getStratageDefence()),
                       double(hero.getSoldierNumMaxByCaclulateAtts()),
                       inWhole(hero.getCriticalRate() - soldier.criticalRate),
                       inWhole(hero.getDodgeRate() - soldier.dodgeRate),
                       inWhole(hero.getBlockRate() - soldier.blockRate),
                       inWhole(hero.getCounterattackRate() - soldier.counterattackRate)});
    // Encouragement comes last, because it works on the finished sums.
    const auto [attack, defence] = army.encouraged;
    for (int* const power :
         {&troop.attack, &troop.skillAttack, &troop.leadership, &troop.courage, &troop.intelligence})
        *power = encouragement::strengthen(*power, attack);
    for (int* const guard : {&troop.physicalDefence, &troop.skillDefence, &troop.stratagemDefence})
        *guard = encouragement::strengthen(*guard, defence);
    return troop;
}

// Food isn't filled in here; whoever needs it sets it afterwards.
Means Means::ofPlayer() {
    const ModelPlayerInfo* const lord = player();
    return {lord->getSilver(), lord->getJunGond(), lord->getGold(), getBuildersTime()};
}

void Means::operator-=(const Means& price) {
    silver -= price.silver;
    merit -= price.merit;
    gold -= price.gold;
    work -= price.work;
}
