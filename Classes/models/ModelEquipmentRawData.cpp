/*
 * Derives from a table row what screens and rules need: the main attribute's name, the colour, and
 * the numbers that ModelEquipmentDefine computes from quality and type.
 */
#include "Classes/models/ModelEquipmentRawData.h"

#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/ui/SFFontManager.h"

using Define = ModelEquipmentDefine;

std::string ModelEquipmentRawData::getMainAttributeName() const {
    constexpr const char* kKeys[Define::TYPE_COUNT] = {
        "EquipmentDefine_Attack",         "EquipmentDefine_Defense",     "EquipmentDefine_ATKTactics",
        "EquipmentDefine_DefenseTactics", "EquipmentDefine_StrategyATK", "EquipmentDefine_TroopsNumber",
    };
    const int type = getType();
    // A type outside the slots gets the first name, which keeps the index within the array.
    return text(kKeys[type < 0 || type >= Define::TYPE_COUNT ? 0 : type]);
}

engine::Colour ModelEquipmentRawData::getEquipmentColor() const {
    // Negative qualities count as 0 and those past the end start over, so COLOR_COUNT itself is
    // white again.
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
    return Define::getMainAttributeValue(getColor(), getType(), getInitialAttributeValue(), level);
}

int ModelEquipmentRawData::getPrice(int level) const {
    return Define::getPrice(getColor(), getType(), level);
}

int ModelEquipmentRawData::getPieceNum() const {
    // Unlike the colour, a quality past the end does not start over here but takes the last entry.
    return Define::PIECE_NUM[std::clamp(getColor(), 0, Define::COLOR_COUNT - 1)];
}
