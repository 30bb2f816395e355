/*
 * Weighs pieces of gear against what heroes wear now, and picks the next change, the next
 * hand-over between two heroes, or a new piece worth having. The comparisons rest on getChangeFor,
 * the difference in attributes against the worn piece of the same type, which gear::getWorth turns
 * into one number, by whether the hero is a scholar. isBetterFor adds that the piece lies in the
 * store house and that he may wear it. The searches walk the equipment and the active heroes in
 * gameWorld() afresh and change nothing there, so a GearMove must be looked up again once a piece
 * has moved.
 */
#include "Classes/models/BetterGear.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/base/json.h"
#include "rules/battle/GearWorth.h"
#include "rules/battle/Stratagems.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace {

constexpr double kTrifle = 1; // less of worth is no reason to change: a book's 0.07% of counter to a rider

// A piece that isn't in the player's equipment list: just its row and level 1. isBetterFor asks
// isInStore and canWear asks isHeld, so findWearer and isWorthBuying depend on a piece loaded with
// these two fields passing both.
ModelEquipmentData newPiece(int row) {
    Json::Value source;
    source["rid"] = row;
    source["lv"] = 1;
    ModelEquipmentData piece;
    piece.load(source);
    return piece;
}

bool isScholar(const ModelHero& hero) {
    return hero.getHeroRaw().getSoldierRaw().getSoldierType() == stratagems::kScholar;
}

const ModelEquipmentData* getWornInsteadOf(const ModelHero& hero, const ModelEquipmentData& piece) {
    return hero.getWorn(piece.getEquipmentRawData().getType());
}

// The values are matched by position, so their order must stay the one gear::getWorth expects. The
// four rates are fractions and are scaled first: a critical rate of 0.05 goes in as 500.
double getWorthOf(const ModelHero& hero) { // as he is dressed now
    constexpr double kRates = 10000;
    return gear::getWorth(
        {double(hero.getNormalDamage()), double(hero.getNormalDefence()), double(hero.getSkillDamage()),
         double(hero.getSkillDefence()), double(hero.getStratageAttack()), double(hero.getStratageDefence()),
         double(hero.getSoldierNumMaxByCaclulateAtts()), kRates * hero.getCriticalRate(),
         kRates * hero.getDodgeRate(), kRates * hero.getBlockRate(), kRates * hero.getCounterattackRate()},
        isScholar(hero));
}

bool doesFight(const ModelHero& hero) {
    return gameWorld()->getModelFormation()->doesFight(hero.getRid());
}

bool canWear(const ModelHero& hero, const ModelEquipmentData& piece) {
    const ModelEquipmentRawData& row = piece.getEquipmentRawData();
    return row.isGear() && piece.getPieceNum() == 0 && piece.isHeld() &&
           hero.getHeroLv() >= row.getRequireLevel();
}

// Who wears it at home and could lay it down; 0 for nobody.
int findIdleWearer(const ModelEquipmentData& piece) {
    // A full store house rules out hand-overs for all pieces: findGearExchange then finds nothing,
    // and findIllDressed counts just what lies in store.
    if (gameWorld()->getModelEquipment()->isStoreFull()) return 0;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        // The first wearer found settles it; if he fights, the piece counts as taken and the
        // search ends with 0.
        if (hero.wears(piece.getId())) return doesFight(hero) ? 0 : hero.getRid();
    }
    return 0;
}

// For whoever hands over a piece: the best that lies in the store house once the other one wears it.
int findSubstitute(int giver, const ModelHero& taker, const ModelEquipmentData& piece) {
    const ModelHero& wearer = gameWorld()->getModelGeneral()->getActiveHero(giver);
    // What the taker puts off becomes free by the exchange, so it is a candidate although it isn't
    // in the store house yet. It is recognised by its address, which needs getWorn to point into
    // the same equipment list; null, for an empty slot, matches nothing.
    const ModelEquipmentData* const left = getWornInsteadOf(taker, piece);
    int best = -1;
    // Starting below zero lets a piece worth 0 to him be chosen over an empty slot. With 0 here,
    // such a piece would fail the test worth <= most.
    double most = -1; // what is of no use to him still fills the place
    for (const ModelEquipmentData& other : gameWorld()->getModelEquipment()->getEquipmentList()) {
        const bool isFree = other.isInStore() || &other == left,
                   isAlike = other.getEquipmentRawData().getType() == piece.getEquipmentRawData().getType();
        const double worth = gear::getWorth(other.getAttributes(), isScholar(wearer));
        if (!isFree || !isAlike || !canWear(wearer, other) || worth <= most) continue;
        best = other.getId();
        most = worth;
    }
    return best;
}

// By more heroes than there are pieces as good in the store house.
template <class Test>
bool isWanted(const ModelEquipmentData& piece, const Test& wants) {
    // Pieces are compared by their rows, so the levels they were raised to don't count. One is as
    // good if it has the same type, needs no higher hero level and starts with at least the same
    // value. With three heroes wanting the piece, two such pieces leave one hero without (3 > 2),
    // while three are enough and the answer is no.
    const ModelEquipmentRawData& wanted = piece.getEquipmentRawData();
    const auto idle = std::ranges::count_if(
        gameWorld()->getModelEquipment()->getEquipListCanUse(), [&](const ModelEquipmentData& own) {
            const ModelEquipmentRawData& other = own.getEquipmentRawData();
            return other.getType() == wanted.getType() && own.getPieceNum() == 0 &&
                   other.getRequireLevel() <= wanted.getRequireLevel() &&
                   other.getInitialAttributeValue() >= wanted.getInitialAttributeValue();
        });
    return std::ranges::count_if(gameWorld()->getModelGeneral()->getActiveList(), wants) > idle;
}

} // namespace

bool isOfUse(const ModelHero& hero, int attribute) {
    return gear::isOfUse(attribute, isScholar(hero));
}

// With an empty slot the change is all that the piece gives at its own level. Otherwise it is
// reckoned at the level it would have in place of the worn one, so that a fresh piece isn't judged
// by its low level. Entries can be negative: 120 of attack against 150 worn gives -30.
ModelEquipmentData::Attributes getChangeFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    const ModelEquipmentData* const worn = getWornInsteadOf(hero, piece);
    if (!worn) return piece.getAttributes();
    ModelEquipmentData::Attributes change = piece.getAttributes(piece.getLevelInsteadOf(*worn));
    const ModelEquipmentData::Attributes before = worn->getAttributes();
    for (size_t i = 0; i < change.size(); ++i) change[i] -= before[i];
    return change;
}

// Looks at the main attribute of the piece's type alone, so it can be negative or 0 while
// getWorthFor is still positive through the others.
int getGainFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    const int use = ModelEquipmentDefine::getMainAttribute(piece.getEquipmentRawData().getType());
    return toInt(getChangeFor(hero, piece)[size_t(use)]);
}

double getWorthFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    return gear::getWorth(getChangeFor(hero, piece), isScholar(hero));
}

double getWorthOfWorn(const ModelHero& hero) {
    double worth = 0;
    for (const ModelEquipmentData* const piece : hero.getAllWorn())
        worth += gear::getWorth(piece->getAttributes(), isScholar(hero));
    return worth;
}

// The piece's own attributes at both levels are compared, whatever the hero wears and whatever
// level the piece has now.
double getWorthOfNextLevel(const ModelHero& wearer, const ModelEquipmentData& piece, int level) {
    const auto getWorth = [&](int level) {
        return gear::getWorth(piece.getAttributes(level), isScholar(wearer));
    };
    return getWorth(level + 1) - getWorth(level);
}

// The gain must exceed kTrifle, not just reach it. A piece equal to the worn one changes nothing
// and so isn't better, which keeps two like pieces from being swapped back and forth.
bool isBetterFor(const ModelHero& hero, const ModelEquipmentData& piece) {
    return piece.isInStore() && canWear(hero, piece) && getWorthFor(hero, piece) > kTrifle;
}

bool hasBetterGear(const ModelHero& hero) {
    return std::ranges::any_of(gameWorld()->getModelEquipment()->getEquipmentList(),
                               [&](const ModelEquipmentData& piece) { return isBetterFor(hero, piece); });
}

// Falls back to the given id when nobody is dressed, so with the default of 0 the result can be 0
// and callers have to expect that.
int findDressed(int first) {
    const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
    const ModelHero* const wanted = heroes.find(first);
    if (wanted && wanted->isDressed()) return first;
    const auto found = std::ranges::find_if(heroes, &ModelHero::isDressed);
    return found == heroes.end() ? first : found->getRid();
}

// Pairs compare their first member first, so a hero who fights and gains 5 goes before one at home
// who gains 500; the worth decides just between heroes alike in that. Equal ranks leave the
// earlier find in place.
GearMove findGearMove(int onlyHero) {
    using Rank = std::pair<bool, double>; // he fights, its worth
    GearMove best;
    Rank highest;
    for (const ModelEquipmentData& piece : gameWorld()->getModelEquipment()->getEquipmentList()) {
        for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
            if ((onlyHero && hero.getRid() != onlyHero) || !isBetterFor(hero, piece)) continue;
            const Rank rank(doesFight(hero), getWorthFor(hero, piece));
            if (best && rank <= highest) continue;
            best = {hero.getRid(), piece.getId()};
            highest = rank;
        }
    }
    return best;
}

GearMove findGearMoveFor(int first) {
    // Id 0 would mean all heroes to findGearMove, so without a given hero the first search is
    // skipped rather than done twice.
    const GearMove his = first ? findGearMove(first) : GearMove();
    return his ? his : findGearMove();
}

GearMove findGearExchange() {
    GearMove best;
    // Beginning at the trifle applies the same threshold as isBetterFor, which can't be used here
    // because it demands a piece from the store house.
    double most = kTrifle;
    for (const ModelEquipmentData& piece : gameWorld()->getModelEquipment()->getEquipmentList()) {
        // Pieces in store are left to findGearMove. Any other giver is a hero at home, and the
        // taker below must fight, so the two are never the same hero.
        const int from = piece.isInStore() ? 0 : findIdleWearer(piece);
        if (!from) continue;
        for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
            const double worth = doesFight(hero) && canWear(hero, piece) ? getWorthFor(hero, piece) : 0;
            if (worth <= most) continue;
            // The substitute is sought for the best pair so far, since it depends on what this
            // taker would put off; it stays -1 if the giver has nothing to wear instead.
            best = {hero.getRid(), piece.getId(), from, findSubstitute(from, hero, piece)};
            most = worth;
        }
    }
    return best;
}

const ModelHero* findIllDressed() {
    const ModelHero* needy = nullptr;
    // Gear must promise more than this share of his present worth. Gains of 200 and 100 for a hero
    // worth 900 make 0.33 and count; for one worth 1000 they make exactly 0.3 and don't.
    double most = 0.3; // of all that he has by now
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (!doesFight(hero)) continue;
        // One best gain per type, since he can't wear two pieces of the same type; adding up every
        // better sword would overstate his need. The zeros also keep worse pieces from lowering
        // the sum. Each hero is judged on his own, so one idle piece may count for several.
        std::array<double, ModelEquipmentDefine::TYPE_COUNT> gains{};
        for (const ModelEquipmentData& piece : gameWorld()->getModelEquipment()->getEquipmentList()) {
            if (!canWear(hero, piece) || !(piece.isInStore() || findIdleWearer(piece))) continue;
            double& gain = gains[size_t(piece.getEquipmentRawData().getType())];
            gain = std::max(gain, getWorthFor(hero, piece));
        }
        const double gain = std::accumulate(gains.begin(), gains.end(), 0.0) / getWorthOf(hero);
        if (gain <= most) continue;
        needy = &hero;
        most = gain;
    }
    return needy;
}

int findWearer(int row) {
    const ModelEquipmentData piece = newPiece(row);
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (isBetterFor(hero, piece)) return hero.getRid();
    }
    return -1;
}

int findNearest(int row) {
    const ModelEquipmentData piece = newPiece(row);
    int nearest = -1;
    std::pair<bool, double> highest;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        // No threshold here, so the worth may be negative. That is why the first hero who can wear
        // it is taken without comparing: a hero at home with -50 would lose to the initial rank of
        // false and 0, and nobody would be found.
        const std::pair rank(doesFight(hero), getWorthFor(hero, piece));
        if (!canWear(hero, piece) || (nearest >= 0 && rank <= highest)) continue;
        nearest = hero.getRid();
        highest = rank;
    }
    return nearest;
}

bool isWorthBuying(int row) {
    const ModelEquipmentData piece = newPiece(row);
    return isWanted(piece, [&](const ModelHero& hero) { return isBetterFor(hero, piece); });
}

bool isWorthAwaiting(int row) {
    const ModelEquipmentData piece = newPiece(row);
    // isBetterFor would refuse these heroes for their level, so the worth is tested directly.
    // Heroes already old enough are left out, as isWorthBuying counts them.
    return isWanted(piece, [&](const ModelHero& hero) {
        return hero.getHeroLv() < piece.getEquipmentRawData().getRequireLevel() &&
               getWorthFor(hero, piece) > kTrifle;
    });
}
