/*
 * Keeps the castle's buildings as the server reports them and reckons costs, effects and treasury
 * room from them. The levels come with events, the base values from each building's row, and the
 * factors from a table that is loaded when first needed. A cost or a hall level is always reckoned
 * from these anew, so nothing has to be refreshed after a building changes.
 */
#include "Classes/models/ModelMainCastle.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/ScienceRules.h"

using engine::Point;

Point ModelBuildRaw::getPosition(int kingdom) const {
    switch (kingdom) {
    case 0: return {float(getPosX0()), float(getPosY0())};
    case 1: return {float(getPosX1()), float(getPosY1())};
    // Takes every other number too, not just 2.
    default: return {float(getPosX2()), float(getPosY2())};
    }
}

// --- one building

const ModelBuildRaw& ModelBuild::getBuildRaw() const {
    return gameWorld()->getModelMainCastle()->getBuildingRaw(getRid());
}

namespace {

// The factors stand in a list that begins with level 1 at index 0. With a base of 100 and a third
// factor of 1.5, level 3 costs 100 * 1.5 = 150.
int cost(int base, const char* factors, int level) {
    const Json::Value& parameters = gameWorld()->getModelMainCastle()->getBuildPar();
    return toInt(base * json::real(json::member(parameters, factors), size_t(level) - 1));
}

} // namespace

int ModelBuild::getCostSilver(int level) const {
    return cost(getBuildRaw().getUpgradeCostSilverBase(), "upgrade_silver_par", level);
}

int ModelBuild::getCostTime(int level) const {
    return cost(getBuildRaw().getUpgradeCostTimeBase(), "upgrade_time_par", level);
}

// --- the castle

ModelMainCastle* SFGameWorld::getModelMainCastle() {
    return getModel<ModelMainCastle, "castle">(&SFGameWorld::getModelGameInfo);
}

void ModelMainCastle::init() {
    initWithFile("initMainCastle.json");
}

void ModelMainCastle::fetch() {
    hooks::SFGameWorld::getNoticeReceive(); // from now on the server sends notices
    request(messages.castle);
}

void ModelMainCastle::processActionEvent(SFActionEvent* event) {
    const Json::Value& first = event->getArgument(0);
    switch (event->getSourceMsgId()) {
    case messages.castle: learn(first); break;
    case messages.buildingChanged:
        // Here the first argument is the building's id and the second its data. An unknown
        // building is added at the end of the list.
        getBuildingList().upsert(*this, event->getArgument(1), json::as<Id>(first));
        break;
    }
}

const Json::Value& ModelMainCastle::getBuildPar() {
    if (parameters_.isNull()) parameters_ = FileHelper::loadJson("buildPar.json");
    return parameters_;
}

int ModelMainCastle::onLine(const char* line, buildings::Building building, buildings::Building from) {
    return city::onLine(json::member(getBuildPar(), line), getBuilding(building).getLv(),
                        getBuilding(from).getLv());
}

bool ModelMainCastle::canHold(int64_t silver) {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    // A treasury filled beyond its maximum still counts with what it holds: with a maximum of 1000
    // and 1500 in it, 1400 fits and 1600 doesn't.
    return silver <= std::max(player->getSilverMax(), player->getSilver());
}

// Callers that get 0 need canHold() to tell "fits already" from "no level is enough".
int ModelMainCastle::findHallFor(int64_t silver) {
    if (canHold(silver)) return 0;
    const int strongrooms = gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kStrongrooms);
    const ModelBuildRaw& hall = getBuildingRaw(buildings::Hall);
    // Goes upwards from the next level, so the first hit is the lowest: a hall of level 4 with a
    // maximum of 10 tries 5 to 10. The science counts with its present level throughout.
    for (int level = getBuilding(buildings::Hall).getLv() + 1; level <= hall.getLevelMax(); ++level) {
        const int64_t room = city::getRoomForSilver(getBuildPar(), level, hall.getUpgradeCostSilverBase());
        if (city::getRoomWithScience(room, strongrooms) >= silver) return level;
    }
    return 0;
}

Point ModelMainCastle::getPosition(int building) {
    return getBuildingRaw(building).getPosition(gameWorld()->getModelPlayerInfo()->getKindomId());
}
