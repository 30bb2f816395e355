/*
 * Holds the page of sign-ups last received: a reply to warList replaces the old entries as a
 * whole, and setModifty comes last, when the new fields are in place.
 */
#include "Classes/kingdomwar/ApplyListModelData.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

ApplyListModelData* SFGameWorld::getApplyListModelData() {
    return getModel<ApplyListModelData, "ApplyListModelData">();
}

void ApplyListModelData::load(const Json::Value& source) {
    getApplyItems().clear(); // a reply without a page has none
    loadFields(source);
    setModifty();
}

void ApplyListModelData::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.warList) load(event->getArgument(1));
}
