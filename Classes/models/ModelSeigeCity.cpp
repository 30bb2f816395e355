#include "Classes/models/ModelSeigeCity.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"

ModelSeigeCity* SFGameWorld::getModelSeigeCity() {
    return getModel<ModelSeigeCity>("seigeCity", &SFGameWorld::getModelWorld);
}

void ModelSeigeCity::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == 12800) load(event->getArgument(1));
}

ModelSeigeBoost* SFGameWorld::getModelSeigeBoost() {
    return getModel<ModelSeigeBoost>("seigeBoost", &SFGameWorld::getModelSeigeCity);
}

void ModelSeigeBoost::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == 12804) load(event->getArgument(1));
}

ModelSeigeTeamInfo* SFGameWorld::getModelSeigeTeamInfo() {
    return getModel<ModelSeigeTeamInfo>("seigeTeam", &SFGameWorld::getModelSeigeCity);
}

void ModelSeigeTeamInfo::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == 12806) load(event->getArgument(1));
}
