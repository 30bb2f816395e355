#include "Classes/models/ModelEquipmentRawData.h"

#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/ui/SFFontManager.h"

using Define = ModelEquipmentDefine;

namespace {

// The entry of a table by quality and type. Goods that nobody wears have the last column's.
int entry(const int (&table)[Define::COLOR_COUNT][Define::TYPE_COUNT], const ModelEquipmentRawData& row) {
    return table[std::clamp(row.getColor(), 0, Define::COLOR_COUNT - 1)]
                [std::clamp(row.getType(), 0, Define::TYPE_COUNT - 1)];
}

} // namespace

std::string ModelEquipmentRawData::getMainAttributeName() const {
    constexpr const char* kKeys[Define::TYPE_COUNT] = {
        "EquipmentDefine_Attack",         "EquipmentDefine_Defense",     "EquipmentDefine_ATKTactics",
        "EquipmentDefine_DefenseTactics", "EquipmentDefine_StrategyATK", "EquipmentDefine_TroopsNumber",
    };
    const int type = getType();
    return text(kKeys[type < 0 || type >= Define::TYPE_COUNT ? 0 : type]);
}

engine::Colour ModelEquipmentRawData::getEquipmentColor() const {
    switch (std::max(getColor(), 0) % Define::COLOR_COUNT) {
    case 1: return SFFontManager::shared()->getFontColor("color_blue1");
    case 2: return SFFontManager::shared()->getFontColor("color_green1");
    case 3: return {255, 255, 0};
    case 4: return {253, 77, 48};
    case 5: return {255, 0, 255};
    default: return {255, 255, 255};
    }
}

int ModelEquipmentRawData::getMainAttributeValue(int level) const {
    return toInt(getInitialAttributeValue() + (level - 1.0) * entry(Define::GROWTH, *this));
}

int ModelEquipmentRawData::getPrice(int level) const {
    // Steps every 10, 25, 30, 40 and 90 levels make the price rise faster; from level 100 on it climbs
    // steeply.
    level = std::max(level, 0);
    const double hundreds = level / 100.0;
    const double steps = (level / 100) * hundreds * hundreds * hundreds * level +
                         double(level) * (level / 90) + double(level) * (level / 40) + (level / 30) * 30.0 +
                         (level / 25) * 5.0 + (level / 10) * 2.0 + level;
    return toInt(std::trunc(steps) * entry(Define::UPGRADE_BASE_COST, *this));
}

int ModelEquipmentRawData::getPieceNum() const {
    return Define::PIECE_NUM[std::clamp(getColor(), 0, Define::COLOR_COUNT - 1)];
}
