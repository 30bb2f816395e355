// The contest for the throne of the player's kingdom: two princes fight, the others bet on them, and the
// winner gives out the offices of the court.
#pragma once

#include "Classes/models/ModelList.h"
#include "rules/Messages.h"

// The king or a prince.
class ModelPlayer : public Model<ModelPlayer> {
public:
    FIELD(Level, Level, "lv");
    FIELD(Line, Name, "na");
    FIELD(std::string, BattleReportId, "bri"); // of his last fight
    FIELD(Id, HeadId, "hi");
    FIELD(Count, DuelWinNum, "dwn");

    // Not every server tells these, nor of everybody.
    FIELD(Id, PlayerId, "id", -1); // 0 for nobody
    using OfTen = json::Within<-1, 10>;
    FIELD(OfTen, Victories, "vi", -1); // of ten duels, by the player

    void load(const Json::Value& source) override { // perhaps of somebody else, who has taken his place
        PlayerId_ = Victories_ = -1;
        loadFields(source);
    }
};

class ModelReport : public Model<ModelReport> {
public:
    FIELD(Line, AtkName, "atkn");
    FIELD(Line, DefName, "defn");
    FIELD(Id, PrincePosition, "pp");
    FIELD(std::string, BattleReportId, "bri");
    FIELD(Id, DefPosition, "defp"); // the prince whose seat it was, 1 or 2
};

class ModelKingStage : public Model<ModelKingStage> {
public:
    FIELD(Time, CdFinishTime, "cft"); // when the player may fight again
    FIELD(bool, IsCdLocked, "icl");
    FIELD(Id, MoneyPosition, "btt");     // what he has bet: 1 for double, 2 for fourfold
    FIELD(Id, BetPosition, "btp", -1);   // and on whom: 1 or 2, -1 for nobody
    FIELD(int, IsReceive, "igr");        // he has his reward
    FIELD(Id, StageId, "stid");          // 0 no contest, 1 the challenge, 2 the bets, 3 and 4 the duel
    FIELD(Time, DuelFirstRound, "esft"); // when the next stage begins
};

class ModelKing : public Model<ModelKing> {
public:
    FIELD(Line, KingName, "kn");
    FIELD(Level, Level, "lv");
    FIELD(Time, StartYear, "sy"); // of his reign, as times
    FIELD(Time, EndYear, "ey");
    FIELD(Id, HeadId, "hi");
};

// A page of the past kings.
class ModelKingHistory : public Model<ModelKingHistory> {
public:
    LIST(ModelKing, KingList, "history_kinglist");
    FIELD(Id, StartIndex, "si");
    FIELD(Id, EndIndex, "ei");         // the last one on the page
    FIELD(Count, KingListSize, "kls"); // of all pages
};

// Of the king, a minister or an official of the player's kingdom, by his place; nothing for all others.
std::string getOffcialTitle(int office);

class ModelOffcialRank : public Model<ModelOffcialRank> {
public:
    ID(PlayerId, "player_id");
    FIELD(Line, Name, "on"); // the player's; empty for a free office
    FIELD(Id, HeadId, "hi"); // not every server tells it
};

// The king, two prime ministers and nine officials.
class ModelKingOffcialRankList : public Model<ModelKingOffcialRankList> {
public:
    LIST(ModelOffcialRank, OffcialRankList, "ol");
};

class ModelKingCompetition : public Model<ModelKingCompetition> {
public:
    LIST(ModelReport, reports, "rs");
    PART(ModelPlayer, king, "k");
    PART(ModelPlayer, prince1, "p1");
    PART(ModelPlayer, prince2, "p2");
    VALUES(std::string, DuelBattleReport, "dbr");

    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;

    const ModelKingStage& getModelKingStage() const { return stage_; }
    const ModelKingHistory& getModelKingHistory() const { return history_; }
    const ModelKingOffcialRankList& getModelKingOffcialRankList() const { return officials_; }

    // Princes are 1, on the left, and 2.
    void requestModelCompetitionInfo() { request(messages.throne, getKingdom()); }
    void requestModelCompetitionChanllenge(int prince, int player) { // who sits there, -1 if unknown
        if (player < 0) return request(messages.challengePrince, prince);
        request(messages.challengePrince, prince, player);
    }
    void requestModelKingBet(int prince, int money) { request(messages.betOnPrince, prince, money); }
    void requestModelReward() { request(messages.claimBet); }
    void requestModelKingOffcialRankList() { request(messages.court, getKingdom()); }
    void requestModelKingHistory(int kingdom, int first, int last) {
        request(messages.pastKings, kingdom, first, last);
    }
    void requestModelClearPersionalCD() { request(messages.restForThrone); }
    void requestModelFinght(int round) { request(messages.throneDuel, getKingdom(), round); } // its report

private:
    static int getKingdom(); // the player's

    ModelKingStage stage_;
    ModelKingHistory history_;
    ModelKingOffcialRankList officials_;
};
