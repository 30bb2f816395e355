#include "Classes/models/BetterGear.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/base/json.h"

#include <algorithm>

namespace {

ModelEquipmentData newPiece(int row) {
    Json::Value source;
    source["rid"] = row;
    source["lv"] = 1;
    ModelEquipmentData piece;
    piece.load(source);
    return piece;
}

const ModelEquipmentData* getWornInsteadOf(const ModelHero& hero, const ModelEquipmentData& piece) {
    const size_t slot = size_t(piece.getEquipmentRawData().getType());
    return gameWorld()->getModelEquipment()->getEquipmentList().find(hero.getEquipItem(slot));
}

} // namespace

int getGainFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    const auto use = size_t(ModelEquipmentDefine::getMainAttribute(piece.getEquipmentRawData().getType()));
    const ModelEquipmentData* const worn = getWornInsteadOf(hero, piece);
    if (!worn) return toInt(piece.getAttributes()[use]);
    return toInt(piece.getAttributes(piece.getLevelInsteadOf(*worn))[use] - worn->getAttributes()[use]);
}

bool isBetterFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    const ModelEquipmentRawData& row = piece.getEquipmentRawData();
    const bool canBeWorn = row.isGear() && piece.getPieceNum() == 0 && piece.isInStore() && piece.isHeld();
    if (!canBeWorn || hero.getHeroLv() < row.getRequireLevel()) return false;
    return !getWornInsteadOf(hero, piece) || getGainFor(hero, piece) > 0;
}

bool hasBetterGear(const ModelHero& hero) {
    return std::ranges::any_of(gameWorld()->getModelEquipment()->getEquipmentList(),
                               [&](const ModelEquipmentData& piece) { return isBetterFor(hero, piece); });
}

int findWearer(int row) {
    const ModelEquipmentData piece = newPiece(row);
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (isBetterFor(hero, piece)) return hero.getRid();
    }
    return -1;
}

bool isWorthBuying(int row) {
    const ModelEquipmentData piece = newPiece(row);
    const ModelEquipmentRawData& wanted = piece.getEquipmentRawData();
    const auto wearers =
        std::ranges::count_if(gameWorld()->getModelGeneral()->getActiveList(),
                              [&](const ModelHero& hero) { return isBetterFor(hero, piece); });
    const auto idle = std::ranges::count_if(
        gameWorld()->getModelEquipment()->getEquipListCanUse(), [&](const ModelEquipmentData& own) {
            const ModelEquipmentRawData& other = own.getEquipmentRawData();
            return other.getType() == wanted.getType() && own.getPieceNum() == 0 &&
                   other.getRequireLevel() <= wanted.getRequireLevel() &&
                   other.getInitialAttributeValue() >= wanted.getInitialAttributeValue();
        });
    return wearers > idle;
}
