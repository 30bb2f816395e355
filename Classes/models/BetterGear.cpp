#include "Classes/models/BetterGear.h"

#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>

bool isBetterFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    const ModelEquipmentRawData& row = piece.getEquipmentRawData();
    const int type = row.getType();
    const bool isWhole = piece.getPieceNum() == 0 && type >= 0 && type < ModelEquipmentDefine::TYPE_COUNT;
    if (!isWhole || !piece.isInStore() || !piece.isHeld() || hero.getHeroLv() < row.getRequireLevel())
        return false;
    const ModelEquipmentData* const worn =
        gameWorld()->getModelEquipment()->getEquipmentList().find(hero.getEquipItem(size_t(type)));
    return !worn || piece.getMainAttributeValue(piece.getLevelInsteadOf(*worn)) >
                        worn->getMainAttributeValue(worn->getLevel());
}

bool hasBetterGear(const ModelHero& hero) {
    return std::ranges::any_of(gameWorld()->getModelEquipment()->getEquipmentList(),
                               [&](const ModelEquipmentData& piece) { return isBetterFor(hero, piece); });
}
