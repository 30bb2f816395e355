// The arena's ladder and the ranking of all players.
#pragma once

#include "Classes/models/ModelList.h"

// Somebody whom the player may challenge.
class ModelEnemy : public Model<ModelEnemy> {
public:
    FIELD(int, PlayerId, "pid");
    FIELD(int, EnemyHeadId, "eh");
    FIELD(int, EnemyRanking, "er");
    FIELD(std::string, EnemyName, "en");
    FIELD(int, EnemyLevel, "el");
};

class ModelRecord : public Model<ModelRecord> {
public:
    FIELD(bool, IsWin, "iw");
    FIELD(bool, IsAttack, "ia");
    FIELD(int, BeforeRanking, "br");
    FIELD(int, CurrentRanking, "cr");
    FIELD(int, EnemyKindomId, "ek");
    FIELD(std::string, EnemyName, "en");
    FIELD(int, EnemyLevel, "el");
    FIELD(int64_t, BattleTime, "bt");
    FIELD(int, BattleRankingIndex, "bri"); // of the battle's report
    FIELD(int, BattleRewardSilver, "brs");
};

class ModelArena : public Model<ModelArena> {
public:
    LIST(ModelEnemy, Enemies, "es", "pid");
    LIST(ModelRecord, Records, "rs", "bri");
    FIELD(int64_t, NextChallengeData, "ncd"); // when the next one is allowed
    FIELD(int, ChallengeNumber, "cn");        // left
    FIELD(int, BuyChallengeNumber, "bcn");    // bought: they make the next one dearer
    FIELD(int, CurrentRanking, "cr");         // from 1, -1 for none
    FIELD(int, LastRanking, "lr");            // when the last rewards were given out
    FIELD(int, IsGetReward, "igr");           // 1 when the player has his

    void processActionEvent(SFActionEvent* event) override;
};

// What a place on the ladder brings.
class ModelArenaRewardRawData : public Row<ModelArenaRewardRawData> {
public:
    FIELD(int, Silver, "sil");
    FIELD(int, WeiWang, "weiwang");
    FIELD(int, Gold, "gold");
};

class ModelRankingPlayer : public Model<ModelRankingPlayer> {
public:
    FIELD(int, PlayerId, "pid");
    FIELD(int, RankingId, "er"); // from 1
    FIELD(std::string, PlayerName, "en");
    FIELD(int, PlayerLevel, "el");
    FIELD(int, KindomId, "ek");
};

class ModelRankingList : public Model<ModelRankingList> {
public:
    LIST(ModelRankingPlayer, Players, "hrl", "pid");
    PART(ModelRankingPlayer, Player, "mr"); // the player's own row

    void processActionEvent(SFActionEvent* event) override;
};
