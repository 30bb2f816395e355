#include "Classes/models/ModelDailyQuest.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/DailyQuestRules.h"

#include <algorithm>

bool ModelDailyQuestData::isDone() const {
    return getFinishedTimes() >= daily::getRequireFinishTimes(getLevel());
}

ModelDailyQuest* SFGameWorld::getModelDailyQuest() {
    return getModel<ModelDailyQuest>("dailyQuest");
}

void ModelDailyQuest::load(const Json::Value& source) {
    loadFields(source);
    if (json::member(source, "cl").empty()) return; // an empty list says nothing
    quests_.load(*this, source);
    int place = 0;
    for (ModelDailyQuestData& quest : quests_) quest.setId(place++);
}

int ModelDailyQuest::countRewards() const {
    return int(std::ranges::count_if(quests_, [this](const ModelDailyQuestData& quest) {
        return quest.getId() == getAcceptedQuestIndex() && quest.isDone();
    }));
}

void ModelDailyQuest::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.dailyQuests) return;
    load(event->getArgument(0));
    setModifty();
}
