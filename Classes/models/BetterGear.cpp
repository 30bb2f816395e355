#include "Classes/models/BetterGear.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/base/json.h"
#include "rules/battle/GearWorth.h"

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

bool isScholar(const ModelHero& hero) {
    constexpr int kByStratagem = 2;
    return hero.getHeroRaw().getSoldierRaw().getSoldierType() == kByStratagem;
}

const ModelEquipmentData* getWornInsteadOf(const ModelHero& hero, const ModelEquipmentData& piece) {
    const size_t slot = size_t(piece.getEquipmentRawData().getType());
    return gameWorld()->getModelEquipment()->getEquipmentList().find(hero.getEquipItem(slot));
}

} // namespace

bool isOfUse(const ModelHero& hero, int attribute) {
    return gear::isOfUse(attribute, isScholar(hero));
}

ModelEquipmentData::Attributes getChangeFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    const ModelEquipmentData* const worn = getWornInsteadOf(hero, piece);
    if (!worn) return piece.getAttributes();
    ModelEquipmentData::Attributes change = piece.getAttributes(piece.getLevelInsteadOf(*worn));
    const ModelEquipmentData::Attributes before = worn->getAttributes();
    for (size_t i = 0; i < change.size(); ++i) change[i] -= before[i];
    return change;
}

int getGainFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    const int use = ModelEquipmentDefine::getMainAttribute(piece.getEquipmentRawData().getType());
    return toInt(getChangeFor(hero, piece)[size_t(use)]);
}

double getWorthFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    return gear::getWorth(getChangeFor(hero, piece), isScholar(hero));
}

double getWorthOfNextLevel(const ModelHero& wearer, const ModelEquipmentData& piece) {
    const auto getWorth = [&](int level) {
        return gear::getWorth(piece.getAttributes(level), isScholar(wearer));
    };
    return getWorth(piece.getLevel() + 1) - getWorth(piece.getLevel());
}

bool isBetterFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    const ModelEquipmentRawData& row = piece.getEquipmentRawData();
    const bool canBeWorn = row.isGear() && piece.getPieceNum() == 0 && piece.isInStore() && piece.isHeld();
    if (!canBeWorn || hero.getHeroLv() < row.getRequireLevel()) return false;
    return !getWornInsteadOf(hero, piece) || getWorthFor(hero, piece) > 0;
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
