/*
 * Fills three models of a siege, each from its own message: the city, the boosts bought for it and
 * the two teams. In all three the record is argument 1 of the event. The city also answers who
 * attacks in a battle and what a legion has to do with it.
 */
#include "Classes/models/ModelSeigeCity.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

ModelSeigeCity* SFGameWorld::getModelSeigeCity() {
    return getModel<ModelSeigeCity, "seigeCity">(&SFGameWorld::getModelWorld);
}

void ModelSeigeCity::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.siege) return;
    load(event->getArgument(1));
    setModifty();
}

const std::string& ModelSeigeCity::getAttacker(int battle) const {
    // Static, because the method returns a reference that has to outlive the call.
    static const std::string nobody;
    // The cast turns a negative battle into a huge number, so one comparison rejects both ends of
    // the range.
    return size_t(battle) < AttackLegionNames_.size() ? AttackLegionNames_[size_t(battle)] : nobody;
}

int ModelSeigeCity::getAttackerLevel(int battle) const {
    return size_t(battle) < AttackLegionLevels_.size() ? AttackLegionLevels_[size_t(battle)] : -1;
}

bool ModelSeigeCity::isHeldBy(const std::string& legion) const {
    // While the garrison holds the city the occupier's name is empty too; without the first test a
    // player in no legion would count as its holder.
    return !legion.empty() && legion == getOccuppyingLegionName();
}

bool ModelSeigeCity::isFoughtBy(const std::string& legion, int battle) const {
    return legion::fights(legion, getOccuppyingLegionName(), getAttacker(battle), getAttackerLevel(battle));
}

ModelSeigeBoost* SFGameWorld::getModelSeigeBoost() {
    return getModel<ModelSeigeBoost, "seigeBoost">(&SFGameWorld::getModelSeigeCity);
}

void ModelSeigeBoost::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.siegeBoosts) load(event->getArgument(1));
}

ModelSeigeTeamInfo* SFGameWorld::getModelSeigeTeamInfo() {
    return getModel<ModelSeigeTeamInfo, "seigeTeam">(&SFGameWorld::getModelSeigeCity);
}

void ModelSeigeTeamInfo::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.siegeTeams) load(event->getArgument(1));
}
