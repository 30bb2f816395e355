#include "Classes/battle/NextBattle.h"

#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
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

bool canBuyFood(int64_t food) { // the black market always has some
    const double price = gameWorld()->getModelFoodMarket()->getcurrentPrice();
    return player()->getLevel() >= opening::kFoodMarket &&
           trade::getFoodCost(int(food), price, true) <= player()->getSilver();
}

} // namespace

Obstacle findObstacle(const FightArmy& army, bool needsOrder) {
    if (needsOrder && player()->getJunLing() < 1) {
        const bool canBuy =
            player()->getGold() >= city::kOrderPrice && player()->getTodayBuyJunling() < city::kOrdersADay;
        if (canBuy) return {"FightView_Lack_Order", text("FightView_Lack_Order", city::kOrderPrice)};
        return {"FightView_Lack_Orders", text("FightView_Lack_Orders")};
    }
    const int64_t wanted = army.getAliveSoilderNum();
    const int missing = int(wanted - countSoldiers(army));
    if (missing <= int(kGaps * double(wanted))) return {};
    const int64_t food =
        city::getFoodFor(missing, std::max(1, player()->getLevel()), getRations()) - player()->getFood();
    const char* const key = food <= 0          ? "FightView_Lack_Soldiers"
                            : canCallFreely()  ? "FightView_Lack_Call"
                            : canBuyFood(food) ? "FightView_Lack_Market"
                                               : "FightView_Lack_Food";
    return {key, text(key, missing)};
}
