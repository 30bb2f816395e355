#include "Classes/quests/DailyQuestDataMgr.h"

#include "Classes/runtime/LangBundleMgr.h"
#include "rules/DailyQuestRules.h"

namespace {

constexpr char kOther[] = "DailyQuestDataMgr_Desc_Other"; // "<name>: x<times>"
constexpr struct {
    const char *name, *description;
} kTexts[daily::kKinds] = {
    {"DailyQuestDataMgr_Levy", "DailyQuestDataMgr_Desc_Levy"},
    {"DailyQuestDataMgr_GrainTrading", kOther},
    {"DailyQuestDataMgr_EnhancedEquipment", "DailyQuestDataMgr_Desc_Update"},
    {"DailyQuestDataMgr_WashProperties", kOther},
    {"DailyQuestDataMgr_GoldConsumption", kOther},
    {"DailyQuestDataMgr_Campaign", kOther},
    {"DailyQuestDataMgr_FarmlandOccupation", "DailyQuestDataMgr_Desc_Arrive"},
    {"DailyQuestDataMgr_SilvermineOccupation", "DailyQuestDataMgr_Desc_Snatch"},
    {"DailyQuestDataMgr_AttackPlayers", "DailyQuestDataMgr_Desc_Attack"},
};

bool isThere(int kind) {
    return kind >= 0 && kind < daily::kKinds;
}

} // namespace

std::string DailyQuestDataMgr::getName(int kind) {
    return isThere(kind) ? text(kTexts[kind].name) : "";
}

std::string DailyQuestDataMgr::getDescription(int kind, int stars) {
    if (!isThere(kind) || stars < 1 || stars > daily::kMostStars) return "";
    const int times = daily::getRequireFinishTimes(stars);
    const char* const description = kTexts[kind].description;
    return description == kOther ? text(kOther, getName(kind), times) : text(description, times);
}
