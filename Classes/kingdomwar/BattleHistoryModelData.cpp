/*
 * Holds the past wars as last received: a reply to pastWars empties the list before its fields are
 * read, so that wars from two replies can't stand in it side by side.
 */
#include "Classes/kingdomwar/BattleHistoryModelData.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

BattleHistoryModelData* BattleHistoryModelData::shared() {
    return gameWorld()->getModel<BattleHistoryModelData, "BattleHistoryModelData">();
}

void BattleHistoryModelData::load(const Json::Value& source) {
    getBattleHistoryItems().clear(); // a reply without wars has none
    loadFields(source);
    setModifty();
}

void BattleHistoryModelData::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.pastWars) load(event->getArgument(1));
}
