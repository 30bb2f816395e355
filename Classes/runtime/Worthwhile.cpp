#include "Classes/runtime/Worthwhile.h"

#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/OfficialDataManager.h"
#include "Classes/models/OnlineRewardRawMgr.h"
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

bool isResting(int cooldown) { // all of its kind
    const ModelCD::List all = gameWorld()->getModelCD()->getCdListByType(cooldown);
    return !all.empty() && std::ranges::all_of(all, [](const auto& one) {
        return CDInfoUtil::getCDStateByCDInfo(one.get()) == enCDState::Locked;
    });
}

std::string silver(int64_t amount) {
    return Reward{Reward::Silver, toInt(double(amount))}.inWords();
}

// The cheapest of those that can be raised at once; -1 for none.
int findBuilding() {
    const ModelMainCastle* const castle = gameWorld()->getModelMainCastle();
    const int hall = castle->getBuilding(ModelMainCastle::Hall).getLv();
    int best = -1, least = player()->getSilver();
    if (isResting(ModelCD::Build)) return best;
    for (const ModelBuild& building : castle->getBuildingList()) {
        const bool isHall = building.getRid() == ModelMainCastle::Hall;
        const bool hasRoom = isHall ? player()->getGameStep() >= opening::getStepAbove(hall)
                                    : building.getLv() < std::min(hall, building.getBuildRaw().getLevelMax());
        if (!hasRoom || building.getCostSilver() > least) continue;
        least = building.getCostSilver();
        best = building.getRid();
    }
    return best;
}

template <int Building>
void openBuilding() {
    SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, Building);
}

} // namespace

int getLevyDue() {
    const ModelTax* const taxes = gameWorld()->getModelTax();
    const bool isDue = !taxes->isNew() && taxes->getremainTimes() > 0 && !isResting(ModelCD::Levy);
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
    const auto add = [&](const char* title, const std::string& gain, void (*open)()) {
        all.push_back({text(title), gain, open});
    };
    const ModelOnlineRewardData* const chest = gameWorld()->getModelOnlineRewardData();
    if (chest->isThere() && chest->getSecondsLeft() == 0)
        add("Worthwhile_Chest", "+" + OnlineRewardRawMgr::shared()->getReward(chest->getIndex()).inWords(),
            [] { hooks::OnlineRewardIcon::clickIconCallBack(); });
    if (const int levy = getLevyDue()) add("Worthwhile_Levy", "+" + silver(levy), ActiveOption::openTaxView);

    const int office = player()->getOfficeLevel();
    const auto& offices = OfficialDataManager::shared()->getOfficialDataArray();
    if (player()->getLevel() >= opening::kOffices) {
        if (office > 0 && !player()->getIsDrawedSalary())
            add("Worthwhile_Salary",
                "+" + silver(OfficialDataManager::shared()->getOfficialData(office).getSalary()),
                ActiveOption::openOfficialView);
        if (size_t(office) + 1 < offices.size() &&
            offices[size_t(office) + 1].getRequireWeiWang() <= player()->getWieWang())
            add("Worthwhile_Office", offices[size_t(office) + 1].getName(), ActiveOption::openOfficialView);
    }
    if (canDuel()) add("Worthwhile_Duel", text("Worthwhile_DuelGain"), ActiveOption::openArenaView);

    using enum ModelMainCastle::Building;
    constexpr std::pair<int, void (*)()> kBuildings[] = {{Hall, openBuilding<Hall>},
                                                         {Barracks, openBuilding<Barracks>},
                                                         {Armoury, openBuilding<Armoury>},
                                                         {FolkHouses, openBuilding<FolkHouses>},
                                                         {Academy, openBuilding<Academy>},
                                                         {Granary, openBuilding<Granary>},
                                                         {CountingHouse, openBuilding<CountingHouse>},
                                                         {Treasury, openBuilding<Treasury>},
                                                         {Workshop, openBuilding<Workshop>}};
    const int building = findBuilding();
    const auto* const way =
        std::ranges::find(kBuildings, building, [](const auto& row) { return row.first; });
    if (way != std::end(kBuildings)) {
        const ModelBuild& known = gameWorld()->getModelMainCastle()->getBuilding(building);
        all.push_back({text("Worthwhile_Build", known.getBuildRaw().getName(), known.getLv() + 1),
                       "-" + silver(known.getCostSilver()), way->second});
    }
    if (player()->getGameStep() >= opening::kWorld)
        add("Worthwhile_World", text("Worthwhile_WorldGain"), ActiveOption::openWorldView);
    return all;
}
