// The battle of the kingdom war that the player fights in or watches: who gathers on both sides, how their
// spirits are, who fights the next duel, and when it all begins.
#pragma once

#include "Classes/models/ModelSeigeCity.h"

class KindomTeamInfoModelData : public Model<KindomTeamInfoModelData, ModelSeigeTeamInfo> {
public:
    FIELD(Id, AtkKindomId, "aki", -1);
    FIELD(Id, DefKindomId, "dki", -1);
    FIELD(Balance, AtkAngryBuff, "aaf"); // morale, by its old name,
    FIELD(Balance, DefAngryBuff, "daf");
    FIELD(Balance, AtkExcitingBuff, "aef"); // and anger
    FIELD(Balance, DefExcitingBuff, "def");
    FIELD(Level, AttackAddNum, "aa"); // the player's own encouragement, as before a siege
    FIELD(Level, DefendAddNum, "da");
    FIELD(Level, LianShengAddNum, "wa");
    FIELD(Count, AttackScore, "as"); // duels won
    FIELD(Count, DefendScore, "ds");
    FIELD(Id, AtkPlayerHeadId, "aph"); // who fights the next duel; 0 while nobody does
    FIELD(Id, DefPlayerHeadId, "dph");
    FIELD(Line, AtkPlayerName, "apn");
    FIELD(Line, DefPlayerName, "dpn");
    FIELD(int, HasCheer, "hc");           // 1 when the player has cheered in this battle
    FIELD(Time, SingleBattleTime, "sbt"); // of the next duel, as players see it
    FIELD(Time, MultiBattleTime, "mbt");
    FIELD(Id, SingleBattleNum, "sbn");   // the next duel, from 0; -1 when they are over
    FIELD(int, DoneSingleBattle, "dsb"); // 1 when the player has fought his

    std::array<int, 2> getKingdoms() const override { return {getAtkKindomId(), getDefKindomId()}; }
    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;

    // The same by side: 0 attackers, 1 defenders.
    struct Side {
        int kingdom;
        size_t armies;
        int morale, anger;
        std::string duellist;
        int portrait;
    };
    Side getSide(int side) const;
    int getOwnSide() const; // the player's kingdom's; -1 when it doesn't fight
    bool isFighter() const; // he himself fights; all others watch
};
