/*
 * Works out what keeps the player from fighting again at once, and what he could do in the
 * meantime. findObstacle checks orders first, then soldiers, and names the cheapest remedy that is
 * open to him. findPastimes gathers suggestions in order of worth and cuts the list to two; it
 * asks findObstacle itself before it sends him against another foe. Everything is read afresh from
 * the game's models, and nothing is stored or changed here, so an answer holds only for the moment
 * in which it was asked.
 */
#include "Classes/battle/NextBattle.h"

#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CampaignRules.h"
#include "rules/CityRules.h"
#include "rules/OpeningRules.h"
#include "rules/ScienceRules.h"
#include "rules/TradeRules.h"

namespace {

constexpr double kGaps = 0.1; // of an army: fewer don't matter

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}

int getRations() {
    return gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kDryRations);
}

// Those who stand with their heroes already, and those who wait in the barracks.
int64_t countSoldiers(const FightArmy& army) {
    // The barracks count in full, but a hero's own men count only up to what his troop needs: with
    // 900 men for a troop of 600 he adds 600, as his surplus can't fill another's gap.
    int64_t soldiers = player()->getSoldier();
    for (const FightTroop& troop : army.troops) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(troop.gid);
        if (troop.fid >= 0 && hero) soldiers += std::min(hero->getSoldierNum(), troop.soldiers);
    }
    return soldiers;
}

bool canCallFreely() {
    const ModelConscription* const calls = gameWorld()->getModelConscription();
    return !calls->isNew() && calls->getfreeConscriptionTimes() > 0 &&
           gameWorld()->getModelGameInfo()->getCurrentServerTime() >=
               calls->getfreeConscriptionCdFinishTime();
}

// Asked only once his own stores have proved too small, so food is above 0 here: it is what he
// still lacks, not the whole cost of the call.
bool canBuyFood(int64_t food) { // the black market always has some
    const double price = gameWorld()->getModelFoodMarket()->getcurrentPrice();
    return player()->getLevel() >= opening::kFoodMarket &&
           trade::getFoodCost(int(food), price, true) <= player()->getSilver();
}

// Somebody on the way whom he has beaten with ease, and who is worth it again.
Advice findEasyFoe() {
    constexpr int kWithEase = 3; // stars
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const ModelWarpathMap& map =
        campaign->getMapById(ModelWarpath::getMapByGameStep(player()->getGameStep()));
    const int chronicle = gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kChronicle);
    Advice best;
    // Starting from 0 also rules out a foe who brings no merit. Among equals the first one stays,
    // because a later one must bring more.
    int most = 0;
    for (const ModelWarpathDefeated& beaten : map.getDefeatedArmy()) {
        const ModelWarpathArmyRaw& army = map.getMapRaw().getArmyRawList().get(beaten.getArmyId());
        const int merit =
            campaign::getMerit(army.getRewardJunGong(), player()->getLevel() - army.getLevel(), chronicle);
        if (army.getType() == campaign::kLegion || beaten.getStar() < kWithEase || merit <= most) continue;
        most = merit;
        best = {"FightView_Else_Army", text("FightView_Else_Army", army.getName(), merit), army.getId()};
    }
    return best;
}

int getMinutesOfRest(int cooldown) { // 0 when it is over
    constexpr int kMinute = 60;
    const CDinfo* const rest = gameWorld()->getModelCD()->getCDInfo(cooldown, 0);
    const bool isLocked = CDInfoUtil::getCDStateByCDInfo(rest) == enCDState::Locked;
    // Rounded so that a rest which still runs never reads as 0, which callers take for its end: 59
    // seconds give 1 minute, 60 give 2.
    return isLocked ? CDInfoUtil::getCDTimeInSecond(rest) / kMinute + 1 : 0;
}

} // namespace

Advice findObstacle(const FightArmy& army, bool needsOrder) {
    // Orders come before soldiers: without one a full army couldn't march either. The advice to
    // buy needs both the gold and a purchase left for today.
    if (needsOrder && player()->getJunLing() < 1) {
        const bool canBuy =
            player()->getGold() >= city::kOrderPrice && player()->getTodayBuyJunling() < city::kOrdersADay;
        if (canBuy) return {"FightView_Lack_Order", text("FightView_Lack_Order", city::kOrderPrice)};
        return {"FightView_Lack_Orders", text("FightView_Lack_Orders")};
    }
    const int64_t wanted = army.getAliveSoilderNum();
    const int missing = int(wanted - countSoldiers(army));
    // Of 5000 wanted, a gap of 500 is still let pass and 501 is not. A surplus makes the number
    // negative and ends here too, so below this line somebody is really missing.
    if (missing <= int(kGaps * double(wanted))) return {};
    // What the missing men cost less what he has; 0 or below means that his stores suffice. A
    // level below 1 is reckoned as 1.
    const int64_t food =
        city::getFoodFor(missing, std::max(1, player()->getLevel()), getRations()) - player()->getFood();
    // The order is the ranking: his own food, then a free call, then the market, and only then the
    // plain word that food is lacking. Each test relies on those before it having failed.
    const char* const key = food <= 0          ? "FightView_Lack_Soldiers"
                            : canCallFreely()  ? "FightView_Lack_Call"
                            : canBuyFood(food) ? "FightView_Lack_Market"
                                               : "FightView_Lack_Food";
    return {key, text(key, missing)};
}

// The order of the blocks is the order of worth, since only the first two finds survive. Whatever
// is added here pushes out something below it.
std::vector<Advice> findPastimes(const std::vector<Advice>& steps, const FightArmy& army, bool isOnTheWay) {
    constexpr size_t kMost = 2;
    std::vector<Advice> pastimes;
    const auto add = [&](const char* key, const std::string& words) { pastimes.push_back({key, words}); };
    const ModelTax* const taxes = gameWorld()->getModelTax();
    const bool hasLevies = !taxes->isNew() && taxes->getremainTimes() > 0;
    const int levyRest = getMinutesOfRest(ModelCD::Levy), drillRest = getMinutesOfRest(ModelCD::HardTrain);

    if (gameWorld()->getModelMainTarget()->countRewards())
        add("FightView_Tip_Targets", text("FightView_Tip_Targets"));
    if (hasLevies && !levyRest)
        add("FightView_Else_Levy", text("FightView_Else_Levy", taxes->getsilverNum()));
    // Ranks are thinned and places changed with each battle; all else stays with him.
    const auto lasts = [](const Advice& step) {
        return step.key != "FightView_Tip_Places" && step.key != "FightView_Tip_Soldiers";
    };
    // Only the first lasting step is taken. Its words are set into a new sentence, while its key
    // and subject stay, so that it still leads to the same place.
    if (const auto step = std::ranges::find_if(steps, lasts); step != steps.end())
        pastimes.push_back({step->key, text("FightView_Else_Grow", step->words), step->about});
    const bool hasAcademy =
        gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Academy).getLv() > 0;
    // No foe is named while he lacks an order or too many men, even if the fight that he comes
    // from needed no order.
    if (isOnTheWay && hasAcademy && findObstacle(army, true).key.empty()) {
        if (const Advice foe = findEasyFoe(); !foe.key.empty()) pastimes.push_back(foe);
    }
    // Never together with the levy above: that one needs the rest to be 0, this one needs it to be
    // running.
    if (hasLevies && levyRest) add("FightView_Else_Levy", text("FightView_Else_LevySoon", levyRest));
    if (hasAcademy && drillRest && player()->getJunGond() >= ModelTrain::getCost())
        add("FightView_Tip_Levels", text("FightView_Else_DrillSoon", drillRest));
    if (pastimes.size() > kMost) pastimes.resize(kMost);
    return pastimes;
}
