// The crown of the kingdom war: who wears it now, and who wore it before.
#pragma once

#include "Classes/models/ModelList.h"

class KingDetailModelData : public Model<KingDetailModelData> {
public:
    FIELD(Id, KingHeadId, "kh"); // 0 without a king
    FIELD(Line, KingName, "kn");
    FIELD(Line, KingTitle, "kt");
    FIELD(Id, OccupyKindomId, "ki");
    FIELD(Time, OccupyTime, "ot");
    FIELD(int, InList, "il");
    FIELD(int, IsKing, "ik");   // 1 when he is the king
    FIELD(Id, HowToGet, "htg"); // 0 by the kingdom war, else by the king competition
    FIELD(int, Rewarded, "re");
    FIELD(Id, AtkKindomId, "aki"); // of the present battle
    FIELD(Id, DefKindomId, "dki");
    FIELD(Id, WinKindomId, "wki"); // of the first battle
    FIELD(Id, FailKindomId, "fki");

    bool isListed() const { return getInList() == 1; } // the player has signed up for the war

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
};

class KingHistoryItem : public Model<KingHistoryItem> {
public:
    FIELD(Id, headId, "hi");
    FIELD(Line, name, "na");
    FIELD(Line, title, "ti");
    FIELD(Id, kindomId, "ki");
    FIELD(Time, startYear, "sy"); // of his reign, as times
    FIELD(Time, endYear, "ey");
    FIELD(Id, howToGet, "htg");
};

// A page of the past kings.
class KingHistoryModelData : public Model<KingHistoryModelData> {
public:
    LIST(KingHistoryItem, KingHistoryItems, "kl");
    FIELD(Count, kingHistoryListSize, "ksi"); // of all pages
    FIELD(Id, startIndex, "si");
    FIELD(Id, endIndex, "ei"); // after the last one on the page

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
};
