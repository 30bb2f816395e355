/*
 * Keeps the player's record in step with the server and derives values from it, such as the VIP
 * level. Messages enter through processActionEvent, which hands records to load. settingKey names
 * settings by player and server, and isFirst uses such a name to remember what has already been
 * asked.
 */
#include "Classes/models/ModelPlayerInfo.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"

ModelPlayerInfo* SFGameWorld::getModelPlayerInfo() {
    return getModel<ModelPlayerInfo, "playerInfo">(&SFGameWorld::getModelGameInfo);
}

void ModelPlayerInfo::init() {
    initWithFile("initPlayerInfo.json");
}

void ModelPlayerInfo::load(const Json::Value& source) {
    loadFields(source);
    // Only the player's own record says how far he has come in the tutorial.
    const Json::Value& progress = json::member(source, "guide_data");
    // An object without a key, such as another player's record, must not overwrite the progress in
    // the shared manager.
    if (!progress.isNull() && !keyAll().empty()) GuideProgressMgr::shared()->loadData(progress);
}

void ModelPlayerInfo::processActionEvent(SFActionEvent* event) {
    switch (event->getSourceMsgId()) {
    case messages.player:
        // Loading comes first, so that progress sent with the record is in place before setKnown
        // is called.
        load(event->getArgument(0));
        if (!json::member(event->getArgument(0), "nn").isNull()) // the whole record, not what has changed
            GuideProgressMgr::shared()->setKnown();
        break;
    case messages.vipBagWaits: sethasGift(true); break;
    }
}

std::string ModelPlayerInfo::settingKey(std::string_view name) const {
    return settingKey(name,
                      formatString("%s%d%d", name, ServerConfigInfo::serverData.get_id(), getPlayerId()));
}

std::string ModelPlayerInfo::settingKey(std::string_view name, const std::string& former) const {
    // The underscore keeps the numbers apart: without it, server 1 with player 23 and server 12
    // with player 3 both give 123.
    const std::string key =
        formatString("%s%d_%d", name, getPlayerId(), ServerConfigInfo::serverData.get_id());
    if (const std::string kept = engine::settings().getString(former); !kept.empty()) {
        engine::settings().setString(key, kept);
        engine::settings().remove(former);
    }
    return key;
}

bool ModelPlayerInfo::isFirst(std::string_view event) const {
    const std::string key = settingKey(event);
    if (engine::settings().getBool(key)) return false;
    engine::settings().setBool(key, true);
    return true;
}

int ModelPlayerInfo::getVipLevel() {
    return store::getVipLevel(getVIPGoldListData(), getRechargeGold());
}

int ModelPlayerInfo::getNextVipGold() {
    // The current level is the index of the next level's row, so level 0 reads the first.
    return vipGold_.at(size_t(getVipLevel()));
}

void ModelPlayerInfo::setShareFlag(int flag) {
    // Stored before posting, so a listener that calls getShareFlag gets the new value.
    shareFlag_ = flag;
    post("sf", flag);
}
