#include "Classes/models/ModelArena.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

ModelArena* SFGameWorld::getModelArena() {
    return getModel<ModelArena>("arena");
}

void ModelArena::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.arena || event->getStatus() != 0) return;
    load(event->getArgument(1));
    setModifty();
}

ModelRankingList* SFGameWorld::getModelRankingList() {
    return getModel<ModelRankingList>("rankList");
}

void ModelRankingList::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.arenaRanks) return;
    load(event->getArgument(0));
    setModifty();
}
