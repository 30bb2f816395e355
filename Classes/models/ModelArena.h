// The arena's ladder and the ranking of all players.
#pragma once

#include "Classes/models/ModelList.h"

// Somebody whom the player may challenge.
class ModelEnemy : public Model<ModelEnemy> {
public:
    ID(PlayerId, "pid");
    FIELD(Id, EnemyHeadId, "eh");
    FIELD(Id, EnemyRanking, "er");
    FIELD(Line, EnemyName, "en");
    FIELD(Level, EnemyLevel, "el");
    using OfTen = json::Within<-1, 10>;
    FIELD(OfTen, Victories, "vi", -1); // of ten duels with him; -1: nobody has reckoned
    FIELD(Count, MenAtHome, "sp");     // of whom he sends only the younger ones; 0: he spares nobody
};

class ModelRecord : public Model<ModelRecord> {
public:
    FIELD(bool, IsWin, "iw");
    FIELD(bool, IsAttack, "ia");
    FIELD(Id, BeforeRanking, "br");
    FIELD(Id, CurrentRanking, "cr");
    FIELD(Id, EnemyKindomId, "ek");
    FIELD(Line, EnemyName, "en");
    FIELD(Level, EnemyLevel, "el");
    FIELD(Time, BattleTime, "bt");
    ID(BattleRankingIndex, "bri"); // of the battle's report
    FIELD(Count, BattleRewardSilver, "brs");
};

class ModelArena : public Model<ModelArena> {
public:
    LIST(ModelEnemy, Enemies, "es");
    LIST(ModelRecord, Records, "rs");
    FIELD(Time, NextChallengeData, "ncd");   // when the next one is allowed
    FIELD(Count, ChallengeNumber, "cn");     // left
    FIELD(Count, BuyChallengeNumber, "bcn"); // bought: they make the next one dearer
    FIELD(Id, CurrentRanking, "cr");         // from 1, -1 for none
    FIELD(Id, LastRanking, "lr");            // when the last rewards were given out
    FIELD(int, IsGetReward, "igr");          // 1 when the player has his

    // Somebody above him who has taken the player's place there, and whom he may challenge for it: the latest
    // one, or null.
    const ModelEnemy* findVictor() const;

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
    ID(PlayerId, "pid");
    FIELD(Id, RankingId, "er"); // from 1
    FIELD(Line, PlayerName, "en");
    FIELD(Level, PlayerLevel, "el");
    FIELD(Id, KindomId, "ek");
};

class ModelRankingList : public Model<ModelRankingList> {
public:
    LIST(ModelRankingPlayer, Players, "hrl");
    PART(ModelRankingPlayer, Player, "mr"); // the player's own row

    void processActionEvent(SFActionEvent* event) override;
};
