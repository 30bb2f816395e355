// The silver-mine war: the table of its spots, and who won what in the last one.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"

class ModelMineFightRaw : public Row<ModelMineFightRaw> {
public:
    ID(Id_, "id");
    FIELD(int, Level, "level");                // 0 for a camp
    VALUES(int, Relationship, "relationship"); // the spot on each side, below 0 for none
};

class ModelMineFightRawMgr : public Singleton<ModelMineFightRawMgr> {
public:
    const std::vector<ModelMineFightRaw>& getRawList() { return spots_.getRows(); }
    const ModelMineFightRaw& getRawById(int id) { return spots_.find(id); }

private:
    RawTable<ModelMineFightRaw> spots_{"mineFightInfo.json"};
};

class ModelMineFightRankingPlayer : public Model<ModelMineFightRankingPlayer> {
public:
    ID(PlayerId, "pid");
    FIELD(Id, RankingId, "er"); // from 0
    FIELD(Line, PlayerName, "en");
    FIELD(Id, KindomId, "ek");
    FIELD(Count, Silver, "sil");
};

class MineFightModerKingData : public Model<MineFightModerKingData> {
public:
    ID(KindomId, "ek");
    FIELD(Count, Total, "et");
};

class ModelMineFightRewardRank : public Model<ModelMineFightRewardRank> {
public:
    LIST(MineFightModerKingData, KingResult, "krl");
    LIST(ModelMineFightRankingPlayer, Players, "hrl");
    PART(ModelMineFightRankingPlayer, Player, "mr"); // the player's own row

    void processActionEvent(SFActionEvent* event) override;
};
