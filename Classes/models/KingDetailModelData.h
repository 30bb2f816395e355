// The crown of the kingdom war: who wears it now, and who wore it before.
#pragma once

#include "Classes/models/ModelList.h"

class KingDetailModelData : public Model<KingDetailModelData> {
public:
    FIELD(int, KingHeadId, "kh"); // 0 without a king
    FIELD(std::string, KingName, "kn");
    FIELD(std::string, KingTitle, "kt");
    FIELD(int, OccupyKindomId, "ki");
    FIELD(int64_t, OccupyTime, "ot");
    FIELD(int, InList, "il");    // 1 when the player is one of the war's fighters
    FIELD(int, IsKing, "ik");    // 1 when he is the king
    FIELD(int, HowToGet, "htg"); // 0 by the kingdom war, else by the king competition
    FIELD(int, Rewarded, "re");
    FIELD(int, AtkKindomId, "aki"); // of the present battle
    FIELD(int, DefKindomId, "dki");
    FIELD(int, WinKindomId, "wki"); // of the first battle
    FIELD(int, FailKindomId, "fki");

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
};

class KingHistoryItem : public Model<KingHistoryItem> {
public:
    FIELD(int, headId, "hi");
    FIELD(std::string, name, "na");
    FIELD(std::string, title, "ti");
    FIELD(int, kindomId, "ki");
    FIELD(int64_t, startYear, "sy"); // of his reign, as times
    FIELD(int64_t, endYear, "ey");
    FIELD(int, howToGet, "htg");
};

// A page of the past kings.
class KingHistoryModelData : public Model<KingHistoryModelData> {
public:
    LIST(KingHistoryItem, KingHistoryItems, "kl");
    FIELD(int, kingHistoryListSize, "ksi"); // of all pages
    FIELD(int, startIndex, "si");
    FIELD(int, endIndex, "ei"); // after the last one on the page

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
};
