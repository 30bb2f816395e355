#include "Classes/runtime/Worthwhile.h"

#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/models/OnlineRewardRawMgr.h"
#include "Classes/models/OwnOffice.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/HeroColumn.h"
#include "engine/system/settings.h"
#include "rules/CampaignRules.h"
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

int lastMapWon() { // -1: none
    return ModelWarpath::getMapByGameStep(player()->getGameStep()) - 1;
}

// The one that waits at the end of it for a team, as long as he has never beaten it.
std::pair<int, const ModelWarpathArmyRaw*> findHost() {
    ModelWarpath* const roads = gameWorld()->getModelWarpath();
    const int map = lastMapWon();
    if (map < 0 || !roads->isMapExist(map)) return {};
    for (const ModelWarpathArmyRaw& army : roads->getWarpathRaw(map).getArmyRawList()) {
        if (army.getType() == campaign::kLegion && !roads->getMapById(map).isDefeated(army.getId()))
            return {map, &army};
    }
    return {};
}

const ModelHero* findPupil() {
    const ModelTrain* const school = gameWorld()->getModelTrain();
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (!school->isNew() && school->isWaitingFor(hero)) return &hero;
    }
    return nullptr;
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

bool canCallFreely() {
    const ModelConscription* const calls = gameWorld()->getModelConscription();
    return !calls->isNew() && calls->getfreeConscriptionTimes() > 0 &&
           player()->getSoldier() < player()->getSoldierMax() &&
           calls->getfreeConscriptionCdFinishTime() <=
               gameWorld()->getModelGameInfo()->getCurrentServerTime();
}

void askWhatIsWorthwhile() {
    gameWorld()->getModelTrain();
    gameWorld()->getModelTax(); // so that they hear the answers
    gameWorld()->getModelArena();
    gameWorld()->getModelConscription();
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.taxes);
    if (const int map = lastMapWon(); map >= 0 && !gameWorld()->getModelWarpath()->isMapExist(map))
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.campaignMap, map);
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
    if (canCallFreely())
        add(text("Worthwhile_Call"), text("Worthwhile_CallGain"), ActiveOption::openBrrackView);
    if (const auto [map, host] = findHost(); host && player()->getJunLing() > 0)
        add(host->getName(), text("Worthwhile_HostGain"), [map] {
            engine::settings().setInt(player()->settingKey("WARPATH_MAP_ID"), map);
            ActiveOption::openBattleView();
        });

    if (const ModelHero* const pupil = findPupil())
        add(text("Worthwhile_Train", pupil->getHeroRaw().getName()), text("Worthwhile_TrainGain"),
            [id = pupil->getRid()] {
                const HeroColumn::BeginWith chosen(id);
                ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training");
            });
    if (const int building = findBuilding(); building >= 0) {
        const ModelBuild& known = gameWorld()->getModelMainCastle()->getBuilding(building);
        add(text("Worthwhile_Build", known.getBuildRaw().getName(), known.getLv() + 1),
            "-" + silver(known.getCostSilver()),
            [=] { SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, building); });
    }
    if (player()->getGameStep() >= opening::kWorld)
        add(text("Worthwhile_World"), text("Worthwhile_WorldGain"), [] {
            constexpr int kInvest = 108;
            hooks::GuideMgr::doEventById(kInvest);
        });
    if (const int orders = player()->getJunLing())
        add(text("Worthwhile_Battle"), text("Worthwhile_BattleGain", orders), ActiveOption::openBattleView);
    return all;
}
