/*
 * Holds what the server says about a battle of the war and sorts it by side. Each answer to
 * messages.warTeams goes through load(), which marks the model as changed. Views read the result
 * by side, 0 or 1, and isFighter() builds on getOwnSide().
 */
#include "Classes/kingdomwar/KindomTeamInfoModelData.h"

#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

KindomTeamInfoModelData* SFGameWorld::getKindomTeamInfoModelData() {
    return getModel<KindomTeamInfoModelData, "KindomTeamInfoModelData">();
}

void KindomTeamInfoModelData::load(const Json::Value& source) {
    loadFields(source);
    setModifty();
}

void KindomTeamInfoModelData::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.warTeams) load(event->getArgument(1));
}

KindomTeamInfoModelData::Side KindomTeamInfoModelData::getSide(int side) const {
    if (side == 0)
        return {getAtkKindomId(),     getAttackerNames().size(), getAtkAngryBuff(),
                getAtkExcitingBuff(), getAtkPlayerName(),        getAtkPlayerHeadId()};
    return {getDefKindomId(),     getDefenderNames().size(), getDefAngryBuff(),
            getDefExcitingBuff(), getDefPlayerName(),        getDefPlayerHeadId()};
}

int KindomTeamInfoModelData::getOwnSide() const {
    const int kingdom = gameWorld()->getModelPlayerInfo()->getKindomId();
    // Without this test a player whose kingdom is -1 would match AtkKindomId, which is -1 until it
    // is loaded, and count as an attacker.
    if (kingdom < 0) return -1;
    return kingdom == getAtkKindomId() ? 0 : kingdom == getDefKindomId() ? 1 : -1;
}

bool KindomTeamInfoModelData::isFighter() const {
    // Belonging to a fighting kingdom isn't enough: he must be listed too, otherwise he watches.
    return getOwnSide() >= 0 && gameWorld()->getKingDetailModelData()->isListed();
}
