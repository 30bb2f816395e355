/*
 * Takes in the results of the silver-mine war and then has their window opened.
 */
#include "Classes/models/ModelMineFightRewardRank.h"

#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

ModelMineFightRewardRank* SFGameWorld::getModelMineFightRewardRank() {
    return getModel<ModelMineFightRewardRank, "ModelMineFightRewardRank">();
}

void ModelMineFightRewardRank::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.mineResults) return;
    learn(event->getArgument(0));
    // Sent only after learn(), so that whoever handles it finds the new results in this model.
    SFGameSimulator::sendLocal(LocalMessage::OpenMineResults); // opens the window of the results
}
