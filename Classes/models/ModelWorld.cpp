/*
 * Holds the world map as the server tells it: one message brings the model's state, another a
 * single city. A city finds its table row through the world model, which keeps the rows.
 */
#include "Classes/models/ModelWorld.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

const ModelCityRaw& ModelCity::getCityRaw() const {
    return gameWorld()->getModelWorld()->getCityRaw(getRid());
}

ModelWorld* SFGameWorld::getModelWorld() {
    return getModel<ModelWorld, "world">();
}

void ModelWorld::fetch() {
    request(messages.world);
}

void ModelWorld::processActionEvent(SFActionEvent* event) {
    const Json::Value& first = event->getArgument(0);
    switch (event->getSourceMsgId()) {
    case messages.world: learn(first); break;
    case messages.cityChanged:
        // The city's id comes first in the message and its data second; upsert takes the data
        // before the id.
        getVisibleCityList().upsert(*this, event->getArgument(1), json::as<Id>(first));
        break;
    }
}
