/*
 * Gives the name, picture and description for a kind of daily task by looking up its row in one
 * table; a kind outside it yields an empty string.
 */
#include "Classes/quests/DailyQuestDataMgr.h"

#include "Classes/runtime/LangBundleMgr.h"
#include "rules/DailyQuestRules.h"

namespace {

constexpr char kOther[] = "DailyQuestDataMgr_Desc_Other"; // "<name>: x<times>"
// The index is the kind, in the same order as kWays in DailyGoalList.cpp.
constexpr struct {
    const char *name, *description, *sign;
} kTexts[daily::kKinds] = {
    {"DailyQuestDataMgr_Levy", "DailyQuestDataMgr_Desc_Levy", "warn_levy.png"},
    {"DailyQuestDataMgr_GrainTrading", kOther, "art_2.png"},
    {"DailyQuestDataMgr_EnhancedEquipment", "DailyQuestDataMgr_Desc_Update", "warn_better.png"},
    {"DailyQuestDataMgr_WashProperties", kOther, "sign_refine.png"},
    {"DailyQuestDataMgr_GoldConsumption", kOther, "sign_gold.png"},
    {"DailyQuestDataMgr_Campaign", kOther, "warn_war.png"},
    {"DailyQuestDataMgr_FarmlandOccupation", "DailyQuestDataMgr_Desc_Arrive", "art_2.png"},
    {"DailyQuestDataMgr_SilvermineOccupation", "DailyQuestDataMgr_Desc_Snatch", "art_3.png"},
    {"DailyQuestDataMgr_AttackPlayers", "DailyQuestDataMgr_Desc_Attack", "warn_war.png"},
};

bool isThere(int kind) {
    return kind >= 0 && kind < daily::kKinds;
}

} // namespace

std::string DailyQuestDataMgr::getName(int kind) {
    return isThere(kind) ? text(kTexts[kind].name) : "";
}

std::string DailyQuestDataMgr::getSign(int kind) {
    return isThere(kind) ? kTexts[kind].sign : "";
}

std::string DailyQuestDataMgr::getDescription(int kind, int stars) {
    // Stars are checked too, so the rules are never asked about a level that doesn't exist.
    if (!isThere(kind) || stars < 1 || stars > daily::kMostStars) return "";
    const int times = daily::getRequireFinishTimes(stars);
    const char* const description = kTexts[kind].description;
    // This compares addresses, not letters: it works because those rows hold kOther itself. Only
    // this text takes the name before the number.
    return description == kOther ? text(kOther, getName(kind), times) : text(description, times);
}
