// The official ranks through which a player rises.
#pragma once

#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"

// One office of the table through which players rise: the prestige it asks for, and the salary,
// land and heroes it allows. The manager below reads the rows on first use and shares them with
// all callers.
class ModelOfficialRaw : public Row<ModelOfficialRaw> {
public:
    FIELD(int, Level, "level");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(int, RequireWeiWang, "requireWeiWang"); // prestige
    FIELD(int, Salary, "salary");                 // silver
    FIELD(int, CanOccupyFarmlandNum, "canOccupyFarmlandNum");
    FIELD(int, CanOccupySilverMineNum, "canOccupySilverMineNum");
    FIELD(int, CanRecruitGeneralNum, "canRecruitGeneralNum");
    VALUES(int, AddCanRecruitGeneralRawId, "addCanRecruitGeneralRawId"); // who joins, by kingdom
    VALUES(std::string, AddCanRecruitGeneralName, "addCanRecruitGeneralName");
};

class OfficialDataManager : public Singleton<OfficialDataManager> {
public:
    const std::vector<ModelOfficialRaw>& getOfficialDataArray() { return offices_.getRows(); } // by level
    // The level is the row's position, so the file must list the offices from level 0 upward
    // without gaps. A negative level turns into a huge index and gets the empty row, as one beyond
    // the end does.
    const ModelOfficialRaw& getOfficialData(int level) { return offices_.at(size_t(level)); }

private:
    RawTable<ModelOfficialRaw> offices_{"office.json"};
};
