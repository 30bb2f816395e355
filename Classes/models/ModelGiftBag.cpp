#include "Classes/models/ModelGiftBag.h"

#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"

ModelGiftBag* SFGameWorld::getModelGiftBag() {
    return getModel<ModelGiftBag>("ModelGiftBag");
}

void ModelGiftBag::load(const Json::Value& source) {
    getitems().clear();
    loadFields(source);
}

void ModelGiftBag::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != 13221) return;
    load(event->getArgument(0));
    SFGameSimulator::sendLocal(LocalMessage::GiftsChanged); // shows or hides the strip
}

ModelOnlineRewardData* SFGameWorld::getModelOnlineRewardData() {
    return getModel<ModelOnlineRewardData>("onlineReward");
}

void ModelOnlineRewardData::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != 12300 || event->getStatus() != 0) return;
    index_ = json::as<Id>(event->getArgument(1));
    timestamp_ = json::as<Time>(event->getArgument(2));
    setModifty();
}
