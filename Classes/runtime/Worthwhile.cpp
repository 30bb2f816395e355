#include "Classes/runtime/Worthwhile.h"

#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/OnlineRewardRawMgr.h"
#include "Classes/models/OwnOffice.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/OpeningRules.h"

#include <algorithm>

namespace {

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}

std::string silver(int64_t amount) {
    return Reward{Reward::Silver, toInt(double(amount))}.inWords();
}

// The cheapest of those that can be raised at once; -1 for none.
int findBuilding() {
    int best = -1, least = player()->getSilver();
    if (CDInfoUtil::isResting(ModelCD::Build)) return best;
    for (const ModelBuild& building : gameWorld()->getModelMainCastle()->getBuildingList()) {
        if (getLimit(building) != Limit::None || building.getCostSilver() > least) continue;
        least = building.getCostSilver();
        best = building.getRid();
    }
    return best;
}

} // namespace

Limit getLimit(const ModelBuild& building) {
    const int level = building.getLv();
    if (level >= building.getBuildRaw().getLevelMax()) return Limit::Highest;
    if (building.getRid() == ModelMainCastle::Hall)
        return player()->getGameStep() < opening::getStepAbove(level) ? Limit::Campaign : Limit::None;
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Hall).getLv();
    return level < hall ? Limit::None : Limit::Hall;
}

int getLevyDue() {
    const ModelTax* const taxes = gameWorld()->getModelTax();
    const bool isDue =
        !taxes->isNew() && taxes->getremainTimes() > 0 && !CDInfoUtil::isResting(ModelCD::Levy);
    return isDue ? taxes->getsilverNum() : 0;
}

bool canDuel() {
    const ModelArena* const arena = gameWorld()->getModelArena();
    return player()->getLevel() >= opening::kArena && !arena->isNew() && arena->getChallengeNumber() > 0 &&
           arena->getNextChallengeData() <= gameWorld()->getModelGameInfo()->getCurrentServerTime();
}

void askWhatIsWorthwhile() {
    gameWorld()->getModelTax(); // so that they hear the answers
    gameWorld()->getModelArena();
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.taxes);
    if (player()->getLevel() >= opening::kArena)
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.arena);
}

std::vector<Worthwhile> findWorthwhile() {
    std::vector<Worthwhile> all;
    const auto add = [&](const std::string& title, const std::string& gain, const auto& open) {
        all.push_back({title, gain, open});
    };
    const ModelOnlineRewardData* const chest = gameWorld()->getModelOnlineRewardData();
    if (chest->isThere() && chest->getSecondsLeft() == 0)
        add(text("Worthwhile_Chest"),
            "+" + OnlineRewardRawMgr::shared()->getReward(chest->getIndex()).inWords(),
            [] { hooks::OnlineRewardIcon::clickIconCallBack(); });
    if (const int levy = getLevyDue())
        add(text("Worthwhile_Levy"), "+" + silver(levy), ActiveOption::openTaxView);

    if (isSalaryDue())
        add(text("Worthwhile_Salary"),
            "+" + silver(
                      OfficialDataManager::shared()->getOfficialData(player()->getOfficeLevel()).getSalary()),
            ActiveOption::openOfficialView);
    if (const ModelOfficialRaw* const office = findPromotion())
        add(text("Worthwhile_Office"), office->getName(), ActiveOption::openOfficialView);
    if (canDuel()) add(text("Worthwhile_Duel"), text("Worthwhile_DuelGain"), ActiveOption::openArenaView);

    if (const int building = findBuilding(); building >= 0) {
        const ModelBuild& known = gameWorld()->getModelMainCastle()->getBuilding(building);
        add(text("Worthwhile_Build", known.getBuildRaw().getName(), known.getLv() + 1),
            "-" + silver(known.getCostSilver()),
            [=] { SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, building); });
    }
    if (player()->getGameStep() >= opening::kWorld)
        add(text("Worthwhile_World"), text("Worthwhile_WorldGain"), ActiveOption::openWorldView);
    return all;
}
