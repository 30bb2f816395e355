/*
 * Runs its checks in a fixed order and returns the words of the first that fails, so the order
 * decides which reason is given when several apply.
 */
#include "Classes/ui/LevyRights.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"

std::string findLackOfLevy(const ModelSeigeCity& city) {
    using calendar::siege::kNoLevy;
    if (!city.isHeldBy(gameWorld()->getModelPlayerInfo()->getLegionName()))
        return text("SeigeCityForm_CityCapturedCanntTaxed");
    if (city.getTaxNum() == 0) return text("SeigeCityForm_TodayTaxedRunOut");
    if (kNoLevy.hold(getGameHour())) return text("SeigeCityForm_CorpsCannotTaxed", clockAt(kNoLevy.end));
    // Zero passes here: only a negative maximum refuses.
    return city.getTaxMaxNum() < 0 ? text("SeigeCityForm_YouJoinArmyNotYet6") : "";
}
