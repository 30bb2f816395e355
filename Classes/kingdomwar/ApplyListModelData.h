// Who has signed up for the kingdom war in the player's kingdom: a page of the list.
#pragma once

#include "Classes/models/ModelList.h"

class ApplyItem : public Model<ApplyItem> {
public:
    FIELD(Id, headId, "hi");
    FIELD(Line, Name, "na");
    FIELD(Id, rankId, "rn", -1);         // his office, from 0, the king; -1 for none
    FIELD(Id, arenaRankingId, "rk", -1); // -1 for none
};

class ApplyListModelData : public Model<ApplyListModelData> {
public:
    LIST(ApplyItem, ApplyItems, "al");
    FIELD(Count, applyListSize, "lsi"); // of all pages
    FIELD(Count, startIndex, "si");
    FIELD(Count, endIndex, "ei"); // after the last one on the page

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
};
