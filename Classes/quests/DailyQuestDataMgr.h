// What the tasks of a day are called. What they take and bring stands in rules/DailyQuestRules.h.
#pragma once

#include <string>

class DailyQuestDataMgr {
public:
    static std::string getName(int kind); // empty for one that there isn't
    static std::string getDescription(int kind, int stars);
    static std::string getSign(int kind); // a small picture
};
