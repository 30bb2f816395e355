/*
 * Turns a cooldown into what the player sees of it: picture, name, tip, time left, state, colour
 * and price in gold. Most kinds are judged by their finish time and lock flag, but training by how
 * many of its places are taken. isResting, getRest and countUntilRest build on these states for a
 * whole kind. Nothing is stored here; the answers come from gameWorld() and the rows of CDConfigs
 * at the moment of asking.
 */
#include "Classes/models/CDInfoUtil.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/SFFontManager.h"
#include "rules/CityRules.h"
#include "rules/EquipmentRules.h"

#include <climits>

namespace {

struct Look {
    const char *picture = "", *name = "", *tip = "";
};
// The position is the type, so a new kind has to go where its number falls. Two kinds may share a
// picture, and an empty name or tip means there is none to show.
constexpr Look kLooks[] = {
    // by type
    {"warn_levy.png", "CDInfoUtil_Levy", "CDInfoUtil_MayLevy"},
    {"warn_upgrade.png", "CDInfoUtil_HardTrain", "CDInfoUtil_MayHardTrain"},
    {"warn_build.png", "CDInfoUtil_Build", "CDInfoUtil_MayWaitingBuild"},
    {"warn_better.png", "CDInfoUtil_Enhance", "CDInfoUtil_MayEnhanced"},
    {"warn_appoint.png", "CDInfoUtil_Appoint", "CDInfoUtil_MayAppoint"},
    {"warn_war.png", "CDInfoUtil_Campaign", "CDInfoUtil_MayCampaign"},
    {"warn_war.png", "CDInfoUtil_Conscription", "CDInfoUtil_MayConscription"},
    {"warn_war.png", "CDInfoUtil_Shop", "CDInfoUtil_MayPurchased"},
    {"warn_train.png", "CDInfoUtil_Train", "CDInfoUtil_MayTrained"},
    {"warn_build.png", "", "CDInfoUtil_IncreaseBuilding"},
};

// A type outside the table gets a Look of empty strings, not a null pointer, so callers can use
// its members unchecked.
Look lookOf(const CDinfo* cooldown) {
    const int type = cooldown->getType();
    return type >= 0 && type < int(std::size(kLooks)) ? kLooks[type] : Look();
}

std::string textOrNothing(const char* key) {
    return *key ? text(key) : "";
}

// Heroes in training, and the places for them.
std::pair<int, int> trainingPlaces() {
    const ModelTrain* training = gameWorld()->getModelTrain();
    return {int(training->getTaskList().size()), training->getPositonNum()};
}

} // namespace

const CDConfigData* CDConfigs::getCDConfigData(int type) {
    for (const CDConfigData& row : rows_.getRows()) {
        if (row.getType() == type) return &row;
    }
    return nullptr;
}

std::string CDInfoUtil::getIcoImageName(const CDinfo* cooldown) {
    return lookOf(cooldown).picture;
}

std::string CDInfoUtil::getCDNameText(const CDinfo* cooldown) {
    return textOrNothing(lookOf(cooldown).name);
}

// Two kinds depend on more than the table: hard training has another tip until the academy stands,
// and training shows how many heroes are at it and how many places there are.
std::string CDInfoUtil::getCDTipText(const CDinfo* cooldown) {
    const bool hasAcademy = gameWorld()->getModelMainCastle()->isBuildingExist(buildings::Academy);
    if (cooldown->getType() == ModelCD::HardTrain && !hasAcademy) return text("CDInfoUtil_MayDrillHeroes");
    if (cooldown->getType() != ModelCD::Train) return textOrNothing(lookOf(cooldown).tip);
    const auto [heroes, places] = trainingPlaces();
    return text(hasAcademy ? "CDInfoUtil_TrainState" : "CDInfoUtil_TrainHeroes", heroes, places);
}

int CDInfoUtil::getCDTimeInSecond(const CDinfo* cooldown) {
    return getSecondsUntil(cooldown->getFinishTime());
}

int CDInfoUtil::getCDTimeInSecondById(int id) {
    return getCDTimeInSecond(gameWorld()->getModelCD()->getCDInfoById(id));
}

enCDState CDInfoUtil::getCDStateByCDInfo(const CDinfo* cooldown) {
    // Training has no time of its own here: 3 heroes in 3 places is Locked, 1 in 3 Running, 0 in 3
    // Free. Equality is tested first, so 0 in 0 is Locked as well.
    if (cooldown->getType() == ModelCD::Train) {
        const auto [heroes, places] = trainingPlaces();
        if (heroes == places) return enCDState::Locked;
        return heroes > 0 && heroes < places ? enCDState::Running : enCDState::Free;
    }
    // Time goes before the flag: a cooldown that has run out is Free even if it is still marked as
    // locked.
    if (getCDTimeInSecond(cooldown) == 0) return enCDState::Free;
    return cooldown->getIsCDLocked() ? enCDState::Locked : enCDState::Running;
}

bool CDInfoUtil::isResting(int type) {
    const ModelCD::List all = gameWorld()->getModelCD()->getCdListByType(type);
    // all_of is true for an empty list, so without the first test a kind that has no cooldowns
    // would count as resting.
    return !all.empty() && std::ranges::all_of(all, [](const auto& one) {
        return getCDStateByCDInfo(one.get()) == enCDState::Locked;
    });
}

int CDInfoUtil::getRest(int type) {
    // Besides giving 0 while one can be used, this makes sure that the list below isn't empty;
    // otherwise INT_MAX would be returned.
    if (!isResting(type)) return 0;
    int seconds = INT_MAX;
    for (const auto& one : gameWorld()->getModelCD()->getCdListByType(type))
        seconds = std::min(seconds, getCDTimeInSecond(one.get()));
    return seconds;
}

int CDInfoUtil::countUntilRest(int type) {
    const CDConfigData* const row = CDConfigs::shared()->getCDConfigData(type);
    if (!row || isResting(type)) return 0;
    // The seconds already on the first cooldown. With a lock at 3600, 1000 on it and 600 for each
    // action, 2600 / 600 gives 4, and one more makes 5: after four it stands at 3400, still open,
    // and the fifth takes it over the limit.
    const int tired = getCDTimeInSecondById(CDConfigs::getCdId(type, 0));
    // Enhancing takes a time that depends on the armoury's level; other kinds use the row's as it
    // stands. Below, a time of 0 is raised to 1 to avoid dividing by zero, and the result is at
    // least 1 because the kind isn't resting.
    const int armoury = gameWorld()->getModelMainCastle()->getBuilding(buildings::Armoury).getLv(),
              once = type == ModelCD::Enhance ? equipment::getSmithsTime(row->getBaseCostTime(), armoury)
                                              : row->getBaseCostTime();
    // Nobody is so fast that none of it has passed before the last one.
    return std::max(1, (row->getLockTime() - tired) / std::max(1, once) + 1);
}

engine::Colour CDInfoUtil::getColorByState(enCDState state) {
    switch (state) {
    case enCDState::Running: return SFFontManager::shared()->getFontColor("color4");
    case enCDState::Locked: return {253, 34, 34};
    default: return {119, 210, 83};
    }
}

int CDInfoUtil::getClearCDPrice(int type, int seconds) {
    // Without a row for the type, 1 stands in for its time per gold, so a price still comes out.
    const CDConfigData* row = CDConfigs::shared()->getCDConfigData(type);
    return city::getClearCDPrice(seconds, row ? row->getClearCdTimePerGold() : 1);
}

int CDInfoUtil::getCreateBuildPrice(int count) {
    return city::getCreateBuildPrice(count);
}
