#include "Classes/models/OwnOffice.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/OpeningRules.h"

const ModelOfficialRaw* findPromotion() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const auto& offices = OfficialDataManager::shared()->getOfficialDataArray();
    const size_t next = size_t(player->getOfficeLevel()) + 1;
    const bool isHis = player->getLevel() >= opening::kOffices && next < offices.size() &&
                       player->getWieWang() >= offices[next].getRequireWeiWang();
    return isHis ? &offices[next] : nullptr;
}

bool isSalaryDue() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    return player->getLevel() >= opening::kOffices && player->getOfficeLevel() > 0 &&
           !player->getIsDrawedSalary();
}
