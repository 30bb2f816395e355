#include "Classes/models/ModelMailData.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"

ModelMailData* SFGameWorld::getModelMailData() {
    return getModel<ModelMailData>("mailData");
}

void ModelMailData::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == 11400) load(event->getArgument(0));
}
