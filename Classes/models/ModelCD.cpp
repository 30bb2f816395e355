/*
 * Keeps the player's cooldowns in step with the server and picks out those that screens ask for.
 * Messages reach processActionEvent, which hands each entry to updateSingleCDInfo; that reads it
 * into a scratch CDinfo, then either adds this to the list or copies its time and lock into the
 * entry of the same id. The getters read that list, and some make up an entry that isn't in it.
 */
#include "Classes/models/ModelCD.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"

using engine::Ref;

namespace {

Ref<CDinfo> newEntry(int id) {
    CDinfo* entry = new CDinfo(id);
    // The pool's reference keeps the entry alive after the last Ref is gone, which getCDInfoById
    // needs, as it returns a bare pointer.
    entry->autorelease();
    return entry;
}

} // namespace

void CDinfo::loadData(const Json::Value& source) {
    if (const Json::Value& id = json::member(source, "id"); !id.isNull()) id_ = json::as<ModelCD::Id>(id);
    if (const Json::Value& time = json::member(source, "ft"); !time.isNull())
        finishTime_ = json::as<ModelCD::Time>(time);
    if (const Json::Value& lock = json::member(source, "lc"); !lock.isNull()) isLocked_ = json::boolean(lock);
}

bool CDinfo::getRealLockedFlag() const {
    // A made-up entry has its lock set, yet its finish time of 0 makes it count as over.
    return isLocked_ && finishTime_ >= gameWorld()->getModelGameInfo()->getCurrentServerTime();
}

ModelCD* SFGameWorld::getModelCD() {
    return getModel<ModelCD, "cd">();
}

void ModelCD::processActionEvent(SFActionEvent* event) {
    switch (event->getSourceMsgId()) {
    case messages.cooldowns:
        // Entries that the list leaves out stay in all_ as they were.
        for (const Json::Value& entry : json::member(event->getArgument(0), "cl")) updateSingleCDInfo(entry);
        break;
    case messages.cooldownChanged: updateSingleCDInfo(event->getArgument(0)); break;
    }
}

// What an update lacks is as in a new entry.
void ModelCD::updateSingleCDInfo(const Json::Value& source) {
    if (!source.isObject()) return;
    const Ref<CDinfo> fresh = newEntry(0);
    fresh->loadData(source);
    const auto known = std::ranges::find(all_, fresh->getID(), &CDinfo::getID);
    if (known == all_.end()) return all_.push_back(fresh);
    (*known)->setFinishTime(fresh->getFinishTime());
    (*known)->setIsCDLocked(fresh->getIsCDLocked());
}

const CDinfo* ModelCD::getCDInfoById(int id) const {
    const auto known = std::ranges::find(all_, id, &CDinfo::getID);
    return known != all_.end() ? known->get() : newEntry(id).get();
}

ModelCD::List ModelCD::getCdListByType(int type) const {
    List found;
    std::copy_if(all_.begin(), all_.end(), std::back_inserter(found),
                 [type](const Ref<CDinfo>& entry) { return entry->getType() == type; });
    return found;
}

ModelCD::List ModelCD::getShowCdList() const {
    List shown;
    // Until the first entry arrives, even the made-up ones are held back.
    if (all_.empty()) return shown;
    for (const int type : {Levy, HardTrain, Train, Build}) {
        const List entries = type == Train ? List{newEntry(Train * 10)} : getCdListByType(type);
        shown.insert(shown.end(), entries.begin(), entries.end());
    }
    const int vip = gameWorld()->getModelPlayerInfo()->getVipLevel();
    // With 2 building entries and a limit of 3 the offer appears; with 3 entries it doesn't.
    if (getBuildingCount() < LimitDefine::getVipLevelBuyBuild(vip))
        shown.push_back(newEntry(IncreaseBuilding * 10));
    return shown;
}

int LimitDefine::getVipLevelBuyBuild(int vipLevel) {
    return city::getVipLevelBuyBuild(vipLevel);
}
