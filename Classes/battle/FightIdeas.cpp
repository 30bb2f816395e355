/*
 * Works out what the player could do to be stronger in a battle. Each way yields ideas: words for
 * the player, the army as it would then be, and a price. find runs one way by its index, first
 * those of the table and then one for each science, and drops the ideas that the given means don't
 * cover. The ways work on copies of the army, so the one passed in stays as it is. lineUp builds
 * such an army from the player's heroes, and findMoves and findReserves supply the moves and
 * heroes that some ways try.
 */
#include "Classes/battle/FightIdeas.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CityRules.h"
#include "rules/EquipmentRules.h"
#include "rules/LearningRules.h"
#include "rules/OpeningRules.h"
#include "rules/ScienceRules.h"
#include "rules/battle/FightRanks.h"

#include <cmath>
#include <optional>

namespace {

using Attributes = ModelEquipmentData::Attributes;
using Define = ModelEquipmentDefine;
using Ideas = std::vector<FightIdea>;

// Declared here because the table needs their addresses before their bodies, which stand below the
// helpers that they use.
Ideas fillRanks(const FightArmy& own, const Means&);
Ideas changePlaces(const FightArmy& own, const Means&);
Ideas callReserves(const FightArmy& own, const Means& means);
Ideas recruit(const FightArmy& own, const Means& means);
Ideas wearWhatLiesInStore(const FightArmy& own, const Means&);
Ideas buyGear(const FightArmy& own, const Means& means);
Ideas drill(const FightArmy& own, const Means& means);
Ideas strengthenGear(const FightArmy& own, const Means& means);

// All that can be tried. Behind these ways each science is one more.
constexpr Ideas (*kWays[])(const FightArmy& own, const Means& means) = {
    // what he does               what it costs             how it is said, after "FightView_Tip_"
    fillRanks,                 // food                      Soldiers
    changePlaces,              // nothing                   Places, Front, Healer, Rank1 to Rank3
    callReserves,              // nothing; a place merit    Reserve, Better, Formation, Academy
    recruit,                   // silver; a place merit     Heroes, FormationTavern, Academy
    wearWhatLiesInStore,       // nothing                   Gear, GearOfAll
    buyGear,                   // gold                      Shop, Outfit
    drill,                     // merit                     Levels, LevelsOfAll
    fightideas::raiseBarracks, // silver, builders' time    Barracks
    strengthenGear,            // silver                    Smiths, SmithsAll
};

// --- what he has

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}

// The ways below take level 0 as a building that can't be used yet.
int levelOf(int building) {
    return gameWorld()->getModelMainCastle()->getBuilding(building).getLv();
}

const std::string& nameOf(int hero) {
    return gameWorld()->getModelGeneral()->getHeroRaw(hero).getName();
}

int64_t getBuildersTime() { // seconds of work until all of them need a rest
    const CDConfigData* const row = CDConfigs::shared()->getCDConfigData(ModelCD::Build);
    const int64_t most = row ? row->getLockTime() : 0;
    const ModelCD::List all = gameWorld()->getModelCD()->getCdListByType(ModelCD::Build);
    // Without a list of builders the limit of a single team counts as free time.
    int64_t time = all.empty() ? most : 0;
    for (const auto& builders : all) {
        // A team that is already over its limit adds 0 and takes nothing from the others. With a
        // limit of 3600 seconds and teams at 600 and 4000 the sum is 3000 + 0.
        if (CDInfoUtil::getCDStateByCDInfo(builders.get()) != enCDState::Locked)
            time += std::max<int64_t>(0, most - CDInfoUtil::getCDTimeInSecond(builders.get()));
    }
    return time;
}

Means getStepPrice(const ModelBuild& building, int level) { // from there to the next one
    // A building tells only the cost of its present level, so a copy of its row gets another level
    // and is loaded into a building of its own. That way the price of levels not yet reached can
    // be asked.
    Json::Value row = building.getModelData();
    row["lv"] = level;
    ModelBuild step; // one of its own: nobody hears of it
    step.load(row);
    return {.silver = step.getCostSilver(), .work = step.getCostTime()};
}

// As high as his silver and his builders' patience reach, and no higher than the hall.
int raise(const ModelBuild& building, int highest, const Means& means, Means& price) {
    // The price is added to, not set: findOpening hands over one that holds merit already, and
    // raiseHall goes on adding to it afterwards. When the building is at the lowest of these
    // limits, the loop doesn't run and both level and price stay as they are.
    highest = std::min({highest, levelOf(ModelMainCastle::Hall), building.getBuildRaw().getLevelMax()});
    int level = building.getLv();
    // Work is checked before a step and not with it, so the last step may run over. With 1000
    // seconds left and steps of 600, the second begins at 600 and ends at 1200, and no third one
    // begins.
    for (; level < highest && price.work < means.work; ++level) {
        const Means step = getStepPrice(building, level);
        if (price.silver + step.silver > means.silver) break;
        price.silver += step.silver;
        price.work += step.work;
    }
    return level;
}

// --- an army that is another one

bool isThere(const FightTroop& troop) {
    // An empty place has a negative fid. Whoever puts a troop somewhere must set its fid to that
    // place, since the other functions index by it.
    return troop.fid >= 0;
}

void strengthen(FightTroop& troop, const Attributes& more) {
    const auto add = [&](int& value, int attribute) { value = toInt(value + more[size_t(attribute)]); };
    // Scholars strike with stratagems, so their attack grows by stratagem damage and that of the
    // others by normal damage.
    add(troop.attack, isScholar(troop) ? Define::REFINE_ATT_STG_DAM : Define::REFINE_ATT_NORMAL_DAM);
    add(troop.skillAttack, Define::REFINE_ATT_SKILL_DAM);
    add(troop.physicalDefence, Define::REFINE_ATT_NORMAL_DEF);
    add(troop.skillDefence, Define::REFINE_ATT_SKILL_DEF);
    add(troop.stratagemDefence, Define::REFINE_ATT_STG_DEF);
    // Both numbers grow, so the new men are there at once: 300 of 500 with 100 more become 400 of
    // 600.
    add(troop.soldiers, Define::REFINE_ATT_SOLDIER_NUM);
    add(troop.maxSoldiers, Define::REFINE_ATT_SOLDIER_NUM);
    // The rates must stand in the same order as the attributes from REFINE_ATT_CRITICAL on.
    for (int i = 0; i < int(troop.rates.size()); ++i)
        add(troop.rates[size_t(i)], Define::REFINE_ATT_CRITICAL + i);
}

// The main attribute of a piece of gear.
Attributes ofGear(int type, int value) {
    // All other values stay 0, so strengthen leaves them as they were.
    Attributes more = {};
    more[size_t(Define::getMainAttribute(type))] = value;
    return more;
}

// The army comes by value, so the caller's own is untouched. The fid must be a valid place: a
// negative one would index far outside.
FightArmy with(FightArmy army, const FightTroop& troop) {
    army.troops[size_t(troop.fid)] = troop;
    return army;
}

FightArmy withStronger(const FightArmy& army, FightTroop troop, const Attributes& more) {
    strengthen(troop, more);
    return with(army, troop);
}

// A hero at the head of all whom he can lead.
FightTroop troopOf(const ModelHero& hero, int place) {
    const ModelHeroRaw& row = hero.getHeroRaw();
    const FightSoldier& soldier = fightTables().hero(hero.getRid()).soldier;
    Json::Value values;
    // Only the hero's id goes in; init takes the rest from the tables, and what the player has
    // made of him is set or added below.
    values["gid"] = hero.getRid();
    FightTroop troop;
    troop.init(values, fightTables());
    troop.fid = place;
    troop.level = hero.getHeroLv();
    // The level of the barracks, but at least 1. lineUp replaces it with the level that the hero's
    // soldiers really have.
    troop.starLevel = std::max(1, levelOf(ModelMainCastle::Barracks));
    troop.leadership = row.getLeadership() + hero.getAddAttributeItem(0);
    troop.courage = row.getCourage() + hero.getAddAttributeItem(1);
    troop.intelligence = row.getIntelligence() + hero.getAddAttributeItem(2);
    // The list goes by attribute number, so its order matters. The rates of the hero are given
    // without the part that his soldiers' row holds, in ten-thousandths: 0.12 against 0.10 gives
    // 200.
    strengthen(troop, {double(hero.getNormalDamage()), double(hero.getNormalDefence()),
                       double(hero.getSkillDamage()), double(hero.getSkillDefence()),
                       double(hero.getStratageAttack()), double(hero.getStratageDefence()),
                       double(hero.getSoldierNumMaxByCaclulateAtts()),
                       (hero.getCriticalRate() - soldier.criticalRate) * 10000,
                       (hero.getDodgeRate() - soldier.dodgeRate) * 10000,
                       (hero.getBlockRate() - soldier.blockRate) * 10000,
                       (hero.getCounterattackRate() - soldier.counterattackRate) * 10000});
    return troop;
}

// --- soldiers and places

// As many as he has, and as his food is enough for.
Ideas fillRanks(const FightArmy& own, const Means&) {
    if (!levelOf(ModelMainCastle::Barracks)) return {};
    // More soldiers than the limit allows would make this negative and eat into those he has; so
    // it stops at 0.
    const int room = std::max(0, player()->getSoldierMax() - player()->getSoldier());
    const int rations = gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kDryRations);
    // Those who wait already, plus what the food pays for within the free room. With 200 waiting,
    // a limit of 1000 and food for 500 there are 700 to hand out.
    int64_t soldiers =
        player()->getSoldier() +
        std::min<int64_t>(
            room, city::getSoldiersFor(player()->getFood(), std::max(1, player()->getLevel()), rations));
    FightArmy army = own;
    // The places are filled in their order, so when soldiers run short the later ones go without.
    for (FightTroop& troop : army.troops) {
        const int more = int(std::min<int64_t>(soldiers, troop.maxSoldiers - troop.soldiers));
        troop.soldiers += more;
        soldiers -= more;
    }
    // No new soldier, no idea. The price stays empty because food is no part of Means; its limit
    // is already in the number above.
    if (army.getAliveSoilderNum() <= own.getAliveSoilderNum()) return {};
    return {{.advice = {"FightView_Tip_Soldiers", text("FightView_Tip_Soldiers")}, .army = army}};
}

bool isHealer(const FightTroop& troop) {
    constexpr int kHeals = 8, kHealsWell = 9;
    const int effect = troop.hero().soldier.actionEffectType;
    return isScholar(troop) && (effect == kHeals || effect == kHealsWell);
}

Ideas changePlaces(const FightArmy& own, const Means&) {
    constexpr const char* kRanks[] = {"FightView_Tip_Rank1", "FightView_Tip_Rank2", "FightView_Tip_Rank3"};
    Ideas ideas;
    for (const auto& [from, to, army] : fightideas::findMoves(own)) {
        const FightTroop &one = own.troops[size_t(from)], &other = own.troops[size_t(to)];
        const std::string &name = nameOf(one.gid), &otherName = nameOf(other.gid);
        // The reference is good only until the next emplace_back, so each idea is finished before
        // the loop goes on.
        FightIdea& idea =
            ideas.emplace_back(FightIdea{.advice = {"FightView_Tip_Places", "", one.gid}, .army = army});
        // Nobody stands there, so the words name only the hero and the column that he goes to.
        if (!isThere(other)) {
            idea.advice.words = text(kRanks[ranks::columnOf(to)], name);
            continue;
        }
        idea.advice.words = text("FightView_Tip_Places", name, otherName);
        // Two heroes change places. If the first of them gets into a column with a higher number
        // than before, the idea also carries a second wording, which tells why the other should
        // stand in front of him, or that a healer belongs behind.
        if (ranks::columnOf(to) <= ranks::columnOf(from)) continue;
        idea.front = from;
        idea.frontWords = text(isHealer(one) ? "FightView_Tip_Healer" : "FightView_Tip_Front", name,
                               placeInWords(from), otherName);
    }
    return ideas;
}

// --- other heroes

// What it takes to open a place of his formation.
struct Opening {
    int science = 0, academy = 0; // the levels that he needs; 0 for what is enough as it is
    // Merit for the science, silver and work for the academy.
    Means price = {};
};

int getFormation() { // the one in which he fights
    // The result indexes the tables of formations, so a default outside their range is brought
    // back into it.
    return std::clamp(gameWorld()->getModelFormation()->getDefaultId(), 0, ModelFormation::COUNT - 1);
}

std::optional<Opening> findOpening(int place, const Means& means) { // nothing when he can't
    // An Opening full of zeros means that nothing has to be done. The empty result further down
    // means that there is no way at all, and callers skip the place.
    if (gameWorld()->getModelFormation()->isOpenNow(place)) return Opening();
    ModelScience* const sciences = gameWorld()->getModelScience();
    const int science = ModelFormation::REFERENCE_SCIENCE_ID[getFormation()];
    Opening way = {.science = ModelFormation::GRID_OPEN_LEVEL[getFormation()][place]};
    const ModelBuild& academy = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Academy);
    // A negative level marks a place that this formation can't open. Without an academy, or before
    // the sciences have begun, nothing can be learnt either.
    if (way.science < 0 || !academy.getLv() || player()->getGameStep() < opening::kSciences) return {};
    // The academy must be high enough for the science to appear and for each of its steps. If it
    // appears at 5 and the steps need 5, 6 and 8, this ends at 8.
    int needed = sciences->getScienceRaw(science).getComeOutLevel();
    // The merit of all the steps that are missing is summed. It isn't compared with his merit
    // here; find does that with the whole price.
    for (int level = sciences->getScienceLevelListItem(size_t(science)); level < way.science; ++level) {
        way.price.merit += sciences->getUpgradeNeedJunGong(science, level);
        needed = std::max(needed, sciences->getUpgradeNeedJjcLevel(science, level));
    }
    if (needed <= academy.getLv()) return way;
    way.academy = needed;
    // raise adds silver and work to the price before it is copied into the result. If his means
    // don't bring the academy to the needed level, there is no way.
    return raise(academy, needed, means, way.price) < needed ? std::nullopt : std::optional(way);
}

// The academy comes first when it is too low: there stands what he can do at once.
Advice inWords(const Opening& way, const char* words, const std::string& hero) {
    const int science = ModelFormation::REFERENCE_SCIENCE_ID[getFormation()];
    const std::string& shape = gameWorld()->getModelScience()->getScienceRaw(science).getName();
    Advice advice = {"FightView_Tip_Formation", text(words, shape, way.science, hero), science};
    // Both sentences are kept, the academy's in front, and the key goes with the first. What the
    // advice is about remains the science.
    if (way.academy) {
        advice.key = "FightView_Tip_Academy";
        advice.words = text("FightView_Tip_Academy", way.academy) + " " + advice.words;
    }
    return advice;
}

// Those who could lead most soldiers come first, and only they are tried.
void keepBest(std::vector<ModelHero>& heroes) {
    constexpr size_t kTried = 3;
    // Equal heroes keep the order in which they came, so the choice is the same each time for the
    // same list.
    std::ranges::stable_sort(heroes, std::greater(), &ModelHero::getSoldierNumMaxByCaclulateAtts);
    if (heroes.size() > kTried) heroes.resize(kTried);
}

// Who sits at home, in a place that is free or can be opened, or in that of another.
Ideas callReserves(const FightArmy& own, const Means& means) {
    const std::vector<ModelHero> home = fightideas::findReserves(own);
    Ideas ideas;
    for (int place = 0; !home.empty() && place < int(own.troops.size()); ++place) {
        const FightTroop& other = own.troops[size_t(place)];
        // A taken place is open already and costs nothing; only a free one may need a science or a
        // higher academy.
        const std::optional<Opening> way = isThere(other) ? Opening() : findOpening(place, means);
        if (!way) continue;
        for (const ModelHero& hero : home) {
            const std::string& name = nameOf(hero.getRid());
            Advice advice = {"FightView_Tip_Reserve",
                             isThere(other) ? text("FightView_Tip_Better", name, nameOf(other.gid))
                                            : text("FightView_Tip_Reserve", name),
                             hero.getRid()};
            // When a science has to be learnt first, the advice is about that and no longer about
            // the hero, who is only named in it.
            if (way->science) advice = inWords(*way, "FightView_Tip_Formation", name);
            // troopOf gives the hero all the soldiers whom he can lead, so the idea shows him at
            // full strength, whoever stood there before.
            ideas.push_back({advice, with(own, troopOf(hero, place)), way->price});
        }
    }
    return ideas;
}

std::vector<ModelHero> findInTavern(const Means& means) { // whom he can pay
    const ModelGeneral* const general = gameWorld()->getModelGeneral();
    // Too early in the game, or no room for one more hero: then nobody can be hired.
    if (player()->getGameStep() < opening::kTavern ||
        int(general->getActiveList().size()) >= general->getMaxNum())
        return {};
    std::vector<ModelHero> tavern;
    // Heroes who were with him before come with what they have. The others get a row of their own
    // below.
    for (const ModelHero& hero : general->getRecruitedList()) tavern.push_back(hero);
    for (const int id : general->getCanRecruiteRawList()) {
        // One whom he knows already is left out here, or he could be listed twice.
        if (general->findHero(id)) continue;
        // Nobody has trained this hero yet, so a made-up row with level 1 is enough to ask for his
        // numbers.
        Json::Value beginner;
        beginner["rid"] = id;
        beginner["glv"] = 1;
        tavern.emplace_back().load(beginner);
    }
    // This goes before keepBest. The other way round, three heroes who are too dear could push out
    // one whom he can pay.
    std::erase_if(tavern,
                  [&](const ModelHero& hero) { return hero.getHeroRaw().getRecruitCost() > means.silver; });
    keepBest(tavern);
    return tavern;
}

// Who waits in the tavern, where nobody stands.
Ideas recruit(const FightArmy& own, const Means& means) {
    const std::vector<ModelHero> tavern = findInTavern(means);
    Ideas ideas;
    for (int place = 0; !tavern.empty() && place < int(own.troops.size()); ++place) {
        if (isThere(own.troops[size_t(place)])) continue;
        const std::optional<Opening> way = findOpening(place, means);
        if (!way) continue;
        for (const ModelHero& hero : tavern) {
            const std::string& name = nameOf(hero.getRid());
            const Advice advice = way->science ? inWords(*way, "FightView_Tip_FormationTavern", name)
                                               : Advice{"FightView_Tip_Heroes",
                                                        text("FightView_Tip_Heroes", name), hero.getRid()};
            // A copy, because all heroes tried for this place share the same way; adding to it
            // would charge the second for the first as well.
            Means price = way->price;
            // Hero and academy were each checked against all of his silver, but not together. find
            // checks the sum and drops what is too much.
            price.silver += hero.getHeroRaw().getRecruitCost();
            ideas.push_back({advice, with(own, troopOf(hero, place)), price});
        }
    }
    return ideas;
}

// --- gear

// Calls for each slot in which somebody wears nothing, and can.
template <class Visit>
void visitEmptySlots(const FightArmy& own, const Visit& visit) {
    // The visitor gets the troop as it stands in own, without what earlier visits have added. To
    // let changes pile up it must use its own army and the troop's fid. Visits go troop by troop,
    // and callers rely on that to notice when a new hero begins.
    if (!levelOf(ModelMainCastle::Armoury)) return;
    for (const FightTroop& troop : own.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        if (!isThere(troop) || !hero) continue;
        for (int slot = 0; slot < Define::TYPE_COUNT; ++slot) {
            // The list of a hero's gear may be shorter than the number of slots; what is missing
            // at its end counts as empty, like a negative id.
            if (size_t(slot) < hero->getEquip().size() && hero->getEquipItem(size_t(slot)) >= 0) continue;
            // The test for this slot and hero is handed on, so that store and shop are searched by
            // the same rule.
            visit(troop, slot, [=](const ModelEquipmentRawData& row) {
                return row.getType() == slot && row.getRequireLevel() <= hero->getHeroLv();
            });
        }
    }
}

// The first piece there that he can wear.
template <class Store, class Fits>
auto findFitting(const Store& store, const Fits& fits) {
    // The first match is taken, not the best one, so the order of the store decides.
    return std::ranges::find_if(store, [&](const ModelEquipmentData& item) {
        return item.getPieceNum() == 0 && fits(item.getEquipmentRawData());
    });
}

// All of it that fits.
Ideas wearWhatLiesInStore(const FightArmy& own, const Means&) {
    // A copy of the store, from which pieces are taken as they are given out.
    auto store = gameWorld()->getModelEquipment()->getEquipListCanUse();
    FightArmy army = own;
    std::vector<int> dressed;
    visitEmptySlots(own, [&](const FightTroop& troop, int, const auto& fits) {
        const auto item = findFitting(store, fits);
        if (item == store.end()) return;
        strengthen(army.troops[size_t(troop.fid)], item->getAttributes());
        // All slots of one hero come in a row, so comparing with the last entry is enough to list
        // him once.
        if (dressed.empty() || dressed.back() != troop.gid) dressed.push_back(troop.gid);
        // Otherwise two heroes could wear the same piece: if both lack a helmet and one lies
        // there, only the first gets it.
        store.erase(item);
    });
    if (dressed.empty()) return {};
    const std::string words = dressed.size() == 1 ? text("FightView_Tip_Gear", nameOf(dressed[0]))
                                                  : text("FightView_Tip_GearOfAll");
    return {{{"FightView_Tip_Gear", words, dressed[0]}, army}};
}

// A piece, or all that a hero lacks.
Ideas buyGear(const FightArmy& own, const Means& means) {
    // Each purchase counts towards a rest, so this is the most pieces that an outfit can have.
    const int most = CDInfoUtil::countUntilRest(ModelCD::Shop);
    if (most < 1) return {};
    const auto store = gameWorld()->getModelEquipment()->getEquipListCanUse();
    const auto goods = gameWorld()->getModelShopModelData()->getVisibleShopItemList(player()->getLevel());
    // As long as the shop's data is new, its stock says nothing, and goods aren't left out for it.
    const bool isStockKnown = !gameWorld()->getModelShopModelData()->isNew();
    Ideas ideas, outfits;
    int pieces = 0; // of the last outfit
    visitEmptySlots(own, [&](const FightTroop& troop, int slot, const auto& fits) {
        // What lies in the store already costs nothing, and wearWhatLiesInStore suggests it.
        if (findFitting(store, fits) != store.end()) return;
        // The first empty slot of another hero begins his outfit and its count.
        if (outfits.empty() || outfits.back().advice.about != troop.gid) {
            outfits.push_back({.advice = {"FightView_Tip_Shop", "", troop.gid}, .army = own});
            pieces = 0;
        }
        FightIdea& outfit = outfits.back();
        // The highest initial value among what fits and can be paid; of equals the first one
        // stays.
        const auto findBest = [&](int64_t gold) {
            const ModelEquipmentRawData* best = nullptr;
            for (const ModelShopItemData& good : goods) {
                const ModelEquipmentRawData& row = good.getShopItemRawData().getEquipmentRawData();
                if (!fits(row) || row.getBuyPrice() > gold) continue;
                if (isStockKnown && good.getCurNum() < 1) continue;
                if (!best || row.getInitialAttributeValue() > best->getInitialAttributeValue()) best = &row;
            }
            return best;
        };
        const ModelEquipmentRawData* const best = findBest(means.gold);
        if (!best) return;
        // One piece by itself, on top of the army as it is, with all his gold at hand.
        ideas.push_back(
            {.advice = {"FightView_Tip_Shop",
                        text("FightView_Tip_Shop", nameOf(troop.gid), best->getName(), best->getBuyPrice()),
                        troop.gid},
             .army = withStronger(own, troop, ofGear(slot, best->getMainAttributeValue(1))),
             .price = {.gold = best->getBuyPrice()}});
        // For the outfit only the gold left by its earlier pieces counts. With 1000 gold and 700
        // spent on the first slot, the second gets the best piece for up to 300, while alone it
        // might cost 1000. If nothing is cheap enough, later slots are still tried.
        const ModelEquipmentRawData* const next = findBest(means.gold - outfit.price.gold);
        if (!next || pieces == most) return;
        strengthen(outfit.army.troops[size_t(troop.fid)], ofGear(slot, next->getMainAttributeValue(1)));
        outfit.price.gold += next->getBuyPrice();
        // Words are written from the second piece on, and again with each further one, so that
        // they end with the full count and sum.
        if (++pieces > 1)
            outfit.advice.words =
                text("FightView_Tip_Outfit", nameOf(troop.gid), pieces, int(outfit.price.gold));
    });
    // No words means one piece or none. A single piece is already suggested by itself, so it would
    // only come twice.
    std::erase_if(outfits, [](const FightIdea& outfit) { return outfit.advice.words.empty(); });
    std::ranges::move(outfits, std::back_inserter(ideas));
    return ideas;
}

// Up to which level the smiths bring these pieces until they need a rest. Some of it fails, now and then more
// than usual.
int strengthenAll(const std::vector<const ModelEquipmentData*>& pieces, const Means& means, Means& price) {
    // The magic value is the chance in percent, so 50 makes two tries for a level. It must not be
    // 0; strengthenGear sees to that.
    const double triesForALevel = std::max(1.0, 100.0 / gameWorld()->getModelEquipment()->getMagicValue());
    const int highest = equipment::getHighestLevel(levelOf(ModelMainCastle::Armoury));
    const double most = CDInfoUtil::countUntilRest(ModelCD::Enhance);
    double silver = 0, levels = 0, strokes = 0; // as many as he needs with some bad luck
    // Begins at the lowest piece. There must be at least one, or this reads past the end.
    int level = (*std::ranges::min_element(pieces, {}, &ModelEquipmentData::getLevel))->getLevel();
    for (; level < highest; ++level) {
        double raised = 0, cost = 0; // by one level each
        for (const ModelEquipmentData* const piece : pieces) {
            // A piece that is higher already waits until the others have caught up. The lowest is
            // in from the start, so raised is at least 1 and can be divided by.
            if (piece->getLevel() > level) continue;
            ++raised;
            cost += piece->getPrice(level);
        }
        // The tries expected for all levels so far, plus one standard deviation for bad luck. Two
        // levels at two tries each make 4, plus the root of 4 * (2 - 1), which is 6. If nothing
        // can fail, the margin is 0.
        const double usual = (levels + raised) * triesForALevel;
        const double needed = usual + std::sqrt(usual * (triesForALevel - 1));
        // Only the strokes added since the last level are paid here, at the average price of the
        // pieces in this round. At 50 percent the first level of one piece takes 3.41 strokes and
        // the second 2.59 more.
        const double next = (needed - strokes) * cost / raised;
        // A level counts only if all pieces that need it get there within the strokes and the
        // silver; a half-done round isn't taken.
        if (needed > most || silver + next > double(means.silver)) break;
        levels += raised;
        strokes = needed;
        silver += next;
    }
    price.silver = int64_t(silver);
    return level;
}

Ideas strengthenGear(const FightArmy& own, const Means& means) { // a piece, or all that a hero wears
    ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    // A magic value of 0 would also be a division by zero in strengthenAll.
    if (!levelOf(ModelMainCastle::Armoury) || gear->getMagicValue() < 1) return {};
    Ideas ideas;
    for (const FightTroop& troop : own.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        if (!isThere(troop) || !hero) continue;
        std::vector<const ModelEquipmentData*> worn;
        for (const int id : hero->getEquip()) {
            // Empty slots have no piece in the list and fall out here.
            if (const auto* const item = gear->getEquipmentList().find(id)) worn.push_back(item);
        }
        const auto add = [&](const std::vector<const ModelEquipmentData*>& pieces, const auto& say) {
            Means price;
            const int level = strengthenAll(pieces, means, price);
            // No silver spent means that no level was gained.
            if (price.silver == 0) return;
            FightTroop stronger = troop;
            for (const ModelEquipmentData* const piece : pieces) {
                // With several pieces the common level can lie below that of one of them. The
                // larger of the two keeps its gain at 0 and not below.
                const int more = piece->getMainAttributeValue(std::max(level, piece->getLevel())) -
                                 piece->getMainAttributeValue(piece->getLevel());
                strengthen(stronger, ofGear(piece->getEquipmentRawData().getType(), more));
            }
            ideas.push_back(
                {{"FightView_Tip_Smiths", say(level), pieces[0]->getId()}, with(own, stronger), price});
        };
        const std::string& name = nameOf(troop.gid);
        for (const ModelEquipmentData* const piece : worn) {
            add({piece}, [&](int level) {
                return text("FightView_Tip_Smiths", piece->getEquipmentRawData().getName(), name, level);
            });
        }
        // With a single piece this would only repeat the idea above.
        if (worn.size() > 1)
            add(worn, [&](int level) { return text("FightView_Tip_SmithsAll", name, level); });
    }
    return ideas;
}

// --- what he learns and builds

// As far as his merit reaches.
Ideas study(int science, const FightArmy& own, const Means& means) {
    constexpr int kOfBattle = 0; // their type
    ModelScience* const sciences = gameWorld()->getModelScience();
    const ModelScienceRaw& row = sciences->getScienceRaw(science);
    const int academy = levelOf(ModelMainCastle::Academy);
    if (row.getType() != kOfBattle || player()->getGameStep() < opening::kSciences ||
        academy < row.getComeOutLevel())
        return {};
    const int now = sciences->getScienceLevelListItem(size_t(science));
    int level = now;
    Means price;
    // Stops at the top level, at the first step that the academy is too low for, or when the merit
    // runs out. No later step is tried then.
    for (; level < row.getMaxLevel() && academy >= sciences->getUpgradeNeedJjcLevel(science, level);
         ++level) {
        const int merit = sciences->getUpgradeNeedJunGong(science, level);
        if (price.merit + merit > means.merit) break;
        price.merit += merit;
    }
    if (level == now) return {};
    Attributes more = {};
    // getStrength is asked with only the new levels of this science and 0 for all others, so it
    // tells what is gained and not what he has already. Going from 3 to 5 counts as 2. Attributes
    // after the soldiers stay 0.
    for (int attribute = 0; attribute <= Define::REFINE_ATT_SOLDIER_NUM; ++attribute)
        more[size_t(attribute)] = double(
            sciences::getStrength(attribute, [&](int other) { return other == science ? level - now : 0; }));
    FightArmy army = own;
    for (FightTroop& troop : army.troops) {
        if (isThere(troop)) strengthen(troop, more);
    }
    return {{{"FightView_Tip_Science", text("FightView_Tip_Science", row.getName(), level), science},
             army,
             price}};
}

int getLevelAfter(const ModelHero& hero, int drills) {
    const int highest = training::getHighestLevel(levelOf(ModelMainCastle::Hall), hero.getRebornLv());
    // What he has towards his next level counts as well.
    int64_t experience = hero.getExp() + int64_t(drills) * ModelTrain::getAddExp();
    int level = hero.getHeroLv();
    // Each level takes its experience from the sum until that falls below 0. With 350 and levels
    // of 200 he rises once; 150 are left, too few for the second. The limit is tested first, so at
    // the top nothing is taken any more.
    while (level < highest && (experience -= gameWorld()->getModelGeneral()->getNeededExp(level)) >= 0)
        ++level;
    return level;
}

// So many drills for them in turn. Nothing when nobody comes further by it.
Ideas drillThem(const std::vector<const ModelHero*>& pupils, int drills, const FightArmy& own) {
    // The idea is named after the first pupil, so the list must not be empty.
    FightIdea idea = {.advice = {"FightView_Tip_Levels", "", pupils[0]->getRid()}, .army = own};
    std::string& words = idea.advice.words; // a list of them
    for (size_t i = 0; i < pupils.size(); ++i) {
        const ModelHero& hero = *pupils[i];
        // Whole drills, one for each in turn, the first ones getting what is left over: 7 for
        // three heroes are 3, 2 and 2.
        const int his = (drills + int(pupils.size() - i) - 1) / int(pupils.size());
        const int level = getLevelAfter(hero, his);
        // Who gains no level is neither named nor charged.
        if (level == hero.getHeroLv()) continue;
        Attributes more = {};
        more[Define::REFINE_ATT_SOLDIER_NUM] = hero.getHeroRaw().getGrowth() * (level - hero.getHeroLv());
        // The pupils were picked from this army's troops, so the search finds him. Another list of
        // pupils would break that.
        strengthen(*std::ranges::find(idea.army.troops, hero.getRid(), &FightTroop::gid), more);
        // The cost counts as at least 1, as in drill, where it divides his merit; both must use
        // the same value or the price wouldn't match the number of drills.
        idea.price.merit += int64_t(his) * std::max(1, ModelTrain::getCost());
        const std::string& name = nameOf(hero.getRid());
        // One hero gets a sentence of his own. Several become a list with commas, which is put
        // into a sentence after the loop.
        if (pupils.size() == 1)
            words = text("FightView_Tip_Levels", name, level);
        else
            words += (words.empty() ? "" : ", ") + text("FightView_Tip_Pupil", name, level);
    }
    if (words.empty()) return {};
    if (pupils.size() > 1) words = text("FightView_Tip_LevelsOfAll", words);
    return {idea};
}

// All drills until the teachers need a rest, for one hero, or for all who fight. Whoever is in training can
// be drilled, and an hour of that is free.
Ideas drill(const FightArmy& own, const Means& means) {
    ModelTrain* const school = gameWorld()->getModelTrain();
    // The data of the school isn't there yet, so neither places nor pupils are known.
    if (school->isNew()) return {};
    // Whichever ends first, the teachers' patience or his merit.
    const int drills = int(std::min<int64_t>(CDInfoUtil::countUntilRest(ModelCD::HardTrain),
                                             means.merit / std::max(1, ModelTrain::getCost())));
    std::vector<const ModelHero*> pupils, guests; // who has a place there, and who can have the next one
    for (const FightTroop& troop : own.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        // Heroes who have no room to learn are left out, or they would take a share of the drills
        // for nothing.
        if (!isThere(troop) || !hero || ModelTrain::getRoom(*hero) == 0) continue;
        (school->isTrainning(troop.gid) ? pupils : guests).push_back(hero);
    }
    const int room = school->getPositonNum() - int(school->getTaskList().size());
    // Without a free place no guest can come in, not even alone.
    if (room <= 0) guests.clear();
    Ideas ideas;
    const auto add = [&](const std::vector<const ModelHero*>& some) {
        std::ranges::move(drillThem(some, drills, own), std::back_inserter(ideas));
    };
    // Alone, each guest is tried, since any of them could take the free place.
    for (const auto* some : {&pupils, &guests}) {
        for (const ModelHero* const hero : *some) add({hero});
    }
    // Together, only as many come as there are places. With two free and four guests there are
    // four ideas for one guest each, but the common one holds only the first two. This must follow
    // the loop above, which needs them all.
    guests.resize(std::min(guests.size(), size_t(std::max(0, room))));
    pupils.insert(pupils.end(), guests.begin(), guests.end());
    if (pupils.size() > 1) add(pupils);
    return ideas;
}

} // namespace

// Their level is that of his troops.
Ideas fightideas::raiseBarracks(const FightArmy& own, const Means& means) {
    const ModelBuild& now = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Barracks);
    if (!now.getLv()) return {};
    Means price;
    const int level = raise(now, levelOf(ModelMainCastle::Hall), means, price);
    if (level == now.getLv()) return {};
    FightArmy army = own;
    // The gain is added and the new level isn't set, so troops whose level differs from that of
    // the barracks keep the difference.
    for (FightTroop& troop : army.troops) troop.starLevel += level - now.getLv();
    return {{{"FightView_Tip_Barracks", text("FightView_Tip_Barracks", level)}, army, price}};
}

Ideas fightideas::raiseHall(const FightArmy& own, const Means& means) {
    const ModelBuild &hall = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Hall),
                     &barracks = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Barracks);
    Means price;
    int level = hall.getLv();
    // The barracks must reach the hall's present level first, and what that costs stays in the
    // price. With the hall at 10 and the barracks at 8, two steps are paid here before the loop
    // begins.
    if (!barracks.getLv() || raise(barracks, level, means, price) < level) return {};
    // From here on hall and barracks rise in pairs. A level counts only when there is silver for
    // both and the game has come far enough for it. As in raise, the work of the last pair may run
    // over.
    for (; level < hall.getBuildRaw().getLevelMax() && price.work < means.work &&
           player()->getGameStep() >= opening::getStepAbove(level);
         ++level) {
        const Means one = getStepPrice(hall, level), other = getStepPrice(barracks, level);
        if (price.silver + one.silver + other.silver > means.silver) break;
        price.silver += one.silver + other.silver;
        price.work += one.work + other.work;
    }
    if (level == hall.getLv()) return {};
    // The army goes back unchanged; only words and price tell of this idea.
    return {{{"FightView_Tip_Hall", text("FightView_Tip_Hall", level)}, own, price}};
}

FightArmy fightideas::lineUp(const FightArmy& before, const std::vector<int>& places) {
    FightArmy army = before;
    // All else in the army is kept from before; only the troops are set anew.
    army.troops = {};
    int waiting = player()->getSoldier();
    for (size_t place = 0; place < std::min(places.size(), army.troops.size()); ++place) {
        // An id that belongs to none of his active heroes leaves the place empty.
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(places[place]);
        if (!hero) continue;
        FightTroop& troop = army.troops[place] = troopOf(*hero, int(place));
        // The level of this hero's own soldiers takes the place of the one that troopOf took from
        // the barracks.
        troop.starLevel = hero->getSoldierLv();
        // troopOf fills the ranks, but here only those count whom he has with him.
        troop.soldiers = std::clamp(hero->getSoldierNum(), 0, troop.maxSoldiers);
        // The gaps are closed from those who wait, in the order of places. With 300 of 500 and 250
        // waiting, he takes 200 and leaves 50 for the next.
        const int found = std::min(troop.maxSoldiers - troop.soldiers, waiting);
        troop.soldiers += found;
        waiting -= found;
    }
    // Counted after all troops have their soldiers; earlier it would be too low.
    army.initialSoldiers = army.getAliveSoilderNum();
    return army;
}

std::vector<ModelHero> fightideas::findReserves(const FightArmy& own) {
    std::vector<ModelHero> home;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        const auto isHe = [&](const FightTroop& troop) {
            // An empty place may hold some gid as well, so it must not hide a hero.
            return isThere(troop) && troop.gid == hero.getRid();
        };
        if (std::ranges::none_of(own.troops, isHe)) home.push_back(hero);
    }
    keepBest(home);
    return home;
}

std::vector<fightideas::Move> fightideas::findMoves(const FightArmy& own) {
    std::vector<Move> moves;
    const int places = int(own.troops.size());
    for (int from = 0; from < places; ++from) {
        if (!isThere(own.troops[size_t(from)])) continue;
        for (int to = 0; to < places; ++to) {
            const bool isTaken = isThere(own.troops[size_t(to)]);
            // Two heroes who change places are one move, so that pair is taken only with the
            // higher place as its goal. A free place must be open and may lie on either side. With
            // heroes at 0 and 4 and only 2 open and free, the moves are 0 to 2, 0 with 4, and 4 to
            // 2.
            if (isTaken ? to <= from : !gameWorld()->getModelFormation()->isOpenNow(to)) continue;
            FightArmy& army = moves.emplace_back(Move{from, to, own}).army;
            std::swap(army.troops[size_t(from)], army.troops[size_t(to)]);
            // A troop's fid must match its new place, since with and others index by it. The empty
            // troop that went to the old place keeps its negative fid and so stays empty.
            army.troops[size_t(to)].fid = to;
            if (isTaken) army.troops[size_t(from)].fid = from;
        }
    }
    return moves;
}

size_t fightideas::countWays() {
    // find takes any index below this number.
    return std::size(kWays) + ModelScience::getScienceList().size();
}

std::vector<FightIdea> fightideas::find(size_t way, const FightArmy& own, const Means& means) {
    // The table has nine ways, so index 9 is the first science of the list and 10 the second.
    constexpr size_t kSciences = std::size(kWays);
    Ideas ideas = way < kSciences ? kWays[way](own, means)
                                  : study(ModelScience::getScienceList()[way - kSciences], own, means);
    // The ways check parts of a price as they go, but some sums only come together at the end,
    // such as merit for a formation or silver for academy and hero. So the whole is tested here.
    std::erase_if(ideas, [&](const FightIdea& idea) { return !means.isEnoughFor(idea.price); });
    return ideas;
}

Means Means::ofPlayer() {
    // The values go in by position: silver, merit, gold, work. They are a copy of this moment and
    // don't follow what he spends later.
    return {player()->getSilver(), player()->getJunGond(), player()->getGold(), getBuildersTime()};
}

void Means::operator-=(const Means& price) {
    // Nothing is held at 0, so a price above the means leaves a negative rest.
    silver -= price.silver;
    merit -= price.merit;
    gold -= price.gold;
    work -= price.work;
}
