// A battle of many against many, as the server reports it: both rosters, and the duels in the order in which
// they are fought, each on one of up to five lines and with a report of its own.
#pragma once

#include "Classes/models/ModelList.h"
#include "rules/RaidRules.h"
#include "rules/battle/FightDuel.h"
#include "rules/battle/TeamKind.h"

#include <array>
#include <map>

class MultiFightArmyInfo : public Model<MultiFightArmyInfo> {
public:
    FIELD(std::string, Name, "na"); // the lord's, as the duels' reports have it
    FIELD(Count, boostNum, "bn");   // how often he was encouraged
    FIELD(Id, KindomId, "kid");
    FIELD(Level, Level, "lv");
    FIELD(Count, MaxWinNum, "mw");    // wins after which he leaves his line
    FIELD(Count, WinNum, "wn");       // all, as the server counted them
    FIELD(std::string, Victor, "by"); // who has beaten him; not every server tells
    FIELD(int, RewardType, "rt");
    FIELD(Count, RewardNum, "rd");
    VALUES(Id, ReWardItemIds, "rii");
    VALUES(Count, ReWardItemNums, "rin");

    int wins = 0; // so far, on the screen
};
using Roster = std::vector<MultiFightArmyInfo>;

class MultiFightLineReportData : public Row<MultiFightLineReportData> {
public:
    FIELD(std::string, DuelId, "dd"); // of its report
    FIELD(Id, Line, "ln");            // from 0
};

class MultiFightData {
public:
    static constexpr int kMostLines = 5;

    bool load(const Json::Value& report); // no: nothing that can be shown
    bool isAttackerWin() const;
    const FightDuel* getDuelData(const std::string& id) const; // nothing when it could not be fetched

    int findCaptain(size_t side, const std::string& lord) const; // a hero; -1 before his duel has come

    std::array<Cloth, 2> getCloths() const; // of both sides, as far as it is known
    std::string getLand() const;            // its picture: a host's own, or one for all such battles

    bool isWar() const { return type == TeamWar; } // of the kingdoms
    bool isRaid() const { return type == TeamRaid && lines <= raids::kLines; }
    bool isSiege() const { return type == TeamSiege || (type == TeamRaid && !isRaid()); }

    int lines = 0;                 // how many
    int background = 0;            // a TeamKind, too: it also says whose names and rewards the result shows
    int field = -1;                // a host's battlefield; -1: the ground is the one for all such battles
    int type = 0;                  // a TeamKind
    std::array<Roster, 2> rosters; // attackers, defenders
    std::array<std::string, 2> names;
    std::vector<MultiFightLineReportData> duels;
    std::map<std::string, FightDuel> reports; // of the duels, by their ids
};
