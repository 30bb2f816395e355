// Gear: what lies in his store, what the market sells, and what the smiths can do.
#include "Classes/advice/IdeaParts.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/EquipmentRules.h"
#include "rules/battle/Stratagems.h"

#include <algorithm>
#include <cmath>
#include <functional>

using namespace fightideas;

namespace {

// Calls for each slot in which somebody wears nothing, and can.
template <class Visit>
void visitEmptySlots(const FightArmy& own, const Visit& visit) {
    // Without an Armoury no slot counts as empty, so buyGear() has nothing to offer.
    if (!levelOf(buildings::Armoury)) return;
    for (const FightTroop& troop : own.troops) {
        const ModelHero* const hero = leaderOf(troop);
        if (!hero) continue;
        for (int slot = 0; slot < Define::TYPE_COUNT; ++slot) {
            // A slot is empty when the hero's list is too short to hold it or its entry is
            // negative. An entry of 0 counts as a piece that is worn.
            if (size_t(slot) < hero->getEquip().size() && hero->getEquipItem(size_t(slot)) >= 0) continue;
            // The visitor gets a test for this slot and this hero's level. All slots of one hero
            // are visited in a row, which buyGear() needs to put his outfit together.
            visit(troop, slot, [=](const ModelEquipmentRawData& row) {
                return row.getType() == slot && row.getRequireLevel() <= hero->getHeroLv();
            });
        }
    }
}

// The first piece there that he can wear.
template <class Store, class Fits>
auto findFitting(const Store& store, const Fits& fits) {
    return std::ranges::find_if(store, [&](const ModelEquipmentData& item) {
        return item.getPieceNum() == 0 && fits(item.getEquipmentRawData());
    });
}

// What is sold there today.
class Market {
public:
    template <class Fits>
    const ModelEquipmentRawData* findBest(const Fits& fits, int64_t gold) const { // that costs no more
        const ModelEquipmentRawData* best = nullptr;
        for (const ModelShopItemData& good : goods_) {
            const ModelEquipmentRawData& row = good.getShopItemRawData().getEquipmentRawData();
            // A price equal to the gold is still within reach. When nothing passes, the result is
            // null.
            if (!fits(row) || row.getBuyPrice() > gold || good.isSoldOut()) continue;
            // Pieces are ranked by their initial value alone, and of two equal ones the first
            // stays.
            if (!best || row.getInitialAttributeValue() > best->getInitialAttributeValue()) best = &row;
        }
        return best;
    }

private:
    // Read once for each Market, so all searches for one set of ideas choose from the same goods.
    const std::vector<ModelShopItemData> goods_ =
        gameWorld()->getModelShopModelData()->getVisibleShopItemList(player()->getLevel());
};

// Nobody has the smiths work on what he will put aside.
bool canWearBetter(const ModelHero& hero, const ModelEquipmentData& worn) {
    // Only pieces of the same type are compared, so a better helmet in the store wouldn't keep the
    // smiths from a sword.
    return std::ranges::any_of(
        gameWorld()->getModelEquipment()->getEquipListCanUse(), [&](const ModelEquipmentData& piece) {
            return piece.getEquipmentRawData().getType() == worn.getEquipmentRawData().getType() &&
                   isBetterFor(hero, piece);
        });
}

// Up to which level the smiths bring these pieces until they need a rest. Some of it fails, now and then more
// than usual.
int strengthenAll(const std::vector<const ModelEquipmentData*>& pieces, int highest, const Means& means,
                  Means& price) {
    // The magic value serves as the chance in percent: 50 means two tries for a level, and 100 or
    // more means one. It must not be 0, so both callers return early when it is below 1.
    const double triesForALevel = std::max(1.0, 100.0 / gameWorld()->getModelEquipment()->getMagicValue());
    const double most = CDInfoUtil::countUntilRest(ModelCD::Enhance);
    double silver = 0, levels = 0, strokes = 0; // as many as he needs with some bad luck
    // The pieces start from the lowest level among them, so the list must not be empty.
    int level = (*std::ranges::min_element(pieces, {}, &ModelEquipmentData::getLevel))->getLevel();
    for (; level < highest; ++level) {
        double raised = 0, cost = 0; // by one level each
        for (const ModelEquipmentData* const piece : pieces) {
            // Pieces that are already higher wait until the others catch up. With levels 3 and 5,
            // only the first is paid for at 3 and 4, and both from 5 on. The lowest piece always
            // counts, so raised is never 0 in the division below.
            if (piece->getLevel() > level) continue;
            ++raised;
            cost += piece->getPrice(level);
        }
        const double usual = (levels + raised) * triesForALevel;
        // One standard deviation is added to the usual number of tries. At two tries for a level,
        // four levels usually take 8, and 8 + sqrt(8 * 1) makes about 10.8.
        const double needed = usual + std::sqrt(usual * (triesForALevel - 1));
        // Only the strokes beyond those already counted are paid, at the average price of this
        // round. With one piece at two tries for a level, the first level needs about 3.4 strokes
        // and the second brings the total to 6, so about 2.6 are added.
        const double next = (needed - strokes) * cost / raised;
        // Leaving before the sums are raised keeps silver and level at the last round that can be
        // finished.
        if (needed > most || silver + next > double(means.silver)) break;
        levels += raised;
        strokes = needed;
        silver += next;
    }
    // Stays 0 when not even one level was within reach, which strengthenGear() takes as having
    // nothing to offer.
    price.silver = int64_t(silver);
    return level;
}

// The piece has reached that level, or is above it.
void strengthenBy(FightTroop& troop, const ModelEquipmentData& piece, int level) {
    // A piece at 7 brought to level 5 is measured from 7 to 7 and gains nothing, so one level can
    // be given for a mixed set.
    const int more = piece.getMainAttributeValue(std::max(level, piece.getLevel())) -
                     piece.getMainAttributeValue(piece.getLevel());
    strengthen(troop, ofGear(piece.getEquipmentRawData().getType(), more));
}

} // namespace

// All that is better for somebody than what he wears, if he wears anything there. Each piece goes to whom it
// helps most, as when one tap dresses all of them.
Ideas fightideas::wearWhatLiesInStore(const FightArmy& own, const Means&) {
    if (!levelOf(buildings::Armoury)) return {};
    struct Gain {
        double worth;
        FightTroop* troop;
        const ModelHero* hero;
        const ModelEquipmentData* piece;
    };
    // The gains below point into this list and into the troops of army, so both must stay in place
    // until the pieces have been handed out.
    const auto store = gameWorld()->getModelEquipment()->getEquipListCanUse();
    FightArmy army = own;
    std::vector<Gain> gains, worn;
    for (FightTroop& troop : army.troops) {
        const ModelHero* const hero = leaderOf(troop);
        if (!hero) continue;
        for (const ModelEquipmentData& piece : store) {
            if (isBetterFor(*hero, piece)) gains.push_back({getWorthFor(*hero, piece), &troop, hero, &piece});
        }
    }
    // The greatest gain comes first, and equal ones keep the order of the troops and of the store.
    std::ranges::stable_sort(gains, std::greater(), &Gain::worth);
    std::vector<int> dressed;
    for (const Gain& gain : gains) {
        const auto typeOf = [](const Gain& one) { return one.piece->getEquipmentRawData().getType(); };
        // A piece goes to one hero only, and a hero gets one piece of each type. If a helmet is
        // worth 9 to one and 7 to another, the first takes it, and the second gets the next best
        // one that is still free.
        const bool isTaken = std::ranges::any_of(worn, [&](const Gain& one) {
            return one.piece == gain.piece || (one.hero == gain.hero && typeOf(one) == typeOf(gain));
        });
        if (isTaken) continue;
        worn.push_back(gain);
        strengthen(*gain.troop, getChangeFor(*gain.hero, *gain.piece));
        if (!std::ranges::count(dressed, gain.troop->gid)) dressed.push_back(gain.troop->gid);
    }
    if (dressed.empty()) return {};
    // The first name in dressed belongs to the greatest gain of all, and the advice points to him
    // even when several are dressed.
    const std::string words = dressed.size() == 1 ? text("FightView_Tip_Gear", nameOf(dressed[0]))
                                                  : text("FightView_Tip_GearOfAll");
    return {{{Remedy::Gear, words, dressed[0]}, army}};
}

// A piece, or all that a hero lacks.
Ideas fightideas::buyGear(const FightArmy& own, const Means& means) {
    const int most = CDInfoUtil::countUntilRest(ModelCD::Shop);
    // Nothing can be bought without a purchase left before the rest, or without room in the store.
    if (most < 1 || gameWorld()->getModelEquipment()->isStoreFull()) return {};
    const auto store = gameWorld()->getModelEquipment()->getEquipListCanUse();
    const Market market;
    Ideas ideas, outfits;
    int pieces = 0; // of the last outfit
    visitEmptySlots(own, [&](const FightTroop& troop, int slot, const auto& fits) {
        // He already owns something for this slot, so no gold is spent on it.
        if (findFitting(store, fits) != store.end()) return;
        // A new troop begins a new outfit. Comparing with the last one is enough because the slots
        // of a hero come together.
        if (outfits.empty() || outfits.back().advice.about != troop.gid) {
            outfits.push_back({.advice = {Remedy::Shop, "", troop.gid}, .army = own});
            pieces = 0;
        }
        // The single piece may cost all his gold, while the outfit gets only what its earlier
        // pieces left. With 100 gold and 70 spent on the first slot, the second slot may offer a
        // piece for 90 alone but adds one for at most 30 to the outfit.
        const ModelEquipmentRawData* const best = market.findBest(fits, means.gold);
        if (!best) return;
        ideas.push_back(
            {.advice = {Remedy::Shop,
                        text("FightView_Tip_Shop", nameOf(troop.gid), best->getName(), best->getBuyPrice()),
                        troop.gid,
                        {best->getId()}},
             .army = withStronger(own, troop, ofGear(slot, best->getMainAttributeValue(1))),
             .price = {.gold = best->getBuyPrice()}});
        FightIdea& outfit = outfits.back();
        const ModelEquipmentRawData* const next = market.findBest(fits, means.gold - outfit.price.gold);
        // The single piece has been offered by now, so only the outfit stops growing here.
        if (!next || pieces == most) return;
        strengthen(outfit.army.troops[size_t(troop.fid)], ofGear(slot, next->getMainAttributeValue(1)));
        outfit.price.gold += next->getBuyPrice();
        outfit.advice.goods.push_back(next->getId());
        // An outfit gets its words with the second piece. One piece alone would repeat the idea
        // above, so it stays without words and is removed at the end.
        if (++pieces > 1)
            outfit.advice.words =
                text("FightView_Tip_Outfit", nameOf(troop.gid), pieces, int(outfit.price.gold));
    });
    std::erase_if(outfits, [](const FightIdea& outfit) { return outfit.advice.words.empty(); });
    std::ranges::move(outfits, std::back_inserter(ideas));
    return ideas;
}

Ideas fightideas::strengthenGear(const FightArmy& own,
                                 const Means& means) { // a piece, or all that a hero wears
    ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    // A magic value below 1 would spoil the count of tries in strengthenAll().
    if (!levelOf(buildings::Armoury) || gear->getMagicValue() < 1) return {};
    const int highest = equipment::getHighestLevel(levelOf(buildings::Armoury));
    Ideas ideas;
    for (const FightTroop& troop : own.troops) {
        const ModelHero* const hero = leaderOf(troop);
        if (!hero) continue;
        // What he wears, without the pieces for which something better lies in the store.
        std::vector<const ModelEquipmentData*> worn;
        std::ranges::copy_if(hero->getAllWorn(), std::back_inserter(worn),
                             [&](const auto* piece) { return !canWearBetter(*hero, *piece); });
        const auto add = [&](const std::vector<const ModelEquipmentData*>& pieces, const auto& say) {
            Means price;
            const int level = strengthenAll(pieces, highest, means, price);
            if (price.silver == 0) return;
            FightTroop stronger = troop;
            // All pieces are given the same level, and those already above it stay as they are.
            for (const ModelEquipmentData* const piece : pieces) strengthenBy(stronger, *piece, level);
            ideas.push_back(
                {{Remedy::Smiths, say(level, price.silver), pieces[0]->getId()}, with(own, stronger), price});
        };
        const std::string& name = nameOf(troop.gid);
        for (const ModelEquipmentData* const piece : worn) {
            add({piece}, [&](int level, int64_t silver) {
                return text("FightView_Tip_Smiths", piece->getEquipmentRawData().getName(), name, level,
                            silver);
            });
        }
        // With a single piece this would be the same idea as the one just added.
        if (worn.size() > 1)
            add(worn, [&](int level, int64_t silver) {
                return text("FightView_Tip_SmithsAll", name, level, silver);
            });
    }
    return ideas;
}

// Offers one more level of the Armoury together with the work on the weapons that it allows, and
// only if that work goes beyond what the present level permits.
Ideas fightideas::raiseArmoury(const FightArmy& own, const Means& means) {
    const ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    const ModelBuild& armoury = gameWorld()->getModelMainCastle()->getBuilding(buildings::Armoury);
    Means price, left = means, work;
    // An Armoury that isn't built yet stays at 0, which ends it in the next line, as does a level
    // he can't pay for.
    const int now = armoury.getLv(), level = now ? raise(armoury, now + 1, means, price) : now;
    if (level == now || gear->getMagicValue() < 1) return {};
    std::vector<const ModelEquipmentData*> weapons;
    std::vector<int> places; // of those who bear them
    for (const FightTroop& troop : own.troops) {
        const ModelHero* const hero = leaderOf(troop);
        if (!hero) continue;
        // Only one piece of each hero counts here: the book for scholars, the weapon for everyone
        // else.
        const ModelEquipmentData* const weapon = hero->getWorn(
            stratagems::isScholar(troop.hero().soldier) ? Define::BOOK_TYPE : Define::WEAPOND_TYPE);
        if (!weapon) continue;
        weapons.push_back(weapon);
        places.push_back(troop.fid);
    }
    if (weapons.empty()) return {};
    // The smiths are paid from what the building leaves over.
    left -= price;
    const int reached = strengthenAll(weapons, equipment::getHighestLevel(level), left, work);
    // If the present Armoury allows level 20 and the silver lasts only to 20, the new one would
    // add nothing.
    if (reached <= equipment::getHighestLevel(now)) return {}; // the old one is enough for that
    price.silver += work.silver;
    FightArmy army = own;
    // The two lists were filled together, so entry i of places is the troop that bears weapon i.
    for (size_t i = 0; i < weapons.size(); ++i)
        strengthenBy(army.troops[size_t(places[i])], *weapons[i], reached);
    army.raise(buildings::Armoury, level);
    return {{.advice = {Remedy::Armoury, "", buildings::Armoury}, .army = army, .price = price}};
}
