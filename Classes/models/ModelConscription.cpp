/*
 * Fills three models of the castle's economy from server messages, each picking out its own by the
 * message id. Conscription and the food market ask for theirs in fetch, while the tax model has no
 * fetch of its own and takes in what a message brings.
 */
#include "Classes/models/ModelConscription.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

ModelConscription* SFGameWorld::getModelConscription() {
    return getModel<ModelConscription, "conscription">();
}

void ModelConscription::fetch() {
    request(messages.conscription);
}

void ModelConscription::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.conscription) return;
    // An answer that is no object leaves a new model unmodified, so fetch can be called again.
    learn(event->getArgument(0));
}

ModelFoodMarket* SFGameWorld::getModelFoodMarket() {
    return getModel<ModelFoodMarket, "foodmarket">();
}

void ModelFoodMarket::fetch() {
    request(messages.foodMarket);
}

void ModelFoodMarket::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.foodMarket) learn(event->getArgument(0));
}

ModelTax* SFGameWorld::getModelTax() {
    return getModel<ModelTax, "tax">();
}

void ModelTax::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.taxes) return;
    learn(event->getArgument(0));
}
