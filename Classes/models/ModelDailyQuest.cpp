/*
 * Works out from the server's counts which daily rewards wait to be collected. Messages fill both
 * models; countRewards then checks the accepted quest against its required times, or the points of
 * the tasks against what each chest needs. Points aren't stored but summed afresh at each call.
 */
#include "Classes/models/ModelDailyQuest.h"

#include "Classes/models/ActiveRawMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/ActivenessRules.h"
#include "rules/DailyQuestRules.h"
#include "rules/Messages.h"

#include <algorithm>

bool ModelDailyQuestData::isDone() const {
    return getFinishedTimes() >= daily::getRequireFinishTimes(getLevel());
}

ModelDailyQuest* SFGameWorld::getModelDailyQuest() {
    return getModel<ModelDailyQuest, "dailyQuest">();
}

void ModelDailyQuest::load(const Json::Value& source) {
    loadFields(source);
    if (json::member(source, "cl").empty()) return; // an empty list says nothing
    quests_.load(*this, source);
    int place = 0;
    // The accepted index is compared with these places, so they are numbered anew after each load
    // of the list.
    for (ModelDailyQuestData& quest : quests_) quest.setId(place++);
}

// Gives 0 or 1, as places are unique; an index of -1 matches no quest.
int ModelDailyQuest::countRewards() const {
    return int(std::ranges::count_if(quests_, [this](const ModelDailyQuestData& quest) {
        return quest.getId() == getAcceptedQuestIndex() && quest.isDone();
    }));
}

void ModelDailyQuest::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.dailyQuests) return;
    learn(event->getArgument(0));
}

ModelActiveness* getActiveness() {
    return gameWorld()->getModel<ModelActiveness, "activeness">();
}

void ModelActiveness::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.activeness) load(event->getArgument(1));
}

int ModelActiveness::getPoints() const {
    int points = 0;
    for (int task = 0; task < ActiveRawMgr::shared()->getLength(); ++task) {
        const ModelActiveRaw& row = ActiveRawMgr::shared()->getActiveRawByIndex(task);
        // A task above the player's level brings nothing but still uses up its index, which must
        // match the place in Times.
        if (gameWorld()->getModelPlayerInfo()->getLevel() >= row.getRequireLevel())
            points +=
                activeness::getPoints(getTimesItem(size_t(task)), row.getMaxComplete(), row.getPerActive());
    }
    return points;
}

int ModelActiveness::countRewards() const {
    const int points = getPoints();
    int chests = 0;
    for (int chest = 0; chest < activeness::kChests; ++chest) {
        const int needed = ActiveRewardRawMgr::shared()->getActiveRewardRawByIndex(chest).getRequireActive();
        // With 60 points, chests at 30, 60 and 90 and the first one claimed, the sum is 1.
        chests += points >= needed && !getClaimedItem(size_t(chest));
    }
    return chests;
}
