#include "Classes/models/ModelConscription.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"

ModelConscription* SFGameWorld::getModelConscription() {
    return getModel<ModelConscription>("conscription");
}

bool ModelConscription::init() {
    request(1300);
    return true;
}

void ModelConscription::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != 11300) return;
    load(event->getArgument(0));
    setModifty();
}

ModelFoodMarket* SFGameWorld::getModelFoodMarket() {
    return getModel<ModelFoodMarket>("foodmarket");
}

bool ModelFoodMarket::init() {
    request(1303);
    return true;
}

void ModelFoodMarket::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == 11303) load(event->getArgument(0));
}

ModelTax* SFGameWorld::getModelTax() {
    return getModel<ModelTax>("tax");
}

void ModelTax::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != 11308) return;
    load(event->getArgument(0));
    setModifty();
}
