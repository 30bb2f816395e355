/*
 * Works out whether the player lacks food to fill his army's ranks, and which source would bring
 * him some. findFoodSource() compares the men missing with the food in store, then tries the
 * sources one by one; a helper that returns 0 passes the turn to the next. The amounts come from
 * models that the server fills, so 0 also stands for data that hasn't arrived.
 */
#include "Classes/runtime/FoodSource.h"

#include "Classes/models/BaseValue.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelResource.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/OfficialDataManager.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CityRules.h"
#include "rules/OpeningRules.h"
#include "rules/ResourceUtil.h"
#include "rules/ScienceRules.h"
#include "rules/TradeRules.h"

#include <algorithm>

namespace {

int scienceLevel(size_t id) {
    return gameWorld()->getModelScience()->getScienceLevelListItem(id);
}

int64_t countMenOfArmy() { // when its ranks are full
    int64_t men = 0;
    for (const int id : gameWorld()->getModelFormation()->getDefaultFormation()) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(id);
        // An id in the formation without an active hero adds no men.
        if (hero) men += hero->getSoldierNumMaxByCaclulateAtts();
    }
    return men;
}

// Of the best farm that nobody holds; 0 when he may have no other one, or nobody has told yet.
int getFreeHarvest() {
    constexpr int kHours = 24;
    ModelResource* const land = gameWorld()->getModelResource();
    if (land->isNew() || player()->getJunLing() < 1) return 0;
    int held = 0, best = -1;
    // Runs downwards so that the free grid with the lowest number is the one left in best, while
    // his own farms are counted on the way.
    for (int grid = ResourceUtil::GRIDS - 1; grid >= 0; --grid) {
        const ResGridInfo* const holding = land->farmGridInfoById(grid);
        if (!holding) best = grid;
        held += holding && holding->getHolder().getPlayerId() == player()->getPlayerId();
    }
    const auto& office = OfficialDataManager::shared()->getOfficialData(player()->getOfficeLevel());
    if (best < 0 || held >= office.getCanOccupyFarmlandNum()) return 0;
    return kHours * ResourceUtil::getFarmlandGridOutPut(BaseValue::shared()->getfarmlandOutputBase(),
                                                        player()->getCityId(), best);
}

int getFoodForSale(bool isBlackMarket) { // that he can pay and store, in the market's measure
    const ModelFoodMarket* const market = gameWorld()->getModelFoodMarket();
    // The black market's double price halves what the same silver buys: 1000 silver at 0.5 pay for
    // 2000 food, there for 1000.
    const double price = market->getcurrentPrice() * (isBlackMarket ? 2 : 1);
    if (price <= 0) return 0; // nobody has told yet
    // Capped while still a double, because much silver at a tiny price could exceed what an int
    // holds.
    const double paid = std::min(player()->getSilver() / price, double(player()->getFoodMax()));
    int food = std::min(int(paid), player()->getFoodMax() - player()->getFood());
    // Only the ordinary market has a volume that limits the purchase.
    if (!isBlackMarket) food = std::min(food, market->gettradingVolume());
    // Rounded down to whole trading units; if the unit were 100, 1250 would become 1200. A store
    // that is already over its limit makes the room negative, which ends as 0.
    return std::max(0, food - food % trade::kFoodUnit);
}

} // namespace

int64_t getFoodForRecruits(int64_t soldiers) {
    // A level below 1 counts as 1, here and in getRecruitsFor(), so that both reckon alike.
    return city::getFoodFor(int(soldiers), std::max(1, player()->getLevel()),
                            scienceLevel(sciences::kDryRations));
}

int64_t getRecruitsFor(int food) {
    return city::getSoldiersFor(food, std::max(1, player()->getLevel()), scienceLevel(sciences::kDryRations));
}

FoodSource findFoodSource() {
    // With room for 5000 men and 3200 soldiers at hand 1800 are missing, and food for those is
    // enough to need no source.
    const int64_t missing = countMenOfArmy() - player()->getSoldier();
    if (player()->getLevel() < opening::kFoodMarket || missing <= 0 ||
        player()->getFood() >= getFoodForRecruits(missing))
        return {};
    if (const int food = getFoodForSale(false)) return {FoodSource::Market, food};
    if (const int food = getFreeHarvest()) return {FoodSource::Farm, food};
    if (const int food = getFoodForSale(true)) return {FoodSource::BlackMarket, food};
    return {};
}
