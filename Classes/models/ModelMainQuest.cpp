/*
 * Takes the main target and the main quests from the server's events and tells which quest rewards
 * wait.
 */
#include "Classes/models/ModelMainQuest.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

#include <algorithm>

ModelMainTarget* SFGameWorld::getModelMainTarget() {
    return getModel<ModelMainTarget, "mainTarget">();
}

void ModelMainTarget::load(const Json::Value& source) {
    loadFields(source);
    // Comes after the fields are loaded, and runs even if they bring the same values as before.
    setModifty();
}

void ModelMainTarget::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.target) load(event->getArgument(1));
}

ModelMainQuest* SFGameWorld::getModelMainQuest() {
    return getModel<ModelMainQuest, "mainQuest">();
}

int ModelMainQuest::countRewards() const {
    return int(std::ranges::count_if(getMainQuestList(), &ModelMainQuestData::getIsCompleted));
}

int ModelMainQuest::findReward() const {
    const auto& quests = getMainQuestList();
    // First in the list's order, not by id: with 7 and 3 both completed, in that order, it gives
    // 7.
    const auto done = std::ranges::find_if(quests, &ModelMainQuestData::getIsCompleted);
    return done == quests.end() ? 0 : done->getId();
}

void ModelMainQuest::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.quests) return;
    learn(event->getArgument(0));
}
