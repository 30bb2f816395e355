/*
 * Takes in the workshop's state when its message comes, and keeps the wares in ascending order of
 * id, in whatever order they were sent.
 */
#include "Classes/models/ModelWorkShop.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

ModelWorkShop* SFGameWorld::getModelWorkShop() {
    return getModel<ModelWorkShop, "workShop">();
}

void ModelWorkShop::load(const Json::Value& source) {
    loadFields(source);
    // Has to follow loadFields, which fills the list: wares sent as 7, 2, 5 end up as 2, 5, 7.
    std::stable_sort(getWareList().begin(), getWareList().end(),
                     [](const ModelWare& a, const ModelWare& b) { return a.getId() < b.getId(); });
}

void ModelWorkShop::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.workshop) return;
    learn(event->getArgument(0));
}
