/*
 * Keeps the player's campaign progress as the server reports it and finds the army that comes
 * next. Replies reach processActionEvent, which files whole maps, single victories and battle
 * records. The queries on a map compare its beaten armies with the map's table row, whose list
 * sets the order. A map is there only after its reply, so wantMap asks for one that is lacking and
 * notes it in missing_.
 */
#include "Classes/models/ModelWarpath.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

std::vector<ModelWarpathArmyRaw> ModelWarpathMapRaw::getArmyDatas2() const {
    std::vector<ModelWarpathArmyRaw> armies;
    std::copy_if(getArmyRawList().begin(), getArmyRawList().end(), std::back_inserter(armies),
                 [](const ModelWarpathArmyRaw& army) { return army.getType() != campaign::kLegion; });
    return armies;
}

const ModelWarpathMapRaw& ModelWarpathMap::getMapRaw() const {
    return gameWorld()->getModelWarpath()->getWarpathRaw(getMapId());
}

// Goes by the order of the table, not by how many are beaten: with the first and third army beaten
// and the second not, the answer is 1. With all of them beaten it equals the size of the list, so
// check it before using it as an index.
size_t ModelWarpathMap::getNextPlace() const {
    const ModelList<ModelWarpathArmyRaw>& armies = getMapRaw().getArmyRawList();
    return size_t(
        std::ranges::find_if(armies, [this](const auto& army) { return !isDefeated(army.getId()); }) -
        armies.begin());
}

// A legion isn't skipped: if it is the first unbeaten army, the answer is 0 even when ordinary
// ones follow it. The size is compared first, as the place may lie beyond the end.
int ModelWarpathMap::getNextFoe() const {
    const ModelList<ModelWarpathArmyRaw>& armies = getMapRaw().getArmyRawList();
    const size_t next = getNextPlace();
    return next < armies.size() && armies.at(next).getType() != campaign::kLegion ? armies.at(next).getId()
                                                                                  : 0;
}

ModelWarpath* SFGameWorld::getModelWarpath() {
    return getModel<ModelWarpath, "warpath">(&SFGameWorld::getModelFormation);
}

void ModelWarpath::init() {
    initWithFile("initWarpath.json");
}

// A player at game step 3005 gets maps 1 and 3, as 3005 / 1000 is 3. Those between aren't asked
// for here.
void ModelWarpath::fetch() {
    requestStoryMap(1);
    requestStoryMap(getFurthestMap());
}

int ModelWarpath::getFurthestMap() {
    return getMapByGameStep(player()->getGameStep());
}

// Each step other than opening::kWorld is answered with army 1009 of map 0; the world is opened by
// the army that completes map 1.
const std::string& ModelWarpath::getKeeperOf(int step) {
    constexpr int kOpensTavern = 1009;
    const bool isWorld = step == opening::kWorld;
    const ModelWarpathMapRaw& map = getWarpathRaw(isWorld ? 1 : 0);
    return map.getArmyRawList().get(isWorld ? map.getCompleteKeyArmyId() : kOpensTavern).getName();
}

void ModelWarpath::processActionEvent(SFActionEvent* event) {
    const Json::Value& first = event->getArgument(0);
    switch (event->getSourceMsgId()) {
    case messages.campaignMap:
        // The reply ends the wait. Were the id to stay, wantMap would not ask again for this map
        // if it left the list, until forgetMaps.
        missing_.erase(json::as<Id>(first));
        getWarpathMapList().upsert(*this, event->getArgument(1), json::as<Id>(first));
        setModifty();
        break;
    case messages.armyBeaten:
        addDefeatedArmy(json::as<Id>(first), json::as<Id>(event->getArgument(1)), event->getArgument(2));
        break;
    case messages.armyRecords: raiders_.load(first); break;
    }
}

void ModelWarpath::wantMap(int mapId) {
    // insert reports true just for a new id, so several calls before the reply send one request.
    if (!isMapExist(mapId) && missing_.insert(mapId).second)
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.campaignMap, mapId);
}

void ModelWarpath::forgetMaps() {
    getWarpathMapList().clear();
    // Has to go with the list: an id left here would keep wantMap from asking for a map that was
    // just dropped.
    missing_.clear();
}

void ModelWarpath::askAbout(int army) {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.campaignMap, campaign::getMapOf(army),
                                                               army);
}

void ModelWarpath::addDefeatedArmy(int mapId, int armyId, const Json::Value& army) {
    wantMap(mapId); // of its other armies only the server knows
    ModelWarpathMap* const map = getWarpathMapList().find(mapId);
    // Without the map there is nothing to file the victory in, and the army is noted as the latest
    // one beaten. With it, the result of upsert decides, so a repeated victory needn't count as
    // news.
    if (!map || map->getDefeatedArmy().upsert(*map, army, armyId)) lastestDefeatedArmyId_ = armyId;
}
