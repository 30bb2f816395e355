// The raid that the player is looking at: its host, and his own team against it.
#pragma once

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Layout.h"
#include "engine/input/touches.h"
#include "rules/CampaignRules.h"

#include <algorithm>

inline ModelTeam* raid() {
    return gameWorld()->getModelTeam();
}

inline const ModelTeamRaw& raidRow() {
    return raid()->getTeamRaw(raid()->getCropId());
}

inline int getLeastRaiders() {
    return campaign::getLeastLords(raidRow().getArmyNum(), raidRow().getContinuousWinMaxNum());
}

inline bool isFull() { // his own team
    return int(raid()->getMemberList().size()) >= raidRow().getTeamMemberMaxNum();
}

inline const ModelTeamInfo* ownTeam() { // nothing until the list has told of it
    return raid()->getTeamList().find(raid()->getTeamId());
}

inline bool isFounder() { // of his own team
    const auto& members = raid()->getMemberList();
    if (members.empty()) return false;
    if (const ModelTeamInfo* const team = ownTeam()) return team->getFounderName() == player()->getNickName();
    return members.at(0).getPlayerId() == player()->getPlayerId(); // until the list has come
}

inline engine::Sprite* faceOf(int portrait, float size) {
    engine::Sprite* const face = ui::picture(TarroShare::getGeneralHeadImage(portrait));
    face->setScale(size / std::max(1.0f, face->getContentSize().width));
    return face;
}

// A finger on its way to a row means who stood there before.
void noteMoves(std::vector<int>& shown, const auto& ids, engine::Node* rows) {
    if (std::ranges::mismatch(shown, ids).in1 != shown.end()) engine::touches().surprise(rows);
    shown.assign(ids.begin(), ids.end());
}
