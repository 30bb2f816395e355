/*
 * Tells what keeps the player from the next battle, and what else he could do instead.
 * findObstacle goes through orders, men and food in that order and names the first lack with its
 * remedy; an empty advice means that nothing is missing. findBeaten, findRival and findPastimes
 * offer other things to do: armies he has beaten with ease, other lords, and small duties. For
 * beaten armies, armyOf makes up a likely enemy from the campaign's row and the strength of an
 * army already known.
 */
#include "Classes/advice/NextBattle.h"

#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/models/NextOrders.h"
#include "Classes/runtime/FoodSource.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/Scout.h"
#include "rules/CampaignRules.h"
#include "rules/CityRules.h"
#include "rules/OpeningRules.h"
#include "rules/RankGaps.h"
#include "rules/ScienceRules.h"
#include "rules/TradeRules.h"
#include "rules/battle/Stratagems.h"

using stratagems::isScholar;

namespace {

// When those have joined its heroes who wait in the barracks.
int64_t countMissing(const FightArmy& army) {
    // The waiting men are shared out in the order of the troops, and each takes only what it
    // lacks. With 100 waiting, troops of 500 out of 600 and 300 out of 500 leave gaps of 0 and
    // 200. A hero who isn't in the active list brings no men of his own.
    int waiting = player()->getSoldier();
    RankGaps gaps;
    for (const FightTroop& troop : army.troops) {
        if (troop.fid < 0) continue;
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        const int own = hero ? std::min(hero->getSoldierNum(), troop.soldiers) : 0,
                  joining = std::min(waiting, troop.soldiers - own);
        waiting -= joining;
        gaps.add(own + joining, troop.soldiers);
    }
    return gaps.count();
}

int64_t getFoodCost(int64_t food) { // what the market hasn't any more the black market has
    const ModelFoodMarket* const market = gameWorld()->getModelFoodMarket();
    // Rounded up to whole units: if a unit were 100, a need of 250 would be paid as 300. Once that
    // is more than the market has left, the price is asked for with the black market.
    const int units = int((food + trade::kFoodUnit - 1) / trade::kFoodUnit) * trade::kFoodUnit;
    return trade::getFoodCost(units, market->getcurrentPrice(), units > market->gettradingVolume());
}
bool canBuyFood(int64_t food) {
    return player()->getLevel() >= opening::kFoodMarket && getFoodCost(food) <= player()->getSilver();
}

// Whose strength is known, and who strikes as he does; else anybody.
const FightTroop* findLike(const FightArmy& known, const FightSoldier& soldier) {
    // The first troop that is there serves as a fallback, and only an army without troops gives
    // nothing.
    const FightTroop* found = nullptr;
    for (const FightTroop& troop : known.troops) {
        if (troop.fid < 0) continue;
        if (isScholar(troop.hero().soldier) == isScholar(soldier)) return &troop;
        if (!found) found = &troop;
    }
    return found;
}

// One who has learned so much of what the other one knows.
void strengthenLike(FightTroop& troop, const FightTroop& other, double learned) {
    constexpr double kBooks = 1.2; // scholars strike harder than swords
    const auto share = [=](int value) { return int(value * learned); };
    // Only a scholar measured by someone who isn't one gets the extra attack. With 1000 attack and
    // half of it learned, 500 becomes 600; his other values are plain shares.
    const bool isOnlyScholar = isScholar(troop.hero().soldier) && !isScholar(other.hero().soldier);
    troop.attack = int(share(other.attack) * (isOnlyScholar ? kBooks : 1));
    troop.skillAttack = share(other.skillAttack);
    troop.physicalDefence = share(other.physicalDefence);
    troop.skillDefence = share(other.skillDefence);
    troop.stratagemDefence = share(other.stratagemDefence);
}

// The men are given both as those present and as the most he can have, so the troop starts full.
// Strength beyond the hero's own table is added later by strengthenLike.
FightTroop troopOf(int captain, int place, int level, int men) {
    Json::Value values;
    values["fid"] = place;
    values["gid"] = captain;
    values["glv"] = values["slv"] = level;
    values["smn"] = values["scn"] = men;
    FightTroop troop;
    troop.init(values, fightTables());
    troop.leadership = troop.hero().leadership;
    troop.courage = troop.hero().courage;
    troop.intelligence = troop.hero().intelligence;
    return troop;
}

// Their level and their captains decide how strong they are.
FightArmy armyOf(const ModelWarpathArmyRaw& row, const FightArmy& known) {
    constexpr int kFarmers = 5; // the level up to which all are alike
    // Runs from 0 at level 5 or below up to 1 at the known army's level. Against a known army of
    // level 25, one of level 15 has learned 10 / 20, a half. The lower bound of 1 prevents a
    // division by zero when the known army is itself at level 5 or below.
    const double learned =
        std::min(1.0, double(std::max(0, row.getLevel() - kFarmers)) / std::max(1, known.level - kFarmers));
    // Copying the known army keeps its other ratios; its troops have to go, as the captains may
    // stand elsewhere.
    FightArmy army = known;
    army.troops = {};
    army.name = row.getName();
    army.level = row.getLevel();
    // A strike of 120 becomes 0.2, a fifth more damage.
    army.damageRatio = row.getStrike() / 100.0 - 1;
    int64_t all = 0, men = row.getMen(); // whom they could lead elsewhere, and whom they have
    // What a captain can lead at this level: his first soldiers, and his growth for each level
    // after the first.
    const auto most = [&](int captain) {
        const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(captain);
        return hero.getInitalSoliderNum() + hero.getGrowth() * (row.getLevel() - 1);
    };
    for (const int captain : row.getCaptains()) all += most(captain);
    // Captains beyond the last place don't stand in the battle.
    for (size_t i = 0; i < std::min(row.getCaptains().size(), std::size(campaign::kPlaces)); ++i) {
        const int captain = row.getCaptains()[i], place = campaign::kPlaces[i];
        FightTroop& troop = army.troops[size_t(place)];
        // The men are split by what each captain could lead: 1000 men between captains for 300 and
        // 200 become 600 and 400. Fractions are cut off.
        troop = troopOf(captain, place, row.getLevel(), int(men * most(captain) / std::max<int64_t>(1, all)));
        if (const FightTroop* const other = findLike(known, troop.hero().soldier))
            strengthenLike(troop, *other, learned);
    }
    // Counted only now that the troops are filled, or it would be the number of an empty army.
    army.initialSoldiers = army.getAliveSoilderNum();
    return army;
}

} // namespace

// The order of the checks matters, as each remedy takes for granted that the lacks before it are
// settled.
Advice findObstacle(const FightArmy& army) {
    if (player()->getJunLing() < 1) {
        constexpr int kSoon = 300; // seconds: nobody pays for those
        const NextOrders next = findNextOrders();
        const bool canBuy =
            player()->getGold() >= city::kOrderPrice && player()->getTodayBuyJunling() < city::kOrdersADay;
        const std::string words = text("FightView_Lack_Orders") + " " + next.inWords();
        // A chest that gives an order within five minutes comes before buying one.
        if (next.isInChest && next.seconds <= kSoon) return {Remedy::Chest, words};
        // He is told to wait when he can't buy, for want of gold or because the day's purchases
        // are used up, or when an order comes soon anyhow.
        if (!canBuy || (next.number && next.seconds <= kSoon)) return {Remedy::AwaitOrder, words};
        return {Remedy::BuyOrder, words + " " + text("FightView_Lack_Order", city::kOrderPrice)};
    }
    int64_t missing = countMissing(army);
    if (!missing) return {};
    // With another hero it may be a few more or less. He reads the number that the Barracks name now.
    if (const int now = gameWorld()->getModelFormation()->countMissingMen()) missing = now;
    // Men who come for free go before recruits, who eat food.
    if (const int free = countFreeMen())
        return {Remedy::FreeCall, text("FightView_Lack_Call", missing, free)};
    // What the recruits need beyond the food he has; zero or less means that he can call them
    // right away.
    const int64_t eaten = getFoodForRecruits(missing), food = eaten - player()->getFood();
    if (food <= 0) return {Remedy::Soldiers, text("FightView_Lack_Soldiers", missing, eaten)};
    if (canBuyFood(food)) return {Remedy::Food, text("FightView_Lack_Market", missing, getFoodCost(food))};
    // Reached only when the market is closed to him or too dear. The farm is named with its
    // amount, another source only as food, and without a source he has to rest.
    const FoodSource source = findFoodSource();
    if (source.kind == FoodSource::Farm)
        return {Remedy::Food, text("FightView_Lack_Farm", missing, source.food)};
    return {source.kind ? Remedy::Food : Remedy::Rest, text("FightView_Lack_Food", missing)};
}

Advice findReserve(const FightArmy& army) {
    // Has to be asked first, since the next line takes the front of the list of reserves.
    if (!fightideas::hasRoomForReserves(army)) return {};
    const int hero = fightideas::findReserves(army).front().getRid();
    return {Remedy::Reserve, text("FightView_Tip_Reserve", fightideas::nameOf(hero)), hero};
}

Advice findObstacle(const FightDuel& next, const FightArmy& army) {
    // Duels for honour skip the checks for orders and men; there only the time until the next
    // challenge counts.
    if (!next.isForHonour()) return findObstacle(army);
    const int64_t rest = gameWorld()->getModelArena()->getNextChallengeData() -
                         gameWorld()->getModelGameInfo()->getCurrentServerTime();
    if (rest <= 0 || !next.isFull) return {}; // not in the arena
    return {Remedy::Rest, text("FightView_Lack_Rest", CDInfoUtil::inMinutes(toInt(double(rest))))};
}

// Takes armies from his furthest map that he beat with at least three stars and that still bring
// merit, the richest first and four at most. Legions are left out.
std::vector<Beaten> findBeaten(const FightArmy& known) {
    constexpr int kWithEase = 3; // stars
    constexpr size_t kMost = 4;
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const ModelWarpathMap& map = campaign->getMapById(campaign->getFurthestMap());
    const int chronicle = gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kChronicle);
    std::vector<std::pair<int, const ModelWarpathArmyRaw*>> armies; // by the merit that they bring
    for (const ModelWarpathDefeated& beaten : map.getDefeatedArmy()) {
        const ModelWarpathArmyRaw& army = map.getMapRaw().getArmyRawList().get(beaten.getArmyId());
        // The merit depends on how far his level is from the army's and on the chronicle science,
        // so an army can drop out of the list as he rises.
        const int merit =
            campaign::getMerit(army.getRewardJunGong(), player()->getLevel() - army.getLevel(), chronicle);
        if (army.getType() != campaign::kLegion && beaten.getStar() >= kWithEase && merit > 0)
            armies.emplace_back(merit, &army);
    }
    // Armies with equal merit keep the order in which the map names them.
    std::ranges::stable_sort(armies, std::greater(), [](const auto& army) { return army.first; });
    if (armies.size() > kMost) armies.resize(kMost);
    std::vector<Beaten> found;
    for (const auto& [merit, army] : armies)
        found.push_back({{Remedy::Army, text("FightView_Else_Army", army->getName(), merit), army->getId()},
                         armyOf(*army, known)});
    return found;
}

// 0 stands for no army, once the rival map is complete.
int findNextArmy() {
    const ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const ModelWarpathMap& map = campaign->getMapById(campaign->getRivalMap());
    return map.isComplete() ? 0 : map.getNextFoe();
}

int findNextOnRoad() {
    const ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const int map = campaign->getFurthestMap();
    // Before the sciences open, or when the map isn't there, 0 says that there is none; the map
    // must not be asked for ahead of this.
    if (player()->getGameStep() < opening::kSciences || !campaign->isMapExist(map)) return 0;
    return campaign->getMapById(map).getNextFoe();
}

Advice findRival(const FightArmy& victor) {
    constexpr int kEven = 5;                                         // of ten duels, which cost nothing
    const auto& rivals = gameWorld()->getModelArena()->getEnemies(); // he stands among them, without chances
    const bool isInArena = std::ranges::count(rivals, victor.name, &ModelEnemy::getEnemyName);
    const auto rival = std::ranges::max_element(rivals, {}, &ModelEnemy::getVictories);
    const bool hasDuels = gameWorld()->getModelArena()->getChallengeNumber() > 0;
    // Being in the arena is checked first: it proves that the list isn't empty, so the best rival
    // may be read. A victor who is himself the best rival isn't offered.
    if (isInArena && hasDuels && rival->getVictories() >= kEven && rival->getEnemyName() != victor.name)
        return {Remedy::Rival, text("FightView_Else_Rival", rival->getEnemyName(), rival->getVictories()),
                rival->getPlayerId()};

    const LocalPlayerInfo* prey = nullptr;
    bool isInWorld = false;
    for (const LocalPlayerInfo& other : gameWorld()->getModelLocal()->getPlayerVector()) {
        isInWorld |= other.getNickName() == victor.name;
        const bool isPrey = isLikely(other.getVictories()) && other.canBeAttacked();
        // Among equals the first one stays, because only a better chance replaces him.
        if (isPrey && (!prey || other.getVictories() > prey->getVictories())) prey = &other;
    }
    // A neighbour is offered only when the victor is one of the lords in the world and not in the
    // arena, and when the prey is someone else.
    if (isInArena || !isInWorld || !prey || prey->getNickName() == victor.name) return {};
    return {Remedy::Neighbour, text("FightView_Else_Lord", prey->getNickName(), prey->getVictories())};
}

// The order is that of importance, as only the first two are kept: with rewards and a levy both
// due, the duel isn't mentioned.
std::vector<Advice> findPastimes() {
    constexpr size_t kMost = 2;
    std::vector<Advice> pastimes;
    const auto add = [&](Remedy remedy, const std::string& words) { pastimes.push_back({remedy, words}); };
    if (gameWorld()->getModelMainTarget()->countRewards())
        add(Remedy::Targets, text("FightView_Tip_Targets"));
    if (const int levy = getLevyDue()) add(Remedy::Levy, text("FightView_Else_Levy", levy));
    if (canDuel()) add(Remedy::Duel, text("FightView_Else_Duel"));
    if (pastimes.size() > kMost) pastimes.resize(kMost);
    return pastimes;
}
