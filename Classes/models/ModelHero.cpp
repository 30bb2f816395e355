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

std::string ModelHeroRaw::getLevelName(int level) {
    const int step = std::clamp(level, 1, 150) - 1;
    return engine::format("%s%d%s", text(engine::format("ModelHeroRaw_Level%d", step / 10 + 1)),
                          step % 10 + 1, text("ModelHeroRaw_Level"));
}

void ModelHero::load(const Json::Value& source) {
    loadFields(source);
    calculateAttributes();
}

void ModelHero::calculateAttributes() {
    using Define = ModelEquipmentDefine;
    ModelEquipmentData::Attributes sums = {};

    const ModelEquipmentModelData* equipment = gameWorld()->getModelEquipment();
    for (size_t slot = 0; slot < std::min<size_t>(getEquip().size(), Define::TYPE_COUNT); ++slot) {
        const ModelEquipmentData* item = equipment->getEquipmentList().find(getEquipItem(slot));
        if (!item) continue;
        std::ranges::transform(sums, item->getAttributes(), sums.begin(), std::plus());
    }

    const ModelScience* science = gameWorld()->getModelScience();
    const auto levelOf = [science](int id) { return science->getScienceLevelListItem(size_t(id)); };
    for (int i = 0; i <= Define::REFINE_ATT_SOLDIER_NUM; ++i)
        sums[size_t(i)] += double(sciences::getStrength(i, levelOf));
    const ModelHeroRaw& row = getHeroRaw();
    sums[Define::REFINE_ATT_SOLDIER_NUM] += row.getInitalSoliderNum() + row.getGrowth() * (getHeroLv() - 1.0);

    const ModelSoldierRaw& soldiers = row.getSoldierRaw();
    sums[Define::REFINE_ATT_CRITICAL] += soldiers.getCriticalRate() * 10000;
    sums[Define::REFINE_ATT_DODGE] += soldiers.getDodgeRate() * 10000;
    sums[Define::REFINE_ATT_BLOCK] += soldiers.getBlockRate() * 10000;
    sums[Define::REFINE_ATT_COUNTER_ATTACK] += soldiers.getCounterattackRate() * 10000;

    std::transform(sums.begin(), sums.end(), attributes_.begin(), toInt);
}

const ModelHeroRaw& ModelHero::getHeroRaw() const {
    return gameWorld()->getModelGeneral()->getHeroRaw(getRid());
}

int ModelHero::getUpgradeNeedExp() const {
    return gameWorld()->getModelGeneral()->getNeededExp(getHeroLv());
}
