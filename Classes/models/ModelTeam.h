// Teams of players that raid a legion army of the campaign, here called a corps.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"
#include "rules/CampaignRules.h"

class ModelTeamRaw : public Row<ModelTeamRaw> {
public:
    FIELD(int, Id, "id"); // the corps
    FIELD(int, ContinuousWinMaxNum, "continuousWinMaxNum");
    FIELD(int, TeamMemberMaxNum, "teamMemberMaxNum");
    FIELD(int, ArmyNum, "armyNum");
    VALUES(std::vector<int>, Captains, "captains"); // of each army, the first ones in front
    FIELD(int, JoinLimitType, "joinLimitType");
    VALUES(int, DropEquipmentRawIds, "dropEquipmentRawIds");
    VALUES(double, DropRates, "dropRates");

    std::string getDropRateDes() const;
};

// How a lord of a team would fare against the first foe whom he meets.
class ModelTeamDuel : public Model<ModelTeamDuel> {
public:
    ID(PlayerId, "pi");
    using OfTen = json::Within<-1, 10>;
    FIELD(OfTen, Victories, "vi", -1); // of ten; -1: unknown, or nobody is left for him
};

class ModelTeamInfo : public Model<ModelTeamInfo> {
public:
    ID(Id, "id");
    FIELD(Line, FounderName, "fn");
    FIELD(Level, FounderLevel, "fl");
    FIELD(Count, JoinerMemberNum, "jn");
    FIELD(Id, LimitType, "lt"); // who may join, see raids::Restriction
    FIELD(Level, LimitLevel, "ll");
    FIELD(bool, IsFirstAttack, "ifa");
    FIELD(std::string, LimitData, "ld"); // the kingdom's id, or the legion's name
    VALUES(Id, Portraits, "hi");         // of all in it, the founder first; not every server tells them
    using OfTen = json::Within<-1, 10>;
    FIELD(OfTen, Victories, "vi", -1); // of ten such raids, with the player and a full team; -1: unknown

    // Of the player's own team, from servers that tell it:
    LIST(ModelTeamDuel, Duels, "du"); // in the order of march
    FIELD(Count, Beaten, "bt");       // armies of the host, on average
    FIELD(Id, Forward, "up");         // who had better march one place further ahead,
    FIELD(OfTen, ThenWins, "uv");     // and the victories then
    FIELD(bool, IsComplete, "nc");    // nobody else whom it takes is strong enough now
    FIELD(Time, March, "mt");         // when its leader marches; 0: when he likes

    std::string getLimitDes() const;
};

class ModelTeamMember : public Model<ModelTeamMember> {
public:
    ID(PlayerId, "pi");
    FIELD(Line, Name, "na");
    FIELD(Level, Level, "lv");
    FIELD(bool, IsSoldierFull, "if");
    FIELD(Id, KindomId, "kid");
    FIELD(Id, Portrait, "hi");
};

class ModelTeam : public ModelDataBase {
public:
    void processActionEvent(SFActionEvent* event) override;
    const ModelTeamRaw& getTeamRaw(int corpsId) { return corps_.get(corpsId); }

    // The corps that the player looks at, and his team; -1 for none.
    int getCropId() const { return cropId_; }
    void setCropId(int id) { cropId_ = id; }
    int getTeamId() const { return teamId_; }
    void setTeamId(int id) { teamId_ = id; }

    const ModelList<ModelTeamInfo>& getTeamList() const { return teams_; } // all that raid the corps
    const ModelList<ModelTeamMember>& getMemberList() const { return members_; }

    void requestTeam();
    void requestTeamInfoListSilence(); // a refresh without the busy overlay

private:
    int getMap() const { return campaign::getMapOf(cropId_); }

    int cropId_ = -1, teamId_ = -1;
    ModelList<ModelTeamInfo> teams_{"teams"};
    ModelList<ModelTeamMember> members_{"members"};
    RawCache<ModelTeamRaw> corps_{"tm_%d.json"};
};
