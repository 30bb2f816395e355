/*
 * Takes the server's replies about gifts into two models. A gifts reply replaces the whole list of
 * waiting bags and is then announced by a local message. A chest reply either marks the chests as
 * used up or sets the row and opening time of the next one, from which the seconds left are
 * counted by the server's clock.
 */
#include "Classes/models/ModelGiftBag.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

ModelGiftBag* SFGameWorld::getModelGiftBag() {
    return getModel<ModelGiftBag, "ModelGiftBag">();
}

void ModelGiftBag::load(const Json::Value& source) {
    getitems().clear();
    loadFields(source);
}

void ModelGiftBag::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.gifts) return;
    load(event->getArgument(0));
    SFGameSimulator::sendLocal(LocalMessage::GiftsChanged); // shows or hides the strip
}

ModelOnlineRewardData* SFGameWorld::getModelOnlineRewardData() {
    return getModel<ModelOnlineRewardData, "onlineReward">();
}

void ModelOnlineRewardData::processActionEvent(SFActionEvent* event) {
    using enum answers::OnlineChest;
    const auto answer = event->getAnswer(messages.onlineChest);
    if (event->getSourceMsgId() != messages.onlineChest || (answer != Done && answer != NoneLeft)) return;
    isOver_ = answer == NoneLeft;
    // The old row and time stay as they were here; isThere() turns false through isOver_ alone.
    if (isOver_) return;
    index_ = json::as<Id>(event->getArgument(1));
    timestamp_ = json::as<Time>(event->getArgument(2));
    setModifty();
}

int ModelOnlineRewardData::getSecondsLeft() const {
    const int64_t left = timestamp_ - gameWorld()->getModelGameInfo()->getCurrentServerTime();
    // A time already past gives 0 and a far one at most 360000, so the cast to int can't overflow.
    return int(std::clamp<int64_t>(left, 0, 100 * 3600));
}
