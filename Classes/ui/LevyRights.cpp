#include "Classes/ui/LevyRights.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"

// What lasts longest comes first: nobody waits for the end of a siege that changes nothing for him.
std::string findLackOfLevy() {
    using calendar::siege::kNoLevy;
    const ModelSeigeCity* const city = gameWorld()->getModelSeigeCity();
    if (!city->isHeldBy(gameWorld()->getModelPlayerInfo()->getLegionName()))
        return text("SeigeCityForm_CityCapturedCanntTaxed");
    if (city->getTaxMaxNum() < 0) return text("SeigeCityForm_YouJoinArmyNotYet6");
    if (city->getTaxNum() == 0) return text("SeigeCityForm_TodayTaxedRunOut");
    return kNoLevy.hold(getGameHour()) ? text("SeigeCityForm_CorpsCannotTaxed", clockAt(kNoLevy.end)) : "";
}
