/*
 * Weighs a piece of gear against a hero and what he wears, and puts the result into words. The
 * tests lean on each other: waitsFor on isOldEnough, findBetter and isInVain on isBetterFor, and
 * the telling functions on all of these. Nothing is kept between calls; pieces given by id are
 * looked up afresh in the game world. Gains are told at the level that the smiths' work counts
 * for, so a fresh piece is not held against a strengthened one.
 */
#include "Classes/equipment/Fitting.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/BetterGear.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"

#include <algorithm>

using namespace engine;

namespace {

const ModelEquipmentData& pieceOf(int id) {
    return gameWorld()->getModelEquipment()->getEquipment(id);
}

// "Attack +12, Critical -0.50%"
std::string tell(const ModelEquipmentData::Attributes& before, const ModelEquipmentData::Attributes& after) {
    std::string change;
    for (size_t i = 0; i < after.size(); ++i) {
        // Both sides are walked by one index, so they must have the same length. An empty side
        // counts as zeros: tellAll gives one as before, and tellChange gives one as after when a
        // piece is laid off.
        const double more = after[i] - before[i];
        if (more == 0) continue;
        if (!change.empty()) change += ", ";
        // From this index on the numbers are hundredths of a percent: a change of -50 reads
        // -0.50%. Those before it are whole numbers.
        const bool isRate = i >= ModelEquipmentDefine::REFINE_ATT_CRITICAL;
        change += TarroShare::getRefineAttribute(int(i)) + "\u00a0" + // stays in its line
                  (isRate ? formatString("%+.2f%%", more / 100) : formatString("%+d", toInt(more)));
    }
    return change;
}

// What a finer piece would be worth once the smiths have done as much for it.
std::string tellPromise(const ModelEquipmentData& piece, const ModelEquipmentData& worn) {
    // Both main values are taken at the worn piece's level. With level 20 worn and level 5
    // offered, the two are compared at 20, and the line appears if the offered one is ahead there.
    const int level = worn.getLevel();
    if (piece.getLevel() >= level) return "";
    const int more = piece.getMainAttributeValue(level) - worn.getMainAttributeValue(level);
    return more > 0 ? "\n" + text("ArmyEquipmentView_Later", level, more) : "";
}

} // namespace

bool fitting::isOldEnough(const ModelHero& hero, const ModelEquipmentData& piece) {
    return hero.getHeroLv() >= piece.getEquipmentRawData().getRequireLevel();
}

bool fitting::waitsFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    const int use = ModelEquipmentDefine::getMainAttribute(piece.getEquipmentRawData().getType());
    return !isOldEnough(hero, piece) && isOfUse(hero, use) && getGainFor(hero, piece) > 0;
}

// Both must hold: a piece whose main attribute does nothing for him can still be better by its
// other attributes, and is then not in vain.
bool fitting::isInVain(const ModelHero& hero, const ModelEquipmentData& piece) {
    const int use = ModelEquipmentDefine::getMainAttribute(piece.getEquipmentRawData().getType());
    return !isOfUse(hero, use) && !isBetterFor(hero, piece);
}

// The first hit is the best one only because the list comes sorted with the best first.
int fitting::findBetter(const ModelHero& hero, const std::vector<int>& pieces) {
    const auto found =
        std::ranges::find_if(pieces, [&](int piece) { return isBetterFor(hero, pieceOf(piece)); });
    return found == pieces.end() ? kNone : *found;
}

// What lies there and looks better may still be nothing for him.
std::string fitting::tellWhyNone(const ModelHero& hero, const std::vector<int>& pieces) {
    const std::string& name = hero.getHeroRaw().getName();
    std::string useless;
    // Ask this after findBetter has come back with kNone; a piece that is truly better is not
    // sorted out here. The first piece with a telling reason ends the search.
    for (const int id : pieces) {
        const ModelEquipmentData& piece = pieceOf(id);
        const ModelEquipmentRawData& row = piece.getEquipmentRawData();
        const ModelEquipmentData* const worn = hero.getWorn(row.getType());
        if (isInVain(hero, piece)) {
            const bool hasOne = worn && worn->getRid() == piece.getRid();
            // This reason is only remembered, as a later piece may have a stronger one. Among
            // several such pieces the last one is named.
            useless =
                text(hasOne ? "ArmyEquipmentView_HasOne" : "ArmyEquipmentView_InVain", name, row.getName());
            continue;
        }
        if (waitsFor(hero, piece))
            return text("ArmyEquipmentView_TooYoung", row.getName(), row.getRequireLevel());
        if (!isOldEnough(hero, piece)) continue;
        // Judged at the worn level, the piece would win by its main attribute; what it lacks is
        // strengthening.
        if (worn &&
            piece.getMainAttributeValue(worn->getLevel()) > worn->getMainAttributeValue(worn->getLevel()))
            return text("ArmyEquipmentView_Unforged", row.getName());
        if (getGainFor(hero, piece) > 0) return text("ArmyEquipmentView_Plainer", row.getName());
    }
    return useless.empty() ? text("ArmyEquipmentView_WearsBest") : useless;
}

std::string fitting::tellAll(const ModelEquipmentData& piece) {
    return tell({}, piece.getAttributes());
}

std::string fitting::tellChange(const ModelHero& hero, const ModelEquipmentData& piece) {
    const int type = piece.getEquipmentRawData().getType();
    const ModelEquipmentData* const worn = hero.getWorn(type);
    // The same id means that he takes it off, so everything it gives is told as a loss: 12 attack
    // becomes -12.
    if (worn && worn->getId() == piece.getId()) return tell(piece.getAttributes(), {});
    if (isInVain(hero, piece))
        return text("ArmyEquipmentView_InVain", hero.getHeroRaw().getName(),
                    TarroShare::getRefineAttribute(ModelEquipmentDefine::getMainAttribute(type)));
    if (!worn) return tellAll(piece);
    // The level that the piece would have in the worn one's place. If it differs from its own, the
    // comparison is made at that level and the text names it.
    const int level = piece.getLevelInsteadOf(*worn);
    const std::string change = tell(worn->getAttributes(), piece.getAttributes(level));
    if (level != piece.getLevel() && change.empty()) return text("ArmyEquipmentView_TakesOverAll", level);
    if (level != piece.getLevel()) return text("ArmyEquipmentView_TakesOver", level, change);
    if (change.empty()) return change;
    return text("ArmyEquipmentView_Change", change) + tellPromise(piece, *worn); // not all that it has
}
