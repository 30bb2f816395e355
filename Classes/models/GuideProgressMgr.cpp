/*
 * Keeps the ids of finished lessons in one set per kind, replaced by loadData and added to by
 * setFinish.
 */
#include "Classes/models/GuideProgressMgr.h"

#include "Classes/runtime/SFGameSimulator.h"
#include "rules/Messages.h"

void GuideProgressMgr::loadData(const Json::Value& progress) {
    // The order must match place(), which maps a kind to its set.
    constexpr std::array kKeys = {"guide", "juqing", "zhaomu"};
    isKnown_ = true;
    for (size_t i = 0; i < kKeys.size(); ++i) {
        finished_[i].clear();
        for (const Json::Value& id : json::member(progress, kKeys[i])) finished_[i].insert(json::text(id));
        finished_[i].erase("");
    }
}

bool GuideProgressMgr::getIsFinish(const std::string& id, int kind) const {
    return finished_[place(kind)].count(id) > 0;
}

void GuideProgressMgr::setFinish(const std::string& id, int kind) {
    // Noted here before the server is told, so getIsFinish is true at once.
    finished_[place(kind)].insert(id);
    SFGameSimulator::shared()->sendActionRequest(messages.finishLesson, id, kind);
}
