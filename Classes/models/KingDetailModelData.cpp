/*
 * Fills two models from the server's answers: the present king from warKing, a page of past kings
 * from warKings. In both, processActionEvent passes argument 1 of its own message to load, which
 * reads the fields and then marks the model as modified.
 */
#include "Classes/models/KingDetailModelData.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

KingDetailModelData* SFGameWorld::getKingDetailModelData() {
    return getModel<KingDetailModelData, "KingDetailModelData">();
}

void KingDetailModelData::load(const Json::Value& source) {
    loadFields(source);
    setModifty();
}

void KingDetailModelData::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.warKing) load(event->getArgument(1));
}

KingHistoryModelData* SFGameWorld::getKingHistoryModelData() {
    return getModel<KingHistoryModelData, "KingHistoryModelData">();
}

void KingHistoryModelData::load(const Json::Value& source) {
    getKingHistoryItems().clear(); // a reply without a page has none
    loadFields(source);
    setModifty();
}

void KingHistoryModelData::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.warKings) load(event->getArgument(1));
}
