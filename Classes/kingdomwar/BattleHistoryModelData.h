// The past kingdom wars: who beat whom in their two battles, and who came out of them as emperor.
#pragma once

#include "Classes/models/ModelList.h"

class BattleHistoryItem : public Model<BattleHistoryItem> {
public:
    FIELD(Count, battleYear, "by");
    FIELD(Id, firstBattleWinKindomId, "fwi");
    FIELD(Id, firstBattleFailKindomId, "ffi");
    FIELD(std::string, firstBattleId, "fb"); // of its report; empty when that is gone
    FIELD(Id, secondBattleWinKindomId, "swi");
    FIELD(Id, secondBattleFailKindomId, "sfi");
    FIELD(std::string, secondBattleId, "sb");
    FIELD(Id, finalWinKindomId, "wki");
    FIELD(Line, kingName, "kn");
};

class BattleHistoryModelData : public Model<BattleHistoryModelData> {
public:
    static BattleHistoryModelData* shared(); // made when it is first asked for

    LIST(BattleHistoryItem, BattleHistoryItems, "bh");

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
};
