/*
 * Holds the teams that raid the chosen corps and the members of the player's team, and words a
 * team's drop chance and entry limit. requestTeam empties both lists and asks anew;
 * processActionEvent fills them from the replies, which also set the current corps and team.
 */
#include "Classes/models/ModelTeam.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "rules/Messages.h"
#include "rules/RaidRules.h"

std::string ModelTeamRaw::getDropRateDes() const {
    // Only the first rate decides, and exactly 0.3 still counts as small.
    return text(getDropRatesItem(0) <= 0.3 ? "ModelTeamRaw_SmallProbability"
                                           : "ModelTeamRaw_HighProbability");
}

std::string ModelTeamInfo::getLimitDes() const {
    const int level = getLimitLevel();
    const bool isOfKingdom = getLimitType() == raids::OwnKingdom;
    // Stays empty for any other limit type, which leaves the level as the only condition to name.
    // A kingdom's id arrives as text and has to be parsed first.
    const std::string whom = isOfKingdom ? TarroShare::getKingdomName(parseInt(getLimitData()))
                             : getLimitType() == raids::OwnLegion ? getLimitData()
                                                                  : "";
    if (whom.empty()) return text("ModelTeamInfo_LevelUp", level);
    if (!level) return whom; // any of them
    return text(isOfKingdom ? "ModelTeamInfo_StateLevelAbove" : "ModelTeamInfo_LegionLevelAbove", whom,
                level);
}

ModelTeam* SFGameWorld::getModelTeam() {
    return getModel<ModelTeam, "team">();
}

void ModelTeam::processActionEvent(SFActionEvent* event) {
    const Json::Value& id = event->getArgument(1);
    // Returning here keeps the lists and ids of the last good reply.
    if (id.isNull()) return; // only a status: something went wrong
    switch (event->getSourceMsgId()) {
    case messages.raidTeams:
        cropId_ = json::as<Id>(id);
        // The reply is the full list, so teams that have disbanded must go before the new rows
        // come in.
        teams_.clear();
        teams_.loadRows(*this, event->getArgument(2));
        break;
    case messages.raidTeam:
        teamId_ = json::as<Id>(id);
        // The corps follows the team's id here, whereas in the list of teams it comes first.
        cropId_ = json::as<Id>(event->getArgument(2));
        members_.clear();
        members_.loadRows(*this, event->getArgument(3));
        break;
    }
}

void ModelTeam::requestTeam() {
    // Emptied before asking, so that nothing of a former corps or team shows until the replies
    // come.
    members_.clear();
    teams_.clear();
    request(messages.raidTeams, getMap(), cropId_);
    if (teamId_ >= 0) request(messages.raidTeam, teamId_);
}

void ModelTeam::requestTeamInfoListSilence() {
    // Clears nothing: the old teams stay visible until the reply replaces them, and the members
    // are not asked for again.
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.raidTeams, getMap(), cropId_);
}
