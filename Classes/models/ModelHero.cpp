/*
 * Joins a hero's record from the server with his row of the table, the pieces he wears and the
 * player's sciences. Each load() ends by adding all of these up into the attributes that the
 * header's getters read. Rows, equipment and sciences are looked up through the game world by id,
 * so those models must be able to answer when a hero is loaded.
 */
#include "Classes/models/ModelHero.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/ScienceRules.h"

const ModelSkillRaw& ModelHeroRaw::getSkillRaw() const {
    return gameWorld()->getModelGeneral()->getSkillRaw(getSkillId());
}

const ModelSoldierRaw& ModelHeroRaw::getSoldierRaw() const {
    return gameWorld()->getModelGeneral()->getSoldierRaw(getSoldierId());
}

// Level 27 becomes step 26, which gives the text of rank 3 and the number 7; level 150 gives rank
// 15 and 10. Levels outside 1 to 150 are named like the nearest one inside.
std::string ModelHeroRaw::getLevelName(int level) {
    const int step = std::clamp(level, 1, 150) - 1;
    return engine::format("%s%d%s", text(engine::format("ModelHeroRaw_Level%d", step / 10 + 1)),
                          step % 10 + 1, text("ModelHeroRaw_Level"));
}

void ModelHero::load(const Json::Value& source) {
    loadFields(source);
    // Must come after the fields, since the sums need his new id, level and equipment.
    calculateAttributes();
}

void ModelHero::calculateAttributes() {
    using Define = ModelEquipmentDefine;
    ModelEquipmentData::Attributes sums = {};

    for (const ModelEquipmentData* const piece : getAllWorn())
        std::ranges::transform(sums, piece->getAttributes(), sums.begin(), std::plus());

    const ModelScience* science = gameWorld()->getModelScience();
    const auto levelOf = [science](int id) { return science->getScienceLevelListItem(size_t(id)); };
    // Sciences add to the attributes up to and including the number of soldiers; the rates that
    // follow get nothing from them.
    for (int i = 0; i <= Define::REFINE_ATT_SOLDIER_NUM; ++i)
        sums[size_t(i)] += double(sciences::getStrength(i, levelOf));
    const ModelHeroRaw& row = getHeroRaw();
    // Growth counts from level 2 on: a row with 100 soldiers and a growth of 20 adds 100 + 20 * 4
    // = 180 at level 5.
    sums[Define::REFINE_ATT_SOLDIER_NUM] += row.getInitalSoliderNum() + row.getGrowth() * (getHeroLv() - 1.0);

    const ModelSoldierRaw& soldiers = row.getSoldierRaw();
    // Rates are kept as whole ten-thousandths: 0.05 adds 500 here, and getCriticalRate() divides
    // by 10000 again.
    sums[Define::REFINE_ATT_CRITICAL] += soldiers.getCriticalRate() * 10000;
    sums[Define::REFINE_ATT_DODGE] += soldiers.getDodgeRate() * 10000;
    sums[Define::REFINE_ATT_BLOCK] += soldiers.getBlockRate() * 10000;
    sums[Define::REFINE_ATT_COUNTER_ATTACK] += soldiers.getCounterattackRate() * 10000;

    // Turned into whole numbers only now, so that fractions from several sources add up first.
    std::transform(sums.begin(), sums.end(), attributes_.begin(), toInt);
}

const ModelEquipmentData* ModelHero::getWorn(int slot) const {
    // A negative slot becomes a huge size_t and fails the same test as one past the end of the
    // list.
    return size_t(slot) < getEquip().size()
               ? gameWorld()->getModelEquipment()->getEquipmentList().find(getEquip()[size_t(slot)])
               : nullptr;
}

std::vector<const ModelEquipmentData*> ModelHero::getAllWorn() const {
    std::vector<const ModelEquipmentData*> all;
    for (int slot = 0; slot < ModelEquipmentDefine::TYPE_COUNT; ++slot) {
        if (const ModelEquipmentData* const piece = getWorn(slot)) all.push_back(piece);
    }
    return all;
}

const ModelHeroRaw& ModelHero::getHeroRaw() const {
    return gameWorld()->getModelGeneral()->getHeroRaw(getRid());
}

int ModelHero::getUpgradeNeedExp() const {
    return gameWorld()->getModelGeneral()->getNeededExp(getHeroLv());
}
